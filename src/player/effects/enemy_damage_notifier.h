// Shows every blow of a fight as a number: white over enemies, larger and golden when critical, red over players. A
// sign beside it tells the kind of damage. Blows that hardly count beside the others are written small.
#pragma once
#include <string>
#include <vector>

#include "combat/hits/damageable.h"
#include "engine/base/component.h"
#include "player/effects/number_places.h"

namespace game {

class DamageNumber;
class EnemyBase;
class PlayerInstance;

enum class DamageIconPosition { Left = 0, Right = 1, Top = 2, Bottom = 3 };
DESCRIBE_ENUM(DamageIconPosition, Left, Right, Top, Bottom)

struct DamageTypeSpriteEntry {
  game::DamageType damageType = game::DamageType::None;
  std::string spriteName, critSpriteName;  // the second one empty: the first
  DESCRIBE(DamageTypeSpriteEntry, damageType, spriteName, critSpriteName)
};

class EnemyDamageNotifier : public Component {
 public:
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void SetDisplayDamagePos(Vector3 position) { pendingDisplayPosition_ = position; }
  void OnPlayerDealDamage(Ref<IDamageable> target, float damage, bool isCritical, DamageType type);
  void OnEnemyDealDamage(Ref<EnemyBase>, float damage, bool isCritical, DamageType type);
  void OnPlayerReceiveDamageFromOtherPlayer(Ref<IDamageSource>, float damage, bool isCritical, DamageType type,
                                            Ref<PlayerInstance> victim);
  void ShowOver(Ref<PlayerInstance> victim, float damage, bool isCritical, DamageType type);
  void Show(Vector3 place, bool isCritical, Color top, Color bottom, float size = 1);
  float SizeFor(float damage);

  // Beside the numbers, ready for their texts.
  struct Signs {
    DamageType type;
    std::string normal, critical, suffered;
  };
  void MakeSigns();
  void Write(float damage, DamageType type, std::string Signs::*kind);  // into text_

  Ref<DamageNumber> normalDmgText, criticalDmgText;  // templates
  Color normalDamageColor{1, 1, 1, 1};
  float criticalScaleMultiplier = 1.3f;
  Color criticalGradientTop{1, 0.95f, 0.6f, 1}, criticalGradientBottom{1, 0.55f, 0, 1};
  Color enemyDamageColor{1, 0.25f, 0.25f, 1};
  bool enableDamageTypeSprite = true;
  DamageIconPosition damageTypeIconPosition = DamageIconPosition::Left;
  std::vector<DamageTypeSpriteEntry> damageTypeSpriteEntries;
  DESCRIBE(EnemyDamageNotifier, normalDmgText, criticalDmgText, normalDamageColor, criticalScaleMultiplier,
           criticalGradientTop, criticalGradientBottom, enemyDamageColor, enableDamageTypeSprite,
           damageTypeIconPosition, damageTypeSpriteEntries)

  Vector3 pendingDisplayPosition_;  // of the next number; zero: over the enemy
  std::vector<Signs> signs_;
  std::string text_;
  NumberPlaces places_;
  float strongest_ = 0;  // of the last blows
};

}  // namespace game
