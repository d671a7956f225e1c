/*
 * Checks what happens when a weapon strikes: which bodies a hitbox reports, in what order a blow
 * tells its listeners, and which sounds are heard. Everything a test listens to is written as text
 * into one shared list, so comparing that list checks order and number at once. The list is
 * emptied between the stages of a test, and where nothing may happen it is expected to stay as it
 * was.
 */
#include "combat/hits/combat_shared_attributes.h"
#include "enemies/enemy_hurtbox.h"
#include "engine/sound/sound.h"
#include "player/weapons/player_blow.h"
#include "player/weapons/player_hitbox.h"
#include "player/weapons/player_weapon_instance.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/made_object.h"

using namespace game;
using testing::ElementsAre;

namespace {

class WeaponsTest : public HeroTest {
 public:
  // Public, because the tests are classes derived from this one and take its address as
  // &WeaponsTest::OnHit, which the language forbids them for a protected member.
  void OnHit(Ref<Collider> touched, Vector3 where, Hitbox&) {
    hits.push_back(Format("{0} at {1:0.0}", touched->Owner().Name(), where.z));
  }

 protected:
  // A body of the layer of enemies, one unit thick.
  Ref<EnemyBase> MakeTarget(Vector3 place) {
    const auto enemy = MakeEnemy(place);
    enemy->Owner().SetLayer(Layers::Number("Enemy"));
    enemy->Owner().Add<SphereCollider>();
    // Together with the layer and the collider this makes the enemy one that can be struck.
    enemy->Owner().Add<EnemyHurtbox>();
    return enemy;
  }

  Ref<PlayerInstance> player = MakeHero<PlayerHealth>();
  std::vector<std::string> hits;
};

}  // namespace

TEST_F(WeaponsTest, AHitboxReportsWhomItTouchesOnceAWindow) {
  const auto enemy = MakeTarget({0, 1, 2});
  const auto blade = SceneObject::Make("blade", player->Owner());
  blade->SetLayer(Layers::Number("PlayerHitbox"));
  blade->SetPosition({0, 1, 1});
  // Reaches from z 0.2 to 1.8 and so overlaps the enemy, whose near side is at 2 - 0.5 = 1.5. That
  // is the place reported, not the enemy's middle.
  blade->Add<SphereCollider>()->SetRadius(0.8f);
  player->SelfColliders = {player->Owner().Add<SphereCollider>()};
  const auto hitbox = blade->Add<PlayerHitbox>();
  engine.Run(0.1);
  EXPECT_THAT(hits, ElementsAre());
  for (int window = 0; window < 2; ++window) {
    // Each activation opens a new window. The enemy stays inside for all its frames and is
    // reported once, then once more in the second window although it never left.
    hitbox->Activate({this, &WeaponsTest::OnHit});
    engine.Run(0.1);
    EXPECT_THAT(std::exchange(hits, {}), ElementsAre("enemy at 1.5")) << "not its owner";
  }
  hitbox->Deactivate();
  // Taken out and brought back in, it would count as newly touched if the hitbox were still
  // listening.
  enemy->Owner().SetPosition({0, 1, 9});
  engine.Run(0.1);
  enemy->Owner().SetPosition({0, 1, 2});
  engine.Run(0.1);
  EXPECT_THAT(hits, ElementsAre());
}

TEST_F(WeaponsTest, ABlowTellsEverybodyInItsOrder) {
  const auto enemy = MakeTarget({0, 0, 2});
  const auto sword = SceneObject::Make("sword")->Add<PlayerWeaponInstance>();
  const auto note = [&](std::string what) { hits.push_back(std::move(what)); };
  // The hero has to be wounded before, or healing would change nothing. He is at 50 and gets half
  // of 60 back, which makes 80. The listeners are added afterwards, so this wound isn't noted.
  player->Health->ObjectTakeDamage(50, nullptr);
  player->Health->OnCurrentHealthChanged.Add(&*sword, [&](float health) { note(Format("healed to {0}", health)); });
  enemy->OnHealthChanged.Add(&*sword, [&](float health) { note(Format("{0} left", health)); });
  GameplayEventManager::OnGetDisplayDamagePos.Add(&*sword, [&](Vector3 place) { note(Format("at {0}", place.z)); });
  GameplayEventManager::OnPlayerDealDamage.Add(
      &*sword, [&](Ref<IDamageable>, float damage, bool, DamageType) { note(Format("dealt {0}", damage)); });
  sword->AttackHitEnemy.Add(&*sword, [&](const WeaponHitEventData& hit) {
    note(Format("sword hit {0} for {1}", hit.Enemy ? "an enemy" : "nobody", hit.Damage));
  });

  const PlayerBlow blow{
      .attacker = player, .payload = {.BaseDamage = 60, .LifestealRate = 0.5f}, .knockBackForce = 2, .weapon = sword};
  const auto target = CombatSharedAttributes::TryResolveDamageTarget(enemy->Get<Collider>());
  EXPECT_EQ(blow.Land(target, {0, 0, 1.5f}).FinalDamage, 60);
  // The order is part of what is checked: first the place for the number, then the enemy's loss,
  // the healing, the general event and at last the weapon's own. The place is the enemy's at z 2,
  // not the point struck at 1.5.
  EXPECT_THAT(std::exchange(hits, {}),
              ElementsAre("at 2", "40 left", "healed to 80", "dealt 60", "sword hit an enemy for 60"));
  EXPECT_THAT(PushesOf(enemy), ElementsAre(2));

  // A blow that does nothing still names its place and reaches the weapon, with no enemy and a
  // damage of 0. Nobody is healed and no damage is announced.
  enemy->SetDamageable(false);
  EXPECT_EQ(blow.Land(target, {}).FinalDamage, 0);
  EXPECT_THAT(hits, ElementsAre("at 2", "sword hit nobody for 0"));
}

TEST_F(WeaponsTest, ItIsHeardByWhatItDoes) {
  const auto enemy = MakeTarget({0, 0, 2});
  const auto sword =
      engine::MakeObject(R"({"components": {"PlayerWeaponInstance": {}, "AudioSource": {}, "WeaponAudioHandler": {
                       "attackStartClipCollections": [{"index": 1}, {"index": 2, "Clips": ["fight/swing"]}],
                       "skillExecuteClips": ["fight/bang"], "hitEnemyClips": ["fight/blade_hit"],
                       "hitEnemySkillClips": ["fight/magic_hit"], "enemyDeathClips": ["fight/blade_end"],
                       "skillStartClips": ["fight/bang"], "playStartSkillSFX": false}}})")
          ->Get<PlayerWeaponInstance>();
  Loudspeaker::Began().Add(&*sword, [this](const std::string& name) { hits.push_back(name); });
  // The word "then" parts the attacks from each other. The first is silent, while the other two
  // are both heard as a swing although only one collection has clips.
  for (const int attack : {0, 1, 2}) {
    sword->NotifyAttackStarted(attack, AttackType::Melee, false);
    hits.push_back("then");
    engine.Run(0.1);
  }
  EXPECT_THAT(std::exchange(hits, {}), ElementsAre("then", "fight/swing", "then", "fight/swing", "then"));
  sword->NotifyAttackStarted(0, AttackType::AxeSmash, true);  // switched off
  sword->NotifyAttackExecuted(0, AttackType::AxeSmash, true);
  WeaponHitEventData hit{.IsSkill = false, .Damageable = enemy, .Enemy = enemy};
  // No time passes from here to the end, so all four blows fall in the same moment. The repeated
  // blade is left out, yet the skill's blow still sounds, as it is another clip. The last blow
  // finds the enemy dead and gives the sound of death alone, although it is marked as a skill.
  sword->NotifyAttackHitEnemy(hit);
  sword->NotifyAttackHitEnemy(hit);
  hit.IsSkill = true;
  sword->NotifyAttackHitEnemy(hit);
  enemy->ObjectTakeDamage(1e9f, nullptr);
  sword->NotifyAttackHitEnemy(hit);
  EXPECT_THAT(hits, ElementsAre("fight/bang", "fight/blade_hit", "fight/magic_hit", "fight/blade_end"))
      << "two at once are heard as one, and a death drowns its blow";
}
