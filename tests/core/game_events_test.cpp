/*
 * Checks the ways listeners are told of something: plain events, sealed actions and actions sorted
 * by number. Listeners write into one shared text, which each test takes and empties, so the
 * expected strings show who was called, in which order and with what. Some listeners throw on
 * purpose; the others must still be called, and the engine must have collected one problem for
 * each throw.
 */
#include "core/game_events.h"

#include <gtest/gtest.h>

#include "core/object_action_manager.h"
#include "engine/base/register.h"
#include "tests/support/stepped_engine.h"

using namespace game;

namespace {

// Shared by all listeners; read it through TakeCalls, or old calls leak into the next check.
std::string calls;

class Listener : public Component {
 public:
  void OnGems() { calls += Owner().Name(); }
  void OnLanguage(const std::string& language) { calls += Owner().Name() + language; }
  void OnValue(int key, float value) { calls += Format("{0}={1}", key, value); }
  void Fail(const std::string&) { throw std::runtime_error("broken listener"); }
  void FailOnGems() { throw std::runtime_error("broken listener"); }
  // Changes the list of listeners from inside a call to it.
  void RemoveNext(const std::string&) { GameEvents::OnLanguageChanged.UnRegister({next.Get(), &Listener::OnLanguage}); }
  Ref<Listener> next;
};

Ref<Listener> Make(const char* name) { return SceneObject::Make(name)->Add<Listener>(); }
std::string TakeCalls() { return std::exchange(calls, {}); }

}  // namespace
COMPONENT(Listener)

TEST(GameEvents, CallInOrderPastFailuresAndForgetListenersWithTheRun) {
  SteppedEngine engine;
  const auto a = Make("a"), b = Make("b"), c = Make("c");
  GameEvents::OnGemChange();  // nobody listens
  GameEvents::OnGemChange.Add(a.Get(), &Listener::OnGems);
  GameEvents::OnGemChange.Add(b.Get(), &Listener::OnGems);
  GameEvents::OnGemChange.Add(a.Get(), &Listener::OnGems);
  // Removing a listener that was never added changes nothing.
  GameEvents::OnGemChange.Remove(c.Get(), &Listener::OnGems);
  GameEvents::OnGemChange();
  // A plain event keeps duplicates: a was added twice and is called twice.
  EXPECT_EQ(TakeCalls(), "aba");
  // Takes away only one of the two entries of a, the later one, so a still comes before b.
  GameEvents::OnGemChange.Remove(a.Get(), &Listener::OnGems);
  GameEvents::OnGemChange.Add(c.Get(), &Listener::FailOnGems);
  GameEvents::OnGemChange.Add(c.Get(), &Listener::OnGems);
  GameEvents::OnGemChange();
  EXPECT_EQ(TakeCalls(), "abc");
  EXPECT_EQ(engine.TakeProblems().size(), 1u);
  // Ending the run drops the listeners, so none carries over to the next.
  ResetRun();
  GameEvents::OnGemChange();
  EXPECT_EQ(TakeCalls(), "");
}

TEST(ActionSealed, HoldsEachOnceShieldsListenersAndFillsTheLatestHoleFirst) {
  SteppedEngine engine;
  const auto a = Make("a"), b = Make("b"), c = Make("c"), d = Make("d");
  auto& event = GameEvents::OnLanguageChanged;
  // The second a is ignored, as an action holds each listener once.
  for (const auto& listener : {a, b, c, a}) event.Register({listener.Get(), &Listener::OnLanguage});
  event.Invoke("1");
  EXPECT_EQ(TakeCalls(), "a1b1c1");
  event.UnRegister({b.Get(), &Listener::OnLanguage});
  // Takes the place b left, so d is called between a and c and not at the end.
  event.Register({d.Get(), &Listener::OnLanguage});
  event.Register({b.Get(), &Listener::Fail});
  event.Invoke("2");
  EXPECT_EQ(TakeCalls(), "a2d2c2");

  d->next = c;  // leaves while the call is under way: it is still told this once
  event.UnRegister({a.Get(), &Listener::OnLanguage});
  // Fills the place of a and therefore runs first, before c has had its turn.
  event.Register({d.Get(), &Listener::RemoveNext});
  event.Invoke("3");
  EXPECT_EQ(TakeCalls(), "d3c3");
  event.Invoke("4");
  EXPECT_EQ(TakeCalls(), "d4");
  // One problem for each of the calls 2, 3 and 4, where Fail threw. Removing c a second time in
  // call 4 adds none.
  EXPECT_EQ(engine.TakeProblems().size(), 3u);
}

TEST(ActionSealed, InvokesLaterWithThoseWhoAreStillThere) {
  SteppedEngine engine;
  const auto a = Make("a"), b = Make("b");
  ActionSealed<const std::string&> event;
  event.Register({a.Get(), &Listener::OnLanguage});
  event.Register({b.Get(), &Listener::OnLanguage});
  Start(event.InvokeAsync("!"));
  // The list is read when the call is made on the next frame, so a is not told.
  event.UnRegister({a.Get(), &Listener::OnLanguage});
  EXPECT_EQ(TakeCalls(), "");
  engine.Frame();
  EXPECT_EQ(TakeCalls(), "b!");
}

TEST(ObjectActionManager, TellsOnlyTheListenersOfTheNumber) {
  SteppedEngine engine;
  const auto a = Make("a");
  auto& places = ObjectActionManager<float>::Instance();
  // Nobody listens yet, and the value isn't kept for those who come later.
  places.Bind(7, 1);
  places.Append(7, {a.Get(), &Listener::OnValue});
  places.Bind(7, 2.5f);
  places.Bind(8, 3);
  places.Remove(7, {a.Get(), &Listener::OnValue});
  // A number without listeners is accepted.
  places.Remove(9, {a.Get(), &Listener::OnValue});
  places.Bind(7, 4);
  EXPECT_EQ(TakeCalls(), "7=2.5");
}
