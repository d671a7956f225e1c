// The stack of screens, with the game's own templates. To look at it in three languages:
//   PICTURES=/tmp build/test_ui --gtest_filter=Stack.Pictures
#include "ui/layer_manager.h"

#include <gmock/gmock.h>

#include <cstdlib>

#include "config/language_name.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/content/files.h"
#include "engine/screen/input_field.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "save/records/player_data.h"
#include "screens/popups/confirmation_layer.h"
#include "tests/support/shelf.h"
#include "tests/support/test_config.h"
#include "tests/ui/stack_fixture.h"
#include "ui/feedback_layer.h"
#include "ui/localization.h"
#include "ui/screen_fitting.h"
#include "ui/text_utility.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Drives the stack of screens as the game does and checks what can be noticed from outside: which
// screens are active, their order, texts, dimming, touches and the back key. Open brings up the
// HUD and the top bar, so player data, window shape or extra content folders are set before it
// where the first screens depend on them. EchoLayer plays the Loading screen when tests/ui/content
// is among the folders, and throws on demand. Problems that a test provokes have to be taken from
// the game, or they fail it at the end.
int OrderOf(LayerType type) { return LayerManager::Instance()->GetLayer(type)->Get<Canvas>()->SortingOrder(); }

// The language is set before the event goes out, so a listener that looks it up finds the new one.
void Speak(std::string_view language) {
  Localization::SetCurrentLanguage(language);
  GameEvents::OnLanguageChanged.Invoke(std::string(language));
}

// A screen of the tests' own: it counts what it hears, and may fail to show.
class EchoLayer : public LayerBase {
 public:
  void ShowLayer() override {
    LayerBase::ShowLayer();
    // Thrown after the base class has shown the screen, so the manager has to undo a showing that
    // is already done.
    if (fails) throw std::runtime_error("no echo");
  }
  void HideLayer() override {
    LayerBase::HideLayer();
    // The base class has already hidden the screen here; what is tested is whether the stack lets
    // go of it in spite of the error.
    if (fails) throw std::runtime_error("no silence");
  }
  void RegisterEvents() override {
    // Hear takes no arguments, although two of its three events carry some: a listener may leave
    // them out.
    Listen(GameEvents::OnGemChange, &EchoLayer::Hear);
    Listen(GameEvents::OnRelicUpgraded, &EchoLayer::Hear);
    Listen(GameEvents::OnLanguageChanged, &EchoLayer::Hear);
    Listen(GameEvents::OnRelicAdded, &EchoLayer::HearRelic);
    EverySecond(&EchoLayer::Count);
  }
  void Hear() { ++heard; }
  void HearRelic(int id) { relic = id; }
  void Count() { ++seconds; }
  Task<> Burn() {
    // A yes would set heard to 1, which the test could tell from the 3 events counted before.
    if (const bool burns = co_await Ask("Burn it?")) heard = burns;
  }
  int heard = 0, relic = 0, seconds = 0;
  bool fails = false;
};

// Writes all it hears into one string, so that the order across different events can be compared.
// The text is added before the throw, so a failing listener still leaves its mark.
struct Listener : Object {
  void OnShown(LayerType type) { told += Format("+{0}", NameOf(type)); }
  void OnHiding(LayerType type) { told += Format("~{0}", NameOf(type)); }
  void OnHidden(LayerType type) {
    told += Format("-{0}", NameOf(type));
    throw std::runtime_error("a listener");
  }
  void OnCamera(bool active) {  // whether the world can be seen
    told += active ? "w" : ".";
    throw std::runtime_error("a camera");
  }
  std::string told;
};

}  // namespace
// Templates name their components as text, so the class has to be registered under its name before
// one can use it.
COMPONENT(EchoLayer)

TEST_F(Stack, BeginsWithTheHudAndKeepsTheTopBarAboveTheScreensThatWantIt) {
  Open();
  EXPECT_THAT(Layers().GetActiveLayers(), ElementsAre(LayerType::HUD, LayerType::Topbar));
  // Neither the HUD nor the top bar itself counts as a screen that wants the bar.
  EXPECT_EQ(Layers().GetLastLayerForTopbar(), nullptr);
  Layers().ShowEssenceHuntLayer();
  EXPECT_THAT(Layers().GetActiveLayers(), ElementsAre(LayerType::HUD, LayerType::EssenceHuntLayer, LayerType::Topbar));
  // Sorting orders follow the place in the stack in steps of ten: first 10, second 20, third 30.
  EXPECT_EQ(OrderOf(LayerType::HUD), 10);
  EXPECT_EQ(OrderOf(LayerType::EssenceHuntLayer), 20);
  EXPECT_EQ(OrderOf(LayerType::Topbar), 30);
  Layers().ShowConfirmationLayer({.Content = "?"});
  // The question lies on top but doesn't want the bar, so the search goes on to the screen below
  // it.
  EXPECT_EQ(Layers().GetLastLayerForTopbar()->LayerType, LayerType::EssenceHuntLayer);
  EXPECT_EQ(Layers().GetLastLayer()->LayerType, LayerType::Confirmation);
  Layers().ShowLayer(LayerType::EssenceHuntLayer);
  // Showing an active screen again lifts it to the top and the others close the gap: HUD 10, top
  // bar 20, question 30, essence hunt 40.
  EXPECT_EQ(OrderOf(LayerType::Topbar), 20);
  EXPECT_EQ(OrderOf(LayerType::EssenceHuntLayer), 40);
  Layers().ShowLayer(LayerType::Tutorial);
  EXPECT_EQ(Layers().GetLastLayerForTopbar()->LayerType, LayerType::EssenceHuntLayer)
      << "it explains what lies below it";
  Layers().HideAllLayer();
  EXPECT_TRUE(Layers().GetActiveLayers().empty());
  // The stack is empty by now; hiding the last screen has to do nothing.
  Layers().HideLastLayer();
  EXPECT_EQ(Layers().GetLastLayer(), nullptr);
}

TEST_F(Stack, TheTopBarCountsTheGems) {
  DataManager::PlayerData = PlayerData{.Gem = 999};
  Open();
  const Ref<LayerBase> bar = Layers().GetLayer(LayerType::Topbar);
  EXPECT_EQ(TextAt(bar, "Area/Row/Gems/Label"), "999");
  DataManager::PlayerData->Gem = 1234;
  // The label follows the event, not the number itself, so whoever changes the gems has to send
  // it. 999 is written out, while 1234 is shortened to two decimals.
  GameEvents::OnGemChange();
  EXPECT_EQ(TextAt(bar, "Area/Row/Gems/Label"), "1.23k");
}

TEST_F(Stack, HiddenScreensAreParkedAndUsedAgain) {
  Open();
  Layers().HideLayer(LayerType::Shop);  // never made: nothing to hide
  Layers().ShowShopLayer();
  const Ref<LayerBase> shop = Layers().GetLayer(LayerType::Shop);
  EXPECT_TRUE(shop->Get<CanvasGroup>()->BlocksTouches());
  game.Frame();
  Click(shop, "Panel/CloseButton");
  EXPECT_FALSE(Layers().IsLayerActive(LayerType::Shop));
  // A hidden screen stays an active object, but is transparent, deaf to touches and moved far
  // away. That is why showing it again gives back the same object.
  EXPECT_EQ(shop->Get<CanvasGroup>()->Alpha(), 0);
  EXPECT_FALSE(shop->Get<CanvasGroup>()->BlocksTouches());
  EXPECT_EQ(shop->Get<RectTransform>()->AnchoredPosition(), (Vector2{10000, 10000}));
  EXPECT_TRUE(shop->Owner().IsActive());
  EXPECT_EQ(Layers().ShowLayer(LayerType::Shop), shop);
  EXPECT_EQ(shop->Get<RectTransform>()->AnchoredPosition(), Vector2());
  // A number outside the enum gives null and one logged problem instead of an exception.
  EXPECT_EQ(Layers().ShowLayer(static_cast<LayerType>(66)), nullptr);
  EXPECT_THAT(game.TakeProblems(), testing::ElementsAre(testing::HasSubstr("there is no screen 66")));
  // With true the screen is made and returned but stays parked, so it is not active.
  const Ref<LayerBase> forge = Layers().ShowLayer(LayerType::Forge, true);
  EXPECT_FALSE(Layers().IsLayerActive(LayerType::Forge));
  EXPECT_EQ(forge->Get<CanvasGroup>()->Alpha(), 0);
}

TEST_F(Stack, TellsOfEachScreenInOrderAndWhetherTheWorldIsSeen) {
  Open();
  Listener listener;
  GameEvents::OnShowLayer.Add(&listener, &Listener::OnShown);
  GameEvents::OnPreHideLayer.Add(&listener, &Listener::OnHiding);
  GameEvents::OnHideLayer.Add(&listener, &Listener::OnHidden);
  GameEvents::ActiveGameplayCamera.Add(&listener, &Listener::OnCamera);
  Layers().ShowLayer(LayerType::Inventory);
  Layers().ShowLayer(LayerType::Setting);
  Layers().HideLayer(LayerType::Inventory);
  // Each showing tells the camera first and then the screen. Hiding goes: about to hide, camera,
  // hidden. The world is seen again although the settings are still open, so that popup doesn't
  // cover it.
  EXPECT_EQ(listener.told, ".+Inventory.+Setting~Inventoryw-Inventory");
  // Three camera calls and one hidden call throw, which makes four.
  EXPECT_EQ(game.TakeProblems().size(), 4u);  // failing listeners change nothing for the screens
}

TEST_F(Stack, AScreenListensCountsAndAsksOnlyWhileItIsShown) {
  ContentFiles::SetFolders({"content", "tests/ui/content"});
  Open();
  const Ref<EchoLayer> echo = Layers().ShowLayer(LayerType::Loading).As<EchoLayer>();
  Layers().ShowLayer(LayerType::Loading);  // again: everything still comes once
  const auto tellAll = [] {
    GameEvents::OnGemChange();
    GameEvents::OnRelicUpgraded(7, 2);
    GameEvents::OnLanguageChanged.Invoke("Thai");
    GameEvents::OnRelicAdded(7);
  };
  tellAll();
  // Gems, relic upgrade and language make three; the added relic goes to HearRelic. Had the second
  // showing registered again, this would be six.
  EXPECT_EQ(echo->heard, 3);
  EXPECT_EQ(echo->relic, 7);
  game.Run(2.5);
  // Counted at 0, 1 and 2 seconds; the next would come at 3.
  EXPECT_EQ(echo->seconds, 3);  // the first at once

  Start(echo->Burn());
  EXPECT_TRUE(Layers().IsLayerActive(LayerType::Confirmation));
  // Hiding the screen that asked takes its question away too, and no answer reaches Burn.
  Layers().HideLayer(LayerType::Loading);
  EXPECT_FALSE(Layers().IsLayerActive(LayerType::Confirmation));
  tellAll();
  game.Run(2);
  EXPECT_EQ(echo->heard, 3);
  EXPECT_EQ(echo->seconds, 3);

  echo->fails = true;
  // A screen that throws while it is shown is taken back completely: null for the caller, off the
  // stack, no touches, no events.
  EXPECT_EQ(Layers().ShowLayer(LayerType::Loading), nullptr);
  EXPECT_FALSE(Layers().IsLayerActive(LayerType::Loading));
  EXPECT_FALSE(echo->Get<CanvasGroup>()->BlocksTouches());
  tellAll();
  EXPECT_EQ(echo->heard, 3);
  EXPECT_EQ(game.TakeProblems().size(), 1u);
  ContentFiles::SetFolders({"content"});
}

TEST_F(Stack, MessagesAndQuestions) {
  Open();
  Layers().ShowFeedbackLayer("Saved.");
  const Ref<LayerBase> message = Layers().GetLayer(LayerType::Feedback);
  EXPECT_EQ(TextAt(message, "Panel/Content"), "Saved.");
  EXPECT_FALSE(message->Owner().FindChild("Panel/Title")->IsActive());
  Layers().ShowFeedbackLayer(PopupFeedbackData{.Title = "Hm", .Content = "Again."});
  EXPECT_TRUE(message->Owner().FindChild("Panel/Title")->IsActive());

  std::string answers;
  // The word is captured by value because the parameter is gone when the button is clicked; the
  // answers are captured by reference so that all clicks write into one string.
  const auto note = [&](const char* word) { return [&answers, word] { answers += word; }; };
  const auto ask = [&](ConfirmationLayerMode mode) {
    Layers().ShowConfirmationLayer({.Content = "ui_exit", .OnYes = note("yes "), .OnNo = note("no "), .Mode = mode});
    return Layers().GetLayer(LayerType::Confirmation);
  };
  Click(ask(ConfirmationLayerMode::Default), "Panel/Buttons/Yes");
  Click(ask(ConfirmationLayerMode::Default), "Panel/CloseButton");
  // With only OK to choose, the No button is hidden and closing counts as yes, hence the second
  // yes in the answers.
  const Ref<LayerBase> question = ask(ConfirmationLayerMode::OK);
  EXPECT_EQ(TextAt(question, "Panel/Content"), "Leave now?");
  EXPECT_FALSE(question->Owner().FindChild("Panel/Buttons/No")->IsActive());
  Click(question, "Panel/CloseButton");
  EXPECT_EQ(answers, "yes no yes ");
  EXPECT_FALSE(Layers().IsLayerActive(LayerType::Confirmation));

  // The question has to close before its callback runs. The other way round, closing would hide
  // the new question, which uses the same screen.
  Layers().ShowConfirmationLayer({.Content = "?", .OnYes = [&] { ask(ConfirmationLayerMode::Default); }});
  Click(question, "Panel/Buttons/Yes");  // the answer asks the next question
  EXPECT_TRUE(Layers().IsLayerActive(LayerType::Confirmation));
}

TEST_F(Stack, OnlyTheUppermostPopupDarkensTheGame) {
  Open();
  const auto dims = [&](LayerType type) {
    return Layers().GetLayer(type)->Owner().FindChild("Dim")->Get<CanvasGroup>()->Alpha();
  };
  Layers().ShowSettingLayer();
  game.Run(0.6);
  EXPECT_EQ(dims(LayerType::Setting), 1);
  Layers().ShowConfirmationLayer({.Content = "?"});
  // The lower popup stays dark until the upper one has faded in, so the game doesn't flash up
  // between them.
  EXPECT_EQ(dims(LayerType::Setting), 1);  // until the other one does
  game.Run(0.6);
  EXPECT_EQ(dims(LayerType::Setting), 0);
  EXPECT_EQ(dims(LayerType::Confirmation), 1);
  Layers().HideLayer(LayerType::Confirmation);
  // No frame has passed since the question was hidden: the dimming comes back at once.
  EXPECT_EQ(dims(LayerType::Setting), 1);
}

TEST_F(Stack, WithoutASeasonItSaysWhenTheNextOneBegins) {
  Open();
  const auto message = [] {
    const std::string text = TextAt(Layers().GetLayer(LayerType::Confirmation), "Panel/Content");
    // Hidden after reading, so the next check can't find an old message.
    Layers().HideLayer(LayerType::Confirmation);
    return text;
  };
  MakeConfig(R"({
    "BattlePassConfigSO": {"FirstSeasonStartEpoch": 100000, "SeasonGroups": [{"SeasonDuration": 50000, "GapToNextSeason": 10}]},
    "BossRaidSystemConfig": {"SeasonConfig": {"FirstSeasonStartEpoch": 100000, "Seasons": [{"Duration": 50000}]}}})");
  Layers().ShowBattlePassLayer();
  EXPECT_EQ(message(), "No internet connection.");  // it may be running
  // 93784 seconds are 86400 + 7200 + 180 + 4: one day, two hours, three minutes and four seconds
  // before the start at 100000.
  DataManager::ApplyServerTimeSnapshot(100000 - 93784);
  Layers().ShowBattlePassLayer();
  EXPECT_EQ(message(), "Next season in 1d:02h:03m:04s");
  Layers().ShowBossRaidLayer();
  EXPECT_EQ(message(), "Next season in 1d:02h:03m:04s");
  // The first second of a season already belongs to it, so both screens open instead of the
  // message.
  DataManager::ApplyServerTimeSnapshot(100000);
  Layers().ShowBattlePassLayer();
  Layers().ShowBossRaidLayer();
  EXPECT_TRUE(Layers().IsLayerActive(LayerType::BattlePass));
  EXPECT_TRUE(Layers().IsLayerActive(LayerType::BossRaidLayer));
}

TEST_F(Stack, TellsItsOpenerOnceThatItClosedAndAFailingScreenLeavesTheStack) {
  ContentFiles::SetFolders({"content", "tests/ui/content"});
  Open();
  int closed = 0;
  Layers().ShowArenaShopLayer([&] { ++closed; });
  Layers().HideLayer(LayerType::ArenaShopLayer);
  // Opened without a callback: the one from the first opening must not be called again, so the
  // count stays at 1.
  Layers().ShowArenaShopLayer({});
  Layers().HideLayer(LayerType::ArenaShopLayer);
  EXPECT_EQ(closed, 1);
  // The callback shows the screen while it is being hidden. It stays open only if hiding is
  // finished before the callback is called.
  Layers().ShowArenaShopLayer([] { Layers().ShowArenaShopLayer({}); });
  Layers().HideLayer(LayerType::ArenaShopLayer);
  EXPECT_TRUE(Layers().IsLayerActive(LayerType::ArenaShopLayer)) << "its opener wants it again";

  Layers().ShowLayer(LayerType::Loading).As<EchoLayer>()->fails = true;
  Layers().HideLayer(LayerType::Loading);
  EXPECT_FALSE(Layers().IsLayerActive(LayerType::Loading));
  EXPECT_EQ(game.TakeProblems().size(), 1u);
  ContentFiles::SetFolders({"content"});
}

TEST_F(Stack, AScreenThatCannotBeMadeIsToldOf) {
  Open();
  // The shelf replaces all of the game's content, so it comes after Open, which still needs the
  // real templates.
  Shelf shelf;
  shelf.Put("templates/screens/MailDetail.json", R"({"name": "MailDetail", "components": {"Nonsense": {}}})");
  EXPECT_FALSE(Layers().ShowLayer(LayerType::MailDetail));
  EXPECT_EQ(game.TakeProblems().size(), 1u);
}

// Every opener finds its screen, so that a later caller never meets a type without a template.
TEST_F(Stack, EveryTypeHasAScreenOfItsOwnClass) {
  Open();
  for (const auto& [name, type] : EnumNames(LayerType{})) {
    if (type == LayerType::None) continue;
    const Ref<LayerBase> layer = Layers().ShowLayer(type);
    // Stops the test on a missing screen, because the next line reads its type.
    ASSERT_TRUE(layer) << name;
    EXPECT_TRUE(type == LayerType::SoulOrbGuide || layer->GetType().name != "LayerBase") << name;
  }
}

TEST_F(Stack, TheBackKeyClosesWhatHasAWayOutAndLeavesTheBareWorld) {
  Open();
  const auto press = [&] {
    game.Run(0.5);
    for (const bool pressed : {true, false}) Window::KeyChanged()({.key = "Escape", .pressed = pressed});
    game.Frame();
  };
  press();
  // With nothing but the HUD and the top bar open, the back key leaves the app.
  EXPECT_EQ(game.Phone().timesLeft, 1);

  std::vector<std::string> stay;
  for (const auto& [name, type] : EnumNames(LayerType{})) {
    if (type == LayerType::None || type == LayerType::HUD || type == LayerType::Topbar) continue;
    game.Phone().timesLeft = 0;
    Layers().ShowLayer(type);
    press();
    // Brackets mark a screen that stayed open while the key went through it and left the app;
    // without them the key did nothing at all.
    if (Layers().IsLayerActive(type)) stay.push_back(Format(game.Phone().timesLeft ? "({0})" : "{0}", name));
    // Clears away what the key left open, so that each type is tried above the bare HUD.
    Layers().HideLayer(type);
  }
  // The last of them only tell something in passing.
  EXPECT_THAT(stay, testing::UnorderedElementsAre("Revive", "Loading", "ChooseBuff", "(StatChange)", "(Tutorial)"));

  Layers().ShowSettingLayer();
  const Ref<LayerBase> rename = Layers().ShowLayer(LayerType::ChangeNameLayer);
  rename->Owner().FindChild("Panel/Name")->Get<InputField>()->BeginEditing();
  press();
  EXPECT_TRUE(Layers().IsLayerActive(LayerType::ChangeNameLayer)) << "it only ended the writing";
  press();
  EXPECT_FALSE(Layers().IsLayerActive(LayerType::ChangeNameLayer));
  UIFullScreenBlocker::Instance()->Lock(1);
  press();
  // While the blocker is locked the key is ignored; the same number unlocks it, and the next press
  // closes the settings.
  EXPECT_TRUE(Layers().IsLayerActive(LayerType::Setting)) << "no finger could close it either";
  UIFullScreenBlocker::Instance()->Unlock(1);
  press();
  EXPECT_FALSE(Layers().IsLayerActive(LayerType::Setting));
}

TEST_F(Stack, ChangesItsLanguageWhileItIsOpenAndWhereItIsSwitchedOff) {
  Open();
  Layers().ShowSettingLayer();
  const Ref<LayerBase> settings = Layers().GetLayer(LayerType::Setting);
  const Ref<SceneObject> ribbon = settings->Owner().FindChild("Panel/Ribbon");
  EXPECT_EQ(TextAt(settings, "Panel/Ribbon/Title"), "Settings");
  Speak(LanguageName::German);
  EXPECT_EQ(TextAt(settings, "Panel/Ribbon/Title"), "Einstellungen");
  // The ribbon is switched off while the language changes, so its title has to catch up when it is
  // switched on again.
  ribbon->SetActive(false);
  Speak(LanguageName::English);
  ribbon->SetActive(true);
  EXPECT_EQ(TextAt(settings, "Panel/Ribbon/Title"), "Settings");
}

// Everything that is written stays on its panel and is a text, not a term.
TEST_F(Stack, AllTitlesFitInEveryLanguage) {
  Open();
  for (const LanguageName::Row& language : LanguageName::All()) {
    Speak(language.name);
    for (const auto& [name, type] : EnumNames(LayerType{})) {
      if (type == LayerType::None) continue;
      const Ref<LayerBase> layer = Layers().ShowLayer(type);
      for (const Ref<Text>& text : layer->Owner().GetAllInChildren<Text>()) {
        // A term without a translation would appear under its own name, which begins with "ui_".
        EXPECT_FALSE(text->GetText().starts_with("ui_")) << language.word << " " << name << ": " << text->GetText();
        const Rect used = text->Bounds();
        const Vector2 room = text->GetRect().Size();
        // One unit of slack: a text 200.8 wide passes in a room of 200, one of 201.5 doesn't.
        EXPECT_TRUE(used.width <= room.x + 1 && used.height <= room.y + 1)
            << language.word << " " << name << ": " << text->GetText();
      }
      Layers().HideLayer(type);
    }
  }
}

TEST_F(Stack, PagesFitEveryPhone) {
  Open();
  Layers().ShowShopLayer();
  const Ref<SceneObject> button = Layers().GetLayer(LayerType::Shop)->Owner().FindChild("Panel/CloseButton");
  // Heights run from 1.33 times the width (1536 x 2048) to 2.44 times (1080 x 2640). Corner 2 is
  // the upper right one, so its x shows whether the button leaves the screen.
  for (const Vector2Int size : {Vector2Int{1080, 2640}, {1080, 1920}, {720, 1600}, {1440, 3200}, {1536, 2048}}) {
    Window::SetShape({.size = size});
    game.Frame();
    const Vector2 corner = RectTransform::WorldToScreen(button->Get<RectTransform>()->WorldCorners()[2]);
    EXPECT_LE(corner.x, static_cast<float>(size.x)) << size.x << " x " << size.y;
  }
}

TEST_F(Stack, LobbiesFillTallPhones) {
  Window::SetShape({.size = {1080, 2700}});
  Open();
  for (const auto& [type, room] : std::map<LayerType, const char*>{{LayerType::TowerClimbingMode, "Panel/Chamber"},
                                                                   {LayerType::EssenceHuntLayer, "Panel/Glade"},
                                                                   {LayerType::BossRaidLayer, "Panel/Hall"}}) {
    const Ref<SceneObject> frame = Layers().ShowLayer(type)->Owner().FindChild(room);
    game.Run(0.5);
    const auto topOf = [](const SceneObject& part) { return RectTransform::Of(part)->WorldCorners()[2].y; };
    // The picture has to reach at least the upper edge of its room, or a gap would show above it;
    // 0.01 allows for rounding.
    EXPECT_GE(topOf(*frame->FindChild("Picture")), topOf(*frame) - 0.01f) << room;
  }
}

// Not a check: pictures to look at.
TEST_F(Stack, Pictures) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  Window::Open({.width = 1080, .height = 2400, .shown = false, .samples = 1});
  Open();
  for (const std::string_view language : {LanguageName::English, LanguageName::Arabic, LanguageName::Thai}) {
    Speak(language);
    const auto shoot = [&](const char* name) {
      // Lets popups finish fading in before the picture is taken.
      game.Run(0.6);
      Window::SavePicture(Format("{0}/stack-{1}-{2}.png", folder, LanguageName::GetLanguageName(language), name));
    };
    Layers().ShowShopLayer();
    shoot("page");
    Layers().ShowSettingLayer();
    shoot("popup");
    Layers().ShowConfirmationLayer({.Content = "ui_select_save_confirm"});
    shoot("question");
    // The question goes first, so that the message is pictured without it.
    Layers().HideLayer(LayerType::Confirmation);
    Layers().ShowFeedbackLayer(TextUtility::GetI2("ui_no_internet"));
    shoot("message");
    // Closes the rest, so that the next language starts from the same stack. Four pictures in
    // three languages make twelve files.
    for (const LayerType type : {LayerType::Feedback, LayerType::Setting, LayerType::Shop}) Layers().HideLayer(type);
  }
}
