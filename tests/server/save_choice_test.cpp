// Which save is played, and when the server's copy may be replaced by it.
#include "server/two_saves/save_choice.h"

#include <gmock/gmock.h>

#include "engine/content/templates.h"
#include "engine/device/preferences.h"
#include "engine/picture/window.h"
#include "screens/account/ui_select_account_layer.h"
#include "server/session_manager.h"
#include "server/two_saves/server_copy.h"
#include "services/purchases.h"
#include "tests/support/player_game.h"
#include "tests/support/results.h"

using namespace game;

namespace {

// Veteran is the creation time of an account that differs from the one a new game makes, so its
// saves count as another player's.
constexpr const char *Get = "api/player/get", *Save = "api/player/save", *Veteran = "2024-05-01 10:00:00";
// The 30 gems are what the sums below rest on: a save with 7,500 becomes 7,530 once the pack is
// added.
constexpr const char* OnePack = R"({"IAPProductSO": {"Products": [
    {"PackID": 1, "ProductId": "pack", "Rewards": [{"RewardType": "Gem", "Quantity": 30}]}]}})";

// The account goes into the creation time, because that is what two saves are compared by; the
// time of the save is in milliseconds.
std::string SaveWith(int gems, const std::string& account, int64_t updatedAt, SavedList<SavedText> bought = {}) {
  return ToJson(PlayerData{.DeviceId = "a",
                           .CreateTimeString = account,
                           .Gem = gems,
                           .UpdatedAt = updatedAt,
                           .PurchasedProductIds = bought});
}

// Begins as the first scene does; answers whether a new account began.
bool Begin(PlayerGame& game, bool hasLocalFile) {
  // What is known of the server's copy is forgotten first, as in a new process. Null tells that
  // there is no file here; the record in memory alone would not show that.
  ServerCopy::Forget(hasLocalFile ? DataManager::PlayerData : nullptr);
  const bool isNew = ResultOf(game, FindSaveToPlay(hasLocalFile, nullptr));
  DataManager::InitializeResolvedPlayerData();
  game.Run(0.5);
  return isNew;
}

// Saves once and gives the gems of the records that reached the server. An empty list means the
// save was held back; since each call saves again, calling twice also shows whether a block lasts.
std::vector<int> GemsSent(PlayerGame& game) {
  DataManager::SaveData();
  game.Run(0.5);
  std::vector<int> gems;
  for (const auto& record : game.Sent()) gems.push_back(record->Gem);
  return gems;
}

// The server has all that was saved; here the newest file is damaged, so that the next run begins with the one before.
void DamageNewestFile(PlayerGame& game) {
  game.Servers().On(Save, {});
  // The two saves lie 100 seconds apart, more than the minute within which saves pass as the same,
  // so the file with 1 and the server's copy with 2 are clearly different.
  for (int gems : {1, 2}) {
    game.Player().Gem = gems;
    DataManager::SaveData();
    game.Run(100);
  }
  // Taken from memory before the file is damaged, so the server keeps the whole record with 2
  // gems.
  game.Servers().On(Get, {.body = ToJson(game.Player())});
  std::string file = Files::Read("playerData.dat");
  // One changed byte in the middle is enough for the file to be rejected at the next start, which
  // then falls back to the one with 1 gem.
  ++file[file.size() / 2];
  Files::Write("playerData.dat", file);
}

// At the next start, with a network.
bool IsAskedWhichSave(PlayerGame& game) {
  Window::SetShape({.size = {1080, 2400}});
  game.Restart();
  game.Phone().isOnline = true;
  const auto question = Instantiate(Templates::Get<UISelectAccountLayer>("screens/SelectAccount"));
  Task<bool> finding = FindSaveToPlay(true, question);
  game.Run(0.1);
  // The scripted answers are in by now, so a search that isn't done is waiting for the player.
  return !finding.IsDone();
}

}  // namespace

TEST(SaveChoice, GoesByAccountAndAge) {
  // The local save is at 1,000,000 in every row, so each server time can be read as a distance
  // from it.
  const PlayerData local{.CreateTimeString = "a", .UpdatedAt = 1'000'000};
  const auto at = [](int64_t updatedAt, const char* account = "a") {
    return PlayerData{.CreateTimeString = account, .UpdatedAt = updatedAt};
  };
  // For the same account a sent save gives way to one up to 60,000 milliseconds later; at 60,001
  // the player is asked. An unsent one holds progress the server lacks, so a single millisecond is
  // enough to ask. An older one gives way even at equal times. Another account always leads to the
  // question, unless there is no local save to lose.
  const struct {
    LocalSave kind;
    // Empty means that the server has no save; ChooseSave gets a null pointer then.
    std::optional<PlayerData> server;
    SaveChoice choice;
  } cases[] = {
      {LocalSave::Sent, at(1'060'000), SaveChoice::Server},
      {LocalSave::Unsent, at(1'000'001), SaveChoice::AskPlayer},
      {LocalSave::Unsent, at(999'999), SaveChoice::Local},
      {LocalSave::Sent, at(999'000), SaveChoice::Local},
      {LocalSave::Sent, at(1'000'000), SaveChoice::Local},
      {LocalSave::Sent, at(1'060'001), SaveChoice::AskPlayer},
      {LocalSave::Sent, at(1'000'001, "b"),
       SaveChoice::AskPlayer},  // a new account, made within a minute of the old one's save
      {LocalSave::Sent, {}, SaveChoice::Local},
      {LocalSave::Older, at(9'000'000), SaveChoice::Server},
      {LocalSave::Older, at(1'000'000), SaveChoice::Server},
      {LocalSave::Older, at(999'999), SaveChoice::Local},
      {LocalSave::Older, at(9'000'000, "b"), SaveChoice::AskPlayer},
      {LocalSave::None, at(1, "b"), SaveChoice::Server},
      {LocalSave::None, {}, SaveChoice::Local},
  };
  // The distance from the start of the table is the row's index, printed when a row fails.
  for (const auto& row : cases)
    EXPECT_EQ(ChooseSave(row.kind, local, row.server ? &*row.server : nullptr), row.choice) << &row - cases;
}

TEST(SaveChoice, WhatIsDamagedHereComesBackFromTheServer) {
  for (const bool isOnline : {true, false}) {
    PlayerGame game;
    DamageNewestFile(game);
    game.Restart(PlayerGame::Ending::Killed);
    // Takes away what was noted and sent while the damage was prepared, so that only what follows
    // is judged.
    game.TakeProblems(), game.Sent();
    game.Phone().isOnline = isOnline;
    DataManager::InitData();
    EXPECT_EQ(game.Player().Gem, 1);
    ResultOf(game, FindSaveToPlay(true, nullptr));
    DataManager::InitializeResolvedPlayerData();
    EXPECT_EQ(game.Player().Gem, isOnline ? 2 : 1);

    game.Phone().isOnline = true;
    // The network is back for both runs, so the only difference left is whether the server's copy
    // was read at the start. Having a network isn't enough to send.
    game.Run(5);
    EXPECT_EQ(GemsSent(game).empty(), !isOnline) << "the whole copy there is not replaced unseen";
  }
}

TEST(SaveChoice, WhoPlayedOnWithoutANetworkIsAskedOnlyWhenAnotherPhoneDidToo) {
  for (const bool didAnother : {false, true}) {
    PlayerGame game;
    game.Servers().On(Save, {});
    game.Player().Gem = 5;
    DataManager::SaveData();
    game.Run(1);
    // Read after the save went out, so this is the time the server's copy carries.
    const int64_t left = game.Player().UpdatedAt;
    // The bool adds 0 or 1 millisecond. With 0 the server has exactly what this device sent; with
    // 1 somebody else has saved since, and as the local save is unsent, that is enough to ask.
    game.Servers().On(Get, {.body = SaveWith(5, game.Player().CreateTimeString, left + didAnother)});
    game.Phone().isOnline = false;
    game.Run(300);
    game.Player().Gem = 6;
    DataManager::SaveData();
    game.Run(1);
    EXPECT_EQ(IsAskedWhichSave(game), didAnother);
    EXPECT_EQ(game.Player().Gem, 6);
  }
}

// The server's was stored by this very device, but isn't what was played on.
TEST(SaveChoice, WhoPlayedOnFromAnOlderCopyIsAskedBeforeTheWholeOneIsReplaced) {
  PlayerGame game;
  DamageNewestFile(game);
  // The process is killed next and can't write its preferences on the way out, so they have to be
  // on disk before.
  Preferences::Flush();
  game.Phone().isOnline = false;
  game.Restart(PlayerGame::Ending::Killed);
  Begin(game, true);
  EXPECT_EQ(game.Player().Gem, 1);
  game.Run(100);
  // This save is later than the server's copy, so age alone would let it win. That it went on from
  // the file before the damaged one is what brings up the question.
  DataManager::SaveData();
  game.Run(1);
  EXPECT_TRUE(IsAskedWhichSave(game));
  game.TakeProblems();
}

// Two phones played within the same minute may have gone different ways.
TEST(SaveChoice, WhatALaterCopyReplacesUnaskedIsKeptAside) {
  PlayerGame game;
  game.Player().Gem = 5;
  game.Servers().On(Save, {});
  // 9,000 milliseconds later is within the minute and the account is the same, so the server's
  // save wins unasked. The 5 gems would be lost if the local file weren't set aside.
  game.Servers().On(Get, {.body = SaveWith(6, game.Player().CreateTimeString, game.Player().UpdatedAt + 9000)});
  Begin(game, true);
  EXPECT_EQ(game.Player().Gem, 6);
  EXPECT_THAT(game.Disk().AllNames(), testing::Contains(testing::MatchesRegex("kept/.*/playerData.dat")));
}

// Another device may go on with the account while the player thinks.
TEST(SaveChoice, GoesByWhatTheServerHoldsByNow) {
  PlayerGame game(OnePack);
  game.Player().Gem = 5;
  game.Player().PurchasedProductIds = {"pack"};
  Window::SetShape({.size = {1080, 2400}});
  SessionManager::EnableSession(ExternalAuthProvider::Google, "g");
  // The question is filled from this answer, while the choice signs in and gets the next one. The
  // times 1 and 2 show that the save has changed in between.
  game.Servers().On("external-get", {.body = SaveWith(7000, Veteran, 1)});
  game.Servers().On("external-signin", {.body = SaveWith(7500, Veteran, 2)});
  const auto question = Instantiate(Templates::Get<UISelectAccountLayer>("screens/SelectAccount"));
  Task<bool> finding = FindSaveToPlay(true, question);
  game.Run(0.1);
  const auto cards = question->Owner().GetAllInChildren<SelectAccountItem>();
  // The first card is the local save and the second the server's. Choosing the local one would
  // overwrite 7,500 gems the player has only seen as 7,000.
  cards[0]->OnSelectAccount();
  game.Run(0.1);
  EXPECT_FALSE(finding.IsDone()) << "asked anew: nobody replaces what they haven't seen";
  EXPECT_EQ(cards[1]->Owner().FindChild("Gems/Value")->Get<Text>()->GetText(), "7,500");
  // The delay makes the moment between choice and answer visible: first the known save is taken,
  // 7,500 and 30 for the pack, and five seconds later the newer one, 7,600 and 30.
  game.Servers().On("external-signin", {.body = SaveWith(7600, Veteran, 3), .afterSeconds = 5});
  cards[1]->OnSelectAccount();
  game.Run(0.1);
  EXPECT_EQ(game.Player().Gem, 7530) << "what he has paid for comes along, also if the app ends now";
  game.Run(5);
  EXPECT_TRUE(finding.IsDone());
  EXPECT_EQ(game.Player().Gem, 7630);
  // The pack was added to two saves in turn, yet it may be announced only once.
  EXPECT_EQ(Purchases::TakeNews().size(), 1u) << "he is told once, too";
}

TEST(SaveChoice, TellsOfNothingThatCameAlongToASaveThatIsGivenUp) {
  PlayerGame game(OnePack);
  SessionManager::EnableSession(ExternalAuthProvider::Google, "g");
  game.Servers().On("external-get", {.body = SaveWith(7000, Veteran, 1, {"pack"})});
  game.Servers().On("external-signin", {.body = SaveWith(7000, Veteran, 2, {"pack"})});
  const auto question = Instantiate(Templates::Get<UISelectAccountLayer>("screens/SelectAccount"));
  Task<bool> finding = FindSaveToPlay(true, question);
  // Choosing the local save first would bring the account's pack to it, along with news of it. The
  // sign-in shows a changed save, the question returns, and the second choice gives the local save
  // up, so the news must go with it.
  for (const int card : {0, 1}) {  // another device goes on meanwhile, so he is asked twice
    game.Run(0.1);
    question->Owner().GetAllInChildren<SelectAccountItem>()[card]->OnSelectAccount();
  }
  game.Run(0.1);
  EXPECT_TRUE(finding.IsDone());
  EXPECT_EQ(game.Player().Gem, 7000) << "it has the pack already";
  EXPECT_THAT(Purchases::TakeNews(), testing::IsEmpty());
}

TEST(SaveChoice, WhoHasASaveDoesNotWaitForASlowServer) {
  PlayerGame game;
  game.Player().Gem = 5;
  game.Servers().On(Save, {});
  // The answer takes 8 seconds, longer than the start may wait when there is a save to play; the
  // measured time must stay below 5.
  game.Servers().On(Get, {.body = SaveWith(7000, Veteran, 1), .afterSeconds = 8});
  const double start = Time::RealNow();
  Begin(game, true);
  EXPECT_LT(Time::RealNow() - start, 5);
  EXPECT_EQ(game.Player().Gem, 5);
  EXPECT_THAT(GemsSent(game), testing::ElementsAre()) << "the server's save is not replaced unseen";
}

TEST(SaveChoice, ARecordIsTiedToTheAccountOfTheSessionAlone) {
  PlayerGame game;
  // This copy has no GoogleId, so the id checked below can only come from the session. Clearing
  // the session has to take it away again, even though the record already holds it.
  game.Servers().On("external-get", {.body = SaveWith(7, Veteran, 1)});  // as it was before it was linked
  SessionManager::EnableSession(ExternalAuthProvider::Google, "g");
  Begin(game, false);
  EXPECT_EQ(game.Player().GoogleId, "g") << "or the player would be told to link it";
  SessionManager::Clear();
  Begin(game, true);
  EXPECT_TRUE(game.Player().GoogleId.IsAbsent()) << "or the player could do nothing but unlink it";
}

// The account answers without a word.
TEST(FirstStart, OnlyWhoHasTheSaveOfASilentAccountMayReplaceIt) {
  PlayerGame game;
  // The empty answer to external-get is a success without a save. It doesn't prove that the
  // account is empty, so nothing may be written over it.
  for (const char* address : {Save, "external-save", "external-get"}) game.Servers().On(address, {});
  game.Servers().On(Get, {.body = SaveWith(3, Veteran, 1)});  // under the device, ages old
  SessionManager::EnableSession(ExternalAuthProvider::Google, "g");
  EXPECT_FALSE(Begin(game, false));
  EXPECT_EQ(game.Player().Gem, 3) << "better than nothing";
  EXPECT_THAT(GemsSent(game), testing::ElementsAre());

  for (const bool isOwn : {false, true}) {
    game.Restart();
    // Restart ends the session as well; it has to be back before the search, or the save would go
    // under the device.
    SessionManager::Restore();
    // The id in the record shows that this save belongs to the account, which is what permits
    // sending it. Without it the save stays here, as in the first part.
    if (isOwn) game.Player().GoogleId = "g";
    Begin(game, true);
    EXPECT_EQ(GemsSent(game).empty(), !isOwn);
  }
}

TEST(FirstStart, WithoutAnAnswerReplacesNothingOnTheServer) {
  using Answer = ScriptedHttp::Answer;
  // None of these is a 404, the answer that says there is no save. Even a success with an empty or
  // strange body must leave open whether one exists.
  for (const Answer& answer :
       {Answer{.status = 0}, Answer{.status = 500}, Answer{.status = 503}, Answer{.status = 401}, Answer{.body = ""},
        Answer{.body = "null"}, Answer{.body = "{}"}, Answer{.body = R"({"error":"maintenance"})"},
        Answer{.body = "<html>"}, Answer{.status = 302}}) {
    PlayerGame game;
    game.Servers().On(Save, {});
    game.Servers().On(Get, answer);
    EXPECT_FALSE(Begin(game, false));
    EXPECT_THAT(GemsSent(game), testing::ElementsAre()) << answer.status << answer.body;
    // The mark is kept in the preferences, so the debt to the server is remembered after the
    // restart below.
    EXPECT_TRUE(Preferences::Has(DataManager::PendingServerSaveKey));

    // The server can be read now, but its save is of another account, which takes a question
    // rather than a silent replacement.
    game.Servers().On(Get, {.body = SaveWith(7000, Veteran, 1)});  // years of progress, after all
    EXPECT_THAT(GemsSent(game), testing::ElementsAre()) << "until the player has chosen";

    game.Restart();  // the new account's file is there now; nobody can be asked
    game.Servers().On(Get, {.status = 500});
    Begin(game, true);
    EXPECT_THAT(GemsSent(game), testing::ElementsAre());
  }
}

TEST(FirstStart, GoesOnWithASaveThatDoesNotTellItsTime) {
  PlayerGame game;
  game.Servers().On(Save, {});
  // A time of 0 must not be mistaken for no save. As there is no local one to compare with, it is
  // taken as it is, and having been read it may be replaced by later saves.
  game.Servers().On(Get, {.body = SaveWith(7000, Veteran, 0)});
  EXPECT_FALSE(Begin(game, false));
  EXPECT_EQ(game.Player().Gem, 7000);
  EXPECT_THAT(GemsSent(game), testing::Contains(7000));
}

TEST(FirstStart, IsANewAccountWhenTheServerSaysSoOrThereIsNoNetwork) {
  PlayerGame game;
  game.Servers().On(Save, {});
  // The 404 settles that there is nothing to lose, so the new account with its 0 gems is sent at
  // once.
  game.Servers().On(Get, {.status = 404});
  EXPECT_TRUE(Begin(game, false));
  EXPECT_THAT(GemsSent(game), testing::ElementsAre(0));

  PlayerGame offline;
  offline.Phone().isOnline = false;
  EXPECT_TRUE(Begin(offline, false));
}

TEST(ServerCopy, IsReadBeforeItIsReplaced) {
  PlayerGame game;
  game.Player().Gem = 5;
  const std::string account = game.Player().CreateTimeString;
  const int64_t stored = game.Player().UpdatedAt;
  game.Servers().On(Save, {});
  // The start has no network, so the server's copy is still unread when the connection returns and
  // each save has to fetch it first.
  game.Phone().isOnline = false;
  Begin(game, true);
  game.Run(600);
  game.Phone().isOnline = true;

  game.Servers().On(Get, {.status = 500});
  EXPECT_THAT(GemsSent(game), testing::ElementsAre());
  // The local save is about 600 seconds on, so this copy is older than it but 300 seconds later
  // than the one it went on from. The second comparison counts, and the save is held back.
  game.Servers().On(Get, {.body = SaveWith(9, account, stored + 300'000)});  // this device went back to an older save
  EXPECT_THAT(GemsSent(game), testing::ElementsAre());
  EXPECT_THAT(GemsSent(game), testing::ElementsAre()) << "the question is still open";

  game.Restart();
  game.Phone().isOnline = false;
  Begin(game, true);
  game.Phone().isOnline = true;
  // Where this device came from, which ended while it was saving.
  game.Servers().On(Get, {.body = SaveWith(4, account, game.Player().UpdatedAt + 30'000)});
  // 30,000 milliseconds is within the minute and the account is the same, so the copy with 4 gems
  // may be replaced without a question.
  EXPECT_THAT(GemsSent(game), testing::ElementsAre(5));
}
