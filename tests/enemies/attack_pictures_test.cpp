// Every attack of every enemy on a hero who stands still, from its first sign to its end; then how it comes and goes. To look at
// them:
//   PICTURES=/tmp [KINDS="slime tusker"] build/test_enemies --gtest_filter=Attacks.Pictures
#include <gtest/gtest.h>

#include <cstdlib>
#include <cstring>

#include "combat/stats/character_stats.h"
#include "config/assets/world_assets.h"
#include "config/config_holder.h"
#include "devtools/yards/enemy_camp.h"
#include "enemies/attacks/enemy_combat.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_effects_handler.h"
#include "enemies/mind/enemy_ai.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/space/navigation.h"
#include "player/player_animation_handler.h"
#include "player/player_instance.h"
#include "tests/support/stepped_game.h"

namespace game {
namespace {

// The same enemy with one of its attacks.
std::vector<EnemyData> OneByOne(const EnemyData& all) {
  // Each attack gets a copy of the whole enemy with the three lists emptied and that one put back,
  // so two in melee and one over an area make three enemies. Melee comes first, then projectiles,
  // then areas, which also sets the numbers in the picture names.
  std::vector<EnemyData> found;
  const auto add = [&](auto list) {
    for (const auto& attack : all.*list) {
      EnemyData one = all;
      one.MeleeAttackDefinitions.clear(), one.ProjectileAttackDefinitions.clear(), one.AreaAttackDefinitions.clear();
      (one.*list).push_back(attack);
      found.push_back(one);
    }
  };
  add(&EnemyData::MeleeAttackDefinitions);
  add(&EnemyData::ProjectileAttackDefinitions);
  add(&EnemyData::AreaAttackDefinitions);
  return found;
}

struct Attacks : testing::Test {
  const char* const folder = std::getenv("PICTURES");
  SteppedGame game;
  Ref<PlayerInstance> hero;

  void OpenStage() {
    ContentFiles::SetFolders({"content", "tests/content"});
    Window::Open({.width = 900, .height = 1000, .shown = false});
    Loop::SetDrawing(false);
    Scenes::Load("Hunt");
    game.RunUntil([] { return PlayerInstance::Instance() != nullptr; });
    // The scene's own camps are removed so that only the enemies brought here are seen, and
    // navigation is built after that, on what is left.
    for (const auto& camp : FindAll<EnemyCamp>()) Destroy(Ref<SceneObject>(camp->Owner()));
    Navigation::BuildNow();
    hero = PlayerInstance::Instance();
    hero->AnimationHandler->EnableSleep(false);
    // Plenty of health, as the same hero stands through the attacks of all kinds.
    hero->Stats->SetBaseValue(StatType::MaxHealth, 1e6f);
  }
  // The window was opened only if there is a folder to film into, while the content folders are
  // set back in any case.
  ~Attacks() override {
    if (folder) Window::Close();
    ContentFiles::SetFolders({"content"});
  }
  // One drawn frame for each picture, then 0.12 seconds without drawing: 18 pictures cover a
  // little over 2 seconds. Two digits keep the files in order.
  void Film(const std::string& name) {
    for (int i = 0; i < 18; ++i) {
      Loop::SetDrawing(true);
      game.Frame();
      Window::SavePicture(Format("{0}/{1}_{2:D2}.png", folder, name, i));
      Loop::SetDrawing(false);
      game.Run(0.12);
    }
  }
  Ref<EnemyBase> Bring(const EnemyPoolConfig& row, const EnemyData& data, Vector3 offset, float spawnDelay = 0) {
    const Vector3 place = hero->Position() + offset;
    const auto enemy = Instantiate(Templates::Get<EnemyBase>(row.prefab.text), place, {});
    enemy->enemyAI->spawnDelay = spawnDelay;
    // `offset` leads from the hero to the enemy, so its opposite turns the enemy towards him.
    enemy->PrepareForSpawn({}, place, Quaternion::Look(-offset));
    // Handed over by address; the test keeps the data alive until it has destroyed the enemy.
    enemy->InitData(&data, {});
    return enemy;
  }
};

TEST_F(Attacks, Pictures) {
  if (!folder) GTEST_SKIP();
  const char* const kinds = std::getenv("KINDS");
  OpenStage();
  for (const EnemyPoolConfig& row : Config().EnemyMappingGameMode->EnemyPrefabMappings) {
    const std::string name = row.prefab.text.substr(row.prefab.text.find('/') + 1);
    const EnemyData& all = *Config().GetConfig(row.enemyId);
    // The name is looked for inside KINDS, not the other way round, so one string can list
    // several. MiniBoss and the types above it are left out.
    if (all.EnemyType >= EnemyType::MiniBoss || (kinds && !std::strstr(kinds, name.c_str()))) continue;
    int number = 0;
    for (const EnemyData& data : OneByOne(all)) {
      const bool isNear = !data.MeleeAttackDefinitions.empty();
      // About 1.8 away from the hero for melee, and about 5.1 for the other attacks.
      const auto enemy = Bring(row, data, isNear ? Vector3{-1.3f, 0, 1.2f} : Vector3{-4.5f, 0, 2.5f});
      game.RunUntil([&] { return enemy->combatHandler && enemy->combatHandler->IsPerformingAttack(); }, 4);
      Film(Format("{0}_{1}", name, ++number));
      Destroy(Ref<SceneObject>(enemy->Owner()));
      game.Run(2);
    }
    // Now with all its attacks at once, and a delay of 1 so that its arrival is on the film too.
    const auto enemy = Bring(row, all, {-2.5f, 0, 1.2f}, 1);
    Film(name + "_comes");
    enemy->ReceiveAttack({.BaseDamage = 1, .DamageType = DamageType::Slash}, hero);
    if (enemy->effectsHandler) enemy->effectsHandler->PlayHitEffect(enemy->PivotTransform()->Position(), {-1, 0, 0});
    Film(name + "_hit");
    enemy->Die();
    Film(name + "_dies");
    game.Run(2);
    Destroy(Ref<SceneObject>(enemy->Owner()));
  }
}

}  // namespace
}  // namespace game
