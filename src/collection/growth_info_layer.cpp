/*
 * Fills what the screens of a pet and of a relic share, and carries out an upgrade. ShowGrowth and
 * Upgrade both read growth_, so the derived screen has to set it before it calls them. The paying
 * itself is left to the function that Upgrade is given.
 */
#include "collection/growth_info_layer.h"

#include "config/assets/economy_assets.h"
#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "core/sound_manager.h"
#include "engine/base/format.h"
#include "ui/items/stat_change_data.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

namespace game {

void GrowthInfoLayer::ShowRarity(Rarity rarity) {
  _rarityText->SetText(TextUtility::GetI2(NameOf(rarity)));
  _rarityTopImage->SetSprite(Config().GetRarityTitleSprite(rarity));
  // The rarity's number is the index. One beyond the list leaves the former sprite in place.
  if (const auto place = static_cast<size_t>(rarity); place < _rarityTopSprites.size())
    _rarityIconImage->SetSprite(_rarityTopSprites[place]);
}

void GrowthInfoLayer::ShowBonuses(const std::vector<Ref<BonusUI>>& cells,
                                  const std::vector<EquipmentStatBonus>& bonuses) {
  // The cells set the limit: with 3 cells and 2 bonuses the third is hidden, and with 5 bonuses
  // the last two aren't shown.
  for (size_t i = 0; i < cells.size(); ++i) {
    if (i < bonuses.size())
      cells[i]->Show(bonuses[i].StatType, BonusText(bonuses[i]));
    else
      cells[i]->Hide();
  }
}

void GrowthInfoLayer::ShowGrowth(const Ref<Text>& price) {
  for (const Ref<SceneObject>& part : _ownObjects) part->SetActive(growth_.IsOwned);
  for (const Ref<SceneObject>& part : notOwnObjects) part->SetActive(!growth_.IsOwned);
  _levelText->SetText(Format("Lv.{0}", growth_.Level));
  _levelProgressText->SetText(growth_.ProgressText());
  _levelProgressText->SetColor(growth_.IsAtTop || growth_.HasFragments() ? _sufficientColor : _insufficientColor);
  _levelProgressImage->SetFillAmount(growth_.Progress());
  _btnUpgrade->Refresh();
  // Set after Refresh, so that this text is the one that stays at the top level.
  if (growth_.IsAtTop) price->SetText(TextUtility::InCapitals("ui_max"));
}

void GrowthInfoLayer::Upgrade(int stones, const char* tooFew, const std::function<void()>& pay) {
  const auto layers = LayerManager::Instance();
  // Fragments come first: who lacks both is told only of these.
  if (!growth_.HasFragments()) return layers->ShowFeedbackLayer(TextUtility::GetI2("ui_not_enough_upgrade_fragments"));
  if (stones < growth_.StoneCost) return layers->ShowFeedbackLayer(TextUtility::GetI2(tooFew));
  // Has to be taken before paying, or there would be no old values to compare with.
  const auto before = layers->CapturePlayerStatSnapshot();
  pay();
  SoundManager::Play(AudioClipName::LevelUp);
  upgradeStars->Restart();
  layers->ShowPlayerStatChangeLayer(before);
}

}  // namespace game
