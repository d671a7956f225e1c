/*
 * Leads to the store on a click and notes that in the preferences. The key is written only on that
 * click, so a player who just closes the popup can be asked again.
 */
#include "screens/popups/rating_layer.h"

#include "config/game_constant.h"
#include "engine/base/register.h"
#include "engine/device/preferences.h"
#include "ui/layer_manager.h"
#include "ui/widgets/action_buttons.h"

COMPONENT(game::RatingLayer)

namespace game {

void RatingLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(button, &RatingLayer::OnRateClicked);
}

void RatingLayer::OnRateClicked() {
  GoToStoreButton::GotoStore();
  Preferences::SetInt(GameConstant::RatingShownPrefKey, 1);  // and is not asked again
  Preferences::Flush();
  Close();
}

void LayerManager::ShowRatingLayer() { Open<RatingLayer>(LayerType::Rating); }

}  // namespace game
