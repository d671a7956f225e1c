// A board of a hundred places, scrolled up and down by a finger that never rests.
#include <benchmark/benchmark.h>

#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/screen/scroll_view.h"
#include "kinds/leaderboard_type.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "server/records/answers.h"
#include "tests/support/stepped_game.h"
#include "ui/layer_manager.h"

using namespace game;

static void ScrollBoard(benchmark::State& state) {
  SteppedGame game;
  Window::SetShape({.size = {1080, 2400}});
  // A hundred entries, with scores falling from 200 to 101.
  LeaderboardResponse board{.Entries = Empty};
  for (int i = 0; i < 100; ++i)
    board.Entries.push_back(
        LeaderboardEntry{.DeviceId = Format("{0}", i), .DisplayName = "Somebody", .Score = 200.0f - i});
  // The answer has to be in place before the board is shown further down.
  game.Servers().On("api/leaderboard", {.body = ToJson(board)});
  Deployment::Set("GameServer", "https://server.test/");
  DataManager::PlayerData = PlayerData{.DeviceId = "me"};
  Instantiate(Templates::Get("managers/run"));
  Instantiate(Templates::Get("managers/screens"));
  LayerManager::Instance()->ShowLeaderBoardLayer(LeaderboardType::FloorTower);
  game.Run(2);
  const auto list = LayerManager::Instance()
                        ->GetLayer(LayerType::LeaderBoardLayer)
                        ->Owner()
                        .FindChild("Panel/List")
                        ->Get<ScrollView>();
  // How far the content can be pushed before its lower edge enters the viewport. It is read after
  // the game has run, so that the list has had time to fill.
  const float end = list->Content()->Height() - list->Viewport()->Height();
  float y = 0, step = 90;
  for (auto _ : state) {
    // Turns round before a step would leave the range: with an end of 1000, 990 + 90 is too far,
    // so y goes back to 900.
    if (y + step < 0 || y + step > end) step = -step;
    list->Content()->SetAnchoredPosition({0, y += step});
    game.Frame();
  }
  Window::Close();
}
BENCHMARK(ScrollBoard);
