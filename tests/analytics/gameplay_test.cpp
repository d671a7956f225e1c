// What is told of play in the open world.
#include "analytics/gameplay_tracking_runtime.h"

#include <gmock/gmock.h>

#include "analytics/tracking_event.h"
#include "analytics/tracking_gameplay_context.h"
#include "config/records/enemies.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "player/gameplay_event_manager.h"
#include "services/platform/cloud_services_manager.h"
#include "services/platform/outside_services.h"
#include "tests/support/made_enemy.h"
#include "tests/support/player_game.h"

COMPONENT(game::NotedMind)
COMPONENT(game::NotedMovement)

using namespace game;
using testing::ElementsAre;
using Runtime = GameplayTrackingRuntime;

namespace {

// Stands in for the cloud service and keeps each event as one line of text: its name, followed by
// the values of a few chosen parameters. The rest are dropped, so a test can compare whole lines.
struct Listener : CloudService {
  std::vector<std::string> events;
  Task<bool> CheckAvailable() override { co_return true; }
  void Begin(const std::string&) override {}
  void SetUserProperty(const std::string&, const std::string&) override {}
  void ReportFailure(const std::string&) override {}
  Task<std::optional<Values>> FetchRemoteValues() override { co_return Values(); }
  void LogEvent(const std::string& name, const AnalyticsParameters& parameters) override {
    std::string line = name;
    for (const auto& [parameter, value] : parameters)
      if (parameter == "battle_results" || parameter == "camp_id_kill_summary" || parameter.starts_with("slot_"))
        line += " " + std::get<std::string>(value);
    events.push_back(line);
  }
};

struct Gameplay : testing::Test {
  Gameplay() {
    // The listener has to be in place before the manager below starts the cloud service.
    OutsideServices::Now().Cloud = cloud;
    SceneObject::Make("Run")->Add<CloudServicesManager>()->StartInitCloudApp();
    TrackingGameplayContext::Reset();
    Runtime::StartGameplay();
  }
  // Puts empty services back, so the next test doesn't tell its events to this listener.
  ~Gameplay() override { OutsideServices::Now() = {}; }
  // Empties the list as it hands it over; each check therefore sees only what was told since the
  // one before.
  std::vector<std::string> Told() { return std::exchange(cloud->events, {}); }
  Ref<EnemyBase> Make(EnemyType type) {
    const auto data = std::make_shared<EnemyData>();
    data->EnemyType = type;
    // The enemy is given a bare pointer to its data, so the fixture holds on to the data for as
    // long as the test runs.
    kinds_.push_back(data);
    const Ref<EnemyBase> enemy = MakeEnemy();
    enemy->InitData(data.get(), {});
    return enemy;
  }

  PlayerGame game;
  std::shared_ptr<Listener> cloud = std::make_shared<Listener>();

 private:
  std::vector<std::shared_ptr<EnemyData>> kinds_;
};

}  // namespace

TEST_F(Gameplay, IsToldEveryHalfMinuteThatTheHeroActs) {
  Runtime::Tick(29.9f);
  EXPECT_THAT(Told(), ElementsAre());
  // 29.9 and 0.2 make 30.1: one checkpoint is told and 0.1 seconds remain.
  Runtime::Tick(0.2f);
  EXPECT_EQ(Told().size(), 1u);
  // 65 seconds on top of the remaining 0.1 hold two more half minutes and leave 5.1.
  Runtime::Tick(65);
  EXPECT_EQ(Told().size(), 2u);
  // Neither the 100 seconds in the background nor the 100 after death may count, though Tick is
  // called for both.
  Runtime::SetApplicationActive(false);
  Runtime::Tick(100);
  Runtime::SetApplicationActive(true);
  GameplayEventManager::OnPlayerStateChanged(PlayerCharacterState::Dead);
  Runtime::Tick(100);
  EXPECT_THAT(Told(), ElementsAre());
  // Three checkpoints of 30 seconds have reached the record; the remaining 5.1 are added only when
  // play stops, which makes 95.1.
  EXPECT_FLOAT_EQ(game.Player().LifetimeGameplayTimeSeconds, 90);
  Runtime::StopGameplay();
  EXPECT_NEAR(game.Player().LifetimeGameplayTimeSeconds, 95.1f, 0.01f);
}

TEST_F(Gameplay, TellsWhatFellAndWhatIsWorn) {
  // Two kills in region 4 and one in 7 become the endings 4:2 and 7:1 in the first checkpoint.
  for (const int region : {4, 7, 4}) GameEvents::OnNormalOrEliteRegionMonsterKilled(region, 2);
  game.Player().SlotEquipments = {SlotEquipment{.EquipmentId = 111, .SlotID = 1, .Level = 3}};
  Runtime::Tick(30);
  game.Player().SlotEquipments = {SlotEquipment{.EquipmentId = 112, .SlotID = 2, .Level = 1}};
  Runtime::Tick(30);
  GameEvents::OnMergeEquipment();
  Runtime::Tick(30);
  // The kills are told once and are gone from the second line. That line still names equipment
  // 111, although the slots have changed: the new equipment shows up only after the merge event.
  EXPECT_THAT(Told(), ElementsAre("playtime_checkpoint_30s EquipmentId=111,Level=3 1_2_4:2,1_2_7:1",
                                  "playtime_checkpoint_30s EquipmentId=111,Level=3",
                                  "playtime_checkpoint_30s EquipmentId=112,Level=1"));
}

TEST_F(Gameplay, FightsWithBossesBeginWhileTheyAreWhole) {
  // With nothing worn, no slot values are appended, and the lines below stay short.
  game.Player().SlotEquipments = Empty;
  const Ref<EnemyBase> boss = Make(EnemyType::Boss), elite = Make(EnemyType::Elite);
  // No battle is running yet, so its end isn't told; nor does an elite start one.
  Runtime::TrackBattleEndForMonsterKilled(boss);
  Runtime::TryStartBattleSession(elite);
  EXPECT_THAT(Told(), ElementsAre());
  Runtime::TryStartBattleSession(boss);
  Runtime::TrackKilledByNormal(boss);
  Runtime::TrackBattleEndForUserKilled(boss);
  // The battle ended with the call before, so this one adds neither an event nor a count.
  Runtime::TrackBattleEndForUserKilled(boss);
  // The elite's kill is told as killed_by_normal. The same call for the boss, made during its
  // battle, told nothing.
  Runtime::TrackKilledByNormal(elite);
  Runtime::TrackBattleEndForUserKilled(elite);
  EXPECT_THAT(Told(), ElementsAre("battle_start", "battle_end user_killed", "killed_by_normal"));
  EXPECT_EQ(game.Player().LifetimeBattleCount, 1);
  EXPECT_EQ(game.Player().LifetimeUserKilledCount, 1);
}
