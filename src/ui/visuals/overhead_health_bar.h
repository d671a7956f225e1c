// A health bar over a head: how much is left, behind it what was just lost, the number, and a jolt at every hit.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "ui/visuals/course.h"

namespace game {

class OverheadHealthBar : public Component {
 public:
  void OnCreated() override;
  void OnUpdate() override;

 protected:
  void ShowShare(float share);  // of all its health; what is less than before drains with all effects
  void ShowShareAtOnce(float share);
  float ShownShare() const { return share_; }
  void ShowNumber(int64_t health);
  virtual std::string WriteNumber(int64_t health) const = 0;
  void SetBarColor(Color color);
  void EndEffects();

  Ref<Image> _mainHealthBar, _subHealthBar;
  Ref<SceneObject> _healthBarContainer;
  Ref<Text> _healthText;
  float _subBarDelay = 0.3f, _subBarDrainDuration = 0.5f;
  bool _enableFlash = true;
  float _flashDuration = 0.15f;
  bool _enableScalePunch = true;
  float _scalePunchAmount = 1.15f, _scalePunchDuration = 0.2f;
  DESCRIBE(OverheadHealthBar, _mainHealthBar, _subHealthBar, _healthBarContainer, _healthText, _subBarDelay,
           _subBarDrainDuration, _enableFlash, _flashDuration, _enableScalePunch, _scalePunchAmount,
           _scalePunchDuration)

 private:
  void SetWidth(const Ref<Image>& bar, float share) const;
  void Drain();

  float fullWidth_ = 0, share_ = 1;
  float drainedShare_ = 1, drainStart_ = 1;
  Color barColor_;
  Vector3 containerScale_ = Vector3::One();
  Course drain_, flash_, punch_;
  int64_t lastSeenNumber_ = -1;
};

}  // namespace game
