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

static PerRun<int> waiting;

static void ShowThatSomebodyWaits() {
  if (const auto loading = UILoadingManager::Instance()) loading->SetShow(*waiting > 0);
}
WaitingOverlay::WaitingOverlay() {
  ++*waiting;
  ShowThatSomebodyWaits();
}
WaitingOverlay::~WaitingOverlay() {
  --*waiting;
  ShowThatSomebodyWaits();
}

}  // namespace game
