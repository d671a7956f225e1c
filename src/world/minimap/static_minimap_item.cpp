#include "world/minimap/static_minimap_item.h"

#include "engine/base/register.h"
#include "world/minimap/static_minimap_controller.h"

COMPONENT(game::StaticMinimapItem)

namespace game {

void StaticMinimapItem::OnEnabled() {
  if (const auto minimap = StaticMinimapController::Instance()) minimap->RegisterItem(this);
}
void StaticMinimapItem::OnDisabled() {
  if (const auto minimap = StaticMinimapController::Instance()) minimap->UnregisterItem(this);
}

void StaticMinimapItem::ReloadCustomPrefab() {
  if (!IsRunning()) return;
  OnDisabled();
  OnEnabled();
}

}  // namespace game
