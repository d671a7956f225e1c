// The atoms of written JSON: always the same on every device.
#pragma once
#include <string>
#include <string_view>

namespace engine {

void WriteJsonText(std::string& out, std::string_view text);  // with its quotes
void WriteJsonNumber(std::string& out, double value);  // the shortest that reads back equal; 0 for what is no number
void WriteJsonNumber(std::string& out, float value);

std::string IndentedJson(std::string_view compact);  // for people: a member or element a line

}  // namespace engine
