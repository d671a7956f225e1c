// One player on two devices, each a process of its own. Whatever single request fails, and however, the save that the
// player chose goes on, and what was not chosen by anybody is still somewhere.
#include <gmock/gmock.h>

#include <cstdlib>
#include <random>

#include "engine/base/format.h"
#include "tests/server/device_program.h"
#include "tests/support/game_server.h"

using namespace game;

namespace {

using Trouble = GameServer::Trouble;
constexpr Trouble Troubles[] = {Trouble::Fails, Trouble::LosesAnswer, Trouble::Silent, Trouble::Rubbish};

struct Story {
  std::string firstChooses, secondChooses;  // empty: nobody takes the account from the second
  int firstStage, secondStage, accountStage;
};

class TwoDevices {
 public:
  TwoDevices() : first_("first", server_.Address()), second_("second", server_.Address()) {}

  // Answers how many requests it took.
  int Play(const Story& story, int troubleAt, Trouble trouble) {
    server_.players.clear(), server_.accounts.clear();
    first_.Do("reset"), second_.Do("reset");
    const int before = server_.Served();
    server_.TroubleAt(troubleAt, trouble);

    first_.Do("play 5");
    Link(first_, "local");
    second_.Do("play 2");
    Link(second_, "server");
    EXPECT_EQ(second_.State().Stage, 5) << "the player goes on here";
    if (second_.Do("play 7").OwesSave) second_.Do("play 7");  // or the first one could not find it

    first_.Do("play 6");
    Settle(first_, story.firstChooses);
    second_.Do("play 8");
    if (!story.secondChooses.empty()) Settle(second_, story.secondChooses);
    Return(first_), Return(second_);

    Expect(first_, story.firstChooses, story.firstStage, 6);
    Expect(second_, story.secondChooses, story.secondStage, 8);
    const auto& account = server_.accounts.at({ExternalAuthProvider::Google, "one player"});
    EXPECT_EQ(FromJson<PlayerData>(account.player).MapStage, story.accountStage);
    return server_.Served() - before;
  }

 private:
  // What a player does who knows what they want, and tries again when something went wrong.
  static void Settle(DeviceProcess& device, const std::string& choice) {
    for (int tries = 0; tries < 8; ++tries) {
      const DeviceState& state = device.State();
      if (state.MustRestart) return void(device.Do("restart"));
      if (state.IsAsked)
        device.Do("choose " + choice);
      else if (!state.HasSession)
        device.Do("press");
      else if (choice == "local" && !state.OwesSave)
        return;
      else
        device.Do("play " + std::to_string(state.Stage));
    }
    ADD_FAILURE() << "it never comes to an end: " << ToJson(device.State());
  }
  static void Link(DeviceProcess& device, const std::string& choice) {
    device.Do("press");
    Settle(device, choice);
  }
  // Whoever comes back after the other device was played goes on with what it did there. What the server lacks it gets
  // at the next start, or at the one after that.
  static void Return(DeviceProcess& device) {
    if (device.Do("restart").IsAsked) Settle(device, "server");
    if (device.State().OwesSave) device.Do("restart");
  }
  static void Expect(const DeviceProcess& device, const std::string& choice, int stage, int givenUp) {
    const DeviceState& state = device.State();
    EXPECT_EQ(state.Stage, stage);
    EXPECT_FALSE(state.OwesSave);
    if (choice == "server" || choice == "cancel") {
      EXPECT_THAT(state.KeptAside, testing::Contains(givenUp));
    }
  }

  GameServer server_;
  DeviceProcess first_, second_;
};

class Stories : public testing::TestWithParam<Story> {};

}  // namespace

TEST_P(Stories, EndWellWithTheServerFailingAtEveryRequestInTurn) {
  TwoDevices devices;
  const int requests = devices.Play(GetParam(), 0, Trouble::None);
  ASSERT_GT(requests, 10);
  const size_t first = GetParam().firstChooses.size() + GetParam().secondChooses.size();  // another one in each story
  for (int request = 1; request <= requests && !HasFailure(); ++request) {
    const Trouble trouble = Troubles[(first + static_cast<size_t>(request)) % std::size(Troubles)];
    SCOPED_TRACE("trouble " + std::to_string(static_cast<int>(trouble)) + " at request " + std::to_string(request));
    devices.Play(GetParam(), request, trouble);
  }
}

INSTANTIATE_TEST_SUITE_P(TwoDevices, Stories,
                         testing::Values(Story{"server", "local", 8, 8, 8}, Story{"local", "server", 6, 6, 6},
                                         Story{"local", "cancel", 6, 1, 6}, Story{"cancel", "", 1, 8, 8}),
                         [](const auto& story) { return story.param.firstChooses + "_" + story.param.secondChooses; });

// ---- the next phone, to which a backup brings the game ----

TEST(TwoDevices, TheNextPhoneGoesOnWithWhatTheServerHasAndThenByItself) {
  GameServer server;
  DeviceProcess old("first", server.Address()), next("second", server.Address());
  old.Do("play 5");
  next.Do("online no");
  next.Do("inherit " + old.Folder());
  old.Do("play 7");  // after the backup
  next.Do("online yes");
  EXPECT_EQ(next.Do("restart").Stage, 7);

  next.Do("play 9"), old.Do("play 8");  // whoever has it now
  EXPECT_EQ(server.Player("first")->MapStage, 8);
  EXPECT_EQ(server.Player("second")->MapStage, 9);
  EXPECT_EQ(old.Do("restart").Stage, 8);
  EXPECT_EQ(next.Do("restart").Stage, 9);
}

// ---- whatever they do ----

namespace {

// The player wants to get on: asked which save goes on, it is the one that came further.
class Wanderers {
 public:
  // Answers what happened, when something was lost or there is no way on. Else nothing.
  std::string Wander(uint32_t seed) {
    random_.seed(seed), story_.clear(), furthest_ = 1;
    server_.TroubleAlways(Trouble::None);
    server_.players.clear(), server_.accounts.clear();
    for (int who : {0, 1}) Do(who, "reset"), Do(who, "online yes"), GetOn(who, 9);
    for (int deeds = 0; deeds < 16; ++deeds) {
      if (deeds == 5 && seed % 2 == 1) Inherit();
      if (UpTo(3) == 0) server_.TroubleAt(1 + UpTo(4), static_cast<Trouble>(1 + UpTo(AllTroubles)));
      DoSomething(UpTo(2));
    }
    server_.TroubleAlways(Trouble::None);
    bool isWell = true;
    for (int who : {0, 1, 0, 1}) Do(who, "online yes"), Do(who, "restart"), isWell = GetOn(who, 9);
    for (DeviceProcess& device : devices_) isWell &= device.State().Stage == AccountStage();
    return isWell && AccountStage() >= furthest_ ? "" : story_;
  }

 private:
  static constexpr int AllTroubles = static_cast<int>(Trouble::LosesAnswer);

  int UpTo(int64_t end) { return static_cast<int>(random_() % static_cast<uint32_t>(end)); }

  void Do(int who, const std::string& what) {
    const DeviceState& state = devices_[who].Do(what, 10 + UpTo(120));
    story_ += Format("{0}: {1} > {2}, account {3}\n", who, what, ToJson(state), AccountStage());
  }

  void Inherit() {
    Do(1, "inherit " + devices_[0].Folder());
    furthest_ = std::max(devices_[0].State().Stage, AccountStage());
  }

  void DoSomething(int who) {
    constexpr const char* Deeds[] = {"restart", "kill", "online no", "online yes", "lose"};
    const int deed = UpTo(2 * std::ssize(Deeds)), stage = devices_[who].State().Stage;
    if (deed < std::ssize(Deeds)) {
      Do(who, Deeds[deed]);
      if (deed == 4) furthest_ = std::max(devices_[1 - who].State().Stage, AccountStage());
    } else if (deed % 2 == 0 || !CanPlay(devices_[who].State())) {
      GetOn(who, 3);
    } else {
      Do(who, Format("play {0}", stage + 1 + UpTo(3)));
      furthest_ = std::max(furthest_, devices_[who].State().Stage);
    }
  }
  static bool CanPlay(const DeviceState& state) { return !state.IsAsked && !state.MustRestart; }

  // Whether everything is settled after so many steps.
  bool GetOn(int who, int steps) {
    for (; steps > 0; --steps) {
      const DeviceState& state = devices_[who].State();
      if (state.MustRestart)
        Do(who, "restart");
      else if (state.IsAsked)
        Do(who, "choose better");
      else if (!state.HasSession)
        Do(who, "press");
      else if (state.OwesSave)
        Do(who, Format("play {0}", state.Stage));
      else
        return true;
    }
    return false;
  }
  int AccountStage() {
    const auto account = server_.accounts.find({ExternalAuthProvider::Google, "one player"});
    const bool isThere = account != server_.accounts.end() && !account->second.player.empty();
    return isThere ? PlayerFromJson(account->second.player)->MapStage : 0;
  }

  std::mt19937 random_;
  GameServer server_;
  DeviceProcess devices_[2] = {{"first", server_.Address()}, {"second", server_.Address()}};
  std::string story_;
  int furthest_ = 1;
};

}  // namespace

// SEEDS=1000 build/test_server --gtest_filter=*Whatever*     takes minutes, and finds what nobody thought of.
TEST(TwoDevices, LoseNothingWhateverTheyDo) {
  const char* const seeds = std::getenv("SEEDS");
  Wanderers devices;
  for (int seed = 0; seed < (seeds ? std::atoi(seeds) : 20) && !HasFailure(); ++seed)
    EXPECT_EQ(devices.Wander(static_cast<uint32_t>(seed)), "") << "seed " << seed;
}
