// A chest in the shop: what it costs, how many are left until it is filled anew, and what one or ten of them bring.
#pragma once
#include "core/subscriptions.h"
#include "ui/lists/advanced_recycler_scroll.h"
#include "ui/widgets/price_button.h"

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
  void OnOwnedChestChanged(int chestId, int);
  void UpdateInfoText();
  void UpdateOwnedChestUI();
  Price PriceOf(int count) const;
  // The tutorial's gift: the first chest of a new player.
  bool IsTutorialChestAvailableForFree() const;

  void Buy(int count);
  void OpenTutorialChest();
  void Reveal(const std::vector<RewardItem>& rewards, int count) const;
  void ShowInfoChest();

  int _chestID = 0;
  Ref<Image> _chestIcon, _chestBackground;
  Ref<Text> _chestNameText, _chestDescriptionText, _textInfo;
  Ref<PriceButton> _buyButtonx1, _buyButtonx10;
  Ref<Button> _infoChestButton;
  DESCRIBE(ChestShopItem, _chestID, _chestIcon, _chestBackground, _chestNameText, _chestDescriptionText, _textInfo,
           _buyButtonx1, _buyButtonx10, _infoChestButton)
  const ChestData* chest_ = nullptr;  // of the configuration
  Subscriptions heard_;
};

}  // namespace game
