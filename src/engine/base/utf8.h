// Texts are UTF-8 everywhere in the game. This is for what comes from outside or goes there.
#pragma once
#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

size_t Utf16Length(std::string_view text);      // in units
std::string FromUtf16(std::string_view bytes);  // two bytes a unit, the lower one first
void MendUtf8(std::string& text);               // puts U+FFFD in place of each byte that belongs to no character

}  // namespace engine
