// A blow that a boss lets go off by itself, beside what its combat does: open for a moment, it strikes a character once,
// and then whatever other enemies it meets, each once.
//
//   wave->Strike(EnemyBlow(enemy, attack), attack);
#pragma once
#include "combat/hits/struck.h"
#include "enemies/attacks/attack_definition.h"
#include "enemies/attacks/enemy_blow.h"
#include "enemies/attacks/enemy_hitbox.h"

namespace game {

class OneShotHitbox final : public EnemyHitbox {
 public:
  static constexpr float UsualSeconds = 0.5f;

  void Strike(const EnemyBlow& blow, const AttackDefinition& onOthers, float seconds = UsualSeconds);
  void StrikeCharacter(const EnemyBlow& blow, float seconds);  // and nobody else: it closes at once
  void Close();

  void OnDisabled() override { Close(); }

 private:
  void Open(const EnemyBlow& blow, float seconds);
  void OnTouched(Ref<Collider> touched, Vector3 where, Hitbox&);
  void StrikeOther(const Ref<Collider>& touched);

  EnemyBlow blow_;
  std::optional<AttackDefinition> onOthers_;
  Struck others_;
  bool hasStruck_ = false;
  Routine closing_;
};

}  // namespace game
