// What the lists of relics and the page of one are made of.
#pragma once
#include <vector>

#include "collection/growth_cell.h"

namespace game {

class RelicInfo : public GrowthCell {
 public:
  void OnEnabled() override;

 private:
  void UpdateUI() override;
  void OnClickOpenInfo() override;

  Ref<Image> _relicIcon;
  Ref<Text> _nameText;
  DESCRIBE_MORE(RelicInfo, GrowthCell, _relicIcon, _nameText)
};

class RelicElementsScroll : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;  // FourRowData

 private:
  std::vector<Ref<RelicInfo>> _relicInfos;
  DESCRIBE(RelicElementsScroll, _relicInfos)
};

// Above the relics of a rarity: how many of them the player has.
class RarityPanelScroll : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;  // RaritySimple

 private:
  Ref<Image> _rarityImage;
  Ref<Text> _rarityText, _relicText;
  DESCRIBE(RarityPanelScroll, _rarityImage, _rarityText, _relicText)
};

// Above the relics of a set: its name.
class RelicSetContentScroll : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;  // ContentIdRow

 private:
  Ref<Text> _relicSetText;
  DESCRIBE(RelicSetContentScroll, _relicSetText)
};

// Below the relics of a set: what it gives as it grows.
class RelicSetBonusScroll : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;  // SimpleIdRow

 private:
  std::vector<Ref<Text>> _relicSetTextBonus;
  Color _activeColor{0, 1, 0, 1}, _inactiveColor{0.5f, 0.5f, 0.5f, 1};
  DESCRIBE(RelicSetBonusScroll, _relicSetTextBonus, _activeColor, _inactiveColor)
};

// What a relic gains at one of its levels.
class RelicLevelStatBonusUI : public LevelStatBonusUI {
 public:
  using LevelStatBonusUI::SetData;
  void SetData(const LevelStatBonus& levelStatBonus, bool isUnlocked) override;
  DESCRIBE_MORE(RelicLevelStatBonusUI, LevelStatBonusUI)
};

}  // namespace game
