#include "screens/popups/reward_layer.h"

#include "config/assets/economy_assets.h"
#include "core/game_mode.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "engine/screen/scroll_view.h"
#include "ui/layer_manager.h"

COMPONENT(game::RewardLayer)

namespace game {

void RewardLayer::InitLayer(const std::vector<RewardItem>& rewards) {
  CallOnceHidden([this] { GoOn(); });
  if (!rewards.empty()) SoundManager::Play(AudioClipName::LevelUp);
  if (!runtimeRewardGroup) return;
  runtimeRewardGroup->SetRewards(rewards);
  FitRoom();
}

// A few stand there as they are; many are scrolled, each list from its beginning.
void RewardLayer::FitRoom() {
  const auto grid = runtimeRewardGroup->Get<RectTransform>();
  if (!room || !grid) return;
  Layout::Rebuild(*grid);
  constexpr float Edges = 40;  // where cells may grow while they appear
  room->SetPreferredHeight(std::clamp(grid->Height() - Edges, 0.0f, largestRoom));
  if (const Ref<ScrollView> view = room->Get<ScrollView>()) view->StopMovement();
  grid->SetAnchoredPosition({grid->AnchoredPosition().x, 0});
}

void RewardLayer::HideLayer() {
  if (runtimeRewardGroup) runtimeRewardGroup->FlyToTheirPlaces(), runtimeRewardGroup->Clear();
  LayerBase::HideLayer();
}

// It doesn't follow the player into a game mode, whose way in closes all pages: he sees it with his next rewards.
void RewardLayer::GoOn() {
  if (waiting_.empty() || GameMode::IsAway()) return;
  const std::vector<RewardItem> next = std::move(waiting_.front());
  waiting_.pop_front();
  LayerManager::Instance()->ShowRewardLayer(next);
}

void LayerManager::ShowRewardLayer(const std::vector<RewardItem>& rewards) {
  if (const auto open = GetLayer(LayerType::Reward).As<RewardLayer>()) return open->ShowNext(rewards);
  Open<RewardLayer>(LayerType::Reward, rewards);
}

}  // namespace game
