/*
 * Moves panels in and out of sight. A shown layer triggers PlayAnim, which puts the popup on top
 * of the shared openPopups list and drives panel scale and dimming through Show. Each such step,
 * and each hidden layer, runs ShareDimming over the whole list. AnimShowUIElement slides a single
 * element after a frame's wait, and PanelBase switches a canvas group.
 */
#include "ui/widgets/panel_motion.h"

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "ui/ui_utility.h"

COMPONENT(game::PopupAnimation)
COMPONENT(game::AnimShowPopup)
COMPONENT(game::AnimShowUIElement)
COMPONENT(game::PanelBase)

namespace game {

// ---- PopupAnimation ----

static PerRun<std::vector<Ref<PopupAnimation>>> openPopups;  // the uppermost last

void PopupAnimation::OnChecked() {
  if (!m_uiCoreLayer) m_uiCoreLayer = Get<LayerBase>();
  const Ref<SceneObject> panel = Owner().FindChild("Panel");
  if (!panelRect && panel) panelRect = panel->Get<RectTransform>();
  if (!dimCanvasGroup && !Owner().Children().empty()) dimCanvasGroup = Owner().Child(0)->Get<CanvasGroup>();
}

void PopupAnimation::OnCreated() {
  if (m_uiCoreLayer) {
    m_uiCoreLayer->OnShowLayer.Add(this, &PopupAnimation::PlayAnim);
    m_uiCoreLayer->OnHideLayer.Add(this, &PopupAnimation::ShareDimming);
  }
  // The popup starts without size or dimming, until its layer is shown.
  Show(0, 0);
}

void PopupAnimation::OnDestroyed() {
  if (m_uiCoreLayer) {
    m_uiCoreLayer->OnShowLayer.Remove(this, &PopupAnimation::PlayAnim);
    m_uiCoreLayer->OnHideLayer.Remove(this, &PopupAnimation::ShareDimming);
  }
  motion_.Cancel(), completion_.Cancel();
}

void PopupAnimation::Show(float panelScale, float dimAlpha) {
  if (panelRect) panelRect->Owner().SetLocalScale(Vector3::One() * panelScale);
  if (dimCanvasGroup) dimCanvasGroup->SetAlpha(dimAlpha);
  // An ease such as OutBack runs past 1. The panel may overshoot, but a dimming above 1 would make
  // the share left for lower popups negative.
  dimming_ = std::clamp(dimAlpha, 0.0f, 1.0f);
  ShareDimming();
}

bool PopupAnimation::IsSeen() const {
  const Ref<CanvasGroup> group = m_uiCoreLayer ? m_uiCoreLayer->Get<CanvasGroup>() : nullptr;
  return group && group->Alpha() > 0;
}

void PopupAnimation::ShareDimming() {
  // Popups that are gone or unseen must go first, or they would still take dimming from those
  // below.
  std::erase_if(*openPopups, [](const Ref<PopupAnimation>& popup) { return !popup || !popup->IsSeen(); });
  float left = 1;
  // Runs from the uppermost down, and each popup leaves the rest to those below. With the upper
  // one at 0.4 and the lower at 1, the lower gets 1 * 0.6; once the upper reaches 1, the lower
  // gets 0.
  for (size_t i = openPopups->size(); i-- > 0;) {
    const PopupAnimation& popup = *(*openPopups)[i];
    if (popup.dimCanvasGroup) popup.dimCanvasGroup->SetAlpha(popup.dimming_ * left);
    left *= 1 - popup.dimming_;
  }
}

void PopupAnimation::PlayAnim() {
  motion_.Cancel(), completion_.Cancel();
  // Removed before it is added, so that a popup shown again stands in the list once, and on top.
  std::erase(*openPopups, Ref<PopupAnimation>(this));
  openPopups->emplace_back(this);
  Show(0, 0);
  OnStartAnim();
  motion_ = Tween(0.0f, 1.0f, duration).With(easeType).EndsWith(this).Run([this](float part) { Show(part, part); });
  // This tween moves nothing; it is a timer that calls OnCompleteAnim after duration plus
  // interval.
  completion_ =
      Tween(0.0f, 1.0f, duration + interval).EndsWith(this).OnEnd([this] { OnCompleteAnim(); }).Run([](float) {});
}

// ---- AnimShowUIElement ----

void AnimShowUIElement::OnChecked() {
  if (rectTransform) return;
  rectTransform = Get<RectTransform>();
  // The present position becomes the end only when no rectTransform was set; otherwise the
  // configured endPosition holds.
  endPosition = rectTransform->AnchoredPosition();
}

void AnimShowUIElement::Play() {
  if (rectTransform->Owner().IsActiveInScene()) Start(Slide(wait_.Renew()));
}

Task<> AnimShowUIElement::Slide(CancelToken token) {
  const Vector2 lift{0, AdsHeight}, from = startPosition + lift, to = endPosition + lift;
  motion_.Cancel();
  rectTransform->SetAnchoredPosition(from);
  // The element stands at its start for a frame before it moves.
  co_await NextFrame(token);
  motion_ = Tween(from, to, duration).With(ease).EndsWith(this).Run([this](Vector2 position) {
    rectTransform->SetAnchoredPosition(position);
  });
}

void AnimShowUIElement::Cancel() {
  wait_.Cancel();
  motion_.Cancel();
}

void AnimShowUIElement::ForceShow() {
  if (!rectTransform->Owner().IsActiveInScene()) return;
  // Stops both the waiting frame and the motion, either of which would move the element away
  // again.
  Cancel();
  rectTransform->SetAnchoredPosition(endPosition + Vector2{0, AdsHeight});
}

// ---- PanelBase ----

void PanelBase::OnChecked() {
  if (!canvasGroup) canvasGroup = Get<CanvasGroup>();
}
void PanelBase::SetActive(bool isActive) {
  if (canvasGroup) UI_Utility::SetActive(canvasGroup, isActive);
}

}  // namespace game
