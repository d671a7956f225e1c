// A player's save meets the one that an account elsewhere holds: through the game's own screens, with the stand-in
// server.
#include <gmock/gmock.h>

#include "core/game_mode.h"
#include "engine/base/binary.h"
#include "engine/content/templates.h"
#include "engine/device/preferences.h"
#include "engine/picture/window.h"
#include "engine/screen/text.h"
#include "playerdata/data_manager.h"
#include "playerdata/wallet/data_manager_purchases.h"
#include "save/local_database_manager.h"
#include "save/records/map_state_data.h"
#include "screens/account/session_kicked_handler.h"
#include "screens/account/setting_external_account_button.h"
#include "server/session_manager.h"
#include "server/two_saves/server_copy.h"
#include "tests/support/finger.h"
#include "tests/support/game_server.h"
#include "tests/support/results.h"
#include "ui/feedback_layer.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

using namespace game;

namespace {

constexpr auto Google = ExternalAuthProvider::Google;
using Trouble = GameServer::Trouble;

// The player of this device stands at stage 5, the account's other save at stage 9.
class Accounts : public testing::Test {
 protected:
  // The account id and the local save are in place before the button exists, and the final
  // Settle() lets whatever these steps have started come to rest. A test therefore begins with a
  // player who is at stage 5, is linked to no account yet, and has no request under way.
  Accounts() {
    Window::SetShape({.size = {1080, 2400}});
    game_.UseNetwork();
    server_.Serve();
    Instantiate(Templates::Get("managers/screens"));
    AccountLinkManager::Register(std::make_shared<EditorAuthProvider>(Google), nullptr);
    SignInAs("g");
    DataManager::SetPlayerDataOverride(PlayerFromJson(SaveAt(5, "this player")), true);
    // Without this a press of the button ends in "ui_link_failed", as the first test shows after
    // Forget(). The other tests rely on being able to link at once.
    ServerCopy::Settle();
    // Some value other than 0, so that the unlinking test can see it go back to 0 when the world
    // begins anew.
    DataManager::MapStateData = MapStateData{.DailySpawnResetDateTicks = 7};
    button_ = SceneObject::Make("button")->Add<SettingExternalAccountButton>();
    SceneObject::Make("handler")->Add<SessionKickedHandler>();
    Settle();
  }
  ~Accounts() override { Window::Close(); }

  // An answer that a worker brings may start the next step in a frame, and that step may hand work
  // to a worker again. One round therefore does not do: twenty rounds of engine, workers and frame
  // carry such a chain to its end. A flow with more hand-overs than that would be checked half
  // done.
  void Settle() {
    for (int i = 0; i < 20; ++i) {
      game_.RunUntil([] { return true; });
      WaitForWorkers();
      game_.Frame();
    }
  }

  // ---- what the player does and sees ----
  static void SignInAs(const char* externalId) { Preferences::SetText("EditorExternalId_Google", externalId); }
  // Null while the layer is not open, and the tests use that as their check for whether a screen
  // is shown.
  static Ref<LayerBase> Screen(LayerType type) { return LayerManager::Instance()->GetLayer(type); }
  // A closed screen is a failure here and not a crash. The ASSERT leaves just this method, though,
  // so the test itself goes on with its next line.
  void Click(LayerType type, const char* path) {
    const Ref<LayerBase> screen = Screen(type);
    ASSERT_TRUE(screen) << NameOf(type) << " is not open";
    Tap(screen->Owner().FindChild(path));
    Settle();
  }
  // A card on the conflict screen decides nothing yet; the choice counts after the Yes of the
  // confirmation. Both screens have to appear, so a call of this also proves that the player was
  // asked.
  void Choose(const char* card) {
    Click(LayerType::SessionConflict, card);
    Click(LayerType::Confirmation, "Panel/Buttons/Yes");
  }
  // A closed screen gives an empty text, so a comparison with an expected message fails without
  // touching a null layer.
  static std::string TextOf(LayerType type) {
    const Ref<LayerBase> screen = Screen(type);
    return screen ? screen->Owner().FindChild("Panel/Content")->Get<Text>()->GetText() : "";
  }
  // Hiding the layer keeps an old message from being read twice: if nothing new was said since the
  // last call, the next one returns "". Some tests call it just for that and drop the result.
  static std::string Told() {  // and put away
    const std::string text = TextOf(LayerType::Feedback);
    LayerManager::Instance()->HideLayer(LayerType::Feedback);
    return text;
  }
  // The confirmation layer serves several questions, so it is told by its text whether this is the
  // one about the restart.
  static bool MustRestart() { return TextOf(LayerType::Confirmation) == TextUtility::GetI2("ui_restart_game_confirm"); }
  // Calls the handler directly, because the fixture's button is a bare object that lies on no
  // screen. What a press does depends on the state: without a link it links, with one it asks
  // whether to unlink.
  void PressButton() {
    button_->OnButtonClicked();
    Settle();
  }

  // ---- what there is ----
  GameServer::Account& Account() { return server_.accounts[{Google, "g"}]; }
  // Replaces the whole entry of the account, its holder included. The foreign holder is what makes
  // this device lose its session with the next save that it sends, and the "pack" shows later
  // whether purchases were carried over.
  void HoldOtherSave() {
    const Saved<PlayerData> other = PlayerFromJson(SaveAt(9));
    other->PurchasedProductIds = {"pack"};
    Account() = {ToJson(*other), "other device"};
  }
  // An account without a save counts as stage 0, which no save in these tests has.
  static int StageOf(const std::string& json) { return json.empty() ? 0 : PlayerFromJson(json)->MapStage; }
  int AccountStage() { return StageOf(Account().player); }
  static int LocalStage() { return DataManager::PlayerData->MapStage; }
  // Emptying the accounts first lets the link succeed without a conflict, also when a test comes
  // here a second time. Then the entry is exchanged on the server behind the back of this device,
  // which learns of it when its own save is sent: that ends the session.
  void LoseTheAccount() {
    server_.accounts.clear();
    PressButton();
    ASSERT_TRUE(SessionManager::IsActive());
    Told();
    HoldOtherSave();
    DataManager::SaveData();
    Settle();
    ASSERT_FALSE(SessionManager::IsActive());
  }
  // Adds to LoseTheAccount() that the conflict screen is open, which Choose() needs. A test in
  // which that screen must stay closed calls LoseTheAccount() itself.
  void BeTakenOver() {
    LoseTheAccount();
    ASSERT_TRUE(Screen(LayerType::SessionConflict));
  }
  // Looks through the names on the disk for a copy of the player's save below "kept/" and reads it
  // back, so an unreadable file is no proof. A copy counts if it is at stage 5, where the
  // fixture's player stands.
  bool IsKeptAside() {
    for (const std::string& name : game_.Disk().AllNames())
      if (name.starts_with("kept/") && name.ends_with("/playerData.dat"))
        if (const auto kept = FromBinary<PlayerData>(game_.Disk().Read(name)); kept->MapStage == 5) return true;
    return false;
  }

  // Declared before the server and the button, so it is built first and is still there while they
  // are destroyed.
  SteppedGame game_;
  GameServer server_;
  Ref<SettingExternalAccountButton> button_;
};

// Messages are compared through their term, so the tests do not depend on the wording.
std::string Say(const char* term) { return TextUtility::GetI2(term); }

}  // namespace

// ---- linking ----

TEST_F(Accounts, LinkingKeepsTheSaveUnderTheAccount) {
  ServerCopy::Forget(DataManager::PlayerData);
  PressButton();
  EXPECT_EQ(Told(), Say("ui_link_failed")) << "the server may have another save, and would tie that";
  ServerCopy::Settle();
  PressButton();
  EXPECT_EQ(Told(), Say("ui_link_success"));
  EXPECT_EQ(AccountStage(), 5);
  EXPECT_EQ(DataManager::PlayerData->GoogleId, "g");
  // Once linked, an ordinary save reaches the account without another press of the button.
  DataManager::PlayerData->MapStage = 6;
  DataManager::SaveData();
  Settle();
  EXPECT_EQ(AccountStage(), 6);
}

TEST_F(Accounts, AConflictIsThePlayersChoice) {
  // Closing the conflict screen is an answer too: there is no session, and the account keeps stage
  // 9.
  HoldOtherSave();
  PressButton();
  Click(LayerType::SessionConflict, "Panel/CloseButton");
  EXPECT_FALSE(SessionManager::IsActive());
  EXPECT_EQ(AccountStage(), 9);

  PressButton();
  const Saved<PlayerData> now = PlayerFromJson(SaveAt(10, "other player", 2));  // the other device goes on with it
  now->PurchasedProductIds = {"late pack"};
  Account().player = ToJson(*now);
  // The account's save changed from stage 9 to 10 while the question was open, so the first choice
  // was made about a save that is no longer there. The player is asked again, and the second call
  // finds the conflict screen open once more. Stage 5 wins then, but "late pack", bought in
  // between, is carried over.
  Choose("Panel/Local");
  Choose("Panel/Local");
  EXPECT_EQ(Told(), Say("ui_link_success"));
  EXPECT_EQ(AccountStage(), 5);
  EXPECT_EQ(LocalStage(), 5);
  EXPECT_TRUE(DataManager::HasPurchased("late pack"));
}

// The account's save is gone then, and with the next try there is no conflict any more.
TEST_F(Accounts, WhatWasPaidForComesAlongAlsoWhenTheAnswerGetsLost) {
  HoldOtherSave();
  PressButton();
  // The server does what it is told, but this device does not hear of it. It cannot know whether
  // its save has replaced the other one, so the purchases must be remembered and not yet handed
  // out.
  server_.TroubleAlways(Trouble::LosesAnswer);
  Choose("Panel/Local");
  EXPECT_EQ(Told(), Say("ui_link_failed"));
  EXPECT_FALSE(DataManager::HasPurchased("pack")) << "the account may have kept it";
  server_.TroubleAlways(Trouble::None);

  // A conflict with a different account comes in between and is closed again. What was remembered
  // for "g" has to outlast that, and it is handed out when "g" is linked.
  SignInAs("h");  // by mistake
  server_.accounts[{Google, "h"}] = {SaveAt(12), "third device"};
  PressButton();
  Click(LayerType::SessionConflict, "Panel/CloseButton");
  SignInAs("g");
  PressButton();
  EXPECT_EQ(Told(), Say("ui_link_success"));
  EXPECT_TRUE(DataManager::HasPurchased("pack"));
}

TEST_F(Accounts, AnAccountWithoutASaveCanBeTakenOneWithAnUnreadableSaveCannot) {
  // An empty save still leads to the conflict screen, because another device holds the account.
  // Choosing the local save then fills it.
  Account() = {"", "other device"};
  PressButton();
  Choose("Panel/Local");
  EXPECT_EQ(AccountStage(), 5);

  // Takes the link out of the record, so that the next press tries to link again and does not ask
  // about unlinking.
  DataManager::PlayerData->GoogleId = {};
  Account() = {"<html>", "other device"};
  // Puts the message of the first half away; otherwise the check below could read that one.
  Told();
  PressButton();
  EXPECT_EQ(Told(), Say("ui_link_failed"));
  EXPECT_EQ(Account().player, "<html>");
}

TEST_F(Accounts, TakingTheAccountsSaveNeverWritesThisOneOverIt) {
  HoldOtherSave();
  PressButton();
  // Empties the list of requests made so far. The check further down then sees what was sent after
  // the choice, and a link request among that would have put stage 5 over stage 9.
  server_.TakePaths();
  Choose("Panel/Server");
  EXPECT_TRUE(MustRestart());
  EXPECT_EQ(LocalStage(), 9);
  EXPECT_EQ(DataManager::PlayerData->GoogleId, "g") << "the link is part of the record that is played";
  EXPECT_THAT(server_.TakePaths(), testing::Not(testing::Contains("/api/player/external-link-v2")));
  EXPECT_EQ(AccountStage(), 9);
  EXPECT_TRUE(IsKeptAside());
}

// ---- unlinking ----

TEST_F(Accounts, UnlinkingLeavesTheSaveWithTheAccountAndBeginsAnewHere) {
  // The first press links and the second opens the question about unlinking. Stage 6 exists in
  // memory alone at that time, so it can be in the account afterwards only if unlinking sends the
  // save before the new game begins.
  PressButton();
  DataManager::PlayerData->MapStage = 6;  // not saved yet
  PressButton();
  Click(LayerType::Confirmation, "Panel/Buttons/Yes");
  EXPECT_TRUE(MustRestart());
  EXPECT_EQ(AccountStage(), 6);
  EXPECT_EQ(LocalStage(), 1);
  EXPECT_EQ(DataManager::MapStateData->DailySpawnResetDateTicks, 0) << "the world begins anew as well";
  EXPECT_FALSE(SessionManager::IsActive());
  EXPECT_FALSE(IsKeptAside());
}

TEST_F(Accounts, WhoLosesTheAccountWhileHeIsAskedToUnlinkItDecidesAboutThat) {
  PressButton();
  PressButton();
  // The account changes hands while the question is still open. A Yes given now must not erase
  // stage 5, since the account no longer has it; the conflict screen comes up in its place.
  HoldOtherSave();
  DataManager::SaveData();
  Settle();
  Click(LayerType::Confirmation, "Panel/Buttons/Yes");
  EXPECT_TRUE(Screen(LayerType::SessionConflict));
  EXPECT_FALSE(MustRestart());
  EXPECT_EQ(LocalStage(), 5);
}

TEST_F(Accounts, WhatNoAccountHasIsKeptAsideBeforeItIsErased) {
  PressButton();
  // The link was made while the server still worked, but the latest save cannot be sent any more.
  // The player may begin anew all the same, at stage 1, because a copy of stage 5 lies on the
  // disk.
  server_.TroubleAlways(Trouble::Fails);
  PressButton();
  Click(LayerType::Confirmation, "Panel/Buttons/Yes");
  EXPECT_EQ(LocalStage(), 1);
  EXPECT_TRUE(IsKeptAside());
}

// ---- another device takes the account over ----

TEST_F(Accounts, AfterATakeoverTheServersSaveCanBePlayed) {
  BeTakenOver();
  Choose("Panel/Server");
  EXPECT_TRUE(MustRestart());
  EXPECT_EQ(LocalStage(), 9);
  EXPECT_EQ(AccountStage(), 9);
  EXPECT_TRUE(SessionManager::IsActive());
}

TEST_F(Accounts, AServersSaveThatCannotBeReadChangesNothing) {
  // No text at all, a JSON null, something that is not JSON, a field of the wrong type, and valid
  // JSON that is no save. The last one matters because it can be parsed, and would pass for a new
  // player if nothing looked closer.
  for (const char* unreadable : {"", "null", "<html>", R"({"MapStage":"?"})", R"({"error":"maintenance"})"}) {
    BeTakenOver();
    Account().player = unreadable;
    Choose("Panel/Server");
    EXPECT_EQ(Told(), Say("ui_session_load_server_fail")) << unreadable;
    EXPECT_FALSE(SessionManager::IsActive());
    // Saves on purpose after the refusal: without a session this must stay on the device and leave
    // the account's text as it is.
    DataManager::SaveData();
    Settle();
    EXPECT_EQ(Account().player, unreadable) << "nothing is sent over it";
    EXPECT_EQ(LocalStage(), 5);
  }
}

TEST_F(Accounts, AfterATakeoverThisSaveCanGoOnAndThePlayerHearsWhatReallyHappened) {
  LayerManager::Instance()->ShowSettingLayer();
  // From here on the button of the settings screen is used, since this test also looks at its
  // "Unlink" part, which the bare button of the fixture was not given.
  button_ = Screen(LayerType::Setting)->Owner().GetInChildren<SettingExternalAccountButton>();
  BeTakenOver();
  server_.TroubleAlways(Trouble::Fails);
  Choose("Panel/Local");
  EXPECT_EQ(Told(), Say("ui_session_reclaim_fail"));
  // The session has not come back, so the settings must not show the account as linked.
  EXPECT_FALSE(button_->Owner().FindChild("Unlink")->IsActive());
  EXPECT_EQ(AccountStage(), 9);
  server_.TroubleAlways(Trouble::None);

  BeTakenOver();
  // The device now has to ask the server before it may write. Taking the account back must work
  // from this state as well, and the purchases of the other save must still come along.
  ServerCopy::Forget(nullptr), ServerCopy::AskBeforeWriting();  // as after a start without an answer of the server
  Choose("Panel/Local");
  EXPECT_EQ(Told(), Say("ui_session_load_server_success"));
  EXPECT_EQ(AccountStage(), 5);
  EXPECT_TRUE(DataManager::HasPurchased("pack")) << "on the other device";
}

TEST_F(Accounts, AfterATakeoverNoOtherAccountIsTakenInstead) {
  for (const char* card : {"Panel/Local", "Panel/Server"}) {
    SignInAs("g");
    BeTakenOver();
    SignInAs("h");  // the phone's, by now
    // Refers to the entry on the server itself, so the checks see what the choice has done to it.
    // It is valid for this pass only, as the next BeTakenOver() empties the accounts.
    const GameServer::Account& other = server_.accounts[{Google, "h"}] = {SaveAt(12), "third device"};
    Choose(card);
    EXPECT_NE(Told(), Say("ui_session_load_server_success"));
    EXPECT_EQ(StageOf(other.player), 12);
    EXPECT_EQ(other.holder, "third device");
    EXPECT_EQ(LocalStage(), 5);
    EXPECT_FALSE(SessionManager::IsActive());
  }
}

TEST_F(Accounts, AfterATakeoverTheAccountCanBeLeftToTheOtherDevice) {
  BeTakenOver();
  Click(LayerType::SessionConflict, "Panel/CloseButton");
  Click(LayerType::Confirmation, "Panel/Buttons/No");
  EXPECT_EQ(LocalStage(), 5) << "it was a slip";
  Click(LayerType::SessionConflict, "Panel/CloseButton");
  // A plain Tap, because Click() would settle everything and run past the moment that matters. The
  // game is stopped as soon as the new save is there, and by then the lost session must already be
  // forgotten.
  Tap(Screen(LayerType::Confirmation)->Owner().FindChild("Panel/Buttons/Yes"));
  ASSERT_TRUE(game_.SteppedEngine::RunUntil([] { return LocalStage() == 1; }, 5));
  EXPECT_FALSE(SessionManager::LostSession()) << "if the app ends now, the new account is asked about it";
  Settle();
  EXPECT_TRUE(MustRestart());
  EXPECT_EQ(AccountStage(), 9);
  EXPECT_EQ(Account().holder, "other device");
  EXPECT_TRUE(IsKeptAside()) << "the account holds another save";
}

TEST_F(Accounts, ATakeoverIsToldAfterTheFight) {
  // Brings SetActive within reach of the test, which has to switch the mode without playing a
  // fight.
  struct Modes : GameMode {
    using GameMode::SetActive;
  };
  Modes::SetActive(GameModeType::Survival);
  // The session is lost during the fight already; it is the question that waits until the mode is
  // None again.
  LoseTheAccount();
  EXPECT_FALSE(Screen(LayerType::SessionConflict)) << "nobody would steer the hero";
  Modes::SetActive(GameModeType::None);
  Settle();
  EXPECT_TRUE(Screen(LayerType::SessionConflict));
}

TEST_F(Accounts, WhoMustRestartIsAskedNothingElse) {
  HoldOtherSave();
  PressButton();
  Choose("Panel/Server");
  ASSERT_TRUE(MustRestart());
  // A third save takes the account while the restart is being asked for. The session ends with the
  // next save, but without the question that would follow at other times.
  Account() = {SaveAt(12), "another device"};
  DataManager::SaveData();
  Settle();
  EXPECT_FALSE(SessionManager::IsActive());
  EXPECT_FALSE(Screen(LayerType::SessionConflict)) << "it would lie over the only way on";
  EXPECT_TRUE(MustRestart());
}

TEST_F(Accounts, ASaveThatCanNeitherBeSentNorKeptAsideIsNotErased) {
  PressButton();
  Told();
  server_.TroubleAlways(Trouble::Fails);
  // With every change but a removal refused, no copy can be written, and the server fails too.
  // Neither way of keeping the save is left, so unlinking has to stop before it erases anything.
  game_.Disk().onChange = [](std::string_view change, const std::string&) {
    if (change != "remove") throw std::runtime_error("disk full");
  };
  PressButton();
  Click(LayerType::Confirmation, "Panel/Buttons/Yes");
  EXPECT_EQ(Told(), Say("ui_unlink_failed"));
  EXPECT_FALSE(MustRestart());
  EXPECT_EQ(LocalStage(), 5);
  // The disk works again before the save is read back, which shows that stage 5 is still on the
  // disk and not just in memory.
  game_.Disk().onChange = {};
  EXPECT_EQ(LocalDatabaseManager::LoadPlayerData()->MapStage, 5);
  game_.TakeProblems();
}

TEST_F(Accounts, OfflineTheAnswerIsThatThereIsNoNetwork) {
  // Without a network the press ends with the message: no request is tried and no question is
  // opened.
  game_.Phone().isOnline = false;
  PressButton();
  EXPECT_EQ(Told(), Say("ui_no_internet"));
  EXPECT_EQ(Screen(LayerType::Confirmation), nullptr);
}
