// The tower's lobby, its milestones and its sweeps.
#include "core/game_events.h"
#include "core/game_mode.h"
#include "engine/screen/image.h"
#include "modes/match/ticket_deals.h"
#include "modes/tower/screens/tower_repeat_sweep_layer.h"
#include "modes/tower/tower_enemy_preview.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/quests/data_manager_quests.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/screens/screen_game.h"
#include "tests/support/made_object.h"

using namespace game;
using testing::ElementsAre;

namespace {

constexpr auto Lobby = LayerType::TowerClimbingMode, Sweeps = LayerType::TowerRepeatSweep,
               Milestones = LayerType::MileStoneTower;

// Floor 1 has a boss and two ordinary enemies, floor 2 an elite and a boss; all others pay as many gems as they are high.
std::string Rules() {
  // Enemy 99 has neither data nor a prefab, so the lobby has to cope with one it does not know.
  // Enemy 1 comes in both waves but is one kind.
  std::string floors = R"({"FloorNumber": 1, "Rewards": [{"RewardType": "Gem", "Quantity": 5}], "Waves": [
        {"Enemies": [{"EnemyId": 1}, {"EnemyId": 2}]}, {"Enemies": [{"EnemyId": 99}, {"EnemyId": 4}, {"EnemyId": 1}]}]},
      {"FloorNumber": 2, "Rewards": [{"RewardType": "MaxHealth", "Quantity": 5}, {"RewardType": "Gem", "Quantity": 5},
        {"RewardType": "Chest", "ItemId": 1, "Quantity": 1}, {"RewardType": "UpgradeStone", "Quantity": 5}], "Waves": [{"Enemies": [{"EnemyId": 3}, {"EnemyId": 4}]}]})";
  // Doubled braces come out of Format as single ones. These floors have no waves, and their pay
  // tells which floor was really used.
  for (int floor = 3; floor <= 100; ++floor)
    floors += Format(R"(, {{"FloorNumber": {0}, "Rewards": [{{"RewardType": "Gem", "Quantity": {0}}}]}})", floor);
  // After floor 100 the floors go on from 50, so 101 is 50 again and 110 is 59. The milestones are
  // out of order on purpose, for claiming has to begin at the lowest.
  return R"({"EnemyDatas": [
      {"ID": 1, "EnemyType": "Normal", "BaseStats": [{"StatType": "SlashResistance", "Value": 0.3}, {"StatType": "MagicResistance", "Value": 0.3}]},
      {"ID": 2, "EnemyType": "Normal", "BaseStats": [{"StatType": "SlashResistance", "Value": -0.2}, {"StatType": "PierceResistance", "Value": 0}]},
      {"ID": 3, "EnemyType": "Elite"}, {"ID": 4, "EnemyType": "Boss"}],
    "EnemyMappingGameMode": {"EnemyPrefabMappings": [{"enemyId": 1, "prefab": "raiders/slime"}, {"enemyId": 2, "prefab": "raiders/dewdrop"},
      {"enemyId": 3, "prefab": "raiders/great_slime"}, {"enemyId": 4, "prefab": "raiders/king_slime"}]},
    "TowerClimbingConfig": {"LoopConfig": {"StartLoopIndex": 50}, "RepeatSweepMaxPerDay": 2, "MilestoneRewards": [
        {"MilestoneFloor": 20, "Rewards": [{"RewardType": "Gem", "Quantity": 200}]},
        {"MilestoneFloor": 10, "Rewards": [{"RewardType": "Gem", "Quantity": 100}]},
        {"MilestoneFloor": 30, "Rewards": [{"RewardType": "Gem", "Quantity": 300}]}],
      "Floors": [)" +
         floors + "]}}";
}

struct TowerLobby : ScreenGame {
  TowerLobby() : ScreenGame(Rules()) { OpenScreens(); }

  // The floor given is the one that comes next, so Stand(11) means that ten are behind him. The
  // highest floor played ends at 100, while the counter goes on.
  void Stand(int floor) {
    DataManager::SetTowerCurrentFloor(floor);
    DataManager::SetTowerMaxRealFloorPlayed(std::min(floor - 1, 100));
  }
  // Names the visible signs of a group in their order, and nothing if the whole row is hidden.
  // Children without an image are no signs and are passed over.
  static std::vector<std::string> Badges(const char* group) {
    std::vector<std::string> signs;
    const auto row = Part(Lobby, std::string("Panel/Chamber/Affinities/") + group);
    for (SceneObject* const sign : row->Children())
      if (row->IsActive() && sign->IsActive() && sign->Get<Image>()) signs.push_back(sign->Name());
    return signs;
  }
};

// Goes from place to place and not by when the figures were made, so the order tells who stands
// where. Two figures in one place would both be listed.
std::vector<std::string> WhoIsOn(const TowerEnemyPreview& stage) {
  std::vector<std::string> names;
  for (const char* const place : {"First", "Second", "Third", "Fourth", "Fifth"})
    for (SceneObject* const figure : stage.Owner().FindChild(place)->Children())
      if (figure->IsActive()) names.push_back(figure->Name());
  return names;
}

}  // namespace

TEST_F(TowerLobby, TellsOfTheFloorThatComesNext) {
  Layers().ShowTowerModeLayer({});
  EXPECT_EQ(TextAt(Lobby, "Panel/Chamber/Floor"), "FLOOR 1") << "a new player has no floor yet";
  // Enemy 1 resists slash by 0.3 and enemy 2 has -0.2. One weakness is enough, even though the two
  // together come out above zero.
  EXPECT_THAT(Badges("Feared"), ElementsAre("First")) << "slash, although others resist it";
  // Slash, which is feared already, is not shown here as well, and a resistance of 0 such as
  // pierce counts for neither.
  EXPECT_THAT(Badges("Resisted"), ElementsAre("First")) << "magic";
  EXPECT_FALSE(IsShown(Lobby, "Panel/Ways/Sweep"));

  Stand(11);
  Layers().ShowTowerModeLayer({});
  EXPECT_TRUE(IsShown(Lobby, "Panel/Ways/Sweep"));
  // Floor 11 has no enemies, so the signs of floor 1 must be gone.
  EXPECT_THAT(Badges("Feared"), ElementsAre());

  Stand(101);  // the counter goes on where the floors begin anew
  Layers().ShowTowerModeLayer({});
  EXPECT_EQ(TextAt(Lobby, "Panel/Chamber/Floor"), "FLOOR 101");
  // Floor 101 pays like floor 50, and floor 50 pays 50.
  EXPECT_EQ(TextAt(Lobby, "Panel/Pay/Rewards/Reward/Count"), "50");
}

TEST_F(TowerLobby, ShowsTheStrongestFirstAndFillsTheStage) {
  const auto stage = Instantiate(Templates::Get("screens/tower/preview"))->Get<TowerEnemyPreview>();
  stage->ShowPreview(1);
  // The boss stands first and once. The ordinary ones take turns in the remaining four places, and
  // the unknown enemy 99 is left out.
  EXPECT_THAT(WhoIsOn(*stage), ElementsAre("KingSlime", "Slime", "Dewdrop", "Slime", "Dewdrop"));
  // Showing the same floor again must replace the figures and not add to them.
  stage->ShowPreview(1);
  EXPECT_EQ(WhoIsOn(*stage).size(), 5u) << "nobody stands there twice";
  stage->ShowPreview(2);
  // Without ordinary enemies there is nobody to repeat, so three places stay empty.
  EXPECT_THAT(WhoIsOn(*stage), ElementsAre("KingSlime", "GreatSlime"));
  stage->ShowPreview(3);
  EXPECT_THAT(WhoIsOn(*stage), ElementsAre());
}

TEST_F(TowerLobby, WithoutATicketOneIsLedToWhereTheyAreAndARefusedEntryCostsNone) {
  Layers().ShowTowerModeLayer({});
  const int tickets = DataManager::GetTowerTickets();
  // The attempt fails before anything is paid: a message appears, the lobby stays open and the
  // ticket is kept.
  Touch(Lobby, "Panel/Ways/Climb");  // no hall is known to this game
  EXPECT_NE(TakeMessage(), "");
  EXPECT_EQ(DataManager::GetTowerTickets(), tickets);
  EXPECT_TRUE(IsOpen(Lobby));

  DataManager::SetTowerTickets(0);
  Touch(Lobby, "Panel/Ways/Climb");
  EXPECT_TRUE(IsOpen(LayerType::BuyTicket));
  EXPECT_TRUE(IsOpen(Lobby));
}

TEST_F(TowerLobby, WhoeverDoesNotGetInIsBackInTheWorldAndKnowsWhy) {
  // The tower's hall is mapped to a scene that does not exist, so the entry begins and fails
  // later, unlike in the test before.
  MakeObject(R"({"components": {"GameModeManager": {"modeSceneMapping": [
    {"ModeType": "TowerClimbing", "SceneName": "Mode_Nowhere"}, {"ModeType": "EssenceHunt", "SceneName": "Mode_EssenceHunt"}]}}})");
  Layers().ShowTowerModeLayer({});
  const int tickets = DataManager::GetTowerTickets();
  Touch(Lobby, "Panel/Ways/Climb");
  game.Run(2);
  EXPECT_FALSE(game.TakeProblems().empty());
  EXPECT_NE(TakeMessage(), "");
  // By then the lobby has been closed for the journey, so what matters is that the world's own bar
  // is back.
  EXPECT_TRUE(!IsOpen(Lobby) && IsOpen(LayerType::Topbar));
  EXPECT_EQ(DataManager::GetTowerTickets(), tickets);

  constexpr auto Ticket = RewardType::EssenceHuntTicket;
  // True means only that the way in has begun. The ticket is taken when the hall is open, so
  // losing it in between turns him back to the page that sells tickets.
  ASSERT_TRUE(EnterForTicket(GameModeType::EssenceHunt, Ticket, DataManager::ConsumeEssenceHuntTickets));
  DataManager::SetEssenceHuntTickets(0);  // spent while the hall is being opened
  EXPECT_TRUE(game.RunUntil([] { return IsOpen(LayerType::BuyTicket); }, 10));
  EXPECT_FALSE(GameMode::IsInGameMode());
}

TEST_F(TowerLobby, HasRoomForAllThatABossPays) {
  Stand(2);
  Layers().ShowTowerModeLayer({});
  game.Run(1);
  // The middle of the whole strip. Rewards in a second row would lie clearly above or below it.
  const float top = Part(Lobby, "Panel/Pay")->Get<RectTransform>()->WorldCenter().y;
  int shown = 0;
  for (const Ref<RewardItemUI>& reward : Part(Lobby, "Panel/Pay/Rewards")->GetAllInChildren<RewardItemUI>()) {
    // Spare places for rewards may exist but be hidden, and they must not be counted.
    if (!reward->Owner().IsActiveInScene()) continue;
    ++shown;
    EXPECT_NEAR(RectTransform::Of(reward->Owner())->WorldCenter().y, top, 10) << "all side by side";
  }
  EXPECT_EQ(shown, 4);
}

TEST_F(TowerLobby, ANewDayFillsUpItsTicketsBeforeThePlayersEyes) {
  Stand(11);
  DataManager::SetTowerTickets(1);
  Layers().ShowTowerModeLayer({});
  Layers().ShowTowerRepeatSweepLayer();
  // Uses up the one ticket and one of the day's two sweeps, so both displays have something to
  // fill up.
  Touch(Sweeps, "Panel/Sweep");
  Layers().HideLayer(LayerType::Reward);
  EXPECT_EQ(TextAt(LayerType::Topbar, "Area/Row/Tower/Label"), "0/3");
  EXPECT_EQ(TextAt(Sweeps, "Panel/Left"), "Left: 1/2");
  int64_t tomorrow;
  ASSERT_TRUE(DataManager::TryGetCurrentServerEpoch(tomorrow));
  tomorrow += 86'400;
  // The clock is set before the event is sent, so that whoever listens already finds the new day.
  DataManager::ApplyServerTimeSnapshot(tomorrow);
  GameEvents::OnServerTimeSynced(tomorrow);
  // Both pages have stayed open, so they must have refreshed themselves.
  EXPECT_EQ(TextAt(LayerType::Topbar, "Area/Row/Tower/Label"), "3/3");
  EXPECT_EQ(TextAt(Sweeps, "Panel/Left"), "Left: 2/2");
}

TEST_F(TowerLobby, MilestonesAreClaimedOnceFromTheLowestOn) {
  Stand(20);
  Layers().ShowTowerModeLayer({});
  const int gems = game.Player().Gem;
  Touch(Lobby, "Panel/Milestones/Claim");
  EXPECT_EQ(game.Player().Gem, gems + 100);
  Layers().HideLayer(LayerType::Reward);
  // Standing on 20 means that 19 is the highest floor passed.
  EXPECT_FALSE(IsShown(Lobby, "Panel/Milestones/Claim")) << "floor 20 is not passed yet";
  EXPECT_EQ(TextAt(Lobby, "Panel/Milestones/Next"), "Floor 20");

  Stand(31);
  Layers().ShowTowerModeLayer({});
  Touch(Lobby, "Panel/Milestones/All");
  game.Run(1);
  std::vector<std::string> ready;
  Ref<SceneObject> last;
  // The order in the list is left open, so any button that can be pressed will do; the last one
  // found is used.
  for (const Ref<Button>& button : Part(Milestones, "Panel/List")->GetAllInChildren<Button>())
    if (button->Owner().Name() == "Claim" && button->Owner().IsActiveInScene() && button->IsInteractable()) {
      last = button->Owner();
      ready.push_back(last->Parent()->FindChild("Floor")->Get<Text>()->GetText());
    }
  ASSERT_THAT(ready, testing::UnorderedElementsAre("Floor 20", "Floor 30"));
  // Read before the tap, since claiming may change the row.
  const std::string claimed = last->Parent()->FindChild("Floor")->Get<Text>()->GetText();
  Tap(last);
  EXPECT_EQ(game.Player().Gem, gems + 100 + (claimed == "Floor 20" ? 200 : 300));
  EXPECT_FALSE(last->Get<Button>()->IsInteractable());
  Layers().HideLayer(LayerType::Reward);
  Layers().HideLayer(Milestones);
  // Takes whichever of the two is left, so the sum is 100 + 200 + 300 whichever was claimed first.
  Touch(Lobby, "Panel/Milestones/Claim");
  EXPECT_EQ(game.Player().Gem, gems + 600) << "the strip has caught up with the list";
  Layers().HideLayer(LayerType::Reward);

  DataManager::SaveData();
  game.Run(1);
  // Killed, not closed, after saving: neither the claims nor the gems may be lost, or the same
  // milestone could pay twice.
  game.Restart(PlayerGame::Ending::Killed);
  for (const int floor : {10, 20, 30}) EXPECT_TRUE(DataManager::IsTowerMilestoneRewardClaimed(floor));
  EXPECT_EQ(game.Player().Gem, gems + 600);
}

TEST_F(TowerLobby, SweepsReachEveryTenthFloorBehind) {
  // The highest multiple of ten below the counter: 11 gives 10 and 41 gives 40, but 10 itself is
  // still to be climbed and gives 0.
  for (const auto& [counter, highest] : std::map<int, int>{{0, 0}, {1, 0}, {10, 0}, {11, 10}, {35, 30}, {41, 40}}) {
    Stand(counter);
    EXPECT_EQ(TowerRepeatSweepLayer::GetHighestSweepFloor(), highest) << counter;
  }
  // Puts the page into one line: an arrow for each direction one can go, the floor between them,
  // and then its pay. "<FLOOR 20 20" can only go down and pays 20.
  const auto state = [] {
    return Format("{0}{1}{2} {3}", IsShown(Sweeps, "Panel/Choice/Down") ? "<" : "",
                  TextAt(Sweeps, "Panel/Choice/Floor"), IsShown(Sweeps, "Panel/Choice/Up") ? ">" : "",
                  IsShown(Sweeps, "Panel/Rewards") ? TextAt(Sweeps, "Panel/Rewards/Reward/Count") : "none");
  };
  Stand(10);
  Layers().ShowTowerRepeatSweepLayer();
  // Nothing to sweep yet: no floor, no arrows and no pay.
  EXPECT_EQ(state(), " none");
  EXPECT_FALSE(Part(Sweeps, "Panel/Sweep")->Get<Button>()->IsInteractable());
  Stand(111);
  Layers().ShowTowerRepeatSweepLayer();
  // The name follows the counter, the pay the floor behind it: 110 is 9 after 101, and 101 is
  // floor 50, which makes 59.
  EXPECT_EQ(state(), "<FLOOR 110 59") << "as the repeated floor pays";
  Stand(25);
  Layers().ShowTowerRepeatSweepLayer();
  // The page opens at the highest floor, so there is no way up until one has gone down.
  EXPECT_EQ(state(), "<FLOOR 20 20");
  Touch(Sweeps, "Panel/Choice/Down");
  EXPECT_EQ(state(), "FLOOR 10> 10");
  Touch(Sweeps, "Panel/Choice/Up");
  EXPECT_EQ(state(), "<FLOOR 20 20");
}

TEST_F(TowerLobby, ASweepCostsATicketAndOneOfTheDay) {
  Stand(11);
  Layers().ShowTowerRepeatSweepLayer();
  const int gems = game.Player().Gem;
  DataManager::SetTowerTickets(1);
  // The list of rewards has to be closed, or it would cover the button for the next sweep.
  const auto sweep = [this] {
    Touch(Sweeps, "Panel/Sweep");
    if (IsOpen(LayerType::Reward)) Layers().HideLayer(LayerType::Reward);
    return TextAt(Sweeps, "Panel/Left");
  };
  EXPECT_EQ(sweep(), "Left: 1/2");
  EXPECT_EQ(game.Player().Gem, gems + 10);
  // The ticket went with the first sweep. This one is refused and must not use up one of the day's
  // two.
  EXPECT_EQ(sweep(), "Left: 1/2");
  EXPECT_TRUE(IsOpen(LayerType::BuyTicket));
  Layers().HideLayer(LayerType::BuyTicket);
  DataManager::SetTowerTickets(5);
  EXPECT_EQ(sweep(), "Left: 0/2");
  EXPECT_EQ(game.Player().Gem, gems + 20);
  // Four tickets are left, so it is the daily limit alone that locks the button.
  EXPECT_FALSE(Part(Sweeps, "Panel/Sweep")->Get<Button>()->IsInteractable());
  EXPECT_EQ(DataManager::GetTowerTickets(), 4);

  // A day passes, and the reset is then asked for with the game's own clock. The open page has to
  // follow.
  game.Pass(86400);  // without a network nobody tells the time
  int64_t now = 0;
  ASSERT_TRUE(DataManager::TryGetCurrentServerEpoch(now));
  DataManager::CheckAndResetDailyWeeklyQuests(now);
  EXPECT_EQ(TextAt(Sweeps, "Panel/Left"), "Left: 2/2");
  EXPECT_TRUE(Part(Sweeps, "Panel/Sweep")->Get<Button>()->IsInteractable());
}
