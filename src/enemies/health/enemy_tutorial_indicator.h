// A mark over an enemy while a tutorial points at its kind.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class EnemyBase;

class EnemyTutorialIndicator final : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnTutorialIndicatorChanged(int enemyId, bool show);

  Ref<SceneObject> indicatorObject;
  DESCRIBE(EnemyTutorialIndicator, indicatorObject)

  Ref<EnemyBase> enemy_;
};

}  // namespace game
