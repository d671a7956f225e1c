/*
 * Fills the pet screen's stage and its list of bonuses from the player's save. PetIn decides who
 * stands in a slot, and PetStage uses it to mark the free places before it hands the same player
 * data to the preview. PetTotals goes its own way through the slots: it raises each pet's bonuses
 * to its level, merges those of one kind and writes one line for each.
 */
#include "collection/pets/screens/pet_stage.h"

#include <algorithm>

#include "collection/growth.h"
#include "config/config_holder.h"
#include "config/records/pets.h"
#include "config/records/stat_bonus.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "save/records/player_data.h"

COMPONENT(game::PetSlot)
COMPONENT(game::PetStage)
COMPONENT(game::PetTotals)

namespace game {

namespace {

// A pet that stands in a slot but is not among those owned counts as level 1.
int LevelOf(int petId, const PetSaveData& pets) {
  for (const auto& pet : pets.OwnPets)
    if (pet && pet->PetID == petId) return pet->Level;
  return 1;
}

// One entry for each kind of bonus, from the first slot on.
std::vector<EquipmentStatBonus> TotalsOf(const PetSaveData& pets) {
  std::vector<EquipmentStatBonus> totals;
  // A copy, so that sorting by SlotID leaves the save's own order alone. Absent slots sort as 0
  // and are skipped below.
  auto slots = pets.PetSlots;  // as they were filled
  std::ranges::sort(slots, {}, [](const auto& slot) { return slot ? slot->SlotID : 0; });
  for (const auto& slot : slots) {
    const PetConfig* const pet = slot ? Config().GetPetConfig(slot->PetID) : nullptr;
    if (!pet) continue;
    for (const EquipmentStatBonus& atFirst : pet->StatBonuses) {
      const EquipmentStatBonus bonus = BonusAt(LevelOf(pet->Id, pets), atFirst, *pet);
      // Bonuses merge only when both stat and modifier agree: 5 and 3 of one kind become a single
      // entry of 8, at the place of the first.
      const auto same = std::ranges::find_if(totals, [&](const EquipmentStatBonus& total) {
        return total.StatType == bonus.StatType && total.ModifierType == bonus.ModifierType;
      });
      if (same == totals.end())
        totals.push_back(bonus);
      else
        same->Value += bonus.Value;
    }
  }
  return totals;
}

}  // namespace

int PetIn(int slotId, const PlayerData& player) {
  if (player.PetSaveData)
    for (const auto& slot : player.PetSaveData->PetSlots)
      if (slot && slot->SlotID == slotId && Config().GetPetConfig(slot->PetID)) return slot->PetID;
  return 0;
}

void PetSlot::Call(bool isCalling) const {
  call->Owner().SetActive(isCalling);
  if (isCalling) call->Play();
}

void PetStage::Show(const PlayerData& player) {
  // Slots are numbered from 1 in the save, so slots[0] shows SlotID 1.
  for (size_t i = 0; i < slots.size(); ++i) slots[i]->SetFree(PetIn(static_cast<int>(i) + 1, player) == 0);
  // Made at the first Show and kept after that, as Hide only switches it off.
  if (!preview_) preview_ = Instantiate(preview)->Get<PetEquipPreview>();
  preview_->Owner().SetActive(true);
  preview_->ShowPreviewFromPlayerData(player);
}
void PetStage::Hide() const {
  if (preview_) preview_->Owner().SetActive(false);
}

void PetTotals::Show(const PlayerData& player) const {
  const std::vector<EquipmentStatBonus> totals =
      player.PetSaveData ? TotalsOf(*player.PetSaveData) : std::vector<EquipmentStatBonus>();
  none->SetActive(totals.empty());
  for (size_t i = 0; i < _bonusUIs.size(); ++i) {
    if (i < totals.size())
      _bonusUIs[i]->Show(totals[i].StatType, BonusText(totals[i]));
    else
      _bonusUIs[i]->Hide();
  }
}

}  // namespace game
