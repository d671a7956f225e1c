// Goes through everything that a record holds, with the way to it: "MapConfigData.Maps[2].K".
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "config/assets/config_asset.h"
#include "engine/base/describe.h"
#include "engine/content/address.h"

namespace game {

template <class T, class Visitor>
void Walk(const T& value, const std::string& path, Visitor& visit);

namespace detail {
// HoldsOne and HoldsMany sort types for Walk. A wrapper that is not named here goes to the
// Described branch or ends the walk as a leaf.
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

// Calls visit(value, path) for everything.
template <class T, class Visitor>
void Walk(const T& value, const std::string& path, Visitor& visit) {
  // The holder comes before what it holds, so an empty optional or list is still visited itself.
  visit(value, path);
  if constexpr (detail::HoldsOne<T>) {
    // What is held keeps the path of its holder, so one path may be visited twice, with different
    // types.
    if (value) Walk(*value, path, visit);
  } else if constexpr (detail::HoldsMany<T>) {
    for (size_t i = 0; i < value.size(); ++i) Walk(value[i], path + "[" + std::to_string(i) + "]", visit);
  } else if constexpr (Described<T>) {
    ForEachField(value, [&](std::string_view name, const auto& member) {
      // An empty path marks the root, which gives no dot: Maps, then Maps[2], then Maps[2].K.
      Walk(member, path.empty() ? std::string(name) : path + "." + std::string(name), visit);
    });
  }
}

}  // namespace game
