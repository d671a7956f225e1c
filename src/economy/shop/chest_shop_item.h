// A chest in the shop: what it costs, how many are left until it is filled anew, and what one or ten of them bring.
#pragma once
#include "core/subscriptions.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "ui/lists/advanced_recycler_scroll.h"

namespace game {

struct ChestData;
struct RewardItem;

struct ShopChestData : IRecyclerData {
  explicit ShopChestData(int id, float height = 350) : IRecyclerData(CellType::ChestItem, height), ChestID(id) {}
  int ChestID;
};

class ChestShopItem : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;
  void SetChestID(int id);

  void OnCreated() override;
  void OnDestroyed() override { heard_.Clear(); }

 private:
  void Refresh() { SetChestID(_chestID); }
  void OnOwnedChestChanged(int chestId, int) {
    if (chestId == _chestID) UpdateOwnedChestUI();
  }
  void UpdateInfoText();
  void UpdateOwnedChestUI();
  void ShowPrice(const Ref<Text>& label, const Ref<Image>& sign, int count);
  // The tutorial's gift: the first chest of a new player.
  bool IsTutorialChestAvailableForFree() const;

  void OnBuyX1();
  void OnBuyX10() { Buy(10); }
  void Buy(int count);
  void OpenTutorialChest();
  void Reveal(const std::vector<RewardItem>& rewards, int count) const;
  void ShowInfoChest();

  int _chestID = 0;
  Ref<Image> _chestIcon, _chestBackground;
  Ref<Text> _chestNameText, _chestDescriptionText, _gemCostx1Text, _gemCostx10Text;
  Ref<Button> _buyButtonx1, _buyButtonx10, _infoChestButton;
  Ref<Image> _imageButtonx1, _imageButtonx10;  // what it is paid with: gems, or chests that the player owns
  Ref<Text> _textInfo;
  DESCRIBE(ChestShopItem, _chestID, _chestIcon, _chestBackground, _chestNameText, _chestDescriptionText, _gemCostx1Text,
           _gemCostx10Text, _buyButtonx1, _buyButtonx10, _infoChestButton, _imageButtonx1, _imageButtonx10, _textInfo)
  const ChestData* chest_ = nullptr;  // of the configuration
  Ref<Sprite> gem_;
  Subscriptions heard_;
};

}  // namespace game
