// Killing Bomba lights its fuse: it runs after whoever did it, and goes off.
#pragma once
#include "enemies/bosses/boss_animation_events.h"
#include "engine/content/layers.h"

namespace game {

class BombaAnimationEvents final : public BossAnimationEvents {
 public:
  void OnCreated() override;

 private:
  void OnBombaDead(Ref<PlayerInstance> killer);
  Task<> BurnDown(Ref<PlayerInstance> target);
  void RunAt(Vector3 place, float speed);
  void Explode(const AttackDefinition& attack);

  int selfDestructSkillIndex = 1;  // among its melee attacks: as wide as it bursts, as long as its fuse
  LayerMask targetLayers = LayerMask::All();
  Effects burningRopeVFX, selfDestructVFX;
  Ref<SoundClip> burningRopeSFX, selfDestructSFX;
  float flashingFrequently = 1;  // times a second
  float selfDestructSpeedMultiplier = 1.5f;
  DESCRIBE_MORE(BombaAnimationEvents, BossAnimationEvents, selfDestructSkillIndex, targetLayers, burningRopeVFX,
                selfDestructVFX, burningRopeSFX, selfDestructSFX, flashingFrequently, selfDestructSpeedMultiplier)
};

}  // namespace game
