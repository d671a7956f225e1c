// What the lists of relics and the page of one are made of.
#pragma once
#include <string>
#include <vector>

#include "collection/pets/screens/pet_cells.h"
#include "core/subscriptions.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "ui/lists/advanced_recycler_scroll.h"

namespace game {

// A relic in a list; a touch tells all about it. Those still to be found are pale.
class RelicInfo : public Component {
 public:
  void SetData(int relicId);
  int RelicId() const { return relicId_; }

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { heard_.Clear(); }

 private:
  void UpdateUI();
  void OnClickOpenInfo();

  Ref<Button> _btnOpenInfo;
  Ref<Image> _relicIcon, _rarityIcon;
  Ref<SceneObject> _upgradeIcon;
  Ref<Text> _level, _nameText;
  Color unknownColor;  // of relics that are still to be found
  DESCRIBE(RelicInfo, _btnOpenInfo, _relicIcon, _rarityIcon, _upgradeIcon, _level, _nameText, unknownColor)
  int relicId_ = 0;
  Subscriptions heard_;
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
