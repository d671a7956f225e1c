/*
 * Drives the sign of one region on the minimap. SetData must come first, since Tick uses region_
 * and minimapItem_ unchecked; it chooses colour, icon and first reward. Tick then asks the region
 * until when it is empty and turns the answer into visibility, countdown and colour. The widget of
 * a boss may appear later than its sign, so reward_ and lastAlive_ keep what ShowBoss hands over
 * once it is there.
 */
#include "enemies/spawning/spawn_point_static_minimap_tracker.h"

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "enemies/enemy_base.h"
#include "enemies/spawning/region_state.h"
#include "enemies/spawning/spawn_region.h"
#include "enemies/spawning/ui_minimap_item_display.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "world/minimap/static_minimap_item.h"

COMPONENT(game::SpawnPointStaticMinimapTracker)

namespace game {

void SpawnPointStaticMinimapTracker::SetData(const SpawnRegion& region) {
  region_ = &region;
  minimapItem_ = Get<StaticMinimapItem>();
  const EnemyData* const enemy = Config().GetConfig(region.point.enemyId);
  const EnemyType type = enemy ? enemy->EnemyType : EnemyType::Normal;
  isBoss_ = IsBoss(type);
  // Many signs share the frames out among them.
  tickInterval_ = isBoss_ ? 2 : Random::Between(2, 29);
  if (isBoss_) {
    aliveColor = {1, 1, 1, 1};
    minimapItem_->IconScale = iconScale;
    minimapItem_->CustomUIPrefab = _minimapItemDisplay;
  } else if (region.point.IsVip) {
    aliveColor = specialColor;
  }
  const auto rank = static_cast<size_t>(type);
  if (rank < enemyTypeIcons.size()) minimapItem_->IconSprite = enemyTypeIcons[rank];
  minimapItem_->IconColor = aliveColor;
  minimapItem_->IsStatic = !isBoss_;
  minimapItem_->ReloadCustomPrefab();
  const RewardItems& rewards = region.point.Rewards;
  const int kept = RegionState::GetActiveReward(region.key, 0);
  // The stored number is used only if it fits the list: of 3 rewards, 2 picks the last, while -1
  // or 3 falls back to the first.
  const bool isKept = isBoss_ && kept >= 0 && static_cast<size_t>(kept) < rewards.size();
  if (!rewards.empty()) SetRewardItem(rewards[isKept ? static_cast<size_t>(kept) : 0]);
}

void SpawnPointStaticMinimapTracker::SetRewardItem(const RewardItem& reward) {
  reward_ = reward;
  if (display_) display_->SetRewardItem(reward_);
}

void SpawnPointStaticMinimapTracker::Tick() {
  if (Time::Frame() % tickInterval_ != 0) return;
  const int64_t now = RegionState::GetCurrentTicks();
  const auto end = region_->EmptyUntil(now);
  // Never as the end hides the sign. While an enemy is there, `end` holds nothing, which is
  // unequal to Never, so the sign stays on.
  minimapItem_->SetEnabled(end != EnemyRespawnEntry::Never);
  if (isBoss_) ShowBoss(end ? (*end - now) / TicksPerSecond : 0);
  SetAlive(!end);
}

void SpawnPointStaticMinimapTracker::ShowBoss(int64_t secondsAway) {
  const Ref<EnemyBase> boss = region_->entries.empty() ? nullptr : region_->entries.front().enemy;
  Owner().SetPosition(boss ? boss->Position() : region_->point.position);
  if (!display_ && minimapItem_->InstantiatedUI) {
    display_ = minimapItem_->InstantiatedUI->Get<UI_MinimapItemDisplay>();
    if (!display_) return;
    if (const auto& icons = Config().EnemyIconConfig)
      display_->SetBossSprite(icons->GetIconForEnemyID(region_->point.enemyId));
    display_->SetRewardItem(reward_);
    // SetAlive passes on changes only, so a widget that appears late has to be told the present
    // state here.
    display_->SetActiveItem(lastAlive_);
  }
  if (display_) display_->UpdateCountdownText(secondsAway);
}

void SpawnPointStaticMinimapTracker::SetAlive(bool alive) {
  if (std::exchange(lastAlive_, alive) == alive) return;
  minimapItem_->IconColor = alive ? aliveColor : deadColor;
  // With a widget, its own pictures are tinted. Without one, the sign is reloaded after its colour
  // has changed.
  if (display_) return display_->SetActiveItem(alive);
  minimapItem_->ReloadCustomPrefab();
}

}  // namespace game
