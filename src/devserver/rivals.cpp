#include "devserver/rivals.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "combat/hits/combat_shared_attributes.h"
#include "combat/hits/damage_calculator.h"
#include "config/characters.h"
#include "config/config_holder.h"
#include "config/equipment_slot_catalog.h"
#include "config/map_growth.h"
#include "config/records/equipment.h"
#include "config/records/pets.h"
#include "devserver/boards.h"
#include "devserver/dev_server.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/modes/season_calendar.h"
#include "save/equipment_instance_factory.h"
#include "save/local_database_manager.h"
#include "save/player_json.h"

namespace game {
namespace {

constexpr std::string_view Names[] = {
    "Wrenlight",   "MossyOtter",  "Tarnholt",     "Saffra",      "OldKettle",   "Brindlewick", "Nightjar",
    "Ferrowen",    "PipAndCo",    "Thornmarsh",   "Lumi_Lu",     "Quillon",     "EmberVole",   "Ashdapple",
    "Rookhaven",   "Sunniva",     "GreyHeron",    "Tidewick",    "Marrowmere",  "BellsAndFog", "Oakhanna",
    "Vesperine",   "Hollowfinch", "Dawnrider",    "Juniper7",    "SaltyMarten", "Kestrelle",   "Fennimore",
    "TinyAnvil",   "Corrowyn",    "Mothlamp",     "Bramblejack", "Isolde_K",    "Wickerman",   "Larkspur",
    "StoneSoup",   "Perrywinkle", "Duskwater",    "HazelAndHob", "Torvinne",    "Nettlecap",   "Old_Osric",
    "Silverbirch", "Quickthorn",  "MarshWisp",    "Elowen",      "Grimbald",    "TeaAtSix",    "Foxglove99",
    "Haldane",     "Windrush",    "Copperkettle", "Yarrowind",   "BadgerKing",  "Stormpetrel", "Ravenna",
    "Ironmoss",    "Sableheart",  "Frostwyrm",    "TheLastLamp"};

constexpr int LowestPoints = 800, HighestPoints = 2500;
constexpr int StepsInTheTower = 100;
constexpr float MostDamage = 4e8f;  // in one match against the boss of a season

DamageType Element(int number) {
  constexpr int Elements = 4;
  return static_cast<DamageType>(1 + number % Elements);
}

// Whatever the player has of one element, his rival has of the other: so they strike alike, and hurt each other alike.
struct Exchange {
  DamageType one, other;
  DamageType operator()(DamageType type) const { return type == one ? other : type == other ? one : type; }
  StatType operator()(StatType stat) const {
    for (const auto statOf : {&DamageCalculator::GetStatDamageType, &CombatSharedAttributes::GetDefenseStat})
      for (const auto& [from, to] : {std::pair(one, other), std::pair(other, one)})
        if (stat == statOf(from)) return statOf(to);
    return stat;
  }
};

const WeaponConfig* WeaponIn(const Saved<SlotEquipment>& slot) {
  return slot && !EquipmentSlotCatalog::IsArmorSlot(slot->SlotID) ? Config().GetWeaponConfig(slot->EquipmentId)
                                                                  : nullptr;
}
const ArmorConfig* ArmorIn(const Saved<SlotEquipment>& slot) {
  return slot && EquipmentSlotCatalog::IsArmorSlot(slot->SlotID) ? Config().GetArmorConfig(slot->EquipmentId) : nullptr;
}

// What he holds is of an element that the player has with him.
Exchange ExchangeFor(const PlayerData& player, int number) {
  std::vector<DamageType> elements;
  for (const Saved<SlotEquipment>& slot : player.SlotEquipments)
    if (const WeaponConfig* const weapon = WeaponIn(slot)) elements.push_back(weapon->DamageType);
  if (elements.empty()) return {};
  return {elements.front(), elements[static_cast<size_t>(number) % elements.size()]};
}

// Another thing that is as good; else the same. Power tells what a blow does, not how many there are: so whoever has
// slow weapons meets slow ones.
float WeightOf(const WeaponConfig& weapon) { return weapon.WeaponStat.BaseDamage; }
float WeightOf(const auto&) { return 0; }

template <class Item>
int Another(const std::vector<Item>& items, const Item& own, int number, auto isAlike) {
  constexpr size_t Nearest = 2;
  std::vector<const Item*> alike;
  for (const Item& item : items)
    if (item.Rarity == own.Rarity && isAlike(item)) alike.push_back(&item);
  std::ranges::stable_sort(alike, {}, [&](const Item* item) { return std::abs(WeightOf(*item) - WeightOf(own)); });
  if constexpr (std::is_same_v<Item, WeaponConfig>) alike.resize(std::min(alike.size(), Nearest));
  return alike.empty() ? own.Id : alike[static_cast<size_t>(number) % alike.size()]->Id;
}

void Arm(PlayerData& rival, const PlayerData& player, int number, const Exchange& exchange, float stronger) {
  constexpr float LevelsThatDoublePower = 9;
  const int more = RoundHalfToEven<int>(LevelsThatDoublePower * std::log2(stronger));
  rival.SlotEquipments = Empty;
  const auto isOpen = [&](const WeaponConfig& weapon) {
    return InfinityHelper::IsWeaponUnlocked(weapon.WeaponType, Config().GetMaps(), player.MapStage);
  };
  for (const Saved<SlotEquipment>& slot : player.SlotEquipments) {
    const int turn = number / 4 + (slot ? slot->SlotID : 0);
    int item = 0;
    if (const WeaponConfig* const own = WeaponIn(slot))
      item = Another(Config().GetWeaponConfigs(), *own, turn, [&](const WeaponConfig& weapon) {
        return weapon.DamageType == exchange(own->DamageType) && isOpen(weapon);
      });
    else if (const ArmorConfig* const worn = ArmorIn(slot))
      item = Another(Config().GetArmorConfigs(), *worn, turn, [&](const ArmorConfig& armor) {
        return armor.ArmorType == worn->ArmorType &&
               armor.DefenseBonus.StatType == exchange(worn->DefenseBonus.StatType);
      });
    if (item > 0)
      rival.SlotEquipments.push_back(SlotEquipment{EquipmentInstanceFactory::CreateInstanceId(), item, slot->SlotID,
                                                   std::max(slot->Level + more, 1)});
  }
}

void GiveCompany(PlayerData& rival, const PlayerData& player, int number) {
  rival.PetSaveData->PetSlots = Empty;
  if (player.PetSaveData)
    for (const Saved<PetSlotData>& slot : player.PetSaveData->PetSlots)
      if (const PetConfig* const own = slot ? Config().GetPetConfig(slot->PetID) : nullptr)
        rival.PetSaveData->PetSlots.push_back(
            PetSlotData{.SlotID = slot->SlotID,
                        .PetID = Another(Config().GetAllPetConfigs(), *own, number + slot->SlotID,
                                         [](const PetConfig&) { return true; })});
  rival.RelicSaveData->RelicDatas = Empty;
  if (player.RelicSaveData)
    for (const Saved<RelicData>& relic : player.RelicSaveData->RelicDatas)
      if (relic) rival.RelicSaveData->RelicDatas.push_back(RelicData{.Id = relic->Id, .Level = relic->Level});
}

float PowerOf(const PlayerData& player) {
  return DamageCalculator::CalculateCombatPowerByPlayerData(&player, Config().GetMapConfigData(), 1,
                                                            StatDefinitionDatabase::Load("player"));
}

bool IsAttack(StatType stat) { return stat >= StatType::StrikeAttack && stat <= StatType::MagicAttack; }
bool IsDefense(StatType stat) { return stat >= StatType::StrikeDefense && stat <= StatType::MagicDefense; }

// All that grows has grown alike, until he is worth so much. But each is hardest to hurt in one way, so that it matters
// whom one chooses; and some have more health than strength, which helps less there than their power says.
void Train(PlayerData& rival, const PlayerData& player, float power, const Exchange& exchange, int number) {
  constexpr float Health[] = {0.75f, 1, 1.3f}, Best = 1.3f, Others = 0.9f;
  constexpr int Steps = 5;
  const StatType best = CombatSharedAttributes::GetDefenseStat(Element(number / 4 + number + 1));
  float growth = 1;
  for (int step = 0; step < Steps; ++step) {
    for (const auto& stat : rival.PlayerStats) {
      const StatType type = stat->StatType;
      stat->Value = DamageCalculator::GetStatFromPlayerData(&player, exchange(type));
      if (type == StatType::MaxHealth) stat->Value *= Health[number % std::size(Health)];
      if (IsDefense(type)) stat->Value *= type == best ? Best : Others;
      if (IsDefense(type) || IsAttack(type) || type == StatType::MaxHealth) stat->Value *= growth;
    }
    if (const float own = PowerOf(rival); own > 0) growth *= std::pow(power / own, 0.7f);
  }
}

// In his rank's arena. Who was never there begins with as many.
int PointsOf(const PlayerData& player) {
  constexpr int Beginning = 1000;
  return player.ArenaSaveData && player.ArenaSaveData->ArenaPoint > 0 ? player.ArenaSaveData->ArenaPoint : Beginning;
}

// How much stronger somebody of these points is than those who have as many as a season begins with. Who has a fifth more
// or less, whom one meets, is a real fight; but the higher one stands, the stronger are one's equals.
float StrengthAt(int points) {
  constexpr float Beginning = 1000, Lowest = 500;
  return std::pow(std::max(static_cast<float>(points), Lowest) / Beginning, 0.75f);
}

// How strong those are who begin the season beside the player: as he was when he came to it, and a little more each day.
float StrengthOfBeginners(DevServer& server, const PlayerData& player, float power) {
  constexpr float GrowthOfADay = 0.005f;
  constexpr int64_t MostDays = 14;
  const Saved<ArenaSaveData>& arena = player.ArenaSaveData;
  const bool isHere = arena && arena->ArenaRank != RankType::None;
  const int season = isHere ? arena->CurrentSeason : 0;
  const int64_t today = DataManager::GetDayIndex(SeasonClock());
  const auto lock = server.Lock();
  DevServer::ArenaBeginning& began = server.arenaBeginning;
  if (!isHere || began.Player != player.DeviceId || began.Season != season)
    began = {.Player = player.DeviceId, .Season = season, .Day = today, .Power = power / StrengthAt(PointsOf(player))};
  return began.Power * (1 + GrowthOfADay * static_cast<float>(std::clamp<int64_t>(today - began.Day, 0, MostDays)));
}

// So whoever grows in a season gets ahead of them, and climbs to where the others are as strong. But beginners grow tenfold
// in a day, and who wears what helps him elsewhere is weaker here: all of them should meet somebody to fight with.
float LeadOf(const PlayerData& player, float power, float beginners) {
  constexpr float Most = 1.3f, MostFromEquals = 1.15f;
  const float equals = StrengthAt(PointsOf(player));
  return std::clamp(std::min(power / beginners, Most), equals / MostFromEquals, equals * MostFromEquals);
}

// In a fight one should know who is who.
int AnotherCharacter(int own, int number) {
  const int count = std::max(CountCharacters(), 1);
  return (std::max(own, 0) + 1 + number % std::max(count - 1, 1)) % count;
}

// His place: 0 is the lowest, 1 the highest.
Saved<PlayerData> MakeRival(int number, float place, const PlayerData& player, float lead) {
  const Saved<PlayerData> rival = LocalDatabaseManager::CreateNewAcc();
  const int points = LowestPoints + static_cast<int>(place * (HighestPoints - LowestPoints));
  rival->DeviceId = rival->AccountId = Format("rival-{0}", number + 1);
  rival->NickName = std::string(Names[number]);
  rival->SelectedCharacterId = AnotherCharacter(player.SelectedCharacterId, number);
  rival->MapStage = player.MapStage;
  rival->TowerModeData->CurrentFloor = 1 + static_cast<int>(place * (StepsInTheTower - 1));
  rival->BossRaidData = BossRaidData{.BestSingleMatchDamage = MostDamage * (0.01f + place * place)};
  rival->ArenaSaveData->ArenaPoint = points;
  const float stronger = StrengthAt(points - PointsBetweenRanks * (RankOf(player) - 1)) / lead;
  const Exchange exchange = ExchangeFor(player, number);
  Arm(*rival, player, number, exchange, stronger);
  GiveCompany(*rival, player, number);
  Train(*rival, player, PowerOf(player) * stronger, exchange, number);
  return rival;
}

std::map<std::string, std::string> MakeRivals(const PlayerData& player, float lead) {  // by device, as JSON
  std::map<std::string, std::string> rivals;
  constexpr int Count = std::size(Names);
  for (int number = 0; number < Count; ++number) {
    const auto rival = MakeRival(number, static_cast<float>(number) / (Count - 1), player, lead);
    rivals[rival->DeviceId] = ToJson(*rival);
  }
  return rivals;
}

}  // namespace

void Rivals::KeepUp(DevServer& server) {
  constexpr float Noticeable = 0.02f;
  const PlayerData* const player = DataManager::PlayerData.get();
  if (!player || Config().GetWeaponConfigs().empty()) return;
  const float power = PowerOf(*player);
  const float lead = power > 0 ? LeadOf(*player, power, StrengthOfBeginners(server, *player, power)) : 1;
  const auto isAlike = [](float one, float other) { return std::abs(one - other) <= other * Noticeable; };
  if (RankOf(*player) == rank_ && isAlike(power, power_) && isAlike(lead, lead_)) return;
  rank_ = RankOf(*player), power_ = power, lead_ = lead;
  std::map<std::string, std::string> rivals = MakeRivals(*player, lead);
  const auto lock = server.Lock();
  server.rivals = std::move(rivals);
}

}  // namespace game
