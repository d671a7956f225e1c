/*
 * Fills one cell from a RewardItem: icon, frame, quantity, badge and whether it can be tapped.
 * SetReward keeps a copy of the reward, which a tap and callers of Shown read later, and Clear
 * drops it. The helpers above the methods decide what a kind looks like; weapons and armour are
 * treated apart, since they have configs of their own and an info layer.
 */
#include "ui/items/reward_item_ui.h"

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "save/records/equipment.h"
#include "ui/items/reward_texts.h"
#include "ui/layer_manager.h"

COMPONENT(game::RewardItemUI)

namespace game {

namespace {

// Rests on the order of the enum: every kind from MaxHealth on counts as a stat, so one that is
// not must stand before it.
bool IsStat(const RewardItem& reward) { return reward.RewardType >= RewardType::MaxHealth; }

EquipmentType EquipmentOf(const RewardItem& reward) {
  switch (reward.RewardType) {
    case RewardType::Weapon: return EquipmentType::Weapon;
    case RewardType::Armor: return EquipmentType::Armor;
    default: return EquipmentType::None;
  }
}

Ref<Sprite> IconOf(const RewardItem& reward) {
  const RewardItemSO* const icons = Config().RewardItemSO.Get();
  if (!icons) return {};
  // An id without an entry falls back to the icon for id 0 of the same kind.
  const bool isKnown = icons->GetRewardItem(reward.RewardType, reward.ItemId);
  return icons->GetIcon(reward.RewardType, isKnown ? reward.ItemId : 0);
}

// An item's own rarity counts, where it is known.
Rarity RarityOf(const RewardItem& reward) {
  const EquipmentType type = EquipmentOf(reward);
  if (type == EquipmentType::Weapon)
    if (const WeaponConfig* weapon = Config().GetWeaponConfig(reward.ItemId)) return weapon->Rarity;
  if (type == EquipmentType::Armor)
    if (const ArmorConfig* armor = Config().GetArmorConfig(reward.ItemId)) return armor->Rarity;
  return reward.Rarity;
}

std::string CountOf(const RewardItem& reward, const std::string& usualFormat) {
  // How it came, where that is told, takes the place of the number. Otherwise a stat of 50 reads
  // "+50", and the cell's own format is left out.
  if (reward.CameAs != Arrival::Untold) return ArrivalText(reward);
  return FormatLocal(IsStat(reward) ? "+{0:N0}" : usualFormat, reward.Quantity);
}

// Nobody needs to read that it is one.
bool IsOneOfItsKind(const RewardItem& reward) {
  const bool isCollected = reward.RewardType == RewardType::Pet || reward.RewardType == RewardType::Relic;
  // For these the quantity plays no part: the text appears only when there is an arrival to tell.
  if (isCollected) return reward.CameAs == Arrival::Untold;
  // A single weapon shows no number but two do, while one piece of another kind still shows its 1.
  return reward.Quantity <= 0 || (EquipmentOf(reward) != EquipmentType::None && reward.Quantity <= 1);
}

void Show(const Ref<Image>& image, const Ref<Sprite>& sprite, bool disableWhenMissing) {
  if (!image) return;
  image->SetSprite(sprite);
  // With the flag off the image keeps its enabled state, even with no sprite.
  if (disableWhenMissing) image->SetEnabled(static_cast<bool>(sprite));
}

}  // namespace

void RewardItemUI::OnCreated() {
  // Added once for the cell's life. The handler reads the stored reward, so a cell that is filled
  // again needs no new one.
  if (button) button->onClick.Add(this, &RewardItemUI::OnButtonClick);
}

void RewardItemUI::SetReward(const RewardItem& rewardItem) {
  shown_ = rewardItem;
  const bool isEquipment = EquipmentOf(rewardItem) != EquipmentType::None;
  Show(iconImage, IconOf(rewardItem), disableIconWhenMissing);
  Show(rarityImage, Config().GetRaritySprite(RarityOf(rewardItem)), disableRarityWhenMissing);
  if (quantityText) {
    quantityText->SetEnabled(!IsOneOfItsKind(rewardItem));
    quantityText->SetText(CountOf(rewardItem, quantityFormat));
  }
  // Clear switches the cell off, so a cell that is used again has to be switched on here.
  Owner().SetActive(true);
  if (button) button->SetInteractable(isEquipment);
  if (badgeView) RefreshBadge(rewardItem);
}

void RewardItemUI::Prepare(const RewardItem& rewardItem) {
  // Goes through the same choice of icon as SetReward, fallback included, so what is fetched ahead
  // is what will be shown.
  if (const Ref<Sprite> icon = IconOf(rewardItem)) icon->Find();
}

void RewardItemUI::RefreshBadge(const RewardItem& rewardItem) {
  const EquipmentType type = EquipmentOf(rewardItem);
  badgeView->Owner().SetActive(type != EquipmentType::None);
  badgeView->Show(type, rewardItem.ItemId);
}

void RewardItemUI::Clear() {
  // An empty value makes a tap do nothing and keeps the cell out of RewardGroupUI's flights.
  shown_.reset();
  Show(iconImage, {}, disableIconWhenMissing);
  Show(rarityImage, {}, disableRarityWhenMissing);
  if (flashImage) flashImage->SetEnabled(false);
  if (quantityText) quantityText->SetText("");
  if (button) button->SetInteractable(false);
  Owner().SetActive(false);
}

void RewardItemUI::OnButtonClick() {
  const auto layers = LayerManager::Instance();
  if (!layers || !shown_) return;
  const EquipmentType type = EquipmentOf(*shown_);
  // SetReward enables the button by kind alone, so equipment with an id below 1 can be tapped but
  // opens nothing.
  if (type == EquipmentType::None || shown_->ItemId < 1) return;
  layers->ShowEquipmentInfoLayer({.EquipmentId = shown_->ItemId, .EquipmentType = type, .InstanceID = {}}, -1);
}

}  // namespace game
