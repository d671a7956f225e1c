/*
 * Turns the numbers typed into a panel into stat modifiers on the target characters. Each modifier
 * carries the panel as its source, and that is how the next ApplyStats finds and removes the
 * earlier ones before it adds new ones. Modifiers come from a shared pool and go back to it when
 * removed.
 */
#include "devtools/yards/player_stats_ui_panel.h"

#include "combat/stats/character_stats.h"
#include "core/class_pool_extensions.h"
#include "devtools/account/typed_number.h"
#include "engine/base/register.h"
#include "engine/screen/button.h"
#include "engine/screen/input_field.h"
#include "player/player_instance.h"

COMPONENT(game::PlayerStatsUIPanel)

namespace game {

void PlayerStatsUIPanel::OnCreated() {
  if (applyButton) applyButton->onClick.Add(this, &PlayerStatsUIPanel::ApplyStats);
  // Applied once before the panel hides itself, so the numbers already in the fields count without
  // a click.
  ApplyStats();
  Owner().SetActive(false);
}

void PlayerStatsUIPanel::ApplyStats() {
  for (const auto& player : TargetPlayers) {
    if (!player || !player->Stats) return;
    CharacterStats& stats = *player->Stats;
    // Removing first keeps repeated clicks from piling up: a flat 50 followed by 20 leaves 20, not
    // 70. Modifiers from other sources stay.
    for (const auto& modifier : stats.RemoveAllModifiersFromSource(this)) ClassPoolExtensions::Release(modifier);
    for (const auto& [stat, input] : {std::pair{StatType::MaxHealth, maxHealthInput},
                                      {StatType::MoveSpeed, moveSpeedInput},
                                      {StatType::HealthRegen, healthRegenInput},
                                      {StatType::SlashAttack, slashDamageInput},
                                      {StatType::StrikeAttack, strikeDamageInput},
                                      {StatType::PierceAttack, pierceDamageInput},
                                      {StatType::MagicAttack, magicDamageInput},
                                      {StatType::SlashResistance, slashResistInput},
                                      {StatType::StrikeResistance, strikeResistInput},
                                      {StatType::PierceResistance, pierceResistInput},
                                      {StatType::MagicResistance, magicResistInput}})
      ApplyIfValid(stats, stat, input);
  }
}

void PlayerStatsUIPanel::ApplyIfValid(CharacterStats& stats, StatType stat, const Ref<InputField>& input) {
  const std::optional<float> value = Typed::Decimal(input);
  // A field without a readable number adds nothing, and as the old modifier is already gone,
  // emptying a field takes its bonus away.
  if (!value) return;
  // A pooled object may hold values from an earlier use, so it is overwritten whole before the
  // stats receive it.
  const auto modifier = ClassPoolExtensions::Get<StatModifier>();
  *modifier = StatModifier(stat, modifierType, *value, this);
  stats.AddModifier(modifier);
}

}  // namespace game
