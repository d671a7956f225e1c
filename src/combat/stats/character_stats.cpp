/*
 * Puts a stat container on a fighter and passes its changes on to subscribers of single stats.
 * Each access to the container goes through Initialize, so stats work as soon as a database is
 * set, whatever the order of creation. A change runs from the container's event to
 * HandleStatChanged, which raises the general event and then calls the stat's own subscribers.
 */
#include "combat/stats/character_stats.h"

#include "engine/base/register.h"

COMPONENT(game::CharacterStats)

namespace game {

void CharacterStats::Initialize() {
  // A second run would wipe the modifiers and register the handler again.
  if (isInitialized_ || !_database) return;
  container_.Initialize(_database);
  container_.OnStatChanged.Add(this, &CharacterStats::HandleStatChanged);
  isInitialized_ = true;
}

void CharacterStats::Initialize(Ref<StatDefinitionDatabase> database) {
  if (isInitialized_) return;
  _database = database;
  Initialize();
}

void CharacterStats::OnDestroyed() {
  container_.OnStatChanged.Remove(this, &CharacterStats::HandleStatChanged);
  subscriptions_.clear();
}

void CharacterStats::Subscribe(StatType stat, Callback callback, const Object* owner) {
  Initialize();
  if (callback.CanCall())
    subscriptions_[stat].push_back({owner ? owner->GetIdentity() : Identity(), std::move(callback)});
}

void CharacterStats::Unsubscribe(StatType stat, const Callback& callback) {
  auto& all = subscriptions_[stat];
  const auto last =
      std::find_if(all.rbegin(), all.rend(), [&](const StatSubscription& each) { return each.Callback == callback; });
  // A reverse iterator's base lies one place behind its element, so the next one's base is the
  // element itself.
  if (last != all.rend()) all.erase(std::next(last).base());
}

void CharacterStats::UnsubscribeAll(const Object* owner) {
  if (!owner) return;
  for (auto& [stat, all] : subscriptions_)
    std::erase_if(all, [&](const StatSubscription& each) { return each.Owner == owner->GetIdentity(); });
}

// A callback may subscribe and unsubscribe: the list is read anew for every call.
void CharacterStats::HandleStatChanged(StatType stat) {
  OnStatChanged(stat);
  if (subscriptions_[stat].empty()) return;
  const float value = GetStat(stat);
  for (size_t i = 0; i < subscriptions_[stat].size(); ++i) {
    // Copied, since a callback that subscribes may move the list's memory while it runs.
    const Callback callback = subscriptions_[stat][i].Callback;
    if (callback.CanCall()) callback.CallGuarded(value);
  }
}

}  // namespace game
