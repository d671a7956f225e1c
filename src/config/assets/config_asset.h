// Holds one configuration asset: everybody reads it, its loader alone fills it. Reading one that the game has not
// throws.
#pragma once
#include <memory>

#include "engine/base/reference.h"

namespace engine {
class JsonValue;
struct JsonReading;
}  // namespace engine

namespace game {

template <class T>
class ConfigAsset {
 public:
  explicit operator bool() const { return asset_ != nullptr; }
  const T& operator*() const {
    if (!asset_) engine::ThrowDeadReference(true);
    return *Get();
  }
  const T* operator->() const { return &**this; }
  const T* Get() const { return static_cast<const T*>(asset_.get()); }  // none when there is none

  T& Fill() {
    if (!asset_) asset_ = std::make_shared<T>();
    return *static_cast<T*>(asset_.get());
  }
  void Remove() { asset_.reset(); }
  void ReadJson(const engine::JsonValue& value, engine::JsonReading& how);  // defined where assets are loaded

 private:
  std::shared_ptr<void> asset_;  // a T: fifty kinds of pointers would cost each reader of this file
};

}  // namespace game
