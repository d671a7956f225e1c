// Buttons that others point at, wherever their screen lies: a tutorial, or something that flies to where it now belongs.
//
//   "TutorialAnchor": {"anchorId": "HudInventoryButton"}
//   if (const Ref<RectTransform> bag = TutorialAnchorRegistry::TryGetAnchor(TutorialAnchorId::HudInventoryButton)) ...
#pragma once
#include "core/prelude.h"
#include "engine/screen/rect_transform.h"

namespace game {

enum class TutorialAnchorId {
  None = 0,
  HudInventoryButton = 1,
  MoveArea = 2,
  AttackButton = 3,
  BonefireButton = 4,
  OpenChestButton = 5,
  InventoryMergeButton = 6,
  MergeSelectionArea = 7,
  MergeButton = 8,
  UpgradeSlotButton = 9,
  EquipWeaponButton = 10,
  TeleportButton = 11,
  InventoryUpgradeButton = 12,
  InventoryUpgradeMaxButton = 13,
  HudShopButton = 14,
  EventMode = 15
};
DESCRIBE_ENUM(TutorialAnchorId, None, HudInventoryButton, MoveArea, AttackButton, BonefireButton, OpenChestButton,
              InventoryMergeButton, MergeSelectionArea, MergeButton, UpgradeSlotButton, EquipWeaponButton,
              TeleportButton, InventoryUpgradeButton, InventoryUpgradeMaxButton, HudShopButton, EventMode)

struct TutorialAnchorRegistry {
  static void Register(TutorialAnchorId anchorId, Ref<RectTransform> rect);    // instead of an earlier one
  static void Unregister(TutorialAnchorId anchorId, Ref<RectTransform> rect);  // unless a later one took its place
  static Ref<RectTransform> TryGetAnchor(TutorialAnchorId anchorId);
};

class TutorialAnchor : public Component {
 public:
  void OnChecked() override;
  void OnEnabled() override { TutorialAnchorRegistry::Register(anchorId, targetRect); }
  void OnDisabled() override { TutorialAnchorRegistry::Unregister(anchorId, targetRect); }

 private:
  TutorialAnchorId anchorId = TutorialAnchorId::None;
  Ref<RectTransform> targetRect;  // its own by default
  DESCRIBE(TutorialAnchor, anchorId, targetRect)
};

}  // namespace game
