// Lines for developers. They begin with the class in brackets: Log::Warning("[Shop] no product {0}", id).
// Never log who a player, an account or a device is, nor keys.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/format.h"

namespace engine {

class Object;

class Log {
 public:
  enum class Level { Info, Warning, Error };

  template <class... Arguments>
  static void Info(std::string_view text, const Arguments&... arguments) {
    Write(Level::Info, Format(text, arguments...));
  }
  template <class... Arguments>
  static void Warning(std::string_view text, const Arguments&... arguments) {
    Write(Level::Warning, Format(text, arguments...));
  }
  template <class... Arguments>
  static void Error(std::string_view text, const Arguments&... arguments) {
    Write(Level::Error, Format(text, arguments...));
  }
  // The exception being handled, with what was being done.
  static void Exception(std::string_view doing, const Object* context = nullptr);

  static void Write(Level level, std::string_view line);
  static void SetEnabled(bool enabled);
  static bool IsEnabled();
  // Sees every line as well; tests look for errors here. An empty function ends it.
  static void SetListener(std::function<void(Level, std::string_view)> listener);
};

}  // namespace engine
