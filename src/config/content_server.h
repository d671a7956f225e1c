// Files on the content server, in a folder for each version of the game. Its address is the deployment setting
// "ContentServer".
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "core/prelude.h"
#include "engine/base/task.h"

namespace game::ContentServer {

std::string Address();  // ends with "/"; empty when there is no such server
std::string FileAddress(std::string_view server, std::string_view version, std::string_view file);

// None when it doesn't arrive in time or is longer than `most` bytes. No cache on the way answers with an older one.
Task<std::optional<std::string>> Download(std::string address, double timeoutSeconds, size_t most);

}  // namespace game::ContentServer
