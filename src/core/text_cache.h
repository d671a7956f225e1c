// Short texts of amounts, made once each: "1.5", "2".
#pragma once
#include <string>

namespace game {

class TextCache {
 public:
  static const std::string& GetFloatString(float value);  // two decimals at most
};

}  // namespace game
