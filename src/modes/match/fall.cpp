/*
 * Runs a callback at once, or after the fall if the hero is dead.
 */
#include "modes/match/fall.h"

#include "player/health/player_health.h"
#include "player/player_instance.h"

namespace game {

void Fall::Then(Ref<Component> owner, std::function<void()> tell) {
  // Renewed on both paths, so a telling that still waits is dropped.
  const CancelToken token = falling_.Renew();
  const auto hero = PlayerInstance::Instance();
  if (!hero || !hero->IsDead()) return tell();
  Start(TellAfterwards(std::move(owner), std::move(tell), token));
}

Task<> Fall::TellAfterwards(Ref<Component> owner, std::function<void()> tell, CancelToken token) {
  co_await RealSeconds(PlayerHealth::SecondsToFall, token);
  // The owner may have gone during the wait.
  if (owner) tell();
}

}  // namespace game
