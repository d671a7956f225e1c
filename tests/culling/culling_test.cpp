/*
 * Moves a player along a row of stones and checks which of them the culling manager shows. Plain
 * sets up the manager with one of its two backends, points it at the player and keeps the stones.
 * A test then moves the player, runs the engine briefly so that the manager takes notice, and
 * compares the picture that Seen() draws. Further tests hide objects that react to it, a figure
 * with all its parts, and groups whose objects register over several frames.
 */
#include <gtest/gtest.h>

#include "culling/distance_culling_manager.h"
#include "culling/scene_cullable_group.h"
#include "engine/base/copying.h"
#include "engine/content/templates.h"
#include "engine/motion/animator.h"
#include "engine/picture/camera.h"
#include "engine/screen/canvas.h"
#include "player/player_instance.h"
#include "tests/support/stepped_engine.h"

using namespace game;
using engine::Keep;
using engine::Vector3;

namespace {

// A player on a plain with a row of stones ahead, one every ten units.
class Plain {
 public:
  // The manager comes into being as content does: the JSON becomes an original, its waiting fields
  // are filled until none is left, and a copy is instantiated before the original goes. Without a
  // "backend" field the component is expected to use Legacy.
  explicit Plain(CullingBackendKind kind) {
    player = SceneObject::Make("player");
    const auto document = engine::JsonDocument::Parse(
        kind == CullingBackendKind::ECS
            ? R"({"name": "Culling", "components": {"DistanceCullingManager": {"backend": "ECS"}}})"
            : R"({"name": "Culling", "components": {"DistanceCullingManager": {}}})");
    engine::ObjectBuilder builder("test");
    const auto original = builder.AddShape(document.Root());
    while (builder.WaitingFields()) builder.FillNext();
    manager = engine::Instantiate(original)->Get<DistanceCullingManager>();
    engine::Destroy(original);
    manager->playerTransform = player;
  }
  Ref<DistanceCullableObject> AddStone(float z, Ref<SceneObject> parent = {}) {
    const auto stone = SceneObject::Make("stone", parent);
    stone->SetPosition({0, 0, z});
    return stone->Add<DistanceCullableObject>();
  }
  // Eleven stones, from z = 0 to z = 100, so place i in the text of Seen() stands for z = 10 * i.
  void AddRow() {
    for (int i = 0; i <= 10; ++i) stones.push_back(AddStone(static_cast<float>(i) * 10));
  }
  // Asks every stone in the vector, so one that was destroyed has to be erased from it first.
  std::string Seen() {
    std::string seen;
    for (const auto& stone : stones) seen += stone->IsVisible() ? '#' : '.';
    return seen;
  }

  engine::SteppedEngine engine;
  Ref<SceneObject> player;
  Ref<DistanceCullingManager> manager;
  std::vector<Ref<DistanceCullableObject>> stones;
};

}  // namespace

TEST(DistanceCulling, TheGridSeesTheBlockAroundThePlayer) {
  Plain plain(CullingBackendKind::Legacy);
  plain.AddRow();
  plain.engine.Run(0.1);
  EXPECT_EQ(plain.Seen(), "####.......");  // the next cell ends at 40
  // The results fit cells 20 units wide. At 19 the player is still in the cell from 0 to 20, so
  // nothing changes.
  plain.player->SetPosition({0, 0, 19});
  plain.engine.Run(0.1);
  EXPECT_EQ(plain.Seen(), "####.......");
  // 41 lies in the cell from 40 to 60. With the neighbours on either side the block reaches from
  // 20 to 80, which shows the six stones from z = 20 to z = 70.
  plain.player->SetPosition({0, 0, 41});
  plain.engine.Run(0.1);
  EXPECT_EQ(plain.Seen(), "..######...");
  plain.manager->SetCullingDistance(-5);
  plain.engine.Run(0.1);
  EXPECT_EQ(plain.Seen(), "...........");
  // Shows everything within the call: no frame runs before the check, and the negative distance
  // still stands.
  plain.manager->SetSystemActive();
  EXPECT_EQ(plain.Seen(), "###########");
}

// Each object of a cell may be the last one there.
TEST(DistanceCulling, WhatIsHiddenMayEndItself) {
  for (const CullingBackendKind kind : {CullingBackendKind::Legacy, CullingBackendKind::ECS}) {
    Plain plain(kind);
    plain.AddRow();
    plain.engine.Run(0.1);
    // The handlers are added after the first run, so stones already hidden by then are destroyed
    // only if they come into sight and leave it again. The destruction happens inside the
    // manager's own notification.
    for (const auto& stone : plain.stones)
      stone->VisibilityChanged.Add(stone.Get(), [stone](bool isVisible) {
        if (!isVisible) engine::Destroy(Ref<SceneObject>(stone->Owner()));
      });
    // At 61 the stones near the start go out of sight and some farther ones come in; at 500 these
    // go as well.
    plain.player->SetPosition({0, 0, 61});
    plain.engine.Run(0.1);
    plain.player->SetPosition({0, 0, 500});
    plain.engine.Run(0.1);
    // The reference to a destroyed stone is false, so both the ones that are gone and the ones
    // merely hidden pass.
    for (const auto& stone : plain.stones) EXPECT_FALSE(stone && stone->IsVisible());
  }
}

TEST(DistanceCulling, EntitiesSeeAllWithinReach) {
  Plain plain(CullingBackendKind::ECS);
  plain.AddRow();
  plain.engine.Run(0.1);
  // Distance counts for each object here, not for a cell: the stone at 50 is within reach and the
  // one at 60 is not.
  EXPECT_EQ(plain.Seen(), "######.....");
  // The stone now stands at z = 0 but is still counted at z = 100, where it registered. That is
  // why it is the last # in the next picture, though the player is 100 units away from it.
  plain.stones[10]->Owner().SetPosition({0, 3, 0});  // never said that it moves
  plain.player->SetPosition({0, 40, 100});           // height does not count
  plain.engine.Run(0.1);
  EXPECT_EQ(plain.Seen(), ".....######");
  engine::Destroy(Ref<SceneObject>(plain.stones[6]->Owner()));
  plain.stones.erase(plain.stones.begin() + 6);
  // Ten stones are left, and the moved one is the last of them. Still counted at 100, it stays
  // hidden even from a player who stands right below it.
  plain.player->SetPosition({});
  plain.engine.Run(0.1);
  EXPECT_EQ(plain.Seen(), "######....");
}

TEST(DistanceCulling, ObjectsMayObject) {
  Plain plain(CullingBackendKind::ECS);
  const auto ghost = plain.AddStone(5), hunter = plain.AddStone(500);
  int changes = 0, sleeps = 0;
  // The ghost at z = 5 is well within reach, so it is this callback alone that keeps it hidden.
  ghost->ShouldPreventReactivation = [] { return true; };
  ghost->VisibilityChanged.Add(ghost.Get(), [&](bool) { ++changes; });
  // The hunter at 500 is out of reach. It becomes invisible like any other stone, but its
  // simulation goes on, so no change of that state is reported.
  hunter->ShouldStaySimulatedWhenCulled = [] { return true; };
  hunter->SimulationStateChanged.Add(hunter.Get(), [&](bool) { ++sleeps; });
  plain.engine.Run(0.1);
  EXPECT_FALSE(ghost->IsVisible());
  EXPECT_EQ(changes, 1);  // hidden when it registered, and never shown
  EXPECT_FALSE(hunter->IsVisible());
  EXPECT_TRUE(hunter->IsSimulationActive());
  EXPECT_EQ(sleeps, 0);
  hunter->ShouldStaySimulatedWhenCulled = nullptr;
  // Works out the state again within the call; no frame is needed before the hunter is put to
  // sleep.
  hunter->ReapplyCullingState();
  EXPECT_EQ(sleeps, 1);
}

// All of it goes at once, and comes back as it is by then; its attacks' events go on.
TEST(DistanceCulling, AFigureIsHiddenWithAllItsParts) {
  Plain plain(CullingBackendKind::ECS);
  const auto figure = engine::Instantiate(engine::Templates::Get("figures/biped"));
  figure->SetPosition({0, 0, 30});
  const auto animator = figure->Add<Animator>();
  animator->controller = AnimatorController::Load("enemy_biped");
  animator->SetFloat("vel", 1);
  const auto bar = engine::Instantiate(engine::Templates::Get("widgets/health_bar"), figure)->GetInChildren<Canvas>();
  figure->Add<DistanceCullableObject>();
  const auto parts = figure->GetAllInChildren<engine::Renderer>(Search::WithInactive);
  const auto seen = [&] { return std::ranges::count_if(parts, [](const auto& part) { return part->IsDrawn(); }); };
  // Runs the engine for 0.1 s itself and compares the arm's rotation before and after, so it is
  // false while the animator stands still.
  const auto moves = [&] {
    const auto arm = figure->FindChild("Hips/Torso/LeftArm");
    const Quaternion before = arm->LocalRotation();
    plain.engine.Run(0.1);
    return !(arm->LocalRotation() == before);
  };
  plain.engine.Run(0.1);
  EXPECT_GT(parts.size(), 10u);
  EXPECT_EQ(seen(), std::ssize(parts));
  EXPECT_TRUE(bar->TakesPart());
  EXPECT_TRUE(moves());

  plain.player->SetPosition({0, 0, -100});
  plain.engine.Run(0.1);
  // Both parts are changed while the figure is out of sight. The first is left disabled and has to
  // stay so when the figure returns, hence the one missing from the count further down.
  parts[0]->SetEnabled(false);
  parts[1]->SetEnabled(false), parts[1]->SetEnabled(true);  // does not bring it into sight
  EXPECT_EQ(seen(), 0);
  EXPECT_FALSE(bar->TakesPart());
  EXPECT_FALSE(moves());

  plain.player->SetPosition({});
  plain.engine.Run(0.1);
  EXPECT_EQ(seen(), std::ssize(parts) - 1);
  EXPECT_TRUE(bar->TakesPart());
  EXPECT_TRUE(moves());
}

TEST(DistanceCulling, MeasuresFromThePlayersCharacter) {
  Plain plain(CullingBackendKind::ECS);
  // With no transform given, the manager must find by itself where to measure from. At first the
  // picture is the one seen from the origin, where the camera is. Once a PlayerInstance exists it
  // is the one seen from the hero at z = 100, though nobody told the manager of him.
  plain.manager->playerTransform = nullptr;
  SceneObject::Make("camera")->Add<Camera>();
  plain.AddRow();
  plain.engine.Run(0.1);
  EXPECT_EQ(plain.Seen(), "######.....");
  const auto hero = SceneObject::Make("hero");
  hero->SetPosition({0, 0, 100});
  hero->Add<PlayerInstance>();
  plain.engine.Run(0.1);
  EXPECT_EQ(plain.Seen(), ".....######");
}

// The scene name is taken by value because the coroutine keeps its own copy while it is suspended.
// The flag is a reference, so it has to outlive the task.
static Task<> WaitForAll(std::string scene, bool& done) {
  co_await SceneCullableGroup::WaitForSceneRegistrationAsync(scene);
  done = true;
}

TEST(SceneCullableGroup, RegistersOverSeveralFramesAndReleasesWhoWaits) {
  Plain plain(CullingBackendKind::ECS);
  const auto scene = engine::Scene::Make("Wood");
  // Wood is made active before the roots are made, so that their groups count as belonging to it.
  engine::Scene::SetActive(scene);
  for (int i = 0; i < 2; ++i) {
    const auto root = SceneObject::Make("group");
    for (int stone = 0; stone < 150; ++stone) plain.stones.push_back(plain.AddStone(static_cast<float>(stone), root));
    const auto group = root->Add<SceneCullableGroup>();
    group->OnChecked();  // as when its scene is loaded
  }
  scene->Wake();
  bool done = false;
  Start(WaitForAll("Wood", done));
  EXPECT_TRUE(SceneCullableGroup::HasGroupsInScene("Wood"));
  EXPECT_FALSE(SceneCullableGroup::HasGroupsInScene("Desert"));
  // There are 2 * 150 = 300 stones. The frames in 0.04 s are too few to register them all, those
  // in another 0.3 s are enough, and the waiting task ends no sooner than that.
  plain.engine.Run(0.04);
  EXPECT_FALSE(done);
  plain.engine.Run(0.3);
  EXPECT_TRUE(done);
  for (const auto& stone : plain.stones) EXPECT_TRUE(stone->IsRegistered());
  scene->End();
  plain.engine.Run(0.1);
}
