// Calls many small things every frame, in the order in which they came:
//
//   class Billboard : public Component, public ILateTickable { void LateTick() override; };
//   UpdateManager::Ins()->Register(this);      // when switched on; Unregister when switched off
//
// Both may be called at any time, also from inside a tick: who is new is first called in the next pass, who left is not
// called any more. A failing tick is logged, and the others still run.
#pragma once
#include <algorithm>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/base/log.h"

namespace game {

struct ITickable {
  virtual void Tick() = 0;
};
struct ILateTickable {
  virtual void LateTick() = 0;
};
struct IFixedTickable {
  virtual void FixedTick() = 0;
};

template <class T, void (T::*InvokeTick)()>
class TickGroup {
 public:
  TickGroup() { tickItems_.reserve(500), pendingAdds_.reserve(50), pendingRemoves_.reserve(50); }

  void Register(T* item) {
    Erase(pendingRemoves_, item);
    if (Has(tickItems_, item) || Has(pendingAdds_, item)) return;
    (isTicking_ ? pendingAdds_ : tickItems_).emplace_back(item);
  }
  void Unregister(T* item) {
    Erase(pendingAdds_, item);
    if (!isTicking_)
      Erase(tickItems_, item);
    else if (!Has(pendingRemoves_, item))
      pendingRemoves_.emplace_back(item);
  }
  void TickAll() {
    isTicking_ = true;
    for (const Ref<T>& item : tickItems_) {
      T* const live = item.Get();
      if (!live || (!pendingRemoves_.empty() && Has(pendingRemoves_, live))) continue;
      try {
        (live->*InvokeTick)();
      } catch (...) {
        Log::Exception("[UpdateManager] a tick failed");
      }
    }
    isTicking_ = false;
    std::erase_if(tickItems_, [&](const Ref<T>& item) { return !item || Has(pendingRemoves_, item.Get()); });
    tickItems_.insert(tickItems_.end(), pendingAdds_.begin(), pendingAdds_.end());
    pendingRemoves_.clear(), pendingAdds_.clear();
  }

 private:
  using Items = std::vector<Ref<T>>;
  static bool Has(const Items& items, const T* item) {
    return std::ranges::any_of(items, [&](const Ref<T>& other) { return other.Get() == item; });
  }
  static void Erase(Items& items, const T* item) {
    std::erase_if(items, [&](const Ref<T>& other) { return other.Get() == item; });
  }
  Items tickItems_, pendingAdds_, pendingRemoves_;
  bool isTicking_ = false;
};

class UpdateManager : public MonoSingleton<UpdateManager> {
 public:
  static Ref<UpdateManager> Ins() { return Instance(); }

  void Register(ITickable* item) { updateGroup_.Register(item); }
  void Unregister(ITickable* item) { updateGroup_.Unregister(item); }
  void Register(ILateTickable* item) { lateUpdateGroup_.Register(item); }
  void Unregister(ILateTickable* item) { lateUpdateGroup_.Unregister(item); }
  void Register(IFixedTickable* item) { fixedUpdateGroup_.Register(item); }
  void Unregister(IFixedTickable* item) { fixedUpdateGroup_.Unregister(item); }

  void OnUpdate() override { updateGroup_.TickAll(); }
  void OnLateUpdate() override { lateUpdateGroup_.TickAll(); }
  void OnPhysicsStep() override { fixedUpdateGroup_.TickAll(); }

 private:
  TickGroup<ITickable, &ITickable::Tick> updateGroup_;
  TickGroup<ILateTickable, &ILateTickable::LateTick> lateUpdateGroup_;
  TickGroup<IFixedTickable, &IFixedTickable::FixedTick> fixedUpdateGroup_;
};

}  // namespace game
