// A plain with the regions that a test writes down, a player on it, and all that brings enemies and pays for them.
#pragma once
#include "core/game_events.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "enemies/rewards/reward_drop_manager.h"
#include "enemies/spawning/enemies_monitor.h"
#include "engine/space/navigation.h"
#include "player/player_instance.h"
#include "playerdata/data_manager_progress.h"
#include "save/records/player_data.h"
#include "tests/engine/space/space_fixture.h"
#include "tests/support/made_object.h"
#include "tests/support/player_game.h"

namespace game {

class Wilderness : public PlayerGame {
 public:
  // Regions of map 1, whose boss opens map 2. Enemy 1 is ordinary, 4 a mini-boss and 7 a boss. `monitor` is the kind.
  explicit Wilderness(std::string regions, std::string monitor = "EnemiesMonitor")
      : PlayerGame(Format(R"({{
          "MapConfigData": {{"Maps": [{{"MapId": 1, "K": 50, "SpawnRegions": [{0}]}}, {{"MapId": 2, "UnlockEnemyId": 7}}]}},
          "EnemyDatas": [{{"ID": 1, "BaseStats": [{{"StatType": "MaxHealth", "Value": 100}}]}},
                         {{"ID": 4, "EnemyType": "MiniBoss", "BaseStats": [{{"StatType": "MaxHealth", "Value": 100}}]}},
                         {{"ID": 7, "EnemyType": "Boss", "BaseStats": [{{"StatType": "MaxHealth", "Value": 100}}]}}],
          "MapConfigDataSO": {{"EnemyMapping": {{"EnemyPrefabMappings": [
            {{"enemyId": 1, "prefab": "enemies/slime"}}, {{"enemyId": 4, "prefab": "enemies/great_slime"}},
            {{"enemyId": 7, "prefab": "enemies/tusker"}}, {{"enemyId": 99, "prefab": "enemies/nowhere"}}]}}}}}})",
                          regions)),
        monitor_(std::move(monitor)) {
    BeginWorld();
  }

  // The next run of the game, on what the last one left behind.
  void BeginAgain(Ending ending) {
    Restart(ending);
    BeginWorld();
  }

  void Go(Vector3 place) { hero->Owner().SetPosition(place); }
  std::vector<Ref<EnemyBase>> Enemies() { return EnemyRegistry::AllEnemies(); }
  Ref<EnemyBase> TheEnemy() { return Enemies().empty() ? nullptr : Enemies().front(); }
  // Waits until it can be struck.
  Ref<EnemyBase> AwaitEnemy() {
    RunUntil([&] { return TheEnemy() && TheEnemy()->IsDamageable() && !TheEnemy()->IsDead(); }, 10);
    return TheEnemy();
  }
  void Slay(const Ref<EnemyBase>& enemy) { enemy->ObjectTakeDamage(1e6f, hero); }

  Ref<PlayerInstance> hero;
  Ref<SceneObject> world;

 private:
  void BeginWorld() {
    MakeBox("ground", {0, -0.5f, 0}, {150, 1, 150});
    Navigation::BuildNow();
    const auto body = SceneObject::Make("hero");
    body->SetActive(false);
    hero = body->Add<PlayerInstance>();
    hero->Primary = hero->ActiveFromTheStart = true;
    body->SetActive(true);
    world = MakeObject(Format(
        R"({{"components": {{
          "{0}": {{"cooldownTextTemplate": "world/respawn_countdown", "staticTrackerTemplate": "world/region_sign"}},
          "BiomeManager": {{}},
          "RewardDropManager": {{"_rewardItemTemplate": "rewards/light", "_rewardEquipmentDrop": "rewards/weapon",
                                "_rewardGemScrollDrop": "rewards/picture"}}}}}})",
        monitor_));
  }

  std::string monitor_;
};

}  // namespace game
