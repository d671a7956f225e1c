// The SHA-256 of bytes, as 64 hexadecimal digits: whether a file is the one that was meant.
#pragma once
#include <string>
#include <string_view>

namespace engine {

std::string Sha256(std::string_view bytes);

}  // namespace engine
