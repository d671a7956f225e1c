/*
 * Shows one pack for a limited time on the player's own hero, and closes itself when the pack
 * cannot be shown or its time is up. ShowStarterPackLayer is the way in: it starts the offer's
 * clock before it opens the layer, since ShowTimeLeft reads that clock and closes the layer when
 * the offer is not running.
 */
#include "economy/offers/starter_pack_layer.h"

#include <algorithm>

#include "config/assets/economy_assets.h"
#include "economy/offers/timed_offer_service.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "screens/inventory/handle_character_preview.h"
#include "ui/items/reward_texts.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::StarterPackLayer)

namespace game {

void StarterPackLayer::InitLayer(const std::string& source) {
  if (!pack->Show()) return Close();
  ShowHero();
  ReportShow("starter_pack", source);
}

void StarterPackLayer::RegisterEvents() {
  PackPage::RegisterEvents();
  EverySecond(&StarterPackLayer::ShowTimeLeft);
}
void StarterPackLayer::UnRegisterEvents() {
  PackPage::UnRegisterEvents();
  // The hero is only switched off here, so that ShowHero can use him again. There is none if
  // InitLayer closed before it came to him.
  if (hero_) hero_->Owner().SetActive(false);
}

// As he will look, with the weapon from the pack in his hands.
void StarterPackLayer::ShowHero() {
  if (!hero_) hero_ = Instantiate(heroStage)->Get<HandleCharacterPreview>();
  hero_->Owner().SetActive(true);
  // A record made for the preview alone: the weapon goes into this one, and the player's own
  // equipment stays as it is.
  PlayerData look{.SelectedCharacterId = DataManager::PlayerData->SelectedCharacterId};
  const RewardItems& rewards = pack->Pack()->Rewards;
  const auto weapon = std::ranges::find(rewards, RewardType::Weapon, &RewardItem::RewardType);
  const bool hasWeapon = weapon != rewards.end();
  if (hasWeapon)
    look.SlotEquipments = {SlotEquipment{.EquipmentInsId = "offered", .EquipmentId = weapon->ItemId, .SlotID = 1}};
  hero_->LoadPlayerEquipment(look);
  weaponName->Owner().Parent()->SetActive(hasWeapon);
  if (hasWeapon) weaponName->SetText(RewardName(*weapon));
}

void StarterPackLayer::ShowTimeLeft() {
  int64_t seconds;
  if (!TimedOfferService::GetRemainingSeconds(PackId, seconds)) return Close();
  timeText->SetText(TextUtility::FormatRemainingTime(seconds));
}

void LayerManager::ShowStarterPackLayer(const std::string& source) {
  constexpr int Pack = StarterPackLayer::PackId;
  // The order matters: the second call starts the clock and saves it, so it may run only once the
  // first has agreed.
  if (TimedOfferService::CanExpose(Pack) && TimedOfferService::TryStartOnExposure(Pack))
    Open<StarterPackLayer>(LayerType::StarterPack, source);
}

}  // namespace game
