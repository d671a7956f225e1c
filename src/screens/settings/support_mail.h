// A letter to the maker's support, begun with what they need to know.
#pragma once
#include <string>

namespace game {

std::string SupportMailAddress(const std::string& mailbox);  // "mailto:..."

}  // namespace game
