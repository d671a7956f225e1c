/*
 * Counts the living WaitingOverlay objects and shows the panel while there are any; when the panel
 * times out a new round begins, with a count of 0.
 */
#include "world/loading/ui_loading_manager.h"

#include "engine/base/per_run.h"
#include "engine/base/register.h"

COMPONENT(game::UILoadingManager)

namespace game {

void UILoadingManager::OnInstanceCreated() {
  SetShow(false);
  SetShowLoadingAds(false);
  if (loadingUIPanel) loadingUIPanel->OnTimedOut.Add(this, &UILoadingManager::OnTimedOut);
}
void UILoadingManager::OnDestroyed() {
  if (loadingUIPanel) loadingUIPanel->OnTimedOut.Remove(this, &UILoadingManager::OnTimedOut);
}

void UILoadingManager::SetShow(bool isShow) {
  if (loadingUIPanel) loadingUIPanel->SetActive(isShow);
}
void UILoadingManager::SetShowLoadingAds(bool isShow) {
  if (loadingAdsPanel) loadingAdsPanel->SetActive(isShow);
}

struct Waits {
  int count = 0, round = 0;  // another round begins when the overlay has given up
};
static PerRun<Waits> waits;

void UILoadingManager::OnTimedOut() {
  *waits = {.round = waits->round + 1};
  OnLoadingTimedOut();
}

static void ShowThatSomebodyWaits() {
  if (const auto loading = UILoadingManager::Instance()) loading->SetShow(waits->count > 0);
}
WaitingOverlay::WaitingOverlay() : round_(waits->round) {
  ++waits->count;
  ShowThatSomebodyWaits();
}
WaitingOverlay::~WaitingOverlay() {
  // If two overlays of round 0 live on after a timeout, the count is already 0. Taking them off
  // again would make it -2, and the next overlay, at -1, would not show the panel.
  if (round_ != waits->round) return;
  --waits->count;
  ShowThatSomebodyWaits();
}

}  // namespace game
