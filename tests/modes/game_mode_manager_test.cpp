// The way into a game mode and back, with halls and a mode of the test's own.
#include <gmock/gmock.h>

#include "core/game_event.h"
#include "engine/base/register.h"
#include "modes/game_mode_manager.h"
#include "tests/support/made_object.h"
#include "tests/support/shelf.h"
#include "tests/support/stepped_game.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

// Sends GameModeManager into small scenes written for the test and checks in what order things
// happen. The mode, the manager's events and the callback for payment all append a word to this
// one list. Enter merely begins the way in; Told lets the game run for a second, then returns the
// words and empties the list. What a test expects is therefore what happened since the last call
// of Told.
static std::vector<std::string> told;

struct NotedMode final : Component, IGameMode {
  GameModeType ModeType() const override { return GameModeType::Survival; }
  // Throws when the context holds anything but a string, which the test of the failing mode uses
  // with a 7.
  void TakeContext(const std::any& context) override { told.push_back(std::any_cast<std::string>(context)); }
  void OnModeEnter() override {
    told.push_back("enter");
    // Asks to leave while the manager is still in the middle of entering.
    if (wantsOut) OnModeFinished();
    if (fails) throw std::runtime_error("there is no floor");
  }
  void OnModeUpdate() override { ++updates; }
  void OnPlayerDied() override {}
  void OnModeExit() override {
    told.push_back("exit");
    if (fails) throw std::runtime_error("there is still no floor");
  }
  void OnCreated() override {
    told.push_back("made");
    // The manager learns of a mode only by this call; a scene in which nobody makes it counts as
    // unplayable.
    GameModeManager::Instance()->RegisterMode(Ref<NotedMode>(this));
  }
  void OnEnabled() override { told.push_back("on"); }
  void OnDisabled() override { told.push_back("off"); }
  void OnDestroyed() override { GameModeManager::Instance()->UnregisterMode(Ref<NotedMode>(this)); }
  bool wantsOut = false, fails = false;
  int updates = 0;
  // Lets the scenes below set both flags by name.
  DESCRIBE(NotedMode, wantsOut, fails)
};
COMPONENT(NotedMode)

namespace {

struct Modes : testing::Test {
  Modes() {
    ContentFiles::SetFolders({"content", shelf.Folder()});
    shelf.Put("scenes/Hall.json", R"({"objects": [{"name": "Mode", "components": {"NotedMode": {}}}]})");
    shelf.Put("scenes/Short.json",
              R"({"objects": [{"name": "Mode", "components": {"NotedMode": {"wantsOut": true}}}]})");
    shelf.Put("scenes/Failing.json",
              R"({"objects": [{"name": "Mode", "components": {"NotedMode": {"fails": true}}}]})");
    shelf.Put("scenes/Empty.json", R"({"objects": [{"name": "Floor"}]})");
    // No component has this name, so the scene exists but can't be built as written.
    shelf.Put("scenes/Broken.json", R"({"objects": [{"name": "Mode", "components": {"Nonsense": {}}}]})");
    // Two ways to have no hall: BossRush is listed with an empty scene, Arena isn't listed at all.
    MakeObject(
        R"({"components": {"GameModeManager": {"modeSceneMapping": [{"ModeType": "Survival", "SceneName": "Hall"},
        {"ModeType": "BossRush", "SceneName": ""}]}}})");
    manager = GameModeManager::Instance();
    GameMode::OnGameModeReady.Add(
        &*manager, [](GameModeType) { told.push_back("ready"); }, 1);
    // By the time listeners hear of the exit, IsInGameMode must be false already; if not, the
    // added words spoil the comparison.
    GameMode::OnGameModeExited.Add(
        &*manager,
        [](GameModeType type) {
          told.push_back(Format("exited {0}{1}", static_cast<int>(type), GameMode::IsInGameMode() ? " too early" : ""));
        },
        1);
    // The list is shared by all tests, so leftovers of the one before are dropped here.
    told.clear();
  }
  bool Enter(const std::string& scene, std::any context = {}) {
    // The callback stands for paying: "ticket" shows whether and when the manager took something.
    return manager->EnterMode(scene, std::move(context), [] { told.push_back("ticket"); });
  }
  std::vector<std::string> Told() {
    game.Run(1);
    return std::exchange(told, {});
  }

  SteppedGame game;
  Shelf shelf;
  Ref<GameModeManager> manager;
};

}  // namespace

TEST_F(Modes, AHallIsOpenedOnceAndWaits) {
  EXPECT_TRUE(Enter("Hall", std::string("easy")));
  EXPECT_THAT(Told(), ElementsAre("made", "on", "easy", "ticket", "ready", "enter"));
  EXPECT_EQ(GameMode::Active(), GameModeType::Survival);
  manager->ActiveMode()->OnModeFinished();
  EXPECT_THAT(Told(), ElementsAre("exit", "off", "exited 1"));
  for (int visit = 0; visit < 2; ++visit) {
    EXPECT_TRUE(manager->EnterMode(GameModeType::Survival));
    // No "made", since the hall was only switched off. On a return the mode is entered before it
    // is announced as ready; the first time it is the other way round.
    EXPECT_THAT(Told(), ElementsAre("on", "enter", "ready")) << "as it was played before";
    manager->ExitCurrentMode();
    EXPECT_THAT(Told(), ElementsAre("exit", "off", "exited 1"));
  }
}

TEST_F(Modes, NothingIsTakenFromWhomeverItRefuses) {
  EXPECT_FALSE(manager->EnterMode(GameModeType::Arena)) << "without a hall";
  EXPECT_FALSE(manager->EnterMode(GameModeType::BossRush));
  ASSERT_TRUE(Enter("Hall"));
  // Enter has returned true, but no frame has run since, so the hall is still on its way.
  EXPECT_FALSE(Enter("Empty")) << "while another is being opened";
  EXPECT_THAT(Told(), ElementsAre("made", "on", "ticket", "ready", "enter"));
  EXPECT_FALSE(Enter("Empty")) << "in a mode";
  EXPECT_THAT(Told(), IsEmpty());
}

TEST_F(Modes, AHallThatCannotBePlayedInIsGivenUp) {
  for (const char* hall : {"Empty", "Broken", "Missing"}) {
    SCOPED_TRACE(hall);
    // True even for these, as the trouble only shows while opening. The empty list afterwards
    // proves that no ticket was taken.
    EXPECT_TRUE(Enter(hall));
    EXPECT_THAT(Told(), IsEmpty());
    EXPECT_FALSE(GameMode::IsInGameMode());
    EXPECT_FALSE(Scene::Find(hall));
  }
  game.TakeProblems();
  EXPECT_TRUE(Enter("Hall"));
  EXPECT_THAT(Told(), ElementsAre("made", "on", "ticket", "ready", "enter"));
}

TEST_F(Modes, OneThatEndsAtOnceIsLeftAtOnce) {
  ASSERT_TRUE(Enter("Short"));
  EXPECT_THAT(Told(), ElementsAre("made", "on", "ticket", "ready", "enter", "exit", "off", "exited 1"));
  ASSERT_TRUE(Enter("Short"));
  // Without "ready" this time: on a return that comes after "enter", and by then the mode has
  // already ended.
  EXPECT_THAT(Told(), ElementsAre("on", "ticket", "enter", "exit", "off", "exited 1"));
}

TEST_F(Modes, OneThatFailsKeepsNobody) {
  for (int visit = 0; visit < 2; ++visit) {
    ASSERT_TRUE(Enter("Failing", 7)) << "it doesn't understand that either";
    // Only the exit is required, because how far a visit gets before it fails isn't the point.
    EXPECT_THAT(Told(), testing::Contains("exited 1"));
    EXPECT_FALSE(GameMode::IsInGameMode());
  }
  game.TakeProblems();
  EXPECT_TRUE(Enter("Hall"));
}

TEST_F(Modes, WhoCanNoLongerPayIsSentBack) {
  for (int visit = 0; visit < 2; ++visit) {
    // Leaves from within the payment. The second visit finds the hall already made, so both orders
    // of entering are tried.
    ASSERT_TRUE(manager->EnterMode("Hall", {}, [&] { manager->ExitCurrentMode(); }));
    EXPECT_THAT(Told(), testing::AllOf(testing::Not(testing::Contains("enter")),
                                       testing::Not(testing::Contains("ready")), testing::Contains("exited 1")));
  }
}

TEST_F(Modes, AnAppMayEndAtAnyFrameOfTheWay) {
  ASSERT_TRUE(Enter("Hall"));
  // One frame in, the hall is neither closed nor played in. There is nothing to compare; the game
  // just has to survive being ended here.
  game.Frame();
  game.Kill();
}
