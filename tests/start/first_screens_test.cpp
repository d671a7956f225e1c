// The first screens of the game. To look at them, in three shapes of window and three languages:
//   PICTURES=/tmp build/test_start --gtest_filter='FirstScreens.Pictures'
#include <gmock/gmock.h>

#include <cstdlib>

#include "analytics/tracking_service.h"
#include "config/characters.h"
#include "config/language_name.h"
#include "core/game_events.h"
#include "engine/picture/camera.h"
#include "engine/picture/window.h"
#include "engine/screen/slider.h"
#include "player/character_figure.h"
#include "player/player_instance.h"
#include "save/records/player_data.h"
#include "start/selection/ui_select_character_layer.h"
#include "tests/support/finger.h"
#include "tests/support/made_object.h"
#include "tests/support/player_game.h"
#include "ui/localization.h"
#include "world/loading/ui_loading_layer.h"
#include "world/loading/ui_loading_manager.h"

namespace game {
namespace {

// The root for the screens in these tests: they need a canvas above them to be laid out.
constexpr const char* Ground = R"({"components": {
  "RectTransform": {"place": "fill"}, "Canvas": {}, "CustomCanvasScaler": {}}})";

// Holds both layers as the start of the game has them, one over the other in a single canvas. Open
// has to come before the helpers that look into a layer.
struct FirstScreens : testing::Test {
  FirstScreens() { Window::SetShape({.size = {1080, 2400}}); }
  ~FirstScreens() override { Window::Close(); }

  void Open() {
    const auto canvas = MakeObject(Ground);
    loading = Instantiate(Templates::Get<UILoadingLayer>("start/loading_screen"), canvas);
    selection = Instantiate(Templates::Get<UISelectCharacterLayer>("start/select_character"), canvas);
    // Choosing begins later, so the layer is there but switched off until Choose. The frame that
    // follows lets the loading screen start.
    selection->Owner().SetActive(false);
    game.Frame();
  }
  void Choose(std::function<void()> onCharacterSelected = {}) {
    // Switched on first, so that InitLayer works on an active layer.
    selection->Owner().SetActive(true);
    selection->InitLayer(std::move(onCharacterSelected));
  }
  Ref<SceneObject> Part(const char* path) { return loading->Owner().FindChild(path); }
  float Bar() { return Part("Progress/Bar")->Get<Slider>()->Value(); }

  Ref<Toggle> Face(int id) { return selection->Owner().FindChild(Format("Faces/Face{0}", id))->Get<Toggle>(); }
  // The face that is on, and the name that is read.
  std::string Chosen() {
    std::string chosen;
    for (int id = 0; id < 6; ++id)
      if (Face(id)->IsOn()) chosen += Format("{0} ", id);
    return chosen + selection->Owner().FindChild("CharacterName")->Get<Text>()->GetText();
  }
  // A positive way goes to the right. Both ends of the drag come within one frame, so no time
  // passes for a turn that is going on.
  void Swipe(float way) {
    Touch touch;
    touch.position = {500, 900};
    selection->OnBeginDrag(touch);
    touch.position.x += way;
    selection->OnEndDrag(touch);
  }
  // Counts the carousels in the scene, which tells whether the stage has been taken down.
  static int Stages() { return static_cast<int>(FindAll<CharacterCarouselController>().size()); }

  PlayerGame game;
  Ref<UILoadingLayer> loading;
  Ref<UISelectCharacterLayer> selection;
};

}  // namespace

// ---- waiting ----

TEST_F(FirstScreens, TheBarMovesToEachValueInAFifthOfASecond) {
  UILoadingLayer::SetProgress(0.5f);  // nobody is there to show it
  Open();
  // The bar has to move even while game time stands still.
  Time::SetScale(0);
  UILoadingLayer::SetProgress(0.1f);
  // The first value is there at once, before a frame has run.
  EXPECT_FLOAT_EQ(Bar(), 0.1f);
  UILoadingLayer::SetProgress(0.8f);
  game.Run(0.1);
  // Half of the fifth of a second: 0.1 + 0.7 / 2.
  EXPECT_NEAR(Bar(), 0.45f, 1e-4f);
  UILoadingLayer::SetProgress(0.85f);  // from where it is now
  game.Run(0.1);
  // The new move starts at 0.45 and takes its own fifth of a second, so halfway it is at 0.45 +
  // 0.4 / 2.
  EXPECT_NEAR(Bar(), 0.65f, 1e-4f);
  game.Run(0.1);
  EXPECT_NEAR(Bar(), 0.85f, 1e-4f);
  // Values outside 0 to 1 end at the nearer limit.
  UILoadingLayer::SetProgress(1.3f);
  game.Run(0.3);
  EXPECT_FLOAT_EQ(Bar(), 1);
  UILoadingLayer::SetProgress(-0.2f);
  game.Run(0.3);
  EXPECT_FLOAT_EQ(Bar(), 0);
}

TEST_F(FirstScreens, ThePictureShowsWhoIsPlayed) {
  // Before the save is loaded, the picture has to come from the preferences.
  DataManager::PlayerData = nullptr;
  Preferences::SetInt(LastSelectedCharacterKey, 2);
  Open();
  const auto picture = Part("Picture")->Get<Image>();
  const auto shows = [&](const char* sprite) { return picture->GetSprite() == Sprite::Load(sprite); };
  EXPECT_TRUE(shows("photos/valley_assassin"));
  // Once there is player data it wins over the preferences, which still say 2.
  DataManager::PlayerData = PlayerData{.SelectedCharacterId = 4};
  UILoadingLayer::RefreshLoadingImage();
  EXPECT_TRUE(shows("photos/valley_solenne"));
  // One below and one above the valid ids, 0 to 5. The preferences are made useless too, so the
  // picture of them all is what remains.
  for (const int nobody : {-1, 6}) {
    DataManager::PlayerData->SelectedCharacterId = nobody;
    Preferences::SetInt(LastSelectedCharacterKey, -1);
    UILoadingLayer::RefreshLoadingImage();
    EXPECT_TRUE(shows("photos/valley_all")) << nobody;
  }
}

TEST_F(FirstScreens, AFailureCanBeTriedAgain) {
  Open();
  int tries = 0;
  // The function hands itself on as the answer to the button, so the first two tries fail and the
  // third doesn't.
  const std::function<void()> fail = [&] {
    if (++tries < 3) UILoadingLayer::ShowError("ui_loading_failed", fail);
  };
  fail();
  EXPECT_FALSE(Part("Progress")->IsActive());
  EXPECT_EQ(Part("Trouble/Text")->Get<Text>()->GetText(), "Loading failed. Please try again.");
  const auto again = Part("Trouble/TryAgain");
  Tap(again);
  EXPECT_EQ(tries, 2);
  // The second failure is shown from inside the tap. The old message therefore has to be hidden
  // before the callback runs, or the new one would be hidden with it.
  EXPECT_TRUE(Part("Trouble")->IsActive());
  Tap(again);
  EXPECT_EQ(tries, 3);
  EXPECT_FALSE(Part("Trouble")->IsActive());
  EXPECT_TRUE(Part("Progress")->IsActive());
}

TEST_F(FirstScreens, WaitingForAServerEndsByItself) {
  const auto panels = Instantiate(Templates::Get<UILoadingManager>("start/loading_panels"), MakeObject(Ground));
  int timeOuts = 0;
  panels->OnLoadingTimedOut.Add(nullptr, [&] { ++timeOuts; });
  const auto object = panels->Owner().FindChild("ForServer");
  const auto group = object->Get<CanvasGroup>();
  const auto sign = object->FindChild("Sign");
  const auto dots = object->FindChild("Dots")->Get<Text>();
  // While it isn't needed, the panel is invisible and lets touches through to what lies below.
  EXPECT_EQ(group->Alpha(), 0);
  EXPECT_FALSE(group->BlocksTouches());

  panels->SetShow(true);
  game.Run(20);
  panels->SetShow(true);  // counted anew
  // 47.5 seconds since the first call, but 27.5 since the second. Without the new count it would
  // have timed out by now.
  game.Run(27.5);
  EXPECT_EQ(group->Alpha(), 1);
  EXPECT_TRUE(group->BlocksTouches());
  const auto turn = sign->LocalRotation();
  game.Run(0.4);
  // 88 degrees in 0.4 seconds, which is 220 in a second.
  EXPECT_NEAR(AngleBetween(turn, sign->LocalRotation()), 88, 1);
  std::string seen;
  // A dot is added every 0.4 seconds, and after three it begins with none. The phase at the first
  // look isn't fixed, so any of the four starting points will do.
  for (int i = 0; i < 4; ++i) {
    seen += Format("{0} ", dots->GetText().size());
    game.Run(0.4);
  }
  EXPECT_THAT(seen, testing::AnyOf("0 1 2 3 ", "1 2 3 0 ", "2 3 0 1 ", "3 0 1 2 "));
  EXPECT_EQ(timeOuts, 0);
  // Brings the time since the second call from 29.5 to 30.1 seconds, just past the limit of 30.
  game.Run(0.6);
  EXPECT_EQ(timeOuts, 1);
  EXPECT_EQ(group->Alpha(), 0);
  EXPECT_EQ(dots->GetText(), "");
  game.Run(60);
  // A time-out is told once, and not again while the panel stays hidden.
  EXPECT_EQ(timeOuts, 1);
  // Lives to the end of the test, like a request whose answer doesn't come. After the time-out it
  // must neither keep the panel up nor stand in the way of the next request.
  const WaitingOverlay unanswered;
  game.Run(31);
  std::optional<WaitingOverlay> answered(std::in_place);
  EXPECT_EQ(group->Alpha(), 1);
  answered.reset();
  // The older overlay still exists here, but it has timed out and no longer counts.
  EXPECT_EQ(group->Alpha(), 0);

  panels->SetShowLoadingAds(true);  // an advertisement may take its time
  game.Run(60);
  EXPECT_EQ(panels->Owner().FindChild("ForAdvertisement")->Get<CanvasGroup>()->Alpha(), 1);
}

TEST_F(FirstScreens, DotsComeAndGo) {
  const auto label =
      MakeObject(R"({"components": {"Text": {"text": "?"}, "DotUpdate": {"loadingDot": "."}}})", MakeObject(Ground));
  std::string seen;
  // Moves the looks away from the whole seconds at which the text changes.
  game.Run(0.1);
  // The text of the label stays for the first second, then come none, one, two and three dots, and
  // none again.
  for (int second = 0; second <= 5; ++second, game.Run(1)) seen += label->Get<Text>()->GetText() + "|";
  EXPECT_EQ(seen, "?||.|..|...||");
}

// ---- choosing ----

TEST_F(FirstScreens, TheAdvertisementDecidesWhoComesFirst) {
  // The name may stand anywhere in the ad group, in capitals or not. What is tracked is 1 when the
  // group picks a character, 0 when it names something that picks none, and -1 for "unknown_dev".
  const struct {
    const char *adGroup, *chosen, *told;
  } cases[] = {
      {"unknown_dev", "0 Samurai", "-1"},      {"", "0 Samurai", "-1"},     {"Summer_BARBARIAN_2", "1 Barbarian", "1"},
      {"assassin or skull", "0 Samurai", "0"}, {"Wrenna", "5 Ranger", "1"}, {"a dragon", "0 Samurai", "0"}};
  for (const auto& row : cases) {
    // A fresh run for each row, as the one before has already chosen and tracked.
    game.Restart();
    TrackingService::AttributionAdGroup() = row.adGroup;
    Open();
    Choose();
    EXPECT_EQ(Chosen(), row.chosen) << row.adGroup;
    EXPECT_THAT(game.TakeTracked(),
                testing::ElementsAre(Format("shown for unknown_dev, {0}: {1}", row.adGroup, row.told)));
  }
}

TEST_F(FirstScreens, TurnsTheShorterWayPastTheOthers) {
  Open();
  Choose();
  const auto carousel = FindFirst<CharacterCarouselController>();
  const auto characters = carousel->Owner().FindChild("Showroom/Characters");
  // Names the figures on the stage. Places such as Center have no children and are passed over.
  const auto seen = [&] {
    std::string names;
    for (SceneObject* child : characters->Children())
      if (child->IsActive() && !child->Children().empty()) names += child->Name() + " ";
    return names;
  };
  EXPECT_EQ(seen(), "Samurai SamuraiAura ");
  game.Run(0.2);
  EXPECT_GT(Face(0)->Get<RectTransform>()->Width(), Face(2)->Get<RectTransform>()->Width());
  // From 0 to 3 the figures turn through 1 and 2. The choice and its name change at once, and the
  // stage follows.
  Face(3)->SetIsOn(true);
  EXPECT_EQ(Chosen(), "3 Wanderer");
  // No other face can be chosen until the turn has ended.
  EXPECT_FALSE(Face(1)->IsInteractable());
  EXPECT_EQ(seen(), "Samurai Barbarian BarbarianAura ");
  game.Run(0.14);  // the second step comes before the first has ended
  EXPECT_EQ(seen(), "Barbarian Assassin AssassinAura ");
  selection->SelectNextCharacter();  // by its arrow: who passes by can't be chosen
  EXPECT_EQ(Chosen(), "3 Wanderer");
  game.Run(0.14);
  // The last of three steps. Scarf is the figure of the character that is called Wanderer on the
  // screen.
  EXPECT_EQ(seen(), "Assassin Scarf ScarfAura ");
  EXPECT_TRUE(carousel->IsAnimating());
  // A swipe during a turn is dropped, not kept for later.
  Swipe(-300);
  EXPECT_EQ(Chosen(), "3 Wanderer");
  game.Run(0.24);
  EXPECT_FALSE(carousel->IsAnimating());
  EXPECT_TRUE(Face(1)->IsInteractable());
  EXPECT_EQ(seen(), "Scarf ScarfAura ");
  // Compared exactly: the figure has to end on its place, not just near it.
  EXPECT_EQ(characters->FindChild("Scarf")->LocalPosition(), characters->FindChild("Center")->LocalPosition());
  EXPECT_GT(Face(3)->Get<RectTransform>()->Width(), Face(2)->Get<RectTransform>()->Width());

  Face(0)->SetIsOn(true);
  game.Run(1);
  // From 0 to 5 it is five steps forward or one back over the end. Only two figures are seen, so
  // it went back.
  Face(5)->SetIsOn(true);  // one step back
  game.Run(0.2);
  EXPECT_EQ(seen(), "Samurai Wrenna WrennaAura ");
  game.Run(0.12);
  EXPECT_FALSE(carousel->IsAnimating());
}

TEST_F(FirstScreens, ShowEachCharacterBesideItsFace) {
  Open();
  Choose();
  const auto figures = FindFirst<CharacterCarouselController>()->Owner().FindChild("Showroom/Characters");
  // Checked before the loop, which needs a face for every id.
  ASSERT_EQ(selection->Owner().FindChild("Faces")->Children().size(), static_cast<size_t>(CountCharacters()));
  for (int id = 0; id < CountCharacters(); ++id) {
    Face(id)->SetIsOn(true);
    // More than the longest turn takes, so that the faces can be used again for the next id.
    game.Run(2);
    const std::string& name = CharacterOf(id).Name;
    ASSERT_TRUE(figures->FindChild(name)) << name;
    EXPECT_TRUE(figures->FindChild(name)->IsActive()) << name;
    EXPECT_EQ(Face(id)->Owner().FindChild("Room/Picture")->Get<Image>()->GetSprite(), CharacterOf(id).Face.Load());
  }
}

TEST_F(FirstScreens, SwipesTurnOnceAtATime) {
  Open();
  Choose();
  // Exactly 50 is still a tap, and 51 is a swipe. To the right it goes to the character before, so
  // from 0 round to 5.
  Swipe(50);
  EXPECT_EQ(Chosen(), "0 Samurai");
  Swipe(51);
  EXPECT_EQ(Chosen(), "5 Ranger");
  // Comes while the stage still turns, and so changes nothing.
  Swipe(-51);
  EXPECT_EQ(Chosen(), "5 Ranger");
  // One step takes up to 0.32 seconds.
  game.Run(0.34);
  Swipe(-51);
  EXPECT_EQ(Chosen(), "0 Samurai");
}

TEST_F(FirstScreens, TheChoiceIsKept) {
  Open();
  std::string told;
  GameEvents::OnSelectedCharacterChanged.Add(
      nullptr, [&] { told += "changed "; }, 1);
  // Counts the stages when the callback runs: the stage has to be gone by then, and the event
  // comes after the callback.
  Choose([&] { told += Format("{0} stages, ", Stages()); });
  const auto start = selection->Owner().FindChild("Start");
  Face(2)->SetIsOn(true);
  // Without player data there is nothing to keep the choice in, so the button must do nothing yet.
  const Saved<PlayerData> player = std::exchange(DataManager::PlayerData, nullptr);
  Tap(start);
  EXPECT_EQ(told, "");
  DataManager::PlayerData = player;
  // Drops what opening the screen tracked, so that only the choice is left to compare.
  game.TakeTracked();
  Tap(start);
  EXPECT_EQ(told, "0 stages, changed ");
  EXPECT_FALSE(selection->Owner().IsActive());
  EXPECT_THAT(game.TakeTracked(), testing::ElementsAre("character 2 Assassin"));
  EXPECT_EQ(Preferences::GetInt(LastSelectedCharacterKey), 2);
  EXPECT_EQ(Part("Picture")->Get<Image>()->GetSprite(), Sprite::Load("photos/valley_assassin"));
  // The loading screen is still there to cover what comes next, with the new character's picture.
  EXPECT_EQ(loading->Get<CanvasGroup>()->Alpha(), 1);
  // Gives the save time to be written. The game is then killed, so the choice has to be on the
  // disk already.
  game.Run(0.5);
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().SelectedCharacterId, 2);
}

TEST_F(FirstScreens, WhoIsLookedAtOnlyStandsThere) {
  Window::Open({.width = 135, .height = 300, .shown = false, .samples = 1});  // so that the faces are painted
  Open();
  Choose();
  game.Run(0.1);
  EXPECT_EQ(FindAll<CharacterFigure>().size(), 1u);
  EXPECT_EQ(FindAll<PlayerInstance>().size(), 0u);
  // The one canvas is Ground, which holds both layers.
  EXPECT_EQ(FindAll<Canvas>().size(), 1u);  // no bar over the head
}

// The start must not wait for a choice that nobody can make.
TEST_F(FirstScreens, WithoutAStageTheGameGoesOn) {
  // The layer has none of its parts, so no stage can be built. The callback runs inside InitLayer,
  // and one problem is reported.
  const auto broken = MakeObject(R"({"components": {"UISelectCharacterLayer": {}}})", MakeObject(Ground));
  bool goesOn = false;
  broken->Get<UISelectCharacterLayer>()->InitLayer([&] { goesOn = true; });
  EXPECT_TRUE(goesOn);
  EXPECT_EQ(game.TakeProblems().size(), 1u);
}

// Not a check: pictures to look at.
TEST_F(FirstScreens, Pictures) {
  const char* const folder = std::getenv("PICTURES");
  // ONLY may hold several names: with "phone,long" the tablet is passed over.
  const char* const only = std::getenv("ONLY");
  if (!folder) GTEST_SKIP();
  struct Shape {
    const char* name;
    Vector2Int size;
    std::string_view language;
    int character;
  };
  for (const Shape& shape :
       {Shape{"phone", {720, 1280}, LanguageName::English, 0}, Shape{"long", {720, 1680}, LanguageName::Arabic, 5},
        Shape{"tablet", {960, 1280}, LanguageName::Thai, 3}}) {
    if (only && std::string_view(only).find(shape.name) == std::string_view::npos) continue;
    Window::Open({.width = shape.size.x, .height = shape.size.y, .shown = false});
    game.Restart();
    // Set after the restart and before the screens are made, so that their texts are made in this
    // language.
    Localization::SetCurrentLanguage(shape.language);
    const auto shoot = [&](const char* name) {
      // The two seconds let movements come to rest, without the cost of painting them.
      Loop::SetDrawing(false);
      game.Run(2);
      Loop::SetDrawing(true);
      game.Run(0.2);  // faces come one after the other
      Window::SavePicture(Format("{0}/first-{1}-{2}.png", folder, shape.name, name));
    };
    Open();
    UILoadingLayer::SetProgress(0.62f);
    shoot("loading");
    game.Player().SelectedCharacterId = shape.character;
    UILoadingLayer::RefreshLoadingImage();
    shoot("hero");
    UILoadingLayer::ShowError("ui_loading_failed", {});
    shoot("trouble");
    Choose();
    shoot("selection");
    // The next shape opens a window of its own.
    Window::Close();
  }
}

}  // namespace game
