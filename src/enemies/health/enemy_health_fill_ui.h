// An ordinary enemy's health over its head: it appears with the first wound and goes when the enemy is whole again,
// dead or out of sight.
#pragma once
#include "engine/screen/canvas.h"
#include "ui/visuals/trailing_health_fill.h"

namespace game {

class DistanceCullableObject;
class EnemyBase;
class PlayerInstance;

class EnemyHealthFillUI final : public TrailingHealthFill {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnLateUpdate() override;
  void OnDisabled() override { HideHealthBar(); }

  bool IsHealthBarShown() const { return healthBarCanvas && healthBarCanvas->IsEnabled(); }

 private:
  void HandleHealthChanged(float health);
  void HandleDeath(Ref<PlayerInstance>);
  void HandleVisibilityChanged(bool visible);
  void ForceRefreshImmediate();
  void ShowHealthBar();
  void HideHealthBar();
  void Orient();
  bool IsAlwaysShown() const;

  Ref<EnemyBase> enemyHealth;
  Ref<Canvas> healthBarCanvas;
  Ref<CanvasGroup> healthBarCanvasGroup;
  Ref<SceneObject> healthBarTransform;  // keeps its direction in the world, however the enemy turns
  Vector3 worldEulerAngles{-90, 0, 0};
  bool alwaysShowWhenVisible = false;
  bool fadeWhenUnchanged = true;  // it goes when the enemy is whole again
  float visibleAlpha = 1, fadeAfterDelay = 1.5f;
  DESCRIBE_MORE(EnemyHealthFillUI, TrailingHealthFill, enemyHealth, healthBarCanvas, healthBarCanvasGroup,
                healthBarTransform, worldEulerAngles, alwaysShowWhenVisible, fadeWhenUnchanged, visibleAlpha,
                fadeAfterDelay)

  Quaternion worldRotation_;
  float lastHealth_ = -1;
  bool isEnemyVisible_ = true;
  Course quiet_;
};

}  // namespace game
