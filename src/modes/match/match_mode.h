// Base of the game modes: each exists once, in the scene of its hall, and comes and goes with it.
//
//   class EssenceHuntMode : public MatchMode<EssenceHuntMode> { ... };
#pragma once
#include "core/mono_singleton.h"
#include "modes/game_mode_manager.h"
#include "modes/match/match_clock.h"
#include "modes/match/match_hero.h"

namespace game {

template <class Mode>
class MatchMode : public MonoSingleton<Mode>, public IGameMode {
 public:
  void OnInstanceCreated() override {
    if (const auto modes = GameModeManager::Instance()) modes->RegisterMode(Itself());
  }
  void OnDestroyed() override {
    clock_.End();
    hero_.Leave();
    if (const auto modes = GameModeManager::Instance()) modes->UnregisterMode(Itself());
  }

 protected:
  MatchClock clock_;
  MatchHero hero_;

 private:
  Ref<IGameMode> Itself() { return Ref<Mode>(static_cast<Mode*>(this)); }
};

}  // namespace game
