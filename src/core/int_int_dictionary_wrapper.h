// A table of whole numbers, read from a short text such as {1:5,"2":8}. Pairs that are none are skipped.
// Nothing in the game calls ToDictionary yet.
#pragma once
#include <string_view>
#include <unordered_map>

namespace game {

class IntIntDictionaryWrapper {
 public:
  explicit IntIntDictionaryWrapper(std::string_view zipData);
  std::unordered_map<int, int>& ToDictionary() { return entries_; }

 private:
  std::unordered_map<int, int> entries_;
};

}  // namespace game
