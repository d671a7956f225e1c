// The arena before a fight: who is offered, what a fight is worth, and that tickets and rewards change hands once.
#include <gmock/gmock.h>

#include "core/game_config.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "kinds/leaderboard_type.h"
#include "modes/arena/arena_mode.h"
#include "modes/arena/arena_opponents.h"
#include "modes/arena/screens/arena_challenge_layer.h"
#include "modes/arena/screens/arena_rank_reward_layer.h"
#include "modes/arena/screens/arena_shop_layer.h"
#include "modes/boards/leader_boards.h"
#include "modes/game_mode_manager.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "server/records/answers.h"
#include "tests/screens/screen_game.h"
#include "tests/support/made_object.h"
#include "tests/support/moody_servers.h"
#include "tests/support/results.h"
#include "tests/support/shelf.h"
#include "ui/layer_data.h"
#include "ui/screen_fitting.h"

using namespace game;
using testing::ElementsAre;

namespace {

constexpr auto Lobby = LayerType::ArenaLayer, Opponents = LayerType::ArenaChallengeLayer,
               Shop = LayerType::ArenaShopLayer, Places = LayerType::RankingRewards;

// The fight that the cards lead to.
struct NotedFight final : Component, IGameMode {
  GameModeType ModeType() const override { return GameModeType::Arena; }
  void TakeContext(const std::any& context) override { opponent = std::any_cast<ArenaOpponentData>(context).Name; }
  void OnModeEnter() override {}
  void OnModeUpdate() override {}
  void OnPlayerDied() override {}
  void OnModeExit() override {}
  void OnCreated() override { GameModeManager::Instance()->RegisterMode(Ref<NotedFight>(this)); }
  void OnDestroyed() override { GameModeManager::Instance()->UnregisterMode(Ref<NotedFight>(this)); }
  static inline std::string opponent;
  DESCRIBE(NotedFight)
};

// Everybody wears the same; who has more health and attack is as much stronger. A day pays 1 gem.
constexpr const char* Rules = R"({
  "Characters": [{"Face": "things/gift"}], "MapConfigData": {"Maps": [{"MapId": 1, "K": 50}]}, "CombatGlobalAttribute": {"CombatPowerC": 1},
  "WeaponConfigs": [{"Id": 111, "DamageType": "Slash", "WeaponStat": {"BaseDamage": 20, "AttackSpeed": 1}}],
  "InventorySlotConfigSO": {"weaponSlotConfigs": [{"SlotId": 1}]},
  "ArenaSystemConfig": {
    "SeasonConfig": {"FirstSeasonStartEpoch": 1767225600, "Seasons": [{"Id": 1, "Duration": 864000, "GapToNextSeason": 3600}]},
    "GeneralConfig": {"StartScore": 1000}, "ArenaTicketConfig": {"MaxCountPerDay": 5},
    "ArenaCompetitorConfig": {"MinWinPoint": 1, "MaxWinPoint": 20, "MinLosePoint": 1, "MaxLosePoint": 20},
    "ShopConfig": {"ShopItems": [
      {"Id": 1, "ItemToSell": {"RewardType": "Gem", "Quantity": 7}, "Price": 30, "MaxPurchasePerSeason": 2},
      {"Id": 2, "ItemToSell": {"RewardType": "Gem", "Quantity": 1}, "Price": 10}, {"Id": 3}, {"Id": 4}]},
    "RankConfigs": [
      {"Rank": 1, "LeaderboardRewards": [
        {"MinRank": 1, "MaxRank": 1, "DailyRewards": [{"RewardType": "Gem", "Quantity": 1}], "SeasonRewards": [{"RewardType": "Gem", "Quantity": 90}]},
        {"MinRank": 2, "MaxRank": 0, "DailyRewards": [{"RewardType": "Gem", "Quantity": 1}]}]},
      {"Rank": 2, "RequiredPoints": 1200, "MaintainPoints": 1100}]}})";

// Sets the player up before the screens open: 100 health, 10 attack and one weapon, the one that
// the rules above know. Tests change the servers' answers and walk through the real screens.
struct Arena : ScreenGame {
  Arena() : ScreenGame(Rules) {
    game.Player().DeviceId = "me", game.Player().NickName = "Ada";
    game.Player().PlayerStats = {PlayerStat{.StatType = StatType::MaxHealth, .Value = 100},
                                 PlayerStat{.StatType = StatType::SlashAttack, .Value = 10}};
    game.Player().SlotEquipments = {SlotEquipment{"x", 111, 1, 10}};
    OpenScreens();
  }
  // Sets the board and one record that is given for whoever is asked about. It wears what the
  // player wears at this moment, so real opponents are as strong as he is. The answers are written
  // out here, and a later change of his stats does not reach them.
  void Answer(const std::vector<std::pair<std::string, float>>& players) {
    LeaderboardResponse board{.Entries = Empty};
    for (const auto& [device, score] : players)
      board.Entries.push_back(LeaderboardEntry{.DeviceId = device, .DisplayName = device, .Score = score});
    game.Servers().On("api/leaderboard/arena", {.body = ToJson(board)});
    game.Servers().On("api/player/get", {.body = ToJson(PlayerData{.DeviceId = "x",
                                                                   .SlotEquipments = game.Player().SlotEquipments,
                                                                   .PlayerStats = game.Player().PlayerStats,
                                                                   .UpdatedAt = 1})});
  }
  ArenaOpponents::Choice Choose() { return ResultOf(game, ArenaOpponents::GetChallengeOpponentsAsync(), 60); }
  static std::vector<std::string> NamesOf(const std::vector<ArenaOpponentData>& opponents) {
    std::vector<std::string> names;
    for (const ArenaOpponentData& opponent : opponents) names.push_back(opponent.Name);
    return names;
  }
  // Places run from 0 to 4, from the top card to the last.
  std::string Challenged(int place) {
    static constexpr const char* Cards[] = {"First", "Second", "Third", "Fourth", "Fifth"};
    return TextAt(Opponents, Format("Panel/List/{0}/Name", Cards[place]));
  }
};

}  // namespace
COMPONENT(NotedFight)

TEST_F(Arena, OffersNobodyWhoCannotFight) {
  DataManager::SetArenaPoints(1000);
  Answer({{"b", 1000}});
  // Comes after Answer, to replace the record set there by one without stats. The player b is near
  // enough in points but has nothing to fight with, so made-up opponents must fill the list.
  game.Servers().On("api/player/get", {.body = R"({"DeviceId": "x", "UpdatedAt": 1, "PlayerStats": []})"});
  EXPECT_TRUE(std::ranges::all_of(Choose().Opponents, &ArenaOpponentData::IsFake));
}

TEST_F(Arena, OffersFiveOfAboutThePlayersPoints) {
  DataManager::SetArenaPoints(1000);
  // Within 200 points, the limits included: 1200 and 800 are in, 1200.1 and 799.9 are out. The bot
  // and the player himself are left out too, so b and c remain and three are made up.
  Answer({{"far", 1200.1f}, {"b", 1200}, {"bot_9", 1000}, {"me", 1000}, {"c", 800}, {"low", 799.9f}});
  const auto choice = Choose();
  ASSERT_EQ(choice.Opponents.size(), 5u);
  const auto names = NamesOf(choice.Opponents);
  EXPECT_THAT(names, testing::Contains("b"));
  EXPECT_THAT(names, testing::Contains("c"));
  EXPECT_EQ(std::ranges::count_if(choice.Opponents, &ArenaOpponentData::IsFake), 3);
  // A set drops doubles, so five names are left only if no two are the same.
  EXPECT_EQ(std::set(names.begin(), names.end()).size(), 5u);
  EXPECT_TRUE(std::ranges::is_sorted(choice.Opponents, std::greater(), &ArenaOpponentData::ArenaPoint));
  for (const ArenaOpponentData& opponent : choice.Opponents) {
    // Made-up opponents have to be of about his strength. The real ones count as 1 and pass, since
    // they were chosen by their points.
    const float apart = opponent.IsFake ? opponent.CombatPower / choice.PlayerPower : 1;
    EXPECT_TRUE(apart > 0.6f && apart < 1.6f) << apart;
  }
}

TEST_F(Arena, ASilentServerKeepsNobodyFromFighting) {
  DataManager::SetArenaPoints(1000);
  Answer({{"a", 1000}, {"b", 1000}, {"c", 1000}, {"d", 1000}, {"e", 1000}, {"f", 1000}, {"g", 1000}});
  for (const char* const silent : {"api/player/get", "api/leaderboard/arena"}) {
    // The answer would take 100 seconds. The first path stays silent in the second round, so there
    // both are.
    game.Servers().On(silent, {.afterSeconds = 100});
    // Otherwise the second round could be served with the board kept from the first and would not
    // ask the silent server.
    LeaderBoards::InvalidateCache(LeaderboardType::ArenaRank);
    const double begin = game.RealSeconds();
    EXPECT_EQ(Choose().Opponents.size(), 5u);
    // The choice has to give up waiting and fill the five places by itself.
    EXPECT_LT(game.RealSeconds() - begin, 16) << silent;
  }
}

TEST_F(Arena, PointsFollowTheOdds) {
  // The rows agree with 10 + 10 * (other - own) / other for a win and 20 less that for a loss,
  // each held between the 1 and 20 of the rules. 1500 against 3000 gives 10 + 5 = 15 and 5; 4000
  // against 1000 would give -20 and 40, so 1 and 20. An opponent without any power would divide by
  // zero and gets the even 10.
  const struct {
    float own, other;
    int win, lose;
  } cases[] = {{1500, 1000, 5, 15},  {1500, 3000, 15, 5}, {4000, 1000, 1, 20},
               {1000, 1000, 10, 10}, {0, 1000, 20, 1},    {1000, 0, 10, 10}};
  for (const auto& each : cases) {
    std::vector<ArenaOpponentData> opponents(1);
    opponents[0].CombatPower = each.other;
    ArenaOpponents::SetPoints(opponents, each.own);
    EXPECT_EQ(opponents[0].WinPoint, each.win) << each.own << " against " << each.other;
    EXPECT_EQ(opponents[0].LosePoint, each.lose) << each.own << " against " << each.other;
  }
}

TEST_F(Arena, TheFirstVisitMakesANoviceAndOpponentsStayForHalfAMinute) {
  Answer({{"b", 1100}});
  // Showing the lobby is what gives a new player his rank and the start score of the rules.
  Layers().ShowArenaLayer();
  EXPECT_EQ(DataManager::GetArenaRank(), RankType::Novice);
  EXPECT_EQ(DataManager::GetArenaPoints(), 1000);
  Touch(Lobby, "Panel/Ways/Challenge");
  ASSERT_TRUE(game.RunUntil([] { return IsOpen(Opponents); }, 5));
  game.Frame();
  // The last card stands for the whole list: the same name after closing and opening again means
  // that the choice was kept.
  const std::string last = Challenged(4);
  EXPECT_FALSE(Part(Opponents, "Panel/Own/Others")->Get<Button>()->IsInteractable());
  Layers().HideLayer(Opponents);
  Touch(Lobby, "Panel/Ways/Challenge");
  EXPECT_EQ(Challenged(4), last);
  // One second more than the half minute, after which the button for others works again.
  game.Run(31);
  Touch(Opponents, "Panel/Own/Others");
  game.Run(1);
  EXPECT_TRUE(IsOpen(Opponents));
  EXPECT_NE(Challenged(4), last);
  // The new choice starts the wait anew.
  EXPECT_TRUE(ArenaChallengeLayer::IsCooldownActive());
}

TEST_F(Arena, AFightCostsOneTicketAndARefusedOneNone) {
  Answer({});
  Layers().ShowArenaLayer();
  Touch(Lobby, "Panel/Ways/Challenge");
  const int tickets = DataManager::GetArenaTickets();
  const auto fight = [this] { Touch(Opponents, "Panel/List/Second/Fight"); };
  // There is no manager of modes yet, so the fight cannot begin. The player gets a message, keeps
  // his ticket and stays with the cards.
  fight();
  EXPECT_NE(TakeMessage(), "") << "there is no hall yet";
  EXPECT_EQ(DataManager::GetArenaTickets(), tickets);
  EXPECT_TRUE(IsOpen(Opponents));

  const Shelf shelf;
  // Adds a second folder of content, in which the scene below is found beside the real ones.
  ContentFiles::SetFolders({"content", shelf.Folder()});
  const_cast<Shelf&>(shelf).Put("scenes/Ring.json",
                                R"({"objects": [{"name": "Mode", "components": {"NotedFight": {}}}]})");
  // Only now does the kind Arena lead to a scene, so the same button that failed before can work.
  MakeObject(
      R"({"components": {"GameModeManager": {"modeSceneMapping": [{"ModeType": "Arena", "SceneName": "Ring"}]}}})");
  game.Hear(GameEvents::OnShowLoadingPVP, "versus");
  // With no ticket left the button leads to the offer to buy some.
  DataManager::SetArenaTickets(0);
  fight();
  EXPECT_TRUE(IsOpen(LayerType::BuyTicket));
  Layers().HideLayer(LayerType::BuyTicket);
  DataManager::SetArenaTickets(3);
  const std::string opponent = Challenged(1);
  // Empties the list, so that what is found in it later belongs to this fight.
  game.TakeTracked();
  fight();
  // The name is handed over once the scene is there, a little after the touch.
  ASSERT_EQ(NotedFight::opponent, "") << "the hall is still being opened";
  // Exactly one call, so the try without a ticket did not raise the loading screen.
  EXPECT_THAT(game.TakeHeard(), ElementsAre("versus True"));
  game.Run(1);
  EXPECT_EQ(NotedFight::opponent, opponent);
  EXPECT_EQ(DataManager::GetArenaTickets(), 2);
  // Both sides count 1000 points: the start score of the player and that of a made-up opponent.
  EXPECT_THAT(game.TakeTracked(), testing::Contains("fight of 1000 points against 1000"));
  EXPECT_EQ(ArenaMode::PlayId().size(), 10u);
  EXPECT_FALSE(IsOpen(Opponents) || IsOpen(Lobby) || IsOpen(LayerType::Topbar));
}

TEST_F(Arena, WhoDressesAfterTheChoiceMeetsTheSameForOtherPoints) {
  Answer({});
  Layers().ShowArenaLayer();
  // Closes the cards, changes the stats and opens them again within the half minute, so that the
  // same five are seen with new stakes. The sign before the points is cut off before the number is
  // read. Factors add to each other: 0.1 and then 10 lead back to the first strength.
  const auto changeStrength = [this](float factor) {
    Layers().HideLayer(Opponents);
    for (const auto& stat : game.Player().PlayerStats) stat->Value *= factor;
    Touch(Lobby, "Panel/Ways/Challenge");
    game.Run(1);
    return std::pair(Challenged(4), std::stoi(TextAt(Opponents, "Panel/List/Fifth/Stake/Win").substr(1)));
  };
  const auto [weak, usual] = changeStrength(0.1f);
  // The opponents were made for the weak player, so the stake is close to an even 10.
  EXPECT_THAT(usual, testing::AllOf(testing::Gt(5), testing::Lt(15)));
  const auto [same, less] = changeStrength(10);
  EXPECT_EQ(same, weak);
  // He is now ten times as strong as when they were chosen, which pushes the stake down to its
  // lower limit.
  EXPECT_EQ(less, 1) << "he beats them all";
}

TEST_F(Arena, TheShopSellsSoManyASeason) {
  DataManager::AddArenaTokens(100);
  const float gems = game.Player().Gem;
  Layers().ShowArenaShopLayer({});
  // Looked up anew for each use, among the active items of the list, as the shop may fill it again
  // after a purchase.
  const auto offer = [](std::string_view part) {
    return Part(Shop, "Panel/List")->GetInChildren<ArenaThreeShopItem>(Search::Active)->Owner().FindChild(part);
  };
  const auto buy = [&](const char* button) {
    // Gives the last purchase time to finish before the next touch. The reward that follows one
    // has to be closed, as it lies over the shop.
    game.Run(1);
    Tap(offer(button));
    game.Frame();
    if (IsOpen(LayerType::Reward)) Layers().HideLayer(LayerType::Reward);
  };
  buy("First/Buy");
  EXPECT_EQ(offer("First/Left")->Get<Text>()->GetText(), "Left: 1/2");
  buy("First/Buy");
  buy("First/Buy");
  EXPECT_EQ(game.Player().Gem, gems + 14) << "two are the limit";
  // Two at 30 leave 40 of 100, so the third touch took no tokens either.
  EXPECT_EQ(DataManager::GetArenaTokens(), 40);
  // The second item has no limit in the rules, so the tokens alone end it: 40 pay for four at 10.
  for (int i = 0; i < 5; ++i) buy("Second/Buy");
  EXPECT_EQ(DataManager::GetArenaTokens(), 0) << "four more, and no token is left for a fifth";
  EXPECT_EQ(game.Player().Gem, gems + 18);
}

TEST_F(Arena, TellsWhatEachPlacePays) {
  // Empty stands for a hidden part, so a test for the text also tells whether it is shown.
  const auto own = [] { return IsShown(Places, "Panel/Own") ? TextAt(Places, "Panel/Own/Word") : ""; };
  // 100 is the last place told exactly. 101 and 0, which means no place, read alike, but with 0
  // there is no row of rewards to show.
  for (const auto& [place, text] :
       std::map<int, std::string>{{100, "Your place: 100"}, {101, "Your place: 100+"}, {0, "Your place: 100+"}}) {
    Layers().ShowRankingRewardsLayer(RankType::None, place);
    EXPECT_EQ(own(), text);
    EXPECT_EQ(IsShown(Places, "Panel/Own/Row"), place > 0);
  }
  Layers().ShowRankingRewardsLayer(RankType::None, 1);
  // A row starts to the right of its place and slides in, so x is above 0 until it has arrived.
  const auto comesIn = [](const char* row) {
    return Part(Places, row)->Get<RectTransform>()->AnchoredPosition().x > 0;
  };
  EXPECT_TRUE(comesIn("Panel/Own/Row/Body") && comesIn("Panel/Page/List/Viewport/Content/Row/Body"));
  game.Run(1);
  EXPECT_FALSE(comesIn("Panel/Own/Row/Body"));
  // The second rank has no rewards in the rules, so its page stays without rows.
  Touch(Places, "Panel/Ranks/Marks/Veteran");
  EXPECT_EQ(own(), "") << "it is not his rank";
  EXPECT_FALSE(IsShown(Places, "Panel/Page/List/Viewport/Content/Row")) << "which pays nothing";
}

TEST_F(Arena, APlainPanelHasTheSameTables) {
  // Made straight from its template and not through the layers, so nothing is handed to it and it
  // has to fill its tables by itself.
  const auto panel = Instantiate(Templates::Get("screens/arena/rank_rewards"), Layers().Owner());
  game.Frame();
  const auto texts = [&panel](const char* list) {
    std::vector<std::string> found;
    // Goes by the active rows, since unused ones may stay in the list, and leaves out the amounts,
    // which are named Count.
    for (SceneObject* const row : panel->FindChild(std::string(list) + "/Viewport/Content")->Children())
      for (const auto& text : row->GetAllInChildren<Text>(Search::Active))
        if (text->Owner().Name() != "Count") found.push_back(text->GetText());
    return found;
  };
  EXPECT_THAT(texts("Ranks"), ElementsAre("Novice", "Veteran"));
  // A last place of 0 in the rules means that the row is open to the end, hence "2+".
  EXPECT_THAT(texts("Rows"), ElementsAre("1", "2+"));
  panel->Get<ArenaRankRewardLayer>()->ShowSeasonRewards();
  // The tab that is shown cannot be touched, so Today is free again once the season's rewards are
  // up.
  EXPECT_TRUE(panel->FindChild("Tabs/Today")->Get<Button>()->IsInteractable());
  // The last rank is Veteran, which pays nothing.
  panel->FindChild("Ranks/Viewport/Content")->Children().back()->Get<Button>()->onClick();
  EXPECT_THAT(texts("Rows"), ElementsAre());
}

// Each day he comes several times, and every other time leaves before the server can have answered.
TEST_F(Arena, EachDayPaysOnceWhateverTheServerDoes) {
  using enum MoodyServers::Mood;
  const auto servers = MoodyServers::Begin();
  Layers().ShowArenaLayer();
  // Long enough for the first day to be settled, so that its gem is not counted below.
  game.Run(20);
  // A day pays 1 as soon as one visit gets through, however many follow. If none does, it pays 0,
  // and the next day does not make up for it: after the third row the fourth still brings 1 and
  // not 2.
  const struct {
    std::vector<MoodyServers::Mood> visits;
    int pay;
  } days[] = {{{Well, Well, Well, Well}, 1},
              {{Slow, Slow, Well}, 1},
              {{Silent, Fails, Rubbish, Empty, LosesAnswer}, 0},
              {{LosesAnswer, Well, Silent, Slow}, 1},
              {{Silent, Silent}, 0},
              {{Rubbish, Slow, Fails, Well}, 1}};
  for (const auto& day : days) {
    game.Pass(86400);
    const int gems = static_cast<int>(game.Player().Gem);
    for (size_t visit = 0; visit < day.visits.size(); ++visit) {
      servers->mood = day.visits[visit];
      Layers().ShowArenaLayer();
      // Visits 0, 2 and 4 end after 0.04 seconds, before an answer can be there; 1 and 3 last 40.
      game.Run(visit % 2 ? 40 : 0.04);
      for (const LayerType layer : {LayerType::Reward, LayerType::Feedback, Lobby})
        if (IsOpen(layer)) Layers().HideLayer(layer);
    }
    // Late answers still come in during this time, so a second payment would show in the sum.
    game.Run(40);
    EXPECT_EQ(game.Player().Gem - gems, day.pay) << "day " << &day - days;
  }
  // The moody server leaves problems behind. They are expected here and taken away.
  game.TakeProblems();
}

TEST_F(Arena, ADayAndASeasonBeginAlsoForWhoStaysInTheLobby) {
  const auto servers = MoodyServers::Begin();
  Start(DataManager::RefreshServerTimeAsync(false));
  Layers().ShowArenaLayer();
  game.Run(20);
  for (int day = 1; day <= 3; ++day) {
    const float gems = game.Player().Gem;
    // The lobby stays open and is not shown again, so it has to notice the new day by itself.
    game.Pass(86400);
    game.Run(20);
    EXPECT_EQ(game.Player().Gem - gems, 1) << "day " << day;
    Layers().HideLayer(LayerType::Reward);
  }
  DataManager::SetArenaPoints(1900);
  // Three days and these eight make eleven, more than the ten days of a season and the hour of its
  // break.
  for (int day = 0; day < 8; ++day) game.Pass(86400);
  game.Run(20);
  EXPECT_TRUE(IsOpen(Lobby));
  // The 1900 points are gone and the start score is back, although nobody opened the lobby anew.
  EXPECT_EQ(DataManager::GetArenaPoints(), 1000);
}

TEST_F(Arena, ASeasonThatEndsBeforeHisEyesSaysSoAndWhoRisesIsTold) {
  const auto servers = MoodyServers::Begin();
  game.Player().DeviceId = GameConfig::DeviceId();
  Layers().ShowArenaLayer();
  game.Run(20);
  DataManager::SetArenaPoints(1900);
  game.Run(60);
  Touch(Lobby, "Panel/Ways/Challenge");
  game.Run(3);
  ASSERT_TRUE(IsOpen(Opponents));
  // The seconds left count to the end of whichever is running, so one call ends the season and the
  // next ends the break. Two seconds more carry the clock over the edge.
  const auto passTheSeasonOrTheBreak = [this] {
    int64_t secondsLeft;
    bool isBreak;
    DataManager::GetCurrentArenaSeason(secondsLeft, isBreak);
    game.Pass(static_cast<double>(secondsLeft) + 2);
    game.Run(5);
  };
  passTheSeasonOrTheBreak();
  EXPECT_TRUE(IsOpen(Lobby)) << "it counts down to the next one";
  // The cards are still open from the season before, but a touch brings the time to wait instead
  // of a fight.
  Touch(Opponents, "Panel/List/Second/Fight");
  EXPECT_THAT(TextAt(LayerType::Confirmation, "Panel/Content"), testing::HasSubstr("Next season in"));
  Layers().HideLayer(LayerType::Confirmation);

  // Two screens of his own lie over the arena when the new season begins. The old cards must close
  // beneath them without taking him away from the inventory.
  Layers().ShowInventoryLayer({});
  Layers().ShowConfirmationLayer({.Content = "Restart?"});
  passTheSeasonOrTheBreak();
  EXPECT_FALSE(IsOpen(Opponents));
  EXPECT_EQ(Layers().GetLastLayerForTopbar()->LayerType, LayerType::Inventory) << "he goes on with what he does";
  game.Run(20);
  // His question must not be overwritten. The news of his rank waits until it is closed.
  EXPECT_EQ(TextAt(LayerType::Confirmation, "Panel/Content"), "Restart?");
  Layers().HideLayer(LayerType::Confirmation);
  game.Run(1);
  EXPECT_THAT(TextAt(LayerType::Confirmation, "Panel/Content"), testing::HasSubstr("You rose in rank: Veteran"));
}

// The first of the board has 90 gems to come, and 1 a day. His rank and points begin anew, whatever the server does.
TEST_F(Arena, ASeasonPaysOnceWhateverTheServerDoes) {
  using enum MoodyServers::Mood;
  const auto servers = MoodyServers::Begin();
  Layers().ShowArenaLayer();
  game.Run(20);
  game.Player().DeviceId = GameConfig::DeviceId();
  // Above the 1200 points that the second rank asks for, so the end of the season lifts him.
  DataManager::SetArenaPoints(1900);
  game.Run(60);
  for (int day = 0; day < 11; ++day) game.Pass(86400);
  // Noted after the season has ended but before the first visit that could pay.
  const float gems = game.Player().Gem;
  // The bad moods come first, then a slow answer that he does not wait for. The last two visits
  // repeat the pair after a good one and may add nothing.
  for (const MoodyServers::Mood mood : {Silent, Fails, Rubbish, Empty, LosesAnswer, Slow, Well, Slow, Well}) {
    servers->mood = mood;
    Layers().ShowArenaLayer();
    game.Run(mood == Slow ? 0.04 : 40);
    for (const LayerType layer : {LayerType::Reward, LayerType::Feedback, Lobby})
      if (IsOpen(layer)) Layers().HideLayer(layer);
  }
  // Time for answers of visits he left, which must not pay again.
  game.Run(40);
  // 90 for the first place of the season and 1 for the day, though eleven days have passed.
  EXPECT_EQ(game.Player().Gem - gems, 91);
  // The points fall back to the start score while the rank he rose to stays.
  EXPECT_EQ(DataManager::GetArenaPoints(), 1000);
  EXPECT_EQ(DataManager::GetArenaRank(), RankType::Veteran);
  game.TakeProblems();
}

TEST_F(Arena, WhoRoseSeesTheBoardOfHisNewRankWhateverComesLate) {
  // Sets the board of one rank and how long it takes to come. Doubled braces stand for single
  // ones, as Format reads {0} as a place to fill.
  const auto answer = [this](int rank, const char* first, double afterSeconds) {
    const std::string board =
        Format(R"({{"Entries": [{{"DeviceId": "x", "DisplayName": "{0}", "Score": 2000}}]}})", first);
    game.Servers().On(Format("arena?rank={0}", rank), {.body = board, .afterSeconds = afterSeconds});
  };
  const auto first = [] { return TextAt(Lobby, "Panel/Podium/Places/First/Name"); };
  // The season's result: first place with 1900 points, enough for the second rank.
  game.Servers().On("api/arena/reward/rank", {.body = R"({"InTop": true, "Rank": 1, "ArenaPoint": 1900})"});
  answer(2, "Veteran", 0);
  // In both rounds the Novice board comes within the 25 seconds below, but after the quick one of
  // the Veterans, which it must not replace.
  for (const double late : {5, 20}) {
    // The round before has made him a Veteran, so he is put back to rise again.
    DataManager::SetArenaRank(RankType::Novice);
    answer(1, "Novice", 0);
    Layers().ShowArenaLayer();
    game.Run(61);
    Layers().HideLayer(Lobby);
    // Ten days and an hour are exactly one season and its break, so each round crosses one change
    // of seasons, wherever in the season it starts.
    for (int day = 0; day < 10; ++day) game.Pass(86400);
    game.Pass(3600);
    // Slow only from here on, so the visit before the change had its board at once.
    answer(1, "Novice", late);
    Layers().ShowArenaLayer();
    game.Run(25);
    ASSERT_TRUE(IsOpen(Lobby)) << "its board is there";
    EXPECT_EQ(first(), "Veteran");
    // Opened once more, the lobby must not fall back to a board kept from his old rank.
    Layers().ShowArenaLayer();
    game.Run(0.5);
    EXPECT_EQ(first(), "Veteran");
  }
}
