// How long the character may play by itself, and the screen and button for it. To look at them:
//   PICTURES=/tmp build/test_player --gtest_filter=AutoPlayScreen.Pictures
#include <gmock/gmock.h>

#include <cstdlib>

#include "config/language_name.h"
#include "core/game_events.h"
#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "player/auto_play/auto_play_layer.h"
#include "player/auto_play/auto_play_manager.h"
#include "save/records/player_data.h"
#include "tests/support/finger.h"
#include "tests/support/player_game.h"
#include "ui/layer_manager.h"
#include "ui/localization.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Checks how a daily allowance of automatic play, 100 seconds here, is used up, saved and renewed
// at midnight UTC, and how the screen shows it. The base fixture owns a made-up game with its own
// clock and save, the manager under test, and a string that collects what the manager announces.
// One derived fixture starts shortly before midnight, and another adds the real screens and taps
// on them. Tests set the used time with Use, which also makes the manager look at the save again.
constexpr char Config[] = R"({"CombatGlobalAttribute": {"DailyAutoPlaySeconds": 100}})";
// The number is a whole multiple of 86400, so it is a midnight in UTC; taking 60 away leaves one
// minute of the old day.
constexpr int64_t BeforeMidnight = 1'767'225'600 - 60;

struct AutoPlayBudget : testing::Test {
  // By default the clock starts exactly at midnight, which leaves a whole day before the next
  // renewal.
  explicit AutoPlayBudget(int64_t utcSeconds = 1'767'225'600) : game(Config, utcSeconds) { Begin(); }
  void Begin() {
    autoPlay = SceneObject::Make("auto play")->Add<AutoPlayManager>();
    // Announcements are joined into one string, each with a trailing space, so a single comparison
    // checks their kind, number and order.
    autoPlay->OnAutoPlayChanged.Add(
        &*autoPlay, [this](bool plays, bool bosses) { told += plays ? bosses ? "on with bosses " : "on " : "off "; });
    game.Frame();
  }
  // The save is written behind the manager's back, so without the refresh it would go on with what
  // it knew.
  void Use(int seconds) { game.Player().AutoPlayData->UsedSeconds = seconds, autoPlay->RefreshAutoPlayState(); }
  int Saved() { return game.Player().AutoPlayData->UsedSeconds; }

  PlayerGame game;
  Ref<AutoPlayManager> autoPlay;
  std::string told;
};
struct AutoPlayAtMidnight : AutoPlayBudget {
  AutoPlayAtMidnight() : AutoPlayBudget(BeforeMidnight) {}
};

}  // namespace

TEST_F(AutoPlayBudget, ASessionEndsWithTheTimeOfTheDay) {
  Use(95);
  // Throws away what was tracked so far, so that the list at the end holds this session alone.
  game.TakeTracked();
  autoPlay->StartAutoPlay(true);
  // Five seconds are left: after 4.5 the session still runs, after 5.5 it is over.
  game.Run(4.5);
  EXPECT_TRUE(autoPlay->IsAutoPlaying());
  game.Run(1);
  EXPECT_EQ(told, "on with bosses off ");
  EXPECT_EQ(Saved(), 100);
  // With nothing left the start is refused, and the stop has nothing to end; neither adds a record
  // to the two below.
  autoPlay->StartAutoPlay(false);
  autoPlay->StopAutoPlay("manual_stop");
  EXPECT_FALSE(autoPlay->IsAutoPlaying());
  EXPECT_THAT(game.TakeTracked(), ElementsAre("auto play 1 begins: monster_boss, 5 s left",
                                              "auto play 1 ends by time_up: monster_only, 5 s, 0 s left"));
}

TEST_F(AutoPlayBudget, WhatIsUsedIsSavedNowAndThenAndBeforeThePlayerLeaves) {
  autoPlay->StartAutoPlay(false);
  game.Run(25.5);
  // Saving happens in steps while playing: of 25.5 seconds 20 are on record. The pause then writes
  // the whole seconds so far, 25.
  EXPECT_EQ(Saved(), 20);
  autoPlay->OnAppPaused(true);
  EXPECT_EQ(Saved(), 25);
}

// The player unlinks his account, and the game waits for its restart.
TEST_F(AutoPlayBudget, ANewAccountHasItsWholeDay) {
  Use(50);
  autoPlay->StartAutoPlay(false);
  // The account changes in the middle of a session. The pause below would save, and must not carry
  // the old 50 seconds into the new record.
  DataManager::SetPlayerDataOverride(nullptr, true);
  game.Run(0.1);
  autoPlay->OnAppPaused(true);
  EXPECT_EQ(Saved(), 0);
}

TEST_F(AutoPlayAtMidnight, ADayBringsNewTimeAlsoToWhoSlept) {
  struct Case {
    const char* name;
    std::function<void()> night;
  };
  // The first case runs 70 seconds from one minute before midnight and ends 10 past it. The second
  // starts there and sleeps a whole day, so it too crosses just one midnight, without frames to
  // notice it.
  for (const auto& [name, night] : {Case{"it runs", [&] { game.Run(70); }}, Case{"it sleeps", [&] {
                                                                                   autoPlay->OnAppPaused(true);
                                                                                   game.Pass(86400);
                                                                                   autoPlay->OnAppPaused(false);
                                                                                 }}}) {
    SCOPED_TRACE(name);
    Use(100);
    EXPECT_EQ(autoPlay->RemainingSeconds(), 0);
    night();
    EXPECT_EQ(autoPlay->RemainingSeconds(), 100);
    autoPlay->StartAutoPlay(false);
    EXPECT_TRUE(autoPlay->IsAutoPlaying());
    // The session must end here, or the next case would use up its time while still playing.
    autoPlay->StopAutoPlay("manual_stop");
  }
}

// A sum of frames grows coarse in the evening: a hero who plays until midnight would stop before he knows of the new day.
TEST_F(AutoPlayBudget, WhoPlaysAllDayGoesOnAtMidnight) {
  constexpr double Day = 86400, Frame = 0.3;
  Use(100);
  // It takes about 288,000 frames to cross the day; the 10 seconds on top carry the clock clearly
  // past midnight.
  for (double passed = 0; passed < Day + 10; passed += Frame) game.Frame(Frame);
  EXPECT_EQ(autoPlay->RemainingSeconds(), 100);
}

// ---- the screen and its button ----

namespace {

struct AutoPlayScreen : AutoPlayBudget {
  AutoPlayScreen() {
    // A window is opened only for pictures. The other tests need no more than its shape, which is
    // set either way so that the layout has a size.
    if (std::getenv("PICTURES")) Window::Open({.width = 1080, .height = 2400, .shown = false, .samples = 1});
    Window::SetShape({.size = {1080, 2400}});
    // The button stays hidden on the first map, so the player has to be further on before the
    // tests can tap it.
    game.Player().MapStage = 2;
    Instantiate(Templates::Get("managers/screens"));
    game.Run(0.3);
  }
  ~AutoPlayScreen() override { Window::Close(); }
  static Ref<SceneObject> Hud(const char* path) {
    return LayerManager::Instance()->GetLayer(LayerType::HUD)->Owner().FindChild(path);
  }
  static Ref<SceneObject> Part(const char* path) {
    return LayerManager::Instance()->GetLayer(LayerType::AutoPlay)->Owner().FindChild(path);
  }
  static std::string Words(const char* path) { return Part(path)->Get<Text>()->GetText(); }
  // Opens the screen the way a player does and waits for it to appear before its parts are tapped.
  void Open() { Tap(Hud("Area/AutoPlay/Button")), game.Run(0.5); }
};

}  // namespace

TEST_F(AutoPlayScreen, BeginsAndEndsASession) {
  Open();
  Tap(Part("Panel/Bosses/Toggle"));
  Tap(Part("Panel/Start"));
  EXPECT_EQ(told, "on with bosses ");
  EXPECT_TRUE(Hud("Area/AutoPlay/Button/Playing")->IsActive());
  game.Run(10.9);  // it is refreshed each second
  // The allowance is 100 seconds and ten full ones have been counted, so 90 are left: a minute and
  // a half, or 0.9 of the bar.
  EXPECT_EQ(Words("Panel/Time/Value"), " 00:01:30");
  EXPECT_FLOAT_EQ(Part("Panel/Bar/Fill")->Get<Image>()->FillAmount(), 0.9f);
  Tap(Part("Panel/End"));
  EXPECT_EQ(told, "on with bosses off ");
  EXPECT_FALSE(Hud("Area/AutoPlay/Button/Playing")->IsActive());
  Tap(Part("Panel/CloseButton"));
  game.Run(0.5);
  EXPECT_FALSE(LayerManager::Instance()->IsLayerActive(LayerType::AutoPlay));
  // Hours do not turn into days: 360,000 / 3600 = 100, shown with three digits.
  EXPECT_EQ(AutoPlayLayer::FormatTime(360'000), "100:00:00");
}

TEST_F(AutoPlayScreen, TellsWhenTheTimeIsUsedUpAndWhenItComesAnew) {
  Use(98);
  Open();
  Tap(Part("Panel/Start"));
  game.Run(4);
  EXPECT_TRUE(Part("Panel/Start")->IsActive());
  // The session is over, so the start button is back, but there is no time to start with.
  EXPECT_FALSE(Part("Panel/Start")->Get<Button>()->IsInteractable());
  // The clock began at midnight and about five seconds have passed. The pattern leaves the last
  // digit open, so a few frames more or less do not matter.
  EXPECT_THAT(Words("Panel/Renewal"), testing::ContainsRegex("Renews in 23:59:5."));
}

TEST_F(AutoPlayScreen, KnowsOfADayThatBeganWhileThePhoneWasOffline) {
  Use(100);
  game.Phone().isOnline = false;
  game.Run(1);
  // The app is not paused here, so the new day has to be found without the help of a resume.
  game.Pass(86400);
  game.Phone().isOnline = true;
  game.Run(1);
  Open();
  EXPECT_EQ(Words("Panel/Time/Value"), " 00:01:40");
  EXPECT_TRUE(Part("Panel/Start")->Get<Button>()->IsInteractable());
}

TEST_F(AutoPlayScreen, IsForThoseWhoHaveSeenTheFirstMapAndAreOnline) {
  GameEvents::OnMapDataChanged(1);
  EXPECT_FALSE(Hud("Area/AutoPlay/Button")->IsActive());
  GameEvents::OnMapDataChanged(2);
  game.Phone().isOnline = false;
  // The tap still lands, but offline it brings up a message instead of the screen.
  Open();
  EXPECT_TRUE(LayerManager::Instance()->IsLayerActive(LayerType::Feedback));
  EXPECT_FALSE(LayerManager::Instance()->IsLayerActive(LayerType::AutoPlay));
}

// Not a check: pictures to look at.
TEST_F(AutoPlayScreen, Pictures) {
  // The variable both turns the test on and names the folder for the pictures.
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  struct Shape {
    const char* name;
    int width, height;
  };
  for (const auto& [shape, width, height] :
       {Shape{"phone", 1080, 1920}, {"long", 1080, 2520}, {"tablet", 1536, 2048}}) {
    Window::Close();
    Window::Open({.width = width, .height = height, .shown = false, .samples = 1});
    for (const std::string_view language :
         {LanguageName::English, LanguageName::German, LanguageName::Arabic, LanguageName::Thai}) {
      Localization::SetCurrentLanguage(language);
      // The screens were built before the loop, so the change of language has to be announced to
      // them as well.
      GameEvents::OnLanguageChanged.Invoke(std::string(language));
      const auto shoot = [&](const char* moment) {
        game.Run(0.6);
        Window::SavePicture(
            Format("{0}/auto_{1}_{2}_{3}.png", folder, shape, LanguageName::GetLanguageName(language), moment));
      };
      Use(25);
      LayerManager::Instance()->ShowAutoPlayLayer();
      shoot("left");
      autoPlay->StartAutoPlay(false);
      // Using up the time under a running session brings the screen into its exhausted state.
      Use(100);
      shoot("used");
      LayerManager::Instance()->HideLayer(LayerType::AutoPlay);
      // Time must be given back first, since a start with none left is refused. The layer is
      // hidden so that the button on the HUD can be seen while playing.
      Use(0);
      autoPlay->StartAutoPlay(false);
      shoot("button");
      autoPlay->StopAutoPlay("manual_stop");
    }
  }
}
