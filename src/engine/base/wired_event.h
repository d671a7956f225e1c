// An event whose listeners are authored in content, beside those that code adds:
//   "onOpened": [{"target": "#Lid", "call": "Animator.Play", "with": "open"}]
#pragma once
#include <memory>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/base/event.h"

namespace engine {

class Copying;
class JsonValue;
struct JsonReading;
struct WiredCall;

// The calls that content asks for. They take a constant from there, or else what the event tells.
class WiredCalls {
 public:
  bool IsEmpty() const { return !calls_; }
  // One after another; a failure is logged and goes no further. Without an argument both are null.
  void Call(const void* argument, const std::type_info* kind) const;

  // Throws JsonError when an operation can't be called with its constant, or else with what the event tells.
  void ReadJson(const JsonValue& value, JsonReading& how, const std::type_info* kind);
  void CopyFrom(const WiredCalls& from, const Copying& copying);

 private:
  std::shared_ptr<const std::vector<WiredCall>> calls_;  // none without any
};

template <class... Arguments>
class WiredEvent {
 public:
  static_assert(sizeof...(Arguments) <= 1, "content can wire events of one argument at most");

  template <class... A>
  void Add(A&&... handler) {
    listeners_.Add(std::forward<A>(handler)...);
  }
  template <class... A>
  void Remove(A&&... handler) {
    listeners_.Remove(std::forward<A>(handler)...);
  }
  void RemoveAll() { listeners_.Clear(); }  // those that code added; authored ones stay

  void operator()(Arguments... arguments) const {
    if (!calls_.IsEmpty()) {
      const void* argument = nullptr;
      ((argument = &arguments), ...);
      calls_.Call(argument, Kind());
    }
    listeners_(arguments...);
  }

  void ReadJson(const JsonValue& value, JsonReading& how) { calls_.ReadJson(value, how, Kind()); }
  void CopyFrom(const WiredEvent& from, const Copying& copying) { calls_.CopyFrom(from.calls_, copying); }

 private:
  static const std::type_info* Kind() {
    const std::type_info* kind = nullptr;
    ((kind = &typeid(Arguments)), ...);
    return kind;
  }

  WiredCalls calls_;
  Event<Arguments...> listeners_;
};

}  // namespace engine
