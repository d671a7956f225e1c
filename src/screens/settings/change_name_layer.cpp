#include "screens/settings/change_name_layer.h"

#include <algorithm>

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "playerdata/data_manager.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/player_data.h"
#include "ui/ask.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::ChangeNameLayer)

namespace game {

void ChangeNameLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(yesButton, &ChangeNameLayer::OnYesClicked);
}

void ChangeNameLayer::InitLayer() {
  const auto& prices = Config().ProfileConfigSO;
  const int renames = DataManager::PlayerData ? DataManager::PlayerData->RenameCount : 0;
  cost_ = prices ? prices->InitialRenameCost + renames * prices->RenameCostIncrement : 0;
  nameInput->SetText("");
  costText->SetText(cost_ > 0 ? FormatLocal("{0:N0}", cost_) : TextUtility::GetI2("ui_bp_free"));
  if (costIcon) costIcon->SetActive(cost_ > 0);
}

bool ChangeNameLayer::IsAllowed(std::string_view name) {
  const auto isAllowed = [](char letter) {
    return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') || (letter >= '0' && letter <= '9') ||
           letter == '_' || letter == '.' || letter == '-';
  };
  return name.size() >= 3 && name.size() <= 14 && std::ranges::all_of(name, isAllowed);
}

void ChangeNameLayer::OnYesClicked() {
  if (!DataManager::PlayerData) return;
  const std::string name = nameInput->GetText();
  if (!IsAllowed(name) || name == std::string_view(DataManager::PlayerData->NickName))
    return LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2("ui_enter_name_rule_fail"));
  if (cost_ > 0 && !DataManager::HasEnoughGem(static_cast<float>(cost_))) return OfferGems();
  ExecuteRename(name);
}

void ChangeNameLayer::ExecuteRename(const std::string& name) {
  if (cost_ > 0 && !DataManager::SpendGem(static_cast<float>(cost_), "ChangeName", false)) return;
  DataManager::PlayerData->NickName = name;
  ++DataManager::PlayerData->RenameCount;
  DataManager::SaveData();
  GameEvents::OnNickNameChanged();
  Close();
  LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2("ui_change_name_success"));
}

void LayerManager::ShowChangeNameLayer() { Open<ChangeNameLayer>(LayerType::ChangeNameLayer); }

}  // namespace game
