/*
 * Fills a card with the key figures of one save and carries out the choice when the card is
 * tapped. InitItem takes the save, writes the texts and the portrait and turns the card on. A tap
 * starts a task that makes the save the live record unless told not to, waits a frame and then
 * runs the callback.
 */
#include "screens/account/select_account_item.h"

#include <algorithm>

#include "combat/hits/damage_calculator.h"
#include "config/characters.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "playerdata/data_manager.h"
#include "save/local_database_manager.h"
#include "save/records/player_data.h"
#include "ui/items/portrait.h"
#include "ui/text_utility.h"

COMPONENT(game::SelectAccountItem)

namespace game {
namespace {

// Whole hours, minutes and seconds, with the fraction cut off: 3725.9 gives 1, 2 and 5. Hours
// don't turn into days, so 90000 gives 25, 0 and 0.
std::string AsHours(float playtime) {
  const int64_t seconds = Truncate<int64_t>(playtime);
  return TextUtility::InOwnUnits(Format("{0}h {1}m {2}s", seconds / 3600, seconds / 60 % 60, seconds % 60));
}

// A half goes to the even neighbour: 2.5 is shown as 2 and 3.5 as 4.
std::string Grouped(float value) { return FormatLocal("{0:N0}", RoundHalfToEven<int64_t>(value)); }

void Write(const Ref<Text>& text, const std::string& value) {
  if (text) text->SetText(value);
}

}  // namespace

void SelectAccountItem::OnCreated() {
  if (selectButton) selectButton->onClick.Add(this, &SelectAccountItem::OnSelectAccount);
  // A card that was filled before this call stays visible.
  if (!playerData_) Owner().SetActive(false);
}

void SelectAccountItem::InitItem(Saved<PlayerData> playerData, std::function<void()> onSelected, bool skipOverride) {
  // Must come before all that follows, which reads playerData_ without a check.
  playerData_ = playerData ? playerData : LocalDatabaseManager::CreateNewAcc();
  onSelected_ = std::move(onSelected);
  skipOverride_ = skipOverride;
  const PlayerData& player = *playerData_;
  Write(levelText, FormatLocal("{0}: {1:N0}", TextUtility::GetI2("ui_stage"), player.MapStage));
  Write(gemText, FormatLocal("{0:N0}", player.Gem));
  Write(dpsText, Grouped(DamageCalculator::CalculateDpsByPlayerData(&player)));
  Write(playtimeText, AsHours(player.LifetimePlaytimeSeconds));
  Write(healthText, Grouped(GetStatValue(player, StatType::MaxHealth)));
  ShowAvatar();
  Owner().SetActive(true);
}

void SelectAccountItem::ShowAvatar() {
  if (!avatarImage) return;
  // A negative id is shown as character 0; one that is too high turns the image off below, so no
  // earlier portrait stays.
  const int character = std::max(playerData_->SelectedCharacterId, 0);
  if (IsCharacter(character)) avatarImage->SetSprite(PortraitOf(character));
  avatarImage->SetEnabled(IsCharacter(character));
}

float SelectAccountItem::GetStatValue(const PlayerData& playerData, StatType statType) {
  const auto found = std::ranges::find_if(playerData.PlayerStats,
                                          [&](const auto& stat) { return stat && stat->StatType == statType; });
  // The first entry of that type counts; without one the value is 0.
  return found == playerData.PlayerStats.end() ? 0 : (*found)->Value;
}

void SelectAccountItem::OnSelectAccount() { Start(Choose()); }

Task<> SelectAccountItem::Choose() {
  // Copied before the wait: InitItem may replace the member during that frame, and the callback
  // from the time of the tap must run.
  const std::function<void()> onSelected = onSelected_;
  if (!skipOverride_) DataManager::SetPlayerDataOverride(playerData_, true);
  co_await NextFrame();
  if (onSelected) onSelected();
}

}  // namespace game
