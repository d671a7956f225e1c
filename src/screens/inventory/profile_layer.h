// A player to look at: who it is, what he wears, and his pets. He may be the player at this device, one of a
// leaderboard, or an opponent of the arena.
#pragma once
#include <vector>

#include "collection/pets/screens/pet_stage.h"
#include "engine/screen/text.h"
#include "save/records/player_data.h"
#include "screens/inventory/handle_character_preview.h"
#include "screens/inventory/inventory_slot.h"
#include "ui/layer_base.h"

namespace game {

struct ArenaOpponentData;

class ProfileLayer : public LayerBase {
 public:
  void InitLayer(const PlayerData& player);
  void InitLayer(const ArenaOpponentData& opponent);
  void HideLayer() override;

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  void Show(Saved<PlayerData> player);
  void ShowWho();
  void ShowRanks();
  Task<> LoadRanks();
  void ShowEquipment();
  void OnCopyIdClicked();
  void OnRenameClicked();
  void OnShowStatClicked();
  void OnSlotClicked(InventorySlot& slot);

  Ref<Image> avatarImage, charToggleImage;  // the second one on the tab of what he wears
  Ref<Text> nickNameText, userIDText, combatPowerText;
  Ref<Text> towerRankText, bossRaidRankText;  // his places on the boards
  Ref<Button> copyIdButton, renameButton, showStatButton;
  Ref<SceneObject> source;  // the template of the hero to look at
  std::vector<Ref<ProfileSlotView>> slots;
  Ref<PetStage> pets;
  Ref<PetTotals> petTotals;
  DESCRIBE_MORE(ProfileLayer, LayerBase, avatarImage, charToggleImage, nickNameText, userIDText, combatPowerText,
                towerRankText, bossRaidRankText, copyIdButton, renameButton, showStatButton, source, slots, pets,
                petTotals)
  Saved<PlayerData> shown_;
  Ref<HandleCharacterPreview> hero_;
};

}  // namespace game
