/*
 * Applies numbered looks to an element: place and size, layout, picture, or text. SetupState finds
 * the look by its number and writes its values to the target, while the smooth variants for places
 * run a tween there from wherever the target is now. SaveCurrentState goes the other way and reads
 * the target into a new look. The targets are filled in by OnChecked when none is named, and most
 * of the code relies on that having happened.
 */
#include "ui/widgets/state_handles.h"

#include "core/game_events.h"
#include "engine/base/register.h"
#include "ui/text_utility.h"

COMPONENT(game::RectTransformStateHandle)
COMPONENT(game::TransformStateHandle)
COMPONENT(game::LayoutElementStateHandle)
COMPONENT(game::ImageStateHandle)
COMPONENT(game::LocalizedTextStateHandle)
COMPONENT(game::TextStyleStateHandler)

namespace game {

// Adds what the target looks like now, under the number after the last one.
template <class Data>
static void Append(std::vector<Data>& states, Data current) {
  // Counts on from the last entry, not from the size of the list: after looks 0, 1 and 4 the new
  // one gets 5. The number that the caller put in is overwritten.
  current.Index = states.empty() ? 0 : states.back().Index + 1;
  states.push_back(std::move(current));
}

// ---- RectTransformStateHandle ----

void RectTransformStateHandle::OnChecked() {
  if (!rectTransform) rectTransform = Get<RectTransform>();
}

RectTransformStateData RectTransformStateHandle::Current() const {
  return {0, rectTransform->AnchoredPosition(), rectTransform->Owner().LocalScale(), rectTransform->SizeDelta()};
}
void RectTransformStateHandle::Show(const RectTransformStateData& state) const {
  rectTransform->Owner().SetLocalScale(state.localScale);
  rectTransform->SetSizeDelta(state.sizeDelta);
  rectTransform->SetAnchoredPosition(state.anchoredPosition);
}
void RectTransformStateHandle::SaveCurrentState() { Append(stateDatas, Current()); }

// The running motion is stopped first, as its next step would overwrite the look set here. A
// number without a look therefore still halts the target where it is.
void RectTransformStateHandle::SetupState(int stateIndex) {
  motion_.Cancel();
  if (const auto* state = Find(stateDatas, stateIndex)) Show(*state);
}

void RectTransformStateHandle::SetupStateSmooth(int stateIndex) {
  motion_.Cancel();
  const auto* state = Find(stateDatas, stateIndex);
  if (!state) return;
  // Both ends are copied into the tween: the start is where the target stands now, even halfway
  // through an earlier motion, and the copy of the goal stays valid if the list of looks grows
  // meanwhile.
  motion_ =
      Tween(0.0f, 1.0f, duration).With(ease).EndsWith(this).Run([this, from = Current(), to = *state](float part) {
        // The default easing, OutBack, runs past 1 before it settles, and unclamped interpolation
        // lets the target overshoot with it. From 0 to 100, a part of 1.1 gives 110.
        Show({0, LerpUnclamped(from.anchoredPosition, to.anchoredPosition, part),
              LerpUnclamped(from.localScale, to.localScale, part), LerpUnclamped(from.sizeDelta, to.sizeDelta, part)});
      });
}

// ---- TransformStateHandle ----

void TransformStateHandle::OnChecked() {
  if (!transformComponent) transformComponent = Ref<SceneObject>(Owner());
}

TransformStateData TransformStateHandle::Current() const {
  return {0, transformComponent->Position(), transformComponent->Rotation(), transformComponent->LocalScale()};
}
void TransformStateHandle::Show(const TransformStateData& state) const {
  transformComponent->SetPlace(state.position, state.rotation);
  transformComponent->SetLocalScale(state.localScale);
}
void TransformStateHandle::SaveCurrentState() { Append(stateDatas, Current()); }

void TransformStateHandle::SetupState(int stateIndex) {
  motion_.Cancel();
  if (const auto* state = Find(stateDatas, stateIndex)) Show(*state);
}

// Works as its counterpart for RectTransform does, with the start and the goal copied before the
// motion begins.
void TransformStateHandle::SetupStateSmooth(int stateIndex) {
  motion_.Cancel();
  const auto* state = Find(stateDatas, stateIndex);
  if (!state) return;
  motion_ =
      Tween(0.0f, 1.0f, duration).With(ease).EndsWith(this).Run([this, from = Current(), to = *state](float part) {
        // The rotation goes along the arc between the two, which keeps it a proper rotation on the
        // way; a plain blend of its components would not.
        Show({0, LerpUnclamped(from.position, to.position, part), Slerp(from.rotation, to.rotation, part),
              LerpUnclamped(from.localScale, to.localScale, part)});
      });
}

// ---- LayoutElementStateHandle ----

void LayoutElementStateHandle::OnChecked() {
  if (!layoutElement) layoutElement = Get<LayoutElement>();
}

// There is no smooth variant here, so SetupStateSmooth of the base class sets the look at once.
void LayoutElementStateHandle::SetupState(int stateIndex) {
  const auto* state = Find(stateDatas, stateIndex);
  if (!state || !layoutElement) return;
  LayoutElement& element = *layoutElement;
  element.SetMinWidth(state->minWidth), element.SetMinHeight(state->minHeight);
  element.SetPreferredWidth(state->preferredWidth), element.SetPreferredHeight(state->preferredHeight);
  element.SetFlexibleWidth(state->flexibleWidth), element.SetFlexibleHeight(state->flexibleHeight);
  element.SetLayoutPriority(state->layoutPriority);
}

void LayoutElementStateHandle::SaveCurrentState() {
  if (!layoutElement) return;
  const LayoutElement& element = *layoutElement;
  // The values must follow the order of the fields in LayoutElementStateData, as they are matched
  // by position. The leading 0 is replaced in Append.
  Append(stateDatas, {0, element.MinWidth(), element.MinHeight(), element.PreferredWidth(), element.PreferredHeight(),
                      element.FlexibleWidth(), element.FlexibleHeight(), element.LayoutPriority()});
}

// ---- ImageStateHandle ----

void ImageStateHandle::OnChecked() {
  if (!image) image = Get<Image>();
}

// All three properties are written each time. A look that leaves one out thus applies the default
// of ImageStateData and doesn't keep what was there.
void ImageStateHandle::SetupState(int stateIndex) {
  const auto* state = Find(imageStateDataList, stateIndex);
  if (!state) return;
  image->SetSprite(state->Sprite);
  image->SetColor(state->Color);
  image->SetEnabled(state->Enabled);
}

// ---- LocalizedTextStateHandle ----

void LocalizedTextStateHandle::OnChecked() {
  if (!textMeshPro) textMeshPro = Get<Text>();
}
void LocalizedTextStateHandle::OnCreated() {
  // Registered from creation to destruction, not just while enabled. OnDestroyed has to name the
  // same object and method to take it out again.
  GameEvents::OnLanguageChanged.Register({this, &LocalizedTextStateHandle::OnLanguageChanged});
}
void LocalizedTextStateHandle::OnDestroyed() {
  GameEvents::OnLanguageChanged.UnRegister({this, &LocalizedTextStateHandle::OnLanguageChanged});
}

void LocalizedTextStateHandle::SetupState(int stateIndex) {
  const auto* state = Find(i2TextLocationDataList, stateIndex);
  if (!state) return;
  // Remembered only once the look is found, so after an unknown number a change of language still
  // repeats the last valid look. Before any call it repeats look 0.
  currentIndex_ = stateIndex;
  textMeshPro->SetEnabled(state->Enable);
  // A look that is disabled or has no term leaves the old words in place.
  if (state->Enable && !state->KeyI2.empty()) textMeshPro->SetText(TextUtility::GetI2(state->KeyI2));
}

// ---- TextStyleStateHandler ----

void TextStyleStateHandler::OnChecked() {
  if (!textMeshPro) textMeshPro = Get<Text>();
}

void TextStyleStateHandler::SetTextState(int index) {
  // The number is checked against the count as well as searched for. Among three looks numbered 0,
  // 1 and 5, the last can't be reached.
  if (!textMeshPro || index < 0 || index >= static_cast<int>(stateDataList.size())) return;
  const auto state = std::ranges::find(stateDataList, index, &TextStyleStateData::Index);
  if (state == stateDataList.end()) return;
  textMeshPro->SetColor(state->Color);
  if (state->Material) textMeshPro->SetStyle(state->Material);
  textMeshPro->SetEnabled(state->Enabled);
  if (state->FontSize > 0) textMeshPro->SetSize(state->FontSize);
}

}  // namespace game
