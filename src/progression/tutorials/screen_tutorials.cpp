/*
 * Runs four tutorials, on the chest, merging, slot upgrades and equipping, each as a small state
 * machine over its steps. Game events come in through the handlers, which call Move or SetStep;
 * Move ignores news that does not fit the present step, so late or repeated events do no harm to
 * the order. When a screen closes early, OnHidden steps back to where it can be opened again.
 * FindTarget then turns the step into the button to point at, and GuidedTutorial asks for it in
 * each late update.
 */
#include "progression/tutorials/screen_tutorials.h"

#include "combat/records/equip_data.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "progression/tutorials/tutorial_layer.h"
#include "save/records/player_data.h"
#include "screens/inventory/inventory_layer.h"
#include "screens/merge/merge_layer.h"
#include "screens/popups/confirmation_layer.h"
#include "ui/layer_manager.h"

COMPONENT(game::TutorialOpenChest)
COMPONENT(game::TutorialMerge)
COMPONENT(game::TutorialUpgradeSlot)
COMPONENT(game::TutorialEquipWeapon)

namespace game {
namespace {

// Null without a layer manager, so callers test the result before they use it.
template <class Screen>
Ref<Screen> Open(LayerType type) {
  const auto layers = LayerManager::Instance();
  return layers ? layers->GetLayer(type).As<Screen>() : nullptr;
}

}  // namespace

// ---- the chest ----

void TutorialOpenChest::Initialize() {
  // Forgets the button of an earlier run, and does so before the base class starts to listen for a
  // new one.
  chest_ = nullptr;
  GuidedTutorial::Initialize();
  // With the shop already there the walk to the bonfire is skipped. The base class goes first, as
  // it would otherwise set the step back to GoToBonfire.
  if (Open<LayerBase>(LayerType::Shop)) GoToChest();
}

void TutorialOpenChest::ListenToPlayer() {
  Listen(GameEvents::OnTutorialLayerReady, &TutorialOpenChest::OnReady);
  Listen(GameEvents::OnHideLayer, &TutorialOpenChest::OnHidden);
  Listen(GameEvents::OnTutorialChestSpawned, &TutorialOpenChest::OnChestSpawned);
  Listen(GameEvents::OnTutorialChestOpened, &TutorialOpenChest::OnChestOpened);
}

void TutorialOpenChest::OnReady(LayerType layerType) {
  // Ignored while the player is still on the way to the bonfire; Announce calls this itself if the
  // shop is up when it ends.
  if (layerType == LayerType::Shop && Step() == OpenChestTutorialStep::OpenShop) GoToChest();
}

// The next one has its price, from this moment on.
void TutorialOpenChest::OnChestOpened() {
  // CanClaimTutorialChestReward holds only at TapChest, so leaving that step ends the gift.
  SetStep(OpenChestTutorialStep::Completed);
  CompleteTutorial();
}

void TutorialOpenChest::GoToChest() {
  // The step is set before the events, so whoever answers them already finds the gift claimable.
  SetStep(OpenChestTutorialStep::TapChest);
  GameEvents::GoToChestTab();
  GameEvents::OnTutorialChestRefresh();
}

// A shop without chests has nothing to teach.
void TutorialOpenChest::OnHidden(LayerType layerType) {
  // Matters only while the gift waits: at OpenShop a closing shop changes nothing.
  if (layerType != LayerType::Shop || !CanClaimTutorialChestReward()) return;
  if (chest_)
    SetStep(OpenChestTutorialStep::OpenShop);
  else
    CompleteTutorial();
}

Ref<RectTransform> TutorialOpenChest::FindTarget() const {
  // Until a chest has been reported this is null at TapChest, and PointAt then clears the hole.
  return CanClaimTutorialChestReward() ? chest_ : GuidedTutorial::FindTarget();
}

// A chest that can't be touched must not hold anybody.
void TutorialOpenChest::OnLateUpdate() {
  GuidedTutorial::OnLateUpdate();
  const auto layer = GetInParents<TutorialLayer>();
  if (!layer) return;
  if (CanClaimTutorialChestReward() && IsInReach(chest_))
    layer->TryBlockInput(chest_);
  else
    layer->DisableInputBlocking();
}

// ---- merging ----

void TutorialMerge::ListenToPlayer() {
  Listen(GameEvents::OnTutorialLayerReady, &TutorialMerge::OnReady);
  Listen(GameEvents::OnShowLayer, &TutorialMerge::OnShown);
  Listen(GameEvents::OnHideLayer, &TutorialMerge::OnHidden);
  Listen(GameEvents::OnMergeEquipmentSelectionChanged, &TutorialMerge::OnSelectionChanged);
  // Not bound to a step: a merge made ahead of the guide ends the tutorial, too.
  Listen(GameEvents::OnMergeEquipment, &TutorialMerge::CompleteTutorial);
}

void TutorialMerge::OnReady(LayerType layerType) {
  using enum MergeTutorialStep;
  if (layerType == LayerType::Inventory) Move({OpenInventory}, OpenMergeLayer);
  if (layerType == LayerType::MergeEquipment) Move({OpenMergeLayer}, WaitForSelection);
}

void TutorialMerge::OnSelectionChanged(bool canMerge) {
  using enum MergeTutorialStep;
  // Works both ways: taking an item off again leads from ConfirmMerge back to WaitForSelection.
  Move({WaitForSelection, ConfirmMerge}, canMerge ? ConfirmMerge : WaitForSelection);
}

void TutorialMerge::OnShown(LayerType layerType) {
  // The question opens over the tutorial, which has to come up again to point at its button.
  if (layerType == LayerType::Confirmation && Step() == MergeTutorialStep::ConfirmMerge) FocusLayer();
}

void TutorialMerge::OnHidden(LayerType layerType) {
  using enum MergeTutorialStep;
  // Enters the same step anew after a refusal, which repeats its words and brings the tutorial
  // layer up again.
  if (layerType == LayerType::Confirmation) Move({ConfirmMerge}, ConfirmMerge);
  if (layerType == LayerType::MergeEquipment) Move({WaitForSelection, ConfirmMerge}, OpenMergeLayer);
  // Whichever of the two screens closes first, the step ends at OpenInventory: the line above no
  // longer applies once this one has moved.
  if (layerType == LayerType::Inventory) Move({OpenMergeLayer, WaitForSelection, ConfirmMerge}, OpenInventory);
}

Ref<RectTransform> TutorialMerge::FindTarget() const {
  constexpr int Needed = 3;
  // While the question is open its yes button is the target; without it the anchor of the step is
  // used below.
  if (Step() == MergeTutorialStep::ConfirmMerge)
    if (const auto question = Open<ConfirmationLayer>(LayerType::Confirmation)) return question->YesButtonRect();
  if (Step() != MergeTutorialStep::WaitForSelection) return GuidedTutorial::FindTarget();
  const auto screen = Open<MergeEquipmentLayer>(LayerType::MergeEquipment);
  // Points at the first of the leading three items not yet chosen: with 0 chosen and 1 not, at
  // item 1. When all three are chosen it points at nothing.
  for (int item = 0; screen && item < Needed; ++item)
    if (!screen->IsIndexSelected(item)) return screen->TryGetItemRectByIndex(item);
  return {};
}

// ---- the level of a slot ----

void TutorialUpgradeSlot::Initialize() {
  constexpr int Upgraded = 2;
  const auto isUpgraded = [](const auto& slot) { return slot && slot->Level >= Upgraded; };
  // Who has a slot at level 2 or above knows this already, so the tutorial ends before it listens
  // to anything.
  if (DataManager::PlayerData && std::ranges::any_of(DataManager::PlayerData->SlotEquipments, isUpgraded))
    return CompleteTutorial();
  GuidedTutorial::Initialize();
}

void TutorialUpgradeSlot::ListenToPlayer() {
  Listen(GameEvents::OnTutorialLayerReady, &TutorialUpgradeSlot::OnReady);
  Listen(GameEvents::OnHideLayer, &TutorialUpgradeSlot::OnHidden);
  Listen(GameEvents::OnUpgradeSlot, &TutorialUpgradeSlot::CompleteTutorial);
}

void TutorialUpgradeSlot::OnReady(LayerType layerType) {
  using enum UpgradeSlotTutorialStep;
  if (layerType == LayerType::Inventory) Move({OpenInventory}, TapSlot);
  if (layerType != LayerType::InventoryEquipment) return;
  Move({TapSlot}, TapUpgrade);
  // Comes after Move, because SetStep says the words of the row and these must replace them.
  if (Step() == TapUpgrade && !DataManager::HasAnyUpgradableInventorySlot()) Say("tutorial_equip");
}

void TutorialUpgradeSlot::OnHidden(LayerType layerType) {
  using enum UpgradeSlotTutorialStep;
  if (layerType == LayerType::InventoryEquipment) Move({TapUpgrade}, TapSlot);
  if (layerType == LayerType::Inventory) Move({TapSlot, TapUpgrade}, OpenInventory);
}

// Who took his weapon off is led back to it: in the bag, on its page, and to the slot that it then seeks.
Ref<RectTransform> TutorialUpgradeSlot::FindTarget() const {
  using enum UpgradeSlotTutorialStep;
  const Ref<RectTransform> usual = GuidedTutorial::FindTarget();
  // With something to upgrade the anchors of the steps are enough.
  if (DataManager::HasAnyUpgradableInventorySlot()) return usual;
  if (Step() == TapUpgrade) return TutorialAnchorRegistry::TryGetAnchor(TutorialAnchorId::EquipWeaponButton);
  const auto bag = Step() == TapSlot ? Open<InventoryLayer>(LayerType::Inventory) : nullptr;
  const auto weapon = bag ? bag->TryGetFirstVisibleUnequippedWeaponRect() : nullptr;
  // A weapon that is missing or covered gives way to the usual anchor, so the player still has a
  // hint.
  return IsInReach(weapon) ? weapon : usual;
}

// ---- a second weapon ----

void TutorialEquipWeapon::ListenToPlayer() {
  Listen(GameEvents::OnTutorialLayerReady, &TutorialEquipWeapon::OnReady);
  Listen(GameEvents::OnHideLayer, &TutorialEquipWeapon::OnHidden);
  Listen(GameEvents::OnTutorialEquipSelectionStarted, &TutorialEquipWeapon::OnSlotSought);
  Listen(GameEvents::OnWeaponEquiped, &TutorialEquipWeapon::OnWeaponEquiped);
}

void TutorialEquipWeapon::OnReady(LayerType layerType) {
  using enum EquipWeaponTutorialStep;
  if (layerType == LayerType::Inventory) Move({OpenInventory}, SelectMainWeapon);
  if (layerType != LayerType::InventoryEquipment) return;
  Move({SelectMainWeapon, SelectMainSlot}, TapEquipMain);  // a slot opens it, too, once no item seeks one any more
  // Can't fire right after the line above, since TapEquipMain is not among its steps.
  Move({SelectSubWeapon, SelectSubSlot}, TapEquipSub);
}

void TutorialEquipWeapon::OnSlotSought() {
  using enum EquipWeaponTutorialStep;
  // Has to come before the page is hidden: OnHidden sends TapEquipMain back to SelectMainWeapon
  // but leaves SelectMainSlot alone.
  Move({TapEquipMain}, SelectMainSlot);
  Move({TapEquipSub}, SelectSubSlot);
}

void TutorialEquipWeapon::OnWeaponEquiped(const WeaponEquipData& weapon) {
  using enum EquipWeaponTutorialStep;
  // The floating weapon is the goal, so it ends the tutorial at whatever step it is equipped.
  if (weapon.MountMode == WeaponMountMode::FloatingEquipped) return CompleteTutorial();
  const bool isAnotherOneOpen = Open<LayerBase>(LayerType::InventoryEquipment) != nullptr;  // by an eager finger
  // With a page open its ready event may be past, so SelectSubWeapon is skipped. If that page
  // closes, OnHidden leads there after all.
  Move({TapEquipMain, SelectMainSlot}, isAnotherOneOpen ? TapEquipSub : SelectSubWeapon);
}

void TutorialEquipWeapon::OnHidden(LayerType layerType) {
  using enum EquipWeaponTutorialStep;
  if (layerType == LayerType::InventoryEquipment) {
    Move({TapEquipMain}, SelectMainWeapon);
    Move({TapEquipSub}, SelectSubWeapon);
  }
  // Relies on the order of the enum; the walk to the bonfire lies below OpenInventory and goes on
  // undisturbed.
  if (layerType == LayerType::Inventory && Step() > OpenInventory) SetStep(OpenInventory);
}

Ref<RectTransform> TutorialEquipWeapon::FindTarget() const {
  using enum EquipWeaponTutorialStep;
  const auto bag = Open<InventoryLayer>(LayerType::Inventory);
  switch (Step()) {
    case SelectMainWeapon:
    // Both choices seek the first weapon in view that is not equipped, so the one just put in the
    // hand is passed over.
    case SelectSubWeapon: return bag ? bag->TryGetFirstVisibleUnequippedWeaponRect() : nullptr;
    case SelectMainSlot: return bag ? bag->TryGetSlotRect(mainSlotId) : nullptr;
    case SelectSubSlot: return bag ? bag->TryGetSlotRect(subSlotId) : nullptr;
    default: return GuidedTutorial::FindTarget();
  }
}

}  // namespace game
