// Small values that belong to this device, not to the player's save.
//
// They are in memory at once, and on the disk at the next Flush, at pause and at quit. They outlive the erasing of the
// game's files. A damaged file is set aside and reported, and the values of the flush before it count; without those, all
// are as on the first start.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Preferences {
 public:
  static bool Has(std::string_view key);
  static std::vector<std::string> Keys();
  // `otherwise` when there is no such key, or when it holds another kind of value.
  static int32_t GetInt(std::string_view key, int32_t otherwise = 0);
  static float GetFloat(std::string_view key, float otherwise = 0);
  static std::string GetText(std::string_view key, std::string_view otherwise = {});

  static void SetInt(std::string_view key, int32_t value);
  static void SetFloat(std::string_view key, float value);
  static void SetText(std::string_view key, std::string_view value);
  static void Rename(std::string_view key, std::string_view to);  // over what is there
  static void Remove(std::string_view key);
  static void RemoveAll();

  static void Flush();  // a failure is logged; the values are tried again at the next one
};

}  // namespace engine
