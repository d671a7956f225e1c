/*
 * Checks that a session outlives the program, that a takeover from elsewhere ends it, and what the
 * sign-in providers answer. SessionManager keeps its state in statics and in Preferences, so
 * game.Kill() followed by Restore() plays the part of a new run. The provider tests start a task,
 * let the game run until it is done and compare the id it yields, where an empty one means nobody
 * is signed in. The phone's own service is replaced by a fake whose answers the test gives by
 * hand.
 */
#include "server/session_manager.h"

#include <gmock/gmock.h>

#include "core/game_config.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "server/external_auth_provider.h"
#include "tests/support/results.h"

using namespace game;
using testing::ElementsAre;

namespace {

constexpr auto Google = ExternalAuthProvider::Google;

std::vector<std::string> kicked;
// Notes the call before it throws, so one listener shows both that it was told and that its
// failure doesn't reach HandleSessionKicked's caller.
void NoteKicked(ExternalAuthProvider provider, const std::string& externalId) {
  kicked.push_back(std::string(NameOf(provider)) + " " + externalId);
  throw std::runtime_error("a listener stumbled");
}

}  // namespace

TEST(Sessions, LastAcrossRunsUntilTheyEnd) {
  SteppedGame game;
  SessionManager::EnableSession(Google, "g1");
  game.Kill();
  EXPECT_FALSE(SessionManager::IsActive());
  SessionManager::Restore();
  EXPECT_TRUE(SessionManager::IsActive());
  EXPECT_EQ(SessionManager::LinkedExternalId(), "g1");
  // Provider and external id have keys of their own. With the provider gone the id is still
  // stored, yet Restore must not make a session of half a record.
  Preferences::Remove("ActiveSessionProvider_FN");
  SessionManager::Restore();
  EXPECT_FALSE(SessionManager::IsActive()) << "nobody knows at which service";
  SessionManager::Clear();
  game.Kill();
  SessionManager::Restore();
  EXPECT_EQ(SessionManager::LinkedExternalId(), "");
}

TEST(Sessions, ATakeoverEndsTheSessionAndIsToldOnce) {
  SteppedGame game;
  SessionManager::OnSessionKicked.Add(&NoteKicked);
  // The link without a session is not enough for a kick to be told. The 5 is there to be found
  // again: a takeover empties GoogleId but leaves the time of linking.
  DataManager::PlayerData = PlayerData{.GoogleId = "g1", .GoogleLinkedAtUnixMs = 5};
  SessionManager::HandleSessionKicked();
  EXPECT_THAT(kicked, ElementsAre()) << "there was no session";
  SessionManager::EnableSession(Google, "g1");
  SessionManager::HandleSessionKicked();
  // The first call has ended the session, so this one finds none: one entry in kicked and one
  // logged problem, not two.
  SessionManager::HandleSessionKicked();
  EXPECT_THAT(std::exchange(kicked, {}), ElementsAre("Google g1"));
  EXPECT_TRUE(DataManager::PlayerData->GoogleId.IsAbsent());
  EXPECT_EQ(DataManager::PlayerData->GoogleLinkedAtUnixMs, 5);
  EXPECT_FALSE(Preferences::Has("ActiveSessionExternalId_FN"));
  EXPECT_EQ(game.TakeProblems().size(), 1u) << "the listener's failure is logged";
  game.Kill();
  EXPECT_EQ(SessionManager::LostSession()->externalId, "g1") << "nobody has said how to go on";
  SessionManager::EnableSession(Google, "g2");
  EXPECT_FALSE(SessionManager::LostSession());
}

// ---- signing in ----

TEST(SignIn, AMadeUpAccountStaysUntilTheSignOut) {
  SteppedGame game;
  EditorAuthProvider provider(Google);
  // Made from the device's id, so the same account can be expected again after the Kill.
  const std::string id = "editor_Google_" + GameConfig::DeviceId();
  EXPECT_EQ(ResultOf(game, provider.SignInSilentAsync()), "");
  EXPECT_EQ(ResultOf(game, provider.SignInInteractiveAsync()), id);
  game.Kill();
  EXPECT_EQ(ResultOf(game, provider.SignInSilentAsync()), id);
  EXPECT_EQ(ResultOf(game, provider.GetDisplayNameAsync()), "GoogleEditor");
  Finish(game, provider.SignOutAsync());
  EXPECT_EQ(ResultOf(game, provider.SignInSilentAsync()), "");
  EXPECT_EQ(ResultOf(game, provider.GetDisplayNameAsync()), "");
}

namespace {

// Keeps the callback instead of calling it, so the test decides when the answer comes, or that it
// never does.
struct FakeGamesService : PlatformGamesService {
  bool isAuthenticated = false;
  OnAnswer onAnswer;
  std::vector<std::string> calls;
  void Activate() override { calls.push_back("activate"); }
  bool IsAuthenticated() override { return isAuthenticated; }
  void Authenticate(OnAnswer answer) override { calls.push_back("silent"), onAnswer = std::move(answer); }
  void ManuallyAuthenticate(OnAnswer answer) override { calls.push_back("asks"), onAnswer = std::move(answer); }
  std::string GetUserId() override { return "p7"; }
  std::string GetUserDisplayName() override { return "Ann"; }
};

}  // namespace

TEST(SignIn, ThePhonesServiceMustSayYesTwiceAndAnswerInTime) {
  SteppedGame game;
  const auto service = std::make_shared<FakeGamesService>();
  GooglePlayGamesAuthProvider provider(service);
  struct Case {
    bool isInteractive, wasAuthenticated;
    // Empty when the service never answers. The isAuthenticated below is what the service claims
    // by the time of the answer, wasAuthenticated what it claimed at the start.
    std::optional<bool> answer;
    bool isAuthenticated;
    std::string id;
    std::vector<std::string> calls;
  };
  // In the second row the answer is yes but IsAuthenticated() still says no, in the fourth it is
  // the other way round: both give an empty id.
  for (const Case& each : std::vector<Case>{{false, true, true, true, "p7", {"silent"}},
                                            {false, false, true, false, "", {"activate", "silent"}},
                                            {true, true, true, true, "p7", {"activate", "asks"}},
                                            {true, false, false, true, "", {"activate", "asks"}},
                                            {true, false, {}, true, "", {"activate", "asks"}}}) {
    service->isAuthenticated = each.wasAuthenticated;
    Task<std::string> signIn = each.isInteractive ? provider.SignInInteractiveAsync() : provider.SignInSilentAsync();
    // The task has to reach the service first, or onAnswer would be empty or left over from the
    // row before.
    game.Run(1);
    service->isAuthenticated = each.isAuthenticated;
    if (each.answer) service->onAnswer(*each.answer);
    // An answered sign-in has to be done almost at once. Without an answer it must give up by
    // itself within the 200.
    EXPECT_EQ(ResultOf(game, std::move(signIn), each.answer ? 0.1 : 200), each.id);
    EXPECT_EQ(std::exchange(service->calls, {}), each.calls);
  }
  service->onAnswer(true);  // long after its patience ended: harmless
}
