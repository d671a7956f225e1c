// Starting the game and living on the first map, without drawing.
#include <benchmark/benchmark.h>

#include "engine/content/scenes.h"
#include "engine/picture/window.h"
#include "player/player_instance.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "tests/support/stepped_game.h"

using namespace game;

static bool Plays() { return PlayerInstance::Instance() && !Scene::Find("S_Loading"); }

// A device whose player has a character already.
struct Phone : engine::SteppedGame {
  Phone() {
    MeasureWork();
    SteppedGame::Phone().isOnline = false;
    Loop::SetDrawing(false);
    DataManager::InitData();
    DataManager::PlayerData->SelectedCharacterId = 3;
    DataManager::SaveData();
    Run(1);
  }
  bool StartGame() {
    Quit();
    Scenes::Load("S_Loading");
    return RunUntil(&Plays);
  }
};

// What the player waits for is this and the second that the full bar stays. Under 4 seconds in all.
static void FromStartToWalking(benchmark::State& state) {
  Phone phone;
  for (auto _ : state)
    if (!phone.StartGame()) state.SkipWithError("the game did not start");
}
BENCHMARK(FromStartToWalking)->Unit(benchmark::kMillisecond);

// Under 2 milliseconds.
static void FrameOfTheFirstMap(benchmark::State& state) {
  Phone phone;
  phone.StartGame();
  phone.Run(10);  // the rest of the map follows
  const char* keys[] = {"Up", "Down"};
  int frames = 0;
  for (auto _ : state) {
    if (frames % 200 == 0) Window::KeyChanged()({.key = keys[frames / 200 % 2], .pressed = true});
    phone.Frame();
    if (++frames % 200 == 0) Window::KeyChanged()({.key = keys[(frames / 200 + 1) % 2], .pressed = false});
  }
}
BENCHMARK(FrameOfTheFirstMap)->Unit(benchmark::kMicrosecond);
