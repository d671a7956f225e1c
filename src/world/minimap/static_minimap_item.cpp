/*
 * Enters an item at the minimap controller while it is enabled and takes it out when it is
 * disabled. Register may come from OnEnabled, OnStarted or the starting controller, whichever
 * first finds a controller; the flag makes later calls do nothing.
 */
#include "world/minimap/static_minimap_item.h"

#include "engine/base/register.h"
#include "player/player_instance.h"
#include "world/minimap/static_minimap_controller.h"

COMPONENT(game::StaticMinimapItem)

namespace game {
namespace {

// Opponents are made from the same templates as the player's own character.
bool IsSomebodyElse(const StaticMinimapItem& item) {
  const auto character = item.IsTarget ? item.Get<PlayerInstance>() : nullptr;
  return character && !character->Primary;
}

}  // namespace

void StaticMinimapItem::Register() {
  const auto minimap = isRegisteredWithController_ ? nullptr : StaticMinimapController::Instance();
  if (!minimap || IsSomebodyElse(*this)) return;
  minimap->RegisterItem(this);
  isRegisteredWithController_ = true;
}

void StaticMinimapItem::OnDisabled() {
  IsInit = false;
  if (!std::exchange(isRegisteredWithController_, false)) return;
  if (const auto minimap = StaticMinimapController::Instance()) minimap->UnregisterItem(this);
}

void StaticMinimapItem::ReloadCustomPrefab() {
  if (!isRegisteredWithController_) return;
  // Leaving and entering again makes the controller build the icon anew from the changed fields.
  OnDisabled();
  Register();
}

}  // namespace game
