// A yard to try weapons in. Every kind can be worn, in the hands and floating, against dummies that tell what hits
// them, and against a second hero:
//   ./play --content tests/content --scene Training
#pragma once
#include <string>
#include <vector>

#include "combat/records/combat_runtime.h"
#include "config/assets/equipment_assets.h"
#include "enemies/enemy_effects_handler.h"
#include "enemies/movement/enemy_movement.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"

namespace engine {
class ParticleEffect;
class Text;
}  // namespace engine

namespace game {

// Tells over its head what struck it last, and how much it suffers a second.
class TrainingDummy final : public EnemyMovement {
 public:
  void Note(const WeaponHitEventData& hit);
  void Forget();
  void StandAt(Vector3 place) { Owner().SetPosition(home_ = place); }
  int Blows() const { return blows_; }
  float Damage() const { return damage_; }

  bool TryPush(Vector3 sourcePosition, float pushForce, float movementLockDuration, bool forced) override;
  bool TryPullTowards(Vector3 targetCenter, float pullDistance) override;

  void OnStarted() override;
  void OnUpdate() override;

 private:
  Ref<Text> label;
  DESCRIBE(TrainingDummy, label)

  Vector3 home_, push_;  // it is pushed from its place, and comes back
  int blows_ = 0;
  float damage_ = 0;
  double since_ = 0;
};

class TrainingYard final : public Component {
 public:
  // ---- the choice ----
  void NextKind();
  void NextRarity();
  void NextLevel();
  void NextSpeed();  // of the hero's attacks
  bool Choose(WeaponType kind, Rarity rarity = Rarity::Common);
  void SetLevel(int level) { level_ = level, ShowChoice(); }

  // ---- what is done with it ----
  Ref<PlayerWeaponInstance> Hold() { return Give(*hero, WeaponMountMode::MainEquipped); }
  Ref<PlayerWeaponInstance> Float() { return Give(*hero, WeaponMountMode::FloatingEquipped); }
  Ref<PlayerWeaponInstance> Give(PlayerInstance& wearer, WeaponMountMode mountMode);
  void Reset();  // bare hands, and all dummies whole
  void Duel();   // with a hero who holds the same; again: it leaves
  void Spar();   // both fight each other by themselves; again: they stop

  void OnStarted() override;
  void OnUpdate() override;

 private:
  struct Choice {
    const WeaponConfig* config;
    const WeaponDefinition* definition;
  };
  void ListWeapons();
  void ShowChoice();
  void OnHit(const WeaponHitEventData& hit);

  // As buttons call them.
  void HoldIt() { Hold(); }
  void FloatIt() { Float(); }

  Ref<PlayerInstance> hero;
  Ref<SceneObject> opponent, opponentPlace;
  Ref<Text> label;
  DESCRIBE(TrainingYard, hero, opponent, opponentPlace, label)
  CALLABLE(TrainingYard, NextKind, NextRarity, NextLevel, NextSpeed, HoldIt, FloatIt, Reset, Duel, Spar)

  std::vector<Choice> choices_;
  size_t chosen_ = 0;
  int level_ = 1, speed_ = 1;
  Ref<SceneObject> rival_;
};

}  // namespace game
