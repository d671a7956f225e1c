/*
 * Shows the outcome of a merge: the items that went in, the new one, and what it gained in stats
 * and bonuses. Opening goes through the LayerManager functions at the end, which turn away an item
 * without a positive id. InitLayer then fills everything while the panel is off and switches it on
 * last, so that its clip starts with the right content.
 */
#include "screens/merge/merge_result_layer.h"

#include "config/assets/economy_assets.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "ui/layer_manager.h"

COMPONENT(game::MergeEquipmentResultLayer)

namespace game {

void MergeEquipmentResultLayer::InitLayer(const MergeEquipmentResultLayerData& data) {
  const OwnedEquipmentData& made = data.MergedEquipment;
  const auto known = EquipmentDisplayData::Of(made);
  panel->SetActive(false);
  // Without display data there is no rarity to light and nothing to compare, so the layer closes
  // with the panel still off.
  if (!known) return Close();
  for (size_t i = 0; i < selectedEquipmentItems.size(); ++i) {
    // Places without a source item are switched off, and sources beyond the number of places are
    // not shown.
    const bool isThere = i < data.SelectedEquipments.size();
    selectedEquipmentItems[i]->Owner().SetActive(isThere);
    if (isThere) selectedEquipmentItems[i]->Show(data.SelectedEquipments[i]);
  }
  card->Show(made, {});
  // A rarity without a light of its own keeps the sprite that was there.
  if (const auto rarity = static_cast<size_t>(known->Rarity); rarity < lights.size()) light->SetSprite(lights[rarity]);
  statChanges->Show(MergeEquipmentStatChangeBuilder::Build(
      data.SourceEquipmentType, data.SourceEquipmentId, made.EquipmentType, made.EquipmentId, data.DisplaySlotLevel));
  unlockedBonuses->Show(EquipmentRarityStatBonusPreviewBuilder::BuildNew(made));
  panel->SetActive(true);
  Start(PlaySounds());
}

void MergeEquipmentResultLayer::HideLayer() {
  LayerBase::HideLayer();
  panel->SetActive(false);
}

Task<> MergeEquipmentResultLayer::PlaySounds() const {
  SoundManager::Play(AudioClipName::Fushion);
  co_await Seconds(revealDelay);
  SoundManager::Play(AudioClipName::LevelUp);
}

void LayerManager::ShowMergeEquipmentResultLayer(const OwnedEquipmentData& ownedEquipment) {
  // With only the item known, it serves as its own source: the stat comparison has the same item
  // on both sides, and no source pictures appear.
  ShowMergeEquipmentResultLayer({.MergedEquipment = ownedEquipment,
                                 .SourceEquipmentType = ownedEquipment.EquipmentType,
                                 .SourceEquipmentId = ownedEquipment.EquipmentId,
                                 .DisplaySlotLevel = 1,
                                 .SelectedEquipments = {}});
}
void LayerManager::ShowMergeEquipmentResultLayer(const MergeEquipmentResultLayerData& data) {
  if (data.MergedEquipment.EquipmentId > 0) Open<MergeEquipmentResultLayer>(LayerType::MergeResult, data);
}

}  // namespace game
