// Objects that go back to their pool by themselves as soon as they are switched off. Nothing in the game uses it yet.
//
//   const Ref<SceneObject> spark = PoolManager::Instance()->Get(sparkTemplate, position);
#pragma once
#include <memory>
#include <unordered_map>
#include <vector>

#include "core/mono_singleton.h"

namespace game {

// Held by a shared_ptr: what comes back after its end stays where it is.
class MyPool : public std::enable_shared_from_this<MyPool> {
 public:
  explicit MyPool(Ref<SceneObject> original) : original_(original) {}
  Ref<SceneObject> Get();
  void AddToPool(Ref<SceneObject> object) { waiting_.push_back(object); }

 private:
  Ref<SceneObject> original_;
  std::vector<Ref<SceneObject>> waiting_;
};

class ReturnToMyPool : public Component {
 public:
  void OnDisabled() override;
  std::weak_ptr<MyPool> pool;
};

class PoolManager : public MonoSingleton<PoolManager> {
 public:
  Ref<SceneObject> Get(const Ref<SceneObject>& original);
  Ref<SceneObject> Get(const Ref<SceneObject>& original, Vector3 position);
  template <class T, class... Position>
  Ref<T> Get(const Ref<T>& original, Position... position) {
    return Get(Ref<SceneObject>(original->Owner()), position...)->template Get<T>();
  }

 protected:
  void OnInstanceCreated() override;

 private:
  std::unordered_map<Identity, std::shared_ptr<MyPool>> pools_;
};

}  // namespace game
