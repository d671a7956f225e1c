// Numbers with fractions out of texts. Phones' compilers know no std::from_chars for them.
#pragma once
#include <string_view>

namespace engine {

// How much of the text's beginning is a number; 0 when none is.
size_t ReadFloat(std::string_view text, float& number);

}  // namespace engine
