// The three states of a reference by name, for lists of conditions.
// Nothing in the game calls IsDestroyed, IsPureNull and IsNullOrEmpty yet.
#pragma once
#include <string_view>

#include "core/prelude.h"
#include "engine/base/reference.h"

namespace game {

struct LiveObjectChecks {
  template <class T>
  static bool IsAlive(const Ref<T>& object) {
    return static_cast<bool>(object);
  }
  template <class T>
  static bool IsDestroyed(const Ref<T>& object) {
    return !object;
  }  // or never set
  template <class T>
  static bool IsPureNull(const Ref<T>& object) {
    return object.IsUnset();
  }
  static bool IsNullOrEmpty(std::string_view text) { return text.empty(); }
};

}  // namespace game
