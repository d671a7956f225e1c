#include "world/minimap/static_minimap_controller.h"

#include <algorithm>

#include "engine/base/register.h"
#include "engine/screen/image.h"
#include "world/minimap/static_minimap_item.h"

COMPONENT(game::StaticMinimapController)

namespace game {

void StaticMinimapController::RegisterItem(Ref<StaticMinimapItem> item) {
  if (std::ranges::count(trackedItems_, item)) return;
  trackedItems_.push_back(item);
  const bool isOwn = item->CustomUIPrefab != nullptr;
  if (!isOwn && !IconPrefab) return;
  item->InstantiatedUI =
      isOwn ? Instantiate(item->CustomUIPrefab, IconsHolderCustom) : Instantiate(IconPrefab, IconsHolder);
  if (const auto image = isOwn ? nullptr : item->InstantiatedUI->Get<Image>()) {
    image->SetSprite(item->IconSprite);
    image->SetColor(item->IconColor);
  }
}

void StaticMinimapController::UnregisterItem(Ref<StaticMinimapItem> item) {
  if (std::erase(trackedItems_, item)) Destroy(std::exchange(item->InstantiatedUI, nullptr));
}

}  // namespace game
