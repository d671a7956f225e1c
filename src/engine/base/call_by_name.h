// Calls the operations that a component's class lists as CALLABLE: for clips, and for events that are wired in content.
#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <variant>

#include "engine/base/component.h"
#include "engine/base/numbers.h"

namespace engine {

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

}  // namespace engine
