// The kinds of equipment that the player wants to see. The choices open and close; a touch beside them closes them, too.
// Which of them are chosen is kept by its screen.
#pragma once
#include <vector>

#include "config/records/equipment_kinds.h"
#include "kinds/damage_type.h"
#include "ui/widgets/filter_button_view.h"

namespace engine {
struct TouchEvent;
}

namespace game {

struct MergeTypeFilter;

class MergeFilterPanelView : public Component {
 public:
  Event<> AllToggled;
  Event<DamageType> DamageTypeToggled;
  Event<ArmorType> ArmorTypeToggled;

  void RefreshSelection(const MergeTypeFilter& filter);
  void SetPanelVisible(bool isVisible);

  void OnCreated() override;

 private:
  struct DamageFilterBinding {
    DamageType damageType = DamageType::None;
    Ref<FilterButtonView> button;
    DESCRIBE(DamageFilterBinding, damageType, button)
  };
  struct ArmorFilterBinding {
    ArmorType armorType{};
    Ref<FilterButtonView> button;
    DESCRIBE(ArmorFilterBinding, armorType, button)
  };
  void OnAllClicked() { AllToggled(); }
  void OnToggleClicked() { SetPanelVisible(!filterOptionsRoot->IsActive()); }
  void OnTouched(const TouchEvent& touch);

  Ref<Button> togglePanelButton;
  Ref<SceneObject> filterOptionsRoot;
  Ref<FilterButtonView> allFilterButton;
  std::vector<DamageFilterBinding> damageFilters;
  std::vector<ArmorFilterBinding> armorFilters;
  Ref<Sprite> activeFilterButtonSprite, inactiveFilterButtonSprite;
  DESCRIBE(MergeFilterPanelView, togglePanelButton, filterOptionsRoot, allFilterButton, damageFilters, armorFilters,
           activeFilterButtonSprite, inactiveFilterButtonSprite)
};

}  // namespace game
