// Weapons that float beside a hero and fight by themselves.
#include "combat/records/weapon_runtime_data.h"
#include "combat/stats/character_stats.h"
#include "engine/content/templates.h"
#include "player/camera/gameplay_camera.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_animation_handler.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "player/weapons/floating/attachment_follower.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/player_weapon_instance.h"
#include "player/weapons/projectiles/player_projectile.h"
#include "tests/player/hero_fixture.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

// Float gives the hero its weapon; until then weapon and slot are empty. From there on the
// weapon's events add to deeds in the order they are raised, and a test compares that list or
// measures distances.
class FloatingTest : public HeroTest {
 protected:
  FloatingTest() {
    hero = Instantiate(Templates::Get("characters/wrenna"))->Get<PlayerInstance>();
    // Otherwise the hero could fall asleep during a long run. The one test about sleep switches it
    // on again.
    hero->AnimationHandler->EnableSleep(false);
    engine.Frame();
  }

  // Notes what it does, and how far from its owner: "strikes at 5".
  void Float(const char* weaponTemplate, const char* attack) {
    // This is a Format pattern, so doubled braces become single ones, {0} takes the template's
    // name and {1} the attack, which is pasted in as JSON. Both records carry the number 1, by
    // which they are fetched below.
    MakeConfig(Format(R"({{
      "WeaponConfigs": [{{"Id": 1, "WeaponType": "Sword", "WeaponStat": {{"BaseDamage": 10, "AttackSpeed": 1, "AttackRange": 9}}}}],
      "WeaponDefinitionSO": {{"WeaponDefinitions": [{{"WeaponId": 1, "WeaponInstance": "{0}", "FloatingAttacks": [{1}]}}]}}}})",
                      weaponTemplate, attack));
    const auto data = std::make_shared<WeaponRuntimeData>();
    data->SetData(*Config().GetWeaponConfig(1), *Config().GetWeaponDefinition(1), 1);
    weapon = hero->Loadout->EquipWeaponToLoadout(data, WeaponMountMode::FloatingEquipped, {});
    slot = hero->Owner().FindChild("Slots/Slot1");
    // The listeners come after the equipping, so nothing that equipping itself may raise gets into
    // deeds.
    weapon->AttackStarted.Add(&*hero, [this](const WeaponAttackEventData&) { Note("begins"); });
    weapon->AttackExecuted.Add(&*hero, [this](const WeaponAttackEventData&) { Note("strikes"); });
    weapon->AttackHitEnemy.Add(&*hero, [this](const WeaponHitEventData& hit) {
      Note(Format("hits {0}", hit.Damageable->Transform()->Name()));
    });
  }
  void Note(const std::string& what) {
    // Measured from the hero, not from the weapon's place, and rounded to the nearest whole
    // number: 5.6 is written as 6.
    deeds.push_back(Format("{0} at {1}", what, std::lround(Distance(weapon->Position(), hero->Position()))));
  }
  float FromItsPlace() const { return Distance(weapon->Position(), slot->Position()); }

  Ref<PlayerInstance> hero;
  Ref<PlayerWeaponInstance> weapon;
  Ref<SceneObject> slot;
  std::vector<std::string> deeds;
};

// The Shot's cooldown of 9 outlasts the four seconds at most that its test runs, so deeds can show
// one attack and no second.
constexpr const char *Sortie = R"({"WeaponAttackType": "RemoteMelee", "Cooldown": 1})",
                     *Shot = R"({"WeaponAttackType": "RemoteProjectile", "ProjectilePierce": 1, "Cooldown": 9})";

}  // namespace

TEST_F(FloatingTest, ItSettlesAtItsPlaceAndLooksWhereItsOwnerLooks) {
  Float("weapons/sword", Sortie);
  hero->MovementController->ApplyExternalMoveDirection({1, 0, 0});
  engine.Run(1);
  EXPECT_GT(FromItsPlace(), 0.1f) << "it lags behind";
  hero->MovementController->ApplyExternalMoveDirection({});
  engine.Run(1.5);
  // No tolerance here, unlike in the other tests: the weapon has to arrive at its place, not just
  // come ever closer.
  EXPECT_EQ(weapon->Position(), slot->Position());
  EXPECT_GT(Dot(weapon->Owner().Forward(), hero->Owner().Forward()), 0.99f);
  EXPECT_THAT(deeds, IsEmpty());
}

TEST_F(FloatingTest, ItDoesNotHangBetweenItsOwnerAndTheCamera) {
  SceneObject::Make("camera")->Add<GameplayCamera>()->offset = {0, 11, -12};
  Float("weapons/sword", Sortie);
  for (int degrees = 0; degrees < 360; degrees += 30) {
    hero->MovementController->TeleportTo({}, Quaternion::Euler(0, static_cast<float>(degrees), 0));
    engine.Run(1);
    const Vector3 place = weapon->Position() - hero->Position();
    // The camera looks from behind, along z, whichever way the hero turns, so the place is judged
    // in world axes. Forbidden is the strip behind him with z from -1.3 to -0.1 and x within 0.7:
    // (0.5, -0.8) fails, (0.9, -0.8) passes. Height doesn't count.
    EXPECT_TRUE(place.z > -0.1f || place.z < -1.3f || std::abs(place.x) > 0.7f) << degrees;
  }
}

TEST_F(FloatingTest, ABladeFliesOutStrikesAllThereOnceAndRestsWhenItIsBack) {
  MakeTarget({0, 0, 7}, "slime"), MakeTarget({0.8f, 0, 7}, "boar");
  const auto grass = Instantiate(Templates::Get("scenery/daisies"), {0, 0, 7}, {});
  Float("weapons/sword", Sortie);
  EXPECT_TRUE(engine.RunUntil([&] { return deeds.size() == 4; }));
  EXPECT_TRUE(grass->Get<Collider>()->IsEnabled()) << "grass is cut by hand";
  // The blade stops about one unit short of targets that stand 7 away, and one strike hits both.
  EXPECT_THAT(deeds, ElementsAre("begins at 6", "strikes at 6", "hits slime at 6", "hits boar at 6"));
  EXPECT_TRUE(engine.RunUntil([&] { return FromItsPlace() < 0.1f; }, 1));
  // The cooldown of 1 still holds 0.9 after the return. At 1.7 a second sortie has added its four
  // deeds, which makes eight.
  engine.Run(0.9);
  EXPECT_EQ(deeds.size(), 4u);
  engine.Run(0.8);
  EXPECT_EQ(deeds.size(), 8u);
}

TEST_F(FloatingTest, ItComesBackWhenItsTargetIsGone) {
  const auto fall = [](const Ref<EnemyBase>& enemy) { enemy->ObjectTakeDamage(1e9f, nullptr); };
  const auto vanish = [](const Ref<EnemyBase>& enemy) { Destroy(Ref<SceneObject>(enemy->Owner())); };
  for (const auto& end : std::initializer_list<std::function<void(const Ref<EnemyBase>&)>>{fall, vanish}) {
    const auto enemy = MakeTarget({0, 0, 8});
    // The second round keeps the weapon of the first, so it also shows that a sortie broken off
    // doesn't prevent the next.
    if (!weapon) Float("weapons/sword", Sortie);
    // Two units out it is under way but has not begun its attack, which is why deeds is still
    // empty at the end.
    EXPECT_TRUE(engine.RunUntil([&] { return FromItsPlace() > 2; }, 2));
    end(enemy);
    engine.Run(1);
    EXPECT_LT(FromItsPlace(), 0.1f);
    EXPECT_TRUE(weapon->attachmentFollower->IsReadyToAttack());
  }
  EXPECT_THAT(deeds, IsEmpty());
}

TEST_F(FloatingTest, ItsOwnerStaysAwakeWhileItFights) {
  hero->AnimationHandler->EnableSleep(true);
  const auto enemy = MakeTarget({0, 0, 7});
  Float("weapons/sword", Sortie);
  engine.Run(16);
  EXPECT_TRUE(hero->IsActive());
  enemy->ObjectTakeDamage(1e9f, nullptr);
  // He falls asleep within 14 seconds of the fight's end. The 16 seconds before were longer than
  // that, so it was the fight that kept him awake.
  engine.Run(14);
  EXPECT_FALSE(hero->IsActive());
}

TEST_F(FloatingTest, ItLeavesAFightWithItsOwner) {
  MakeTarget({0, 0, 8});
  Float("weapons/sword", Sortie);
  EXPECT_TRUE(engine.RunUntil([&] { return FromItsPlace() > 2; }, 2));
  hero->MovementController->TeleportTo({60, 0, 60});
  // He is now about 85 units away. To fly that in 0.2 seconds would take more than 400 units a
  // second, so the weapon has to give up its sortie and be put beside him.
  engine.Run(0.2);
  EXPECT_LT(FromItsPlace(), 0.1f);
}

TEST_F(FloatingTest, ItsGestureLetsTheShotGoAtWhoeverIsStillThere) {
  const auto slime = MakeTarget({0, 0, 5}, "slime");
  MakeTarget({-3, 0, 6}, "boar");
  Float("weapons/orb", Shot);
  EXPECT_TRUE(engine.RunUntil([&] { return !deeds.empty(); }, 2));
  EXPECT_FALSE(weapon->attachmentFollower->IsReadyToAttack());
  // The attack has begun, but the projectile is made later, when the gesture gets to its strike.
  // The slime, which is nearer, dies in between, and the shot has to find the boar.
  EXPECT_THAT(FindAll<PlayerProjectile>(), IsEmpty());
  slime->ObjectTakeDamage(1e9f, nullptr);
  engine.Run(2);
  EXPECT_THAT(deeds, ElementsAre(StartsWith("begins"), StartsWith("strikes"), StartsWith("hits boar")));
}

TEST_F(FloatingTest, ItsSwarmHasOneStarForEachTarget) {
  MakeTarget({0, 0, 5}), MakeTarget({5, 0, 0});
  Float("weapons/orb", R"({"WeaponAttackType": "RandomTargetsProjectile", "ProjectileCount": 8, "Cooldown": 9})");
  EXPECT_TRUE(engine.RunUntil([&] { return deeds.size() == 2; }, 2));
  // Two deeds are the beginning and the strike, so the stars are counted before a hit is noted.
  // Eight are configured, but there are two targets, so two fly.
  EXPECT_EQ(FindAll<PlayerProjectile>().size(), 2u);
}
