/*
 * Shows that the game is waiting: SetActive on a spinner panel sets its visibility, and OnUpdate
 * keeps an endless turn running while it is active. LoadingUIPanel adds cycling dots and a timeout
 * that closes it, while DotUpdate counts its dots from frame time alone.
 */
#include "world/loading/loading_panels.h"

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "ui/ui_utility.h"

COMPONENT(game::LoadingAdsPanel)
COMPONENT(game::LoadingUIPanel)
COMPONENT(game::DotUpdate)

namespace game {

constexpr size_t MostDots = 3;

// ---- the sign ----

void SpinnerPanel::SetActive(bool isActive) {
  IsActive = isActive;
  if (canvasGroup) UI_Utility::SetActive(canvasGroup, isActive);
  // The call is virtual, so in a LoadingUIPanel the dots also start or stop at once.
  OnUpdate();
}

void SpinnerPanel::OnUpdate() {
  if (!IsActive) return spinMotion_.Cancel();
  if (spinMotion_.IsActive() || !loadingSign || rotateSpeed == 0) return;
  constexpr float Far = 360'000;  // degrees: whole turns, so that nobody sees it begin anew
  const float way = rotateSpeed > 0 ? Far : -Far;
  // The way has the sign of the speed, so the duration stays positive: at -90 degrees a second,
  // -360000 / -90 gives 4000 seconds.
  spinMotion_ = Tween(0.0f, way, way / rotateSpeed)
                    .InLegs(-1, Legs::Restart)
                    .EndsWith(loadingSign)
                    .Run([sign = loadingSign](float turn) {
                      sign->Owner().SetLocalEulerAngles({0, 0, turn});
                    });
}

// ---- while a server is asked ----

void LoadingUIPanel::SetActive(bool isActive) {
  SpinnerPanel::SetActive(isActive);
  // Stopped first, so a repeated activation gets the full time again.
  timeoutRoutine_.Stop();
  if (isActive && timeoutSeconds > 0) timeoutRoutine_ = CallLater(timeoutSeconds, &LoadingUIPanel::TimeOut);
}

void LoadingUIPanel::TimeOut() {
  OnTimedOut();
  SetActive(false);
}

void LoadingUIPanel::OnUpdate() {
  SpinnerPanel::OnUpdate();
  // When both are equal, the text already fits the state of the panel.
  if (!loadingText || IsActive == textRoutine_.IsRunning()) return;
  if (IsActive) {
    textRoutine_ = StartRoutine(ShowDots());
  } else {
    textRoutine_.Stop();
    loadingText->SetText("");
  }
}

Task<> LoadingUIPanel::ShowDots() {
  for (size_t dots = 0; IsActive; dots = (dots + 1) % (MostDots + 1)) {
    loadingText->SetText(std::string(dots, '.'));
    co_await Seconds(loadingTxtSpeed);
  }
}

// ---- dots ----

void DotUpdate::OnUpdate() {
  if (!loadingDot || (canvasGroup && canvasGroup->Alpha() == 0)) return;
  dotElapsed_ += Time::Delta();
  if (dotElapsed_ < duration) return;
  dotElapsed_ = 0;
  // Shows 0, 1, 2 and 3 dots; the count of 4 left after that wraps to 0.
  if (dotCount_ > MostDots) dotCount_ = 0;
  loadingDot->SetText(std::string(dotCount_++, '.'));
}

}  // namespace game
