// Goes through everything that a record holds.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "config/assets/config_asset.h"
#include "engine/base/describe.h"

namespace game {

// The way to a value. Nothing is put together unless somebody asks for its text.
struct Place {
  const Place* around = nullptr;
  std::string_view name;  // of a member
  size_t index = 0;       // in a list

  std::string Text() const {  // "MapConfigData.Maps[2].K"
    const std::string outside = around ? around->Text() : "";
    if (name.empty()) return around ? outside + "[" + std::to_string(index) + "]" : "";
    return outside.empty() ? std::string(name) : outside + "." + std::string(name);
  }
};

namespace detail {
template <class T>
constexpr bool HoldsOne = false;
template <class T>
constexpr bool HoldsOne<std::optional<T>> = true;
template <class T>
constexpr bool HoldsOne<std::shared_ptr<T>> = true;
template <class T>
constexpr bool HoldsOne<ConfigAsset<T>> = true;
template <class T>
constexpr bool HoldsMany = false;
template <class T>
constexpr bool HoldsMany<std::vector<T>> = true;
}  // namespace detail

// Calls visit(value, place) for everything.
template <class T, class Visitor>
void Walk(const T& value, const Place& place, Visitor& visit) {
  visit(value, place);
  if constexpr (detail::HoldsOne<T>) {
    if (value) Walk(*value, place, visit);
  } else if constexpr (detail::HoldsMany<T>) {
    for (size_t i = 0; i < value.size(); ++i) Walk(value[i], Place{.around = &place, .index = i}, visit);
  } else if constexpr (Described<T>) {
    ForEachField(value, [&](std::string_view name, const auto& member) {
      Walk(member, Place{.around = &place, .name = name}, visit);
    });
  }
}

}  // namespace game
