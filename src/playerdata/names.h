// Names that players think of: for themselves, and for their sets of equipment.
#pragma once
#include <algorithm>
#include <string_view>

namespace game {

inline bool IsAllowedName(std::string_view name) {
  const auto isAllowed = [](char letter) {
    return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') || (letter >= '0' && letter <= '9') ||
           letter == '_' || letter == '.' || letter == '-';
  };
  return name.size() >= 3 && name.size() <= 14 && std::ranges::all_of(name, isAllowed);
}

}  // namespace game
