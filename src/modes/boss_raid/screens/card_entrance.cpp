/*
 * One tween moves the whole row. Play notes how each active card looks at rest, and Show works out
 * a card's pose from that and the time passed, so no errors add up from frame to frame. Finish
 * sets the noted cards to their rest pose and forgets them.
 */
#include "modes/boss_raid/screens/card_entrance.h"

#include <algorithm>

#include "engine/base/ease.h"
#include "modes/boss_raid/screens/buff_ui.h"

namespace game {

void CardEntrance::Play(const std::vector<Ref<BuffUI>>& cards, const Look& look, const Ref<Object>& owner) {
  // Cards still on their way must lie down first, or AtRest would note a half-way pose as their
  // place.
  Finish();
  look_ = look;
  for (const Ref<BuffUI>& card : cards)
    if (card && card->Owner().IsActive()) cards_.push_back(AtRest(card));
  if (cards_.empty()) return;

  const float delay = std::max(look.initialDelay, 0.0f), duration = std::max(look.duration, 0.01f);
  const float stagger = std::max(look.stagger, 0.0f);
  // Three cards with delay 0.2, duration 0.4 and stagger 0.1 take 0.8 seconds: the last starts at
  // 0.4.
  const float total = delay + duration + stagger * static_cast<float>(cards_.size() - 1);
  motion_ =
      Tween(0.0f, total, total).Unscaled().EndsWith(owner).OnEnd([this] { Finish(); }).Run([=, this](float passed) {
        for (size_t i = 0; i < cards_.size(); ++i)
          Show(cards_[i], (passed - delay - stagger * static_cast<float>(i)) / duration);
      });
}

void CardEntrance::Finish() {
  motion_.Cancel();
  // The list is emptied first, so a second Finish finds nothing to move.
  for (const Card& card : std::exchange(cards_, {}))
    if (card.card) Show(card, 1);
}

CardEntrance::Card CardEntrance::AtRest(const Ref<BuffUI>& card) {
  const Ref<RectTransform> rect = card->Get<RectTransform>();
  Ref<CanvasGroup> group = card->Get<CanvasGroup>();
  if (!group) group = card->Owner().Add<CanvasGroup>();
  return {card,
          rect,
          group,
          rect->AnchoredPosition(),
          card->Owner().LocalScale(),
          group->Alpha(),
          group->IsInteractable(),
          group->BlocksTouches()};
}

void CardEntrance::Show(const Card& card, float part) const {
  const float t = std::clamp(part, 0.0f, 1.0f), left = 1 - t;
  // Fast at first, then slow: at t 0.5 this is 0.875, and with below 180 the card is 22.5 under
  // its place.
  const float way = 1 - left * left * left;
  const bool isThere = t >= 1;
  card.rect->SetAnchoredPosition(card.position - Vector2{0, look_.below * (1 - way)});
  card.card->Owner().SetLocalScale(card.scale * LerpUnclamped(look_.startScale, 1.0f, OutBack(t, look_.overshoot)));
  card.group->SetAlpha(way * card.alpha);
  card.group->SetInteractable(isThere && card.isInteractable);
  card.group->SetBlocksTouches(isThere && card.blocksTouches);
  card.card->ShowTurned(t);
}

}  // namespace game
