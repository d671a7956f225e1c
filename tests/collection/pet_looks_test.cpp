// The bodies of all pets: each is there, does what its mind asks of it, and is cheap enough to come along.
#include <gtest/gtest.h>

#include "collection/pets/pet_animation_handler.h"
#include "config/assets/pet_mapping_so.h"
#include "config/config_holder.h"
#include "config/records/pets.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "engine/motion/animator.h"
#include "engine/picture/camera.h"
#include "engine/picture/gpu.h"
#include "engine/picture/window.h"
#include "engine/sound/audio_source.h"
#include "tests/support/stepped_game.h"

namespace game {
namespace {

// Hears how a strike goes, and when.
class PetEars : public Component {
 public:
  void OnAttackStartEvent() { heard += "start "; }
  void OnAttackHitEvent() { heard += "hit ", hitAt = Time::Now(); }
  void OnAttackEndEvent() { heard += "end", endAt = Time::Now(); }
  CALLABLE(PetEars, OnAttackStartEvent, OnAttackHitEvent, OnAttackEndEvent)
  std::string heard;
  double hitAt = 0, endAt = 0;
};

// The mapping rows live in the config, and pets is a reference to them, so config must be declared
// before it.
struct PetLooks : testing::Test {
  // Keeps the part from the first slash on: "any/cat" gives "pets/looks/cat". A name without a
  // slash makes substr throw.
  static std::string LookOf(const PetMapping& pet) {
    return "pets/looks" + pet.PetController.text.substr(pet.PetController.text.find('/'));
  }
  SteppedGame game;
  Ref<ConfigHolder> config = SceneObject::Make("config")->Add<ConfigHolder>();
  const std::vector<PetMapping>& pets = config->PetMappingSO->PetMappings;
};

TEST_F(PetLooks, StrikeInTimeAndPlay) {
  ASSERT_EQ(pets.size(), config->GetAllPetConfigs().size());
  for (const PetMapping& row : pets) {
    SCOPED_TRACE(row.PetController.text);
    const auto pet = Instantiate(Templates::Get(LookOf(row)));
    const auto animator = pet->Get<Animator>();
    // The ears take the place of the bridge that otherwise receives the strike's events.
    Destroy(Ref<Component>(pet->Get<PetAnimationEventBridge>()));
    const auto ears = pet->Add<PetEars>();
    const double start = Time::Now();
    animator->SetTrigger("Attack");
    game.Run(1);
    // The whole string is compared, so an event that is missing, doubled or out of order fails
    // here.
    EXPECT_EQ(ears->heard, "start hit end");
    // The hit may come between 0.35 and 0.45 seconds after the trigger, and the end before 0.9. By
    // one second the pet must be back in Move by itself.
    EXPECT_NEAR(ears->hitAt - start, 0.4, 0.05);
    EXPECT_LT(ears->endAt - start, 0.9);
    EXPECT_TRUE(animator->IsIn("Move"));

    const auto voice = pet->Get<AudioSource>();
    // Silence first, so that the sound awaited next can only come from the dance.
    EXPECT_FALSE(voice->IsPlaying());
    animator->SetTrigger("Dance");
    EXPECT_TRUE(game.RunUntil([&] { return voice->IsPlaying(); }, 2));
    EXPECT_TRUE(animator->IsIn("Dance"));
    animator->SetTrigger("Die");
    // Unlike a strike, dying has no way back: three seconds later the pet is still in Die.
    game.Run(3);
    EXPECT_TRUE(animator->IsIn("Die"));
    Destroy(pet);
  }
}

TEST_F(PetLooks, AreCheapToDraw) {
  Window::Open({.width = 72, .height = 128, .shown = false});
  const auto camera = SceneObject::Make("Camera")->Add<Camera>();
  camera->Owner().SetPlace({0, 9.5f, -7.5f}, Quaternion::Euler(50, 0, 0));
  camera->background = Background::Color;
  for (const PetMapping& row : pets) {
    // One pet at a time, destroyed before the next, so that the frame's counts are for this one
    // alone.
    const auto pet = Instantiate(Templates::Get(LookOf(row)));
    game.Frame();
    EXPECT_LE(Gpu::ThisFrame().calls, 30) << row.PetController.text;
    EXPECT_LE(Gpu::ThisFrame().triangles, 25'000) << row.PetController.text;
    Destroy(pet);
  }
  Window::Close();
}

}  // namespace
}  // namespace game
// Stands outside the namespaces, so it names the class in full.
COMPONENT(game::PetEars)
