/*
 * Compiles the read and copy functions for the kinds in the shared list, to which the header's
 * extern declarations refer.
 */
#include "engine/base/register.h"

namespace engine::detail {

#define DEFINE_KIND(...)                                                       \
  template void ReadValue<__VA_ARGS__>(const JsonValue&, void*, JsonReading&); \
  template void CopyValue<__VA_ARGS__>(const void*, void*, const Copying&);
ENGINE_COMMON_KINDS(DEFINE_KIND)

}  // namespace engine::detail
