// An event whose listeners are authored in content, beside those that code adds:
//   "onOpened": [{"target": "#Lid", "call": "Animator.Play", "with": "open"}]
#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <variant>
#include <vector>

#include "engine/base/component.h"
#include "engine/base/event.h"
#include "engine/base/numbers.h"
#include "engine/base/records.h"

namespace engine {

class Copying;

// What an operation called by name receives: nothing, an authored constant, or the event's own argument.
struct CallArgument {
  std::variant<std::monostate, bool, double, std::string, const void*> value;
  const std::type_info* kind = nullptr;  // of what the pointer leads to
};

namespace detail {

template <class T>
std::remove_cvref_t<T> Unpack(const CallArgument& argument) {
  using Value = std::remove_cvref_t<T>;
  if (const void* const* pointer = std::get_if<const void*>(&argument.value)) {
    if (*argument.kind != typeid(Value))
      throw std::logic_error("an operation was called with an argument of another kind");
    return *static_cast<const Value*>(*pointer);
  }
  if constexpr (std::is_same_v<Value, bool>)
    return std::get<bool>(argument.value);
  else if constexpr (std::is_enum_v<Value>)
    return static_cast<Value>(Saturate<std::underlying_type_t<Value>>(std::get<double>(argument.value)));
  else if constexpr (std::is_integral_v<Value>)
    return Saturate<Value>(std::get<double>(argument.value));
  else if constexpr (std::is_floating_point_v<Value>)
    return static_cast<Value>(std::get<double>(argument.value));
  else if constexpr (std::is_same_v<Value, std::string>)
    return std::get<std::string>(argument.value);
  else
    throw std::logic_error("an operation needs an argument that content can't give");
}

template <class T, class Class, class Result>
void CallWith(T& target, Result (Class::*method)(), const CallArgument&) {
  (target.*method)();
}
template <class T, class Class, class Result, class Argument>
void CallWith(T& target, Result (Class::*method)(Argument), const CallArgument& argument) {
  (target.*method)(Unpack<Argument>(argument));
}

}  // namespace detail

// Calls an operation that the component's class lists as CALLABLE. False when there is none.
bool CallByName(Component& component, std::string_view operation, const CallArgument& argument = {});
// The same for the first component of the object that has it: how clips call.
bool CallByName(SceneObject& object, std::string_view operation, const CallArgument& argument = {});

struct WiredCall {
  Ref<SceneObject> target;
  std::string component;  // empty: the first one that has the operation
  std::string operation;
  CallArgument with;  // without a constant: the event's own argument

  void ReadJson(const JsonValue& value, JsonReading& how);
  // Throws JsonError when the operation can't be called with the constant, or else with what the event tells.
  void CheckArgument(const std::type_info* own) const;
  void CopyFrom(const WiredCall& from, const Copying& copying);
  void Call(const CallArgument& own) const;  // a failure is logged and goes no further

 private:
  Component* FindComponent() const;  // the first one that has the operation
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
    if (!calls_.empty()) {
      CallArgument own;
      ((own.value = static_cast<const void*>(&arguments), own.kind = &typeid(arguments)), ...);
      for (const WiredCall& call : calls_) call.Call(own);  // they never change after content was read
    }
    listeners_(arguments...);
  }

  void ReadJson(const JsonValue& value, JsonReading& how) {
    engine::ReadJson(value, calls_, how);
    const std::type_info* own = nullptr;
    ((own = &typeid(Arguments)), ...);
    for (const WiredCall& call : calls_) call.CheckArgument(own);
  }
  void CopyFrom(const WiredEvent& from, const Copying& copying) {
    calls_.resize(from.calls_.size());
    for (size_t i = 0; i < calls_.size(); ++i) calls_[i].CopyFrom(from.calls_[i], copying);
  }

 private:
  std::vector<WiredCall> calls_;
  Event<Arguments...> listeners_;
};

}  // namespace engine
