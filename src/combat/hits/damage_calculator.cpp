/*
 * Works out the numbers by which fighters are compared: damage, resistance, effective health,
 * power and damage per second. Two sources feed the same templates: saved records, read through
 * SavedFighter, and the live player, whose stats and weapons have to be set through the reference
 * accessors first. Either source comes in as a function from stat to value, so a change to a
 * shared formula reaches both. Power joins two halves, weapon damage with its attack stats and
 * health stretched by resistance. A missing record gives a damage and a power of 0.
 */
#include "combat/hits/damage_calculator.h"

#include <array>
#include <cmath>
#include <functional>

#include "combat/records/combat_runtime.h"
#include "combat/records/weapon_runtime_data.h"
#include "combat/stats/stat_stack.h"
#include "config/config_holder.h"
#include "config/records/combat.h"
#include "config/records/relics.h"
#include "core/fight_formulas.h"
#include "engine/base/numbers.h"
#include "engine/base/per_run.h"
#include "save/records/arena_opponent_data.h"
#include "save/records/player_data.h"

namespace game {
namespace {

// Slot 200 falls in neither range, so what it holds counts neither as a weapon nor as armour.
constexpr int FirstArmorSlot = 201, LastWeaponSlot = 199;
constexpr StatType Defenses[] = {StatType::SlashDefense, StatType::StrikeDefense, StatType::PierceDefense,
                                 StatType::MagicDefense};

// The part of a saved record that fighting depends on.
struct SavedFighter {
  // These point into the record and own nothing, so a SavedFighter must not outlive what it was
  // made from.
  const SavedList<Saved<PlayerStat>>* stats = nullptr;
  const SavedList<Saved<SlotEquipment>>* slots = nullptr;
  const SavedList<Saved<PetSlotData>>* petSlots = nullptr;
  const SavedList<Saved<PetData>>* ownPets = nullptr;

  // Both constructors convert implicitly: the public functions hand their record pointer straight
  // to helpers that take a SavedFighter.
  SavedFighter(const PlayerData* player) {
    if (!player) return;
    stats = &player->PlayerStats, slots = &player->SlotEquipments;
    if (player->PetSaveData) petSlots = &player->PetSaveData->PetSlots, ownPets = &player->PetSaveData->OwnPets;
  }
  SavedFighter(const ArenaOpponentData* opponent) {
    if (opponent) stats = &opponent->PlayerStats, slots = &opponent->SlotEquipments, petSlots = &opponent->PetSlots;
  }
  // `stats` and `slots` are set together, so this test also covers `slots`, which FinalStat then
  // follows without asking again.
  explicit operator bool() const { return stats; }

  float BaseStat(StatType type) const {
    if (stats)
      for (const auto& stat : *stats)
        if (stat && stat->StatType == type) return stat->Value;
    return 0;
  }
  int PetLevel(int petId) const {
    if (ownPets)
      for (const auto& pet : *ownPets)
        if (pet && pet->PetID == petId) return pet->Level;
    // For opponents no list of own pets is set, so their pets count at level 1, as does a pet
    // missing from a player's list.
    return 1;
  }
  // Calls visit(config, slot) for every slot that holds a known weapon.
  template <class Visit>
  void ForEachWeapon(Visit visit) const {
    if (!slots) return;
    for (const auto& slot : *slots)
      if (slot && slot->SlotID <= LastWeaponSlot && slot->EquipmentId > 0)
        if (const WeaponConfig* weapon = Config().GetWeaponConfig(slot->EquipmentId)) visit(*weapon, *slot);
  }
};

// Products and flat amounts count in their order, then all percentages at once.
template <class Bonuses, class Pick>
float Apply(float value, const Bonuses& bonuses, StatType stat, Pick pick) {
  StatStack stack(value);
  // Two runs over the list: first what is not PercentAdd, in list order, then the PercentAdd
  // entries, so a percentage written before a flat amount still comes after it. `pick` leaves an
  // entry out by returning null.
  for (const bool percentages : {false, true})
    for (const auto& each : bonuses) {
      const EquipmentStatBonus* const bonus = pick(each);
      if (bonus && bonus->StatType == stat && (bonus->ModifierType == StatModifierType::PercentAdd) == percentages)
        stack.Add(bonus->ModifierType, bonus->Value);
    }
  return stack.Value();
}

float GrowthOfEquipment() {
  const CombatGlobalAttribute* global = Config().GetCombatGlobalAttribute();
  return global ? global->A : DamageCalculator::BalanceParam;
}

float Grow(float base, int level, float balance, float ratio) {
  // Level 1 is the base itself. With base 100, balance 0.5 and ratio 0.1 it stays 100, though the
  // formula would give 110.55 there; level 2 gives 122.21.
  return level < 2 ? base : static_cast<float>(DamageCalculator::CalculateDamageFast(level, base, balance, ratio));
}

// Of a pet or a relic. What skills deal grows by the rows of single levels alone.
template <class Scale>
float GrowBonus(StatType stat, float value, int level, const std::vector<LevelStatBonus>& ofLevels,
                const std::optional<Scale>& scale) {
  constexpr float UsualRatio = 0.1f;
  if (stat != StatType::SkillDamage)
    value = Grow(value, level, scale ? scale->BalanceParamA : DamageCalculator::BalanceParam,
                 scale ? scale->LevelBonusRatio : UsualRatio);
  // Rows add to each other rather than replace each other: at level 12 those for levels 5 and 10
  // count, and one for 15 does not.
  return Apply(value, ofLevels, stat,
               [&](const LevelStatBonus& bonus) { return bonus.Level <= level ? &bonus.StatBonus : nullptr; });
}

float FinalStat(const SavedFighter& fighter, StatType stat, const DamageCalculator::Database& definitions) {
  if (!fighter) return 0;
  // Bonuses of armour and pets are gathered here first, so that StackByKind gets them all at once
  // on top of the saved base value. Weapon bonuses are left out; DamagePerSecond applies them
  // weapon by weapon.
  std::vector<EquipmentStatBonus> all;
  const auto addAll = [&](const std::vector<EquipmentStatBonus>& bonuses, auto valueOf) {
    for (const EquipmentStatBonus& bonus : bonuses)
      if (bonus.StatType == stat) all.push_back({stat, bonus.ModifierType, valueOf(bonus.Value)});
  };
  for (const auto& slot : *fighter.slots) {
    if (!slot || slot->EquipmentId <= 0 || slot->SlotID < FirstArmorSlot) continue;
    const ArmorConfig* armor = Config().GetArmorConfig(slot->EquipmentId);
    if (!armor) continue;
    // The main defence grows with the slot's level; the other bonuses of the armour are taken as
    // configured.
    if (armor->DefenseBonus.StatType == stat)
      all.push_back({stat, armor->DefenseBonus.ModifierType, DamageCalculator::GetArmorDefense(*armor, slot->Level)});
    addAll(armor->StatBonuses, std::identity());
  }
  if (fighter.petSlots)
    for (const auto& slot : *fighter.petSlots)
      if (const PetConfig* pet = slot && slot->PetID >= 1 ? Config().GetPetConfig(slot->PetID) : nullptr) {
        const int level = fighter.PetLevel(slot->PetID);
        addAll(pet->StatBonuses,
               [&](float value) { return DamageCalculator::CalculateFinalPetStatBonus(stat, value, *pet, level); });
      }
  const float value = StackByKind(fighter.BaseStat(stat), std::move(all));
  // Without definitions, or for a stat they do not know, the value stays unclamped.
  const StatDefinition* definition = definitions ? definitions->GetDefinition(stat) : nullptr;
  return definition ? definition->Clamp(value) : value;
}

// Damage adds up by kind; each kind that is there adds the attack that goes with it once.
class DamageByKind {
 public:
  void Add(DamageType type, float damage) {
    // A type outside Strike to Magic has no place in the array, so such a weapon adds nothing.
    if (type >= DamageType::Strike && type <= DamageType::Magic) kinds_[static_cast<size_t>(type) - 1] += damage;
  }
  template <class AttackOf>
  float Total(AttackOf attackOf) const {
    float total = 0;
    // Weapons of 30 and 50 of one type with an attack of 20 make 100; of two types with an attack
    // of 20 each they make 120. Index i holds the type numbered i + 1, whose attack stat is 201 +
    // i.
    for (size_t i = 0; i < kinds_.size(); ++i)
      if (kinds_[i] > 0) total += kinds_[i] + attackOf(static_cast<StatType>(201 + i));
    return total;
  }

 private:
  std::array<float, 4> kinds_{};
};

float SavedDamage(const SavedFighter& fighter, const DamageCalculator::Database& definitions) {
  DamageByKind damage;
  fighter.ForEachWeapon([&](const WeaponConfig& weapon, const SlotEquipment& slot) {
    damage.Add(weapon.DamageType, DamageCalculator::GetWeaponDamage(weapon, slot.Level));
  });
  return damage.Total([&](StatType attack) { return FinalStat(fighter, attack, definitions); });
}

template <class StatOf>
float AverageResistance(const MapConfigData& maps, StatOf statOf) {
  float k = 0, reduction = 0;
  // K is averaged over the maps, so maps of 100 and 300 measure armour against 200.
  for (const MapSpawnData& map : maps.Maps) k += map.K;
  k = DivideOrZero(k, static_cast<float>(maps.Maps.size()));
  for (const StatType defense : Defenses)
    reduction += InfinityHelper::CalculateArmorDamageReduction(statOf(defense), k);
  // A quarter for each of the four entries of Defenses; the factor has to change with that list.
  return 0.25f * reduction;
}

template <class StatOf>
float EffectiveHealth(const MapConfigData& maps, StatOf statOf) {
  // With an average resistance of 0.25, a health of 1000 counts as about 1333, the raw damage it
  // takes to use it up.
  return DivideOrZero(statOf(StatType::MaxHealth), 1 - AverageResistance(maps, statOf));
}

auto SavedStat(const SavedFighter& fighter, const DamageCalculator::Database& definitions) {
  // The lambda holds references, also to a SavedFighter converted on the spot, which lives only to
  // the end of the calling expression. Pass it straight on; a stored copy would dangle.
  return [&](StatType stat) { return FinalStat(fighter, stat, definitions); };
}
float LiveStat(StatType stat) {
  const auto& stats = DamageCalculator::CharacterStats();
  return stats ? stats->GetStat(stat) : 0;
}

// Damage 100 and health 400 give 200 before the factor, and doubling both doubles the power. A
// negative product counts as 0, since its root would be NaN.
float Power(float damage, float health, float factor) { return std::sqrt(std::max(damage * health, 0.0f)) * factor; }

float SavedPower(const SavedFighter& fighter, const MapConfigData* maps, float factor,
                 const DamageCalculator::Database& definitions) {
  if (!fighter || !maps || maps->Maps.empty()) return 0;
  return Power(SavedDamage(fighter, definitions), EffectiveHealth(*maps, SavedStat(fighter, definitions)), factor);
}

// What one weapon deals a second, critical hits and skill included.
template <class StatOf>
float DamagePerSecond(const WeaponConfig& weapon, float damage, StatOf statOf) {
  // A weapon's bonuses change the owner's stats for this weapon alone.
  const auto with = [&](StatType stat) { return DamageCalculator::ApplyWeaponStatBonuses(statOf(stat), weapon, stat); };
  const float attack = with(DamageCalculator::GetStatDamageType(weapon.DamageType)) + damage;
  // The average over many hits: a chance of 0.2 and a critical damage of 1.5 give 0.2 * 0.5 + 1 =
  // 1.1.
  const float critical = with(StatType::CritChance) * (with(StatType::CritDamage) - 1) + 1;
  // Weapons below Epic count no skill. A cooldown under 1 counts as 1, which also keeps the
  // division away from 0. An attack of 100, a SkillDamage of 3, a cooldown of 6 and a critical
  // factor of 1.1 add 55.
  const float skill = weapon.Rarity < Rarity::Epic
                          ? 0
                          : critical * (attack * weapon.SkillDamage) / std::max(weapon.SkillCooldown, 1.0f);
  return attack * weapon.WeaponStat.AttackSpeed * critical + skill;
}

struct LivePlayer {
  Ref<CharacterStats> stats;
  // Borrowed: the list belongs to whoever set it, and the pointer has to be cleared or replaced
  // before that list goes.
  const std::vector<std::shared_ptr<EquippedWeaponRuntime>>* weapons = nullptr;
  Ref<SceneObject> transform;
};
PerRun<LivePlayer> live;

template <class Visit>
void ForEachLiveWeapon(Visit visit) {
  if (!live->weapons) return;
  // Live weapons bring their CurrentDamage as it stands, while saved ones have theirs worked out
  // from the slot's level.
  for (const auto& weapon : *live->weapons)
    if (weapon && weapon->RuntimeData && weapon->RuntimeData->Config)
      visit(*weapon->RuntimeData->Config, weapon->RuntimeData->CurrentDamage);
}

}  // namespace

// ---- growth ----

double DamageCalculator::CalculateDamageFast(int level, double baseDamage, double balanceParam, double scalePercent) {
  if (baseDamage == 0) return 0;
  return (balanceParam / baseDamage * level + 1) * std::pow(1 + scalePercent, level) * baseDamage;
}

float DamageCalculator::GetWeaponDamage(const WeaponConfig& weapon, int level) {
  return Grow(weapon.WeaponStat.BaseDamage, level, GrowthOfEquipment(), weapon.LevelBonusRatio);
}
float DamageCalculator::GetArmorDefense(const ArmorConfig& armor, int level) {
  return Grow(armor.DefenseBonus.Value, level, GrowthOfEquipment(), armor.LevelBonusRatio);
}

float DamageCalculator::CalculateFinalPetStatBonus(StatType stat, float value, const PetConfig& pet, int level) {
  const PetSystemConfig* const pets = Config().GetPetSystemConfig();
  // An absent system configuration and one without a scale look the same to GrowBonus, which then
  // falls back on its usual values.
  return GrowBonus(stat, value, level, pet.LevelStatBonuses, pets ? pets->StatScaleConfig : std::nullopt);
}
float DamageCalculator::CalculateFinalRelicStatBonus(StatType stat, float value, const RelicConfig& relic, int level) {
  const RelicSystemConfig* const relics = Config().GetRelicSystemConfig();
  return GrowBonus(stat, value, level, relic.LevelStatBonuses, relics ? relics->RelicStatScaleConfig : std::nullopt);
}

float DamageCalculator::ApplyBonuses(float value, std::span<const EquipmentStatBonus> bonuses, StatType stat) {
  return Apply(value, bonuses, stat, [](const EquipmentStatBonus& bonus) { return &bonus; });
}
float DamageCalculator::ApplyWeaponStatBonuses(float baseValue, const WeaponConfig& config, StatType targetStatType) {
  return ApplyBonuses(baseValue, config.StatBonuses, targetStatType);
}

// ---- the live player ----

Ref<game::CharacterStats>& DamageCalculator::CharacterStats() { return live->stats; }
// Returned by reference, so that assigning to it sets what the live calculations read; null stands
// for no weapons.
const std::vector<std::shared_ptr<EquippedWeaponRuntime>>*& DamageCalculator::EquippedWeaponRuntimes() {
  return live->weapons;
}
Ref<SceneObject>& DamageCalculator::PlayerTransform() { return live->transform; }

float DamageCalculator::CalculateDamage() {
  DamageByKind total;
  ForEachLiveWeapon([&](const WeaponConfig& weapon, float damage) { total.Add(weapon.DamageType, damage); });
  return total.Total(LiveStat);
}
float DamageCalculator::CalculateAvgDamageResistant(const MapConfigData& maps) {
  return AverageResistance(maps, LiveStat);
}
float DamageCalculator::CalculateEffectiveHealth(const MapConfigData& maps) { return EffectiveHealth(maps, LiveStat); }
float DamageCalculator::CalculateCombatPower(const MapConfigData& maps, float combatPowerC) {
  return maps.Maps.empty() ? 0 : Power(CalculateDamage(), CalculateEffectiveHealth(maps), combatPowerC);
}
float DamageCalculator::CalculateDps() {
  float total = 0;
  // Here the attack stat comes in with each weapon, whereas CalculateDamage adds it once for each
  // type.
  ForEachLiveWeapon(
      [&](const WeaponConfig& weapon, float damage) { total += DamagePerSecond(weapon, damage, LiveStat); });
  return total;
}

// ---- saved records ----

float DamageCalculator::GetStatFromPlayerData(const PlayerData* player, StatType type) {
  return SavedFighter(player).BaseStat(type);
}
float DamageCalculator::GetStatFromOpponentData(const ArenaOpponentData* opponent, StatType type) {
  return SavedFighter(opponent).BaseStat(type);
}
float DamageCalculator::CalculateFinalStat(const PlayerData* player, StatType stat, Database definitions) {
  return FinalStat(player, stat, definitions);
}
float DamageCalculator::CalculateFinalStat(const ArenaOpponentData* opponent, StatType stat, Database definitions) {
  return FinalStat(opponent, stat, definitions);
}
float DamageCalculator::CalculateDamageByPlayerData(const PlayerData* player, Database definitions) {
  return SavedDamage(player, definitions);
}
float DamageCalculator::CalculateDamageByOpponentData(const ArenaOpponentData* opponent, Database definitions) {
  return SavedDamage(opponent, definitions);
}
float DamageCalculator::CalculateAvgDamageResistantByPlayerData(const PlayerData* player, const MapConfigData& maps,
                                                                Database definitions) {
  return AverageResistance(maps, SavedStat(player, definitions));
}
float DamageCalculator::CalculateAvgDamageResistantByOpponentData(const ArenaOpponentData* opponent,
                                                                  const MapConfigData& maps, Database definitions) {
  return AverageResistance(maps, SavedStat(opponent, definitions));
}
float DamageCalculator::CalculateEffectiveHealthByPlayerData(const PlayerData* player, const MapConfigData& maps,
                                                             Database definitions) {
  return EffectiveHealth(maps, SavedStat(player, definitions));
}
float DamageCalculator::CalculateEffectiveHealthByOpponentData(const ArenaOpponentData* opponent,
                                                               const MapConfigData& maps, Database definitions) {
  return EffectiveHealth(maps, SavedStat(opponent, definitions));
}
float DamageCalculator::CalculateCombatPowerByPlayerData(const PlayerData* player, const MapConfigData* maps,
                                                         float combatPowerC, Database definitions) {
  return SavedPower(player, maps, combatPowerC, definitions);
}
float DamageCalculator::CalculateCombatPowerByOpponentData(const ArenaOpponentData* opponent, const MapConfigData* maps,
                                                           float combatPowerC, Database definitions) {
  return SavedPower(opponent, maps, combatPowerC, definitions);
}
float DamageCalculator::CalculateDpsByPlayerData(const PlayerData* player) {
  const SavedFighter fighter(player);
  float total = 0;
  fighter.ForEachWeapon([&](const WeaponConfig& weapon, const SlotEquipment& slot) {
    // Takes the saved base stats, without armour, pets or clamping, unlike the saved damage and
    // power above.
    total += DamagePerSecond(weapon, GetWeaponDamage(weapon, slot.Level),
                             [&](StatType stat) { return fighter.BaseStat(stat); });
  });
  return total;
}

StatType DamageCalculator::GetStatDamageType(DamageType type) {
  // Outside the range Pierce to Magic the strike attack is read; GetDamageStat, which the payloads
  // use, falls back to the slash attack instead.
  return type >= DamageType::Pierce && type <= DamageType::Magic ? static_cast<StatType>(200 + static_cast<int>(type))
                                                                 : StatType::StrikeAttack;
}
bool DamageCalculator::IsPercent(StatType stat, Database definitions) {
  // Without definitions, or for a stat they do not know, the answer is no.
  const StatDefinition* definition = definitions ? definitions->GetDefinition(stat) : nullptr;
  return definition && definition->IsPercentage;
}

}  // namespace game
