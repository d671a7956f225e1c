/*
 * Records the day on which each thing was first met and compares that with all there is to meet.
 * Names come in by two ways: listeners catch shown layers and killed monsters, while Look reads
 * what lasts, in the player's record and the running mode. Both end in Meet, which stamps a name
 * with the current day. The table of themes gives the kinds their order, says which are news and
 * lists what exists. A name must be spelled alike by Look or a listener and by its theme, or a
 * thing already met is also reported as not met.
 */
#include "tests/app/month/firsts.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/enemies.h"
#include "config/records/equipment.h"
#include "config/records/maps.h"
#include "config/records/pets.h"
#include "config/records/relics.h"
#include "config/records/reward_item.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "engine/base/format.h"
#include "kinds/game_difficulty.h"
#include "kinds/rank_type.h"
#include "kinds/tutorial_type.h"
#include "save/records/player_data.h"
#include "tests/app/month/purse.h"
#include "ui/layer_type.h"
#include "ui/text_utility.h"

namespace game {
namespace {

// The argument chooses the enum and is also the lowest value kept: TutorialType{1} leaves out
// whatever has the value 0 or less.
template <class Enum>
std::vector<std::string> NamesOf(Enum from) {
  std::vector<std::string> names;
  for (const auto& [name, value] : EnumNames(from))
    if (value >= from) names.emplace_back(name);
  return names;
}

// What needs a store, a second device or a slow network can't be met here; the others belong to no page, or to no table.
template <class Enum>
std::vector<std::string> NamesBut(Enum from, std::initializer_list<Enum> others) {
  std::vector<std::string> names = NamesOf(from);
  // Compares by the spelling of NameOf, the one that is also handed to Meet.
  for (const Enum other : others) std::erase(names, std::string(NameOf(other)));
  return names;
}
std::vector<std::string> Modes() { return NamesBut(GameModeType::Survival, {GameModeType::BossRush}); }
std::vector<std::string> Screens() {
  using enum LayerType;
  return NamesBut(HUD, {Loading, SessionConflict, NoForceAdsOffer, StarterPack, InfoChest, BuyTeleportTicket});
}
std::vector<std::string> Rewards() {
  using enum RewardType;
  return NamesBut(Gem, {MainQuestVipUnlock, TeleportTicket, LifeSteal, CooldownReduction, SkillCooldown, Attack,
                        Defense, StrikeResistance, PierceResistance, SlashResistance, MagicResistance});
}

template <class List>
std::vector<std::string> Named(const List& list) {
  std::vector<std::string> names;
  for (const auto& item : list) names.push_back(TextUtility::GetI2(item.Name));
  return names;
}

// Goes by the spawn regions, so an enemy that no map spawns isn't expected of the player. One that
// lives in several regions is listed once, at its first place in the order of the maps, and an id
// without a configuration is passed over.
std::vector<std::string> Enemies(bool areBosses) {
  std::vector<std::string> names;
  for (const MapSpawnData& map : Config().GetMaps())
    for (const SpawnPointData& region : map.SpawnRegions)
      if (const EnemyData* const enemy = Config().GetConfig(region.enemyId);
          enemy && IsBoss(enemy->EnemyType) == areBosses && std::ranges::count(names, enemy->EnemyName) == 0)
        names.push_back(enemy->EnemyName);
  return names;
}

std::vector<std::string> Maps() {
  std::vector<std::string> numbers;
  // Counts from 1, as Look does with MapStage, so that both write the same numbers.
  for (size_t map = 1; map <= Config().GetMaps().size(); ++map) numbers.push_back(std::to_string(map));
  return numbers;
}

struct Theme {
  const char* name;
  bool matters;
  // A function and not a list, because the configuration is to be asked when Kinds runs, not when
  // this table is set up at the program's start.
  std::vector<std::string> (*all)();
};
const Theme Themes[] = {
    {"map", true, &Maps},
    {"mode", true, &Modes},
    {"screen", true, &Screens},
    {"boss", true, [] { return Enemies(true); }},
    {"reward", true, &Rewards},
    {"pet", true, [] { return Named(Config().GetAllPetConfigs()); }},
    {"relic", true, [] { return Named(Config().GetRelicSystemConfig()->RelicConfigs); }},
    {"rank", true, [] { return NamesOf(RankType::Novice); }},
    {"hunt", true, [] { return NamesOf(GameDifficulty::Normal); }},
    {"lesson", true, [] { return NamesOf(TutorialType{1}); }},
    {"enemy", false, [] { return Enemies(false); }},
    {"weapon", true, [] { return Named(Config().GetWeaponConfigs()); }},
    {"armour", false, [] { return Named(Config().GetArmorConfigs()); }},
};

// Those of the boss raid never fall.
void MeetBossesOfTheMode(Firsts& firsts) {
  // A boss counts as met as soon as it stands in the registry, without a kill. Entries that are
  // null and enemies without a configuration are skipped.
  for (const auto& enemy : EnemyRegistry::AllEnemies())
    if (const EnemyData* const known =
            enemy && IsBoss(enemy->EnemyType()) ? Config().GetConfig(enemy->EnemyId()) : nullptr)
      firsts.Meet("boss", known->EnemyName);
}

template <class Record>
void MeetNamed(Firsts& firsts, const char* kind, const Record* record) {
  // An id in the save may have no record in the configuration; then there is nothing to meet. The
  // name goes through GetI2 as in Named, so that the two lists match.
  if (record) firsts.Meet(kind, TextUtility::GetI2(record->Name));
}

}  // namespace

// A kind without a theme matters: only "enemy" and "armour" are held back, and a new kind is news
// until the table says otherwise.
bool Firsts::Matters(const std::string& kind) {
  const auto theme = std::ranges::find(Themes, kind, &Theme::name);
  return theme == std::end(Themes) || theme->matters;
}

void Firsts::Listen() {
  // The listeners belong to no object and keep a pointer to this one, so it has to outlive their
  // use. Being called twice for the same thing does no harm, as Meet keeps the first day.
  GameEvents::OnShowLayer.Add(
      static_cast<Object*>(nullptr), [this](LayerType type) { Meet("screen", std::string(NameOf(type))); }, 11);
  GameEvents::OnAnyMonsterKilled.Add(
      static_cast<Object*>(nullptr),
      [this](int id) {
        if (const EnemyData* const enemy = Config().GetConfig(id))
          Meet(IsBoss(enemy->EnemyType) ? "boss" : "enemy", enemy->EnemyName);
      },
      11);
}

// Reads a state, not events: a thing gets the day of the look that finds it. That is why
// MonthBook::EndDay looks once more before the day changes.
void Firsts::Look(const PlayerData& player) {
  if (GameMode::IsInGameMode()) {
    Meet("mode", std::string(NameOf(GameMode::Active())));
    MeetBossesOfTheMode(*this);
  }
  // The stage stands for all the maps up to it: a player who begins with stage 3 meets "1", "2"
  // and "3" on the same day.
  for (int map = 1; map <= player.MapStage; ++map) Meet("map", std::to_string(map));
  for (const auto& [type, amount] : Purse::Of(player))
    if (amount > 0) Meet("reward", std::string(NameOf(type)));
  for (const auto& item : player.OwnedWeapons) MeetNamed(*this, "weapon", Config().GetWeaponConfig(item->EquipmentId));
  for (const auto& item : player.OwnedArmors) MeetNamed(*this, "armour", Config().GetArmorConfig(item->EquipmentId));
  if (const auto& pets = player.PetSaveData)
    for (const auto& pet : pets->OwnPets) MeetNamed(*this, "pet", Config().GetPetConfig(pet->PetID));
  if (const auto& relics = player.RelicSaveData)
    for (const auto& relic : relics->RelicDatas) MeetNamed(*this, "relic", Config().GetRelicConfig(relic->Id));
  if (const auto& arena = player.ArenaSaveData; arena && arena->ArenaRank != RankType::None)
    Meet("rank", std::string(NameOf(arena->ArenaRank)));
  if (const auto& hunt = player.EssenceHuntSaveData)
    for (const GameDifficulty difficulty : hunt->GameDifficultiesCompleted)
      Meet("hunt", std::string(NameOf(difficulty)));
  for (const auto& lesson : player.TutorialProgresses) Meet("lesson", std::string(NameOf(lesson->TutorialType)));
}

// try_emplace leaves an existing entry alone, so a pet met on day 2 and seen again on day 5 stays
// with day 2.
void Firsts::Meet(const std::string& kind, const std::string& name) { met_[kind].try_emplace(name, day_); }

std::vector<std::string> Firsts::OfDay(int day) const {
  std::vector<std::string> all;
  for (const auto& [kind, names] : met_)
    for (const auto& [name, its] : names)
      if (its == day && Matters(kind)) all.push_back(Format("{0} {1}", kind, name));
  return all;
}

int Firsts::MinorOfDay(int day) const {
  int count = 0;
  // Counts what OfDay leaves out; together they cover everything first met on that day. The
  // comparison adds 1 or 0.
  for (const auto& [kind, names] : met_)
    if (!Matters(kind))
      for (const auto& [name, its] : names) count += its == day;
  return count;
}

std::vector<Firsts::Kind> Firsts::Kinds() const {
  std::vector<Kind> kinds;
  // Follows the table, so a kind that was met but has no theme doesn't appear in the result.
  for (const Theme& theme : Themes) {
    Kind& kind = kinds.emplace_back(Kind{.name = theme.name});
    const auto found = met_.find(theme.name);
    if (found != met_.end()) kind.met.assign(found->second.begin(), found->second.end());
    // The map hands over the names in alphabetical order, and the stable sort keeps it within a
    // day: Ant 5, Cat 3, Owl 3 becomes Cat, Owl, Ant.
    std::ranges::stable_sort(kind.met, {}, &std::pair<std::string, int>::second);
    for (const std::string& name : theme.all())
      if (found == met_.end() || !found->second.contains(name)) kind.notMet.push_back(name);
  }
  return kinds;
}

}  // namespace game
