// Makes a component class known to the engine. Once, in the class's own source file, right after the includes:
//   COMPONENT(game::Chest)
#pragma once
#include <string_view>

#include "engine/base/component.h"
#include "engine/base/copying.h"
#include "engine/base/links.h"
#include "engine/base/wired_event.h"

namespace engine::detail {

template <class T, class Step>
constexpr bool Overrides(Step T::*) { return !std::is_same_v<T, Component>; }

template <class T>
constexpr uint32_t StepsOf() {
  const auto bit = [](Step step, bool has) { return uint32_t{has} << static_cast<int>(step); };
  return bit(Step::Update, Overrides(&T::OnUpdate)) | bit(Step::LateUpdate, Overrides(&T::OnLateUpdate)) |
         bit(Step::PhysicsStep, Overrides(&T::OnPhysicsStep)) | bit(Step::AfterAnimation, Overrides(&T::OnAfterAnimation)) |
         bit(Step::Started, Overrides(&T::OnStarted)) |
         bit(Step::Contact, Overrides(&T::OnContactEntered) || Overrides(&T::OnContactLeft)) |
         bit(Step::AppEvent, Overrides(&T::OnAppPaused) || Overrides(&T::OnAppFocus) || Overrides(&T::OnAppQuit));
}

template <class T>
void CopyFields(const Component& from, Component& to, const Copying& copying) {
  if constexpr (Described<T>)
    std::apply(
        [&](const auto&... field) {
          (copying.Field(static_cast<const T&>(from).*field.member, static_cast<T&>(to).*field.member), ...);
        },
        T::Fields());
}

template <class T>
bool ReadField(Component& component, std::string_view name, const JsonValue& value, Links& links) {
  bool found = false;
  if constexpr (Described<T>) {
    JsonReading how{.unknownMembers = JsonReading::Unknown::Refused, .shortForms = true, .links = &links};
    std::apply(
        [&](const auto&... field) {
          ((field.name == name && !found ? (found = true, ReadJson(value, static_cast<T&>(component).*field.member, how)) : void()), ...);
        },
        T::Fields());
  }
  return found;
}

template <class T>
bool CallOperation(Component& component, std::string_view name, const CallArgument& argument) {
  bool found = false;
  if constexpr (HasCallables<T>)
    std::apply(
        [&](const auto&... method) {
          ((method.name == name && !found ? (found = true, CallWith(static_cast<T&>(component), method.pointer, argument)) : void()), ...);
        },
        T::Methods());
  return found;
}

template <class T>
bool HasOperation(std::string_view name) {
  if constexpr (HasCallables<T>)
    return std::apply([&](const auto&... method) { return ((method.name == name) || ...); }, T::Methods());
  return false;
}

template <class T>
ComponentType MakeType(std::string_view fullName) {
  return {.name = fullName.substr(fullName.rfind(':') + 1),
          .creationOrder = T::CreationOrder,
          .appEventOrder = T::AppEventOrder,
          .steps = StepsOf<T>(),
          .make = []() -> Component* { return new T; },
          .copy = &CopyFields<T>,
          .readField = &ReadField<T>,
          .call = &CallOperation<T>,
          .hasOperation = &HasOperation<T>};
}

}  // namespace engine::detail

#define ENGINE_JOIN(a, b) ENGINE_JOIN_NOW(a, b)
#define ENGINE_JOIN_NOW(a, b) a##b
#define COMPONENT(Class)                                                                                          \
  template <>                                                                                                     \
  const ::engine::ComponentType& engine::TypeOf<Class>() {                                                        \
    static const ::engine::ComponentType& type = ::engine::ComponentType::Register(::engine::detail::MakeType<Class>(#Class)); \
    return type;                                                                                                  \
  }                                                                                                               \
  [[maybe_unused]] static const auto& ENGINE_JOIN(registered_, __COUNTER__) = ::engine::TypeOf<Class>();
