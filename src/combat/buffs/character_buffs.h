// The buffs of one fighter.
//
//   buffs->Apply(config);                                  // as the configuration describes it
//   buffs->Apply<PoisonDebuff>(5, [](auto& poison) { poison.DamagePerSecond = 20; });
//
// Nothing in the game calls HasBuff, CountBuffs and GetAllBuffs yet.
#pragma once
#include <algorithm>

#include "combat/buffs/buff_base.h"
#include "core/class_pool_extensions.h"

namespace game {

struct BuffConfig;

class CharacterBuffs final : public Component {
 public:
  using Buff = std::shared_ptr<BuffBase>;

  // The buff that is in effect now: one that was there already grows instead, and is not set up anew.
  template <class T, class SetUp>
  std::shared_ptr<T> Apply(float duration, SetUp&& setUp) {
    if (const auto alone = Find<T>([](const T& buff) { return !buff.AllowMultipleInstances(); })) {
      if (alone->IsStackable()) return alone->AddStack(), alone;
      alone->Remove();
      TakeOut(alone);
    }
    const auto buff = ClassPoolExtensions::Get<T>();
    setUp(*buff);
    Begin(buff, duration);
    return buff;
  }
  template <class T>
  std::shared_ptr<T> Apply(float duration) {
    return Apply<T>(duration, [](T&) {});
  }

  void Apply(const BuffConfig& config);

  void RemoveBuff(const Buff& buff);  // its end is told in this frame; nothing happens when it has ended before
  template <class T>
  bool RemoveBuff() {
    const auto buff = GetBuff<T>();
    return buff && (buff->Remove(), true);
  }
  template <class T>
  int RemoveAllBuffsOfType() {
    int removed = 0;
    while (RemoveBuff<T>()) ++removed;
    return removed;
  }
  void RemoveAllBuffs();  // and tells it at once

  template <class T>
  std::shared_ptr<T> GetBuff() const {
    return Find<T>([](const T&) { return true; });
  }
  template <class T>
  bool HasBuff() const {
    return GetBuff<T>() != nullptr;
  }
  template <class T>
  int CountBuffs() const {
    return static_cast<int>(
        std::ranges::count_if(activeBuffs_, [](const Buff& buff) { return IsActive<T>(buff) != nullptr; }));
  }
  const std::vector<Buff>& GetAllBuffs() const { return activeBuffs_; }  // also those that have ended in this frame

  Event<const Buff&> OnBuffApplied;
  Event<const Buff&> OnBuffRemoved;

  void OnCreated() override;
  void OnUpdate() override;
  void OnDestroyed() override { RemoveAllBuffs(); }

 private:
  template <class T>
  static std::shared_ptr<T> IsActive(const Buff& buff) {
    return buff->IsActive() ? std::dynamic_pointer_cast<T>(buff) : nullptr;
  }
  template <class T, class Accepts>
  std::shared_ptr<T> Find(Accepts accepts) const {
    for (const Buff& buff : activeBuffs_)
      if (const auto found = IsActive<T>(buff); found && accepts(*found)) return found;
    return nullptr;
  }
  void Begin(const Buff& buff, float duration);
  void TakeOut(Buff buff);
  void CleanUp();

  Ref<CharacterStats> _characterStats;
  DESCRIBE(CharacterBuffs, _characterStats)

  std::vector<Buff> activeBuffs_;
};

}  // namespace game
