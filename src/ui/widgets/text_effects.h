// What makes a label or a picture special.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/ease.h"
#include "engine/screen/text.h"

namespace game {

// Colours the graphic beside it from left to right, instead of its own colour. Nothing in the game uses it yet.
class HorizontalGradientRenderer : public Component, public MeshModifier {
 public:
  void ModifyMesh(ScreenMesh& mesh) override;

 private:
  Color leftColor{0, 0, 0, 1}, rightColor;
  DESCRIBE(HorizontalGradientRenderer, leftColor, rightColor)
};

// A background as wide as its text needs. Nothing in the game uses it yet.
class CasualUISizer : public Component {
 public:
  void UpdateSize();
  void OnEnabled() override { sizeDirty_ = true; }
  void OnUpdate() override;
  void OnLateUpdate() override;

 private:
  Ref<RectTransform> backgroundRect;
  Ref<Text> targetText;
  float paddingX = 120, minWidth = 200;
  DESCRIBE(CasualUISizer, backgroundRect, targetText, paddingX, minWidth)
  std::string lastText_;
  bool sizeDirty_ = true;
};

// Bends the text beside it along a curve.
class TextCurveEffect : public Component {
 public:
  void ApplyCurve();
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateUpdate() override;

 private:
  void OnTextChanged(Text& changed);
  Curve curve{{{0, 0, 2, 2}, {0.5f, 1, 0, 0}, {1, 0, -2, -2}}};  // an arch
  float curveScale = 25;
  DESCRIBE(TextCurveEffect, curve, curveScale)
  bool curveDirty_ = true;
};

// A label that speaks the player's language, also when it changes. Without a term it leaves the text to others.
class LocalizedLabel : public Component {
 public:
  void SetTerm(std::string term);
  void UpdateI2(const std::string& language);
  void OnChecked() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Ref<Text> targetText;  // the one beside it by default
  std::string i2Text;    // a term
  DESCRIBE(LocalizedLabel, targetText, i2Text)
  std::string language_;  // of what it shows
};

}  // namespace game
