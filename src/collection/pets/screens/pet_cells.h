// What the collection of pets and the page of one are made of.
#pragma once
#include <string>
#include <vector>

#include "config/records/stat_bonus.h"
#include "core/subscriptions.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "ui/lists/advanced_recycler_scroll.h"

namespace game {

// A pet in the collection: how far it has come, and a touch tells all about it. Those still to be found are pale.
class PetInfo : public Component {
 public:
  void SetData(int petId);
  int PetId() const { return petId_; }

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { heard_.Clear(); }

 private:
  void UpdateUI();
  void OnPetUpgraded(int petId, int) {
    if (petId == petId_) UpdateUI();
  }
  void OnClickOpenInfo();

  Ref<Button> _btnOpenInfo;
  Ref<Image> _petIcon, _rarityIcon;
  Ref<SceneObject> _upgradeIcon, _equipIcon;
  Ref<Text> _level, _progressText;
  Ref<Image> _progressBar;
  Ref<SceneObject> _progressBarContainer;
  Color unknownColor;  // of pets that are still to be found
  DESCRIBE(PetInfo, _btnOpenInfo, _petIcon, _rarityIcon, _upgradeIcon, _equipIcon, _level, _progressText, _progressBar,
           _progressBarContainer, unknownColor)
  int petId_ = 0;
  Subscriptions heard_;
};

class PetElementsScroll : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;  // FourRowData

 private:
  std::vector<Ref<PetInfo>> _petInfos;
  DESCRIBE(PetElementsScroll, _petInfos)
};

// Between the pets that the player has and the others.
class SimpleCell : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData&) override {}
};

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
