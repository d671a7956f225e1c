// One reward: its picture on the frame of its rarity, and how much. A tap on a weapon or armour tells about it.
#pragma once
#include <optional>
#include <string>

#include "config/records/reward_item.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "ui/items/equipment_badge.h"

namespace game {

class RewardItemSO;

class RewardItemUI : public Component {
 public:
  void SetReward(const RewardItem& rewardItem);
  static void Prepare(const RewardItem& rewardItem);  // a few frames ahead: then its picture is there at once
  void Clear();                                       // empty and switched off
  void OnButtonClick();
  Ref<Image> FlashImage() const { return flashImage; }
  const std::optional<RewardItem>& Shown() const { return shown_; }

  void OnCreated() override;

 private:
  void RefreshBadge(const RewardItem& rewardItem);
  Ref<Image> iconImage, rarityImage;
  Ref<Image> flashImage;  // lights up when the reward appears
  Ref<Text> quantityText;
  Ref<EquipmentBadgeView> badgeView;
  bool disableIconWhenMissing = true, disableRarityWhenMissing = true;
  Ref<Button> button;
  std::string quantityFormat = "{0:N0}";  // stats have their own, with a plus
  DESCRIBE(RewardItemUI, iconImage, rarityImage, flashImage, quantityText, badgeView, disableIconWhenMissing,
           disableRarityWhenMissing, button, quantityFormat)
  std::optional<RewardItem> shown_;
};

}  // namespace game
