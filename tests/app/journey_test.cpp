// One player with two phones, by touches through the real scenes. Whatever fails on the way, and whenever the app is
// killed, the player gets into the game and goes on with everything that was earned.
//   PICTURES=/tmp build/test_app --gtest_filter=Journey.From*      leaves pictures of the questions
#include <gmock/gmock.h>

#include "engine/screen/button.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "screens/account/setting_external_account_button.h"
#include "screens/account/ui_select_account_layer.h"
#include "server/session_manager.h"
#include "start/selection/ui_select_character_layer.h"
#include "tests/support/finger.h"
#include "tests/support/game_server.h"
#include "tests/support/made_object.h"
#include "tests/support/running_game.h"
#include "tests/support/shelf.h"
#include "ui/layer_manager.h"

using namespace game;

namespace {

using Trouble = GameServer::Trouble;

// What stays with a phone while the other one is played.
struct Phone {
  std::string identity;
  // Shared, so that a phone taken up a second time finds its files as they were left, even though
  // the phone itself is const.
  std::shared_ptr<MemoryFiles> files = std::make_shared<MemoryFiles>();
};

// Joins the game, a simulated server and a player who answers whatever is asked. Take changes
// phones, PlayUntil is the loop that also restarts a killed or quitting game, and Earn, Link and
// WaitForServer are goals handed to that loop.
class Journey : public testing::Test {
 protected:
  Journey() {
    game_.UseNetwork();
    game_.Phone().isOnline = true;
    // Stands in for the first map with a single box: 2 high around -1, so its top is at 0, and 12
    // by 12 around z = -75.
    shelf_.Put("scenes/World_01_Biome_01.json", R"({"objects": [
        {"name": "Ground", "layer": "Map", "position": [0, -1, -75], "components": {"BoxCollider": {"size": [12, 2, 12]}}}]})");
    ContentFiles::SetFolders({"content", shelf_.Folder()});
  }
  // The game dies before its file store is taken away.
  ~Journey() override {
    game_.Kill();
    Files::SetStore(nullptr);
  }

  // Can be called twice in a row, as Go followed by Take does: the flag lets only a running game
  // be quit. Time passes in either case.
  void PutAway() {
    if (std::exchange(isRunning_, false)) game_.Quit();
    game_.Pass(300);
  }
  // The order matters: the old game ends on its own files, and only then do the files and the
  // identity change for the next start.
  void Take(const Phone& phone) {
    PutAway();
    Files::SetStore(phone.files);
    game_.Phone().identity = phone.identity;
    Begin();
  }
  // Also used after a kill, when there is nothing to quit. Both phones get the same external id,
  // which is why they meet in one account.
  void Begin() {
    isRunning_ = true;
    server_.Serve();
    Preferences::SetText("EditorExternalId_Google", "one player");
    game_.Start();
  }

  // Plays, and does what the screens ask for, until it is done.
  template <class Condition>
  void PlayUntil(const char* what, Condition isDone) {
    // At most 3000 turns of 0.1, so a step that hangs ends as a failure instead of blocking the
    // run.
    for (int tenths = 0; tenths < 3000; ++tenths) {
      game_.RunUntil([] { return false; }, 0.1);
      if (server_.Served() >= killedAt_) {
        // Reset before the restart, so one setting kills the app once.
        killedAt_ = INT_MAX;
        game_.Kill();
        Begin();
      } else if (Loop::IsQuitting()) {
        game_.Quit();
        Begin();
      } else if (!AnswerScreens() && RunningGame::IsInWorld() && isDone()) {
        // Reached only when no screen wanted an answer, the hero is in the world and the goal
        // holds. Goals may therefore use the player data without checking for it.
        return;
      }
    }
    ADD_FAILURE() << "locked out: " << what;
  }

  // The number is the total to own, not what to add: with 100 gems, Earn(200) adds 100. The gap is
  // worked out afresh on each turn, so gems lost to a kill or to the choice of another save are
  // earned again, and it is done only on a turn that finds nothing missing.
  void Earn(int gems) {
    PlayUntil("earning", [=] {
      const int missing = gems - DataManager::PlayerData->Gem;
      if (missing > 0) DataManager::TryOwnGem(missing, "quest"), DataManager::SaveData();
      return missing == 0;
    });
  }
  void Link() {
    PlayUntil("linking", [this] {
      if (SessionManager::IsActive()) return true;
      const auto layers = LayerManager::Instance();
      // A message on the screen is put away first, and the button is tried again on a later turn.
      if (layers->IsLayerActive(LayerType::Feedback)) return layers->HideLayer(LayerType::Feedback), false;
      // After a restart the old button is gone and the Ref empty, so a new one is made.
      if (!button_)
        button_ = MakeObject(R"({"from": "screens/base/button", "components": {
            "Canvas": {"overrideSorting": true, "sortingOrder": 11}, "SettingExternalAccountButton": {}}})",
                             Ref<SceneObject>(layers->Owner()));
      if (Finger::WhyOutOfReach(button_).empty()) Tap(button_);  // while the game works, it lies under a curtain
      return false;
    });
  }
  // The key marks a save that still waits to be sent; once it is gone, the server's copy can be
  // checked.
  void WaitForServer() {
    PlayUntil("the server", [] { return !Preferences::Has(DataManager::PendingServerSaveKey); });
  }
  static int Gems() { return DataManager::PlayerData->Gem; }
  // Reads the server's own record. It throws if the account was never made, so it belongs after a
  // Link.
  int GemsOfAccount() const {
    return PlayerFromJson(server_.accounts.at({ExternalAuthProvider::Google, "one player"}).player)->Gem;
  }

  // The places where the player had to choose between two saves, in order.
  std::vector<std::string> asked_;
  RunningGame game_{"Journey"};
  GameServer server_;
  double ponders_ = 0;      // how long the player thinks about a question
  int killedAt_ = INT_MAX;  // as soon as the server has served that many requests

 private:
  // Reads what the card shows rather than the data behind it; "1,200" loses its comma and becomes
  // 1200.
  static int GemsOn(const Ref<SceneObject>& card) {
    std::string text = card->FindChild("Gems/Value")->Get<Text>()->GetText();
    std::erase(text, ',');
    return std::stoi(text);
  }
  void ChooseTheBetter(const char* where, const Ref<SceneObject>& one, const Ref<SceneObject>& other) {
    asked_.push_back(where);
    game_.Keep(where, 1);
    if (ponders_ > 0) {
      const int before = GemsOfAccount();
      // Run instead of PlayUntil, since the latter would answer the question again from within.
      game_.Run(ponders_);
      EXPECT_EQ(GemsOfAccount(), before) << "nothing is sent until the player has chosen";
    }
    // With equal gems the first card is taken.
    Tap(GemsOn(one) >= GemsOn(other) ? one : other);
  }

  // Whether there was something to answer.
  bool AnswerScreens() {
    if (const auto question = FindFirst<UISelectAccountLayer>()) {
      const auto cards = question->Owner().GetAllInChildren<SelectAccountItem>();
      ChooseTheBetter("at the start", Ref(cards[0]->Owner()), Ref(cards[1]->Owner()));
      return true;
    }
    if (const auto choice = FindFirst<UISelectCharacterLayer>()) {
      Tap(choice->Owner().FindChild("Start"));
      return true;
    }
    const auto layers = LayerManager::Instance();
    // The layers below are answered only in the world; the two screens above come before it.
    if (!layers || !RunningGame::IsInWorld()) return false;
    if (const auto popup = layers->GetLayer(LayerType::Confirmation)) {
      Tap(popup->Owner().FindChild("Panel/Buttons/Yes"));
      return true;
    }
    if (const auto question = layers->GetLayer(LayerType::SessionConflict)) {
      ChooseTheBetter("in the game", question->Owner().FindChild("Panel/Local"),
                      question->Owner().FindChild("Panel/Server"));
      return true;
    }
    return false;
  }

  Shelf shelf_;
  Ref<SceneObject> button_;
  bool isRunning_ = false;
};

}  // namespace

TEST_F(Journey, FromAFirstStartWithoutANetworkToAnotherPhoneAndBack) {
  const Phone first{"first"}, second{"second"};
  ponders_ = 60;
  game_.Phone().isOnline = false;
  Take(first);
  Earn(100);
  game_.Run(120);
  game_.Phone().isOnline = true;
  WaitForServer();
  // Not linked yet, so the save lies under the phone's own identity.
  EXPECT_EQ(server_.Player("first")->Gem, 100);
  EXPECT_TRUE(DataManager::HasServerTimeSnapshot());
  Link();
  // The account was still empty, so there was nothing to choose between.
  EXPECT_THAT(asked_, testing::ElementsAre());

  Take(second);
  Link();
  EXPECT_EQ(Gems(), 100) << "the player goes on here";
  Earn(200);
  WaitForServer();
  // The second phone starts with nothing while the account holds 100, so linking brings up the
  // question.
  EXPECT_THAT(std::exchange(asked_, {}), testing::ElementsAre("in the game"));

  Take(first);
  Earn(300);
  // This phone still has its 100 and the account 200 by now. The player takes the 200 and earns
  // the rest.
  EXPECT_THAT(std::exchange(asked_, {}), testing::ElementsAre("at the start"));
  WaitForServer();
  EXPECT_EQ(GemsOfAccount(), 300);
}

// ---- whatever fails on the way ----

constexpr Trouble Troubles[] = {Trouble::Fails, Trouble::LosesAnswer, Trouble::Rubbish, Trouble::Silent,
                                Trouble::None};  // the app is killed
class TroubledJourney : public Journey, public testing::WithParamInterface<int> {
 protected:
  // What one phone earned goes on with the other, as soon as the server has it.
  void Go() {
    const Phone first{"first"}, second{"second"};
    // Ends the game of the last round before the server is emptied, so that its save is not
    // written into the new round.
    PutAway();
    server_.players.clear(), server_.accounts.clear();
    game_.Phone().isOnline = true;
    for (int gems = 100; gems <= 300; gems += 100) {
      // 100 on the first phone, 200 on the second, 300 on the first again, so progress has to
      // cross over in both directions.
      Take(gems == 200 ? second : first);
      Link();
      Earn(gems);
      EXPECT_EQ(Gems(), gems);
      WaitForServer();
    }
    EXPECT_EQ(GemsOfAccount(), 300);
  }
};

// Each of the troubles meets its share of the requests.
TEST_P(TroubledJourney, EndsWell) {
  const Trouble trouble = Troubles[GetParam()];
  // The server's count goes on through the rounds, so a round's share is the difference. This
  // first round runs undisturbed and shows how many requests there are to spoil.
  const int before = server_.Served();
  Go();
  const int requests = server_.Served() - before;
  ASSERT_GT(requests, 10);
  // The five parameters share out the requests: parameter 0 takes 1, 6, 11 and so on, parameter 4
  // takes 5, 10, 15. Together they meet each request once. A failure ends the loop, as later
  // rounds would start from a broken state.
  for (int request = 1 + GetParam(); request <= requests && !HasFailure(); request += std::ssize(Troubles)) {
    SCOPED_TRACE(Format("trouble {0} at request {1}", static_cast<int>(trouble), request));
    // killedAt_ is compared with the running count: with 40 served so far and request 5, the app
    // dies once 45 are served.
    if (trouble == Trouble::None)
      killedAt_ = server_.Served() + request;
    else
      server_.TroubleAt(request, trouble);
    Go();
  }
}
INSTANTIATE_TEST_SUITE_P(EachTrouble, TroubledJourney, testing::Range(0, static_cast<int>(std::ssize(Troubles))));
