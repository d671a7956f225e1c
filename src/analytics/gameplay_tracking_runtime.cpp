/*
 * Collects what happens during play in one Gameplay object and turns it into events. The static
 * functions at the end sort out calls that don't count and pass the others on to it. Begin
 * subscribes to game events, which mark cached stats or equipment as stale and count kills; Pass
 * adds up time and tells a checkpoint whenever enough has gathered. A battle is opened by
 * StartBattle and closed by EndBattle, which finds it by the enemy's identity. Time counts only
 * between Begin and End, and kills wait in a list until a checkpoint or a battle's start carries
 * them off.
 */
#include "analytics/gameplay_tracking_runtime.h"

#include <algorithm>
#include <cmath>

#include "analytics/tracking_event.h"
#include "analytics/tracking_gameplay_context.h"
#include "combat/hits/damage_calculator.h"
#include "config/records/enemies.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "core/subscriptions.h"
#include "enemies/enemy_base.h"
#include "engine/base/format.h"
#include "engine/base/per_run.h"
#include "engine/base/random.h"
#include "engine/base/time.h"
#include "player/gameplay_event_manager.h"
#include "player/movement/joystick_controller.h"
#include "player/player_instance.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_stats.h"
#include "save/records/player_data.h"

namespace game {
namespace {

// The name of the checkpoint's event contains this number too, so changing it here alone would
// make that name untrue.
constexpr float Checkpoint = 30;  // seconds of play

// Suffix is put behind a prefix to name the parameter: "hp" becomes "stats_hp" for the hero and
// "stats_competitor_hp" for an opponent.
struct TrackedStat {
  StatType Type;
  const char* Suffix;
};
constexpr TrackedStat TrackedStats[] = {{StatType::MaxHealth, "hp"},
                                        {StatType::HealthRegen, "hp_regen"},
                                        {StatType::SlashAttack, "slash_dmg"},
                                        {StatType::PierceAttack, "pierce_dmg"},
                                        {StatType::StrikeAttack, "strike_dmg"},
                                        {StatType::MagicAttack, "magic_dmg"},
                                        {StatType::MoveSpeed, "move_speed"},
                                        {StatType::SlashDefense, "slash_def"},
                                        {StatType::PierceDefense, "pierce_def"},
                                        {StatType::StrikeDefense, "strike_def"},
                                        {StatType::MagicDefense, "magic_def"}};

// Rounds to the nearest thousandth: 1.23456 becomes 1234.56, then 1235, then 1.235.
float ToThreeDecimals(float value) { return std::nearbyint(value * 1000) * 0.001f; }

// Asks `valueOf` for each tracked stat in the table's order, so the hero and an opponent are
// described by the same stats in the same order.
template <class StatOf>
std::vector<CachedFloatParameter> AllStats(const std::string& prefix, StatOf valueOf) {
  std::vector<CachedFloatParameter> stats;
  stats.reserve(std::size(TrackedStats));
  for (const auto& [type, suffix] : TrackedStats) stats.push_back({prefix + suffix, ToThreeDecimals(valueOf(type))});
  return stats;
}

// PlayerData is part of the test because StartBattle and EndBattle read it without checking again.
bool IsBattleEnemy(const Ref<EnemyBase>& enemy) {
  return enemy && IsBoss(enemy->EnemyType()) && DataManager::PlayerData;
}

// What happens while gameplay is on. Stats and equipment are gathered anew only when one of them has changed.
class Gameplay final : public Object {
 public:
  void Begin();
  void End();
  void Pass(float seconds);

  void StartBattle(const EnemyBase& enemy);
  void EndBattle(const EnemyBase& enemy, const char* result, int PlayerData::*count);
  void TellDeath();
  const std::vector<CachedFloatParameter>& Stats();

  bool isForeground = true;

 private:
  // Links the two events of one fight: `enemy` finds the entry when it ends, and `playId` is sent
  // with both.
  struct Battle {
    Identity enemy;
    std::string playId;
  };
  struct CampKills {
    std::string camp;  // chapter, map and region
    int count;
  };

  // Only the flag falls here. The list is built again when an event next needs it, so ten changes
  // between two events cost one gathering.
  void ForgetStats() { areStatsKnown_ = false; }
  void ForgetEquipment() { isEquipmentKnown_ = false; }
  void OnStateChanged(PlayerCharacterState state) { isHeroActive_ = state == PlayerCharacterState::Active; }
  void OnKill(int regionId, int mapId);
  const std::vector<AnalyticsParameter>& Equipment();

  void AddPlace(TrackingEvent& event) const;
  void AddHero(TrackingEvent& event);  // stats, equipment, gems and stones
  void AddKills(TrackingEvent& event);
  void TellCheckpoint();

  bool isOn_ = false, isHeroActive_ = true;
  // Play not yet added to the lifetime total. Between calls it stays below Checkpoint.
  float seconds_ = 0;
  bool areStatsKnown_ = false, isEquipmentKnown_ = false;
  std::vector<CachedFloatParameter> stats_;
  std::vector<AnalyticsParameter> equipment_;
  // Fights told as started but not yet as ended, at most one for an enemy.
  std::vector<Battle> battles_;
  std::vector<CampKills> kills_;  // since they were last told
  Subscriptions heard_;
};
PerRun<Gameplay> gameplay;

// ---- from beginning to end ----

void Gameplay::Begin() {
  // Cleared before subscribing, so that a second Begin without an End doesn't leave the handlers
  // registered twice.
  heard_.Clear();
  const Ref<PlayerInstance> hero = PlayerInstance::Instance();
  // Without a hero yet, play counts as active; later changes of state arrive through
  // OnStateChanged.
  isOn_ = true, isHeroActive_ = !hero || hero->IsActive();
  seconds_ = 0;
  // Nothing was heard while gameplay was off, so what was gathered earlier may be outdated.
  areStatsKnown_ = isEquipmentKnown_ = false;
  kills_.clear();

  heard_.Add(GameEvents::OnWeaponEquiped, this, &Gameplay::ForgetEquipment);
  heard_.Add(GameEvents::OnArmorEquiped, this, &Gameplay::ForgetEquipment);
  heard_.Add(GameEvents::OnWeaponUnEquip, this, &Gameplay::ForgetEquipment);
  heard_.Add(GameEvents::OnArmorUnEquip, this, &Gameplay::ForgetEquipment);
  heard_.Add(GameEvents::OnUpgradeSlot, this, &Gameplay::ForgetEquipment);
  heard_.Add(GameEvents::OnOwnedEquipmentChanged, this, &Gameplay::ForgetEquipment);
  heard_.Add(GameEvents::OnMergeEquipment, this, &Gameplay::ForgetEquipment);
  heard_.Add(GameEvents::OnPlayerRewardStat, this, &Gameplay::ForgetStats);
  heard_.Add(GameplayEventManager::OnPlayerMaxHealthChanged, this, &Gameplay::ForgetStats);
  heard_.Add(GameplayEventManager::OnPlayerMoveSpeedChanged, this, &Gameplay::ForgetStats);
  heard_.Add(GameplayEventManager::OnMoveSpeedChanged, this, &Gameplay::ForgetStats);
  heard_.Add(GameplayEventManager::OnPlayerStateChanged, this, &Gameplay::OnStateChanged);
  heard_.Add(GameEvents::OnNormalOrEliteRegionMonsterKilled, this, &Gameplay::OnKill);
}

void Gameplay::End() {
  // Play that filled no checkpoint still counts for the lifetime total: of 42 seconds Pass has
  // added 30, and the last 12 are added here without an event. Setting seconds_ to 0 keeps a
  // second End from adding them again.
  if (const float rest = std::exchange(seconds_, 0); rest > 0) DataManager::AddLifetimeGameplayTime(rest);
  heard_.Clear();
  isOn_ = false, isHeroActive_ = true;
  // Fights still open are dropped without a battle_end.
  battles_.clear();
}

void Gameplay::Pass(float seconds) {
  if (!isOn_ || !isForeground || !isHeroActive_ || seconds <= 0 || GameMode::IsInGameMode()) return;
  // A loop, since one long step can fill several checkpoints: 20 seconds plus 50 make 70, which
  // tells two and leaves 10. The time is added to the lifetime total before each is told, so the
  // event is sent after its own 30 seconds are booked.
  for (seconds_ += seconds; seconds_ >= Checkpoint; seconds_ -= Checkpoint) {
    DataManager::AddLifetimeGameplayTime(Checkpoint);
    TellCheckpoint();
  }
}

// ---- what events carry ----

const std::vector<CachedFloatParameter>& Gameplay::Stats() {
  // The exchange returns the old flag and sets the new one, so stats are gathered only when they
  // were unknown. The reference returned shows new values after the next gathering.
  if (!std::exchange(areStatsKnown_, true)) stats_ = AllStats("stats_", &DataManager::GetPlayerStat);
  return stats_;
}

const std::vector<AnalyticsParameter>& Gameplay::Equipment() {
  if (std::exchange(isEquipmentKnown_, true)) return equipment_;
  equipment_.clear();
  if (!DataManager::PlayerData) return equipment_;
  // Empty slots add nothing. Slot 2 with equipment 105 at level 7 gives "slot_equip_2" the text
  // "EquipmentId=105,Level=7".
  for (const Saved<SlotEquipment>& slot : DataManager::PlayerData->SlotEquipments)
    if (slot)
      equipment_.push_back({Format("slot_equip_{0}", slot->SlotID),
                            Format("EquipmentId={0},Level={1}", slot->EquipmentId, slot->Level)});
  return equipment_;
}

// Reads the shared TrackingGameplayContext, so a battle must set its camp there first.
void Gameplay::AddPlace(TrackingEvent& event) const {
  event.AddParameter("chapter_number", TrackingGameplayContext::ChapterId)
      .AddParameter("biome_number", TrackingGameplayContext::BiomeId)
      .AddParameter("camp_monster_id", TrackingGameplayContext::CampMonsterId)
      .AddParameter("event_time_utc", static_cast<double>(Clock::UtcMilliseconds()));
}

// Needs PlayerData. TellCheckpoint tests for it itself, the other events rely on the static
// functions below.
void Gameplay::AddHero(TrackingEvent& event) {
  event.AddStats(Stats());
  const auto& equipment = Equipment();
  event.Parameters.insert(event.Parameters.end(), equipment.begin(), equipment.end());
  event.AddParameter("gem", DataManager::PlayerData->Gem)
      .AddParameter("stone_upgrade_slot", DataManager::PlayerData->UpgradeStone);
}

// Takes the list and leaves it empty, so a kill is told once, by whichever event comes first.
// Three kills in one camp and one in another give "1_2_5:3,1_2_6:1"; without kills the text is
// empty and AddParameter leaves it out.
void Gameplay::AddKills(TrackingEvent& event) {
  std::string summary;
  for (const auto& [camp, count] : std::exchange(kills_, {}))
    summary += Format("{0}{1}:{2}", summary.empty() ? "" : ",", camp, count);
  event.AddParameter("camp_id_kill_summary", summary);
}

void Gameplay::OnKill(int regionId, int mapId) {
  if (GameMode::IsInGameMode()) return;
  // The ids arrive with the region first but are written map first: in chapter 3, OnKill(7, 2)
  // counts for "3_2_7".
  const std::string camp = Format("{0}_{1}_{2}", TrackingGameplayContext::ChapterId, mapId, regionId);
  const auto known = std::ranges::find(kills_, camp, &CampKills::camp);
  if (known == kills_.end())
    kills_.push_back({camp, 1});
  else
    ++known->count;
}

// ---- the events ----

void Gameplay::TellCheckpoint() {
  // Leaving before AddKills keeps the kills for a later event.
  if (!DataManager::PlayerData) return;
  TrackingEvent event("playtime_checkpoint_30s");
  AddHero(event);
  event.AddParameter("is_touch", JoystickController::IsPointerInputActive())
      .AddParameter("total_playtime_second", DataManager::PlayerData->LifetimeGameplayTimeSeconds);
  AddKills(event);
  event.AddParameter("event_time_utc", static_cast<double>(Clock::UtcMilliseconds()));
  event.TrackEventCloud();
}

void Gameplay::StartBattle(const EnemyBase& enemy) {
  constexpr size_t IdLength = 8;
  // A boss who is whole again can start a new fight. The old entry goes, so that EndBattle finds
  // the new playId.
  std::erase_if(battles_, [&](const Battle& battle) { return battle.enemy == enemy.GetIdentity(); });
  const std::string playId = Random::Identifier().substr(0, IdLength);
  battles_.push_back({enemy.GetIdentity(), playId});
  TrackingGameplayContext::SetCampMonsterId(enemy.RegionID);

  TrackingEvent event("battle_start");
  event.AddParameter("play_id", playId);
  AddPlace(event);
  AddHero(event);
  event.AddParameter("total_playtime_second", DataManager::PlayerData->LifetimeGameplayTimeSeconds);
  AddKills(event);
  event.TrackEventCloud();
}

void Gameplay::EndBattle(const EnemyBase& enemy, const char* result, int PlayerData::*count) {
  const auto battle = std::ranges::find(battles_, enemy.GetIdentity(), &Battle::enemy);
  // No open fight, so nothing is counted or told. This also covers a second report of the same
  // end.
  if (battle == battles_.end()) return;
  // Copied first, because erasing the entry destroys its text.
  const std::string playId = battle->playId;
  battles_.erase(battle);
  game::PlayerData& player = *DataManager::PlayerData;
  // Raised before the event is built, so that it includes this fight: after 4 earlier ones it
  // tells 5. `count` picks the second counter, for the boss's death or the hero's.
  ++player.LifetimeBattleCount;
  ++(player.*count);
  TrackingGameplayContext::SetCampMonsterId(enemy.RegionID);

  TrackingEvent event("battle_end");
  event.AddParameter("play_id", playId);
  AddPlace(event);
  event.AddParameter("battle_results", result);
  AddHero(event);
  // The seconds are widened to double before they are multiplied, then cut to whole milliseconds:
  // 12.5 becomes 12500.
  event.AddParameter("lifetime_battle_count", player.LifetimeBattleCount)
      .AddParameter("lifetime_monster_killed_count", player.LifetimeMonsterKilledCount)
      .AddParameter("lifetime_user_killed_count", player.LifetimeUserKilledCount)
      .AddParameter("lifetime_engagement_msec",
                    static_cast<int64_t>(double{player.LifetimeGameplayTimeSeconds} * 1000));
  event.TrackEventCloud();
}

void Gameplay::TellDeath() {
  TrackingEvent event("killed_by_normal");
  AddPlace(event);
  AddHero(event);
  event.TrackEventCloud();
}

}  // namespace

void GameplayTrackingRuntime::StartGameplay() { gameplay->Begin(); }
void GameplayTrackingRuntime::StopGameplay() { gameplay->End(); }
void GameplayTrackingRuntime::Tick(float seconds) { gameplay->Pass(seconds); }
// Begin and End leave this flag alone, so it holds across stretches of gameplay.
void GameplayTrackingRuntime::SetApplicationActive(bool isForeground) { gameplay->isForeground = isForeground; }

void GameplayTrackingRuntime::TryStartBattleSession(Ref<EnemyBase> enemy) {
  // IsBattleEnemy comes first because it rules out a null enemy before its health is asked for.
  if (IsBattleEnemy(enemy) && enemy->IsFullHealth() && !GameMode::IsInGameMode()) gameplay->StartBattle(*enemy);
}
void GameplayTrackingRuntime::TrackBattleEndForMonsterKilled(Ref<EnemyBase> enemy) {
  if (IsBattleEnemy(enemy) && !GameMode::IsInGameMode())
    gameplay->EndBattle(*enemy, "monster_killed", &PlayerData::LifetimeMonsterKilledCount);
}
void GameplayTrackingRuntime::TrackBattleEndForUserKilled(Ref<EnemyBase> enemy) {
  if (IsBattleEnemy(enemy) && !GameMode::IsInGameMode())
    gameplay->EndBattle(*enemy, "user_killed", &PlayerData::LifetimeUserKilledCount);
}
void GameplayTrackingRuntime::TrackKilledByNormal(Ref<EnemyBase> source) {
  // The opposite test for a boss to that of TrackBattleEndForUserKilled, so one death can't pass
  // both.
  if (source && !IsBoss(source->EnemyType()) && DataManager::PlayerData && !GameMode::IsInGameMode())
    gameplay->TellDeath();
}

// Returns a copy, which stays as it is when the cached list is rebuilt.
std::vector<CachedFloatParameter> GameplayTrackingRuntime::GetCachedStatParameters() { return gameplay->Stats(); }
// Worked out anew at each call, since the cache belongs to the hero alone.
std::vector<CachedFloatParameter> GameplayTrackingRuntime::CreateCompetitorCachedStatParameters(
    const ArenaOpponentData& opponent) {
  return AllStats("stats_competitor_",
                  [&](StatType type) { return DamageCalculator::GetStatFromOpponentData(&opponent, type); });
}

}  // namespace game
