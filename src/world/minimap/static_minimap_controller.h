// The marks on the minimap: each item that joins gets its picture there, within the call.
#pragma once
#include <vector>

#include "core/mono_singleton.h"

namespace game {

class StaticMinimapItem;

class StaticMinimapController : public MonoSingleton<StaticMinimapController> {
 public:
  static constexpr int CreationOrder = -100;  // before the items

  void RegisterItem(Ref<StaticMinimapItem> item);    // again: nothing happens
  void UnregisterItem(Ref<StaticMinimapItem> item);  // one that is not there: harmless

 private:
  Ref<SceneObject> IconPrefab;                      // an Image
  Ref<SceneObject> IconsHolder, IconsHolderCustom;  // below which pictures, and widgets of items' own, are made
  DESCRIBE(StaticMinimapController, IconPrefab, IconsHolder, IconsHolderCustom)

  std::vector<Ref<StaticMinimapItem>> trackedItems_;
};

}  // namespace game
