// Tutorials about what the bag and the shop are for.
#pragma once
#include "progression/tutorials/guided_tutorial.h"

namespace game {

struct WeaponEquipData;

// The order carries meaning in GuidedTutorial: the value after GoToBonfire is the first step among
// screens, and those below Completed count as such. A new step belongs between them and in the
// description below, too.
enum class OpenChestTutorialStep { None = 0, GoToBonfire = 1, OpenShop = 2, TapChest = 3, Completed = 4 };
DESCRIBE_ENUM(OpenChestTutorialStep, None, GoToBonfire, OpenShop, TapChest, Completed)

// The first chest is a gift. While it waits, fingers are kept off everything else.
class TutorialOpenChest final : public GuidedTutorial<OpenChestTutorialStep> {
 public:
  void Initialize() override;
  void OnLateUpdate() override;
  // True at a single step, so SetStep alone opens and closes the claim.
  bool CanClaimTutorialChestReward() const override { return Step() == OpenChestTutorialStep::TapChest; }

 private:
  void ListenToPlayer() override;
  void OnReady(LayerType layerType) override;
  // Announced at the bonfire; if this screen is already up after that, OnReady is called for it at
  // once.
  LayerType Unlocks() const override { return LayerType::Shop; }
  Ref<RectTransform> FindTarget() const override;

  void OnHidden(LayerType layerType);
  // Keeps the latest button reported. OnHidden takes a null here as a shop without chests.
  void OnChestSpawned(Ref<RectTransform> buyButton) { chest_ = buyButton; }
  void OnChestOpened();
  void GoToChest();

  DESCRIBE_MORE(TutorialOpenChest, GuidedTutorial<OpenChestTutorialStep>)
  Ref<RectTransform> chest_;
};

// WaitForSelection and ConfirmMerge alternate as the selection changes; the others follow one
// another unless a screen closes.
enum class MergeTutorialStep {
  None = 0,
  GoToBonfire = 1,
  OpenInventory = 2,
  OpenMergeLayer = 3,
  WaitForSelection = 4,
  ConfirmMerge = 5,
  Completed = 6
};
DESCRIBE_ENUM(MergeTutorialStep, None, GoToBonfire, OpenInventory, OpenMergeLayer, WaitForSelection, ConfirmMerge,
              Completed)

// Three of a kind become a better one.
class TutorialMerge final : public GuidedTutorial<MergeTutorialStep> {
 private:
  void ListenToPlayer() override;
  void OnReady(LayerType layerType) override;
  // The merge screen is reached through the bag, so the bag is what gets announced.
  LayerType Unlocks() const override { return LayerType::Inventory; }
  Ref<RectTransform> FindTarget() const override;

  void OnShown(LayerType layerType);
  void OnHidden(LayerType layerType);
  void OnSelectionChanged(bool canMerge);

  DESCRIBE_MORE(TutorialMerge, GuidedTutorial<MergeTutorialStep>)
};

// TapSlot needs the bag open and TapUpgrade the page of an item, which is why closing either leads
// back by one step or two.
enum class UpgradeSlotTutorialStep {
  None = 0,
  GoToBonfire = 1,
  OpenInventory = 2,
  TapSlot = 3,
  TapUpgrade = 4,
  Completed = 5
};
DESCRIBE_ENUM(UpgradeSlotTutorialStep, None, GoToBonfire, OpenInventory, TapSlot, TapUpgrade, Completed)

// A slot makes whatever it holds stronger.
class TutorialUpgradeSlot final : public GuidedTutorial<UpgradeSlotTutorialStep> {
 public:
  // May complete at once, without a single step.
  void Initialize() override;

 private:
  void ListenToPlayer() override;
  void OnReady(LayerType layerType) override;
  LayerType Unlocks() const override { return LayerType::Inventory; }
  Ref<RectTransform> FindTarget() const override;

  void OnHidden(LayerType layerType);

  DESCRIBE_MORE(TutorialUpgradeSlot, GuidedTutorial<UpgradeSlotTutorialStep>)
};

// Steps 3 to 5 put the first weapon in the hand and 6 to 8 repeat them for the second.
// SelectMainSlot and SelectSubSlot are passed only when the game asks for a slot.
enum class EquipWeaponTutorialStep {
  None = 0,
  GoToBonfire = 1,
  OpenInventory = 2,
  SelectMainWeapon = 3,
  TapEquipMain = 4,
  SelectMainSlot = 5,
  SelectSubWeapon = 6,
  TapEquipSub = 7,
  SelectSubSlot = 8,
  Completed = 9
};
DESCRIBE_ENUM(EquipWeaponTutorialStep, None, GoToBonfire, OpenInventory, SelectMainWeapon, TapEquipMain, SelectMainSlot,
              SelectSubWeapon, TapEquipSub, SelectSubSlot, Completed)

// One weapon in the hand, and another one that floats beside the hero.
class TutorialEquipWeapon final : public GuidedTutorial<EquipWeaponTutorialStep> {
 private:
  void ListenToPlayer() override;
  void OnReady(LayerType layerType) override;
  LayerType Unlocks() const override { return LayerType::Inventory; }
  Ref<RectTransform> FindTarget() const override;

  void OnHidden(LayerType layerType);
  // Tells that the chosen weapon now waits for a slot to be tapped.
  void OnSlotSought();
  void OnWeaponEquiped(const WeaponEquipData& weapon);

  // Handed to the bag to find the slot to point at; described below, so data can set them.
  int mainSlotId = 1, subSlotId = 2;
  DESCRIBE_MORE(TutorialEquipWeapon, GuidedTutorial<EquipWeaponTutorialStep>, mainSlotId, subSlotId)
};

}  // namespace game
