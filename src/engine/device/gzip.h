// GZip streams, packed and unpacked whole.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

std::string Gzip(std::string_view bytes);

// Throws when it is no whole GZip stream, or would unpack to more than `most` bytes.
std::string Gunzip(std::string_view stream, size_t most);

uint32_t Crc32(std::string_view bytes);  // the check sum that such streams carry

}  // namespace engine
