/*
 * Puts small JSON files on a Shelf, builds objects and scenes from them and checks the result or
 * the message of a mistake. Bear has described fields of many kinds, from numbers to references
 * and events, so one component exercises much of the reading; Grizzly stands in for it where a
 * template swaps the class. Bear::alive counts the bears in existence and reveals objects left
 * behind by a failed or cancelled load.
 */
#include <gtest/gtest.h>

#include "engine/base/register.h"
#include "engine/content/scenes.h"
#include "engine/content/templates.h"
#include "tests/support/shelf.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

namespace {

enum class Mood { Calm, Angry };
DESCRIBE_ENUM(Mood, Calm, Angry)

struct Meal {
  std::string name;
  int amount = 1;
  // The order matters as well as the names: a meal may be written as a plain list, so ["berry"]
  // fills name and leaves amount at 1.
  DESCRIBE(Meal, name, amount)
};

// The described fields are what a template can set and a copy takes over. createdWith, growls and
// sleeps are left out, so a copy starts with their defaults.
class Bear : public Component {
 public:
  Bear() { ++alive; }
  ~Bear() override { --alive; }
  // Runs after the template's values are in place: the 99 in the test's file becomes 10.
  void OnChecked() override { strength = std::min(strength, 10); }
  // Reads a reference, so honey must already point to its object when this is called. Otherwise
  // "nothing" would be recorded.
  void OnCreated() override { createdWith = honey ? honey->Name() : "nothing"; }
  void Growl(int times) { growls += times; }
  void Sleep() { sleeps = true; }
  void Sniff(const std::string&) {}

  int strength = 5;
  Mood mood = Mood::Calm;
  Color fur;
  Ref<SceneObject> honey;
  Ref<Bear> cub;
  std::vector<Meal> meals;
  WiredEvent<int> hungry;
  DESCRIBE(Bear, strength, mood, fur, honey, cub, meals, hungry)
  CALLABLE(Bear, Growl, Sleep, Sniff)

  static inline int alive = 0;
  std::string createdWith;
  int growls = 0;
  bool sleeps = false;
};

// Describes no fields of its own; those of Bear are filled in through the base class.
class Grizzly final : public Bear {};

}  // namespace
COMPONENT(Bear)
COMPONENT(Grizzly)

TEST(Templates, BuildOnOneAnotherAndPointIntoTheirCopy) {
  SteppedEngine engine;
  Shelf shelf;
  shelf.Put("templates/bear.json", R"({
    "name": "Bear", "position": [1, 2, 3],
    "components": {"Bear": {"strength": 99, "mood": "Angry", "fur": "#ff000080", "honey": "#Pot", "meals": [{"name": "fish", "amount": 2}, ["berry"]]}},
    "children": [{"name": "Pot"}]
  })");
  // Only what is named here changes; the other values of bear stay. Pot already comes with bear,
  // so its entry alters that child and adds no second one. Cub is built from bear again and brings
  // a Pot of its own, while null empties its meals.
  shelf.Put("templates/mother.json", R"({
    "from": "bear", "name": "Mother",   // comments are welcome
    "components": {"Bear": {"mood": "Calm", "cub": "#Cub",
      "hungry": [{"target": "#Cub", "call": "Growl"}, {"target": ".", "call": "Bear.Growl", "with": 5}, {"target": ".", "call": "Sleep"}]}},
    "children": [{"name": "Cub", "from": "bear", "scale": 0.5, "components": {"Bear": {"meals": null}}}, {"name": "Pot", "tag": "full"}]
  })");
  const Ref<Bear> mother = Instantiate(Templates::Get<Bear>("mother"));
  EXPECT_EQ(mother->strength, 10);
  EXPECT_EQ(mother->mood, Mood::Calm);
  // The last two digits of the colour are 80 in hexadecimal, so alpha is 128 / 255, about 0.502.
  EXPECT_NEAR(mother->fur.a, 0.5f, 0.01f);
  EXPECT_EQ(mother->createdWith, "Pot");
  // The reference has to lead to the Pot inside this copy, not to the one in the template.
  EXPECT_EQ(&mother->honey->Root(), &mother->Owner());
  EXPECT_EQ(mother->honey->Tag(), "full");
  ASSERT_EQ(mother->meals.size(), 2u);
  EXPECT_EQ(mother->meals[1].name, "berry");
  EXPECT_EQ(mother->meals[1].amount, 1);
  ASSERT_TRUE(mother->cub);
  EXPECT_EQ(mother->cub->Owner().LocalScale(), Vector3::One() * 0.5f);
  EXPECT_EQ(&mother->cub->honey->Root(), &mother->Owner());
  // Both bears ask for "#Pot", and each must get the one beneath itself.
  EXPECT_NE(mother->cub->honey, mother->honey);
  EXPECT_TRUE(mother->cub->meals.empty());

  // The cub's call has no "with", so it receives the event's 3. The mother's own call has a fixed
  // 5, which takes the place of the 3, and Sleep takes no value at all.
  mother->hungry(3);
  EXPECT_EQ(mother->cub->growls, 3);
  EXPECT_EQ(mother->growls, 5);
  EXPECT_TRUE(mother->sleeps);
  EXPECT_EQ(Instantiate(mother)->growls, 0);  // run-time state is not copied
}

// One file for a whole folder, and a component that becomes another.
TEST(Templates, OneFileChangesMany) {
  SteppedEngine engine;
  Shelf shelf;
  shelf.Put(
      "templates/bears/brown.json",
      R"({"name": "Brown", "components": {"Bear": {"strength": 3, "honey": "#Pot"}}, "children": [{"name": "Pot"}]})");
  shelf.Put("templates/bears/old/white.json", R"({"name": "White", "components": {"Bear": {"strength": 4}}})");
  // Has no Bear to be exchanged, which must not count as a mistake.
  shelf.Put("templates/bears/none.json", R"({"name": "None"})");
  // The star makes one template for each file below bears, subfolders included, named after its
  // path: grizzlies/brown, grizzlies/old/white. The bear's values are carried over to the Grizzly,
  // and the mood is then set on top.
  shelf.Put("templates/grizzlies/any.json",
            R"({"from": "bears/*", "components": {"Bear": "Grizzly", "Grizzly": {"mood": "Angry"}}})");
  EXPECT_EQ(CheckAllContent(), std::vector<std::string>());
  const Ref<Grizzly> brown = Instantiate(Templates::Get<Grizzly>("grizzlies/brown"));
  EXPECT_EQ(brown->strength, 3);
  EXPECT_EQ(brown->mood, Mood::Angry);
  EXPECT_EQ(&brown->honey->Root(), &brown->Owner());
  // Grizzly is a Bear too, so a count of one shows that the component was replaced and not added.
  EXPECT_EQ(brown->Owner().GetAll<Bear>().size(), 1u);
  EXPECT_EQ(Templates::Get<Grizzly>("grizzlies/old/white")->strength, 4);
  EXPECT_TRUE(Templates::Exists("grizzlies/brown"));
  // Such a name exists only if the source folder has a file for it, and there is no black bear.
  EXPECT_FALSE(Templates::Exists("grizzlies/black"));
  EXPECT_FALSE(Templates::Exists("wolves/brown"));
}

TEST(Templates, MistakesNameTheirFileAndPlace) {
  SteppedEngine engine;
  // Pairs the text of templates/broken.json with a part of the message it must cause. The file's
  // name matters to the case that builds on "broken", which is the file itself.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"name": "A", "components": {"Bear": {"strenght": 1}}})", "A Bear.strenght: there is no such field"},
      {R"({"name": "A", "components": {"Bear": {"strength": "much"}}})",
       "A Bear.strength: a whole number was expected, not \"much\""},
      {R"({"name": "A", "components": {"Bear": {"mood": "Sad"}}})", "there is no \"Sad\""},
      {R"({"name": "A", "components": {"Bear": {"meals": [{"nam": ""}]}}})",
       "A Bear.meals[0]: there is no member \"nam\""},
      {R"({"name": "A", "components": {"Baer": {}}})", "there is no component class \"Baer\""},
      {R"({"name": "A", "components": {"Bear#2": {"strength": 1}}})", "\"Bear#2\" has none before it"},
      {R"({"name": "A", "components": {"Bear": {"honey": "#Pot"}}})", "there is no object #Pot"},
      {R"({"name": "A", "children": [{"name": "B", "form": "x"}]})", "an object has no \"form\""},
      {R"({"name": "A", "from": "broken"})", "builds on itself"},
      {R"({"name": "A", "children": [{"name": "B"}, {"name": "B", "from": "bear"}]})",
       "A/B: there is such a child already"},
      {R"({"name": "A", "children": [{"name": "B", "components": {"Bear": {}}}, {"name": "B", "components": {"Bear": null}}]})",
       "A/B Bear: the same file takes this component away"},
      {R"({"name": "A", "components": {"Bear": {"hungry": [{"target": ".", "call": "Fly"}]}}})",
       "has no operation \"Fly\""},
      {R"({"name": "A", "components": {"Bear": {"hungry": [{"target": ".", "call": "Growl", "with": "deep"}]}}})",
       "A Bear.hungry: \"Growl\" takes a whole number, and \"with\" gives another kind"},
      {R"({"name": "A", "components": {"Bear": {"hungry": [{"target": ".", "call": "Growl", "with": 2.5}]}}})",
       "takes a whole number"},
      {R"({"name": "A", "components": {"Bear": {"hungry": [{"target": ".", "call": "Sleep", "with": 1}]}}})",
       "\"Sleep\" takes nothing"},
      {R"({"name": "A", "components": {"Bear": {"hungry": [{"target": ".", "call": "Sniff"}]}}})",
       "\"Sniff\" takes a text, and neither \"with\" nor the event gives that"},
      {R"({"name": "A", )", "not readable as JSON"},
      {R"([1])", "an object was expected"},
  };
  for (const auto& [text, message] : cases) {
    // A new shelf for each case, so that the count below covers this one file.
    Shelf shelf;
    shelf.Put("templates/broken.json", text);
    const std::vector<std::string> mistakes = CheckAllContent();
    // Exactly one message is wanted, so a mistake must not bring further ones in its wake.
    ASSERT_EQ(mistakes.size(), 1u) << text;
    EXPECT_NE(mistakes[0].find("templates/broken.json"), std::string::npos) << mistakes[0];
    EXPECT_NE(mistakes[0].find(message), std::string::npos) << mistakes[0];
  }
}

TEST(Scenes, LoadSideBySideHoldAndComeToLifeTogether) {
  SteppedEngine engine;
  Shelf shelf;
  shelf.Put("templates/bear.json", R"({"name": "Bear", "components": {"Bear": {}}})");
  // A refers to B, which comes later in the file, so references can be settled only after all
  // objects of the scene have been made. "#B" names an object, and cub receives its Bear.
  shelf.Put(
      "scenes/Wood.json",
      R"({"objects": [{"name": "A", "from": "bear", "components": {"Bear": {"cub": "#B"}}}, {"name": "B", "from": "bear"}]})");
  shelf.Put("scenes/Cave.json", R"({"objects": [{"name": "C", "from": "bear"}]})");
  const auto wood = Scenes::Load("Wood", true), cave = Scenes::Load("Cave");
  EXPECT_TRUE(engine.RunUntil([&] { return cave->Progress() == 1 && wood->IsHeld(); }, 5));
  // Wood is fully read but held, so its two bears stay hidden and only the one in Cave is found.
  EXPECT_EQ(FindAll<Bear>().size(), 1u);
  wood->Release();
  // Release alone does not finish the load; the scene comes to life in the following frame.
  engine.Frame();
  ASSERT_EQ(wood->Progress(), 1);
  const auto bears = FindAll<Bear>();
  ASSERT_EQ(bears.size(), 3u);
  EXPECT_EQ(Scene::Find("Wood")->Roots()[0]->Get<Bear>()->cub->Owner().Name(), "B");
  Start(Scenes::Unload("Wood"));
  engine.Run(0.1);
  EXPECT_FALSE(Scene::Find("Wood"));
  EXPECT_EQ(FindAll<Bear>().size(), 1u);
}

// The name is taken by value because the temporary string made in the call is gone when the load
// goes on. The note is a reference and must outlive the task.
static Task<> LoadAndNote(std::string name, std::string& note) {
  const auto load = Scenes::Load(name);
  try {
    // A failed load throws here, in the waiting coroutine. The note is filled either way, so the
    // test's wait for it ends on success and on failure.
    co_await load->Done();
    note = "loaded";
  } catch (const std::exception& error) {
    note = error.what();
  }
}

TEST(Scenes, AMistakeReachesWhoeverWaitsAndNothingStays) {
  SteppedEngine engine;
  Shelf shelf;
  // A is sound and B fails, so the bear already made for A has to be cleared away too.
  shelf.Put("scenes/Broken.json",
            R"({"objects": [{"name": "A", "components": {"Bear": {}}}, {"name": "B", "from": "nowhere"}]})");
  std::string note;
  Start(LoadAndNote("Broken", note));
  EXPECT_TRUE(engine.RunUntil([&] { return !note.empty(); }, 5));
  EXPECT_NE(note.find("scenes/Broken.json"), std::string::npos) << note;
  EXPECT_FALSE(Scene::Find("Broken"));
  engine.Frame();
  // The count spans the whole program, so zero also requires that bears from earlier tests are
  // gone. It is read after a frame, which lets removed objects be destroyed.
  EXPECT_EQ(Bear::alive, 0);

  shelf.Put("scenes/Wood.json", R"({"objects": [{"name": "A", "components": {"Bear": {}}}]})");
  const auto cancelled = Scenes::Load("Wood", true);
  EXPECT_TRUE(engine.RunUntil([&] { return cancelled->IsHeld(); }, 5));
  // Cancels while the scene is complete but held. It must be out of reach at once, and its bear
  // gone after the next frame.
  cancelled->Cancel();
  EXPECT_FALSE(Scene::Find("Wood"));
  engine.Frame();
  EXPECT_EQ(Bear::alive, 0);
}
