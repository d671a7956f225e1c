// Base of the end screens of modes that are played against time: asks the player whether he goes on, where he may.
//
//   void EssenceHuntEndGameUI::HandleGameEnded(EssenceHuntEndReason reason) {
//     TellEnd([this, reason] { ShowEnd(reason); });
//   }
#pragma once
#include <functional>
#include <utility>

#include "core/sound_manager.h"
#include "modes/match/mode_screen.h"
#include "modes/match/second_chance.h"

namespace game {

template <class Mode>
class TimedEndScreen : public ModeScreen<Mode> {
 public:
  void OnCreated() override {
    revivePanel->OnTaken.Add(this, [this](int healthPercent, const char*) {
      if (this->GetMode()) this->GetMode()->Revive(static_cast<float>(healthPercent) / 100);
    });
    extendTimePanel->OnTaken.Add(this, [this](int seconds, const char*) {
      if (this->GetMode()) this->GetMode()->ExtendTime(static_cast<float>(seconds));
    });
    revivePanel->OnDeclined.Add(this, &TimedEndScreen::OnGiveUpClicked);
    extendTimePanel->OnDeclined.Add(this, &TimedEndScreen::OnGiveUpClicked);
  }

 protected:
  void Follow() override {
    this->Hear(&Mode::OnPlayerDiedRequestRevive, &TimedEndScreen::HandleRequestRevive);
    this->Hear(&Mode::OnTimeUpRequestExtendTime, &TimedEndScreen::HandleRequestExtendTime);
  }

  // Once he lies there; at once when he gives up, for then he has seen it, and heard it.
  void TellEnd(std::function<void()> tell) {
    HideQuestions();
    givesUp_ ? tell() : this->OnceHeLies(std::move(tell));
  }
  void PlayEnd(const Ref<SoundClip>& sound) const {
    if (!givesUp_) SoundManager::Play(sound);
  }
  void HideQuestions() {
    revivePanel->Hide();
    extendTimePanel->Hide();
  }

 private:
  static constexpr SecondChance::Offer Revival{.Gems = 50, .ForGems = 100, .ForAdvert = 100};  // per cent
  static constexpr SecondChance::Offer MoreTime{.Gems = 30, .ForGems = 15, .ForAdvert = 30};   // seconds

  void HandleRequestRevive() {
    this->OnceHeLies([this] { revivePanel->Show(Revival); });
  }
  void HandleRequestExtendTime() { extendTimePanel->Show(MoreTime); }
  void OnGiveUpClicked() {
    givesUp_ = true;
    if (this->GetMode()) this->GetMode()->GiveUp();
    givesUp_ = false;
  }

  Ref<SecondChance> revivePanel, extendTimePanel;
  DESCRIBE(TimedEndScreen, revivePanel, extendTimePanel)
  bool givesUp_ = false;  // right now
};

}  // namespace game
