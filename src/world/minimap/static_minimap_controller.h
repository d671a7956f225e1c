// The map on the gameplay screen: one picture of the world under a mask, with the player in its middle and a mark for
// each StaticMinimapItem. A tap opens it, so that one sees farther and can drag it; the next tap closes it.
//
//   MinimapMaskRect           scaled when it opens
//     MapPivot                made here: turned with the camera
//       MapRoot               scaled by the zoom, moved under the player
//         MapImage, IconsHolder, IconsHolderCustom
#pragma once
#include <unordered_map>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/base/task.h"
#include "engine/screen/touch.h"
#include "world/minimap/minimap_data.h"

namespace engine {
class Image;
class RectTransform;
}  // namespace engine

namespace game {

class StaticMinimapItem;

class StaticMinimapController : public MonoSingleton<StaticMinimapController>, public DragHandler, public ClickHandler {
 public:
  static constexpr int CreationOrder = -100;  // before the items

  void LoadMap(Ref<MinimapData> data);
  Ref<MinimapData> GetMap() const { return CurrentMapData; }
  Vector2 GetNormalizedPosition(Vector3 point) const { return CurrentMapData->GetNormalizedPosition(point); }

  void RegisterItem(Ref<StaticMinimapItem> item);    // again: nothing happens
  void UnregisterItem(Ref<StaticMinimapItem> item);  // one that is not there: harmless

  bool IsExpanded() const { return isExpanded_; }
  Task<> DoExpandAnimationAsync(float targetMaskScale, float targetMapZoom, float targetIconScale);

  void OnBeginDrag(Touch& touch) override;
  void OnDrag(Touch& touch) override;
  void OnEndDrag(Touch& touch) override;
  void OnPointerClick(Touch& touch) override;

  void OnStarted() override;
  void OnLateUpdate() override;
  void OnDisabled() override { isDragging_ = false; }  // the finger's end is not told to what is off

 protected:
  void OnInstanceCreated() override;

 private:
  bool CanDrag() const;
  float MapAngle();
  Vector2 KeepOnMap(Vector2 offset, float angle);
  void UpdateIcons();
  void PlaceIcon(StaticMinimapItem& item, float scale) const;
  Ref<SceneObject> TakeIcon(const StaticMinimapItem& item);
  void SortIcons();
  void FindTarget();

  Ref<SceneObject> PlayerTarget;  // the map follows it; an item that is the target sets it
  Ref<SceneObject> MainCamera;    // by default the main one
  bool SyncMapRotation = true;
  float MapRotationOffset = 0;  // degrees
  Ref<MinimapData> CurrentMapData;
  Ref<RectTransform> MapRoot;
  Ref<Image> MapImage;
  Ref<SceneObject> IconPrefab;  // an Image
  Ref<SceneObject> IconsHolder;
  Ref<SceneObject> PlayerIcon;         // turns with the target
  Ref<SceneObject> IconsHolderCustom;  // for widgets of items' own
  float NormalIconScale = 1, ExpandedIconScale = 0.8f, currentIconScale = 1;
  float ZoomLevel = 1;
  Ref<RectTransform> MinimapMaskRect;
  float NormalMaskScale = 1, ExpandedMaskScale = 1.5f;
  float NormalMapZoom = 1, ExpandedMapZoom = 0.5f;
  float ExpandLerpDuration = 0.3f;
  bool EnableDrag = true, AllowDragOnlyWhenExpanded = true;
  float DragSpeed = 1;
  float DragPaddingTop = 50, DragPaddingBottom = 50, DragPaddingLeft = 50, DragPaddingRight = 50;
  DESCRIBE(StaticMinimapController, PlayerTarget, MainCamera, SyncMapRotation, MapRotationOffset, CurrentMapData,
           MapRoot, MapImage, IconPrefab, IconsHolder, PlayerIcon, IconsHolderCustom, NormalIconScale,
           ExpandedIconScale, currentIconScale, ZoomLevel, MinimapMaskRect, NormalMaskScale, ExpandedMaskScale,
           NormalMapZoom, ExpandedMapZoom, ExpandLerpDuration, EnableDrag, AllowDragOnlyWhenExpanded, DragSpeed,
           DragPaddingTop, DragPaddingBottom, DragPaddingLeft, DragPaddingRight)

  std::vector<Ref<StaticMinimapItem>> trackedItems_;  // those drawn on top last
  std::vector<Ref<SceneObject>> iconPool_;
  Ref<RectTransform> mapPivot_;
  Vector2 dragOffset_, mapCentre_;  // units of the mask; units of the picture, from its middle
  bool isDragging_ = false, followTarget_ = true, isAnimating_ = false, isExpanded_ = false;
  double lastDragEndTime_ = -1;
};

}  // namespace game
