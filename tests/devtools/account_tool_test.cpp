// The testers' panel, as they reach it: from the settings of the running game.
#include "devtools/account/runtime_account_tool.h"

#include <gmock/gmock.h>

#include "combat/stats/character_stats.h"
#include "config/records/equipment.h"
#include "core/game_config.h"
#include "core/game_events.h"
#include "devtools/account/debug_overlay.h"
#include "devtools/account/secret_button_trigger.h"
#include "devtools/loading/scene_test_loader_ui.h"
#include "engine/device/files.h"
#include "engine/screen/input_field.h"
#include "engine/screen/toggle.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/quests/data_manager_battle_pass.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/tutorials/tutorial_manager.h"
#include "save/records/battle_pass_save_data.h"
#include "tests/support/finger.h"
#include "tests/support/game_server.h"
#include "tests/support/play_test.h"
#include "ui/layer_manager.h"

using namespace game;
using testing::HasSubstr;

namespace {

constexpr const char* Password = "0123456789";

// Starts each test in a running game with the settings open, since the version text that has to be
// tapped is there. The password is set before the first tap. The last message of the tool is kept
// in said, with "! " in front if it was an error.
struct AccountTool : PlayTest {
  AccountTool() {
    game.PlayAs(1);
    Deployment::Set("DeveloperPassword", Password);
    LayerManager::Instance()->ShowSettingLayer();
    game.Run(1);
  }
  static Ref<SceneObject> Version() { return FindFirst<SecretButtonTrigger>()->Owner(); }
  void TapVersion(int times, double secondsBetween = 0.1) {
    for (; times > 0; --times) Tap(Version()), game.Run(secondsBetween);
  }
  // Paths begin at the tool's own object, so this can be used only once the seven taps have
  // brought it.
  static Ref<SceneObject> Part(std::string_view path) {
    return RuntimeAccountTool::Instance()->Owner().FindChild(path);
  }
  // Goes the whole way of a tester: seven taps, the password, Confirm. It listens to the tool only
  // after that, so said holds answers to what the test itself does next.
  void Open() {
    TapVersion(7);
    Part("Tool/Password/Panel/Input")->Get<InputField>()->SetText(Password);
    Tap(Part("Tool/Password/Panel/Confirm"));
    RuntimeAccountTool::Instance()->OnStatusChanged.Add(
        nullptr, [this](const std::string& message, bool isError) { said = (isError ? "! " : "") + message; });
  }
  static void Type(const char* row, const char* text) {
    Part(Format("Tool/Panel/List/Viewport/Content/{0}/Input", row))->Get<InputField>()->SetText(text);
  }
  std::string said;
};

}  // namespace

TEST_F(AccountTool, ComesBySevenQuickTapsAndAPassword) {
  TapVersion(6);
  EXPECT_FALSE(RuntimeAccountTool::Instance());
  // Long enough for the six taps to be forgotten, so that the next one counts as a first.
  game.Run(4);
  // Leaving aside the time a tap takes, these seven come at 0, 1, 1.5, 2, 2.5, 3 and 3.5 s, which
  // is 3.5 s from first to last. One more at 3.8 s is enough, because the last seven then run from
  // 1 to 3.8 s, just 2.8 s. So the window slides along with the taps; a miss does not start the
  // count again.
  TapVersion(1, 1);
  TapVersion(5, 0.5);
  TapVersion(1, 0.3);
  EXPECT_FALSE(RuntimeAccountTool::Instance()) << "the seventh, but not within three seconds";
  TapVersion(1);
  ASSERT_TRUE(RuntimeAccountTool::Instance());
  game.Keep("password");
  const auto field = Part("Tool/Password/Panel/Input")->Get<InputField>();
  Tap(Part("Tool/Password/Panel/Confirm"));
  EXPECT_TRUE(Part("Tool/Password")->IsActive()) << "nothing was typed";
  field->SetText(Password);
  Tap(Part("Tool/Password/Panel/Confirm"));
  EXPECT_FALSE(Part("Tool/Password")->IsActive());
  game.Keep("panel");
  Tap(Part("Tool/Panel/CloseButton"));
  EXPECT_FALSE(Part("Tool")->IsActive());

  DataManager::PlayerData->IsNative = true;
  // The close button only hid the tool, so seven taps bring the same one back.
  TapVersion(7);
  EXPECT_FALSE(Part("Tool/Password")->IsActive()) << "an internal account needs none";
  EXPECT_TRUE(Part("Tool/Panel/List/Viewport/Content/Native/Switch")->Get<Toggle>()->IsOn());
  Tap(Part("Tool/Panel/CloseButton"));
  DataManager::PlayerData->IsNative = false;
  TapVersion(7);
  // The right password was left in the field when the panel opened. It must be gone when it is
  // asked for again, or whoever taps next could simply confirm it.
  EXPECT_EQ(field->GetText(), "");
  // Differs from the password in the last digit. A single wrong try removes the tool, unlike an
  // empty field, which may be confirmed without harm.
  field->SetText("0123456780");
  Tap(Part("Tool/Password/Panel/Confirm"));
  EXPECT_FALSE(RuntimeAccountTool::Instance());
  TapVersion(7);
  EXPECT_FALSE(RuntimeAccountTool::Instance()) << "gone for the rest of the run";
}

TEST_F(AccountTool, StaysAwayWhereNoPasswordIsSet) {
  Deployment::Set("DeveloperPassword", "");
  DataManager::PlayerData->IsNative = true;
  // Twice the taps needed, by an account that would be asked for no password: the tool still has
  // to stay away.
  TapVersion(14);
  EXPECT_FALSE(RuntimeAccountTool::Instance());
}

TEST_F(AccountTool, ChangesTheLiveSave) {
  Open();
  RuntimeAccountTool& tool = *RuntimeAccountTool::Instance();
  const size_t weapons = DataManager::PlayerData->OwnedWeapons.size(), kinds = Config().GetWeaponConfigs().size();
  // Weapons that are already owned are added again, so two calls give twice the number of kinds,
  // while the message counts those of one call.
  tool.AddAllWeapons(), tool.AddAllWeapons();
  EXPECT_EQ(DataManager::PlayerData->OwnedWeapons.size(), weapons + 2 * kinds);
  EXPECT_EQ(said, Format("Da them {0} weapon vao inventory.", kinds));

  // The total is held to 99,000. Starting above that, one more gem brings the number down instead
  // of up.
  DataManager::PlayerData->Gem = 99'999;
  tool.AddGem(1);
  EXPECT_EQ(said, "Da them 1 gem. Tong: 99000");

  using Tool = RuntimeAccountTool;
  // A row of the panel, the text typed into it, the method behind its button, and a part of the
  // answer.
  struct Case {
    const char *row, *typed;
    void (Tool::*use)();
    const char* answer;
  };
  // The cases run in this order on one save, so the checks after the loop see what the last case
  // of each row left behind. Spaces around a number do no harm, -5 teleports become 0, and an
  // empty field is an error, not a zero.
  for (const Case& test : {
           Case{"Tower", " 12 ", &Tool::SetTowerCurrentFloor, "Da set Tower Floor thanh 12"},
           Case{"Tower", "1", &Tool::SetTowerCurrentFloor, "Da set Tower Floor thanh 1"},
           Case{"Tower", "", &Tool::SetTowerCurrentFloor, "! Invalid Tower Floor value."},
           Case{"Teleports", "-5", &Tool::SetTeleportCounts, "TeleportPurchasedCount = 0"},
           Case{"MaxHp", "1234.5", &Tool::SetMaxHP, "Set stat MaxHealth to 1234.5"},
           Case{"Unlock", "2", &Tool::UnlockBiome, "Da unlock biome den map 2. PlayerData.MapStage = 2"},
           Case{"Boss", "0", &Tool::AddBossKill, "! Boss ID must be greater than 0."},
           Case{"Relic", "99999", &Tool::AddRelicById, "! Relic with ID 99999 not found in config."},
           Case{"Relic", "11", &Tool::AddRelicById, "Da them Relic ID 11 ("},
           Case{"ArenaRank", "9", &Tool::SetArenaRank,
                "! Invalid Arena Rank value: 9. Must be between 1 (Novice) and 8 (Ascendant)."},
           Case{"ArenaRank", "", &Tool::SetArenaRank, "! Invalid Arena Rank value. Must be an integer between 1"},
           Case{"ArenaRank", "3", &Tool::SetArenaRank, "Da set Arena Rank thanh Elite (3)."},
       }) {
    SCOPED_TRACE(test.answer);
    Type(test.row, test.typed);
    (tool.*test.use)();
    EXPECT_THAT(said, HasSubstr(test.answer));
  }
  // The tower was set to 12 and then to 1. On floor 1 no floor counts as played yet, so nothing
  // may be left of the 12.
  EXPECT_EQ(DataManager::GetTowerMaxRealFloorPlayed(), 0);
  EXPECT_EQ(game.Hero().Stats->GetBaseValue(StatType::MaxHealth), 1234.5f);

  DataManager::GetOrCreateBattlePassData()->Level = 7;
  // The data is fetched again after the reset, so the check does not depend on whether the old
  // record was kept or replaced.
  tool.DebugResetBattlePass();
  EXPECT_EQ(DataManager::GetOrCreateBattlePassData()->Level, 0);

  int bosses = 0, towers = 0;
  GameEvents::OnBossKilled.Add(static_cast<Object*>(nullptr), std::function([&] { ++bosses; }), 1);
  GameEvents::OnDisplayTowerClimbing.Add(static_cast<Object*>(nullptr), std::function([&] { ++towers; }), 1);
  // The same boss twice: each event comes once, with the first kill, and the second call just says
  // that he is already on the list.
  tool.AddBossKill(25), tool.AddBossKill(25);
  EXPECT_EQ(std::pair(bosses, towers), std::pair(1, 1));
  EXPECT_EQ(said, "Boss ID 25 da ton tai trong KilledBosses.");
  EXPECT_TRUE(DataManager::IsBossKilled(25));

  // Marks the lessons from 1 to 13 as done, all but the one about pets, so that no other can get
  // in its way.
  for (int lesson = 1; lesson <= 13; ++lesson)
    if (const auto type = static_cast<TutorialType>(lesson); type != TutorialType::TutPetSystem)
      DataManager::SetTutorialCompleted(type);
  TutorialManager::Instance()->CheckTutorialTriggerState();
  LayerManager::Instance()->HideLayer(LayerType::Setting);
  // The id comes from the config, so the test still kills the right boss if the content changes.
  // The kill alone has to start the lesson and see it through within 30 s.
  tool.AddBossKill(Config().GetIdBossUnlockPet());
  EXPECT_TRUE(game.RunUntil([] { return DataManager::IsTutorialCompleted(TutorialType::TutPetSystem); }, 30))
      << "what it opens is told as if he had fought it";
}

TEST_F(AccountTool, ShowsWhatAFrameCosts) {
  Open();
  Tap(Part("Tool/Panel/List/Viewport/Content/Overlay/Switch"));
  EXPECT_EQ(said, "DebugOverlay: ON");
  RuntimeAccountTool::Instance()->OffToolPanel();
  game.Keep("overlay", 0.5);
  // The panel is closed by now, so the overlay is switched off through the method that its switch
  // calls, not with a tap.
  RuntimeAccountTool::Instance()->OnDebugOverlayToggleChanged(false);
  EXPECT_EQ(said, "DebugOverlay: OFF");
  EXPECT_FALSE(DebugOverlay::Instance()->IsPanelShown());
}

TEST_F(AccountTool, OpensTheStopwatchForScenes) {
  Open();
  // One button opens and closes the window: after the three taps it is there, gone, and there
  // again.
  for (const bool isOn : {true, false, true}) {
    Tap(Part("Tool/Panel/List/Viewport/Content/Actions/Loading"));
    EXPECT_EQ(!!FindFirst<SceneTestLoaderUI>(), isOn);
  }
  RuntimeAccountTool::Instance()->OffToolPanel();
  game.Keep("loading", 0.5);
}

TEST_F(AccountTool, SaysWhetherTheServerRemovedThePlayerToo) {
  // In the second round there is a server as well, but each of its answers is a failure, so the
  // account cannot be removed there.
  for (const bool hasServer : {true, false}) {
    SCOPED_TRACE(hasServer);
    GameServer server;
    game.Phone().isOnline = true;
    game.UseNetwork();
    server.Serve();
    Open();
    // Puts the player on the server by hand, so that there is something to remove whatever the
    // game has sent so far.
    server.players[GameConfig::DeviceId()] = SaveAt(3);
    if (!hasServer) server.TroubleAlways(GameServer::Trouble::Fails);
    RuntimeAccountTool::Instance()->RemoveAccount();
    game.Run(0.1);
    // No has to leave everything as it was, so that the question can be asked again and answered
    // with Yes.
    Tap(Part("Question/Panel/No"));
    game.Run(0.1);
    EXPECT_TRUE(DataManager::PlayerData);
    RuntimeAccountTool::Instance()->RemoveAccount();
    game.Keep("question");
    Tap(Part("Question/Panel/Yes"));
    // Yes ends the game in both rounds, even if the server fails: what is on the device goes
    // anyway, and the message tells whether the server's part is done.
    ASSERT_TRUE(game.RunUntil([] { return Loop::IsQuitting(); }, 40));
    EXPECT_THAT(said, HasSubstr(hasServer ? "Da xoa account va local data" : "! Server chua xoa account"));
    EXPECT_EQ(server.players.empty(), hasServer);
    game.Quit();
    // Quitting must not save once more, or the removed player would be back on the server. With
    // the failing server his one record is still there.
    EXPECT_TRUE(server.players.size() == (hasServer ? 0u : 1u)) << "nothing is sent at the end";
    EXPECT_TRUE(Files::List().empty());
    for (const char* identity : {"device_id", "device_id_owner"})
      Preferences::Remove(identity);  // whoever asks for it writes it anew
    EXPECT_EQ(Preferences::Keys(), std::vector<std::string>());
    // The first round quit the game, so the steps of the fixture's constructor are repeated for
    // the second.
    if (hasServer) {
      game.PlayAs(1);
      Deployment::Set("DeveloperPassword", Password);
      LayerManager::Instance()->ShowSettingLayer();
      game.Run(1);
    }
  }
}
