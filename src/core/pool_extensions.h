// Scene objects that come and go all the time: enemies, effects, drops, rows. One pool a template; what is given back
// waits switched off, and the latest is taken first.
//
//   const Ref<HitEffect> effect = PoolExtensions::GetFromPool(hitTemplate, true);
//   PoolExtensions::ReturnToPool(effect);
//
// Template and instance may be named by their scene object or by any component on it.
// Nothing in the game calls IsPooledObject and GetOriginal yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class PoolExtensions {
 public:
  // `autoActivate` false: a reused instance stays switched off, a new one is as its template.
  template <class T>
  static Ref<T> GetFromPool(const Ref<T>& original, bool autoActivate) {
    return GetFromPool<T, T>(original, autoActivate);
  }
  // Empty when the instance has no T.
  template <class T, class Original>
  static Ref<T> GetFromPool(const Ref<Original>& original, bool autoActivate) {
    const Ref<SceneObject> instance = Take(ObjectOf(original));
    const Ref<T> result = As<T>(instance);
    if (!result)
      ReturnToPool(instance);
    else if (autoActivate)
      instance->SetActive(true);
    return result;
  }

  // Destroys what no pool made. Giving back twice is harmless.
  template <class T>
  static void ReturnToPool(const Ref<T>& instance) {
    Return(ObjectOf(instance));
  }

  // Makes instances ahead until `count` wait.
  template <class T>
  static void PrespawnObjectToPool(const Ref<T>& original, int count) {
    Prespawn(ObjectOf(original), count);
  }

  template <class T>
  static bool IsPooledObject(const Ref<T>& instance) {
    return IsPooled(ObjectOf(instance));
  }
  template <class T>
  static Ref<SceneObject> GetOriginal(const Ref<T>& instance) {
    return OriginalOf(ObjectOf(instance));
  }

  // Destroys those that wait: their like will not be needed for a while.
  template <class T>
  static void DropWaiting(const Ref<T>& original) {
    Drop(ObjectOf(original));
  }

  static void Clear();  // destroys what waits and forgets what is in use

  // Forgets instances that died elsewhere, every six minutes of play.
  static void InitAutoCleanup();
  static void ManualReloadDomain();  // as if the program had just started

 private:
  template <class T>
  static Ref<SceneObject> ObjectOf(const Ref<T>& handle) {
    if constexpr (std::is_same_v<T, SceneObject>)
      return handle;
    else
      return handle ? Ref<SceneObject>(handle->Owner()) : Ref<SceneObject>();
  }
  template <class T>
  static Ref<T> As(const Ref<SceneObject>& object) {
    if constexpr (std::is_same_v<T, SceneObject>)
      return object;
    else
      return object->Get<T>();
  }
  static Ref<SceneObject> Take(const Ref<SceneObject>& original);
  static void Return(const Ref<SceneObject>& instance);
  static void Prespawn(const Ref<SceneObject>& original, int count);
  static void Drop(const Ref<SceneObject>& original);
  static bool IsPooled(const Ref<SceneObject>& instance);
  static Ref<SceneObject> OriginalOf(const Ref<SceneObject>& instance);
};

}  // namespace game
