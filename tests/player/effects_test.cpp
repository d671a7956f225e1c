// What is seen and heard of a hero beside its blows, and grass that falls to them.
// To look at it: PICTURES=/tmp build/test_player --gtest_filter=EffectsTest.Pictures
#include <cstdlib>

#include "combat/hits/attack_vfx.h"
#include "combat/records/weapon_runtime_data.h"
#include "core/game_events.h"
#include "culling/distance_cullable_object.h"
#include "engine/content/templates.h"
#include "engine/picture/camera.h"
#include "engine/picture/line.h"
#include "engine/picture/particle_effect.h"
#include "engine/picture/renderer.h"
#include "engine/picture/window.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/sound.h"
#include "player/effects/footprints.h"
#include "player/effects/player_attack_range_visualizer.h"
#include "player/effects/player_effect_handler.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_animation_handler.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/made_object.h"
#include "world/biomes/ground_material_identifier.h"
#include "world/cuttable_object.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Builds a complete hero from his template and looks at what his effect handler shows and plays.
// Falling asleep is switched off, so that long waits add no effects of their own; the sleep test
// raises that event itself.
class EffectsTest : public HeroTest {
 protected:
  EffectsTest() {
    hero = Instantiate(Templates::Get("characters/wrenna"))->Get<PlayerInstance>();
    hero->AnimationHandler->EnableSleep(false);
    engine.Frame();
  }
  void Walk(float amount) { hero->MovementController->ApplyExternalMoveDirection({0, 0, amount}); }
  // Names the playing effects that hang directly under the effect handler. Effects nested deeper
  // are left out, so one made of several parts is named once.
  std::vector<std::string> Seen() const {
    std::vector<std::string> names;
    for (const Ref<ParticleEffect>& effect : hero->EffectHandler->Owner().GetAllInChildren<ParticleEffect>())
      if (effect->IsPlaying() && effect->Owner().Parent() == hero->EffectHandler->Owner())
        names.push_back(effect->Owner().Name());
    return names;
  }
  // The part must exist and carry an AudioSource, since nothing is checked on the way.
  Ref<AudioSource> Voice(const char* part) const {
    return hero->EffectHandler->Owner().FindChild(part)->Get<AudioSource>();
  }

  Ref<PlayerInstance> hero;
};

}  // namespace

TEST_F(EffectsTest, StepsTellTheGround) {
  const auto stuff = ground->Owner().Add<GroundMaterialIdentifier>();
  stuff->biomeID = 3;
  Walk(1);
  // Water comes twice: after Dirt it shows that the prints are switched off again, and as the last
  // ground it leaves the splash that is still expected below.
  const struct {
    GroundType type;
    const char *dust, *sound;
    bool prints;
  } Grounds[] = {{GroundType::GreenGrass, "Blades", "steps/ground", false},
                 {GroundType::Water, "Splash", "steps/water", false},
                 {GroundType::Dirt, "StepDust", "steps/ground", true},
                 {GroundType::Water, "Splash", "steps/water", false}};
  for (const auto& [type, dust, sound, prints] : Grounds) {
    SCOPED_TRACE(NameOf(type));
    stuff->ThisGroundType = type;
    engine.Run(0.12);
    // Exactly one name, so the dust of the ground before must have stopped within this short run.
    EXPECT_THAT(Seen(), ElementsAre(dust));
    EXPECT_EQ(Voice("Steps")->clip->Name(), sound);
    EXPECT_TRUE(Voice("Steps")->IsPlaying());
    EXPECT_EQ(hero->GetInChildren<PlayerFootstepTest>()->IsEnabled(), prints);
    EXPECT_EQ(hero->EffectHandler->currentBiomeID, 3);
  }
  Destroy(stuff);
  engine.Run(0.12);
  // Without the identifier the biome falls back to -1 and the sound to plain ground, while the
  // dust stays the last one that was used.
  EXPECT_EQ(hero->EffectHandler->currentBiomeID, -1);
  EXPECT_THAT(Seen(), ElementsAre("Splash"));
  EXPECT_EQ(Voice("Steps")->clip->Name(), "steps/ground");
  Walk(0);
  engine.Run(0.3);
  EXPECT_FALSE(Voice("Steps")->IsPlaying());
}

TEST_F(EffectsTest, TheAirBehindItTellsItsWeapon) {
  const auto airs = [&] {
    std::vector<std::string> names;
    for (const SceneObject* air : hero->EffectHandler->Owner().FindChild("Airs")->Children())
      if (air->IsActive()) names.push_back(air->Name());
    return names;
  };
  WeaponConfig config;
  const auto weapon = std::make_shared<EquippedWeaponRuntime>();
  // The runtime data points at the local config, so changing its type in the loop is enough,
  // provided LoadoutChanged is raised for the handler to look again.
  weapon->RuntimeData = std::make_shared<WeaponRuntimeData>(WeaponRuntimeData{.Config = &config});
  hero->Loadout->CurrentMainWeapon = weapon;
  // Goes through every named weapon type, so a newly added one fails here until it has an air of
  // its own or is listed among those without.
  for (const auto& [name, type] : EnumNames(WeaponType{})) {
    config.WeaponType = type;
    hero->Loadout->LoadoutChanged();
    const bool hasNone =
        type == WeaponType::None || type == WeaponType::Orb || type == WeaponType::Shuriken || type == WeaponType::Lyre;
    EXPECT_EQ(airs().size(), hasNone ? 0u : 1u) << name;
  }
  // The hero outlives this function and config does not, so he must not keep a weapon that points
  // at it.
  hero->Loadout->CurrentMainWeapon = nullptr;
}

TEST_F(EffectsTest, FeetLeavePrintsInTurn) {
  const auto walker = engine::MakeObject(R"({"components": {
    "PlayerFootstepTest": {"system": "."}, "ParticleEffect": {"playsByItself": false, "lifetime": 9}}})");
  const auto prints = walker->Get<ParticleEffect>();
  std::vector<size_t> counts;
  // A print needs enough distance from the last one: the step to 1.2 leaves one, 2.1 is only 0.9
  // farther and leaves none, 2.3 is 1.1 farther and leaves the second.
  for (const float z : {0.0f, 0.6f, 1.2f, 2.1f, 2.3f}) {
    walker->SetPosition({0, 0, z});
    engine.Frame();
    counts.push_back(prints->Count());
  }
  EXPECT_THAT(counts, ElementsAre(0, 0, 1, 1, 2));
  // The walk goes along z only, so a width in x beyond the size of a print comes from their being
  // set to either side.
  EXPECT_NEAR(prints->WorldBounds().Size().x, 1, 0.6f) << "one left, one right";
}

TEST_F(EffectsTest, ABlowIsSeenAndHeard) {
  const auto flash = [body = hero->GetInChildren<MeshRenderer>()] { return body->Overrides().Number(looks::Flash); };
  const auto splinters = hero->EffectHandler->Owner().FindChild("Splinters");
  // Two directions, so that the splinters have to turn anew with the second blow.
  for (const Vector3 way : {Vector3{1, 0, 0}, Vector3{0, 0, -1}}) {
    hero->Health->TakeDamage(1, {0, 1, 0}, way);
    engine.Frame();
    EXPECT_THAT(Seen(), ElementsAre("Struck", "Splinters"));
    // Allows about 8 degrees between the splinters and the blow.
    EXPECT_GT(Dot(splinters->Forward(), way), 0.99f);
    EXPECT_TRUE(Voice("Voice")->IsPlaying());
    EXPECT_GT(flash(), 0);
    // Long enough for the effects to end, so the second round sees only its own.
    engine.Run(2);
    EXPECT_EQ(flash(), 0);
  }
}

TEST_F(EffectsTest, AnEffectThatIsLetGoStaysBehind) {
  const auto fighter = SceneObject::Make("fighter");
  const auto burst = engine::MakeObject(R"({"position": [0, 1, 2], "components": {
    "PlayerAttackVFX": {"detachOnPlay": true}, "ParticleEffect": {"playsByItself": false, "bursts": [{"count": 5}]}}})",
                                        fighter);
  const auto effect = burst->Get<PlayerAttackVFX>();
  // The second round shows that Play fetches the burst back to the fighter before letting go:
  // otherwise it would still be at x = 3 instead of 6.
  for (const float x : {3.0f, 6.0f}) {
    fighter->SetPosition({x, 0, 0});
    effect->Play();
    fighter->SetPosition({});
    engine.Run(0.1);
    EXPECT_EQ(burst->Position(), (Vector3{x, 1, 2}));
    // Five again in the second round, not ten, as the particles of the first do not pile up.
    EXPECT_EQ(effect->Vfx()->Count(), 5u);
  }
  // A plain Stop leaves the living particles alone; only Stop(true) removes them.
  effect->Stop();
  EXPECT_EQ(effect->Vfx()->Count(), 5u);
  effect->Stop(true);
  EXPECT_EQ(effect->Vfx()->Count(), 0u);
}

TEST_F(EffectsTest, StrengthGlowsThreeTimesAtOnce) {
  const auto glowing = [] {
    return std::ranges::count_if(FindAll<ParticleEffect>(), [](const Ref<ParticleEffect>& effect) {
      return effect->Owner().Name() == "NewStrength" && effect->IsPlaying();
    });
  };
  // Four rewards at the same moment, one more than may glow together.
  for (int i = 0; i < 4; ++i) GameEvents::OnPlayerRewardStat(StatType::MaxHealth, 5);
  EXPECT_EQ(glowing(), 3);
  engine.Run(0.2);
  const auto body = hero->GetInChildren<MeshRenderer>();
  EXPECT_GT(body->Overrides().Number(looks::RimAmount), 0);
  engine.Run(2);
  EXPECT_EQ(glowing(), 0);
  EXPECT_EQ(body->Overrides().Number(looks::RimAmount), 0);
}

TEST_F(EffectsTest, AFireHealsWhoeverIsWounded) {
  // The hero is unhurt at first, so the fire has nothing to heal and shows nothing.
  GameplayEventManager::OnPlayerEnterABonfire(true);
  EXPECT_THAT(Seen(), IsEmpty());
  hero->Health->ResetHealthPercentage(0.5f);
  GameplayEventManager::OnPlayerEnterABonfire(true);
  EXPECT_THAT(Seen(), ElementsAre("Healing"));
  // Healed before he leaves, and the effect still needs some time to die away.
  hero->Health->ResetHealth();
  GameplayEventManager::OnPlayerEnterABonfire(false);
  engine.Run(3);
  EXPECT_THAT(Seen(), IsEmpty());
}

TEST_F(EffectsTest, ItSnoresUntilItWakes) {
  GameplayEventManager::OnPlayerSleepStateChanged(true);
  engine.Run(5);
  EXPECT_THAT(Seen(), ElementsAre("Sleep"));
  EXPECT_TRUE(Voice("Voice")->IsPlaying());
  GameplayEventManager::OnPlayerSleepStateChanged(false);
  // No engine time passes after waking: picture and sound must both end with the event.
  EXPECT_THAT(Seen(), IsEmpty());
  EXPECT_FALSE(Voice("Voice")->IsPlaying());
}

TEST_F(EffectsTest, ARingShowsTheReachOfAFight) {
  const auto ring = hero->AttackRangeVisualizer;
  const auto line = ring->GetInChildren<Line>();
  const auto isShown = [&] { return line->IsEnabled(); };
  const auto attack = [&] { ring->NotifyAttackActivity(); };
  ring->SetRange(-2);
  // A range below zero has no ring to show, so the attack must leave it hidden.
  attack();
  EXPECT_FALSE(isShown());
  ring->SetRange(3);
  attack();
  engine.Run(1);
  // A reach of 3 is the radius, so the ring is 6 wide.
  EXPECT_NEAR(line->WorldBounds().Size().x, 6, 0.2f);
  // Starts the time anew. From this attack on the ring is at full strength at 1.4, still fading at
  // 1.8 and gone at 2.2; counted from the first attack it would be gone by the first of these
  // checks.
  attack();
  engine.Run(1.4);
  EXPECT_FLOAT_EQ(line->Overrides().ColorOf(looks::Tint).a, 0.4f);
  engine.Run(0.4);
  EXPECT_TRUE(isShown()) << "it fades";
  engine.Run(0.4);
  EXPECT_FALSE(isShown());
}

TEST_F(EffectsTest, GrassFallsOnceAndGrowsAgainOutOfSight) {
  const auto grass = Instantiate(Templates::Get("scenery/daisies"), {0, 0, 3}, {});
  const auto renderer = grass->Get<MeshRenderer>();
  const auto whole = renderer->GetMesh();
  int rustles = 0;
  // Any sound that begins is counted, whatever its name.
  Loudspeaker::Began().Add(&*renderer, [&](const std::string&) { ++rustles; });
  // The second cut meets grass that is already down and must do nothing, hence a single rustle.
  for (int blow = 0; blow < 2; ++blow) {
    grass->Get<CuttableObject>()->Cut();
    engine.Run(0.1);
  }
  EXPECT_NE(renderer->GetMesh(), whole);
  EXPECT_FALSE(grass->Get<Collider>()->IsEnabled());
  EXPECT_EQ(rustles, 1);
  const auto culling = grass->Get<DistanceCullableObject>();
  // Going out of sight hides the grass but does not bring the collider back; the whole mesh and
  // the collider are checked once it is visible again.
  culling->SetVisible(false);
  EXPECT_FALSE(renderer->IsEnabled());
  EXPECT_FALSE(grass->Get<Collider>()->IsEnabled());
  culling->SetVisible(true);
  EXPECT_EQ(renderer->GetMesh(), whole);
  EXPECT_TRUE(grass->Get<Collider>()->IsEnabled());
}

// Saves pictures for the eye and asserts nothing, so it is skipped unless PICTURES names a folder.
TEST_F(EffectsTest, Pictures) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  Window::Open({.width = 360, .height = 360, .shown = false, .samples = 4});
  engine::MakeObject(R"({"components": {"Sky": {"atmosphere": "meadow"}}})");
  engine::MakeObject(R"({"position": [0, -0.5, 0], "scale": [90, 1, 90], "components": {
    "MeshRenderer": {"mesh": "box", "material": "solid #8fc06a"}}})");
  // A child of the hero, so it stays with him while he walks.
  const auto camera = SceneObject::Make("camera", hero->Owner())->Add<Camera>();
  camera->fieldOfView = 28;
  camera->Owner().SetPosition({2.5f, 5, -6});
  camera->Owner().LookAt({0, 0.9f, 0});
  const auto stuff = ground->Owner().Add<GroundMaterialIdentifier>();
  // The type is copied into the returned function because the parameter is gone by the time that
  // function is called.
  const auto walkOn = [&](GroundType type) { return [&, type] { stuff->ThisGroundType = type, Walk(1); }; };
  // The order matters, as each happening starts from the state the one before has left: waking
  // follows sleep, and leaving the fire follows the healing.
  const std::pair<const char*, std::function<void()>> happenings[] = {
      {"struck",
       [&] {
         hero->Health->TakeDamage(1, {0, 1, 0.5f}, {-1, 0, -0.3f});
       }},
      {"asleep", [] { GameplayEventManager::OnPlayerSleepStateChanged(true); }},
      {"awake", [] { GameplayEventManager::OnPlayerSleepStateChanged(false); }},
      {"stronger", [] { GameEvents::OnPlayerRewardStat(StatType::MaxHealth, 5); }},
      {"healing",
       [&] { hero->Health->ResetHealthPercentage(0.5f), GameplayEventManager::OnPlayerEnterABonfire(true); }},
      {"healed", [] { GameplayEventManager::OnPlayerEnterABonfire(false); }},
      {"back", [&] { GameplayEventManager::OnPlayerRevive(hero); }},
      {"path", walkOn(GroundType::Dirt)},
      {"grass", walkOn(GroundType::GreenGrass)},
      {"water", walkOn(GroundType::Water)}};
  for (const auto& [name, happen] : happenings) {
    happen();
    for (int moment = 0; moment < 8; ++moment) {
      // Five close moments catch the quick beginning, up to 0.2, and three wide ones the fading,
      // at 0.7, 1.2 and 1.7.
      engine.Run(moment < 5 ? 0.04 : 0.5);
      Window::SavePicture(Format("{0}/{1}_{2}.png", folder, name, moment));
    }
  }
  Window::Close();
}
