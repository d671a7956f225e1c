// The health bar over a character's head. It fades while nothing happens.
#pragma once
#include <vector>

#include "engine/base/event.h"
#include "engine/screen/canvas.h"
#include "ui/visuals/overhead_health_bar.h"

namespace game {

class PlayerHealth;
class PlayerInstance;

class PLayerHealthUIVer2 final : public OverheadHealthBar {
 public:
  void OnCreated() override;
  void OnStarted() override;
  void OnUpdate() override;
  void OnDestroyed() override;

  void UpdateHealthBar(float currentHealth);
  void ShowHealthBar(bool isShow);
  void SetHealthBarColor(Color color);  // that of its team

  Event<bool> OnHealthBarVisibilityChanged;
  Ref<SceneObject> DamageNotifierPos;  // where the numbers of hits appear

 private:
  void HandleDeath(Ref<PlayerInstance> player);
  float ShareOf(float health) const;
  std::string WriteNumber(int64_t health) const override;
  void FadeTo(float alpha, float delay);

  Ref<PlayerHealth> _playerHealth;
  std::vector<Ref<Image>> _allHealthSprites;  // the third takes the team's colour
  bool _enableHealthSpritesFading = true;
  float _healthSpritesFadeDelay = 2, _healthSpritesFadeDuration = 0.5f, _healthSpritesSemiAlpha = 0.5f;
  DESCRIBE_MORE(PLayerHealthUIVer2, OverheadHealthBar, _playerHealth, DamageNotifierPos, _allHealthSprites,
                _enableHealthSpritesFading, _healthSpritesFadeDelay, _healthSpritesFadeDuration,
                _healthSpritesSemiAlpha)

  Ref<CanvasGroup> group_;  // of all parts
  bool isShown_ = true;
  Course fade_;
  float fadeStart_ = 1, fadeEnd_ = 0;
};

}  // namespace game
