/*
 * Keeps a second account of what the player owns and complains where the game's reports and its
 * record disagree. Look turns the record into a flat map of amounts, and whenever that map or the
 * time of saving has changed, it checks the step from the last page and adds a new one. Between
 * two looks a tracking provider gathers spendings and tickets, which those checks then use up.
 * Kill picks the pages that a save may have left behind, and the next record that Look meets has
 * to fit between them. Begin has to come first in each run, since it registers the provider and
 * the handlers for claims.
 */
#include "tests/app/anything/honest_books.h"

#include <algorithm>

#include "analytics/tracking_service.h"
#include "core/game_events.h"
#include "engine/base/format.h"
#include "kinds/stat_type.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

namespace game {
namespace {

constexpr double SavedAfter = 1;        // seconds: what a save needs to be there after a kill
constexpr double LatestSaveAfter = 31;  // what comes every few seconds is saved now and then

// Pays for something that is no holding: whoever spends on it is checked by his own tests.
constexpr const char* Floor = "floor of the tower";

// Spending for these sources buys an act and not a holding, so CheckPayments expects no answer to
// it in the record. The words must equal the sources that the game reports.
constexpr std::string_view PaysForDeeds[] = {
    "revive_player",    "teleport_use",         "tower_ticket_use", "essence_hunt_ticket_use",
    "arena_ticket_use", "boss_raid_ticket_use", "account_tool"};

}  // namespace

// Each holding gets a name of its own, made of a word and a key, such as "chest 1". Whatever is
// added here is at once compared from page to page and after restarts, so it must be something
// that is saved.
HonestBooks::Holdings HonestBooks::Of(const PlayerData& player) {
  Holdings all{{"gem", player.Gem},
               {"upgrade_stone", player.UpgradeStone},
               {"teleport_ticket", player.TeleportPurchasedCount},
               {"skip ads ticket", player.SkipAdsTicketCount},
               {"map", player.MapStage},
               {"names", player.RenameCount}};
  // Adds up instead of replacing: two entries of chest 1 with 3 and 4 become one holding of 7.
  const auto add = [&](const char* what, const auto& key, double value) { all[Format("{0} {1}", what, key)] += value; };
  for (const auto& item : player.OwnedWeapons) add("item", item->InstanceID, 1);
  for (const auto& item : player.OwnedArmors) add("item", item->InstanceID, 1);
  for (const auto& slot : player.SlotEquipments) add("level of slot", slot->SlotID, slot->Level);
  for (const auto& stat : player.PlayerStats) add("stat", static_cast<int>(stat->StatType), stat->Value);
  for (const auto& chest : player.OwnedChests) add("chest", chest->ChestId, chest->Count);
  for (const int boss : player.KilledBosses) add("boss", boss, 1);
  for (const int region : player.EnemyOneTimeOnlyKillIds) add("region", region, 1);
  for (const int land : player.TeleportActivedBiomes) add("teleport to", land, 1);
  for (const auto& tutorial : player.TutorialProgresses)
    add("tutorial", static_cast<int>(tutorial->TutorialType), static_cast<int>(tutorial->State));
  if (const auto& quests = player.MainQuestData) {
    // Comes to 0, 1 or 2, by how many of the two rewards were claimed.
    for (const auto& quest : quests->Progresses) add("quest", quest->ID, quest->IsClaimedNormal + quest->IsClaimedVip);
    for (const int group : quests->ClaimedGroupBonusIds) add("quest group", group, 1);
    for (const int group : quests->VipUnlockedGroupIds) add("double quest group", group, 1);
  }
  for (const auto& quests : {player.DailyQuestData, player.WeeklyQuestData})
    if (quests)
      for (const auto& quest : quests->Progresses) add("repeated quest", quest->ID, quest->IsClaimedNormal);
  if (const auto& pass = player.BattlePassData) {
    // One number for three, the season weighing most: season 2, level 5 and 300 points make
    // 2050300. A new level that uses up the points still raises it, as long as the points stay
    // below 10000 and the levels below 100.
    all["battle pass"] = pass->SeasonID * 1e6 + pass->Level * 1e4 + pass->CurrentExp;
    for (const int level : pass->ClaimedFreeLevels) add("level of the pass", level, 1);
    for (const int level : pass->ClaimedEliteLevels) add("elite level of the pass", level, 1);
    for (const auto& task : pass->ActiveTasks) add("task", task->TaskID, 1);
  }
  if (const auto& pets = player.PetSaveData) {
    all["egg"] = pets->RemainingPetEggCount, all["pet stone"] = pets->PetStoneCount;
    // Packed in the same way: level 3 with 20 fragments is 30020, so fragments spent on a level
    // don't look like a loss.
    for (const auto& pet : pets->OwnPets) add("pet", pet->PetID, pet->Level * 1e4 + pet->FragmentCount);
  }
  if (const auto& relics = player.RelicSaveData) {
    all["shovel"] = relics->DiggingShovelRemaining, all["dust"] = relics->RelicDustCount;
    for (const auto& relic : relics->RelicDatas) add("relic", relic->Id, relic->Level * 1e4 + relic->FragmentCount);
    // Plus 1, or a shape at index 0 would be dropped below as if it were absent.
    if (relics->MinigameData)
      for (const auto& shape : relics->MinigameData->ShapeDatas) add("buried", shape->Id, shape->Index + 1);
  }
  if (const auto& tower = player.TowerModeData) {
    // Floors 0 and 1 count as the same, so a step from one to the other is no cleared floor for
    // CheckTower.
    all["tower_ticket"] = tower->Tickets, all[Floor] = std::max(tower->CurrentFloor, 1);
    for (const int floor : tower->ClaimedMilestoneFloors) add("milestone of the tower", floor, 1);
  }
  if (const auto& hunt = player.EssenceHuntSaveData) {
    all["essence_hunt_ticket"] = hunt->Tickets;
    for (const GameDifficulty won : hunt->GameDifficultiesCompleted) add("hunt", static_cast<int>(won), 1);
  }
  if (const auto& raid = player.BossRaidData) {
    all["boss_raid_ticket"] = raid->Tickets, all["boss_raid_token"] = raid->Tokens;
    all["raids"] = raid->SeasonPlayCount, all["damage of raids"] = raid->AccumulatedDamage;
    for (const int chest : raid->RewardMilestoneIdClaimed) add("chest of the raid", chest, 1);
    for (const int mission : raid->ClaimedMissionIds) add("mission of the raid", mission, 1);
  }
  if (const auto& arena = player.ArenaSaveData) {
    all["arena_ticket"] = arena->Tickets, all["arena token"] = arena->ArenaToken;
    all["arena points"] = arena->ArenaPoint, all["arena rank"] = static_cast<int>(arena->ArenaRank);
  }
  for (const auto& [letter, state] : player.MailStates) add("letter", letter, state->IsClaimed);
  // Nothing and 0 must look alike. If zeros stayed, an entry that appears with amount 0 would make
  // two equal states differ, and Look would begin a page for it.
  std::erase_if(all, [](const auto& each) { return each.second == 0; });
  return all;
}

// ---- what the game reports ----

struct HonestBooks::Reports : ITrackingProvider {
  explicit Reports(HonestBooks& b) : books(b) {}
  HonestBooks& books;

  void TrackEventWithoutParam(const std::string& event) override {
    if (event == "unlink_google") books.LetPlayerChoose();  // whoever leaves his account begins anew
  }
  void SetUserProperty(const std::string&, const std::string&) override {}
  void TrackEarnVirtualCurrency(const std::string& name, int value, int before, int after,
                                const std::string& source) override {
    Change(name, value, before, after, source);
  }
  void TrackSpendVirtualCurrency(const std::string& name, int value, int before, int after,
                                 const std::string& source) override {
    // Spending arrives as a positive number and is turned round for the sum: 30 gems from 100 must
    // leave 70.
    Change(name, -value, before, after, source);
    // Waits here until Look finds a changed record and can tell what the payment brought.
    books.spent_.push_back({name, source, value});
    ++books.entries_[source];
  }
  // The end of an arena fight is known from this report, while fights in the tower and the raid
  // are counted from changes of the record.
  void TrackBattleEndPvp(const std::string&, int, int, const std::string&) override {
    books.CountFight("arena_ticket_use");
  }
  void Change(const std::string& name, int value, int before, int after, const std::string& source) const {
    // Only what comes and goes by reports alone, and not of a record that was replaced in this very frame.
    if (DataManager::PlayerData.get() != books.player_) books.reported_.clear();
    const auto known = books.reported_.find(name);
    // A currency that Look has not entered yet has no balance to compare with, so its own "before"
    // is taken and only the sum and the sign are checked.
    const int there = known == books.reported_.end() ? before : known->second;
    if (after < 0 || before + value != after || there != before)
      books.complaints.push_back(
          Format("{0} by {1}: {2} from {3} to {4}, and {5} were there", name, source, value, before, after, there));
    // Moves on only balances that Look has entered, which are gems and upgrade stones.
    if (known != books.reported_.end()) known->second = after;
  }
};

void HonestBooks::Begin() {
  TrackingService::AddProvider(std::make_shared<Reports>(*this));
  claimed_.clear(), reported_.clear(), spent_.clear(), pages_.clear();
  entries_ = {{"boss_raid_ticket_use", 1}};  // one may be left from the last run
  // Makes the next Look treat its record as a new one, even if it lies at the same address. The
  // pages of the last run are kept on purpose, for they are what that record is compared with.
  player_ = nullptr;
  // The handlers below copy this function, because it is local and they are called long after
  // Begin has returned.
  const auto once = [this](const std::string& what) {
    if (!claimed_.insert(what).second) complaints.push_back(what + " was claimed twice");
  };
  GameEvents::OnQuestClaimed.Add(
      static_cast<Object*>(nullptr), [once](int quest) { once(Format("quest {0}", quest)); }, 1);
  GameEvents::OnBattlePassRewardClaimed.Add(
      static_cast<Object*>(nullptr),
      [once](int level, bool isElite) { once(Format("level {0} of the pass, {1}", level, isElite)); }, 1);
  GameEvents::OnBossFirstKill.Add(
      static_cast<Object*>(nullptr), [once](int boss) { once(Format("first kill of {0}", boss)); }, 1);
  // After a reset the same quests can be claimed again, so the set starts anew.
  GameEvents::OnDailyWeeklyQuestReset.Add(
      static_cast<Object*>(nullptr), [this] { claimed_.clear(); }, 1);
  GameEvents::OnBattlePassSeasonChanged.Add(
      static_cast<Object*>(nullptr), [this] { claimed_.clear(); }, 1);
}

// ---- frame by frame ----

void HonestBooks::Look(double now) {
  const auto& player = DataManager::PlayerData;
  if (!player) return;
  // Once set it stays, even if the flag goes away again or another run begins: goods that a tester
  // gave himself can't be told from others later.
  isTester_ |= player->IsNative;
  if (isTester_) {  // he gives himself what he wants
    player_ = player.get();
    return pages_.clear(), lastRun_.clear(), reported_.clear(), spent_.clear();
  }
  // Another record is recognised by its address. What it must agree with was chosen by Kill; after
  // a choice of the player it need not agree with anything.
  if (player.get() != player_) {  // the run begins, or another record takes the place
    player_ = player.get();
    // Pages that no kill has closed mean that the record was replaced in the middle of a run. Then
    // only the last page counts, and the new record must have exactly its amounts.
    if (!pages_.empty() && lastRun_.empty()) Close(pages_.size() - 1);
    if (!lastRun_.empty() && !wasAsked_) CompareWithLastRun(*player);
    if (wasAsked_) lastRun_.clear();
    pages_.clear(), spent_.clear(), reported_.clear();
    // Kill needs the moment of the choice, because a choice younger than a second may not be saved
    // yet.
    if (std::exchange(wasAsked_, false)) chosenAt_ = now;
  }
  Holdings holdings = Of(*player);
  // A page stands for all frames until the next one. The time of saving is part of the comparison,
  // since Kill looks for the pages at which a save happened, even if nothing else changed.
  if (!pages_.empty() && pages_.back().holdings == holdings && pages_.back().savedAt == player->UpdatedAt) return;
  if (!pages_.empty()) {
    CheckPayments(pages_.back().holdings, holdings);
    CheckTower(pages_.back().holdings, holdings);
    CheckRaid(pages_.back().holdings, holdings);
  }
  // Until something happens, the server may still bring a newer save of the last run than the phone's files had.
  if (!pages_.empty() && pages_.back().holdings != holdings) lastRun_.clear();
  CheckRules(*player);
  spent_.clear();
  for (const char* currency : {"gem", "upgrade_stone"}) {
    const auto known = reported_.find(currency);
    // Asks before it reads: the index operator would put a 0 into the map, and the page would then
    // differ from the next frame's holdings.
    const int balance = holdings.contains(currency) ? static_cast<int>(holdings[currency]) : 0;
    if (known != reported_.end() && known->second != balance)
      complaints.push_back(Format("{0} {1} became {2} without a word", known->second, currency, balance));
    // The new balance is taken over even after a complaint, so one silent change is told once and
    // not in each later frame.
    reported_[currency] = balance;
  }
  // The page before the limit stays, because it held until the next one began. With now at 100 the
  // limit is 69: of pages since 50, 65 and 80 the first goes, and the one since 65 remains.
  pages_.push_back({now, player->UpdatedAt, std::move(holdings)});
  while (pages_.size() > 1 && pages_[1].since < now - LatestSaveAfter) pages_.pop_front();
}

// A payment is answered when a holding other than the currency itself is new or has changed. For
// 50 gems spent on a chest, the gems that went from 100 to 50 don't count, but chest 1 going from
// 2 to 3 does.
void HonestBooks::CheckPayments(const Holdings& before, const Holdings& after) {
  for (const Spent& spent : spent_) {
    if (std::ranges::count(PaysForDeeds, spent.source)) continue;
    const bool isAnswered = std::ranges::any_of(after, [&](const auto& each) {
      const auto was = before.find(each.first);
      return each.first != spent.currency && (was == before.end() || was->second != each.second);
    });
    if (!isAnswered)
      complaints.push_back(Format("{0} {1} were paid by {2} for nothing", spent.amount, spent.currency, spent.source));
  }
}

void HonestBooks::CheckRules(const PlayerData& player) {
  // The rules are checked for each new page, so a lasting fault would otherwise be told again and
  // again.
  const auto complain = [this](const std::string& what) {
    if (std::ranges::count(complaints, what) == 0) complaints.push_back(what);
  };
  std::set<std::string> items, worn;
  const auto own = [&](const std::string& item) {
    if (!items.insert(item).second) complain("two items are " + item);
  };
  // All items have to be gathered before the slots are looked at. Weapons and armour share one
  // set, so an id may not occur in both.
  for (const auto& item : player.OwnedWeapons) own(item->InstanceID);
  for (const auto& item : player.OwnedArmors) own(item->InstanceID);
  for (const auto& slot : player.SlotEquipments) {
    if (slot->EquipmentInsId.empty()) continue;
    if (!items.contains(slot->EquipmentInsId)) complain(Format("slot {0} holds what isn't owned", slot->SlotID));
    if (!worn.insert(slot->EquipmentInsId).second) complain(Format("slot {0} holds what another holds", slot->SlotID));
  }
  for (const auto& [what, amount] : Of(player))
    if (amount < 0) complain(Format("{0} is {1}", what, amount));
}

void HonestBooks::CountFight(const std::string& ticket) {
  // Spending a ticket raises the count and a fight lowers it. A ticket never seen starts at 0, so
  // a fight without one falls to -1 and is told.
  if (--entries_[ticket] < 0) complaints.push_back("a fight was counted without a " + ticket);
}

// Each floor of the tower costs a ticket, and pays in the turn that counts it as cleared.
void HonestBooks::CheckTower(const Holdings& before, const Holdings& after) {
  // From 14 to 15 is one cleared floor, and 14 to 16 is a complaint. Without tower data on either
  // page there is nothing to compare.
  const auto was = before.find(Floor), is = after.find(Floor);
  if (was == before.end() || is == after.end() || was->second == is->second) return;
  if (is->second != was->second + 1) complaints.push_back("several floors were cleared at once");
  CountFight("tower_ticket_use");
  // The reward of a floor is more maximum health. The lookup throws if that holding is absent, so
  // the hero needs a value other than 0 on both pages.
  const auto health = [](const Holdings& holdings) {
    return holdings.at(Format("stat {0}", static_cast<int>(StatType::MaxHealth)));
  };
  if (health(after) <= health(before)) complaints.push_back(Format("floor {0} didn't pay", was->second));
}

void HonestBooks::CheckRaid(const Holdings& before, const Holdings& after) {
  // No entry means 0, so the first raid, from 0 to 1, is counted too.
  const auto raids = [](const Holdings& holdings) { return holdings.contains("raids") ? holdings.at("raids") : 0; };
  if (raids(after) > raids(before)) CountFight("boss_raid_ticket_use");  // else a season began
}

// ---- kills ----

void HonestBooks::Kill(double now, bool couldSave) {
  wasAsked_ |= now - chosenAt_ < SavedAfter;  // then the one before may still be there
  if (pages_.empty()) return;
  // Whatever was saved a moment ago is there, and nothing waits longer than half a minute.
  size_t first = couldSave ? pages_.size() - 1 : 0;
  // Looks for the latest page that began with a save more than a second ago. Killed at 100 with
  // pages since 70, 90 and 99.5, each with a new save, the second is surely there and the third
  // perhaps, so the next record must lie between those two.
  for (size_t i = 1; i < pages_.size(); ++i)
    if (pages_[i].since < now - SavedAfter && pages_[i].savedAt != pages_[i - 1].savedAt) first = std::max(first, i);
  Close(first);
}

// The page must exist. The pages are copied, and stay until Look meets the next record.
void HonestBooks::Close(size_t first) {
  lastRun_.assign(pages_.begin() + static_cast<std::ptrdiff_t>(first), pages_.end());
}

// Finds the smallest and largest amount of each holding over the closed pages, of which there must
// be at least one. Gems of 100, 80 and 120 allow 80 to 120, so 90 is fine and 130 is not.
void HonestBooks::CompareWithLastRun(const PlayerData& player) {
  Holdings least = lastRun_.front().holdings, most = least;
  const auto widen = [&](const Holdings& holdings) {
    // A holding missing on some page was 0 there. One that first appears on a later page therefore
    // starts at 0 in both maps, and a chest bought just before the kill may be there or not.
    for (const auto& [what, amount] : holdings) least.try_emplace(what, 0), most.try_emplace(what, 0);
    for (auto& [what, amount] : least) {
      const auto found = holdings.find(what);
      const double there = found == holdings.end() ? 0 : found->second;
      amount = std::min(amount, there), most[what] = std::max(most[what], there);
    }
  };
  for (const Page& page : lastRun_) widen(page.holdings);
  const Holdings now = Of(player);
  for (const auto& [what, amount] : least) {
    const auto found = now.find(what);
    const double there = found == now.end() ? 0 : found->second;
    if (there < amount || there > most[what])
      complaints.push_back(Format("after the restart {0} is {1}, not {2} to {3}", what, there, amount, most[what]));
  }
  // What none of the pages had can't come from a save of that run.
  for (const auto& [what, amount] : now)
    if (!least.contains(what)) complaints.push_back(Format("after the restart there is {0}: {1}", what, amount));
}

}  // namespace game
