// A walk through the scene Stroll, as a player would take it: over the bridge, into the thorns, to the bonfire.
//   PICTURES=/tmp build/test_app --gtest_filter=Stroll.*      leaves pictures of the way there
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/picture/window.h"
#include "engine/space/character_mover.h"
#include "engine/space/navigation.h"
#include "player/camera/gameplay_camera.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "tests/engine/space/space_fixture.h"
#include "tests/support/stepped_engine.h"

using namespace game;

namespace {

// Plays the scene Stroll with pressed keys and steps the engine by hand, so that no time passes
// outside a call. The constructor loads the scene and waits for its hero; Hold then keeps keys
// down until a condition is met, and watches the height of his hips meanwhile. Drawing stays off
// but for the frames that Keep saves. Folders, drawing and window are shared by the whole program,
// so the destructor puts them back for the next test.
class Stroll : public testing::Test {
 protected:
  Stroll() {
    ContentFiles::SetFolders({"content", "tests/content"});
    if (Folder) Window::Open({.width = 720, .height = 1600, .shown = false});
    Loop::SetDrawing(false);
    Start(Load());
    EXPECT_TRUE(engine.RunUntil([] { return static_cast<bool>(PlayerInstance::Instance()); }));
    player = PlayerInstance::Instance();
    engine.Run(0.5);
  }
  ~Stroll() override {
    ContentFiles::SetFolders({"content"});
    Loop::SetDrawing(true);
    Window::Close();
  }
  static Task<> Load() {
    const auto load = Scenes::Load("Stroll");
    co_await load->Done();
  }

  void Keep(const char* name) {
    if (!Folder) return;
    Loop::SetDrawing(true);
    engine.Frame();
    Loop::SetDrawing(false);
    Window::SavePicture(Format("{0}/stroll_{1}.png", Folder, name));
  }
  // Until it holds, or the time is over.
  template <class Condition>
  bool Hold(std::initializer_list<const char*> keys, Condition condition, double seconds = 8) {
    for (const char* key : keys) Window::KeyChanged()({.key = key, .pressed = true});
    // Watch sits inside the condition, so jolts are measured while keys are held and not during a
    // plain engine.Run, where he may fall asleep or die.
    const bool holds = engine.RunUntil([&] { return Watch(), condition(); }, seconds);
    for (const char* key : keys) Window::KeyChanged()({.key = key, .pressed = false});
    return holds;
  }
  // Whatever happens on the way, nothing jumps.
  void Watch() {
    const float height = player->Owner().FindChild("Hips")->Position().y;
    greatestJolt = std::max(greatestJolt, std::abs(height - std::exchange(lastHeight, height)));
  }

  inline static const char* const Folder = std::getenv("PICTURES");
  engine::SteppedEngine engine;
  Ref<PlayerInstance> player;
  // The first measurement is taken against this 0.5, so hips that start more than 0.12 away from
  // it fail the test without any jump.
  float lastHeight = 0.5f, greatestJolt = 0;
};

}  // namespace

TEST_F(Stroll, OverTheBridgeThroughTheThornsAndBackToLife) {
  const auto at = [&] { return player->Position(); };
  Keep("start");
  EXPECT_TRUE(Hold({"A"}, [&] { return at().x < -8; }));
  EXPECT_TRUE(Hold({"W"}, [&] { return at().z > 4; }));
  EXPECT_NEAR(at().y, 1.63f, 0.05f);
  Keep("bridge");
  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(Hold({"D"}, [&] { return at().x > -0.6f; }));  // down the stairs
    EXPECT_NEAR(at().y, 0, 0.05f);
    // The way back up is taken after the first descent alone; after the second he stays below,
    // where the thorns are reached from.
    EXPECT_TRUE(i > 0 || Hold({"A"}, [&] { return at().x < -7; }));
  }
  // Snapping up or down a whole step would show as about 0.2 in one frame.
  EXPECT_LT(greatestJolt, 0.12f);  // a step is 0.2 high

  EXPECT_TRUE(Hold({"D", "W"}, [&] { return at().z > 6.5f; }));
  EXPECT_TRUE(Hold(
      {"D"}, [&] { return player->Health->GetCurrentHealth() < 300; }, 2));
  Keep("thorns");
  engine.Run(0.5);
  EXPECT_TRUE(Hold({"S", "D"}, [&] { return at().x > 2; }));
  EXPECT_TRUE(Hold({"S"}, [&] { return at().z < 2.5f; }));
  Keep("bonfire");
  const float hurt = player->Health->GetCurrentHealth();
  engine.Run(3.2);
  // 32 in 3.2 seconds are 10 health a second.
  EXPECT_NEAR(player->Health->GetCurrentHealth() - hurt, 32, 3);  // twice as fast as elsewhere
  engine.Run(9);
  EXPECT_TRUE(player->IsInactive());
  engine.Run(1.5);
  Keep("asleep");
  player->Health->Suffer(1000);
  engine.Run(1.2);
  Keep("dead");
  engine.Run(1);
  Keep("revived");
  EXPECT_TRUE(player->IsActive());
  EXPECT_NEAR(at().z, -3, 0.1f);
}

// As auto play does, which follows the ways of the ground.
TEST_F(Stroll, AHeroStepsOverWhateverAWayLeadsOver) {
  const Vector3 start = player->Position(), ahead = start + Vector3{0, 0, 4};
  const auto log = MakeBox("log", start + Vector3{0, 0, 2}, {5, 0, 0.6f}, "Scenery");
  NavPath way;
  const auto leadsOverIt = [&](float top) {
    log->SetSize({5, 2 * top, 0.6f});
    Navigation::BuildNow();
    // Straight on it is 4, around the end of the log, 2.5 to the side, about 6.4. A way shorter
    // than 4.2 must therefore lead over it.
    return Navigation::FindPath(start, ahead, way) && way.Length() < 4.2f;
  };
  float top = 0.2f;
  for (; leadsOverIt(top); top += 0.05f) {
    player->MovementController->TeleportTo(start);
    EXPECT_TRUE(Hold(
        {"W"}, [&] { return player->Position().z > ahead.z; }, 2))
        << top;
  }
  // Without this a ground that leads around even the lowest log would pass, since the loop would
  // not run once.
  EXPECT_GT(top, 0.35f);
}
