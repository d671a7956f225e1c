/*
 * Lists the bonuses that an item gains along its chain of merges, and shows them in rows. Walk
 * goes back from the owned item to the lowest one, then forward, comparing the bonuses of each
 * step with those of the step before. Steps up to and including the owned one count as unlocked.
 * The chains outlast a call, so Learn has to run before they are searched. The rows component
 * draws the result and adds rows when it has too few.
 */
#include "ui/items/rarity_stat_bonuses.h"

#include <algorithm>
#include <unordered_map>

#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "save/records/equipment.h"
#include "ui/items/equipment_picture.h"
#include "ui/items/equipment_stat_bonus_formatter.h"

COMPONENT(game::EquipmentRarityStatBonusRowView)
COMPONENT(game::EquipmentRarityStatBonusRows)

namespace game {

namespace {

using Bonuses = std::vector<EquipmentStatBonus>;
using Preview = std::vector<EquipmentRarityStatBonusPreviewData>;

// One name for both item types, so that the templates below can follow either. A value below 1
// ends the chain.
int NextOf(const WeaponConfig& weapon) { return weapon.NextRarityWeaponID; }
int NextOf(const ArmorConfig& armor) { return armor.NextRarityArmorID; }

Bonuses BonusesOf(const ArmorConfig& armor) { return armor.StatBonuses; }
Bonuses BonusesOf(const WeaponConfig& weapon) {
  Bonuses bonuses = weapon.StatBonuses;
  // Life steal sits in the weapon's stats and not among its bonuses. Added here as a PercentAdd,
  // it is compared and shown like the others; at 0 there is no line for it.
  if (weapon.WeaponStat.LifeSteal > 0)
    bonuses.push_back({StatType::LifeSteal, StatModifierType::PercentAdd, weapon.WeaponStat.LifeSteal});
  return bonuses;
}

// Items of one kind in the order in which merging makes them.
template <class Item>
class Chains {
 public:
  // The same list stays the same for the whole run.
  void Learn(const std::vector<Item>& items) {
    // Address and size stand for the list's identity. byId_ points into the list, so its items
    // must stay where they are while the maps are in use.
    if (source_ == &items && count_ == items.size()) return;
    source_ = &items, count_ = items.size();
    byId_.clear(), previous_.clear();
    for (const Item& item : items) {
      byId_[item.Id] = &item;
      // The link is stored backwards, from the next item to this one. If two items lead to the
      // same next one, emplace keeps the earlier in the list.
      if (NextOf(item) > 0) previous_.emplace(NextOf(item), item.Id);
    }
  }
  const Item* Find(int id) const {
    const auto found = byId_.find(id);
    return id > 0 && found != byId_.end() ? found->second : nullptr;
  }
  // With 1 leading to 2 and 2 to 3, id 3 goes to 2 and then to 1. An id that nothing leads to is
  // returned as it is, even an unknown one.
  int LowestBefore(int id) const {
    for (size_t steps = 0; steps < count_; ++steps) {  // a chain that is a circle has no end
      const auto found = previous_.find(id);
      if (found == previous_.end() || found->second < 1) break;
      id = found->second;
    }
    return id;
  }
  // An upper bound: no chain without a circle has more steps than the list has items. Walk stops
  // there, too.
  size_t Longest() const { return count_; }

 private:
  const std::vector<Item>* source_ = nullptr;
  size_t count_ = 0;
  std::unordered_map<int, const Item*> byId_;
  std::unordered_map<int, int> previous_;
};
PerRun<Chains<WeaponConfig>> weapons;
PerRun<Chains<ArmorConfig>> armors;

template <class Item>
Preview Walk(Chains<Item>& chains, const std::vector<Item>& items, int id) {
  Preview preview;
  chains.Learn(items);
  // Has to be checked here, because LowestBefore would hand an unknown id back without complaint.
  if (!chains.Find(id)) return preview;
  const Item* step = chains.Find(chains.LowestBefore(id));
  Bonuses before;
  bool isReached = true;
  for (size_t steps = 0; step && steps < chains.Longest(); ++steps) {
    Bonuses now = BonusesOf(*step);
    for (const EquipmentStatBonus& bonus : now) {
      // Matches are used up one by one: if the last step had A and this one has A twice, the first
      // A is erased from before and the second is listed as new.
      const auto known = std::ranges::find(before, bonus);
      if (known == before.end())
        preview.push_back({bonus, step->Rarity, isReached});
      else
        before.erase(known);  // one that is there twice is new once
    }
    // Cleared only after this step's bonuses are listed, so the owned item's own still count as
    // unlocked.
    if (step->Id == id) isReached = false;
    // The erasing has emptied before of its matches, so it takes this step's full set for the next
    // comparison.
    before = std::move(now);
    step = chains.Find(NextOf(*step));
  }
  return preview;
}

}  // namespace

Preview EquipmentRarityStatBonusPreviewBuilder::Build(const OwnedEquipmentData& item) {
  switch (item.EquipmentType) {
    case EquipmentType::Weapon: return Walk(*weapons, Config().GetWeaponConfigs(), item.EquipmentId);
    case EquipmentType::Armor: return Walk(*armors, Config().GetArmorConfigs(), item.EquipmentId);
    default: return {};
  }
}

Preview EquipmentRarityStatBonusPreviewBuilder::BuildNew(const OwnedEquipmentData& item) {
  const auto known = EquipmentDisplayData::Of(item);
  Preview bonuses = Build(item);
  // Drops what is locked and what came with another rarity. For the lowest item of a chain all its
  // own bonuses remain.
  std::erase_if(bonuses, [&](const EquipmentRarityStatBonusPreviewData& bonus) {
    return !known || !bonus.IsUnlocked || bonus.UnlockRarity != known->Rarity;
  });
  return bonuses;
}

// ---- one line ----

void EquipmentRarityStatBonusRowView::SetData(Rarity rarity, std::string_view description, bool isUnlocked) {
  const auto& signs = isUnlocked ? unlockedRaritySprites : lockedRaritySprites;
  const auto sign = std::ranges::find(signs, rarity, &RaritySpriteEntry::Rarity);
  // A rarity without an entry in the list loses only its sign; the text is shown all the same.
  Show(sign == signs.end() ? nullptr : sign->Sprite, description, isUnlocked);
}
void EquipmentRarityStatBonusRowView::SetData(std::string_view description, bool isUnlocked) {
  Show({}, description, isUnlocked);
}

void EquipmentRarityStatBonusRowView::Show(const Ref<Sprite>& sign, std::string_view description, bool isUnlocked) {
  if (rarityIconImage) {
    rarityIconImage->SetSprite(sign);
    rarityIconImage->Owner().SetActive(static_cast<bool>(sign));
  }
  if (descriptionText) {
    descriptionText->SetText(description);
    descriptionText->SetColor(isUnlocked ? unlockedTextColor : lockedTextColor);
  }
  Owner().SetActive(true);
}

void EquipmentRarityStatBonusRowView::Clear() {
  // Show switches the row on at its end, so switching it off has to come second.
  Show({}, "", false);
  Owner().SetActive(false);
}

// ---- all of them ----

void EquipmentRarityStatBonusRows::Show(const Preview& bonuses) {
  Owner().SetActive(!bonuses.empty());
  // New rows are copies of the first, so without one there is nothing to build from.
  if (rows.empty()) return;
  while (rows.size() < bonuses.size()) rows.push_back(Instantiate(rows[0], rows[0]->Owner().Parent()));
  // Clears what a longer list left behind: with 5 rows and 3 bonuses, those at index 3 and 4.
  for (size_t i = bonuses.size(); i < rows.size(); ++i) rows[i]->Clear();
  for (size_t i = 0; i < bonuses.size(); ++i) {
    const auto& [bonus, rarity, isUnlocked] = bonuses[i];
    const std::string text = EquipmentStatBonusFormatter::Format(bonus);
    ofOneRarity ? rows[i]->SetData(text, isUnlocked) : rows[i]->SetData(rarity, text, isUnlocked);
  }
}

}  // namespace game
