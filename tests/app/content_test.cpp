/*
 * Loads the game's content and checks that its parts fit together: files load, labels name known
 * terms, and clip events find somebody who hears them. Each test starts its own engine and walks
 * through the files or templates it finds, so new content is covered without a change here.
 * Failures are expectations, not assertions, so that one run reports all the mistakes a test
 * meets.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/base/component_type.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/motion/animation_clip.h"
#include "engine/motion/animator.h"
#include "engine/motion/animator_controller.h"
#include "engine/motion/animator_plan.h"
#include "engine/motion/clip_listener.h"
#include "engine/picture/atmosphere.h"
#include "engine/picture/material.h"
#include "engine/picture/mesh.h"
#include "tests/support/stepped_engine.h"
#include "ui/widgets/text_effects.h"

namespace engine {
namespace {

// Cuts the folder with its slash and ".json" off, since Load takes a bare address:
// "materials/grass.json" gives 5 letters from position 10, "grass". The folder must come without a
// slash at its end.
template <class T>
void LoadAll(std::string_view folder) {
  for (const std::string& file : ContentFiles::List(folder, ".json"))
    EXPECT_NO_THROW(T::Load(file.substr(folder.size() + 1, file.size() - folder.size() - 6))) << file;
}

// What nobody refers to yet counts as well.
TEST(Content, HasNoMistakes) {
  SteppedEngine engine;
  EXPECT_EQ(CheckAllContent(), std::vector<std::string>());
  LoadAll<Material>("materials");
  LoadAll<Mesh>("meshes");
  LoadAll<Atmosphere>("atmospheres");
  LoadAll<AnimatorController>("animators");
}

// A term that English lacks is shown to players as it is written.
TEST(Content, LabelsNameTermsOfTheTexts) {
  SteppedEngine engine;
  const JsonDocument english = ContentFiles::ReadJson("texts/english.json");
  for (const std::string& address : Templates::All())
    for (const auto& label : Templates::Get(address)->GetAllInChildren<game::LocalizedLabel>(Search::WithInactive))
      ForEachField(*label, [&](std::string_view, const auto& field) {
        // Only string fields can name a term; the others must not even be compiled as keys. An
        // empty field names nothing and passes.
        if constexpr (std::is_same_v<decltype(field), const std::string&>) {
          EXPECT_TRUE(field.empty() || english.Root()[field]) << address << ": " << field;
        }
      });
}

// Looks only at the animator's own object, not at its children: either its ClipListener hears the
// event, or one of its components has an operation of that name.
bool Answers(const SceneObject& object, const std::string& event) {
  const auto listener = object.Get<ClipListener>();
  if (listener && listener->Hears(event)) return true;
  return std::ranges::any_of(object.Components(),
                             [&](const Component* component) { return component->GetType().FindOperation(event); });
}

// An event that nobody knows is passed over in silence, and a fighter would wait for it for good.
TEST(Content, WhoeverAnswersSomeEventsOfItsClipsAnswersAll) {
  SteppedEngine engine;
  std::vector<std::string> addresses = Templates::All();
  addresses.push_back("yard/wolf");
  // The tests' own folder joins after the game's templates are listed. The end of the test sets
  // the usual folder again, or later tests would read both.
  ContentFiles::SetFolders({"content", "tests/content"});
  int listeners = 0;
  for (const std::string& address : addresses) {
    const auto figure = Templates::Get(address);
    for (const auto& animator : figure->GetAllInChildren<Animator>(Search::WithInactive)) {
      if (!animator->controller) continue;
      std::set<std::string> answered, unanswered;
      for (const AnimatorPlan::State& state : animator->controller->Plan().states)
        for (const AnimatorPlan::Source& source : state.sources)
          for (const ClipEvent& event : source.clip->Events())
            (Answers(animator->Owner(), event.call) ? answered : unanswered).insert(event.call);
      // A figure that answers none of its events has nobody who could wait for one. Only a partial
      // answer is a mistake.
      if (answered.empty()) continue;
      ++listeners;
      EXPECT_EQ(unanswered, std::set<std::string>()) << address;
    }
  }
  // Without this the test would pass even if no figure had been compared at all.
  EXPECT_GT(listeners, 0);
  ContentFiles::SetFolders({"content"});
}

// An operation that takes an argument doesn't count, because the event is matched here by its name
// alone.
bool CanBeCalledByClips(std::string_view name) {
  return std::ranges::any_of(ComponentType::All(), [name](const ComponentType* type) {
    const ComponentOperation* const operation = type->FindOperation(name);
    return operation && operation->argument == ArgumentKind::None;
  });
}

// A misspelt name would block a fighter for good.
TEST(Content, ClipsCallWhatTheGameHas) {
  SteppedEngine engine;
  std::vector<Ref<ClipListener>> listeners;
  // "templates/" has 10 letters and ".json" 5, so "templates/enemies/wolf.json" becomes
  // "enemies/wolf".
  for (const std::string& file : ContentFiles::List("templates/enemies", ".json"))
    for (const auto& one : Templates::Get(file.substr(10, file.size() - 15))->GetAllInChildren<ClipListener>())
      listeners.push_back(one);
  const auto isHeard = [&](const std::string& event) {
    return CanBeCalledByClips(event) || std::ranges::any_of(listeners, [&](auto& one) { return one->Hears(event); });
  };
  for (const std::string& file : ContentFiles::List("clips", ".json")) {
    // A view into file, good for this round of the loop only: "clips/biped/walk.json" becomes
    // "biped/walk".
    const std::string_view address = std::string_view(file).substr(6, file.size() - 11);
    for (const ClipEvent& event : AnimationClip::Load(address)->Events())
      EXPECT_TRUE(isHeard(event.call)) << file << ": nobody hears " << event.call;
  }
}

}  // namespace
}  // namespace engine
