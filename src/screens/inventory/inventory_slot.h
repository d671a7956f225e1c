// A place for something to wear: locked, empty or filled. A slot's level makes whatever it holds stronger.
#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "engine/screen/button.h"
#include "engine/screen/canvas.h"
#include "engine/screen/text.h"
#include "save/records/equipment.h"
#include "ui/items/equipment_picture.h"
#include "ui/items/slot_signs.h"
#include "ui/widgets/loop_rotate_z_animator.h"

namespace game {

struct PlayerData;

enum class InventorySlotType { Weapon = 0, Armor = 1 };
DESCRIBE_ENUM(InventorySlotType, Weapon, Armor)

class InventorySlot : public Component {
 public:
  void BindSlotConfig(int slotId, int levelOpen);  // opens with that map stage
  void ClearSlotConfig() { BindSlotConfig(-1, 1); }
  void SetupData(const SlotEquipment* record);                      // none: nothing was ever in it
  void SetSelectionState(bool isSelectionMode, bool isSelectable);  // it wobbles, or is pale
  Event<InventorySlot&> Clicked;                                    // never while it is locked

  int SlotID() const { return slotId_; }
  InventorySlotType SlotType() const { return slotType; }
  Ref<RectTransform> GetRect() const { return Get<RectTransform>(); }
  bool HasSlotConfig() const { return slotId_ >= 0; }
  bool IsUnlocked() const;

  void OnCreated() override;

 protected:
  std::optional<int> stageOfOwner_;  // the map stage of another player, if it is his

 private:
  enum class VisualState { Unbound, Locked, Default, Equipped };
  bool ShowItem(const SlotEquipment* record);
  void ShowState(VisualState state);
  bool CanUpgrade(const SlotEquipment& record) const;
  void OnClicked();

  InventorySlotType slotType = InventorySlotType::Weapon;
  Ref<Button> button;
  Ref<EquipmentPicture> picture;
  Ref<Text> slotLevel, lockDetail;
  Ref<SceneObject> lockObj, defaultObj, equippedObj, canUpgradeObj;
  Ref<Image> freeSign;  // what an empty one is for
  SlotSigns signs;
  Ref<LoopRotateZAnimator> selectionRotateAnimator;
  Ref<CanvasGroup> all;
  DESCRIBE(InventorySlot, slotType, button, picture, slotLevel, lockDetail, lockObj, defaultObj, equippedObj,
           canUpgradeObj, freeSign, signs, selectionRotateAnimator, all)
  int slotId_ = -1, levelOpen_ = 1;
};

// A slot of any player, to look at.
class ProfileSlotView : public InventorySlot {
 public:
  void SetProfileData(int slotId, int levelOpen, const SlotEquipment* record, const PlayerData& owner);
  const std::optional<OwnedEquipmentData>& Shown() const { return shown_; }
  DESCRIBE_MORE(ProfileSlotView, InventorySlot)

 private:
  std::optional<OwnedEquipmentData> shown_;
};

// Gives each view the next slot of its kind, and what recordOf(slotId) finds for it.
void ShowProfileSlots(const std::vector<Ref<ProfileSlotView>>& views, const PlayerData& owner,
                      const std::function<const SlotEquipment*(int)>& recordOf);

}  // namespace game
