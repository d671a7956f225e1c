// Components that wait in queues by name, for lists whose rows are not known ahead. Survives the change of scenes.
//
//   const auto row = PoolHolder::Instance()->Get(rowTemplate, content, position, rotation);
//   PoolHolder::Instance()->Release(row);
//
// Nothing in the game calls SetMaxSize yet.
#pragma once
#include <algorithm>
#include <deque>
#include <string>
#include <unordered_map>

#include "core/mono_singleton.h"

namespace game {

class PoolHolder : public MonoSingleton<PoolHolder> {
 public:
  void OnStarted() override;
  void OnDestroyed() override;

  // The one that has waited longest, else a new one; placed in the world and switched on. Without a key, the template's
  // own.
  template <class T>
  Ref<T> Get(const Ref<T>& original, Ref<SceneObject> parent, Vector3 position, Quaternion rotation,
             std::string key = {}) {
    if (key.empty()) key = GetKey(original);
    Ref<Component> component = TakeWaiting(key);
    if (!component) component = Ref<Component>(Instantiate(original, parent));
    Place(component, key, parent, position, rotation);
    return Ref<T>(dynamic_cast<T*>(component.Get()));
  }
  // Without a key, to the queue that it came from.
  void Release(const Ref<Component>& component, std::string key = {});
  // How many may wait; 0: any number.
  void SetMaxSize(const Ref<Component>& original, int size, const std::string& key = {});

  static std::string GetKey(const Ref<Component>& original);

 private:
  struct Queue {
    std::deque<Ref<Component>> waiting;
    int maxSize = 0;
  };
  Ref<Component> TakeWaiting(const std::string& key);
  static void Place(const Ref<Component>& component, const std::string& key, const Ref<SceneObject>& parent,
                    Vector3 position, Quaternion rotation);

  std::unordered_map<std::string, Queue> queues_;
};

}  // namespace game
