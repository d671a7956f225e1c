// A frame, written down by those who live in it. Hundreds of classes lean on this order without saying so.
#include <gtest/gtest.h>

#include "engine/base/register.h"
#include "engine/base/tween.h"
#include "engine/content/files.h"
#include "engine/motion/clip_player.h"
#include "engine/picture/camera.h"
#include "engine/picture/effect_brush.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/layout.h"
#include "engine/space/collider.h"
#include "engine/space/nav_agent.h"
#include "tests/engine/space/space_fixture.h"

namespace engine {
namespace {

std::vector<std::string> diary;
Ref<NavAgent> walker;
// Where the walker was headed next when the last entry was made; a difference shows that the
// agents have moved since.
Vector3 walkerWas;

// Agents call nobody back here, so each entry first looks whether the walker has moved and, if so,
// writes "agents" before itself. The exchange has stored the new position by then, so the nested
// call finds no difference and the recursion ends after one step.
void Note(const std::string& entry) {
  if (walker && std::exchange(walkerWas, walker->NextPosition()) != walker->NextPosition()) Note("agents");
  // Repeats in a row become one entry: two witnesses updating one after the other leave a single
  // "update".
  if (diary.empty() || diary.back() != entry) diary.push_back(entry);
}

class Mortal : public Component {
 public:
  ~Mortal() override { Note("freed"); }
};

class Witness : public Component {
 public:
  void OnPhysicsStep() override { Note("physics step"); }
  void OnContactEntered(Ref<Collider>) override { Note("contact"); }
  void OnStarted() override { Note("started"); }
  void OnUpdate() override {
    Note("update");
    // Destroying here does not free at once: the expected order has "freed" only after the layout.
    Destroy(mortal);
  }
  void OnAfterAnimation() override { Note("after animation"); }
  void OnLateUpdate() override { Note("late update"); }
  void Step() { Note("clip event"); }
  CALLABLE(Witness, Step)

  Task<> Wait() {
    co_await NextFrame();
    Note("task");
  }
  Ref<Mortal> mortal;
};

class Table : public Component, public LayoutController {
 public:
  void Arrange(Axis) override { Note("layout"); }
};

class Sight : public Translucent {
 public:
  Bounds WorldBounds() const override { return {Position() - Vector3::One(), Position() + Vector3::One()}; }

 protected:
  void Paint(EffectBrush&) override {}
  // Being asked for the texture is the sign of drawing; the comma makes the note first and then
  // returns null.
  const Texture* GetTexture() override { return Note("drawing"), nullptr; }
};

}  // namespace
}  // namespace engine
COMPONENT(engine::Mortal)
COMPONENT(engine::Witness)
COMPONENT(engine::Table)
COMPONENT(engine::Sight)

namespace engine {

TEST(Frame, KeepsItsOrder) {
  SteppedEngine engine;
  ContentFiles::SetFolders({"content", "tests/engine/motion/content"});
  Window::Open({.width = 100, .height = 100, .shown = false, .samples = 1});
  SceneObject::Make("camera")->Add<Camera>();
  SceneObject::Make("sight")->Add<Sight>()->Owner().SetPosition({0, 0, 10});
  const auto canvas = SceneObject::Make("canvas");
  canvas->Add<Canvas>();
  const auto table = SceneObject::Make("table", canvas)->Add<RectTransform>();
  table->Owner().Add<Table>();

  MakeBox("floor", {0, -0.5f, 0}, {20, 1, 20});
  // The floor has to stand before the build, and the build has to come before the agent that walks
  // on it.
  Navigation::BuildNow();
  walker = SceneObject::Make("walker")->Add<NavAgent>();
  walker->SetDestination({5, 0, 5});
  const auto witness = MakeBall("witness", {0, 50, 0}, 1, true)->Owner().Add<Witness>();
  witness->Owner().Add<ClipPlayer>()->clip = AnimationClip::Load("walk");
  // Gets the first witness started and the walker going. In the measured frame "started" therefore
  // comes from the newcomer, which is put into the same spot to touch the witness.
  engine.Run(0.1);

  // Everything that can happen in the next frame does.
  MakeBall("newcomer", {0, 50, 0}, 1, true)->Owner().Add<Witness>();
  // Given only now, since an update during the run above would already have destroyed it.
  witness->mortal = SceneObject::Make("mortal")->Add<Mortal>();
  witness->Get<ClipPlayer>()->Play();
  Start(witness->Wait());
  // A call with 0 is passed over, so that only real progress counts; void() gives both branches
  // one type.
  Tween(0.0f, 1.0f, 1).EndsWith(witness).Run([](float part) { part > 0 ? Note("tween") : void(); });
  Layout::MarkForRebuild(*table);
  PostToMain([] { Note("call from another thread"); });
  // Brings walkerWas up to date, or the steps of the run above would show as "agents" at the first
  // entry. The entry itself is wiped by the next line.
  Note("begin");
  diary.clear();
  engine.Frame();
  EXPECT_EQ(diary, (std::vector<std::string>{"call from another thread", "physics step", "contact", "agents", "started",
                                             "update", "task", "tween", "clip event", "after animation", "late update",
                                             "layout", "freed", "drawing"}));
  // The folders are set for the whole program, so later tests need them put back.
  ContentFiles::SetFolders({"content"});
  Window::Close();
}

}  // namespace engine
