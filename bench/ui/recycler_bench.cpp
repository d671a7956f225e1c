// A list of 10,000 mixed rows that scrolls: nothing allocated in a frame, and no dearer than a list of as many rows as
// can be seen.
#include <benchmark/benchmark.h>

#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "tests/support/allocations.h"
#include "ui/lists/row_records.h"

using namespace game;

namespace {

class NumberCell : public Component, public IRecyclerCell {
 public:
  // The cast is unchecked: a row that is no SimpleIdRow must not reach this cell.
  void SetData(const IRecyclerData& row) override { number = static_cast<const SimpleIdRow&>(row).Id; }
  int number = 0;
};

Ref<AdvancedRecyclerScroll> MakeList(int count) {
  ContentFiles::SetFolders({"content", "tests/content"});
  Window::SetShape({.size = {1000, 800}});
  const auto canvas = SceneObject::Make("canvas");
  canvas->Add<RectTransform>()->SetPlace("fill");
  canvas->Add<Canvas>();
  const auto list = Instantiate(Templates::Get<AdvancedRecyclerScroll>("lists/recycler"), canvas);
  std::vector<RecyclerRow> rows;
  for (int i = 0; i < count; ++i) {
    // Rows 0, 7, 14 and so on are of the other kind; the rest get 80, 100 or 120 by i % 3, so row
    // 1 has 100, row 2 has 120 and row 3 has 80.
    if (i % 7 == 0)
      rows.push_back(std::make_shared<ContentIdRow>(i, 60));
    else
      rows.push_back(std::make_shared<SimpleIdRow>(i, 80 + i % 3 * 20));
  }
  list->Initialize(std::move(rows));
  return list;
}

void Scroll(benchmark::State& state) {
  const auto list = MakeList(static_cast<int>(state.range(0)));
  const Ref<RectTransform> content = list->Get<ScrollView>()->Content();
  // 800 is the height of the window that MakeList sets; the two have to change together.
  const float end = content->Height() - 800;
  float y = 0, step = 37;
  const auto frame = [&] {
    // Turns before y would leave the range from 0 to end, so the list can scroll for as long as
    // the benchmark asks.
    if (y + step < 0 || y + step > end) step = -step;
    y += step;
    content->SetAnchoredPosition({0, y});
    Loop::RunFrame(0.016);
  };
  // Warms up, so that allocations made once don't count.
  for (int i = 0; i < 1000; ++i) frame();
  const Allocations allocations;
  for (auto _ : state) frame();
  state.counters["allocations per frame"] =
      static_cast<double>(allocations.Count()) / static_cast<double>(state.iterations());
  // Clears the world, since the benchmark runs again with the other number of rows.
  ResetRun();
}

}  // namespace
COMPONENT(NumberCell)

BENCHMARK(Scroll)->ArgName("rows")->Arg(20)->Arg(10'000);
