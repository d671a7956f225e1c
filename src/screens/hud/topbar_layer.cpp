#include "screens/hud/topbar_layer.h"

#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "ui/text_utility.h"

COMPONENT(game::TopbarLayer)

namespace game {

void TopbarLayer::RefreshGems() {
  if (DataManager::PlayerData && gemText)
    gemText->SetText(NumberDisplayUtility::FormatCompactValue(static_cast<int64_t>(DataManager::PlayerData->Gem)));
}

}  // namespace game
