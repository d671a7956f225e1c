// Tells a whole copy of a save from a damaged one: the check sums of its latest versions, in a small file beside it. That
// file may be lost at any moment, and nothing is lost with it.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game {

using CheckSum = uint64_t;  // 0: of nothing
CheckSum CheckSumOf(std::string_view bytes);

struct CheckSums {
  CheckSum next = 0;  // of the version that is about to take its place, or just did
  CheckSum main = 0, backup = 0;

  bool Know(CheckSum sum) const { return sum == next || sum == main || sum == backup; }
};
void WriteCheckSums(const std::string& file, const CheckSums& sums);
std::optional<CheckSums> ReadCheckSums(const std::string& file);  // none when they are lost

}  // namespace game
