// Tells authors where a text stops being JSON. The parser itself only knows that it does.
#pragma once
#include <string>
#include <string_view>

namespace engine {

// "line 3, column 14: "," or "}" was expected"; empty when the structure is in order.
std::string FindJsonMistake(std::string_view text);

}  // namespace engine
