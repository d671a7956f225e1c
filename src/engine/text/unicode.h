// What the game needs to know of characters.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace engine {

std::u32string Decode(std::string_view text);  // broken bytes become U+FFFD
void Decode(std::string_view text, std::u32string& addTo);
std::string Encode(std::u32string_view text);
void Append(std::string& text, char32_t character);

// By the rules of the language that texts are in.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);
bool LanguageRunsToTheLeft();

// Where a line may end: flags by character, true when a line may begin there.
void FindLineBreaks(std::u32string_view text, std::vector<bool>& mayBegin);
// The byte where the character as a reader sees it ends, or begins.
size_t NextCharacter(std::string_view text, size_t from);
size_t PreviousCharacter(std::string_view text, size_t from);

bool IsLetterOrDigit(char32_t character);

// How many characters from here make one colour picture; 0 when none.
size_t EmojiLength(std::u32string_view text, size_t from);

}  // namespace engine
