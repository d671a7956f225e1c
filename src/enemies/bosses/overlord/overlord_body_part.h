// A piece of the Overlord: an enemy of its own, with its own health, that can be struck only while it lies open.
#pragma once
#include "combat/launched/effects.h"
#include "enemies/spawning/enemy_spawner.h"
#include "engine/base/component.h"

namespace game {

class EnemyHurtbox;

class OverlordBodyPart final : public Component, public IEnemySpawner {
 public:
  static constexpr int CreationOrder = -30;  // before the Overlord's own events

  void Initialize(const EnemyBase& overlord, float maxHealth);  // whole again
  void SetAllowToDamaged(bool allow);
  void SetColliderActive(bool active);
  void Die();  // nothing is left of it to be seen

  void OnCreated() override;

  // It stays where it is, whatever becomes of it.
  void DespawnEnemy(Ref<EnemyBase>) override {}
  void HandleEnemyDisappear(Ref<EnemyBase>) override {}
  void UpdateEnemySavedState(Ref<EnemyBase>) override {}

  bool Destroyed = false;
  Ref<EnemyBase> ThisEnemy;  // none: that of its object

 private:
  std::vector<Ref<EnemyHurtbox>> Hurtboxs;
  std::vector<Ref<SceneObject>> HPBars;
  Effects DestroyedVFXs, OpenVFXs;  // the second ones as long as it can be struck
  DESCRIBE(OverlordBodyPart, ThisEnemy, Hurtboxs, HPBars, DestroyedVFXs, OpenVFXs)

  bool isOpen_ = false;
};

}  // namespace game
