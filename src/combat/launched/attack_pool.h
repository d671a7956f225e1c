// What one attack lets fly, or the zones that it places. All that use the same template share its stock.
//
//   class ArrowPool : public AttackPool<Arrow> {
//    public:
//     static constexpr auto Fields() { return FieldsWith("arrowTemplate"); }
//   };
#pragma once
#include "core/pool_extensions.h"
#include "engine/base/component.h"

namespace game {

template <class T>
class AttackPool : public Component {
 public:
  // None without a template; it goes back by itself.
  Ref<T> TrySpawn() const { return original ? PoolExtensions::GetFromPool(original, true) : nullptr; }

  void OnCreated() override {
    if (original) PoolExtensions::PrespawnObjectToPool(original, preloadCount);
  }

 protected:
  static constexpr auto FieldsWith(const char* nameOfTemplate) {
    return engine::MakeMembers(engine::Field{nameOfTemplate, &AttackPool::original},
                               engine::Field{"preloadCount", &AttackPool::preloadCount});
  }

 private:
  Ref<T> original;
  int preloadCount = 8;
};

}  // namespace game
