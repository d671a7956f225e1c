/*
 * Lets the player buy or take another name. The button gets its price from PriceOfAnotherName and
 * passes the amount to OnYesClicked, which checks the trimmed text before ExecuteRename pays,
 * stores, saves and announces it. InitLayer empties the field and refreshes the button, as the
 * price depends on the renames so far.
 */
#include "screens/settings/change_name_layer.h"

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "engine/base/blanks.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "playerdata/names.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/player_data.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::ChangeNameLayer)

namespace game {

// With an initial cost of 0 and an increment of 50, the first rename is free and the third costs 0
// + 2 * 50 = 100 gems. Without settings the cost is 0, too.
static Price PriceOfAnotherName() {
  const auto& prices = Config().ProfileConfigSO;
  const int renames = DataManager::PlayerData ? DataManager::PlayerData->RenameCount : 0;
  const int cost = prices ? prices->InitialRenameCost + renames * prices->RenameCostIncrement : 0;
  return cost > 0 ? Price::Gems(cost) : Price{};
}

void ChangeNameLayer::OnCreated() {
  LayerBase::OnCreated();
  yesButton->Sells(&PriceOfAnotherName, [this](const Price& price) { OnYesClicked(price.Amount); });
}

void ChangeNameLayer::InitLayer() {
  nameInput->SetText("");
  yesButton->Refresh();
}

void ChangeNameLayer::OnYesClicked(int price) {
  if (!DataManager::PlayerData) return;
  const std::string name = engine::Trimmed(nameInput->GetText());  // phones add a blank to each word they guess
  if (!IsAllowedName(name) || name == std::string_view(DataManager::PlayerData->NickName))
    return LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2("ui_enter_name_rule_fail"));
  ExecuteRename(name, price);
}

void ChangeNameLayer::ExecuteRename(const std::string& name, int price) {
  // Payment comes first: when it is refused, name and count stay as they were and the layer stays
  // open.
  if (price > 0 && !DataManager::SpendGem(static_cast<float>(price), "ChangeName", false)) return;
  DataManager::PlayerData->NickName = name;
  ++DataManager::PlayerData->RenameCount;
  DataManager::SaveData();
  GameEvents::OnNickNameChanged();
  Close();
  LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2("ui_change_name_success"));
}

void LayerManager::ShowChangeNameLayer() { Open<ChangeNameLayer>(LayerType::ChangeNameLayer); }

}  // namespace game
