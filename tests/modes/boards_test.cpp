// The boards of the game's server: who stands where, what is asked for when, and what of other players stays where.
#include <gmock/gmock.h>

#include "core/game_events.h"
#include "engine/picture/renderer.h"
#include "kinds/leaderboard_type.h"
#include "modes/boards/leader_board_character_preview.h"
#include "modes/boards/leader_board_weapon_preview.h"
#include "modes/boards/leader_boards.h"
#include "modes/boards/rank_element.h"
#include "modes/boards/standings.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_tower.h"
#include "save/records/player_data.h"
#include "server/records/answers.h"
#include "tests/screens/screen_game.h"
#include "tests/support/results.h"

using namespace game;
using testing::ElementsAre;
using enum LeaderboardType;

namespace {

constexpr auto Board = LayerType::LeaderBoardLayer;

// The device id doubles as the display name, so a test can tell by either one whom an entry stands
// for. Ranks are not filled in here.
LeaderboardResponse BoardOf(const std::vector<std::pair<std::string, float>>& players) {
  LeaderboardResponse board{.Entries = Empty};
  for (const auto& [device, score] : players)
    board.Entries.push_back(LeaderboardEntry{.DeviceId = device, .DisplayName = device, .Score = score});
  return board;
}

// The start score of 1000 is what the filled arena is reckoned from, and the two characters are
// what an unknown character id is brought back to. Tests either merge a board by hand through
// Merged, or let the game fetch one that Answer has laid ready on the pretended server.
struct Boards : ScreenGame {
  Boards()
      : ScreenGame(
            R"({"Characters": [{"Face": "things/gift"}, {"Face": "things/slash"}], "LeaderboardSprites": ["things/tower", "things/boss", "things/arena"],
                            "ArenaSystemConfig": {"GeneralConfig": {"StartScore": 1000}}})") {
    game.Player().DeviceId = "me", game.Player().NickName = "Ada";
  }
  // With the player, who is stored as "me".
  static std::string Merged(const std::vector<std::pair<std::string, float>>& players, LeaderboardType type) {
    // The merge changes the board in place, so it works on a fresh one for each call.
    LeaderboardResponse board = BoardOf(players);
    SyncLocalPlayerDataToLeaderboard(board, type);
    std::string text;
    for (const auto& entry : board.Entries) text += Format("{0}:{1} ", std::string(entry->DeviceId), entry->Score);
    return text;
  }
  // The board travels as JSON, as it would from a real server, and a delay lets a test act before
  // it arrives.
  void Answer(const std::vector<std::pair<std::string, float>>& players, double afterSeconds = 0) {
    game.Servers().On("api/leaderboard/tower", {.body = ToJson(BoardOf(players)), .afterSeconds = afterSeconds});
  }
  // Scores fall by one from 200, so there are no ties: secret-1 has 200, secret-3 has 198 and
  // secret-100 has 101.
  static std::vector<std::pair<std::string, float>> Crowd(int count) {
    std::vector<std::pair<std::string, float>> players;
    for (int i = 0; i < count; ++i) players.emplace_back(Format("secret-{0}", i + 1), static_cast<float>(200 - i));
    return players;
  }
  // The lifetime is in seconds. Within it a board that was fetched is used again without a
  // request.
  Saved<LeaderboardResponse> Ask(int lifetime = 60) {
    return ResultOf(game, LeaderBoards::GetLeaderboardDataAsync(FloorTower, false, lifetime));
  }
};

}  // namespace

TEST_F(Boards, ThePlayerStandsWhereHeIsByNow) {
  DataManager::SetTowerCurrentFloor(20);
  // With equal scores the player comes after real players but before bots: b, me, bot_1, though
  // all three have 20.
  EXPECT_EQ(Merged({{"a", 30}, {"b", 20}, {"bot_1", 20}, {"c", 10}}, FloorTower), "a:30 b:20 me:20 bot_1:20 c:10 ");
  EXPECT_EQ(Merged({{"a", 30}, {"me", 25}, {"c", 10}}, FloorTower), "a:30 me:25 c:10 ") << "the best counts";
  // The stored 12 is older than floor 20, so the entry is replaced and also moves up past b with
  // 15.
  EXPECT_EQ(Merged({{"a", 30}, {"b", 15}, {"me", 12}}, FloorTower), "a:30 me:20 b:15 ");
  DataManager::SetArenaPoints(950);
  // In the arena the present 950 replaces the stored 1000 even though it is lower, and a with 980
  // moves ahead.
  EXPECT_EQ(Merged({{"me", 1000}, {"a", 980}}, ArenaRank), "a:980 me:950 ") << "points also fall";

  // With floor 0 the player is behind the whole crowd, so whether he appears depends on there
  // being room.
  DataManager::SetTowerCurrentFloor(0);
  // A board holds 100. After 99 others he is appended as number 100, and after 100 others he is
  // left out.
  LeaderboardResponse almostFull = BoardOf(Crowd(99)), full = BoardOf(Crowd(100));
  SyncLocalPlayerDataToLeaderboard(almostFull, FloorTower);
  EXPECT_EQ(almostFull.Entries.back()->DeviceId, "me");
  EXPECT_EQ(almostFull.Entries.back()->Rank, 100);
  SyncLocalPlayerDataToLeaderboard(full, FloorTower);
  EXPECT_EQ(full.Entries.back()->DeviceId, "secret-100");
}

TEST_F(Boards, ADevelopersArenaIsFull) {
  game.Player().IsNative = true;
  LeaderboardResponse board = BoardOf({{"a", 2000}, {"b", 990}});
  SyncLocalPlayerDataToLeaderboard(board, ArenaRank);
  ASSERT_EQ(board.Entries.size(), 100u);
  EXPECT_EQ(board.Entries[0]->DeviceId, "a");
  // Two given entries and the player leave 97 places to fill. The best of those fillers has 1000 +
  // 97 * 5 = 1485, which puts it right behind a with 2000.
  EXPECT_EQ(board.Entries[1]->Score, 1000 + 97 * 5);
  std::set<std::string> names;
  // The second value of insert is false for a name already in the set, so this fails on the first
  // duplicate.
  for (const auto& entry : board.Entries) EXPECT_TRUE(names.insert(entry->DisplayName).second);
}

TEST_F(Boards, AreAskedForOnceAMinuteAndSurviveAFailure) {
  // No answer has been laid ready yet, so the request fails and there is no board to find a rank
  // in.
  EXPECT_FALSE(Ask());
  EXPECT_EQ(LeaderBoards::GetRank(FloorTower, "me"), -1);
  Answer({{"a", 9}, {"b", 0}});
  // The failure a moment ago must not count as a fetched board, or this would have to wait out the
  // minute.
  EXPECT_TRUE(Ask());
  // Empties the record of requests, so that what is found below was sent after this point.
  game.Servers().TakeRequests();
  game.Run(59);
  EXPECT_TRUE(Ask());
  EXPECT_TRUE(game.Servers().TakeRequests().empty());
  DataManager::SetTowerCurrentFloor(5);
  // The rank follows the player's present floor without a new request: 5 lies between a with 9 and
  // b with 0.
  EXPECT_EQ(LeaderBoards::GetRank(FloorTower, "me"), 2);
  EXPECT_EQ(LeaderBoards::GetRank(FloorTower, ""), -1);

  // 59 + 2 = 61 seconds have passed, one more than the lifetime, so the next call has to ask the
  // server.
  game.Run(2);
  game.Servers().Forget();
  EXPECT_FALSE(Ask());
  // The failed call reports its failure but leaves the old board in place, where b is third behind
  // a and the player.
  EXPECT_EQ(LeaderBoards::GetRank(FloorTower, "b"), 3) << "the old one is better than none";
  // A null among the entries must not spoil the answer.
  game.Servers().On("api/leaderboard", {.body = R"({"Entries": [null, {"DeviceId": "x", "Score": 3}]})"});
  EXPECT_EQ(Ask()->Entries.size(), 2u);
}

TEST_F(Boards, AFullBoardShowsTheFirstThreeTheOthersAndOneself) {
  OpenScreens();
  Answer(Crowd(100));
  // Notes down what the event says from here on, under this label, to be compared after closing.
  game.Hear(GameEvents::OnTogglePreviewEnemy, "figures below");
  Layers().ShowLeaderBoardLayer(FloorTower);
  game.Run(1);
  EXPECT_EQ(TextAt(Board, "Panel/Podium/Places/First/Name"), "secret-1");
  EXPECT_EQ(TextAt(Board, "Panel/Podium/Places/Third/Value/Score"), "198");
  // The weakest of the hundred has 101, so the player is not among them and has no number to show.
  EXPECT_EQ(TextAt(Board, "Panel/Own/Place"), "???");
  EXPECT_EQ(TextAt(Board, "Panel/Own/Name"), "Ada");
  std::vector<std::string> places;
  for (const auto& row : Part(Board, "Panel/List")->GetAllInChildren<Button>(Search::Active))
    places.push_back(row->Owner().FindChild("Place")->Get<Text>()->GetText());
  // The first three stand on the podium, so the list begins with the fourth.
  EXPECT_THAT(places, testing::Contains("4"));
  EXPECT_LT(places.size(), 20u) << "only those that can be seen have a row";

  Touch(Board, "Panel/CloseButton");
  EXPECT_THAT(game.TakeHeard(), ElementsAre("figures below True"));
  // The crowd's ids share a prefix that occurs nowhere else, so one search through the save finds
  // whichever of them got in.
  EXPECT_EQ(ToJson(game.Player()).find("secret-"), std::string::npos) << "a save names other players";
}

TEST_F(Boards, WhoLeavesBeforeTheAnswerIsNotCalledBack) {
  OpenScreens();
  Answer(Crowd(5), 3);
  Layers().ShowLeaderBoardLayer(FloorTower);
  game.Run(1);
  Layers().HideLayer(Board);
  // The answer comes after 3 seconds, when the board has been closed for two. It must neither open
  // it again nor bring up a message.
  game.Run(5);
  EXPECT_FALSE(IsOpen(Board));
  EXPECT_EQ(TakeMessage(), "");

  // The late answer may have been kept, so its minute has to pass before the failing server is
  // asked.
  game.Run(61);
  game.Servers().Forget();
  Layers().ShowLeaderBoardLayer(FloorTower);
  game.Run(1);
  EXPECT_FALSE(IsOpen(Board));
  EXPECT_NE(TakeMessage(), "");
}

TEST_F(Boards, ASlowServerIsAwaitedAndASilentOneKeepsNobodyForEver) {
  OpenScreens();
  Answer(Crowd(5), 9);
  Layers().ShowLeaderBoardLayer(FloorTower);
  EXPECT_TRUE(FindFirst<LeaderBoardCharacterPreview>()) << "the last board's heroes would stay in the picture";
  // Nine seconds are still waited for, while the profile below is given up within sixteen.
  game.Run(10);
  EXPECT_EQ(TextAt(Board, "Panel/Podium/Places/First/Name"), "secret-1");

  game.Servers().On("api/player/get", {.afterSeconds = 100});
  Start(RankElement::ShowProfile("secret-4"));
  game.Run(16);
  EXPECT_NE(TakeMessage(), "");
}

// Whoever cheats writes what he likes into his name and his save.
TEST_F(Boards, WhatOthersWroteIsCleanedFirst) {
  // Close to the largest float but still finite, so it can be written as JSON and read back.
  constexpr float Huge = 3e38f;
  // The name holds a sign that turns the writing direction, a double line break and far too many
  // letters. What is left is 24 characters long, with the breaks made into one space.
  const std::string name = "\u202eEvil\n\n" + std::string(500, 'W');
  LeaderboardResponse board = BoardOf({{"x", Huge}, {"y", 1}});
  // A zero-width space leaves nothing to be seen, so the name falls back to "Player".
  board.Entries[0]->DisplayName = name, board.Entries[1]->DisplayName = "\u200b";
  game.Servers().On("api/leaderboard", {.body = ToJson(board)});
  const auto known = Ask();
  EXPECT_EQ(known->Entries[0]->DisplayName, "Evil " + std::string(19, 'W'));
  EXPECT_EQ(known->Entries[1]->DisplayName, "Player");

  PlayerData cheat{.DeviceId = "x", .NickName = name, .SelectedCharacterId = 77, .GoogleId = "x@mail", .UpdatedAt = 1};
  // Of these four two remain: the null goes, the second MaxHealth goes because the first counts,
  // and the values are held between 0 and 1e9.
  cheat.PlayerStats = {PlayerStat{StatType::MaxHealth, Huge}, nullptr, PlayerStat{StatType::MaxHealth, 5},
                       PlayerStat{StatType::MagicAttack, -Huge}};
  cheat.SlotEquipments = {SlotEquipment{.EquipmentId = 111, .SlotID = 1, .Level = 2'000'000'000}};
  cheat.PetSaveData->PetSlots = Empty;
  for (int slot = 0; slot < 2000; ++slot) cheat.PetSaveData->PetSlots.push_back(PetSlotData{slot, 1});
  game.Servers().On("api/player/get", {.body = ToJson(cheat)});
  const auto seen = ResultOf(game, LeaderBoards::GetPlayerAsync("seat"));
  // The id that was asked for wins over the "x" which the answer claims.
  EXPECT_EQ(seen->DeviceId, "seat");
  EXPECT_EQ(seen->NickName, known->Entries[0]->DisplayName);
  EXPECT_EQ(seen->SelectedCharacterId, 1);  // the last that there is
  EXPECT_TRUE(seen->GoogleId.empty());
  ASSERT_EQ(seen->PlayerStats.size(), 2u);
  EXPECT_EQ(seen->PlayerStats[0]->Value, 1e9f);
  EXPECT_EQ(seen->PlayerStats[1]->Value, 0);
  EXPECT_EQ(seen->SlotEquipments[0]->Level, 500);
  EXPECT_EQ(seen->PetSaveData->PetSlots.size(), 3u);
}

TEST(Weapons, LieBesideEachOtherInTheMiddle) {
  PlayerGame game(R"({"WeaponDefinitionSO": {"WeaponDefinitions": [
    {"WeaponId": 111, "WeaponInstance": "weapons/katana_rare"}, {"WeaponId": 112, "WeaponInstance": "weapons/bow_rare"}]}})");
  const Ref<SceneObject> stage = Instantiate(Templates::Get("screens/boards/weapons"));
  const auto preview = stage->Get<LeaderBoardWeaponPreview>();
  // Takes both edges of each mesh, measured from the stage, so a row in the middle has a left edge
  // that is the negative of its right one. There must be at least one mesh, since the minimum of
  // nothing is undefined.
  const auto span = [&] {  // from left to right
    std::vector<float> edges;
    for (const Ref<MeshRenderer>& part : stage->GetAllInChildren<MeshRenderer>())
      for (const float x : {part->WorldBounds().min.x, part->WorldBounds().max.x})
        edges.push_back(x - stage->Position().x);
    return std::pair(std::ranges::min(edges), std::ranges::max(edges));
  };
  // Two of the four are to be shown: 999 has no definition, and slot 201 is not a weapon's
  // although its id is one.
  game.Player().SlotEquipments = {
      SlotEquipment{.EquipmentId = 112, .SlotID = 2}, SlotEquipment{.EquipmentId = 999, .SlotID = 3},     // unknown
      SlotEquipment{.EquipmentId = 111, .SlotID = 1}, SlotEquipment{.EquipmentId = 111, .SlotID = 201}};  // armour
  preview->SetupPlayer(game.Player());
  game.Frame();
  // The tolerance is wide because two weapons of different shape share the row. One alone has to
  // be centred to a hundredth.
  EXPECT_NEAR(span().first, -span().second, 0.8f);
  EXPECT_GT(span().second, 1.5f);
  preview->Setup({112});
  game.Frame();
  EXPECT_NEAR(span().first, -span().second, 0.01f);
  // The right edge was beyond 1.5 before, so this also shows that the earlier weapons have gone.
  EXPECT_LT(span().second, 1);
}
