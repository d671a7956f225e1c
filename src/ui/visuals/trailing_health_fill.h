// A health bar of two fills: one goes to a new value at once, and what trails behind it shows what was just lost or
// won.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/screen/image.h"
#include "ui/visuals/course.h"

namespace game {

class TrailingHealthFill : public Component {
 public:
  static float ShareOf(float health, float mostHealth);  // 0 without any

 protected:
  void SetFills(float share);
  void MoveFills(float share);  // from where they are
  void StepFills();             // in every frame
  void StopFills() { actualWay_.Stop(), previewWay_.Stop(); }

  Ref<Image> previewFillImage, actualFillImage;
  float actualChangeDuration = 0.15f, previewChangeDuration = 0.2f;
  float previewFollowDelay = 0.05f;
  Color actualNormalColor, previewNormalColor, healPreviewColor;
  Color damageActualColor{1, 0, 0, 1};
  DESCRIBE(TrailingHealthFill, previewFillImage, actualFillImage, actualChangeDuration, previewChangeDuration,
           previewFollowDelay, actualNormalColor, previewNormalColor, healPreviewColor, damageActualColor)

 private:
  void Show(const Ref<Image>& image, float share, Color color);

  Course actualWay_, previewWay_;
  float actualStart_ = 1, previewStart_ = 1, target_ = 1;
};

}  // namespace game
