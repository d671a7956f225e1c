// Fights in the arena, from the call of the lobby to the way home.
#include <gmock/gmock.h>
#include <malloc.h>

#include "combat/records/weapon_runtime_data.h"
#include "core/game_events.h"
#include "engine/base/random.h"
#include "engine/picture/camera.h"
#include "modes/arena/arena_mode.h"
#include "modes/arena/arena_opponents.h"
#include "modes/arena/arena_spawner.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/camera/gameplay_camera.h"
#include "player/dressing.h"
#include "player/health/player_health.h"
#include "player/player_registry.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/modes/arena_rival.h"
#include "tests/modes/duellist.h"
#include "tests/support/finger.h"
#include "tests/support/play_test.h"
#include "tests/support/results.h"
#include "ui/layer_manager.h"
#include "ui/screen_fitting.h"

using namespace game;
using enum ArenaState;

namespace {

struct ArenaFight : PlayTest {
  ArenaFight() {
    game.PlayAs(1, [](PlayerData& player) { player.MapStage = 3; });
    JoinTheArena(game);
    DataManager::SetArenaTickets(5);
    game.Run(3);
  }

  static GameModeManager& Modes() { return *GameModeManager::Instance(); }
  static ArenaMode& Arena() { return *ArenaMode::Instance(); }
  static PlayerInstance& Hero() { return RunningGame::Hero(); }

  // As the lobby does it.
  bool Challenge(const ArenaOpponentData& opponent, const std::string& hall = "Mode_Arena") {
    // The loading screen and the lock come before the hall is asked for, so a failed entry has
    // both to undo. The ticket is taken in the callback and not here, which lets the tests see
    // whether a fight that never came was charged. True means that the request was taken, not that
    // a hall exists: "Mode_Nowhere" gives true as well.
    GameEvents::OnShowLoadingPVP(true);
    UIFullScreenBlocker::Instance()->Lock(ArenaMode::EntranceLock);
    return Modes().EnterMode(hall, opponent, [] { DataManager::ConsumeArenaTickets(1); });
  }
  bool Begin(const ArenaOpponentData& opponent) { return Challenge(opponent) && Reach(InProgress, 20); }
  bool Reach(ArenaState state, double seconds) {
    // Asks for the instance first, since Arena() follows the pointer and there is none until the
    // hall has been opened.
    return game.RunUntil([state] { return ArenaMode::HasInstance() && Arena().CurrentState() == state; }, seconds);
  }
  std::string WhyNoTouch() {  // empty when the player can touch the HUD again
    // A moment for closing screens and locks to take effect. Then one part of the HUD stands for
    // all of it.
    game.Run(0.2);
    return Finger::WhyOutOfReach(LayerManager::Instance()->GetLayer(LayerType::HUD)->Owner().FindChild("Area/Profile"));
  }
};

}  // namespace

TEST_F(ArenaFight, PaysOnceAndLeadsHome) {
  const Vector3 home = Hero().Position();
  const int tokens = DataManager::GetArenaTokens();
  ASSERT_TRUE(Challenge(Rival()));
  EXPECT_NE(WhyNoTouch(), "");
  ASSERT_TRUE(game.RunUntil(&GameMode::IsInGameMode, 20));
  std::vector<int> seconds;
  // Added once the mode exists but before the fight begins, so that the first second is heard too.
  Arena().OnTimeUpdated.Add(
      &Hero(), [&](float second) { seconds.push_back(static_cast<int>(second)); }, 1);
  ASSERT_TRUE(Reach(InProgress, 20));
  const auto rival = Arena().Spawner()->Opponent();
  EXPECT_NE(PlayerInstance::Instance(), rival);
  // A rival survives even a blow of a million, so the fight runs until its clock ends it.
  rival->Health->ObjectTakeDamage(1e6f, nullptr);
  EXPECT_FALSE(rival->IsDead());
  ASSERT_TRUE(Reach(Finished, 100));
  // Owner and number must be those given to Add. The listener writes to a local of this test, so
  // it may not outlive it.
  Arena().OnTimeUpdated.Remove(&Hero(), 1);
  // From 90 down to 0 with both ends counted.
  EXPECT_EQ(seconds.size(), 91);
  EXPECT_EQ(seconds.front(), 90);
  EXPECT_EQ(seconds.back(), 0);
  Hero().Health->ObjectTakeDamage(1e9f, nullptr);  // what still flies changes nothing
  game.Run(3);
  // The 1000 he came with and 12 for the win.
  EXPECT_EQ(DataManager::GetArenaPoints(), 1012);
  EXPECT_EQ(DataManager::GetArenaTokens(), tokens + 20);
  EXPECT_EQ(DataManager::GetArenaTickets(), 4);
  EXPECT_EQ(DataManager::GetArenaBattlePlayerInfos().front()->OpponentName, "Brunhild the Great");
  Arena().RequestExit();
  game.Run(1);
  EXPECT_EQ(PlayerRegistry::AllPlayers().size(), 1);
  EXPECT_LT(Distance(Hero().Position(), home), 0.1f);
  // Whatever protected him in the arena must not follow him home.
  EXPECT_FALSE(Hero().Health->IsImmortal);
  EXPECT_TRUE(LayerManager::Instance()->IsLayerActive(LayerType::Reward));
}

TEST_F(ArenaFight, NobodyMovesBeforeItBegins) {
  // The start is taken anew with each call, so the second answer does not profit from the way of
  // the first.
  const auto walks = [this] {
    return game.Walk(
        "Up", [start = Hero().Position()] { return Distance(Hero().Position(), start) > 1; }, 1);
  };
  // Started before the fight, so that the wait is tested against the machine as well as against
  // the thumb.
  AutoPlayManager::Instance()->StartAutoPlay(false);
  ASSERT_TRUE(Challenge(Rival()) && game.RunUntil(&GameMode::IsInGameMode, 20));
  game.Run(1);
  EXPECT_FALSE(walks());
  ASSERT_TRUE(Reach(InProgress, 20));
  EXPECT_TRUE(walks());
}

TEST_F(ArenaFight, AutoPlayFightsThereAndUsesItsTime) {
  const auto autoPlay = AutoPlayManager::Instance();
  autoPlay->StartAutoPlay(false);
  ASSERT_TRUE(Begin(Rival()));
  const int seconds = autoPlay->GetRemainingSeconds();
  float dealt = 0;
  // Keeps the last amount it was told, which is enough to see that something was dealt.
  Arena().OnPlayerDealDamage.Add(
      &Hero(), [&](float damage) { dealt = damage; }, 1);
  game.Run(20);
  Arena().OnPlayerDealDamage.Remove(&Hero(), 1);
  EXPECT_GT(dealt, 0);
  EXPECT_EQ(autoPlay->GetRemainingSeconds(), seconds - 20);
}

TEST_F(ArenaFight, WhoeverLeavesEarlyIsPaidNothing) {
  ASSERT_TRUE(Begin(Rival()));
  game.Run(2);
  Arena().RequestExit();
  game.Run(1);
  // Leaving early costs the ticket but no points, and brings no reward.
  EXPECT_EQ(DataManager::GetArenaPoints(), 1000);
  EXPECT_EQ(DataManager::GetArenaTickets(), 4);
  EXPECT_FALSE(LayerManager::Instance()->IsLayerActive(LayerType::Reward));
  // The way home ends in the lobby, which would cover the HUD.
  LayerManager::Instance()->HideLayer(LayerType::ArenaLayer);
  EXPECT_EQ(WhyNoTouch(), "");
  EXPECT_TRUE(game.Walk(
      "Up", [start = Hero().Position()] { return Distance(Hero().Position(), start) > 1; }, 3));
}

TEST_F(ArenaFight, ASeasonThatEndsMeanwhileStillPaysTheFight) {
  const auto isOpen = [](LayerType screen) { return LayerManager::Instance()->IsLayerActive(screen); };
  const int tokens = DataManager::GetArenaTokens();
  ASSERT_TRUE(Begin(Rival()));
  int64_t secondsLeft;
  bool isBreak;
  DataManager::GetCurrentArenaSeason(secondsLeft, isBreak);
  // The clock jumps a minute past the end of the season while the fight is still going on.
  game.Pass(static_cast<double>(secondsLeft) + 60);
  ASSERT_TRUE(Reach(Finished, 100));
  EXPECT_GT(DataManager::GetArenaTokens(), tokens);
  Arena().RequestExit();
  game.Run(1);
  // With the season over there is no lobby to return to. The reward and the message are closed one
  // after the other, and then the HUD must be free.
  EXPECT_FALSE(isOpen(LayerType::ArenaLayer));
  for (const LayerType screen : {LayerType::Reward, LayerType::Confirmation}) {
    EXPECT_TRUE(isOpen(screen)) << NameOf(screen);
    LayerManager::Instance()->HideLayer(screen);
  }
  EXPECT_EQ(WhyNoTouch(), "");
}

TEST_F(ArenaFight, WithoutAnArenaNothingIsTakenOrLocked) {
  // The name is accepted and the hall is found missing later, so the failure has to be seen from
  // its traces: a problem reported, a message shown, the top bar back and no ticket gone.
  EXPECT_TRUE(Challenge(Rival(), "Mode_Nowhere"));
  LayerManager::Instance()->HideTopBarLayer();
  game.Run(2);
  EXPECT_FALSE(game.TakeProblems().empty());
  EXPECT_TRUE(LayerManager::Instance()->IsLayerActive(LayerType::Feedback)) << "he is told";
  EXPECT_TRUE(LayerManager::Instance()->IsLayerActive(LayerType::Topbar));
  LayerManager::Instance()->HideLayer(LayerType::Feedback);
  EXPECT_EQ(WhyNoTouch(), "");
  EXPECT_EQ(DataManager::GetArenaTickets(), 5);
  // An empty name is refused at once. The lock that Challenge set must come off on this way too.
  EXPECT_FALSE(Challenge(Rival(), ""));
  EXPECT_EQ(WhyNoTouch(), "");
  EXPECT_EQ(DataManager::GetArenaTickets(), 5);
}

// His record comes from the server, which may have kept anything.
TEST_F(ArenaFight, WhateverTheOtherOneWearsTheFightBegins) {
  // One record has nothing set. The other mixes good entries with null ones, unknown ids and
  // levels of two billion either way, so close to the limit of an int that careless sums would
  // overflow.
  ArenaOpponentData empty, odd = Rival();
  odd.SelectedCharacterId = -7;
  odd.SlotEquipments.push_back(nullptr), odd.SlotEquipments.push_back(SlotEquipment{"x", 111, 1, -2000000000});
  odd.SlotEquipments.push_back(SlotEquipment{"x", 999999, 5000, 2000000000});
  odd.PetSlots.push_back(nullptr), odd.PetSlots.push_back(PetSlotData{.SlotID = -1, .PetID = 99999});
  odd.RelicDatas.push_back(nullptr), odd.RelicDatas.push_back(RelicData{.Id = -1, .Level = 2000000000});
  odd.PlayerStats = {nullptr, PlayerStat{StatType::MaxHealth, 0}, PlayerStat{StatType::SlashAttack, -1e30f}};
  for (const ArenaOpponentData& opponent : {empty, odd}) {
    // Each record must get as far as a running fight, not merely be accepted.
    ASSERT_TRUE(Begin(opponent));
    game.Run(3);
    Arena().RequestExit();
    game.Run(1);
    LayerManager::Instance()->HideLayer(LayerType::ArenaLayer);
  }
  EXPECT_EQ(WhyNoTouch(), "");
}

TEST_F(ArenaFight, WithoutAnOpponentNobodyHasLost) {
  ASSERT_TRUE(Begin(Rival()));
  // The point is taken from the hall during a first fight that goes well. That works on the second
  // one because the hall is kept between them.
  Destroy(FindFirst<ArenaSpawn>()->OpponentSpawnPoint());
  Arena().RequestExit();
  game.Run(1);
  ASSERT_TRUE(Challenge(Rival()));
  game.Run(1);
  EXPECT_FALSE(GameMode::IsInGameMode());
  EXPECT_EQ(DataManager::GetArenaPoints(), 1000);
  // The first fight cost the one ticket that is missing. The second, which found nobody to set up,
  // must cost neither ticket nor points.
  EXPECT_EQ(DataManager::GetArenaTickets(), 4);
  EXPECT_TRUE(LayerManager::Instance()->IsLayerActive(LayerType::ArenaLayer));
  EXPECT_TRUE(LayerManager::Instance()->IsLayerActive(LayerType::Feedback)) << "he is told";
  for (const LayerType screen : {LayerType::Feedback, LayerType::ArenaLayer})
    LayerManager::Instance()->HideLayer(screen);
  EXPECT_EQ(WhyNoTouch(), "");
}

// Their damage is alike, so that small things decide: with each kind of weapon, whatever the thumb does.
TEST_F(ArenaFight, EqualHeroesDealAlike) {
  constexpr int Kinds = 16;
  double together = 0;
  for (int kind = 1; kind <= Kinds; ++kind) {
    // The opponent goes through the kinds in turn, while the player's own is drawn by chance.
    const auto own = static_cast<WeaponType>(Random::Between(1, Kinds)), other = static_cast<WeaponType>(kind);
    SCOPED_TRACE(Format("{0} against {1}", NameOf(own), NameOf(other)));
    // Removing changes the list, so the front is taken again and again until none is left.
    while (!Hero().Loadout->EquippedWeapons().empty())
      Hero().Loadout->RemoveEquippedWeapon(Hero().Loadout->EquippedWeapons().front()->RuntimeData);
    InfinityHelper::LoadWeapons({WeaponFor(1, own)}, *Hero().Loadout);
    ArenaOpponentData opponent = Rival();
    opponent.SlotEquipments = {WeaponFor(1, other)};
    // Pets and relics would add damage of their own, and the weapons are to be compared.
    opponent.PetSlots.clear(), opponent.RelicDatas.clear();
    ASSERT_TRUE(Begin(opponent));
    const Duellist::Result fought = Duellist(game, Duellist::Draw()).FightToTheEnd();
    // A single fight may be off by a quarter. A rival that deals nothing makes the quotient
    // infinite and fails as well.
    EXPECT_NEAR(fought.dealt / fought.taken, 1, 0.25);
    // Logarithms let a win and a loss of the same kind cancel out: 1.25 and 0.8 add up to 0. Their
    // mean, turned back below, has to lie much closer to 1 than a single fight.
    together += std::log(fought.dealt / fought.taken) / Kinds;
    Arena().RequestExit();
    game.Run(1);
  }
  EXPECT_NEAR(std::exp(together), 1, 0.07);
}

// Also within reach of a hero who stands, and wherever it goes, he sees it.
TEST_F(ArenaFight, AnOpponentNeverStandsForLongOrLeavesThePicture) {
  // Taken before the first fight, since the camera changes its offset in the arena and has to
  // return to this one.
  const Vector3 usualView = GameplayCamera::Instance()->offset;
  for (const WeaponType kind : {WeaponType::Sword, WeaponType::Bow}) {
    SCOPED_TRACE(NameOf(kind));
    ArenaOpponentData opponent = Rival();
    opponent.SlotEquipments = {WeaponFor(1, kind)};
    ASSERT_TRUE(Begin(opponent));
    game.Run(5);
    const auto rival = Arena().Spawner()->Opponent();
    constexpr int Seconds = 60;
    int stood = 0, unseen = 0;
    for (int second = 0; second < Seconds; ++second) {
      const Vector3 before = rival->Position();
      game.Run(1);
      // Places are compared a second apart, so a stand shorter than that is not counted. Fewer
      // than 15 of the 60 seconds may be spent standing.
      stood += Distance(before, rival->Position()) < 0.1f;
      const Vector3 seen = Camera::Main()->ToViewport(rival->Position());
      // Inside the picture both coordinates lie between 0 and 1.
      unseen += seen.x < 0 || seen.x > 1 || seen.y < 0 || seen.y > 1;
    }
    EXPECT_LT(stood, Seconds / 4);
    EXPECT_EQ(unseen, 0);
    // Brought 7 to the side just before the end, so that the exit has to restore a view that was
    // still changing.
    rival->MovementController->TeleportTo(Hero().Position() + Vector3::Right() * 7);  // the camera steps back
    game.Frame();
    Arena().RequestExit();
    game.Run(1);
    EXPECT_EQ(GameplayCamera::Instance()->target, Ref<SceneObject>(Hero().Owner()));
    EXPECT_EQ(GameplayCamera::Instance()->offset, usualView);
    LayerManager::Instance()->HideLayer(LayerType::ArenaLayer);
  }
}

TEST_F(ArenaFight, ManyFightsCostNoMemory) {
  // Bytes in use on the heap and those mapped directly for large blocks, both of the whole
  // process.
  const auto megabytes = [] { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6; };
  double before = 0;
  for (int fight = 0; fight < 25; ++fight) {
    // The first five fights load what is kept for good. The other 20 together may add 0.1
    // megabytes, about 5 kilobytes each.
    if (fight == 5) before = megabytes();
    ASSERT_TRUE(Begin(Rival()));
    game.Run(4);
    Arena().RequestExit();
    LayerManager::Instance()->HideLayer(LayerType::ArenaLayer);
    game.Run(1);
  }
  EXPECT_LT(megabytes() - before, 0.1);
}
