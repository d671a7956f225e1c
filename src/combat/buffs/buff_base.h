// Something that acts on a fighter for a while, or for good. CharacterBuffs applies buffs, ticks them and takes them
// back; they come from ClassPoolExtensions, one pool a kind.
// Nothing in the game calls RemainingTime and StackCount yet.
#pragma once
#include <memory>
#include <vector>

#include "combat/stats/character_stats.h"
#include "config/records/stat_bonus.h"

namespace game {

class BuffBase {
 public:
  virtual ~BuffBase() = default;

  void Apply(Ref<CharacterStats> target, float duration);  // 0 seconds or less: for good
  void Tick(float deltaTime);
  void AddStack();
  void Remove();         // its changes to the stats go with it
  virtual void Reset();  // as good as new, for its pool

  bool IsActive() const { return isActive_; }
  bool IsPermanent() const { return duration_ <= 0; }
  float Duration() const { return duration_; }
  float RemainingTime() const { return remainingTime_; }
  int StackCount() const { return stackCount_; }

  // What happens when another of its kind comes: it grows, both act, or the new one takes its place.
  virtual bool IsStackable() const { return false; }
  virtual bool AllowMultipleInstances() const { return false; }

 protected:
  virtual void OnApply() = 0;
  virtual void OnTick(float /*deltaTime*/) {}
  virtual void OnRemove() {}
  virtual void OnStackAdded() {}

  void AddModifier(StatType stat, StatModifierType kind, float value);
  void Heal(float amount, StatModifierType kind);  // PercentAdd: a share of its greatest health
  void Hurt(float damage);

 private:
  Ref<CharacterStats> target_;
  std::vector<StatContainer::ModifierPtr> modifiers_;
  float duration_ = 0, remainingTime_ = 0;
  int stackCount_ = 0;
  bool isActive_ = false;
};

}  // namespace game
