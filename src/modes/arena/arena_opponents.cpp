/*
 * Puts together the five opponents offered for an arena challenge. It reads the arena's board,
 * picks entries near the player's points and fetches their records one by one, until five are
 * found or a common deadline passes. Places still free go to made-up opponents, modelled on a
 * random real one or, if there is none, on the player. Then the order matters: made-up ones get
 * their arena points, the list is sorted, and only then does each place get what a victory brings
 * and a defeat costs. Combat power, computed the same way for everyone, ties these steps together.
 */
#include "modes/arena/arena_opponents.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "collection/pets/pet_controller.h"
#include "combat/hits/damage_calculator.h"
#include "config/assets/slot_assets.h"
#include "config/characters.h"
#include "config/config_holder.h"
#include "config/records/arena.h"
#include "config/records/combat.h"
#include "config/records/equipment.h"
#include "config/records/pets.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"
#include "kinds/leaderboard_type.h"
#include "modes/boards/leader_boards.h"
#include "playerdata/data_manager.h"
#include "playerdata/modes/data_manager_arena.h"
#include "save/equipment_instance_factory.h"
#include "save/records/player_data.h"
#include "server/records/answers.h"

namespace game {
namespace {

// Both the limit for real opponents and the number up to which made-up ones fill the list.
constexpr size_t Offered = 5;
constexpr float UsualPoints = 1000;

// Null when the arena's configuration or its general part is absent; callers then use their own
// defaults.
const ArenaGeneralConfig* General() {
  const ArenaSystemConfig* const arena = Config().GetArenaSystemConfig();
  return arena && arena->GeneralConfig ? &*arena->GeneralConfig : nullptr;
}

float PowerFactor() {
  const CombatGlobalAttribute* const combat = Config().GetCombatGlobalAttribute();
  return combat ? combat->CombatPowerC : 1;
}
DamageCalculator::Database Definitions() { return StatDefinitionDatabase::Load("player"); }
// Reads what the opponent carries at this moment, so RealOpponent and MakeUp call it last, once
// stats, equipment, pets and relics are in place.
float PowerOf(const ArenaOpponentData& opponent) {
  return DamageCalculator::CalculateCombatPowerByOpponentData(&opponent, Config().GetMapConfigData(), PowerFactor(),
                                                              Definitions());
}

// Builds a new record from each old one instead of copying the handle, so that changing a copy
// leaves the source as it was. Null records are dropped.
template <class Record>
SavedList<Saved<Record>> CopyOf(const SavedList<Saved<Record>>& records) {
  SavedList<Saved<Record>> copies;
  for (const Saved<Record>& record : records)
    if (record) copies.push_back(Record(*record));
  return copies;
}
// The factor is called anew for each stat: a constant one scales them all alike, a random one
// gives every stat its own change. CopyOf has dropped the nulls, so each can be dereferenced.
SavedList<Saved<PlayerStat>> Scaled(const SavedList<Saved<PlayerStat>>& stats, auto factor) {
  SavedList<Saved<PlayerStat>> scaled = CopyOf(stats);
  for (const Saved<PlayerStat>& stat : scaled) stat->Value *= factor();
  return scaled;
}

// ---- real ones ----

// Those of about his points, in any order.
std::vector<Saved<LeaderboardEntry>> Candidates(const LeaderboardResponse& board) {
  constexpr float Least = 0.8f, Most = 1.2f;
  const ArenaGeneralConfig* const general = General();
  const int own = DataManager::GetArenaPoints();
  // Without points of his own the range around him would be 0 to 0, so the starting score stands
  // in, or else 1000. With 1000 points, entries from 800 to 1200 qualify.
  const float points = own > 0   ? static_cast<float>(own)
                       : general ? static_cast<float>(general->StartScore)
                                 : UsualPoints;
  std::vector<Saved<LeaderboardEntry>> candidates;
  // Leaves out entries without a device id, by which the record is fetched later, as well as
  // made-up ones and the player himself.
  for (const Saved<LeaderboardEntry>& entry : board.Entries)
    if (!entry->DeviceId.empty() && !IsMadeUp(entry->DeviceId) && entry->Score >= points * Least &&
        entry->Score <= points * Most && !IsLocalPlayer(entry->DeviceId, entry->AccountId, entry->DisplayName))
      candidates.push_back(entry);
  // The search stops at five or at the deadline; without shuffling, the entries at the top of the
  // board would be asked for first each time.
  Random::Shuffle(candidates);
  return candidates;
}

ArenaOpponentData RealOpponent(const PlayerData& player, const LeaderboardEntry& entry) {
  const ArenaGeneralConfig* const general = General();
  // A factor of 0 or less counts as not set and leaves the stats unchanged.
  const float factor = general && general->ScaleStatRealUser > 0 ? general->ScaleStatRealUser : 1;
  // WinPoint and LosePoint stay open here: they depend on the place in the sorted list, and
  // SetPoints fills them in.
  ArenaOpponentData opponent{
      .Name = player.NickName.empty() ? entry.DisplayName : player.NickName,
      .SelectedCharacterId = player.SelectedCharacterId,
      .PlayerStats = Scaled(player.PlayerStats, [factor] { return factor; }),
      .SlotEquipments = player.SlotEquipments,
      .ArenaPoint = RoundHalfToEven<int>(entry.Score),
      .DeviceId = entry.DeviceId,
  };
  if (player.PetSaveData) opponent.PetSlots = player.PetSaveData->PetSlots;
  if (player.RelicSaveData) opponent.RelicDatas = player.RelicSaveData->RelicDatas;
  opponent.CombatPower = PowerOf(opponent);
  return opponent;
}

// What the server tells until then, since the player waits at a covered screen. None when it takes longer.
template <class Record>
Task<Saved<Record>> ToldBefore(double moment, Task<Saved<Record>> answer) {
  // Waits only for what is left until the moment, so several requests in a row share one deadline.
  // An answer that is too late looks the same as an empty one: null.
  const std::optional<Saved<Record>> inTime = co_await Within(std::move(answer), moment - Time::RealNow());
  co_return inTime.value_or(nullptr);
}

// Asks for one after the other.
Task<std::vector<ArenaOpponentData>> FindRealOpponents(Saved<LeaderboardResponse> board, double moment) {
  std::vector<ArenaOpponentData> found;
  // No board or no player data gives an empty list, and the caller then makes up all five.
  if (!board || !DataManager::PlayerData) co_return found;
  for (const Saved<LeaderboardEntry>& entry : Candidates(*board)) {
    // Checked before each request, so that none is begun once the list is full or the time is up.
    if (found.size() == Offered || Time::RealNow() >= moment) break;
    Task<Saved<PlayerData>> answer = LeaderBoards::GetPlayerAsync(entry->DeviceId);
    const Saved<PlayerData> player = co_await ToldBefore(moment, std::move(answer));
    // The fetched record carries ids and a name of its own, so it is compared with the player
    // again, not just the board's entry.
    if (!player || IsLocalPlayer(player->DeviceId, player->AccountId, player->NickName)) continue;
    ArenaOpponentData opponent = RealOpponent(*player, *entry);
    if (opponent.CombatPower > 0) found.push_back(std::move(opponent));  // else his record is no fighter's
  }
  co_return found;
}

// ---- what made-up ones wear ----

template <class Items>
std::vector<int> IdsOf(const Items& items, auto isComplete) {
  // Ids of 0 or less are skipped. Incomplete items are used only if not a single one is complete.
  // The result is shuffled, so callers can take from the front to get a random choice.
  std::vector<int> complete, all;
  for (const auto& item : items) {
    if (item.Id <= 0) continue;
    all.push_back(item.Id);
    if (isComplete(item.Id)) complete.push_back(item.Id);
  }
  std::vector<int>& ids = complete.empty() ? all : complete;
  Random::Shuffle(ids);
  return ids;
}

// Holds references, not copies: the list it takes after must outlive it.
struct Wardrobe {
  const SavedList<Saved<SlotEquipment>>& worn;  // that it takes after
  const PlayerData* player;                     // whose slots are open
  const InventorySlotConfigSO& slots = *Config().InventorySlotConfigSO;

  // A slot at level 0 counts as empty. Null when nothing is worn there.
  const SlotEquipment* In(int slotId) const {
    const auto isThere = [&](const auto& slot) { return slot && slot->SlotID == slotId && slot->Level > 0; };
    const auto found = std::ranges::find_if(worn, isThere);
    return found == worn.end() ? nullptr : found->get();
  }
  std::vector<int> OpenWeaponSlots() const {
    std::vector<int> open;
    for (const WeaponSlotConfigData& slot : slots.GetWeaponSlotConfigs())
      if (slots.IsSlotUnlocked(&slot, player)) open.push_back(slot.SlotId);
    return open;
  }
  // Only slots with something in them count. Levels 2 and 3 average 2.5, which rounds to the even
  // 2; with nothing worn the result is 1.
  int AverageLevel(const std::vector<int>& slotIds) const {
    float sum = 0, count = 0;
    for (const int slotId : slotIds)
      if (const SlotEquipment* const slot = In(slotId)) sum += static_cast<float>(slot->Level), ++count;
    return count > 0 ? std::max(RoundHalfToEven<int>(sum / count), 1) : 1;
  }
};

// Armour keeps the item and level of the model, in slots open to the player. Weapons are drawn at
// random for each open slot. Every piece gets an instance id of its own.
SavedList<Saved<SlotEquipment>> MakeUpEquipment(const Wardrobe& wardrobe) {
  SavedList<Saved<SlotEquipment>> equipment = Empty;
  const auto wear = [&](int itemId, int slotId, int level) {
    equipment.push_back(SlotEquipment{EquipmentInstanceFactory::CreateInstanceId(), itemId, slotId, level});
  };
  for (const ArmorSlotConfigData& slot : wardrobe.slots.GetArmorSlotConfigs())
    if (wardrobe.slots.IsSlotUnlocked(&slot, wardrobe.player))
      for (const Saved<SlotEquipment>& worn : wardrobe.worn)
        if (worn && worn->SlotID == slot.SlotId) wear(worn->EquipmentId, worn->SlotID, worn->Level);

  const auto weapons = IdsOf(Config().GetWeaponConfigs(), [](int id) { return Config().GetWeaponDefinition(id); });
  const std::vector<int> open = wardrobe.OpenWeaponSlots();
  // The level for open slots in which the model wears nothing.
  const int usualLevel = wardrobe.AverageLevel(open);
  for (size_t i = 0; i < open.size() && !weapons.empty(); ++i) {
    const SlotEquipment* const worn = wardrobe.In(open[i]);
    // Level 20 becomes 17 to 23. The lower bound of 1 below guards against a level of 0.
    const float level = static_cast<float>(worn ? worn->Level : usualLevel) * Random::Between(0.85f, 1.15f);
    // Starts over when there are fewer weapons than slots: with two weapons the third slot gets
    // the first one again.
    wear(weapons[i % weapons.size()], open[i], std::max(RoundHalfToEven<int>(level), 1));
  }
  return equipment;
}

// One or two, and no fewer than those it takes after.
SavedList<Saved<PetSlotData>> MakeUpPets(const SavedList<Saved<PetSlotData>>& like) {
  // Only slots 1 and 2 with a real pet count.
  const auto goesAlong = [](const auto& slot) {
    return slot && slot->PetID > 0 && slot->SlotID >= 1 && slot->SlotID <= 2;
  };
  // Two pets on the model make it exactly two; none or one leaves it to chance between one and
  // two.
  const auto least = std::clamp(static_cast<int>(std::ranges::count_if(like, goesAlong)), 1, 2);
  const auto pets = IdsOf(Config().GetAllPetConfigs(), [](int id) { return Config().GetPetController(id); });
  // Never more than there are pets to choose from, so without configured pets the list stays
  // empty.
  const auto count = std::min(static_cast<size_t>(Random::Between(least, 2)), pets.size());
  SavedList<Saved<PetSlotData>> slots = Empty;
  for (size_t i = 0; i < count; ++i) slots.push_back(PetSlotData{.SlotID = static_cast<int>(i) + 1, .PetID = pets[i]});
  return slots;
}

// ---- points ----

// On a full board nobody made up stands above its last place.
void PlaceMadeUpOnes(std::vector<ArenaOpponentData>& opponents, const LeaderboardResponse* board, float playerPower) {
  constexpr float MostApart = 0.5f, PointsApart = 50;
  const bool isFull = board && board->Entries.size() >= PlacesOnABoard;
  // The last entry is taken as the lowest score, so this relies on the board being sorted from the
  // top down.
  const int last = isFull ? RoundHalfToEven<int>(board->Entries.back()->Score) : static_cast<int>(UsualPoints);
  for (ArenaOpponentData& opponent : opponents) {
    if (!opponent.IsFake) continue;
    const bool isKnown = isFull && playerPower > 0 && opponent.CombatPower > 0;
    // The relative difference in power, cut to half either way, moves the points by up to 25. Last
    // place 1400, opponent 900 against player 1000: -0.1 gives -5, so 1395. On a board that isn't
    // full it is 0, and they get exactly 1000.
    const float apart = isKnown ? (opponent.CombatPower - playerPower) / playerPower : 0;
    const int points = last + RoundHalfToEven<int>(std::clamp(apart, -MostApart, MostApart) * PointsApart);
    // The upper limit cancels any gain: a stronger one who would come to 1410 stays at 1400.
    opponent.ArenaPoint = std::clamp(points, 0, std::max(last, 0));
  }
}

// A maximum below 1 means not set, and the usual one applies. The minimum is applied last, so it
// wins over a smaller maximum, and the result is at least 1.
int Bounded(float points, int least, int most, int usualMost) {
  return std::max(std::min(RoundHalfToEven<int>(points), most < 1 ? usualMost : most), std::max(least, 1));
}

}  // namespace

float ArenaOpponents::GetCurrentPlayerCP() {
  // Uses the same factor and definitions as PowerOf, which makes the two powers comparable.
  return DamageCalculator::CalculateCombatPowerByPlayerData(DataManager::PlayerData.get(), Config().GetMapConfigData(),
                                                            PowerFactor(), Definitions());
}

Task<ArenaOpponents::Choice> ArenaOpponents::GetChallengeOpponentsAsync() {
  constexpr int BoardLifetime = 60;
  // One deadline for the board and the players' records together: a slow board leaves less time
  // for the records.
  const double moment = Time::RealNow() + LeaderBoards::Patience;
  Task<Saved<LeaderboardResponse>> answer =
      LeaderBoards::GetLeaderboardDataAsync(LeaderboardType::ArenaRank, false, BoardLifetime);
  const Saved<LeaderboardResponse> board = co_await ToldBefore(moment, std::move(answer));
  const std::vector<ArenaOpponentData> real = co_await FindRealOpponents(board, moment);

  // Copies the real ones, so that made-up opponents added below are not picked as models for
  // further ones.
  Choice choice{.Opponents = real, .PlayerPower = GetCurrentPlayerCP()};
  const PlayerData* const player = DataManager::PlayerData.get();
  // Holds the names of the player and the real opponents before the first name is made up.
  UsedNames names;
  if (player) names.insert(player->NickName);
  for (const ArenaOpponentData& opponent : real) names.insert(opponent.Name);
  while (choice.Opponents.size() < Offered)
    choice.Opponents.push_back(real.empty() ? CreateFakeOpponentFromPlayer(player, names)
                                            : CreateFakeOpponentFromReal(Random::Pick(real), player, names));

  PlaceMadeUpOnes(choice.Opponents, board.get(), choice.PlayerPower);
  // Highest points first, and among equals the higher power. Made-up ones must have their points
  // by now.
  std::ranges::stable_sort(choice.Opponents, std::greater(), [](const ArenaOpponentData& opponent) {
    return std::pair(opponent.ArenaPoint, opponent.CombatPower);
  });
  // Goes by position in the list, so it has to follow the sort.
  SetPoints(choice.Opponents, choice.PlayerPower);
  co_return choice;
}

void ArenaOpponents::SetPoints(std::vector<ArenaOpponentData>& opponents, float playerPower) {
  constexpr int UsualMost = 20;
  const ArenaSystemConfig* const arena = Config().GetArenaSystemConfig();
  const ArenaCompetitorConfig rules =
      arena && arena->ArenaCompetitorConfig ? *arena->ArenaCompetitorConfig : ArenaCompetitorConfig();
  for (size_t i = 0; i < opponents.size(); ++i) {
    ArenaOpponentData& opponent = opponents[i];
    // The configuration gives each place its own base; places beyond its list get 10 for both.
    const ArenaCompetitor usual = i < rules.ArenaCompetitors.size() ? rules.ArenaCompetitors[i]
                                                                    : ArenaCompetitor{.WinPoint = 10, .LosePoint = 10};
    // Who beats a stronger one gains more, and who loses to him loses less.
    const float harder =
        opponent.CombatPower > 0.001f ? (opponent.CombatPower - playerPower) / opponent.CombatPower : 0;
    opponent.WinPoint =
        Bounded(static_cast<float>(usual.WinPoint) * (1 + harder), rules.MinWinPoint, rules.MaxWinPoint, UsualMost);
    opponent.LosePoint =
        Bounded(static_cast<float>(usual.LosePoint) * (1 - harder), rules.MinLosePoint, rules.MaxLosePoint, UsualMost);
  }
}

// ---- made-up ones ----

namespace {

ArenaOpponentData MakeUp(int character, const SavedList<Saved<PlayerStat>>& stats,
                         const SavedList<Saved<SlotEquipment>>& worn, const SavedList<Saved<PetSlotData>>& pets,
                         const SavedList<Saved<RelicData>>& relics, const PlayerData* player, UsedNames& usedNames) {
  // Each stat varies by up to a fifth on its own. IsFake is what lets PlaceMadeUpOnes set the
  // points, which are left open here.
  ArenaOpponentData opponent{.Name = GetRandomFakeUserName(usedNames),
                             .SelectedCharacterId = character,
                             .PlayerStats = Scaled(stats, [] { return Random::Between(0.8f, 1.2f); }),
                             .SlotEquipments = MakeUpEquipment({.worn = worn, .player = player}),
                             .PetSlots = MakeUpPets(pets),
                             .RelicDatas = CopyOf(relics),
                             .DeviceId = MakeUpIdentity(),
                             .IsFake = true};
  opponent.CombatPower = PowerOf(opponent);
  return opponent;
}

}  // namespace

ArenaOpponentData ArenaOpponents::CreateFakeOpponentFromReal(const ArenaOpponentData& real, const PlayerData* player,
                                                             UsedNames& usedNames) {
  // Strength comes from the player's stats where he has any, so the opponent stays near his level;
  // character, equipment, pets and relics follow the real one.
  const auto& stats = player && !player->PlayerStats.empty() ? player->PlayerStats : real.PlayerStats;
  return MakeUp(real.SelectedCharacterId, stats, real.SlotEquipments, real.PetSlots, real.RelicDatas, player,
                usedNames);
}

ArenaOpponentData ArenaOpponents::CreateFakeOpponentFromPlayer(const PlayerData* player, UsedNames& usedNames) {
  // Without player data an empty record serves as the model, which spares the code below a null
  // check for each list.
  static const PlayerData nobody;
  const PlayerData& like = player ? *player : nobody;
  // Either part may be absent from the record; an empty one then provides the list that MakeUp
  // needs.
  const PetSaveData pets = like.PetSaveData ? *like.PetSaveData : PetSaveData();
  const RelicSaveData relics = like.RelicSaveData ? *like.RelicSaveData : RelicSaveData();
  // The character is drawn at random, so this opponent need not look like the player although he
  // shares the player's stats and gear as a model.
  return MakeUp(Random::Below(CountCharacters()), like.PlayerStats, like.SlotEquipments, pets.PetSlots,
                relics.RelicDatas, player, usedNames);
}

}  // namespace game
