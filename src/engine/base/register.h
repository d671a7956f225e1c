// Makes a component class known to the engine. Once, in the class's own source file, right after the includes:
//   COMPONENT(game::Chest)
#pragma once
#include <cstring>
#include <string_view>

#include "engine/base/call_by_name.h"
#include "engine/base/component.h"
#include "engine/base/copying.h"
#include "engine/base/ease.h"
#include "engine/base/links.h"
#include "engine/base/wired_event.h"

namespace engine::detail {

// A member pointer's type names the class that declares the function, not the one it was looked up
// in. So &T::OnUpdate deduces Component until T or a class between them overrides it, and an
// override inherited from that middle class counts as well.
template <class T, class Step>
constexpr bool Overrides(Step T::*) {
  return !std::is_same_v<T, Component>;
}

template <class T>
constexpr uint32_t StepsOf() {
  // Each step owns the bit at its enum value, so a step with value 2 contributes 1 << 2 = 4.
  // Values must stay below 32 to fit the mask.
  const auto bit = [](Step step, bool has) { return uint32_t{has} << static_cast<int>(step); };
  // Contact and AppEvent each stand for several functions; overriding one of them is enough to set
  // the shared bit.
  return bit(Step::Update, Overrides(&T::OnUpdate)) | bit(Step::LateUpdate, Overrides(&T::OnLateUpdate)) |
         bit(Step::PhysicsStep, Overrides(&T::OnPhysicsStep)) |
         bit(Step::AfterAnimation, Overrides(&T::OnAfterAnimation)) | bit(Step::Started, Overrides(&T::OnStarted)) |
         bit(Step::Contact, Overrides(&T::OnContactEntered) || Overrides(&T::OnContactLeft)) |
         bit(Step::AppEvent, Overrides(&T::OnAppPaused) || Overrides(&T::OnAppFocus) || Overrides(&T::OnAppQuit));
}

// One pair of functions for each kind of value, whoever has such fields.
template <class Value>
void ReadValue(const JsonValue& value, void* to, JsonReading& how) {
  ReadJson(value, *static_cast<Value*>(to), how);
}
template <class Value>
void CopyValue(const void* from, void* to, const Copying& copying) {
  copying.Field(*static_cast<const Value*>(from), *static_cast<Value*>(to));
}
// Being inline, there is one object for each Value in the whole program, so the address that
// ListFields hands out is the same in every source file.
template <class Value>
inline constexpr FieldKind KindOf{&ReadValue<Value>, &CopyValue<Value>};

// The common kinds are compiled once, in register.cpp.
// clang-format off
#define ENGINE_COMMON_KINDS(DO)                                                              \
  DO(bool) DO(int) DO(float) DO(std::string) DO(Vector2) DO(Vector3) DO(Color)               \
  DO(Ref<SceneObject>) DO(Ease) DO(Curve)                                                    \
  DO(std::vector<int>) DO(std::vector<float>)                                                \
  DO(std::vector<std::string>) DO(std::vector<Ref<SceneObject>>) DO(WiredEvent<>)
// clang-format on
#define ENGINE_DECLARE_KIND(...)                                                      \
  extern template void ReadValue<__VA_ARGS__>(const JsonValue&, void*, JsonReading&); \
  extern template void CopyValue<__VA_ARGS__>(const void*, void*, const Copying&);
// Kinds outside the list are still generated wherever a component uses them. A kind added to the
// list gets its declaration here and its definition in register.cpp from the same entry.
ENGINE_COMMON_KINDS(ENGINE_DECLARE_KIND)

template <class T>
std::vector<ComponentField> ListFields(Component& any) {
  // A class without a description yields an empty list.
  if constexpr (Described<T>) {
    T& component = static_cast<T&>(any);
    const auto entry = [&](const auto& field) -> ComponentField {
      // The distance is measured on a live object from its Component part, not from the start of
      // T, because the two may differ when T has several bases. Whoever applies it must start from
      // a Component pointer too.
      auto& member = component.*field.member;
      return {field.name, &KindOf<std::remove_reference_t<decltype(member)>>,
              reinterpret_cast<char*>(&member) - reinterpret_cast<char*>(&any)};
    };
    // The braces evaluate their entries from left to right, so the list keeps the order of the
    // description.
    return T::Fields().Apply([&](const auto&... field) { return std::vector<ComponentField>{entry(field)...}; });
  }
  return {};
}

template <class T>
constexpr ArgumentKind KindOfArgument() {
  // bool must be tested before the integral types, since it is one of them and would otherwise
  // come out as Whole.
  if constexpr (std::is_same_v<T, bool>) return ArgumentKind::Flag;
  if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) return ArgumentKind::Whole;
  if constexpr (std::is_floating_point_v<T>) return ArgumentKind::Number;
  if constexpr (std::is_same_v<T, std::string>) return ArgumentKind::Text;
  return ArgumentKind::Other;
}
// Leaves the operation as ListOperations set it up: kind None and no argument type.
template <class Class, class Result>
void TellArgument(ComponentOperation&, Result (Class::*)()) {}
// Chosen for methods with one parameter. References and const are stripped for the kind, and
// typeid ignores them as well, so a `const std::string&` parameter counts as Text with the type of
// std::string.
template <class Class, class Result, class Argument>
void TellArgument(ComponentOperation& operation, Result (Class::*)(Argument)) {
  operation.argument = KindOfArgument<std::remove_cvref_t<Argument>>();
  operation.argumentType = &typeid(Argument);
}

// Turns the stored bytes back into a callable method. T and Pointer must be those the operation
// was built with, which ListOperations ensures by storing this very instantiation beside the
// bytes. The cast to T is unchecked, so the component must really be a T.
template <class T, class Pointer>
void CallMethod(Component& component, const ComponentOperation::Method& method, const CallArgument& argument) {
  Pointer pointer;
  std::memcpy(&pointer, method.data(), sizeof pointer);
  CallWith(static_cast<T&>(component), pointer, argument);
}

template <class T>
std::vector<ComponentOperation> ListOperations() {
  if constexpr (HasCallables<T>) {
    const auto entry = []<class Pointer>(const Method<Pointer>& method) {
      ComponentOperation operation{method.name, {}, &CallMethod<T, Pointer>, ArgumentKind::None, nullptr};
      // Member pointers of different classes have different types, so only their bytes go into the
      // common record; CallMethod copies the same number back.
      std::memcpy(operation.method.data(), &method.pointer, sizeof method.pointer);
      TellArgument(operation, method.pointer);
      return operation;
    };
    return T::Methods().Apply([&](const auto&... method) { return std::vector<ComponentOperation>{entry(method)...}; });
  }
  return {};
}

template <class T>
ComponentType MakeType(std::string_view fullName) {
  // For "game::Chest" the last colon is at 5, so the name starts at 6: "Chest". Without a colon,
  // rfind gives npos, and npos + 1 wraps to 0, which keeps the whole name.
  return {.name = fullName.substr(fullName.rfind(':') + 1),
          .creationOrder = T::CreationOrder,
          .appEventOrder = T::AppEventOrder,
          .steps = StepsOf<T>(),
          .make = []() -> Component* { return new T; },
          .listFields = &ListFields<T>,
          .operations = ListOperations<T>()};
}

}  // namespace engine::detail

// The detour through a second macro lets __COUNTER__ expand before ## joins it; joined directly,
// the variables would all be called registered___COUNTER__.
#define ENGINE_JOIN(a, b) ENGINE_JOIN_NOW(a, b)
#define ENGINE_JOIN_NOW(a, b) a##b
// The static reference at the end registers the class during start-up, before anything asks for
// it. If another initializer calls TypeOf first, the local static registers it then, and still
// only once. The specialization has to come before the first use of TypeOf for that class in the
// source file, and at global scope.
#define COMPONENT(Class)                                                              \
  template <>                                                                         \
  const ::engine::ComponentType& engine::TypeOf<Class>() {                            \
    static const ::engine::ComponentType& type =                                      \
        ::engine::ComponentType::Register(::engine::detail::MakeType<Class>(#Class)); \
    return type;                                                                      \
  }                                                                                   \
  [[maybe_unused]] static const auto& ENGINE_JOIN(registered_, __COUNTER__) = ::engine::TypeOf<Class>();
