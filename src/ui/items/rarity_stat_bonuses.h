// What an item gains on its way from the lowest rarity to the highest, and how much of that it has already.
#pragma once
#include <string_view>
#include <vector>

#include "config/records/equipment_kinds.h"
#include "config/records/stat_bonus.h"
#include "core/prelude.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

namespace game {

struct OwnedEquipmentData;

struct EquipmentRarityStatBonusPreviewData {
  EquipmentStatBonus StatBonus;
  Rarity UnlockRarity{};  // the first that has it
  bool IsUnlocked = false;
  bool operator==(const EquipmentRarityStatBonusPreviewData&) const = default;
};

class EquipmentRarityStatBonusPreviewBuilder {
 public:
  // The lowest rarity first. Nothing for an item that nobody knows.
  static std::vector<EquipmentRarityStatBonusPreviewData> Build(const OwnedEquipmentData& item);
  // Only what it has and the rarity below it had not.
  static std::vector<EquipmentRarityStatBonusPreviewData> BuildNew(const OwnedEquipmentData& item);
};

// One line of them.
class EquipmentRarityStatBonusRowView : public Component {
 public:
  void SetData(Rarity rarity, std::string_view description, bool isUnlocked);
  void SetData(std::string_view description, bool isUnlocked);  // without the sign of a rarity
  void Clear();

 private:
  struct RaritySpriteEntry {
    game::Rarity Rarity{};
    Ref<engine::Sprite> Sprite;
    DESCRIBE(RaritySpriteEntry, Rarity, Sprite)
  };
  void Show(const Ref<Sprite>& sign, std::string_view description, bool isUnlocked);
  Ref<Image> rarityIconImage;
  Ref<Text> descriptionText;
  std::vector<RaritySpriteEntry> unlockedRaritySprites, lockedRaritySprites;
  Color unlockedTextColor, lockedTextColor{0.54f, 0.54f, 0.54f, 1};
  DESCRIBE(EquipmentRarityStatBonusRowView, rarityIconImage, descriptionText, unlockedRaritySprites,
           lockedRaritySprites, unlockedTextColor, lockedTextColor)
};

// As many lines as there are. The template places one or more; a longer list gets copies of the first.
class EquipmentRarityStatBonusRows : public Component {
 public:
  void Show(const std::vector<EquipmentRarityStatBonusPreviewData>& bonuses);  // none: hidden

 private:
  std::vector<Ref<EquipmentRarityStatBonusRowView>> rows;
  bool ofOneRarity = false;  // which needn't be told with each
  DESCRIBE(EquipmentRarityStatBonusRows, rows, ofOneRarity)
};

}  // namespace game
