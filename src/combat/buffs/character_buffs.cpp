/*
 * Runs the buffs of one fighter: Apply picks the kind that a configuration asks for, Begin starts
 * and lists it, OnUpdate ticks it, and CleanUp gives it back to its pool. Ending and leaving the
 * list are two steps: an ended buff stays in activeBuffs_, inactive, until CleanUp finds it.
 */
#include "combat/buffs/character_buffs.h"

#include "combat/buffs/buff_kinds.h"
#include "config/records/combat.h"
#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(game::CharacterBuffs)

namespace game {

void CharacterBuffs::OnCreated() {
  if (!_characterStats) _characterStats = Get<CharacterStats>();
}

void CharacterBuffs::Apply(const BuffConfig& config) {
  switch (config.Type) {
    case BuffType::StatBuff:
      if (config.StatsBonus.empty()) return;
      Apply<StatBuffFromConfig>(config.Duration, [&](auto& buff) { buff.Configure(config.StatsBonus); });
      break;
    case BuffType::InstantHeal:
      Apply<InstantHealBuff>(config.Duration, [&](auto& heal) { heal.Configure(config.HealAmount, config.HealType); });
      break;
    case BuffType::HealOverTime:
      Apply<HealOverTimeBuff>(config.HealDuration,
                              [&](auto& heal) { heal.Configure(config.HealPerSecond, config.HealOverTimeType); });
      break;
  }
}

void CharacterBuffs::Begin(const Buff& buff, float duration) {
  buff->Apply(_characterStats, duration);
  // Listed even if it ended within Apply, as an instant heal does; the next CleanUp takes it out.
  activeBuffs_.push_back(buff);
  OnBuffApplied(buff);
}

void CharacterBuffs::OnUpdate() {
  if (activeBuffs_.empty()) return;
  // Goes by index and asks the size each time, since a tick may lengthen the list and so move its
  // elements.
  for (size_t i = 0; i < activeBuffs_.size(); ++i) {
    const Buff buff = activeBuffs_[i];  // it may bring others
    buff->Tick(Time::Delta());
  }
  CleanUp();
}

// Takes the pointer by value: a reference into activeBuffs_ would not outlast the erase.
void CharacterBuffs::TakeOut(Buff buff) {
  std::erase(activeBuffs_, buff);
  OnBuffRemoved(buff);
  // Reset comes before Release, so the pool gets it back blank.
  buff->Reset();
  ClassPoolExtensions::Release(buff);
}

void CharacterBuffs::CleanUp() {
  const auto hasEnded = [](const Buff& buff) { return !buff->IsActive(); };
  // Searches from the start after each one, because TakeOut changes the list and makes the
  // iterator invalid.
  for (auto ended = std::ranges::find_if(activeBuffs_, hasEnded); ended != activeBuffs_.end();
       ended = std::ranges::find_if(activeBuffs_, hasEnded))
    TakeOut(*ended);
}

// A buff that was given back may serve another fighter by now.
void CharacterBuffs::RemoveBuff(const Buff& buff) {
  // The copy keeps the buff alive through Remove, whatever becomes of the caller's reference.
  if (std::ranges::find(activeBuffs_, buff) != activeBuffs_.end()) Buff(buff)->Remove();
}

void CharacterBuffs::RemoveAllBuffs() {
  RemoveAllBuffsOfType<BuffBase>();
  // Takes them out at once and not at the next update.
  CleanUp();
}

}  // namespace game
