/*
 * Reads a whole file through SDL, which on Android also reaches into the app's package; what can't
 * be opened, measured or read to its full size gives nothing.
 */
#include "engine/device/app_package.h"

#include <SDL2/SDL_rwops.h>

namespace engine {

std::optional<std::string> AppPackage::Read(const std::string& name) {
  constexpr int64_t Most = 1 << 30;  // a folder says that it has more
  SDL_RWops* const file = SDL_RWFromFile(name.c_str(), "rb");
  if (!file) return {};
  const int64_t size = SDL_RWsize(file);
  std::optional<std::string> bytes;
  if (size >= 0 && size <= Most) {
    bytes.emplace(static_cast<size_t>(size), '\0');
    if (SDL_RWread(file, bytes->data(), 1, bytes->size()) != bytes->size()) bytes.reset();
  }
  SDL_RWclose(file);
  return bytes;
}

}  // namespace engine
