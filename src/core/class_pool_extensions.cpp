/*
 * Holds the one table of pools, keyed by object type.
 */
#include "core/class_pool_extensions.h"

namespace game {

PerRun<std::unordered_map<std::type_index, std::shared_ptr<ClassPoolExtensions::AnyPool>>> ClassPoolExtensions::pools_;

}  // namespace game
