// What screens cost a frame: one that is seen, and those that wait behind it.
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/scene.h"
#include "engine/content/templates.h"
#include "engine/picture/gpu.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/text.h"
#include "engine/text/fonts.h"

namespace engine {
namespace {

constexpr int Hidden = 62;

Ref<SceneObject> ground;

// A panel with some of everything; widgets have three to eight elements.
Ref<SceneObject> AddScreen(int elements, int order) {
  constexpr const char* Widgets[] = {"widgets/button", "widgets/cell",   "widgets/label", "widgets/bar",
                                     "widgets/toggle", "widgets/slider", "widgets/tab",   "widgets/counter"};
  const Ref<SceneObject> screen = SceneObject::Make("Screen", ground);
  screen->Add<RectTransform>()->SetPlace("fill");
  screen->Add<CanvasGroup>();
  const Ref<Canvas> canvas = screen->Add<Canvas>();
  canvas->SetOverridesSorting(true);
  canvas->SetSortingOrder(order);
  Instantiate(Templates::Get("widgets/scroll_list"), screen);
  for (int i = 0; static_cast<int>(screen->GetAllInChildren<RectTransform>().size()) < elements; ++i) {
    const Ref<SceneObject> widget = Instantiate(Templates::Get(Widgets[i % 8]), screen);
    RectTransform::Of(*widget)->SetAnchoredPosition(
        {static_cast<float>(i % 4 * 250 - 375), static_cast<float>(i / 4 * 110 - 900)});
  }
  return screen;
}

void Open(bool window) {
  ResetRun();
  Window::SetShape({.size = {540, 1200}});
  if (window) Window::Open({.width = 540, .height = 1200, .shown = false, .samples = 1});
  Scene::Make("Screens")->Wake();
  ground = SceneObject::Make("Ground");
  ground->Add<CanvasScaler>();
  ground->Add<Canvas>();
}
void Close() {
  ResetRun();
  Window::Close();
}

// The quickest of many: what else runs on the machine only makes them slower.
double FrameTime(Text& counter) {
  double least = 1;
  for (int i = 0; i < 100; ++i) {
    counter.SetText(std::to_string(i));
    const auto start = std::chrono::steady_clock::now();
    Loop::RunFrame(1.0 / 60);
    least = std::min(least, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
  }
  return least;
}

// Screens stay alive while hidden: faded out and moved aside, as the game parks them. Without drawing, which would only
// blur the difference, next to a visible screen on which a counter runs.
void HiddenScreens(benchmark::State& state) {
  Open(false);
  const Ref<Text> counter = AddScreen(300, 1000)->GetAllInChildren<Text>()[3];
  std::vector<Ref<SceneObject>> hidden;
  for (int i = 0; i < Hidden; ++i) {
    hidden.push_back(AddScreen(150, i * 10));
    hidden.back()->Get<CanvasGroup>()->SetAlpha(0);
    hidden.back()->Get<RectTransform>()->SetAnchoredPosition({10000, 10000});
  }
  double with = 1, without = 1;
  for (auto _ : state) {
    for (const auto& screen : hidden) screen->SetActive(true);
    with = std::min(with, FrameTime(*counter));
    for (const auto& screen : hidden) screen->SetActive(false);
    without = std::min(without, FrameTime(*counter));
  }
  state.counters["ratio"] = with / without;
  if (with / without > 1.1) state.SkipWithError("hidden screens cost more than a tenth of the visible one");
  Close();
}
BENCHMARK(HiddenScreens)->Unit(benchmark::kMillisecond)->Iterations(20);

// Nothing changes: the card draws again what it has.
void VisibleScreen(benchmark::State& state) {
  Open(true);
  AddScreen(300, 0);
  Loop::RunFrame(1.0 / 60), Loop::RunFrame(1.0 / 60);
  for (auto _ : state) Loop::RunFrame(1.0 / 60);
  state.counters["calls"] = Gpu::ThisFrame().calls;
  state.counters["bytes"] = static_cast<double>(Gpu::ThisFrame().bytesSent);
  if (Gpu::ThisFrame().calls > 20 || Gpu::ThisFrame().bytesSent > 0) state.SkipWithError("too much is drawn or sent");
  Close();
}
BENCHMARK(VisibleScreen)->Unit(benchmark::kMillisecond);

// The work of the processor alone, without drawing: 0 nothing changes, 1 a text does, 2 a panel moves.
void Changes(benchmark::State& state) {
  Open(false);
  const Ref<SceneObject> screen = AddScreen(300, 0);
  const Ref<Text> text = screen->GetAllInChildren<Text>()[3];
  RectTransform& moved = *RectTransform::Of(*screen->Child(0));
  int frame = 0;
  for (auto _ : state) {
    ++frame;
    if (state.range(0) == 1) text->SetText(std::to_string(frame % 100));
    if (state.range(0) == 2) moved.SetAnchoredPosition({static_cast<float>(frame % 50), 0});
    Loop::RunFrame(1.0 / 60);
  }
  Close();
}
BENCHMARK(Changes)->Arg(0)->Arg(1)->Arg(2)->Unit(benchmark::kMicrosecond);

// The first time that a letter is seen, it is drawn: a page of Chinese has some hundred new ones.
void NewLetters(benchmark::State& state) {
  uint32_t character = 0x4E00;
  for (auto _ : state) {
    std::vector<ShapedGlyph> letter;
    const char32_t next = character++;
    Fonts::Shape({&next, 1}, 0, 1, {.font = Fonts::FontFor(next, true, 0)}, letter);
    benchmark::DoNotOptimize(Fonts::Draw(letter.front().key));
  }
}
BENCHMARK(NewLetters)->Unit(benchmark::kMicrosecond)->Iterations(2000);

void MakeScreen(benchmark::State& state) {
  Open(false);
  for (auto _ : state) {
    const Ref<SceneObject> screen = AddScreen(150, 0);
    Loop::RunFrame(1.0 / 60);
    Destroy(screen);
  }
  Close();
}
BENCHMARK(MakeScreen)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
