// Settings and names, by touches.
#include "core/game_events.h"
#include "core/sound_manager.h"
#include "engine/screen/input_field.h"
#include "engine/screen/toggle.h"
#include "playerdata/names.h"
#include "save/game_setting_data.h"
#include "screens/settings/change_name_layer.h"
#include "tests/screens/screen_game.h"
#include "ui/localization.h"
#include "ui/vibration_service.h"

using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

constexpr auto Setting = LayerType::Setting, Languages = LayerType::SettingLanguage,
               Rename = LayerType::ChangeNameLayer;

// The version and its code come back in the subject of the support mail. The first change of name
// is free, and each one after it costs 50 gems more than the last.
struct Settings : ScreenGame {
  Settings()
      : ScreenGame(R"({"versionDataSO": {"BundleVersion": "1.2.5", "BundleVersionCode": 57},
          "ProfileConfigSO": {"InitialRenameCost": 0, "RenameCostIncrement": 50}})") {
    Begin();
  }
  // Needed again after every restart, which leaves no screens or sounds behind. The settings are
  // read first, so that sound and screens start out with what was stored.
  void Begin() {
    GameSettingData::InitData();
    Instantiate(Templates::Get("managers/sound"));
    OpenScreens();
  }
  // Judged by the level in the mixer, where the switch has its effect, and not by the stored
  // setting.
  static bool IsHeard(const char* group) { return AudioMixer::Load()->GetFloat(group) > -50; }
  // Earlier vibrations are cleared first, so a new entry can only come from the impact asked for
  // here.
  bool IsFelt() {
    game.Phone().vibrations.clear();
    VibrationService::HeavyImpact();
    return !game.Phone().vibrations.empty();
  }
  // Returns the name the player has afterwards. When the new one is refused, that is the old one.
  std::string Type(const std::string& name) {
    Part(Rename, "Panel/Name")->Get<InputField>()->SetText(name);
    Touch(Rename, "Panel/Change");
    return game.Player().NickName;
  }
};

}  // namespace

TEST_F(Settings, SwitchesWorkAtOnceAndAreRemembered) {
  // Asked for anew each time, in the order sound, music, vibration. One switch must change one of
  // the three and leave the others.
  const auto state = [this] { return std::vector{IsHeard("SoundFx"), IsHeard("BGMusic"), IsFelt()}; };
  Layers().ShowSettingLayer();
  EXPECT_THAT(state(), ElementsAre(true, true, true));
  Touch(Setting, "Panel/Sound/Switch");
  EXPECT_THAT(state(), ElementsAre(false, true, true));
  Touch(Setting, "Panel/Music/Switch");
  EXPECT_THAT(state(), ElementsAre(false, false, true));
  Touch(Setting, "Panel/Vibrate/Switch");
  EXPECT_THAT(state(), ElementsAre(false, false, false));

  // Killed, the game gets no chance to store anything on its way out, so each switch must have
  // been stored when it was touched.
  game.Restart(PlayerGame::Ending::Killed);
  Begin();
  EXPECT_THAT(state(), ElementsAre(false, false, false));
  Layers().ShowSettingLayer();
  EXPECT_FALSE(Part(Setting, "Panel/Music/Switch")->Get<Toggle>()->IsOn());
  Touch(Setting, "Panel/Music/Switch");
  EXPECT_THAT(state(), ElementsAre(false, true, false));
}

TEST_F(Settings, AnotherLanguageIsSpokenAtOnceOnAllOpenScreens) {
  // Rows are found by the name they show and not by their position. An unknown name gives an empty
  // reference.
  const auto rowOf = [](std::string_view name) {
    for (SceneObject* const row : Part(Languages, "Panel/List/Viewport/Content")->Children())
      if (row->FindChild("Label")->Get<Text>()->GetText() == name) return Ref<SceneObject>(row);
    return Ref<SceneObject>();
  };
  game.Hear(GameEvents::OnLanguageSelected, "chosen");
  Layers().ShowSettingLayer();
  Touch(Setting, "Panel/Language/Change");
  game.Run(0.6);
  // Each tap is reported at once, even going back to an earlier choice, but the title stays
  // English until Apply is touched.
  Tap(rowOf("Deutsch"));
  Tap(rowOf("English"));
  Tap(rowOf("Deutsch"));
  EXPECT_THAT(game.TakeHeard(), ElementsAre("chosen German", "chosen English {United States}", "chosen German"));
  EXPECT_EQ(TextAt(Setting, "Panel/Ribbon/Title"), "Settings");
  Touch(Languages, "Panel/Apply");
  EXPECT_FALSE(IsOpen(Languages));
  EXPECT_EQ(TextAt(Setting, "Panel/Ribbon/Title"), "Einstellungen");
  EXPECT_EQ(TextAt(Setting, "Panel/Language/Change/Label"), "Deutsch");
  // The HUD lies beneath the settings and was built in English, so it has to change its texts
  // while it is open.
  EXPECT_EQ(TextAt(LayerType::HUD, "Area/Main/Shop/Label"), "Laden");

  game.Restart(PlayerGame::Ending::Killed);
  Begin();
  EXPECT_EQ(TextAt(LayerType::HUD, "Area/Main/Shop/Label"), "Laden");
}

TEST_F(Settings, ASaveAtOnceTellsWhetherTheServerHasIt) {
  Layers().ShowSettingLayer();
  game.Servers().On("api/player/save", {.status = 500});
  Touch(Setting, "Panel/Buttons/Save");
  // Leaves time for the attempt to be given up before the message is looked for.
  game.Run(30);
  EXPECT_EQ(TakeMessage(), "Saving failed. Please try again.");
  // The answer takes five seconds. The button is locked meanwhile, and the settings are closed
  // about one second in, so the message must come without the screen that asked for it.
  game.Servers().On("api/player/save", {.afterSeconds = 5});
  Touch(Setting, "Panel/Buttons/Save");
  EXPECT_FALSE(Part(Setting, "Panel/Buttons/Save")->Get<Button>()->IsInteractable()) << "it is on its way";
  Touch(Setting, "Panel/CloseButton");
  game.Run(10);
  EXPECT_EQ(TakeMessage(), "Your progress was saved.");

  Layers().ShowSettingLayer();
  // Without a connection the player is told at once, and no wait is needed as with the failing
  // server.
  game.Phone().isOnline = false;
  Touch(Setting, "Panel/Buttons/Save");
  EXPECT_EQ(TakeMessage(), "No internet connection.");
  game.TakeProblems();
}

TEST_F(Settings, TheMakerIsReachedWhereTheDeploymentSays) {
  Layers().ShowSettingLayer();
  // Nothing has been set yet, so these buttons have nowhere to lead and stay hidden.
  EXPECT_FALSE(IsShown(Setting, "Panel/Buttons/Support") || IsShown(Setting, "Panel/Buttons/Terms"));
  Deployment::Set("SupportMail", "help@maker.test");
  Deployment::Set("PrivacyPolicy", "https://maker.test/privacy");
  Deployment::Set("CommunityForum", "https://maker.test/forum");
  // The "&" would end the mail's body if it went into the address as it is, so it must arrive as
  // %26.
  game.Player().NickName = "Nia & Co";
  // Shown again because the buttons are chosen when the screen opens. News is given no address and
  // stays hidden.
  Layers().ShowSettingLayer();
  Touch(Setting, "Panel/Buttons/Privacy");
  Touch(Setting, "Panel/Buttons/Support");
  // The same button now writes another mail: this player's subject also tells the state of the
  // SDK.
  game.Player().IsNative = true;
  Touch(Setting, "Panel/Buttons/Support");
  EXPECT_FALSE(IsShown(Setting, "Panel/Buttons/News"));
  Touch(Setting, "Panel/Buttons/Forum");
  const auto& opened = game.Phone().opened;
  ASSERT_EQ(opened.size(), 4u);
  EXPECT_EQ(opened[0], "https://maker.test/privacy");
  EXPECT_EQ(opened[1],
            "mailto:help@maker.test?subject=Lumenfell%20-%201.2.5%20-%2057%20-%20Android%20-%20USERID%3A%20device-1"
            "&body=Hi%20there%21.%20My%20account%20is%20Nia%20%26%20Co");
  EXPECT_THAT(opened[2], AllOf(HasSubstr("SDK%20Status"), HasSubstr("Tracking%20blocked%3A%20yes")));
  EXPECT_EQ(opened[3], "https://maker.test/forum");

  // A phone may have no program for such an address. The failure must end in a message and not in
  // the game.
  game.Phone().onOpen = [](const std::string&) { throw std::runtime_error("no mail program"); };
  Touch(Setting, "Panel/Buttons/Support");
  EXPECT_EQ(TakeMessage(), "This can't be opened on this device.");
  game.TakeProblems();
}

TEST_F(Settings, NamesAreFreeOnceAndThenDearer) {
  // 149 gems are one too few for three changes: the first is free, the second takes 50 and leaves
  // 99, the third costs 100.
  game.Player().Gem = 149;
  game.Player().NickName = "Nia";
  // "Nia" to "nia" counts as a change although only the case differs.
  for (const auto& [price, name, gems] : {std::tuple{"Free", "nia", 149}, {"50", "a.b-c_9", 99}}) {
    Layers().ShowChangeNameLayer();
    EXPECT_EQ(TextAt(Rename, "Panel/Change/Price/Amount"), price);
    EXPECT_EQ(Type(name + std::string(" ")), name) << "with the blank that a phone's keyboard adds";
    EXPECT_EQ(game.Player().Gem, gems);
    EXPECT_FALSE(IsOpen(Rename));
    EXPECT_EQ(TakeMessage(), "The name was changed.");
  }
  Layers().ShowChangeNameLayer();
  // The third change fails for want of one gem. The name stays, nothing is taken, and a popup
  // tells where gems are found.
  EXPECT_EQ(Type("Nobody"), "a.b-c_9");
  EXPECT_EQ(game.Player().Gem, 99);
  Touch(LayerType::ResourceSource, "Panel/CloseButton");
  // Now there is exactly enough, so only the unchanged name can be the reason for the refusal.
  game.Player().Gem = 100;
  EXPECT_EQ(Type("a.b-c_9"), "a.b-c_9");
  EXPECT_TRUE(IsOpen(Rename)) << "that is the name already";
  EXPECT_EQ(TakeMessage(), "Names have 3 to 14 letters (A–Z) or digits.");
  EXPECT_EQ(game.Player().Gem, 100);
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().NickName, "a.b-c_9");
}

TEST(Names, HaveRules) {
  // Three and fourteen characters are the shortest and longest allowed, and signs alone will do.
  for (const char* const good : {"abc", "ABCDEFGHIJ1234", "_.-"}) EXPECT_TRUE(IsAllowedName(good)) << good;
  // Two and fifteen characters lie just outside. Blanks, accented letters and a line break at the
  // end are refused at any length.
  for (const char* const bad : {"", "ab", "ABCDEFGHIJ12345", "   ", "a b", "abc!", "José", "abc\n"})
    EXPECT_FALSE(IsAllowedName(bad)) << bad;
}
