/*
 * Components that adjust a drawn text or mesh: a colour gradient, a background as wide as its
 * text, letters bent along a curve, and a label that follows the language. The sizer and the curve
 * mark themselves dirty when the text changes and do the work in the late update, so several
 * changes before it cost one pass.
 */
#include "ui/widgets/text_effects.h"

#include <limits>

#include "core/game_events.h"
#include "engine/base/register.h"
#include "ui/localization.h"
#include "ui/text_utility.h"

COMPONENT(game::HorizontalGradientRenderer)
COMPONENT(game::CasualUISizer)
COMPONENT(game::TextCurveEffect)
COMPONENT(game::LocalizedLabel)

namespace game {

void HorizontalGradientRenderer::ModifyMesh(ScreenMesh& mesh) {
  // Starting from the opposite extremes lets the first corner replace both. The gradient spans the
  // whole mesh: with corners from 0 to 200, one at 50 gets a quarter of the way from leftColor to
  // rightColor.
  float left = std::numeric_limits<float>::max(), right = std::numeric_limits<float>::lowest();
  for (const ScreenVertex& corner : mesh.corners) {
    left = std::min(left, corner.position.x);
    right = std::max(right, corner.position.x);
  }
  for (ScreenVertex& corner : mesh.corners)
    corner.SetColor(Lerp(leftColor, rightColor, InverseLerp(left, right, corner.position.x)));
}

// ---- CasualUISizer ----

void CasualUISizer::OnUpdate() {
  if (!targetText || targetText->GetText() == lastText_) return;
  lastText_ = targetText->GetText();
  sizeDirty_ = true;
}
void CasualUISizer::OnLateUpdate() {
  if (std::exchange(sizeDirty_, false)) UpdateSize();
}
// With a minimum of 100 and a padding of 20, a text 120 wide gives 140, and one 50 wide gives 100.
void CasualUISizer::UpdateSize() {
  if (targetText && backgroundRect)
    backgroundRect->SetWidth(std::max(minWidth, targetText->PreferredWidth() + paddingX));
}

// ---- TextCurveEffect ----

void TextCurveEffect::OnEnabled() {
  Text::TextChanged().Add(this, &TextCurveEffect::OnTextChanged);
  ApplyCurve();  // it may be drawn before its first update
}
void TextCurveEffect::OnDisabled() { Text::TextChanged().Remove(this, &TextCurveEffect::OnTextChanged); }
void TextCurveEffect::OnTextChanged(Text& changed) {
  // The event is shared by all texts, so those of other objects are passed over.
  if (&changed.Owner() == &Owner()) curveDirty_ = true;
}
void TextCurveEffect::OnLateUpdate() {
  if (!curveDirty_ && !Owner().TakeMovedMark()) return;
  ApplyCurve();
  // Cleared after the curve is applied, so that a mark set during the rebuilding doesn't cause
  // another round.
  curveDirty_ = false;
}

void TextCurveEffect::ApplyCurve() {
  const Ref<Text> text = Get<Text>();
  if (!text) return;
  // The corners are moved in place below. Without fresh ones each pass would add its offset to the
  // last.
  text->RebuildNow();
  if (text->Characters().empty()) return;
  const Rect bounds = text->Bounds();
  // Each corner is raised by the curve at its own x, so letters slant along it as well as rise. In
  // bounds from -100 to 100, a corner at 0 reads the curve at 0.5; a value of 1 there with a scale
  // of 10 lifts it by 10.
  for (TextCharacter& character : text->Characters())
    for (Vector2& corner : character.corners)
      corner.y += curve.At(InverseLerp(bounds.x, bounds.x + bounds.width, corner.x)) * curveScale;
  text->CharactersMoved();
}

// ---- LocalizedLabel ----

void LocalizedLabel::OnChecked() {
  if (!targetText) targetText = Get<Text>();
}
void LocalizedLabel::OnEnabled() {
  GameEvents::OnLanguageChanged.Register({this, &LocalizedLabel::UpdateI2});
  if (language_ != Localization::CurrentLanguage()) UpdateI2({});  // it may have changed while this was switched off
}
void LocalizedLabel::OnDisabled() { GameEvents::OnLanguageChanged.UnRegister({this, &LocalizedLabel::UpdateI2}); }
void LocalizedLabel::SetTerm(std::string term) {
  i2Text = std::move(term);
  UpdateI2({});
}
void LocalizedLabel::UpdateI2(const std::string&) {
  // Noted even when there is no term to show, since OnEnabled compares it to decide whether the
  // text is out of date.
  language_ = Localization::CurrentLanguage();
  if (targetText && !i2Text.empty()) targetText->SetText(TextUtility::GetI2(i2Text));
}

}  // namespace game
