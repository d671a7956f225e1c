/*
 * Checks the life of scene objects and their components on an engine that moves only when a test
 * calls Frame or Run. Small components write each step they go through into one shared list, and
 * the tests take that list after an action and compare it with the expected order. What is noted
 * before a frame has happened inside the call itself. Further tests cover copying, searching,
 * placing and scenes, and what a frame allocates and how long it takes.
 */
#include <gmock/gmock.h>

#include <thread>

#include "engine/base/register.h"
#include "engine/base/tween.h"
#include "tests/support/allocations.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

namespace {

// Shared by all tests here and not emptied between them, so a test takes what is left before the
// action it looks at.
std::vector<std::string> steps;

struct Howls {
  virtual ~Howls() = default;
  virtual int Volume() = 0;
};

// A reference inside a plain record, to show that copying also finds those that a component holds
// only indirectly.
struct Trail {
  Ref<SceneObject> end;
  DESCRIBE(Trail, end)
};

// Notes its steps under the name of its owner. Updates are noted only with `mark`, which keeps the
// list short and lets idle wolves run without allocating.
class Wolf : public Component, public Howls {
 public:
  void OnCreated() override { Note("created"); }
  void OnEnabled() override { Note("enabled"); }
  void OnStarted() override { Note("started"); }
  void OnUpdate() override {
    if (mark) Note("update");
  }
  void OnDisabled() override { Note("disabled"); }
  void OnDestroyed() override { Note("destroyed"); }
  int Volume() override { return volume; }
  void Note(const char* step) { steps.push_back(Owner().Name() + " " + step); }

  int volume = 3;
  bool mark = false;
  Ref<SceneObject> prey;
  std::vector<Ref<Wolf>> pack;
  Trail trail;
  DESCRIBE(Wolf, volume, prey, pack, trail)
};

class Den : public Component {
 public:
  // Lower than the order of Wolf, which declares none, so a Den is created ahead of it wherever it
  // hangs in the tree.
  static constexpr int CreationOrder = -10;
  void OnCreated() override { steps.push_back("den created"); }
};

class Trap : public Component {
 public:
  void OnUpdate() override { throw std::runtime_error("snap"); }
};

// Does as it is told, also in its last step. Until then it waits.
class Ghost : public Component {
 public:
  // Keeps a task waiting that is bound to the ghost's own end, so that each ghost which dies here
  // has one to be called off.
  void OnCreated() override { Start(Haunt()); }
  Task<> Haunt() { co_await Seconds(1000, EndOf(*this)); }
  void OnUpdate() override { everyFrame(); }
  void OnDestroyed() override { farewell(*this); }
  std::function<void()> everyFrame = [] {};
  std::function<void(Ghost&)> farewell = [](Ghost&) {};
};

}  // namespace
COMPONENT(Ghost)
COMPONENT(Wolf)
COMPONENT(Den)
COMPONENT(Trap)

using Steps = std::vector<std::string>;
// Hands over the list and leaves an empty one, so the next call gives only what has happened
// since.
static Steps TakeSteps() { return std::exchange(steps, {}); }

TEST(Life, StepsRunInOrderAndInsideTheCallThatCausesThem) {
  SteppedEngine engine;
  TakeSteps();
  const auto wolf = SceneObject::Make("a")->Add<Wolf>();
  wolf->mark = true;
  // Created and enabled come within Add. Started waits for the next frame, where it precedes the
  // first update.
  EXPECT_EQ(TakeSteps(), (Steps{"a created", "a enabled"}));
  engine.Frame();
  EXPECT_EQ(TakeSteps(), (Steps{"a started", "a update"}));
  wolf->Owner().SetActive(false);
  EXPECT_EQ(TakeSteps(), (Steps{"a disabled"}));
  engine.Frame();
  wolf->Owner().SetActive(true);
  engine.Frame();
  // Being enabled again doesn't start it a second time.
  EXPECT_EQ(TakeSteps(), (Steps{"a enabled", "a update"}));
  Destroy(Ref<SceneObject>(wolf->Owner()));
  // Destroying a reference to nothing does nothing.
  Destroy(Ref<SceneObject>());
  EXPECT_EQ(TakeSteps(), (Steps{"a disabled", "a destroyed"}));
  EXPECT_FALSE(wolf);
  // A reference to something destroyed tests false like an unset one, yet can be told from it, and
  // using it throws.
  EXPECT_FALSE(wolf.IsUnset());
  EXPECT_THROW(wolf->Volume(), DeadReference);
}

TEST(Life, AnInactiveObjectIsCreatedAtItsFirstActivationAndNeverStartsWhenItDiesBefore) {
  SteppedEngine engine;
  TakeSteps();
  const auto parent = SceneObject::Make("parent");
  parent->SetActive(false);
  const auto child = SceneObject::Make("child", parent);
  child->Add<Wolf>();
  EXPECT_TRUE(TakeSteps().empty());
  parent->SetActive(true);
  EXPECT_EQ(TakeSteps(), (Steps{"child created", "child enabled"}));
  // No frame has passed since the activation, so "child started" must not show up, neither now nor
  // in the frame that follows.
  Destroy(parent);
  engine.Frame();
  EXPECT_EQ(TakeSteps(), (Steps{"child disabled", "child destroyed"}));
}

TEST(Life, TypesOfALowerOrderAreCreatedFirstAndAllBeforeAnyIsEnabled) {
  SteppedEngine engine;
  const auto root = SceneObject::Make("root");
  root->SetActive(false);
  root->Add<Wolf>();
  // The den is added later and lies deeper than the wolf, so only its CreationOrder can put it
  // first.
  SceneObject::Make("den", root)->Add<Den>();
  TakeSteps();
  root->SetActive(true);
  EXPECT_EQ(TakeSteps(), (Steps{"den created", "root created", "root enabled"}));
}

TEST(Life, AComponentCanEndAloneAndTwice) {
  SteppedEngine engine;
  const auto object = SceneObject::Make("a");
  const auto wolf = object->Add<Wolf>();
  TakeSteps();
  Destroy(wolf);
  EXPECT_EQ(TakeSteps(), (Steps{"a disabled", "a destroyed"}));
  EXPECT_FALSE(wolf);
  EXPECT_TRUE(object->Components().empty());
  // The reference is dead by now. A second Destroy must neither repeat the last steps nor throw.
  Destroy(wolf);
  engine.Frame();
}

TEST(Life, AFailingComponentIsNamedAndTheOthersGoOn) {
  SteppedEngine engine;
  SceneObject::Make("grass")->Add<Trap>();
  const auto wolf = SceneObject::Make("a")->Add<Wolf>();
  wolf->mark = true;
  TakeSteps();
  engine.Frame();
  EXPECT_EQ(TakeSteps(), (Steps{"a started", "a update"}));
  // Exactly one problem, with the name of the component and the text of the exception, while the
  // wolf got its whole frame.
  EXPECT_THAT(engine.TakeProblems(),
              testing::ElementsAre(testing::AllOf(testing::HasSubstr("Trap"), testing::HasSubstr("snap"))));
}

TEST(Life, LastStepsMayDoWhatTheyLike) {
  SteppedEngine engine;
  const auto outside = SceneObject::Make("outside");
  const std::pair<const char*, std::function<void(Ghost&)>> farewells[] = {
      {"makes an object below one that has ended",
       [](Ghost& ghost) { SceneObject::Make("late", ghost.Owner().Parent()->Child(0))->Add<Wolf>(); }},
      {"moves a living one there",
       [&](Ghost& ghost) {
         const auto moved = SceneObject::Make("moved", outside);
         moved->Add<Wolf>();
         moved->SetParent(ghost.Owner().Parent()->Child(0));
       }},
      {"destroys itself", [](Ghost& ghost) { Destroy(Ref<Component>(ghost)); }},
      {"destroys its tree", [](Ghost& ghost) { Destroy(ghost.Owner().Parent()); }},
      {"ends its scene", [](Ghost& ghost) { ghost.Owner().GetScene()->End(); }},
  };
  for (const auto& [what, farewell] : farewells) {
    const auto scene = Scene::Make("haunted");
    scene->Wake();
    const auto root = SceneObject::Make("root");
    scene->Add(root);
    SceneObject::Make("first", root)->Add<Wolf>();
    const auto last = SceneObject::Make("last", root);
    last->Add<Ghost>()->farewell = farewell;
    // A second component on the ghost's object, which has to end properly whatever the farewell
    // does.
    last->Add<Wolf>();
    Destroy(root);
    engine.Frame();
    // Inactive ones are searched too, so a wolf left over under a dead parent, asleep and never
    // destroyed, would be found.
    EXPECT_TRUE(FindAll<Component>(Search::WithInactive).empty()) << what;
    // One of the farewells has already ended the scene, and then there is nothing more to end.
    scene.Get() ? scene->End() : void();
  }

  const auto camp = SceneObject::Make("camp"), guard = SceneObject::Make("guard", camp);
  // Here the destruction starts at the child and reaches its parent from within, so it comes back
  // to an object that is already ending.
  guard->Add<Ghost>()->farewell = [&](Ghost&) { Destroy(camp); };
  Destroy(guard);
  EXPECT_FALSE(camp);
}

TEST(Scenes, NewObjectsGoWhereTheyLive) {
  SteppedEngine engine;
  KeepAcrossScenes(SceneObject::Make("manager"));
  const auto held = Scene::Make("held");
  // Two scenes are left, the one for lasting objects and "held", which was never woken. A new
  // object may go into neither, and must be active all the same.
  Scene::Active()->End();
  const auto object = SceneObject::Make("new");
  EXPECT_TRUE(object->IsActiveInScene());
  EXPECT_NE(object->GetScene(), held);
  EXPECT_NE(object->GetScene()->Name(), "Lasting");
}

TEST(Copying, ReferencesInsideTheTreePointIntoTheCopyAndOthersStay) {
  SteppedEngine engine;
  const auto outside = SceneObject::Make("outside");
  const auto root = SceneObject::Make("root");
  const auto child = SceneObject::Make("child", root);
  const auto wolf = root->Add<Wolf>();
  wolf->volume = 9;
  wolf->prey = outside;
  wolf->pack = {child->Add<Wolf>(), {}};
  wolf->trail.end = child;
  TakeSteps();
  // Names only the wolf, but its object is copied with everything below it.
  const Ref<Wolf> copy = Instantiate(wolf);
  EXPECT_EQ(TakeSteps().size(), 4u);  // both were created and enabled inside the call
  EXPECT_EQ(copy->volume, 9);
  EXPECT_EQ(copy->prey, outside);
  ASSERT_EQ(copy->pack.size(), 2u);
  // The copy's pack points to the wolf on the copied child, not to the original one. The unset
  // entry stays unset and keeps its place.
  EXPECT_EQ(&copy->pack[0]->Owner(), copy->Owner().Children()[0]);
  EXPECT_TRUE(copy->pack[1].IsUnset());
  EXPECT_EQ(copy->trail.end, copy->Owner().Child(0));
}

TEST(LookUps, FindByClassBaseAndInterface) {
  SteppedEngine engine;
  const auto root = SceneObject::Make("root");
  const auto middle = SceneObject::Make("middle", root);
  const auto leaf = SceneObject::Make("leaf", middle);
  const auto wolf = middle->Add<Wolf>();
  EXPECT_EQ(root->GetInChildren<Howls>()->Volume(), 3);
  EXPECT_EQ(leaf->GetInParents<Wolf>(), wolf);
  // Get looks at the object itself only, and the leaf has no component.
  EXPECT_EQ(leaf->Get<Component>(), nullptr);
  // The two references have different types, so their identities are compared.
  EXPECT_EQ(FindFirst<Howls>().GetIdentity(), wolf.GetIdentity());
  middle->SetActive(false);
  // An inactive object is passed over unless the search asks for it, and here the wolf's own
  // object is the one switched off.
  EXPECT_EQ(root->GetInChildren<Wolf>(), nullptr);
  EXPECT_EQ(root->GetInChildren<Wolf>(Search::WithInactive), wolf);
  EXPECT_EQ(FindFirst<Wolf>(), nullptr);
  EXPECT_EQ(FindAll<Wolf>(Search::WithInactive).size(), 1u);
}

TEST(Place, FollowsParentsAndSurvivesANewParent) {
  SteppedEngine engine;
  const auto ship = SceneObject::Make("ship");
  const auto mast = SceneObject::Make("mast", ship);
  mast->SetLocalPosition({0, 0, 2});
  ship->SetPosition({10, 0, 0});
  ship->SetRotation(Quaternion::Euler(0, 90, 0));
  // A quarter turn about the y axis takes the mast's (0, 0, 2) to (2, 0, 0), and the ship's 10
  // makes it 12.
  EXPECT_EQ(mast->Position(), (Vector3{12, 0, 0}));
  EXPECT_EQ(mast->Forward(), Vector3::Right());
  mast->SetParent({}, Keep::World);
  EXPECT_EQ(mast->Position(), (Vector3{12, 0, 0}));
  mast->SetParent(ship, Keep::Local);
  // Keep::Local carries the numbers over as they are: the mast had no parent, so its (12, 0, 0)
  // now counts from the ship.
  EXPECT_EQ(mast->LocalPosition(), (Vector3{12, 0, 0}));
  // The mast hangs below the ship, so this would close a circle.
  EXPECT_THROW(ship->SetParent(mast), std::logic_error);
}

static Task<> WaitLong() { co_await Seconds(100); }

TEST(Frame, AllocatesNothingWhileNothingHappens) {
  SteppedEngine engine;
  for (int i = 0; i < 10; ++i) SceneObject::Make("wolf")->Add<Wolf>();
  Start(WaitLong());
  Tween(0.0f, 1.0f, 100).Run([](float) {});
  // The first frames may allocate, as each wolf notes that it has started. The wait and the tween
  // take 100 seconds and so are still running while the count is on.
  engine.Run(0.1);
  const Allocations allocations;
  engine.Run(0.1);
  EXPECT_EQ(allocations.Count(), 0);
}

TEST(Frame, KnowsWhatItsStagesTake) {
  SteppedEngine engine;
  const auto slow = SceneObject::Make("slow")->Add<Ghost>();
  slow->everyFrame = [] { std::this_thread::sleep_for(std::chrono::milliseconds(2)); };
  engine.Frame();
  slow->everyFrame = [] {};
  engine.Frame();
  const FrameTimes updates = FrameTimes::Of(Stage::Update);
  EXPECT_GE(updates.worst, 2);
  // One frame of at least 2 ms and one of almost nothing: (2 + 0) / 2 = 1.
  EXPECT_GE(updates.average, 1);
  EXPECT_LT(updates.last, updates.worst);
  EXPECT_GE(FrameTimes::OfWhole().worst, updates.worst);
}
