// What screens cost a frame: one that is seen, and those that wait behind it.
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/base/format.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/scene.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/picture/gpu.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "engine/text/fonts.h"
#include "engine/text/unicode.h"
#include "tests/support/shelf.h"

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
  ContentFiles::SetFolders({"content", "tests/content"});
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

template <class Call>
double SecondsFor(Call&& call) {
  const auto start = std::chrono::steady_clock::now();
  call();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}
// The quickest of many: what else runs on the machine only makes them slower.
template <class Call>
double LeastSeconds(int times, Call&& call) {
  double least = 1;
  for (int i = 0; i < times; ++i) least = std::min(least, SecondsFor([&] { call(i); }));
  return least;
}

// Ends a benchmark that found one side too dear beside the other.
void Compare(benchmark::State& state, double with, double without, double most, const char* complaint) {
  state.counters["ratio"] = with / without;
  if (with / without > most) state.SkipWithError((std::string(complaint) + std::to_string(with / without)).c_str());
}

// Screens stay alive while hidden: faded out and moved aside, as the game parks them. What one does costs as much with
// them as without. Nothing is drawn, which would only blur the difference.
template <class Call>
void WithHiddenScreens(benchmark::State& state, double most, const char* complaint, Call&& call) {
  std::vector<Ref<SceneObject>> hidden;
  for (int i = 0; i < Hidden; ++i) {
    hidden.push_back(AddScreen(150, i * 10));
    hidden.back()->Get<CanvasGroup>()->SetAlpha(0);
    hidden.back()->Get<RectTransform>()->SetAnchoredPosition({10000, 10000});
  }
  double with = 1, without = 1;
  for (auto _ : state) {
    for (const auto& screen : hidden) screen->SetActive(true);
    with = std::min(with, LeastSeconds(100, call));
    for (const auto& screen : hidden) screen->SetActive(false);
    without = std::min(without, LeastSeconds(100, call));
  }
  Compare(state, with, without, most, complaint);
}

void HiddenScreens(benchmark::State& state) {
  Open(false);
  const Ref<Text> counter = AddScreen(300, 1000)->GetAllInChildren<Text>()[3];
  WithHiddenScreens(state, 1.1, "a frame, beside one without hidden screens: ", [&](int i) {
    counter->SetText(std::to_string(i));
    Loop::RunFrame(1.0 / 60);
  });
  Close();
}
BENCHMARK(HiddenScreens)->Unit(benchmark::kMillisecond)->Iterations(20);

// Steering sends such events in every frame.
void TouchBeforeHiddenScreens(benchmark::State& state) {
  Open(false);
  AddScreen(150, 1000);
  Loop::RunFrame(1.0 / 60);
  Window::Touched()({TouchEvent::Phase::Pressed, 0, {270, 600}});
  WithHiddenScreens(state, 1.5, "a touch, beside one without hidden screens: ", [&](int i) {
    Window::Touched()({TouchEvent::Phase::Moved, 0, {270, 600 + static_cast<float>(i % 2)}});
  });
  Close();
}
BENCHMARK(TouchBeforeHiddenScreens)->Unit(benchmark::kMillisecond)->Iterations(20);

// ---- new icons ----

// Characters of the colour font, or photos, each seen for the first time.
class IconSupply {
 public:
  explicit IconSupply(bool photos) : photos_(photos) {
    ContentFiles::SetFolders({"content", "tests/content", shelf_.Folder()});
  }
  std::vector<Ref<Sprite>> Take(size_t count) {
    std::vector<Ref<Sprite>> result;
    while (result.size() < count) result.push_back(photos_ ? Photo() : Emoji());
    return result;
  }

 private:
  Ref<Sprite> Emoji() {
    while (true)
      if (const std::string emoji = Encode(std::u32string(1, next_++)); HasEmoji(emoji)) return Sprite::Load(emoji);
  }
  Ref<Sprite> Photo() {
    const std::string name = Format("photos/{0}", static_cast<int>(next_++));
    shelf_.Put("templates/" + name + ".json", R"({"from": "photos/armor/padded_chestplate_prismatic"})");
    return Sprite::Load(name + " 160x160");
  }
  Shelf shelf_;
  bool photos_;
  char32_t next_ = 0x1F400;  // animals, food, things
};

// Thirty cells get pictures that were never seen before. None of the frames until all are there may cost more than
// twice as much as one with known pictures.
void NewIcons(benchmark::State& state) {
  constexpr size_t Count = 30, Frames = 20;
  Open(true);
  IconSupply supply(state.range(0));
  const Ref<SceneObject> screen = AddScreen(150, 0);
  std::vector<Ref<Image>> cells;
  for (size_t i = 0; i < Count; ++i) {
    const Ref<SceneObject> cell = SceneObject::Make("Cell", screen);
    cell->Add<RectTransform>()->SetAnchoredPosition(
        {static_cast<float>(i % 6) * 150 - 375, static_cast<float>(i / 6) * 150 - 300});
    cells.push_back(cell->Add<Image>());
  }
  const auto show = [&](const std::vector<Ref<Sprite>>& sprites) {
    for (size_t i = 0; i < Count; ++i) cells[i]->SetSprite(sprites[i]);
    Loop::RunFrame(1.0 / 60);
  };
  std::vector<Ref<Sprite>> before = supply.Take(Count);
  for (size_t i = 0; i < Frames; ++i) show(before);

  std::vector<double> fresh(Frames, 1);  // by the frame since they came
  double known = 1;
  for (auto _ : state) {
    const std::vector<Ref<Sprite>> now = supply.Take(Count);
    for (double& least : fresh) least = std::min(least, SecondsFor([&] { show(now); }));
    for (int i = 0; i < 5; ++i) known = std::min(known, SecondsFor([&] { show(i % 2 ? now : before); }));
    before = now;
  }
  Compare(state, std::ranges::max(fresh), known, 2, "a frame with new icons, beside one with known ones: ");
  Close();
}
BENCHMARK(NewIcons)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(8);

// Nothing changes: the card draws again what it has.
void VisibleScreen(benchmark::State& state) {
  Open(true);
  AddScreen(300, 0);
  for (int i = 0; i < 60; ++i) Loop::RunFrame(1.0 / 60);  // until every picture is there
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

// A page of Chinese whose two hundred letters were never seen before: the same limit as for icons.
void NewLetters(benchmark::State& state) {
  constexpr size_t Count = 200, Frames = 20;
  Open(true);
  const Ref<Text> page = AddScreen(150, 0)->GetAllInChildren<Text>()[3];
  char32_t next = 0x4E00;
  const auto take = [&next] {
    std::u32string letters;
    while (letters.size() < Count) letters += next++;
    return Encode(letters);
  };
  const auto show = [&](const std::string& text) {
    page->SetText(text);
    Loop::RunFrame(1.0 / 60);
  };
  std::string before = take();
  for (size_t i = 0; i < Frames; ++i) show(before);
  std::vector<double> fresh(Frames, 1);
  double known = 1;
  for (auto _ : state) {
    const std::string now = take();
    for (double& least : fresh) least = std::min(least, SecondsFor([&] { show(now); }));
    for (int i = 0; i < 5; ++i) known = std::min(known, SecondsFor([&] { show(i % 2 ? now : before); }));
    before = now;
  }
  Compare(state, std::ranges::max(fresh), known, 2, "a frame with new letters, beside one with known ones: ");
  Close();
}
BENCHMARK(NewLetters)->Unit(benchmark::kMillisecond)->Iterations(8);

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
