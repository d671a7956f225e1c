// How cards come in: one after the other they rise to their places, grow, and turn their faces up. Nobody can touch one
// before it lies there. It runs while the game stands still.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/tween.h"
#include "engine/screen/canvas.h"

namespace game {

class BuffUI;

class CardEntrance {
 public:
  struct Look {
    float initialDelay, duration, stagger;  // seconds; the last from card to card
    float below, startScale, overshoot;
  };

  void Play(const std::vector<Ref<BuffUI>>& cards, const Look& look, const Ref<Object>& owner);
  void Finish();  // all lie in their places at once

 private:
  struct Card {
    Ref<BuffUI> card;
    Ref<RectTransform> rect;
    Ref<CanvasGroup> group;
    // as it lies there
    Vector2 position;
    Vector3 scale;
    float alpha;
    bool isInteractable, blocksTouches;
  };
  static Card AtRest(const Ref<BuffUI>& card);
  void Show(const Card& card, float part) const;

  Look look_{};
  std::vector<Card> cards_;
  TweenHandle motion_;
};

}  // namespace game
