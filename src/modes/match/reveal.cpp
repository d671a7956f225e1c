/*
 * Fades groups in strictly one after another. Play hides them all and starts ShowInTurn, which
 * waits out each delay and then the whole of FadeIn before it turns to the next part.
 */
#include "modes/match/reveal.h"

#include "engine/base/ease.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"
#include "ui/ui_utility.h"
#include "ui/widgets/price_button.h"

namespace game {

void Reveal::Play(std::vector<Part> parts, float fadeSeconds) {
  const CancelToken token = running_.Renew();
  std::erase_if(parts, [](const Part& part) { return !part.group; });
  for (const Part& part : parts) UI_Utility::SetActive(part.group, false);
  Start(ShowInTurn(std::move(parts), fadeSeconds, token));
}

Task<> Reveal::ShowInTurn(std::vector<Part> parts, float fadeSeconds, CancelToken token) {
  for (const Part& part : parts) {
    if (part.delay > 0) co_await RealSeconds(part.delay, token);
    // The group may have gone during the wait, hence a second look after the one in Play.
    if (!part.group) continue;
    for (const Ref<PriceButton>& button : part.group->Owner().GetAllInChildren<PriceButton>()) button->Appear();
    Task<> coming = FadeIn(part.group, fadeSeconds, token);
    co_await coming;
  }
}

Task<> Reveal::FadeIn(Ref<CanvasGroup> group, float seconds, CancelToken token) {
  // With zero seconds the loop is skipped, so nothing is divided by zero and the group appears at
  // once.
  for (float elapsed = 0; elapsed < seconds && group;) {
    elapsed += Time::UnscaledDelta();
    group->SetAlpha(SmoothStep(elapsed / seconds));
    co_await NextFrame(token);
  }
  if (group) UI_Utility::SetActive(group, true);
}

}  // namespace game
