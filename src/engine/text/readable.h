// Texts that other people wrote: a name among names, a letter.
#pragma once
#include <string>
#include <string_view>

namespace engine {

// As it can stand on a line beside others, with at most so many letters as a reader counts them. What can't be seen,
// breaks the line, turns its direction or climbs out of it is gone; letters of all languages and pictures stay whole.
std::string ReadableName(std::string_view text, int mostLetters);

std::string_view FirstBytes(std::string_view text, size_t most);  // without half a letter at the end

}  // namespace engine
