// What the collection of pets and the page of one are made of.
#pragma once
#include <vector>

#include "collection/growth_cell.h"
#include "ui/lists/advanced_recycler_scroll.h"

namespace game {

// A pet in the collection, with how far it is to its next level.
class PetInfo : public GrowthCell {
 public:
  void OnEnabled() override;

 private:
  void UpdateUI() override;
  void OnClickOpenInfo() override;
  void OnPetUpgraded(int petId, int) {
    if (petId == Id()) UpdateUI();
  }

  Ref<Image> _petIcon, _progressBar;
  Ref<SceneObject> _equipIcon, _progressBarContainer;
  Ref<Text> _progressText;
  DESCRIBE_MORE(PetInfo, GrowthCell, _petIcon, _equipIcon, _progressText, _progressBar, _progressBarContainer)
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

}  // namespace game
