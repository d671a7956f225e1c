// Warns on the ground of where an attack will land, and when: an outer shape is there at once, an inner one fills it until
// then. Whoever attacks sizes and times it, plays it, and stops it when the attack comes to nothing. While it is seen it
// lies on the ground below it.
//
//   warning->SetUp(attack.AttackCastDelay, {size, 1, size});
//   warning->Play();
#pragma once
#include "combat/launched/ground_alignment.h"
#include "engine/base/component.h"

namespace engine {
class ParticleEffect;
}

namespace game {

class EnemyAttackIndicatorObject : public Component {
 public:
  void SetUp(float duration, Vector3 size) { SetUp(duration), SetUp(size); }
  void SetUp(float duration);
  void SetUp(Vector3 size);
  void SetSizeZ(float length);  // of a lane, while a charge grows

  void Play();
  void Stop(bool force = false);  // at once; else it fades

  // Of a place, by itself: one of the template's kind, a circle. Until then it can be stopped.
  static Ref<EnemyAttackIndicatorObject> WarnOf(const Ref<EnemyAttackIndicatorObject>& original, Vector3 place,
                                                float diameter, float seconds);

  void OnUpdate() override;
  void OnDisabled() override { Stop(true); }

 private:
  void AlignToGround();
  std::array<Vector3, 4> Corners() const;

  Ref<ParticleEffect> OuterZone, InnerTimingZone;
  bool alignToGround = true;
  bool hasCorners = false;  // a box: a long one has its own picture, whose ends are no thicker than its sides
  std::vector<Ref<SceneObject>> groundProbePoints;  // its corners, where its scale does not tell them
  DESCRIBE(EnemyAttackIndicatorObject, OuterZone, InnerTimingZone, alignToGround, hasCorners, groundProbePoints)

  struct Place {
    Vector3 position;
    Quaternion rotation;
    bool operator==(const Place&) const = default;
  };
  Place LocalPlace() const { return {Owner().LocalPosition(), Owner().LocalRotation()}; }
  float returnsIn_ = 0;  // to its pool; 0: it belongs to somebody
  bool isLaid_ = false;
  Place home_;                // as its owner put it
  Place laid_, laidInWorld_;  // as it lies
};

}  // namespace game
