// Each figure is read as a ratio to the plain loop that stands before it.
#include <benchmark/benchmark.h>

#include <functional>

#include "engine/base/event.h"
#include "engine/base/life.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"

using namespace engine;

// Sets three services of the engine beside plainer ways to the same result: the update pass beside
// a loop of virtual calls, an event beside a row of std::function, and copying a tree beside
// building it by hand. The number makes each Counter a type of its own, so twenty kinds of
// component can sit on one object. Its update writes to a field, so the calls have work that
// stays.
template <int Kind>
class Counter : public Component {
 public:
  void OnUpdate() override { total += Kind + step; }
  int step = 1, total = 0;
  Ref<SceneObject> friendly;
  DESCRIBE(Counter, step, friendly)
};
// clang-format off
#define KIND(n) COMPONENT(Counter<n>)
// One registration for each number in AllKinds, 0 to 19; the two must be changed together.
KIND(0) KIND(1) KIND(2) KIND(3) KIND(4) KIND(5) KIND(6) KIND(7) KIND(8) KIND(9)
KIND(10) KIND(11) KIND(12) KIND(13) KIND(14) KIND(15) KIND(16) KIND(17) KIND(18) KIND(19);
// clang-format on

template <int... Kinds>
static void AddAll(SceneObject& object, std::integer_sequence<int, Kinds...>) {
  (object.Add<Counter<Kinds>>(), ...);
}
using AllKinds = std::make_integer_sequence<int, 20>;

static void PlainLoop(benchmark::State& state) {
  ResetRun();
  for (int i = 0; i < 500; ++i) AddAll(*SceneObject::Make("o"), AllKinds());
  // 500 objects with 20 components each give 10,000 pointers. They are gathered type by type
  // before the timing, so the loop measures the calls alone.
  std::vector<Component*> all;
  for (const ComponentType* type : ComponentType::All())
    for (Component* c = FirstOfType(*type); c; c = NextOfType(*c)) all.push_back(c);
  for (auto _ : state)
    for (Component* component : all) component->OnUpdate();
}
BENCHMARK(PlainLoop);

static void UpdatePass(benchmark::State& state) {
  ResetRun();
  for (int i = 0; i < 500; ++i) AddAll(*SceneObject::Make("o"), AllKinds());
  // Starting the components is done once beforehand, so that the first timed pass holds updates
  // only.
  Life::RunStarted();
  for (auto _ : state) Life::RunUpdates();
}
BENCHMARK(UpdatePass);  // at most 1.5 times PlainLoop

struct Listener : Object {
  void Hear(int value) { sum += value; }
  int sum = 0;
};

static void EightFunctions(benchmark::State& state) {
  // Made with its full size and never grown, as the functions below keep references to its
  // elements.
  std::vector<Listener> listeners(8);
  std::vector<std::function<void(int)>> functions;
  for (Listener& listener : listeners) functions.emplace_back([&listener](int value) { listener.Hear(value); });
  for (auto _ : state) {
    for (const auto& function : functions) function(1);
    // The sums count as read here, so the compiler can't fold the additions of several rounds into
    // one.
    benchmark::ClobberMemory();
  }
}
BENCHMARK(EightFunctions);

static void EventWithEightHandlers(benchmark::State& state) {
  std::vector<Listener> listeners(8);
  // Declared after the listeners, so it is destroyed before the objects whose addresses it was
  // given.
  Event<int> event;
  for (Listener& listener : listeners) event.Add(&listener, &Listener::Hear);
  for (auto _ : state) {
    event(1);
    benchmark::ClobberMemory();
  }
}
BENCHMARK(EventWithEightHandlers);  // at most twice EightFunctions

// 20 objects with two components each.
static Ref<SceneObject> BuildByHand() {
  const Ref<SceneObject> root = SceneObject::Make("root");
  // Off while the parts are added, and on again at the end, so that the whole tree is switched on
  // in one go.
  root->SetActive(false);
  for (int i = 0; i < 20; ++i) {
    // The root is the first of the 20 objects, and the other 19 are its direct children.
    const Ref<SceneObject> object = i == 0 ? root : SceneObject::Make("child", root);
    // Each object points back to the root, so the tree has references within itself as well as
    // plain values.
    object->Add<Counter<1>>()->friendly = root;
    object->Add<Counter<2>>()->step = 4;
  }
  root->SetActive(true);
  return root;
}

static void ConstructTree(benchmark::State& state) {
  ResetRun();
  // Destroying and freeing belong to the measured time, here and in CopyTree alike; without them
  // the trees would pile up from round to round.
  for (auto _ : state) Destroy(BuildByHand()), Graveyard::Free();
}
BENCHMARK(ConstructTree);

static void CopyTree(benchmark::State& state) {
  ResetRun();
  // Built once, outside the timing, so a round pays for the copy and its removal only.
  const Ref<SceneObject> original = BuildByHand();
  for (auto _ : state) Destroy(Instantiate(original)), Graveyard::Free();
}
BENCHMARK(CopyTree);  // at most 4 times ConstructTree
