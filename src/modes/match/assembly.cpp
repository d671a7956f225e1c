/*
 * Moves the parts of a picture from an offset, resized and transparent start to where the layout
 * has them, one stage after the other in a single coroutine. rests_ holds the layout of each
 * element ever played, and both the moving frames and the return to rest are reckoned from it.
 * Play stops the former run before it starts the next, so only one run writes to the elements.
 */
#include "modes/match/assembly.h"

#include <algorithm>

#include "engine/base/ease.h"
#include "engine/base/time.h"

namespace game {

void Assembly::Play(std::vector<Stage> stages, bool isInRealTime) {
  Stop();
  for (Stage& stage : stages) {
    // Must come before RestOf, which reaches through the element to its owner.
    std::erase_if(stage.parts, [](const Part& part) { return !part.element; });
    // Parts of later stages are made invisible now, too; otherwise they would stand finished in
    // their places until their turn came.
    for (const Part& part : stage.parts) Put({RestOf(part.element), part}, 0, 0);
  }
  Start(Run(std::move(stages), isInRealTime, running_.Renew()));
}

void Assembly::Stop() {
  // Cancelled first, so that no further frame of the run shifts what is put to rest here.
  running_.Cancel();
  std::ranges::for_each(rests_, &Assembly::PutToRest);
}

// The layout is read only when an element is first seen; asked again in mid-motion, it still gives
// the true place. The reference points into a vector that may grow, so use or copy it before the
// next call.
const Assembly::Rest& Assembly::RestOf(const Ref<RectTransform>& element) {
  const auto known = std::ranges::find(rests_, element, &Rest::element);
  if (known != rests_.end()) return *known;
  const Ref<CanvasGroup> group = element->Owner().GetOrAdd<CanvasGroup>();
  return rests_.emplace_back(element, group, element->AnchoredPosition(), element->Owner().LocalScale(), group->Alpha(),
                             group->IsInteractable(), group->BlocksTouches());
}

// `way`: 0 where it comes from, 1 in its place.
void Assembly::Put(const Moving& moving, float way, float alpha) {
  const auto& [rest, part] = moving;
  if (!rest.element) return;
  // From {0, 200} a way of 0.25 leaves an offset of {0, 150}; a way above 1 carries the part past
  // its place. A scale of 0.65 is 0.825 at half way.
  rest.element->SetAnchoredPosition(rest.position + part.from * (1 - way));
  rest.element->Owner().SetLocalScale(rest.scale * (part.scale + (1 - part.scale) * way));
  rest.group->SetAlpha(rest.alpha * alpha);
  rest.group->SetInteractable(false);
  rest.group->SetBlocksTouches(false);
}

void Assembly::PutToRest(const Rest& rest) {
  if (!rest.element) return;
  rest.element->SetAnchoredPosition(rest.position);
  rest.element->Owner().SetLocalScale(rest.scale);
  rest.group->SetAlpha(rest.alpha);
  rest.group->SetInteractable(rest.isInteractable);
  rest.group->SetBlocksTouches(rest.blocksTouches);
}

Task<> Assembly::Run(std::vector<Stage> stages, bool isInRealTime, CancelToken token) {
  for (const Stage& stage : stages) {
    if (stage.delay > 0 && isInRealTime) co_await RealSeconds(stage.delay, token);
    if (stage.delay > 0 && !isInRealTime) co_await Seconds(stage.delay, token);
    // A stage of no seconds skips the loop, and with it the division, and goes straight to rest.
    for (float elapsed = 0; elapsed < stage.seconds;) {
      elapsed += isInRealTime ? Time::UnscaledDelta() : Time::Delta();
      const float time = std::min(elapsed / stage.seconds, 1.0f);
      const float alpha = stage.isSoft ? SmoothStep(time) : Apply(Ease::OutCubic, time);
      for (const Part& part : stage.parts) Put({RestOf(part.element), part}, OutBack(time, stage.overshoot), alpha);
      co_await NextFrame(token);
    }
    // Sets the exact end values and gives back the touch that Put took away.
    for (const Part& part : stage.parts) PutToRest(RestOf(part.element));
  }
}

}  // namespace game
