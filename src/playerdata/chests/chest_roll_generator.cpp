/*
 * Fills a chest bag with equipment and packs of stones. PlanBag settles how many items of each
 * rarity there are; GeneratePool then draws them, makes stone packs for the other room, arranges
 * or shuffles both, fills up to the planned size and sees to the first slots last. SharesOf
 * averages the same PlanBag over the possible bonuses, so a change to the plan moves bags and
 * shares together. The rare and epic histories belong to the caller, who has to keep them between
 * bags for the rounds to go on.
 */
#include "playerdata/chests/chest_roll_generator.h"

#include <algorithm>
#include <array>

#include "config/assets/economy_assets.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "save/records/chest_roll_save_data.h"

namespace game {
namespace {

using Results = std::vector<ChestRollResult>;

bool IsEquipment(const ChestRollResult& result) {
  return result.RewardType == RewardType::Weapon || result.RewardType == RewardType::Armor;
}
int CountOf(const EquipmentPool& pool) { return static_cast<int>(pool.size()); }
void Append(Results& results, const Results& more) { results.insert(results.end(), more.begin(), more.end()); }

ChestRollResult Item(const EquipmentPoolEntry& entry, Rarity rarity) {
  return {.RewardType = entry.RewardType, .ItemId = entry.Id, .Quantity = 1, .Rarity = rarity};
}
ChestRollResult Stones(int quantity, Rarity rarity) {
  return {.RewardType = RewardType::UpgradeStone, .Quantity = quantity, .Rarity = rarity};
}

// ---- what is in the bag ----

constexpr int FirstSlots = 2;  // nobody's first chests hold mere stones

// The configuration speaks of ordinary bags; larger ones have more of everything.
float ScaleOf(const ChestRollConfig& config, int size) {
  // With a normal size of 50, a bag of 100 has a scale of 2.
  return DivideOrZero(static_cast<float>(size), static_cast<float>(config.NormalPoolSize));
}
int Scaled(int amount, float scale) { return RoundHalfToEven(scale * static_cast<float>(amount)); }

// None comes twice before all have come once.
Results DistributeEvenly(EquipmentPool entries, int count, Rarity rarity) {
  Results results;
  if (count < 1 || entries.empty()) return results;
  // The first entries get the remainder below, so the shuffle decides who comes once more. 7
  // results from 3 entries make each = 2 and oneMore = 1, thus 3, 2 and 2.
  Random::Shuffle(entries);
  const int each = count / CountOf(entries), oneMore = count % CountOf(entries);
  for (int i = 0; i < CountOf(entries); ++i)
    results.insert(results.end(), static_cast<size_t>(each + (i < oneMore)),
                   Item(entries[static_cast<size_t>(i)], rarity));
  return results;
}

// The same over all bags of a chest. When a round is over, the next one doesn't begin with the item that ended it.
EquipmentPoolEntry PickRoundRobin(const EquipmentPool& entries, std::vector<int>& history) {
  const auto without = [&](const std::vector<int>& keys) {
    EquipmentPool others;
    for (const EquipmentPoolEntry& entry : entries)
      if (std::ranges::find(keys, entry.ToHistoryKey()) == keys.end()) others.push_back(entry);
    return others;
  };
  // The history holds the keys picked in this round. The entries must not be empty; PlanBag sees
  // to that by limiting rares and epics to the number of different ones.
  EquipmentPool candidates = without(history);
  if (candidates.empty()) {
    // Nothing is left only if the history has excluded something, so back() has an element to
    // return. After A, C, B the next round begins with A or C.
    const int last = history.back();
    history.clear();
    candidates = without({last});
    // A single entry is both the last and the next one, so it has to be allowed again.
    if (candidates.empty()) candidates = entries;
  }
  const EquipmentPoolEntry picked = Random::Pick(candidates);
  history.push_back(picked.ToHistoryKey());
  return picked;
}

// How many of a bag's results are what. The histories of a chest don't change it.
struct Plan {
  int size;
  int items;  // the room for them; where none are unlocked, stones fill it
  int commons, uncommons, rares, epics;
};

// For example, a normal bag of 50 with 3 guaranteed rares, 10 packs at most, a bonus of 2 and at
// least 3 different rares: packs and items are 12, rares 3, and the rest is 9. Of these, 0.3 * 9 =
// 2.7 rounds to 3 uncommons, which leaves 6 commons, and 38 results are stones.
Plan PlanBag(const ChestRollConfig& config, const std::array<int, 4>& kinds, bool isEpic, int bonus) {
  const auto [commons, uncommons, rares, epics] = kinds;  // how many different ones there are
  Plan plan{.size = std::max(isEpic ? config.EpicPoolSize : config.NormalPoolSize, 0)};
  const float scale = ScaleOf(config, plan.size);
  // The number of rares grows with the bag; that of epics is taken as it stands, and only for an
  // epic bag.
  const int rareWanted = Scaled(config.GuaranteedRareCount, scale),
            epicWanted = isEpic ? config.EpicGuaranteedCount : 0;
  const int packs = commons > 0 ? Scaled(std::min(plan.size, config.MaxEquipmentPacks + bonus), scale) : 0;
  plan.items = std::min(plan.size, std::max({FirstSlots, rareWanted + epicWanted, packs}));
  // Epics take their room first, then rares, and the lesser kinds share what is left. The order
  // matters when there is too little room for all.
  plan.epics = std::min({epicWanted, epics, plan.items});
  plan.rares = std::min({rareWanted, rares, plan.items - plan.epics});
  const int rest = plan.items - plan.epics - plan.rares;
  const int usual = std::min(rest, std::max(1, RoundHalfToEven(static_cast<float>(rest) * 0.3f)));
  // Where only one of the two lesser kinds is unlocked, it takes the whole rest. With neither,
  // that room stays open until GeneratePool fills it.
  plan.uncommons = uncommons == 0 ? 0 : commons == 0 ? rest : usual;
  plan.commons = commons == 0 ? 0 : rest - plan.uncommons;
  return plan;
}

// Packs of about the same size that come near to a total.
Results GenerateStoneRolls(int count, Vector2Int total, Vector2Int pack, bool isSorted) {
  Results results;
  if (count < 1) return results;
  const int stones = Random::Between(total.x, total.y);
  for (int i = 0; i < count; ++i) {
    // The first packs take the remainder: 103 stones in 4 packs make 26, 26, 26 and 25.
    const int base = stones / count + (i < stones % count);
    // Whole numbers, about two fifths: a base of 26 may move by 52 / 5 = 10, so from 16 to 36.
    // This and the limits of a pack are why the sum only comes near the total.
    const int spread = 2 * base / 5;
    results.push_back(Stones(std::clamp(base + Random::Between(-spread, spread), pack.x, pack.y), Rarity::Rare));
  }
  if (isSorted) std::ranges::sort(results, {}, &ChestRollResult::Quantity);
  return results;
}

// ---- its order ----

// Moves items of that rarity behind the first ones of the list, as far as there is something to change places with.
void EnsureRarityPosition(Results& list, Rarity rarity, int minIndex) {
  // Leaves at least one place behind the limit to swap with. For an empty list or a limit of 0 or
  // less, the loop doesn't run.
  minIndex = std::min(minIndex, static_cast<int>(list.size()) - 1);
  const auto isLesser = [&](const ChestRollResult& result) { return IsEquipment(result) && result.Rarity < rarity; };
  const auto isOther = [](const ChestRollResult& result) { return !IsEquipment(result); };
  for (int place = 0; place < minIndex; ++place) {
    ChestRollResult& early = list[static_cast<size_t>(place)];
    if (!IsEquipment(early) || early.Rarity != rarity) continue;
    // The search goes from the back down to minIndex and never into the places before it. With 5
    // results and a limit of 2, it looks at 4, 3 and 2, for lesser equipment first and then for
    // stones. If it finds neither, the item stays.
    const auto end = list.rend() - minIndex;
    auto late = std::find_if(list.rbegin(), end, isLesser);
    if (late == end) late = std::find_if(list.rbegin(), end, isOther);
    if (late != end) std::swap(early, *late);
  }
}

// What is plain comes early, what is worth the wait late, and stones are spread over all of it.
Results MergeAndArrange(Results equipment, const Results& stones, int size, int rareMinSlot, int epicMinSlot) {
  Results early, middle, late;
  for (const ChestRollResult& pack : stones) {
    // Three tenths of the packs go early, three tenths into the middle and four tenths late, on
    // average.
    const float place = Random::Value();
    (place < 0.3f ? early : place < 0.6f ? middle : late).push_back(pack);
  }
  // A bag of 24 gives 14.4 and 7.2, rounded up to 15 and 8, so the late part is reckoned from
  // index 15, with room for 8 early and 7 in the middle.
  const auto share = [&](float part) { return static_cast<size_t>(RoundUp(static_cast<float>(size) * part)); };
  const size_t lateBegins = share(0.6f), earlyRoom = share(0.3f), middleRoom = lateBegins - earlyRoom;
  Random::Shuffle(equipment);
  // The stable sort keeps the shuffled order within a rarity. Commons have to come first, so that
  // those which overflow into the middle take up room there before the uncommons are placed.
  std::ranges::stable_sort(equipment, {}, &ChestRollResult::Rarity);
  for (const ChestRollResult& item : equipment) {
    if (item.Rarity == Rarity::Common)
      (early.size() < earlyRoom ? early : middle).push_back(item);
    else if (item.Rarity == Rarity::Uncommon)
      (middle.size() < middleRoom ? middle : late).push_back(item);
    else
      late.push_back(item);
  }
  // Has to come before the two calls below, or it would undo their swaps.
  for (Results* const part : {&early, &middle, &late}) Random::Shuffle(*part);
  // Slots count from 1 over the whole bag, while the limit is an index into the late part. With
  // lateBegins = 15, slot 20 becomes 20 - 15 - 1 = 4.
  EnsureRarityPosition(late, Rarity::Rare, rareMinSlot - static_cast<int>(lateBegins) - 1);
  EnsureRarityPosition(late, Rarity::Epic, epicMinSlot - static_cast<int>(lateBegins) - 1);
  Append(early, middle);
  Append(early, late);
  return early;
}

void EnsureFirstSlotsAreEquipment(Results& list, size_t count) {
  count = std::min(count, list.size());
  // With less equipment than first slots, the list stays as it is.
  if (std::ranges::count_if(list, IsEquipment) < static_cast<std::ptrdiff_t>(count)) return;
  for (size_t place = 0; place < count; ++place) {
    if (IsEquipment(list[place])) continue;
    // Gathered anew for each place, because the swap before has changed the list. Rares and epics
    // aren't taken, so they keep the late places they were given; if nothing plain is left, the
    // stones stay in front.
    std::vector<size_t> plain;
    for (size_t i = count; i < list.size(); ++i)
      if (IsEquipment(list[i]) && list[i].Rarity <= Rarity::Uncommon) plain.push_back(i);
    if (!plain.empty()) std::swap(list[place], list[Random::Pick(plain)]);
  }
}

}  // namespace

std::vector<ChestRollResult> ChestRollGenerator::GeneratePool(
    const ChestRollConfig& config, const EquipmentPool& commonIds, const EquipmentPool& uncommonIds,
    const EquipmentPool& rareIds, const EquipmentPool& epicIds, std::vector<int>& rareHistory,
    std::vector<int>& epicHistory, bool isEpic) {
  const int bonus = Random::Range(config.EquipmentBonusRange.x, config.EquipmentBonusRange.y);
  const Plan plan =
      PlanBag(config, {CountOf(commonIds), CountOf(uncommonIds), CountOf(rareIds), CountOf(epicIds)}, isEpic, bonus);
  Results equipment = DistributeEvenly(commonIds, plan.commons, Rarity::Common);
  Append(equipment, DistributeEvenly(uncommonIds, plan.uncommons, Rarity::Uncommon));
  for (int i = 0; i < plan.rares; ++i) equipment.push_back(Item(PickRoundRobin(rareIds, rareHistory), Rarity::Rare));
  for (int i = 0; i < plan.epics; ++i) equipment.push_back(Item(PickRoundRobin(epicIds, epicHistory), Rarity::Epic));

  const float scale = ScaleOf(config, plan.size);
  const auto scaled = [&](Vector2Int range) { return Vector2Int{Scaled(range.x, scale), Scaled(range.y, scale)}; };
  const Results stones = GenerateStoneRolls(plan.size - plan.items, scaled(config.TotalStoneRange),
                                            scaled(config.StonePackValueRange), config.UsePacing);
  Results bag;
  if (config.UsePacing) {
    bag = MergeAndArrange(std::move(equipment), stones, plan.size, config.RareMinSlot, isEpic ? config.EpicMinSlot : 0);
  } else {
    bag = std::move(equipment);
    Append(bag, stones);
    Random::Shuffle(bag);
  }
  constexpr int FillerStones = 100;  // where no equipment is unlocked
  // Only ever adds: the planned items and the stone packs together are never more than the size.
  bag.resize(static_cast<size_t>(plan.size), Stones(FillerStones, Rarity::Common));
  // Comes last, since arranging or shuffling would move the first slots again.
  EnsureFirstSlotsAreEquipment(bag, FirstSlots);
  return bag;
}

// Where the number of items is a matter of chance, it is any of the range as often as any other.
std::array<float, 4> ChestRollGenerator::SharesOf(const ChestRollConfig& config,
                                                  const std::array<EquipmentPool, 4>& ids, bool isEpic) {
  const auto [least, end] = config.EquipmentBonusRange;
  // The upper end isn't counted: a range of 0 to 3 gives the bonuses 0, 1 and 2. If both ends are
  // equal, that one value remains.
  const int last = std::max(least, end - 1);
  std::array<float, 4> shares{};
  for (int bonus = least; bonus <= last; ++bonus) {
    const Plan plan =
        PlanBag(config, {CountOf(ids[0]), CountOf(ids[1]), CountOf(ids[2]), CountOf(ids[3])}, isEpic, bonus);
    const std::array counts{plan.commons, plan.uncommons, plan.rares, plan.epics};
    // The results of all bonuses together, which makes each share a mean. With a size of 50 and
    // three bonuses that is 150; 6, 7 and 8 commons add up to 21 / 150 = 0.14. Stones have no
    // share, so the four needn't sum to 1.
    const float results = static_cast<float>(plan.size) * static_cast<float>(last - least + 1);
    for (size_t rarity = 0; rarity < shares.size(); ++rarity)
      shares[rarity] += DivideOrZero(static_cast<float>(counts[rarity]), results);
  }
  return shares;
}

}  // namespace game
