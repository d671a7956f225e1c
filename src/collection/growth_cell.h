// What the lists of pets and of relics, and the pages of one, have in common.
#pragma once
#include <vector>

#include "collection/growth.h"
#include "config/records/reward_item.h"
#include "config/records/stat_bonus.h"
#include "core/subscriptions.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "ui/lists/row_records.h"

namespace game {

// A pet or a relic in a list: its picture, pale while it is still to be found, and its level. A touch tells all about it.
class GrowthCell : public Component {
 public:
  void SetData(int id);
  int Id() const { return id_; }

  void OnCreated() override;
  void OnDisabled() override { heard_.Clear(); }

 protected:
  virtual void UpdateUI() = 0;
  virtual void OnClickOpenInfo() = 0;
  // `canRise`: the player could pay for its next level, as far as fragments don't matter.
  void ShowGrowth(const Growth& growth, const Ref<Image>& icon, RewardType kind, bool canRise);

  Ref<Button> _btnOpenInfo;
  Ref<Image> _rarityIcon;
  Ref<SceneObject> _upgradeIcon;
  Ref<Text> _level;
  Color unknownColor;  // of those that are still to be found
  DESCRIBE(GrowthCell, _btnOpenInfo, _rarityIcon, _upgradeIcon, _level, unknownColor)
  Subscriptions heard_;

 private:
  void OnClicked();
  int id_ = 0;
};

// A row with places for four of them.
template <class Cell>
void ShowRowOfFour(const std::vector<Ref<Cell>>& cells, const IRecyclerData& row) {
  const auto& four = static_cast<const FourRowData&>(row);
  for (size_t i = 0; i < cells.size(); ++i) {
    const bool isFilled = static_cast<int>(i) < four.ValidCount;
    cells[i]->Owner().SetActive(isFilled);
    if (isFilled) cells[i]->SetData(four.RowIds[i]);
  }
}

// What a pet or a relic gains at one of its levels.
class LevelStatBonusUI : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;  // PetLevelBonusRow
  virtual void SetData(const LevelStatBonus& levelStatBonus, bool isUnlocked);

 protected:
  Ref<Text> _levelText, _statBonusText;
  Ref<SceneObject> _lockImage;
  DESCRIBE(LevelStatBonusUI, _levelText, _statBonusText, _lockImage)
};

}  // namespace game
