// What authored references name. Inside a template or scene: "#Panel/Title" (a path from the file's root), "#Title"
// (the only object of that name below it) and "." (the own object). Everything else is the address of an asset or of
// another template.
#pragma once
#include <string_view>

#include "engine/base/component.h"
#include "engine/base/records.h"

namespace engine {

class Links {
 public:
  virtual ~Links() = default;
  // Throws JsonError when there is none.
  virtual SceneObject& FindObject(std::string_view address) = 0;
};

// An asset class tells how its addresses are loaded: static Ref<T> Load(std::string_view address), which throws when it
// can't.
template <class T>
concept LoadableAsset = requires(std::string_view address) {
  { T::Load(address) } -> std::convertible_to<Ref<T>>;
};

template <class T>
void detail::ReadReference(const JsonValue& value, Ref<T>& out, JsonReading& how) {
  static_assert(sizeof(T) > 0, "a field refers to this class: include its header where the COMPONENT line stands");
  const std::string_view address = value.AsText();
  if (address.empty()) return void(out = nullptr);
  if constexpr (LoadableAsset<T>) {
    out = T::Load(address);
  } else {
    if (!how.links) throw JsonError(": no reference can stand here");
    SceneObject& object = how.links->FindObject(address);
    if constexpr (std::is_same_v<T, SceneObject>) {
      out = Ref<SceneObject>(object);
    } else {
      out = object.Get<T>();
      if (!out) throw JsonError(": \"" + std::string(address) + "\" has no component of the kind that belongs here");
    }
  }
}

}  // namespace engine
