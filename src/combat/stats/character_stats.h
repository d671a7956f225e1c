// The stats of one fighter as a component. Others subscribe to single stats instead of asking every frame.
#pragma once
#include <unordered_map>
#include <vector>

#include "combat/stats/stat_container.h"
#include "engine/base/component.h"

namespace game {

class CharacterStats : public Component {
 public:
  static constexpr int CreationOrder = -50;  // what else lives on a fighter reads stats when it is created
  using Callback = Event<float>::Handler;    // the stat's new final value

  void OnCreated() override { Initialize(); }
  void OnDestroyed() override;

  void Initialize();
  void Initialize(Ref<StatDefinitionDatabase> database);  // a second call changes nothing
  void EnsureInitialized() { Initialize(); }
  bool IsInitialized() const { return isInitialized_; }

  float GetStat(StatType stat) { return GetContainer().GetStatValue(stat); }
  float GetBaseValue(StatType stat) { return GetContainer().GetBaseValue(stat); }
  bool IsPercent(StatType stat) { return GetContainer().IsPercent(stat); }
  bool HasStat(StatType stat) { return GetContainer().HasStat(stat); }
  std::vector<StatType> GetAllStatTypes() { return GetContainer().GetAllStatTypes(); }
  const std::vector<StatContainer::ModifierPtr>& GetModifiers(StatType stat) {
    return GetContainer().GetModifiers(stat);
  }
  void SetBaseValue(StatType stat, float value) { GetContainer().SetBaseValue(stat, value); }
  void AddModifier(const StatContainer::ModifierPtr& modifier) { GetContainer().AddModifier(modifier); }
  StatContainer::ModifierPtr RemoveModifier(const StatContainer::ModifierPtr& modifier) {
    return GetContainer().RemoveModifier(modifier);
  }
  std::vector<StatContainer::ModifierPtr> RemoveAllModifiersFromSource(const StatSource& source) {
    return GetContainer().RemoveAllModifiersFromSource(source);
  }
  void ClearModifiers(StatType stat) { GetContainer().ClearModifiers(stat); }
  void ClearAllModifiers() { GetContainer().ClearAllModifiers(); }
  StatContainer& GetContainer() {
    Initialize();
    return container_;
  }

  // Called in the order of subscribing; the same pair twice is called twice.
  void Subscribe(StatType stat, Callback callback, const Object* owner);
  template <class Owner, class Class>
  void Subscribe(StatType stat, Owner* owner, void (Class::*method)(float)) {
    Subscribe(stat, Callback(owner, method), owner);
  }
  void Unsubscribe(StatType stat, const Callback& callback);  // the latest equal one
  template <class Owner, class Class>
  void Unsubscribe(StatType stat, Owner* owner, void (Class::*method)(float)) {
    Unsubscribe(stat, Callback(owner, method));
  }
  void UnsubscribeAll(const Object* owner);

  Event<StatType> OnStatChanged;

  Ref<StatDefinitionDatabase> _database;
  DESCRIBE(CharacterStats, _database)

 private:
  struct StatSubscription {
    Identity Owner;
    game::CharacterStats::Callback Callback;
  };
  void HandleStatChanged(StatType stat);

  StatContainer container_;
  bool isInitialized_ = false;
  std::unordered_map<StatType, std::vector<StatSubscription>> subscriptions_;
};

}  // namespace game
