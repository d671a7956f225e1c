/*
 * Unlocks maps and watches their gates open, with and without a camera to show it. With one, the
 * cutscene manager takes the view from the player, visits the waiting gates nearest first, lets
 * each sink, and then returns the view and reports once. Gates that can't be shown open without a
 * flight. The tests read the progress from three places: whether the child named Gate is active,
 * how deep it has sunk, and what the eye has as its target.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "config/language_name.h"
#include "core/game_events.h"
#include "engine/content/templates.h"
#include "engine/picture/camera.h"
#include "engine/screen/text.h"
#include "player/camera/gameplay_camera.h"
#include "player/gameplay_event_manager.h"
#include "player/player_instance.h"
#include "playerdata/data_manager_progress.h"
#include "save/records/player_data.h"
#include "tests/support/player_game.h"
#include "ui/guarded.h"
#include "ui/localization.h"
#include "ui/text_utility.h"
#include "world/biomes/biome_manager.h"
#include "world/gates/cutscene_camera_manager.h"
#include "world/gates/gate_trigger.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Gates : testing::Test {
  Gates() {
    game.Hear(GameEvents::OnCutSceneDone, "shown");
    cutscenes->OnUnlockCutsceneComplete.Add(
        nullptr, [this] { ++completions; }, 1);
  }
  // Not part of the setup, because a world without an eye is a case of its own. The target is set
  // to the player so that a test can see when the view was taken away and given back.
  void MakeCamera() {
    eye = SceneObject::Make("eye")->Add<GameplayCamera>();
    eye->target = player = SceneObject::Make("player");
  }
  static Ref<SceneObject> Put(const char* name, Vector3 place) {
    const auto gate = Instantiate(Templates::Get(std::string("scenery/gate_to_") + name));
    gate->SetPosition(place);
    return gate;
  }
  // A gate that is still sinking counts as shut: it is open once its moving part is switched off.
  // The height below tells how far it has come, from 0 downwards.
  static bool IsShut(const Ref<SceneObject>& gate) { return gate->FindChild("Gate")->IsActive(); }
  static float HeightOf(const Ref<SceneObject>& gate) { return gate->FindChild("Gate")->LocalPosition().y; }
  static std::string TextOf(const Ref<SceneObject>& gate) {
    return gate->FindChild("Sign/Text")->Get<Text>()->GetText();
  }

  // Enemy 8 has no name, and enemy 0 has one that must not appear on the sign of a gate without a
  // guard.
  PlayerGame game{
      R"({"EnemyDatas": [{"ID": 0, "EnemyName": "Nobody"}, {"ID": 8}, {"ID": 7, "EnemyName": "Mudbristle"}, {"ID": 14, "EnemyName": "Sun King"}],
    "MapConfigData": {"Maps": [{"MapId": 1}, {"MapId": 2, "UnlockEnemyId": 7}, {"MapId": 3, "UnlockEnemyId": 14}]}})"};
  Ref<BiomeManager> biomes = SceneObject::Make("biomes")->Add<BiomeManager>();
  Ref<CutsceneCameraManager> cutscenes = SceneObject::Make("cutscenes")->Add<CutsceneCameraManager>();
  Ref<GameplayCamera> eye;
  Ref<SceneObject> player;
  int completions = 0;
};

}  // namespace

TEST_F(Gates, SayWhoGuardsThem) {
  EXPECT_EQ(TextOf(Put("dunes", {})), TextUtility::GetI2Format("ui_defeatboss", "Mudbristle"));
  const auto woods = Put("woods", {});
  EXPECT_EQ(TextOf(woods), TextUtility::GetI2Format("ui_defeatboss", "Sun King"));
  // The language is set before the event, since the sign reads it when it is told. The same sign
  // has to change, and the guard's name is translated along with the sentence.
  Localization::SetCurrentLanguage(LanguageName::German);
  GameEvents::OnLanguageChanged.Invoke("German");
  EXPECT_EQ(TextOf(woods), "Besiege zuerst: Sonnenkönig.");
  // The language isn't held by the fixture, so it is set back before the English texts below are
  // compared.
  Localization::SetCurrentLanguage(LanguageName::English);
  EXPECT_EQ(TextOf(Put("peaks", {})), TextUtility::GetI2("ui_coming_soon"));
  EXPECT_EQ(DefeatFirst(8), TextUtility::GetI2("ui_coming_soon")) << "a guard without a name";
}

TEST_F(Gates, SinkBeforeTheCameraNearestFirst) {
  MakeCamera();
  // The far gate is made first, so the order of sinking can't come from the order of making.
  const auto far = Put("woods", {0, 0, 60}), near = Put("dunes", {0, 0, 20}), later = Put("peaks", {0, 0, 90});
  game.Frame();
  // Guard 14 opens map 3 and with it map 2, so two gates wait for one flight while the one to the
  // peaks stays shut.
  biomes->UnlockBiomeByEnemyID(14);
  EXPECT_TRUE(cutscenes->IsPlayingCutscene());
  ASSERT_TRUE(game.RunUntil([&] { return HeightOf(near) < -2.4f; }, 3));
  // The wait ends in the first frame below -2.4. Being still above -2.6 then shows that the gate
  // glides down and doesn't jump.
  EXPECT_GT(HeightOf(near), -2.6f);
  EXPECT_EQ(HeightOf(far), 0);
  EXPECT_TRUE(IsShut(near) && IsShut(far));
  EXPECT_NE(eye->target, player);

  EXPECT_TRUE(game.RunUntil([&] { return !IsShut(far); }, 6));
  EXPECT_FALSE(IsShut(near));
  // Both gates are open, yet nothing has been announced: the event belongs to the end of the
  // flight, not to a single gate.
  EXPECT_THAT(game.heard, IsEmpty());
  EXPECT_TRUE(game.RunUntil([&] { return !cutscenes->IsPlayingCutscene(); }, 3));
  EXPECT_EQ(eye->target, player);
  EXPECT_THAT(game.heard, ElementsAre("shown 0"));
  EXPECT_EQ(completions, 1);
  EXPECT_TRUE(IsShut(later));
}

TEST_F(Gates, ThatOpenMeanwhileJoinTheSameFlight) {
  MakeCamera();
  const auto first = Put("dunes", {0, 0, 20}), second = Put("woods", {0, 0, 40});
  biomes->UnlockMap(2);
  game.Run(2);
  // Two seconds in, the flight to the first gate is still under way. The second has to be added to
  // it, so there is one completion and not two.
  biomes->UnlockMap(3);
  EXPECT_TRUE(game.RunUntil([&] { return !cutscenes->IsPlayingCutscene(); }, 15));
  EXPECT_FALSE(IsShut(first) || IsShut(second));
  EXPECT_EQ(eye->target, player);
  EXPECT_EQ(completions, 1);
}

// He has just asked where his quest leads.
TEST_F(Gates, TakeTheCameraFromWhereItWasSent) {
  MakeCamera();
  const auto gate = Put("dunes", {0, 0, 20});
  // This flight leads to z -60, away from the gate at 20, and is broken off after 0.2 seconds.
  Start(eye->PlayCutscene({0, 0, -60}, {}, 1.5f, 1.5f));
  game.Run(0.2);
  biomes->UnlockMap(2);
  ASSERT_TRUE(game.RunUntil([&] { return HeightOf(gate) < -0.2f; }, 3));
  // Once the gate has begun to move, the view must already be within 3 of it, or its sinking would
  // be missed.
  EXPECT_LT(Distance(eye->SeenPlace(), gate->Position()), 3);
}

// Weapons fight on while he looks into his bag.
TEST_F(Gates, WaitUntilTheWorldIsSeen) {
  MakeCamera();
  const auto camera = eye->Owner().Add<Camera>();
  // With the camera off, the cutscene counts as playing but holds still: after 9 seconds, longer
  // than a flight to one gate takes, the view is still with the player. Switching it on starts the
  // flight within 0.1 seconds.
  camera->SetEnabled(false);
  const auto gate = Put("dunes", {0, 0, 20});
  biomes->UnlockMap(2);
  game.Run(9);
  EXPECT_TRUE(cutscenes->IsPlayingCutscene() && IsShut(gate));
  EXPECT_EQ(eye->target, player);
  camera->SetEnabled(true);
  game.Run(0.1);
  EXPECT_NE(eye->target, player);
  EXPECT_TRUE(game.RunUntil([&] { return !IsShut(gate); }, 6));
}

// He has seconds to choose how to come back.
TEST_F(Gates, AreNotShownToTheDead) {
  MakeCamera();
  for (const double after : {0.3, 2.0}) {  // on the way, and while it sinks
    // The first round leaves the stage at 2. Without the reset, the new gates would be open from
    // the start and there would be nothing to show.
    game.Player().MapStage = 1;
    // Both lead to the same map, so one is being shown while the other waits its turn. Death has
    // to open them both.
    const auto gate = Put("dunes", {0, 0, 30}), next = Put("dunes", {0, 0, 60});
    biomes->UnlockMap(2);
    game.Run(after);
    ASSERT_TRUE(cutscenes->IsPlayingCutscene() && IsShut(gate) && IsShut(next));
    GameplayEventManager::OnPlayerDeath(PlayerInstance::Instance());
    // No frame lies between the death and these checks: the view must return at once. The gates
    // get 0.1 seconds to follow.
    EXPECT_FALSE(cutscenes->IsPlayingCutscene());
    EXPECT_EQ(eye->target, player);
    game.Run(0.1);
    EXPECT_FALSE(IsShut(gate) || IsShut(next));
  }
}

TEST_F(Gates, OpenByThemselvesWhenNobodyCanWatch) {
  const auto gate = Put("dunes", {});
  biomes->UnlockMap(2);
  game.Run(0.1);
  EXPECT_FALSE(IsShut(gate));
  EXPECT_FALSE(cutscenes->IsPlayingCutscene());
  // This gate is made after the map was unlocked, so it has to come up open, with no frame in
  // between.
  EXPECT_FALSE(IsShut(Put("dunes", {0, 0, 9}))) << "a map that is entered again";

  MakeCamera();
  const auto lost = Put("woods", {0, 0, 30});
  biomes->UnlockMap(3);
  game.Run(1);
  // The flight loses its goal here. It must still come to an end and give the view back instead of
  // waiting for a gate that is gone.
  Destroy(lost);  // with its map, in the middle of the flight
  EXPECT_TRUE(game.RunUntil([&] { return !cutscenes->IsPlayingCutscene(); }, 8));
  EXPECT_EQ(eye->target, player);
}
