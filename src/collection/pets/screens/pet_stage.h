// The pets that go with a player, alive on a meadow, and what they give together.
#pragma once
#include <vector>

#include "collection/pets/pet_equip_preview.h"
#include "engine/screen/button.h"
#include "ui/items/bonus_ui.h"
#include "ui/widgets/loop_rotate_z_animator.h"

namespace game {

struct PetSaveData;

// Who stands in a player's slot. 0: nobody, or a pet that the game no longer has.
int PetIn(int slotId, const PlayerData& player);

// A place for a pet. The pet itself is seen in the picture above it.
class PetSlot : public Component {
 public:
  void SetFree(bool isFree) const { free->SetActive(isFree); }
  void Call(bool isCalling) const;  // "choose me"
  Ref<Button> GetButton() const { return button; }

 private:
  Ref<Button> button;
  Ref<SceneObject> free;
  Ref<LoopRotateZAnimator> call;
  DESCRIBE(PetSlot, button, free, call)
};

class PetStage : public Component {
 public:
  void Show(const PlayerData& player);
  void Hide() const;  // nobody looks any more
  const std::vector<Ref<PetSlot>>& Slots() const { return slots; }

 private:
  std::vector<Ref<PetSlot>> slots;
  Ref<SceneObject> preview;  // the template of the pets' place
  DESCRIBE(PetStage, slots, preview)
  Ref<PetEquipPreview> preview_;
};

class PetTotals : public Component {
 public:
  void Show(const PlayerData& player) const;

 private:
  std::vector<Ref<BonusUI>> _bonusUIs;
  Ref<SceneObject> none;  // instead of them, while no pet is there
  DESCRIBE(PetTotals, _bonusUIs, none)
};

}  // namespace game
