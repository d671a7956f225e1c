/*
 * Puts yes-or-no questions on the confirmation popup and lets a coroutine wait for the answer. Ask
 * polls once a frame, first until the popup is free, then until its callbacks are gone. The
 * coroutine and the callbacks share one Answer, whose reference count tells when the question has
 * left the screen. The other two functions return without waiting for the player.
 */
#include "ui/ask.h"

#include <memory>

#include "config/records/reward_item.h"
#include "engine/base/loop.h"
#include "modes/match/match_hero.h"
#include "ui/layer_data.h"
#include "ui/layer_manager.h"

namespace game {

namespace {

struct Answer {
  bool isYes = false, isGiven = false;
};

// The popup shares the answer for as long as it shows the question.
bool IsOpen(const std::shared_ptr<Answer>& answer) { return answer.use_count() > 1; }

void Show(const std::string& question, const std::shared_ptr<Answer>& answer) {
  // Each callback holds a copy of the pointer, so use_count stays above 1 until the popup has
  // dropped both.
  const auto answers = [&](bool isYes) { return [answer, isYes] { *answer = {.isYes = isYes, .isGiven = true}; }; };
  LayerManager::Instance()->ShowConfirmationLayer(
      {.Content = question, .OnYes = answers(true), .OnNo = answers(false)});
}

bool CanAsk() {
  const auto layers = LayerManager::Instance();
  return layers && !layers->IsLayerActive(LayerType::Confirmation);
}

}  // namespace

Task<bool> Ask(std::string question, CancelToken asker) {
  const auto answer = std::make_shared<Answer>();
  Ref<LayerManager> screens;
  // Asks again only if the popup went unanswered and its LayerManager is gone too. While that
  // manager lives, no answer returns false.
  do {
    while (!CanAsk()) co_await NextFrame(asker);
    screens = LayerManager::Instance();
    Show(question, answer);
    try {
      while (IsOpen(answer)) co_await NextFrame(asker);
    } catch (const Cancelled&) {
      // Once the callbacks are released, the confirmation layer may be showing another question,
      // which must stay open.
      if (screens && IsOpen(answer)) screens->HideLayer(LayerType::Confirmation);
      throw;
    }
  } while (!answer->isGiven && !screens);  // it went with its scene, unseen or unread
  co_return answer->isYes;
}

void OfferGems(int missing) {
  const RewardItem gems{.RewardType = RewardType::Gem, .Quantity = static_cast<float>(missing)};
  if (const auto layers = LayerManager::Instance()) layers->ShowResourceSourceLayer(gems, LayerType::QuestLayer);
}

void AskForRestart() {
  MatchHero().Hold();  // what he earns from now on would be the other save's
  const auto layers = LayerManager::Instance();
  if (!layers) return Loop::Quit();
  layers->ShowConfirmationLayer({.Content = "ui_restart_game_confirm",
                                 .OnYes = &Loop::Quit,
                                 .OnNo = &Loop::Quit,
                                 .Mode = ConfirmationLayerMode::OK});
}

}  // namespace game
