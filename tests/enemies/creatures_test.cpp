// All ordinary and elite enemies: each is there, can do what its configuration asks for, and is cheap to draw in a
// crowd. To look at them:
//   PICTURES=/tmp build/test_enemies --gtest_filter=Creatures.Pictures
#include <gtest/gtest.h>

#include <cstdlib>

#include "config/assets/world_assets.h"
#include "config/config_holder.h"
#include "enemies/enemy_animation_event_bridge.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"
#include "engine/picture/gpu.h"
#include "engine/picture/window.h"
#include "tests/engine/picture/meadow.h"
#include "tests/support/stepped_game.h"

namespace game {
namespace {

// Hears how an attack goes.
class Listener : public Component {
 public:
  // Each event adds its word, so the finished text shows order, gaps and repetitions at once. The
  // last word has no space after it, which the comparison relies on.
  void OnAttackStartEvent() { heard += "start "; }
  void OnAttackHitEvent() { heard += "hit "; }
  void OnStopCheckHitBoxEvent() { heard += "close "; }
  void OnAttackEndEvent() { heard += "end"; }
  CALLABLE(Listener, OnAttackStartEvent, OnAttackHitEvent, OnStopCheckHitBoxEvent, OnAttackEndEvent)
  std::string heard;
};

struct Creatures : testing::Test {
  static bool IsBoss(const EnemyData& enemy) {
    return enemy.EnemyType == EnemyType::MiniBoss || enemy.EnemyType == EnemyType::Boss;
  }
  // What an enemy looks like: "enemies/slime" has the body "creatures/slime".
  static std::string BodyOf(const EnemyPoolConfig& enemy) {
    // The address needs a slash: without one find gives npos, and substr throws.
    return "creatures" + enemy.prefab.text.substr(enemy.prefab.text.find('/'));
  }
  // All that live on a map, bosses aside, in the order in which a player meets them.
  std::vector<std::string> BodiesOn(const MapSpawnData& map) const {
    std::vector<std::string> bodies;
    for (const SpawnPointData& region : map.SpawnRegions) {
      // Each region's enemy must have a row in the mappings and a configuration, since both
      // results are used unchecked. Regions with the same body add it once, at its first
      // appearance.
      const auto enemy = std::ranges::find(enemies, region.enemyId, &EnemyPoolConfig::enemyId);
      if (IsBoss(*config->GetConfig(region.enemyId)) || std::ranges::count(bodies, BodyOf(*enemy))) continue;
      bodies.push_back(BodyOf(*enemy));
    }
    return bodies;
  }
  static std::vector<std::string> AttacksOf(const EnemyData& enemy) {
    std::vector<std::string> triggers;
    for (const auto& attack : enemy.MeleeAttackDefinitions) triggers.push_back(attack.AttackConfig.TriggerName);
    for (const auto& attack : enemy.ProjectileAttackDefinitions) triggers.push_back(attack.AttackConfig.TriggerName);
    // Area attacks keep their common part in Attack, the other two kinds in AttackConfig.
    for (const auto& attack : enemy.AreaAttackDefinitions) triggers.push_back(attack.Attack.TriggerName);
    return triggers;
  }

  // The order of these three matters, as members are made from top to bottom: the game first, then
  // the configuration in it, then a reference into that configuration, which is good only as long
  // as config lives.
  SteppedGame game;
  Ref<ConfigHolder> config = SceneObject::Make("config")->Add<ConfigHolder>();
  const std::vector<EnemyPoolConfig>& enemies = config->EnemyMappingGameMode->EnemyPrefabMappings;
};

// An attack without a clip, or one that never ends, would block the enemy for good.
TEST_F(Creatures, AllEnemiesButBossesCanDoWhatTheirConfigurationAsksFor) {
  for (const EnemyPoolConfig& row : enemies) {
    const EnemyData& data = *config->GetConfig(row.enemyId);
    if (IsBoss(data)) continue;
    SCOPED_TRACE(row.prefab.text);
    ASSERT_TRUE(Templates::Exists(row.prefab.text));
    const auto enemy = Instantiate(Templates::Get<EnemyBase>(row.prefab.text));
    // The data goes in before Initialize, and the health checked below has to come from it.
    enemy->InitData(&data, {});
    enemy->Initialize();
    EXPECT_GT(enemy->CurrentHealth(), 0);
    EXPECT_GE(enemy->DamageNotifierPosition()->Position().y, enemy->PivotTransform()->Position().y);

    const auto animator = enemy->GetInChildren<Animator>();
    // The listener takes the place of the bridge, so the events of the clips are only written down
    // and set off nothing in the enemy's combat.
    Destroy(Ref<Component>(animator->Owner().Get<EnemyAnimationEventBridge>()));
    const auto listener = animator->Owner().Add<Listener>();
    for (const std::string& attack : AttacksOf(data)) {
      listener->heard.clear();
      enemy->animationHandler->TriggerAttack(attack);
      // Two seconds must be enough for the whole clip and the way back to "Move". A clip that is
      // longer, lacks an event or plays twice fails one of the checks below.
      game.Run(2);
      EXPECT_EQ(listener->heard, "start hit close end") << attack;
      EXPECT_TRUE(animator->IsIn("Move"));
    }
    enemy->animationHandler->TriggerDeath();
    game.Frame();
    EXPECT_TRUE(animator->IsIn("Dead"));
    Destroy(Ref<SceneObject>(enemy->Owner()));
  }
}

TEST_F(Creatures, AllAreOfASpecies) {
  for (const std::string& address : Templates::All()) {
    // What lies under base/ is passed over, and templates without an EnemyBase satisfy the check
    // below by themselves.
    if (!address.starts_with("enemies/") || address.starts_with("enemies/base/")) continue;
    const auto enemy = Templates::Get(address)->Get<EnemyBase>();
    EXPECT_TRUE(!enemy || enemy->Species != EnemySpecies::None) << address;
  }
}

// They walk by their clips: steps that are too short for their pace would make them slide or hurry absurdly.
TEST_F(Creatures, GetAheadAsFastAsConfigured) {
  for (const EnemyPoolConfig& enemy : enemies) {
    const EnemyData& data = *config->GetConfig(enemy.enemyId);
    if (!Templates::Exists(BodyOf(enemy))) continue;
    // Each configuration must contain MoveSpeed, as the result of the search is used unchecked.
    const float pace = std::ranges::find(data.BaseStats, StatType::MoveSpeed, &StatValue::StatType)->Value;
    const auto body = Instantiate(Templates::Get(BodyOf(enemy)));
    const auto animator = body->Get<Animator>();
    animator->rootMotion = true;
    animator->SetFloat("vel", 1);
    animator->SetFloat("pace", pace);
    float way = 0;
    // 500 frames of 0.02 s are 10 s, hence the division by 10 below. At a pace of 3 the way should
    // be about 30, and the mean may be off by 0.18.
    for (int i = 0; i < 500; ++i) game.Frame(), way += animator->RootMotion().z;
    EXPECT_NEAR(way / 10, pace, pace * 0.06f) << BodyOf(enemy);
    Destroy(body);
  }
}

TEST_F(Creatures, ACrowdOfSixtyIsDrawnInFewCalls) {
  Window::Open({.width = 72, .height = 128, .shown = false});
  const auto camera = SceneObject::Make("Camera")->Add<Camera>();
  camera->Owner().SetPlace({0, 12, -12}, Quaternion::Euler(45, 0, 0));
  camera->background = Background::Color;
  for (const MapSpawnData& map : config->GetMaps()) {
    const std::vector<std::string> bodies = BodiesOn(map);
    std::vector<Ref<SceneObject>> crowd;
    // Six columns and ten rows, 1.2 apart, with the bodies of the map taking turns. Number 7
    // stands in column 1 and row 1, at x = -1.8 and z = -3.8. The map must have at least one body,
    // or the remainder has no meaning.
    for (size_t i = 0; i < 60; ++i)
      crowd.push_back(Instantiate(Templates::Get(bodies[i % bodies.size()]),
                                  {static_cast<float>(i % 6) * 1.2f - 3, 0, static_cast<float>(i / 6) * 1.2f - 5}, {}));
    game.Frame();
    EXPECT_LE(Gpu::ThisFrame().calls, 35) << map.MapName;  // for surfaces, outlines and shadows
    EXPECT_LE(Gpu::ThisFrame().triangles, 480'000) << map.MapName;
    // Gone before the next map, so that each map is measured with its own sixty alone.
    for (const auto& creature : crowd) Destroy(creature);
  }
  Window::Close();
}

TEST_F(Creatures, TheHealthBarsOfACrowdAreDrawnAtOnce) {
  Window::Open({.width = 72, .height = 128, .shown = false});
  const auto camera = SceneObject::Make("Camera")->Add<Camera>();
  camera->Owner().SetPlace({0, 12, -12}, Quaternion::Euler(45, 0, 0));
  std::vector<Ref<EnemyBase>> crowd;
  for (int i = 0; i < 30; ++i) {
    const Vector3 place{static_cast<float>(i % 6) * 1.2f - 3, 0, static_cast<float>(i / 6) * 1.2f - 3};
    crowd.push_back(Instantiate(Templates::Get<EnemyBase>("enemies/slime"), place, {}));
    // No waiting after the spawn, and below the mind is switched off, so the thirty stand still
    // and the two counts differ by their bars and not by what they are doing.
    crowd.back()->enemyAI->spawnDelay = 0;
    crowd.back()->PrepareForSpawn(nullptr, place, {});
    crowd.back()->InitData(config->GetConfig(1), {});
    crowd.back()->enemyAI->SetEnabled(false);
  }
  // Lets time pass without drawing, then draws a single frame and returns its calls. Drawing
  // remains on afterwards, which is why it is switched off at the start of each use.
  const auto callsLater = [&](double seconds) {
    Loop::SetDrawing(false);
    game.Run(seconds);
    Loop::SetDrawing(true);
    game.Frame();
    return Gpu::ThisFrame().calls;
  };
  const auto calls = callsLater(0.2);
  // Half of the health, so that they are wounded but alive. Thirty bars may then cost two more
  // calls together, which leaves no room for a call per bar.
  for (const auto& enemy : crowd) enemy->ObjectTakeDamage(enemy->MaxHealth() / 2, nullptr);
  EXPECT_LE(callsLater(0.5), calls + 2);
  Window::Close();
}

// ---- to look at ----

struct Place {
  MeadowColors colors;
  const char* atmosphere;
};
const Place Places[] = {
    {{}, "dawn_meadow"},
    {{{0.90f, 0.74f, 0.46f}, {0.95f, 0.82f, 0.56f}, {0.98f, 0.88f, 0.66f}, {0.93f, 0.84f, 0.62f}}, "amber_dunes"},
    {{{0.25f, 0.42f, 0.27f}, {0.33f, 0.46f, 0.25f}, {0.45f, 0.38f, 0.28f}, {0.40f, 0.40f, 0.30f}}, "whispering_woods"}};

// Beside a hero at ease, as the gameplay camera sees them, and in their attacks: before, in and after the blow.
TEST_F(Creatures, Pictures) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  struct Shot {
    const char *name, *trigger;
    float turn, moment;
    bool fromAbove = false;
  };
  // Turns are in degrees and moments in seconds after the start. The three pictures of "Attack"
  // differ only in their moment, and an empty trigger means at ease.
  constexpr Shot Shots[] = {{"near", "", 160, 0.5f},           {"above", "", 160, 0.5f, true},
                            {"attack_a", "Attack", 130, 0.6f}, {"attack_b", "Attack", 130, 0.94f},
                            {"attack_c", "Attack", 130, 1.0f}, {"attack2", "Attack2", 130, 1.0f}};
  for (const MapSpawnData& map : config->GetMaps())
    for (const Shot& shot : Shots) {
      std::vector<std::string> actors = BodiesOn(map);
      // The hero is there for comparison only in the pictures at ease; he would have no use for
      // the enemies' triggers.
      if (!*shot.trigger) actors.insert(actors.begin(), "characters/samurai");
      Window::Open({.width = shot.fromAbove ? 900 : 1800, .height = shot.fromAbove ? 900 : 640, .shown = false});
      // Map ids count from 1: 1 takes the first place, 2 the second, and 3 and all higher ones
      // share the third.
      const Place& place = Places[std::min<size_t>(static_cast<size_t>(map.MapId), std::size(Places)) - 1];
      Meadow meadow(place.colors);
      const Ref<Scene> stage = Scene::Find("Meadow");
      // Made active so that the actors arrive in this scene and end with it below, before the next
      // picture builds a new one.
      Scene::SetActive(stage);
      Destroy(meadow.figure);
      Sky::ChangeTo(Atmosphere::Load(place.atmosphere), 0);
      SceneObject& eye = meadow.camera->Owner();
      eye.SetPosition(shot.fromAbove ? Vector3{0, 9.5f, -7.5f} : Vector3{0, 2.1f, -12});
      eye.LookAt({0, shot.fromAbove ? 0 : 0.9f, 0});
      if (!shot.fromAbove) meadow.camera->fieldOfView = 22;
      const size_t columns = shot.fromAbove ? 4 : actors.size();
      for (size_t i = 0; i < actors.size(); ++i) {
        // Centres each row: four columns give -1.5, -0.5, 0.5 and 1.5, doubled below to -3, -1, 1
        // and 3. Seen from the side all stand in one row, from above in rows of four.
        const float x = static_cast<float>(i % columns) - static_cast<float>(columns - 1) / 2;
        const auto actor = Instantiate(Templates::Get(actors[i]), {x * 2, 0, static_cast<float>(i / columns) * -2.4f},
                                       Quaternion::Euler(0, shot.turn, 0));
        if (actors[i].starts_with("characters/"))
          for (Component* component : actor->Components()) component->SetEnabled(false);
        else if (*shot.trigger)
          actor->Get<Animator>()->SetTrigger(shot.trigger);
      }
      // Only the frame at the wanted moment is drawn; the time before it merely runs.
      Loop::SetDrawing(false);
      game.Run(shot.moment);
      Loop::SetDrawing(true);
      game.Frame();
      Window::SavePicture(Format("{0}/map{1}_{2}.png", folder, map.MapId, shot.name));
      stage->End();
      Window::Close();
    }
}

}  // namespace
}  // namespace game
COMPONENT(game::Listener)
