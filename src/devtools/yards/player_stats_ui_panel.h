// Gives characters the stats that somebody types, on top of their own. What was typed before no longer counts.
#pragma once
#include <vector>

#include "config/records/stat_bonus.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Button;
class InputField;
}  // namespace engine

namespace game {

class CharacterStats;
class PlayerInstance;

class PlayerStatsUIPanel final : public Component {
 public:
  void ApplyStats();  // up to the first character that is missing

  void OnCreated() override;  // applies what stands there, and hides the panel

 private:
  void ApplyIfValid(CharacterStats& stats, StatType stat, const Ref<InputField>& input);

  std::vector<Ref<PlayerInstance>> TargetPlayers;
  Ref<InputField> maxHealthInput, moveSpeedInput, healthRegenInput, slashDamageInput, strikeDamageInput,
      pierceDamageInput, magicDamageInput, slashResistInput, strikeResistInput, pierceResistInput, magicResistInput;
  StatModifierType modifierType = StatModifierType::Flat;
  Ref<Button> applyButton;
  DESCRIBE(PlayerStatsUIPanel, TargetPlayers, maxHealthInput, moveSpeedInput, healthRegenInput, slashDamageInput,
           strikeDamageInput, pierceDamageInput, magicDamageInput, slashResistInput, strikeResistInput,
           pierceResistInput, magicResistInput, modifierType, applyButton)
  CALLABLE(PlayerStatsUIPanel, ApplyStats)
};

}  // namespace game
