// What the HUD keeps for one game mode: its own HUD, or its end screen. It lies outside of the mode's scene and is never
// switched off, so that it hears when the player comes and goes; in between it follows the mode's events.
//
//   class EssenceHuntUIManager : public ModeScreen<EssenceHuntMode, MatchHud> {
//     void Follow() override { Hear(&EssenceHuntMode::OnScoreChanged, &EssenceHuntUIManager::HandleScoreChanged); }
//     void Enter() override { ReplaceHud(); }
//     void Leave() override { RestoreHud(); }
//   };
#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "core/game_mode.h"
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/event.h"
#include "modes/match/fall.h"

namespace game {

template <class Mode, class Base = Component>
class ModeScreen : public Base {
 public:
  void OnEnabled() override {
    GameMode::OnGameModeReady.Add(this, &ModeScreen::HandleGameModeReady);
    GameMode::OnGameModeExited.Add(this, &ModeScreen::HandleGameModeExited);
    BindMode(Mode::Instance());
  }
  void OnDisabled() override {
    GameMode::OnGameModeReady.Remove(this, &ModeScreen::HandleGameModeReady);
    GameMode::OnGameModeExited.Remove(this, &ModeScreen::HandleGameModeExited);
    UnbindMode();
  }

 protected:
  virtual void Enter() = 0;   // the player is in the mode; the run may have begun already
  virtual void Leave() = 0;   // he has left it
  virtual void Follow() = 0;  // the mode is there: the place for calls of Hear

  template <class Owner, class... News, class Screen>
  void Hear(Event<News...> Owner::*event, void (Screen::*method)(News...)) {
    Screen* const screen = static_cast<Screen*>(this);
    ((*mode_).*event).Add(screen, method);
    ends_.push_back([=](Mode& mode) { (mode.*event).Remove(screen, method); });
  }

  // For what lies over the fight when he has died: not before everybody has seen him fall, nor once he has left.
  void OnceHeLies(std::function<void()> tell) { fall_.Then(Ref<Component>(this), std::move(tell)); }

  const Ref<Mode>& GetMode() const { return mode_; }  // empty once he has left

 private:
  void HandleGameModeReady(GameModeType type) {
    const Ref<Mode> mode = Mode::Instance();
    if (!mode || mode->ModeType() != type) return;
    Enter();
    BindMode(mode);
  }
  void HandleGameModeExited(GameModeType type) {
    if (!mode_ || mode_->ModeType() != type) return;
    fall_.Forget();
    Leave();
    UnbindMode();
  }
  void BindMode(const Ref<Mode>& mode) {
    if (mode_ && mode_ == mode) return;
    UnbindMode();
    mode_ = mode;
    if (mode_) Follow();
  }
  void UnbindMode() {
    for (const auto& end : std::exchange(ends_, {}))
      if (mode_) end(*mode_);
    mode_ = nullptr;
  }

  Ref<Mode> mode_;
  Fall fall_;
  std::vector<std::function<void(Mode&)>> ends_;
};

}  // namespace game
