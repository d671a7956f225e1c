// Packs for money, bought by touches in a store that behaves in every way that stores do.
#include "services/purchases.h"

#include <gmock/gmock.h>

#include "analytics/iap_tracking_data.h"
#include "analytics/tracking_service.h"
#include "config/records/equipment_kinds.h"
#include "core/game_mode.h"
#include "playerdata/wallet/data_manager_purchases.h"
#include "server/account_link_manager.h"
#include "server/session_manager.h"
#include "tests/screens/screen_game.h"
#include "tests/support/test_services.h"

using namespace game;
using enum StoreManner;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr LayerType Page = LayerType::StarterPack;
// Has to equal the reward of pack 201 in the configuration that Buying passes on.
constexpr int Gems = 300;

// Turns what is tracked into short lines. It also remembers the session of the latest action, so
// that a payment can be matched with the touch that led to it; the action therefore has to come
// first.
struct Reports : ITrackingProvider {
  std::vector<std::string> lines;
  void TrackIapShow(const IAPShowTrackingData& show) override {
    lines.push_back(Format("{0} by {1} shows {2}", show.Placement, show.TriggerType, show.ProductIds));
  }
  void TrackIapAction(const IAPActionTrackingData& action) override {
    session = action.IapSessionId;
    lines.push_back(action.Action + " " + action.ProductIds);
  }
  void TrackIapSuccess(const IAPTrackingData& paid) override {
    // A payment is whole when it has a transaction, a token and the session of the latest action.
    // Otherwise its line gets an ending that no test expects, and the comparison fails.
    const bool isWhole = !paid.TransactionId.empty() && !paid.PurchaseToken.empty() && paid.IapSessionId == session;
    lines.push_back(
        Format("paid {0:0.00} {1}{2}", paid.LocalizedPrice, paid.RegionPrice, isWhole ? "" : ", but lacks a part"));
  }
  void TrackIapFail(const IAPTrackingData& purchase, const std::string& reason) override {
    lines.push_back(purchase.ProductId + " " + reason);
  }
  std::string session;
};

// The store sells pack 201 as "starter" for 2.99, and the timed offer makes its page available.
// The saves get an answer from the start, because a purchase is finished in the store after the
// server has taken the save that holds it.
struct Buying : ScreenGame {
  Buying()
      : ScreenGame(R"({"timedOfferConfigSO": {"TimedOfferConfigs": [{"PackId": 201, "DurationSeconds": 600000}]},
          "IAPProductSO": {"Products": [{"PackID": 201, "ProductId": "starter", "RealPrice": 2.99,
            "Rewards": [{"RewardType": "Gem", "Quantity": 300}]}]}})") {
    game.Servers().On("player/save", {});
    Begin();
  }
  // Runs at the first start and again after each Restart. The reports are added before the page
  // opens; later, they would miss that it was shown.
  void Begin() {
    TrackingService::AddProvider(reports);
    OpenScreens();
    Purchases::Begin();
    Layers().ShowStarterPackLayer("click");
  }
  // The app is killed, not closed, so the next start has just what was already stored. The three
  // seconds give the store time to tell again of what is unfinished.
  void Restart() {
    game.Restart(PlayerGame::Ending::Killed);
    Begin();
    game.Run(3);
  }
  // As a player who pays, or thinks better of it.
  void Buy(const char* answer = "Pay") {
    Touch(Page, "Panel/Pack/Buy");
    // The card comes some frames after the touch. A failed ASSERT leaves this function but not the
    // test that called it, which goes on with its next line.
    ASSERT_TRUE(game.RunUntil([this] { return store->Card() != nullptr; }, 2));
    game.Run(0.5);
    Tap(store->Card()->FindChild(Format("Panel/{0}", answer)));
    game.Run(0.5);
  }
  std::vector<std::string> Reported() { return std::exchange(reports->lines, {}); }

  // Members are made in the order of their declaration and before the constructor's body, so the
  // services exist before the store is opened, and the reports before Begin adds them.
  TestServices services;
  std::shared_ptr<TestStore> store = TestServices::OpenStore();
  std::shared_ptr<Reports> reports = std::make_shared<Reports>();
};

}  // namespace

TEST_F(Buying, GivesWhatWasPaidOnceHoweverTheStoreAnswers) {
  // The three numbers are the gems right after the answer, after the wait in the same session, and
  // after further starts. Late and Lost differ in the middle one: the first arrives while the app
  // still runs, the second at the next start.
  const struct {
    StoreManner manner;
    const char* answer;
    int atOnce, later, afterAnotherStart;
    const char* message;
  } rows[] = {{Fine, "Pay", Gems, Gems, Gems, ""},
              {Fine, "Cancel", 0, 0, 0, ""},
              {Refuses, "Pay", 0, 0, 0, "The purchase didn't go through."},
              {TellsTwice, "Pay", Gems, Gems, Gems, ""},
              {Late, "Pay", 0, Gems, Gems, "The payment isn't confirmed yet. Your purchase will follow."},
              {Lost, "Pay", 0, 0, Gems, "The payment isn't confirmed yet. Your purchase will follow."}};
  for (const auto& [manner, answer, atOnce, later, afterAnotherStart, message] : rows) {
    SCOPED_TRACE(Format("{0}, {1}", NameOf(manner), answer));
    // Each row begins with a new save that has no gems and doesn't own the pack, or the page would
    // not open again.
    DataManager::PlayerData = PlayerData{.CreateTimeString = "2026-01-01 00:00:00"};
    store->manner = manner;
    Layers().ShowStarterPackLayer("click");
    Buy(answer);
    EXPECT_EQ(game.Player().Gem, atOnce);
    EXPECT_EQ(IsOpen(Page), atOnce == 0) << "nobody is offered what he has";
    EXPECT_EQ(IsOpen(LayerType::Reward), atOnce > 0);
    const bool isAnswered = manner != Late && manner != Lost;
    EXPECT_EQ(Purchases::IsAsking(), !isAnswered);
    // The asking gives up within 62 seconds and leaves its message, though the payment may still
    // follow.
    if (!isAnswered) game.Run(62);
    EXPECT_FALSE(Purchases::IsAsking());
    EXPECT_EQ(TakeMessage(), message);
    game.Run(15);
    EXPECT_EQ(game.Player().Gem, later);
    EXPECT_EQ(IsOpen(LayerType::Reward), later > 0) << "he is told of what came late, too";
    store->manner = Fine;
    // The first start brings what is still due, and the second shows that it isn't given again.
    for (int start = 0; start < 2; ++start) {
      Restart();
      EXPECT_EQ(game.Player().Gem, afterAnotherStart);
      EXPECT_THAT(store->Unfinished(), IsEmpty());
    }
  }
}

// A store may take its time.
TEST_F(Buying, WhoFightsByThenIsToldWhenHeIsBack) {
  // The using declaration makes an inherited member public here, so that the test can set the mode
  // directly.
  struct Modes : GameMode {
    using GameMode::SetActive;
  };
  Modes::SetActive(GameModeType::Survival);
  Buy();
  // The gems are given during the fight; just the reward screen waits for its end.
  EXPECT_EQ(game.Player().Gem, Gems);
  EXPECT_FALSE(IsOpen(LayerType::Reward));
  Modes::SetActive(GameModeType::None);
  // Closing some other layer is the occasion on which the waiting reward is shown.
  Layers().ShowRatingLayer();
  Layers().HideLayer(LayerType::Rating);  // whatever he closes there
  game.Run(1);
  EXPECT_TRUE(IsOpen(LayerType::Reward));
}

TEST_F(Buying, IsReportedOnceFromTheOfferToThePayment) {
  EXPECT_THAT(Reported(), ElementsAre("starter_pack by click shows starter"));
  // The page stays open after a cancelled purchase, so the second one starts from it without
  // another "shows" line.
  Buy("Cancel");
  EXPECT_THAT(Reported(), ElementsAre("buy starter", "starter cancelled"));
  store->manner = TellsTwice;
  Buy();
  game.Run(2);
  EXPECT_THAT(Reported(), ElementsAre("buy starter", "paid 2.99 USD"));
}

// Whichever change of a file is the last one that the phone makes.
TEST_F(Buying, SurvivesAKillAtAnyMoment) {
  // One round for each change of a file: last is the number of changes that still succeed. The 1
  // merely lets the first round begin; after it, changes holds what was counted. The loop ends
  // once no later change is left to refuse.
  for (int last = 0, changes = 1; last < changes; ++last) {
    // A creation time of its own makes each round's save another player's, so that a purchase from
    // an earlier round isn't taken for his.
    DataManager::PlayerData = PlayerData{.CreateTimeString = Format("2026-01-01 00:00:{0:D2}", last)};
    Layers().ShowStarterPackLayer("click");
    game.Run(1);
    changes = 0;
    const auto count = [&changes, last](std::string_view, const std::string&) {
      // With last at 2, the changes counted as 0 and 1 go through, and the third and all after it
      // throw, as if the phone had gone off between them.
      if (changes++ >= last) throw std::runtime_error("the phone is off");
    };
    const auto usual = std::exchange(game.Disk().onChange, count);
    Buy();
    game.Run(2);
    // The usual handler has to be back before the restart, which needs to write again.
    game.Disk().onChange = usual;
    for (int start = 0; start < 2; ++start) {
      Restart();
      EXPECT_EQ(game.Player().Gem, Gems) << last;
      EXPECT_THAT(store->Unfinished(), IsEmpty()) << last;
    }
    // The refused writes have left problems behind; they are expected and are taken away here.
    game.TakeProblems();
  }
}

TEST_F(Buying, AFullDiskKeepsThePurchaseOpenUntilThereIsRoom) {
  const auto usual = game.Disk().onChange;
  // Just the player's save is refused; other files can still be written.
  game.Disk().onChange = [](std::string_view, const std::string& name) {
    if (name.starts_with("playerData")) throw std::runtime_error("disk full");
  };
  Buy();
  game.Run(200);
  // He has the gems in memory, but the store must not be told that it is finished while no file
  // holds them.
  EXPECT_EQ(game.Player().Gem, Gems);
  EXPECT_EQ(store->Unfinished().size(), 1u);
  game.Disk().onChange = usual;
  // The save is tried again within a minute, and then the purchase can be finished.
  game.Run(61);
  EXPECT_THAT(store->Unfinished(), IsEmpty());
  Restart();
  EXPECT_EQ(game.Player().Gem, Gems);
  game.TakeProblems();
}

TEST_F(Buying, ASaveThatTheServersReplacesTakesNothingPaidAlong) {
  DataManager::SaveData();
  game.Run(1);
  // The save as it was before the purchase, to be brought back below.
  const std::string atServer = ToJson(*DataManager::PlayerData);
  game.Servers().On("player/save", {.status = 500});
  Buy();
  game.Run(100);
  EXPECT_EQ(game.Player().Gem, Gems);
  EXPECT_EQ(store->Unfinished().size(), 1u) << "the server has never heard of it";

  // This takes the gems away again. As the purchase is still open in the store, the next start can
  // give them once more.
  DataManager::SetPlayerDataOverride(PlayerFromJson(atServer), true);
  game.Run(100);
  EXPECT_EQ(store->Unfinished().size(), 1u);
  game.Servers().On("player/save", {});
  for (int start = 0; start < 2; ++start) {
    Restart();
    EXPECT_EQ(game.Player().Gem, Gems);
    EXPECT_THAT(store->Unfinished(), IsEmpty());
  }
}

TEST_F(Buying, StaysOpenWhileAnotherDeviceHasTheAccount) {
  game.Servers().On("external-save", {.status = 401});
  // The session has to be on before the purchase, so that the refused save tells the app that it
  // has lost the account.
  SessionManager::EnableSession(ExternalAuthProvider::Google, "g");
  Buy();
  game.Run(130);
  EXPECT_EQ(store->Unfinished().size(), 1u) << "he may leave the account to it, and begin anew";
  SessionManager::ForgetLostSession();  // this save goes on
  game.Run(61);
  EXPECT_THAT(store->Unfinished(), IsEmpty());
}

// He has bought it as a guest, and goes on with what his account held. The store may still tell of it at each start.
TEST_F(Buying, ComesAlongToTheSaveThatThePlayerPrefers) {
  game.Servers().On("player/save", {.status = 500});
  Buy();
  // An older save of another account, with 7000 gems and without the pack.
  const std::string other = R"({"DeviceId": "d", "CreateTimeString": "2024-01-01 00:00:00", "Gem": 7000})";
  AccountLinkManager::ApplyRemotePlayerData(other);
  EXPECT_EQ(game.Player().Gem, 7000 + Gems);
  // His own save is applied once more, now with the pack in it: 7300 must not become 7600.
  AccountLinkManager::ApplyRemotePlayerData(ToJson(game.Player()));
  game.Run(1);
  for (int start = 0; start < 2; ++start) {
    EXPECT_EQ(game.Player().Gem, 7000 + Gems);
    EXPECT_EQ(Purchases::PriceOf(201), "") << "he has it";
    // After a day an unclaimed purchase goes to whoever plays, as a later test shows; this one is
    // claimed and must not be given again.
    game.TurnClock(86'400);  // and whoever plays here is given what nobody took
    Restart();
  }
}

// A store may give the money back when that takes days.
TEST_F(Buying, IsFinishedByTheSaveThatItCameAlongTo) {
  game.Servers().On("player/save", {.status = 500});
  Buy();
  // This save has no gems of its own, so the 300 found at the end are those of the purchase.
  AccountLinkManager::ApplyRemotePlayerData(R"({"DeviceId": "d", "CreateTimeString": "2024-01-01 00:00:00"})");
  game.Run(1);
  game.Servers().On("player/save", {});
  Restart();
  EXPECT_EQ(game.Player().Gem, Gems);
  EXPECT_THAT(store->Unfinished(), IsEmpty());
}

TEST_F(Buying, WaitsForWhoPaidAndOnlyThenForWhoPlaysOnHisPhone) {
  // Plays as the account with this creation time, which is what tells the players apart, since the
  // device is the same for all. The save is a new one without gems at each call, so the result is
  // what this start has given.
  const auto play = [this](const char* began) {
    DataManager::SetPlayerDataOverride(PlayerData{.DeviceId = "d", .CreateTimeString = began}, true);
    game.Run(1);
    Restart();
    return game.Player().Gem;
  };
  // The store stays like this for the whole test, so a payment is heard of at a start and not
  // while the app runs.
  store->manner = Lost;
  EXPECT_EQ(play("2025-01-01 00:00:00"), 0);
  Buy();
  EXPECT_EQ(play("2025-02-02 00:00:00"), 0) << "his brother";
  EXPECT_EQ(play("2025-01-01 00:00:00"), Gems);

  Layers().ShowStarterPackLayer("click");
  EXPECT_EQ(play("2025-03-03 00:00:00"), 0);
  Buy();
  EXPECT_EQ(play("2025-04-04 00:00:00"), 0);
  // One day is the time for which a purchase waits for the one who paid.
  game.TurnClock(86'400);
  EXPECT_EQ(play("2025-04-04 00:00:00"), Gems) << "the other account is gone for good";
  // Even the one who paid gets nothing now, since the purchase has been given away.
  EXPECT_EQ(play("2025-03-03 00:00:00"), 0);
}

TEST_F(Buying, NeedsAStoreThatSellsIt) {
  EXPECT_EQ(Purchases::PriceOf(201), "$2.99");
  EXPECT_EQ(TextAt(Page, "Panel/Pack/Buy/Label"), "$2.99");
  // A pack that isn't among the products has an empty price.
  EXPECT_EQ(Purchases::PriceOf(202), "");
  game.Phone().isOnline = false;
  // Touch and not Buy, because no card will come to wait for.
  Touch(Page, "Panel/Pack/Buy");
  EXPECT_EQ(TakeMessage(), "No internet connection.");
  OutsideServices::Now().Store = nullptr;
  // The page has to be closed first, or it would still be open from before.
  Layers().HideLayer(Page);
  Layers().ShowStarterPackLayer("click");
  EXPECT_FALSE(IsOpen(Page));
  game.Run(2);
  EXPECT_FALSE(IsShown(LayerType::HUD, "Area/StarterPack"));
}
