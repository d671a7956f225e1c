// The inventory with few and with many items: it opens about as fast, and scrolling allocates nothing. (What is left
// comes once in 15 seconds, from what the game does beside.)
#include <benchmark/benchmark.h>

#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/screen/scroll_view.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "save/records/player_data.h"
#include "tests/support/allocations.h"
#include "tests/support/stepped_game.h"
#include "ui/layer_manager.h"

using namespace game;

namespace {

struct Bag {
  // The member game exists before this body runs, although it is declared last, so the window and
  // the templates find a running game.
  explicit Bag(int64_t items) {
    Window::SetShape({.size = {1080, 2400}});
    DataManager::PlayerData = PlayerData{};
    Instantiate(Templates::Get("managers/run"));
    Instantiate(Templates::Get("managers/screens"));
    // Weapons are dealt in turn from the config, which must hold at least one: with 30 of them,
    // item 30 is the first kind again.
    const auto& weapons = Config().GetWeaponConfigs();
    for (int64_t i = 0; i < items; ++i)
      DataManager::TryOwnWeapon(weapons[static_cast<size_t>(i) % weapons.size()].Id, "bench");
    Show();  // the first time it is made
    game.Run(1);
  }
  ~Bag() { Window::Close(); }
  void Show() { LayerManager::Instance()->ShowInventoryLayer({}); }
  SteppedGame game;
};

void Open(benchmark::State& state) {
  Bag bag(state.range(0));
  for (auto _ : state) {
    state.PauseTiming();
    // Closing and the frame after it are kept out of the time, which covers Show and the one frame
    // that follows.
    LayerManager::Instance()->HideLayer(LayerType::Inventory);
    bag.game.Frame();
    state.ResumeTiming();
    bag.Show();
    bag.game.Frame();
  }
}

void Scroll(benchmark::State& state) {
  Bag bag(state.range(0));
  const Ref<ScrollView> list =
      LayerManager::Instance()->GetLayer(LayerType::Inventory)->Owner().FindChild("Panel/Items")->Get<ScrollView>();
  const Ref<RectTransform> content = list->Content();
  const float end = content->Height() - list->Viewport()->Height();
  float y = 0, step = 37;
  const auto frame = [&] {
    // With an end of 100, y goes 0, 37, 74 and then back to 37, since 111 would be past it.
    if (y + step < 0 || y + step > end) step = -step;
    y += step;
    content->SetAnchoredPosition({0, y});
    bag.game.Frame();
  };
  // Runs through what is made only on first use, before the count starts.
  for (int i = 0; i < 2000; ++i) frame();
  const Allocations allocations;
  for (auto _ : state) frame();
  // The count goes over the whole timed loop, so a single allocation in 1000 frames shows as
  // 0.001.
  state.counters["allocations per frame"] =
      static_cast<double>(allocations.Count()) / static_cast<double>(state.iterations());
}

}  // namespace

BENCHMARK(Open)->ArgName("items")->Arg(50)->Arg(1000);
BENCHMARK(Scroll)->ArgName("items")->Arg(1000);
