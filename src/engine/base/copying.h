// Copies authored fields from a template's component to its copy. References into the copied tree point into the copy.
#pragma once
#include <type_traits>

#include "engine/base/component.h"
#include "engine/base/describe.h"
#include "engine/base/records.h"
#include "engine/base/reference.h"

namespace engine {

namespace detail {
// Decides at compile time whether a T must be searched for references. Containers answer for their
// elements, described types for their fields; other types count as holders unless trivially
// copyable.
template <class T>
constexpr bool MayHoldReferences() {
  if constexpr (IsKind<T, Ref>)
    return true;
  else if constexpr (std::is_same_v<T, std::string>)
    return false;
  else if constexpr (IsKind<T, std::vector> || IsArray<T>)
    return MayHoldReferences<typename T::value_type>();
  else if constexpr (Described<T>)
    return T::Fields().Apply([](const auto&... field) {
      return (MayHoldReferences<typename std::remove_cvref_t<decltype(field)>::Type>() || ...);
    });
  else
    return !std::is_trivially_copyable_v<T>;
}
}  // namespace detail

class Copying {
 public:
  template <class T>
  void Field(const T& from, T& to) const {
    using namespace detail;
    if constexpr (IsKind<T, Ref>) {
      to = Follow(from);
    } else if constexpr (IsKind<T, std::vector> || IsArray<T>) {
      if constexpr (std::is_arithmetic_v<typename T::value_type>) return void(to = from);
      if constexpr (IsKind<T, std::vector>) to.resize(from.size());
      for (size_t i = 0; i < from.size(); ++i) Field(from[i], to[i]);
    } else if constexpr (requires { to.CopyFrom(from, *this); }) {
      to.CopyFrom(from, *this);
    } else if constexpr (Described<T> && MayHoldReferences<T>()) {
      // A described struct of an int and a float skips this branch and is assigned whole; with a
      // Ref among its fields, each listed field is copied alone, so the Ref reaches Follow.
      T::Fields().Apply([&](const auto&... field) { (Field(from.*field.member, to.*field.member), ...); });
    } else {
      to = from;
    }
  }

  template <class T>
  Ref<T> Follow(const Ref<T>& from) const {
    Object* const original = ObjectOf(from.GetIdentity());
    // Targets that are gone or have no copy, such as objects outside the copied tree, keep the
    // original reference.
    if (!original || !original->copy_) return from;
    // A copy has the class of its original, so its T lies at the same distance.
    const ptrdiff_t distance = reinterpret_cast<char*>(from.Address()) - reinterpret_cast<char*>(original);
    // If the T lies 16 bytes into the original, the result points 16 bytes into the copy and
    // carries the copy's identity.
    return Ref<T>::FromParts(reinterpret_cast<T*>(reinterpret_cast<char*>(original->copy_) + distance),
                             original->copy_->GetIdentity());
  }

 private:
  friend class Life;
  static Object* ObjectOf(Identity identity) { return identity.IsLive() ? detail::objects[identity.place] : nullptr; }
  // Marks must be set before fields are copied, or Follow finds no copy; null takes a mark away.
  static void Mark(Object& original, Object* copy) { original.copy_ = copy; }
  static Component* CopyOf(const Component& original) { return static_cast<Component*>(original.copy_); }
};

}  // namespace engine
