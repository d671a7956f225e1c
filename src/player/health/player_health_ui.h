// The health bar over a character's head: what is left, what was just lost, and a jolt at every hit. It fades while
// nothing happens.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/event.h"
#include "engine/base/tween.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

namespace game {

class PlayerHealth;
class PlayerInstance;

class PLayerHealthUIVer2 final : public Component {
 public:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

  void UpdateHealthBar(float currentHealth);
  void ShowHealthBar(bool isShow);
  void SetHealthBarColor(Color color);  // that of its team

  Event<bool> OnHealthBarVisibilityChanged;
  Ref<SceneObject> DamageNotifierPos;  // where the numbers of hits appear

 private:
  void HandleDeath(Ref<PlayerInstance>);
  float Ratio(float health) const;
  void ShowNumber(float health);
  static void SetWidth(const Ref<Image>& bar, float width);

  void StartDrain(float from, float to);
  void Flash();
  void Punch();
  void FadeAfterHit();
  void FadeTo(float alpha, float delay);
  void CancelAllEffects();

  Ref<PlayerHealth> _playerHealth;
  Ref<Image> _mainHealthBar, _subHealthBar;
  Ref<SceneObject> _healthBarContainer;
  Ref<Text> _healthText;
  std::vector<Ref<Image>> _allHealthSprites;  // the third takes the team's colour
  float _subBarDelay = 0.3f, _subBarDrainDuration = 0.5f;
  bool _enableHealthSpritesFading = true;
  float _healthSpritesFadeDelay = 2, _healthSpritesFadeDuration = 0.5f, _healthSpritesSemiAlpha = 0.5f;
  bool _enableFlash = true;
  float _flashDuration = 0.15f;
  bool _enableScalePunch = true;
  float _scalePunchAmount = 1.15f, _scalePunchDuration = 0.2f;
  DESCRIBE(PLayerHealthUIVer2, _playerHealth, _mainHealthBar, _subHealthBar, _healthBarContainer, _healthText,
           DamageNotifierPos, _allHealthSprites, _subBarDelay, _subBarDrainDuration, _enableHealthSpritesFading,
           _healthSpritesFadeDelay, _healthSpritesFadeDuration, _healthSpritesSemiAlpha, _enableFlash, _flashDuration,
           _enableScalePunch, _scalePunchAmount, _scalePunchDuration)

  Ref<CanvasGroup> group_;  // of all parts
  float fullWidth_ = 0, lastHealthRatio_ = 1;
  bool isShown_ = true;
  Vector3 baseContainerScale_ = Vector3::One();
  Color baseBarColor_;
  TweenHandle drain_, flash_, punch_, fade_;
  int64_t lastSeenValue_ = -1;
};

}  // namespace game
