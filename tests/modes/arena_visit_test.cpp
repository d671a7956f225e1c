// A fight in the arena as a player sees it: the way there, who meets whom, the fight, its last seconds, victory, defeat.
#include <gmock/gmock.h>

#include "engine/screen/slider.h"
#include "engine/screen/text.h"
#include "modes/arena/arena_mode.h"
#include "modes/arena/arena_spawner.h"
#include "player/auto_play/player_pvp_farm_controller.h"
#include "player/health/player_health.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/modes/arena_rival.h"
#include "tests/modes/mode_visit.h"

using namespace game;
using enum ArenaState;

namespace {

// Plays whole arena fights through the screens and checks the points, tickets and pages they leave
// behind. The fixture dresses the player and joins the arena; then Challenge brings a test to the
// running fight, Fight hands the hero to the automatic driver, and RunToTheEnd waits for the
// result. Fight needs the opponent that the spawner has made, so it comes after the fight has
// begun. Points live in DataManager and carry over from one fight to the next within a test.
struct ArenaVisit : ModeVisit {
  ArenaVisit()
      : ModeVisit([](PlayerData& player) {
          player.NickName = "Lumen";
          player.SlotEquipments = {WeaponFor(1, WeaponType::Sword), WeaponFor(101, WeaponType::Orb),
                                   WeaponFor(102, WeaponType::Gun, Rarity::Epic)};
          player.RelicSaveData = RelicSaveData{.RelicDatas = {RelicData{.Id = 13, .Level = 10}}};
        }) {
    JoinTheArena(game);
    game.Run(8);
  }

  static ArenaMode& Arena() { return *ArenaMode::Instance(); }
  // As a card of the lobby does it.
  void Challenge(const char* entrance) {
    GameEvents::OnShowLoadingPVP(true);
    ASSERT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::Arena, Rival()));
    if (entrance) game.Keep(Format("{0} loading", entrance), 0.1);
    // Two waits, because the mode counts as entered while the entrance still plays; only
    // InProgress means that the fight itself runs. The pictures in between catch that entrance.
    ASSERT_TRUE(game.RunUntil([] { return GameMode::IsInGameMode(); }, 20));
    if (entrance)
      for (int i = 0; i < 9; ++i) game.Keep(Format("{0} versus {1}", entrance, i), i == 0 ? 0.7 : 0.37);
    ASSERT_TRUE(game.RunUntil([] { return Arena().CurrentState() == InProgress; }, 20));
  }
  void Fight() {
    // GetOrAdd lets a hero who already has the driver keep it, so there are never two of them
    // steering him.
    const auto driver = RunningGame::Hero().Owner().GetOrAdd<PlayerPvPFarmController>();
    driver->SetAssignedOpponent(Arena().Spawner()->Opponent());
    driver->StartFarming();
  }
  bool RunToTheEnd() {
    // The clock starts at 90, so a limit of 100 leaves room for a fight that lasts its full time.
    return game.RunUntil([] { return Arena().CurrentState() == Finished; }, 100);
  }
};

}  // namespace

TEST_F(ArenaVisit, FromTheChallengeToTheWayHome) {
  Challenge("1");
  Fight();
  for (int i = 0; i < 6; ++i) game.Keep(Format("2 start {0}", i), 0.2);
  for (int i = 0; i < 4; ++i) game.Keep(Format("3 fight {0}", i), 3);
  // A blow dealt by hand puts the hero clearly ahead, so the crown, the bar and the later victory
  // do not hang on how well the driver fights.
  Arena().Spawner()->Opponent()->Health->ObjectTakeDamage(2e4f, nullptr);
  EXPECT_TRUE(Part("ArenaHud/Info/Score/Hero/Crown")->IsActive());
  EXPECT_GT(Part("ArenaHud/Info/Score/Bar")->Get<Slider>()->Value(), 0.6f);
  game.Keep("3 fight ahead", 0.1);
  game.RunUntil([] { return Part("ArenaHud/Info/Score/Time")->Get<Text>()->GetText() == "4"; }, 100);
  game.Keep("4 last seconds", 0.1);
  ASSERT_TRUE(RunToTheEnd());
  for (int i = 0; i < 8; ++i) game.Keep(Format("5 victory {0}", i), 0.33);
  // 1000 from JoinTheArena and the rival's WinPoint of 12.
  EXPECT_EQ(DataManager::GetArenaPoints(), 1012);
  EXPECT_TRUE(Part("ArenaHud/Info")->IsActive()) << "by how much";
  Touch("ArenaEnd/Result/Ways/Leave");
  EXPECT_FALSE(GameMode::IsInGameMode());
  EXPECT_FALSE(Part("ArenaHud/Info")->IsActive());
  game.Keep("6 lobby", 1);
  // The pages that the way home opened are closed, so that the second challenge starts without
  // them.
  LayerManager::Instance()->HideLayer(LayerType::Reward);
  LayerManager::Instance()->HideLayer(LayerType::ArenaLayer);

  Challenge(nullptr);
  EXPECT_EQ(Part("ArenaHud/Info/Score/Time")->Get<Text>()->GetText(), "90") << "not that of the last fight";
  // Fight is not called this time, so no driver is set on the rival here; this one blow gives him
  // the lead.
  RunningGame::Hero().Health->ObjectTakeDamage(1e6f, nullptr);
  EXPECT_TRUE(Part("ArenaHud/Info/Score/Rival/Crown")->IsActive());
  // Against a million the hero's share is close to 0, yet the bar stops at 0.15.
  EXPECT_EQ(Part("ArenaHud/Info/Score/Bar")->Get<Slider>()->Value(), 0.15f) << "his number needs room";
  game.Keep("7 behind", 2);
  ASSERT_TRUE(RunToTheEnd());
  game.Keep("8 defeat", 2.5);
  // The loss counts from the first fight's total: 1012 - 8 = 1004.
  EXPECT_EQ(DataManager::GetArenaPoints(), 1004);
  Touch("ArenaEnd/Result/Ways/Leave");
  EXPECT_FALSE(GameMode::IsInGameMode());
}

TEST_F(ArenaVisit, FromTheLobbyAndBack) {
  constexpr auto Lobby = LayerType::ArenaLayer, Opponents = LayerType::ArenaChallengeLayer;
  // The path is looked up only after two seconds, when the page has had time to open, and another
  // second lets the touch take effect.
  const auto touch = [this](LayerType layer, std::string_view path) {
    game.Run(2);
    Tap(LayerManager::Instance()->GetLayer(layer)->Owner().FindChild(path));
    game.Run(1);
  };
  const int tickets = DataManager::GetArenaTickets();
  LayerManager::Instance()->ShowArenaLayer();
  touch(Lobby, "Panel/Ways/Challenge");
  game.Keep("lobby 1 opponents", 0.5);
  game.Run(2);
  const auto opponents = LayerManager::Instance()->GetLayer(Opponents);
  // Copied as text now, to be compared with the entrance after this page has been left.
  const std::string power = opponents->Owner().FindChild("Panel/Own/Power/Label")->Get<Text>()->GetText();
  // Tapped directly and not through touch, whose extra second would run past the first frame,
  // where the loading screen must already cover the world.
  Tap(opponents->Owner().FindChild("Panel/List/Third/Fight"));
  game.Frame();
  EXPECT_TRUE(Part("ArenaHud/Loading")->IsActive()) << "the world is not to be seen on the way";
  ASSERT_TRUE(game.RunUntil([] { return GameMode::IsInGameMode(); }, 20));
  // The ticket is gone once the fight is entered, before anyone has won.
  EXPECT_EQ(DataManager::GetArenaTickets(), tickets - 1);
  game.Keep("lobby 2 entrance", 1);
  EXPECT_EQ(Part("Versus/Hero/Power/Label")->Get<Text>()->GetText(), power) << "both are measured alike";
  ASSERT_TRUE(game.RunUntil([] { return Arena().CurrentState() == InProgress; }, 20));
  Fight();
  game.Keep("lobby 3 fight", 5);
  ASSERT_TRUE(RunToTheEnd());
  Touch("ArenaEnd/Result/Ways/Leave");
  game.Keep("lobby 4 back", 2);
  EXPECT_TRUE(LayerManager::Instance()->IsLayerActive(Lobby));
  // One fight leaves exactly one entry in the record.
  EXPECT_EQ(DataManager::GetArenaBattlePlayerInfos().size(), 1u);
}
