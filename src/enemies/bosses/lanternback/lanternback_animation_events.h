// The Lanternback throws a lantern of his, and where it breaks stands an image of him. A moment later they have changed
// places. The image runs the same class and fights as he does, but makes no others.
#pragma once
#include "enemies/bosses/boss_animation_events.h"
#include "enemies/bosses/boss_clones.h"

namespace game {

class LanternbackClone;

class LanternbackAnimationEvents final : public BossAnimationEvents, public IEnemySpawner {
 public:
  // ---- events of his clips ----
  void OnCloneSkillAttackStart();  // the lantern will fly somewhere near the player
  void OnAttackEndEvent() override;

  void OnLanternHitGround(Vector3 point);

  // ---- his images ----
  void DespawnEnemy(Ref<EnemyBase> enemy) override;
  void HandleEnemyDisappear(Ref<EnemyBase>) override {}
  void UpdateEnemySavedState(Ref<EnemyBase>) override {}

  void OnEnabled() override { AllowLantern(); }
  void OnDestroyed() override;

 private:
  void Leave() override;
  void AllowLantern();
  Vector3 ChooseTeleportPosition() const;
  void SummonClone(Vector3 point);
  void SwapPosition();
  void PlayTeleportVFX() const;

  bool isClone = false;
  int teleportAttackIndex = 0;  // the lantern's, among his projectiles
  float teleportRange = 5;      // around the player
  float cloneHealthPercentages = 0.2f;
  int clonesCount = 3;
  Ref<LanternbackClone> clonePrefab;
  Ref<ParticleEffect> teleportVFX;
  Ref<SoundClip> teleportSFX, summonSFX;
  DESCRIBE_MORE(LanternbackAnimationEvents, BossAnimationEvents, isClone, teleportAttackIndex, teleportRange,
                cloneHealthPercentages, clonesCount, clonePrefab, teleportVFX, teleportSFX, summonSFX)
  CALLABLE_MORE(LanternbackAnimationEvents, BossAnimationEvents, OnCloneSkillAttackStart)

  BossClones<LanternbackClone> clones_;
  Ref<LanternbackClone> newestClone_;
  Routine swap_;
};

}  // namespace game
