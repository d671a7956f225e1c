/*
 * Drives an update manager frame by frame and compares the order in which its listeners were
 * called. Each ticker adds its name to one shared string, and a pass runs a frame and empties that
 * string. A ticker can also carry one action that changes the list, throws or destroys another in
 * the middle of a pass.
 */
#include "ui/update_manager.h"

#include <gtest/gtest.h>

#include "engine/base/register.h"
#include "tests/support/stepped_engine.h"

using namespace game;

namespace {

std::string calls;

class Ticker : public Component, public ITickable, public ILateTickable {
 public:
  void Tick() override {
    calls += Owner().Name();
    // Emptied before it is called, so an action runs once even if it throws.
    if (onTick) std::exchange(onTick, {})();
  }
  void LateTick() override { calls += "late"; }
  std::function<void()> onTick;
};

}  // namespace
COMPONENT(Ticker)

TEST(UpdateManager, ChangesDuringAPassKeepTheOrderAndAFailureStopsNobody) {
  SteppedEngine engine;
  const auto manager = SceneObject::Make("updates")->Add<UpdateManager>();
  const auto make = [](const char* name) { return SceneObject::Make(name)->Add<Ticker>(); };
  const auto a = make("a"), b = make("b"), c = make("c"), d = make("d");
  const auto pass = [&] {
    engine.Frame();
    return std::exchange(calls, {});
  };
  const auto add = [&](const Ref<Ticker>& ticker) { manager->Register(static_cast<ITickable*>(ticker.Get())); };
  const auto remove = [&](const Ref<Ticker>& ticker) { manager->Unregister(static_cast<ITickable*>(ticker.Get())); };

  for (const auto& ticker : {a, b, c, a}) add(ticker);
  EXPECT_EQ(pass(), "abc");
  a->onTick = [&] { remove(b), add(d); };
  EXPECT_EQ(pass(), "ac");
  EXPECT_EQ(pass(), "acd");
  // Taken out and put back within one pass, c keeps its place before d; b, added and removed
  // again, is not called.
  a->onTick = [&] { remove(c), add(c), add(b), remove(b); };
  EXPECT_EQ(pass(), "acd");
  EXPECT_EQ(pass(), "acd");
  a->onTick = [&] { remove(a); };
  EXPECT_EQ(pass(), "acd");
  add(a);
  c->onTick = [] { throw std::runtime_error("tick"); };
  // Added again after a pass without it, a now stands last.
  EXPECT_EQ(pass(), "cda");
  EXPECT_EQ(engine.TakeProblems().size(), 1u);
  c->onTick = [&] { Destroy(Ref<SceneObject>(d->Owner())); };
  EXPECT_EQ(pass(), "ca");

  manager->Register(static_cast<ILateTickable*>(a.Get()));
  EXPECT_EQ(pass(), "calate");
}
