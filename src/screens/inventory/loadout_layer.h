// The saved loadouts as cards: what each holds, its name, and a button that puts it on.
#pragma once
#include <string>
#include <vector>

#include "engine/screen/input_field.h"
#include "screens/inventory/inventory_slot.h"
#include "ui/layer_base.h"
#include "ui/widgets/text_effects.h"

namespace game {

struct LoadoutData;

class LoadoutItem : public Component {
 public:
  void Configure(int index, const LoadoutData& loadout, bool isActive);
  Event<int> OnChangeRequested;  // put this one on

  void OnCreated() override;

 private:
  void OnChangeClicked() { OnChangeRequested(index_); }
  void OnRenameClicked();
  void OnRenameEnded(std::string text);
  void ShowSlots(const LoadoutData& loadout);

  Ref<Button> changeButton, renameButton;
  Ref<LocalizedLabel> changeLabel;  // an empty one takes everything off
  Ref<SceneObject> equippedObject;
  Ref<Image> backgroundImage;
  Ref<Sprite> inactiveBackground, activeBackground;
  Ref<InputField> renameInput;  // also shows the name
  Ref<Text> nameText;           // in it; pale unless it is worn
  std::vector<Ref<ProfileSlotView>> profileSlotViews;
  DESCRIBE(LoadoutItem, changeButton, renameButton, changeLabel, equippedObject, backgroundImage, inactiveBackground,
           activeBackground, renameInput, nameText, profileSlotViews)
  int index_ = -1;
  std::string name_;
};

class LoadoutLayer : public LayerBase {
 public:
  void InitLayer();
  void OnCreated() override;

 private:
  void ShowLoadouts();
  void OnLoadoutChangeRequested(int index);
  std::vector<Ref<LoadoutItem>> loadouts;
  DESCRIBE_MORE(LoadoutLayer, LayerBase, loadouts)
};

}  // namespace game
