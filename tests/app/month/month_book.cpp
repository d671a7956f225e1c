/*
 * Keeps the diary of one player's month: what he did, met, earned, was offered and what it cost
 * the device. Frame gathers everything into today_, cheap things in each frame and slower ones
 * every few frames, once the world has been reached. BeginRun must be called before each start of
 * the app, since it marks the following frames as part of the start. EndDay adds the totals that
 * are known only then, moves today_ into days_ and leaves an empty day behind.
 */
#include "tests/app/month/month_book.h"

#include <malloc.h>

#include <algorithm>

#include "combat/hits/damage_calculator.h"
#include "config/records/quests.h"
#include "config/records/reward_item.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "economy/offers/stat_offer_manager.h"
#include "enemies/enemy_base.h"
#include "kinds/game_difficulty.h"
#include "kinds/rank_type.h"
#include "modes/arena/arena_opponents.h"
#include "player/gameplay_event_manager.h"
#include "playerdata/data_manager_stats.h"
#include "progression/quests/screens/quest_hud.h"
#include "save/records/player_data.h"
#include "ui/layer_manager.h"

namespace game {
namespace {

constexpr LayerType OfferScreens[] = {LayerType::StatGemLayer, LayerType::NoForceAdsOffer,   LayerType::StarterPack,
                                      LayerType::BuyTicket,    LayerType::BuyTeleportTicket, LayerType::Revive};
// 25 is a multiple of 5, so the purse has been looked at in every frame in which the offers are
// checked, and Paid() is up to date there.
constexpr int PaidEach = 5, LookedAtEach = 25;  // frames: what doesn't change quickly

template <class List, class Level>
std::string CountAndBest(const List& list, Level level) {
  // Three pets of which the best has level 12 give "3/12"; an empty list gives "0/0".
  int best = 0;
  for (const auto& item : list) best = std::max(best, (*item).*level);
  return Format("{0}/{1}", list.size(), best);
}

// Where he stands in everything that leads somewhere; without blanks, for the text.
std::vector<std::pair<std::string, std::string>> StandingOf(const PlayerData& player) {
  const QuestData* const quest = QuestHUDUI::FindNextQuest();
  std::vector<std::pair<std::string, std::string>> all{{"map", std::to_string(player.MapStage)},
                                                       {"quest", quest ? std::to_string(quest->ID) : "-"}};
  const auto add = [&](const char* what, std::string value) { all.emplace_back(what, std::move(value)); };
  const auto& tower = player.TowerModeData;
  // Floors finished, not the one he stands on: 8 becomes 7. Both 0 and 1 become 0.
  add("tower", tower ? std::to_string(std::max(tower->CurrentFloor, 1) - 1) : "-");
  const auto& hunt = player.EssenceHuntSaveData;
  add("hunt", hunt ? std::to_string(hunt->GameDifficultiesCompleted.size()) : "-");
  const auto& raid = player.BossRaidData;
  add("raid",
      raid ? Format("{0}/{1:0.0}M", raid->RewardMilestoneIdClaimed.size(), raid->AccumulatedDamage / 1e6) : "-");
  const auto& arena = player.ArenaSaveData;
  add("arena", arena ? Format("{0}/{1}", NameOf(arena->ArenaRank), arena->ArenaPoint) : "-");
  const auto& pass = player.BattlePassData;
  add("pass", pass ? Format("{0}/{1}", pass->SeasonID, pass->Level) : "-");
  add("pets", player.PetSaveData ? CountAndBest(player.PetSaveData->OwnPets, &PetData::Level) : "-");
  add("relics", player.RelicSaveData ? CountAndBest(player.RelicSaveData->RelicDatas, &RelicData::Level) : "-");
  add("slots", CountAndBest(player.SlotEquipments, &SlotEquipment::Level));
  return all;
}

}  // namespace

MonthBook::MonthBook(RunningGame& game, std::string player) : game_(game), player_(std::move(player)) {
  // Listeners are bound to a hero, so they are added anew for each one that the watch reports.
  watch_.onHero = [this](PlayerInstance& hero) { Listen(hero); };
}

// ---- frame by frame ----

void MonthBook::BeginRun(const std::string& how) {
  Note("the app " + how);
  firsts_.Listen();
  purse_.Reopen();
  // Offers that were open when the app ended are forgotten; otherwise a payment in the new run
  // could count for them.
  open_.clear();
  today_.starts.emplace_back();
  isStarting_ = true;
}

void MonthBook::Listen(PlayerInstance& hero) {
  GameplayEventManager::OnEnemyKilledByPlayer.Add(
      &hero, [this](Ref<EnemyBase>, Ref<PlayerInstance>) { ++today_.kills; }, 1);
  GameplayEventManager::OnPlayerDeath.Add(
      &hero, [this](Ref<PlayerInstance>) { ++today_.deaths; }, 2);
}

void MonthBook::Frame(double length) {
  constexpr int FirstFrames = 100;
  watch_.Frame(length);
  const double cost = watch_.LatestFrame();
  // A new day has no start until the app is started in it; a run that goes on past the day's end
  // adds to none.
  if (!today_.starts.empty()) {
    Start& start = today_.starts.back();
    // The start ends when the world is reached. Until then the frames add to its seconds and work;
    // the next hundred are counted for the start and also among those of the visit.
    if (RunningGame::IsInWorld()) isStarting_ = false;
    if (isStarting_)
      start.seconds += length, start.work += cost;
    else if (start.firstFrames.frames < FirstFrames)
      start.firstFrames.Count(cost);
  }
  if (!isStarting_) (isLeftAlone ? today_.aloneFrames : today_.visitFrames).Count(cost);
  if (isLeftAlone)
    today_.alone += length;
  else
    today_.visits += length, today_.doings[WhatHeDoes()] += length;
  // During a start there may be no record yet, and what follows needs one.
  if (!DataManager::PlayerData || isStarting_) return;
  if (Time::Frame() % PaidEach == 0) purse_.Look(*DataManager::PlayerData);
  if (Time::Frame() % LookedAtEach) return;
  firsts_.Look(*DataManager::PlayerData);
  WatchOffers();
}

std::string MonthBook::WhatHeDoes() const {
  const std::string doing = PlayWatch::DoingNames[static_cast<size_t>(watch_.Now())];
  if (watch_.Now() == PlayWatch::Doing::Screens) {
    constexpr LayerType InPassing[] = {LayerType::HUD, LayerType::Topbar, LayerType::Tutorial, LayerType::StatChange};
    const auto open = LayerManager::Instance()->GetActiveLayers();
    // Searched from the end, where the topmost layer is. Layers that merely accompany the game are
    // skipped; if there are no others, the plain doing is reported, with its mode if one is
    // running.
    const auto top = std::find_if(open.rbegin(), open.rend(),
                                  [&](LayerType type) { return std::ranges::count(InPassing, type) == 0; });
    if (top != open.rend()) return Format("screen {0}", NameOf(*top));
  }
  return GameMode::IsInGameMode() ? Format("{0} in {1}", doing, NameOf(GameMode::Active())) : doing;
}

// ---- offers: taken is what he paid for while it was open, or by an advert that it led to ----

double MonthBook::Paid() const {
  // A counter that serves only to be compared with an earlier value of itself, so gems and adverts
  // may be added up: 300 gems on earlier days, 50 today and 4 adverts make 354. EndDay moves the
  // day's gems into gemsSpent_, so that the sum doesn't drop overnight.
  const auto& gems = purse_.Flows().find(RewardType::Gem);
  const auto& adverts = DataManager::PlayerData->AdsData;
  return gemsSpent_ + (gems == purse_.Flows().end() ? 0 : gems->second.spent) +
         (adverts ? adverts->LifetimeRewardedAdCount : 0);
}

void MonthBook::WatchOffers() {
  std::set<std::string> seen;
  const auto layers = LayerManager::Instance();
  for (const LayerType type : OfferScreens)
    if (layers && layers->IsLayerActive(type)) seen.emplace(NameOf(type));
  for (const auto& manager : FindAll<PopupStatManager>())
    if (manager->IsOffering()) seen.insert("boost for an advert");
  for (const auto& manager : FindAll<PopupStatGemManager>())
    if (manager->IsOffering()) seen.insert("boost for gems");
  // Remembers what had been paid when the offer appeared. An offer that is still remembered isn't
  // counted again, even if it was away for a moment.
  for (const std::string& offer : seen)
    if (open_.try_emplace(offer, Open{Paid()}).second) ++today_.offers[offer].times;
  constexpr double LongestAdvert = 10;
  for (auto each = open_.begin(); each != open_.end();) {
    auto& [offer, open] = *each;
    const bool isGone = !seen.contains(offer), isPaid = Paid() > open.paid;
    // The minimum keeps the first moment at which the offer was missing, however often this is
    // passed.
    if (isGone) open.goneAt = std::min(open.goneAt, Seconds());
    // The exchange lets an offer count as taken once, though he may go on paying while it is open.
    if (isPaid && !std::exchange(open.isTaken, true)) ++today_.offers[offer].taken;
    // An advert pays after the offer that led to it has closed, so an untaken offer is kept for
    // ten seconds more. If it is gone at 100, a reward at 106 still counts; after 110 it is
    // forgotten.
    const bool isOver = isGone && (open.isTaken || Seconds() > open.goneAt + LongestAdvert);
    each = isOver ? open_.erase(each) : std::next(each);
  }
}

// ---- a day ----

void MonthBook::Note(const std::string& event) {
  watch_.Note(event);
  today_.events.push_back(event);
}

void MonthBook::Keep(const std::string& name) {
  // The day has two digits at least, so that the pictures of day 3 sort before those of day 12.
  const std::string file = Format("{0} {1:00} {2}", player_, Today(), name);
  game_.Keep(file);
  today_.pictures.push_back(file);
}

void MonthBook::LookAtDevice() {
  for (const std::string& name : game_.Disk().AllNames()) today_.files[name] = game_.Disk().Size(name);
  const auto heap = mallinfo2();
  // Bytes in use in the heap plus those in blocks mapped on their own, in millions.
  today_.memory = static_cast<double>(heap.uordblks + heap.hblkhd) / 1e6;
}

void MonthBook::EndDay(const OneFinger& player) {
  if (const auto& record = DataManager::PlayerData) {
    firsts_.Look(*record);
    today_.damage = DamageCalculator::CalculateDpsByPlayerData(record.get());
    today_.health = DataManager::GetPlayerStat(StatType::MaxHealth);
    today_.power = ArenaOpponents::GetCurrentPlayerCP();
    today_.standing = StandingOf(*record);
    const int ever = record->AdsData ? record->AdsData->LifetimeRewardedAdCount : 0;
    today_.adverts = ever;
    // The record knows only the adverts of a lifetime, so those of the earlier days are taken off:
    // 30 less 10 and 12 leaves 8.
    for (const Day& day : days_) today_.adverts -= day.adverts;
  }
  // The flows are copied before BeginDay starts them afresh, and their gems are kept for Paid().
  today_.purse = purse_.Flows();
  if (const auto gems = today_.purse.find(RewardType::Gem); gems != today_.purse.end())
    gemsSpent_ += gems->second.spent;
  purse_.BeginDay();
  // The finger counts on from day to day; the difference belongs to today. With 5 now and 3 before
  // it is 2, and a difference of 0 leaves no entry.
  for (const auto& [what, times] : player.shortOf)
    if (const int more = times - std::exchange(shortBefore_[what], times)) today_.shortOf[what] = more;
  // The list of problems also grows over the days, and the index marks the first one that isn't in
  // the book yet.
  for (; problemsBefore_ < Problems().size(); ++problemsBefore_)
    today_.events.push_back("⚠ " + Problems()[problemsBefore_]);
  LookAtDevice();
  days_.push_back(std::exchange(today_, {}));
  // Asked after the finished day has joined days_, so that what is met from here on is dated with
  // the new day.
  firsts_.BeginDay(Today());
}

}  // namespace game
