/*
 * Shows a map picture under a mask and moves, turns and scales it every frame so that the target
 * stays in the middle. Items register to get an icon, new or from a pool, and OnLateUpdate places
 * the icons after the map. A drag stops the following and shifts the map by dragOffset_. A click
 * starts the animation between the normal and the expanded state, which fades that offset out and
 * lets the map follow again.
 */
#include "world/minimap/static_minimap_controller.h"

#include <algorithm>
#include <cmath>

#include "config/assets/economy_assets.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"
#include "ui/vibration_service.h"
#include "ui/widgets/action_buttons.h"
#include "world/minimap/static_minimap_item.h"

COMPONENT(game::StaticMinimapController)

namespace game {
namespace {

constexpr double QuietAfterDrag = 0.2;  // seconds: the finger that dragged does not tap
constexpr float LeastZoom = 0.01f;

Vector2 Turned(Vector2 v, float degrees) {
  const Vector3 turned = Quaternion::Euler(0, 0, degrees) * Vector3{v.x, v.y, 0};
  return {turned.x, turned.y};
}

Vector3 Flat(float scale) { return {scale, scale, 1}; }

Ref<SceneObject> TransformOfMainCamera() {
  const Ref<Camera> camera = Camera::Main();
  return camera ? Ref<SceneObject>(camera->Owner()) : nullptr;
}

}  // namespace

void StaticMinimapController::OnInstanceCreated() {
  if (!MainCamera) MainCamera = TransformOfMainCamera();
  if (!MinimapMaskRect) return;
  if (MapRoot) {
    // The pivot goes between the mask and MapRoot so that the map turns about the middle of the
    // mask. Turning MapRoot itself would swing it about the picture's own middle, away from the
    // player.
    const Ref<SceneObject> pivot = SceneObject::Make("MapPivot", MinimapMaskRect->Owner());
    mapPivot_ = pivot->Add<RectTransform>();
    mapPivot_->SetSizeDelta({});
    pivot->SetSiblingIndex(0);
    MapRoot->Owner().SetParent(pivot, Keep::Local);
  }
  currentIconScale = NormalIconScale;
  ZoomLevel = NormalMapZoom;
}

void StaticMinimapController::OnStarted() {
  if (CurrentMapData) LoadMap(CurrentMapData);
  for (const Ref<StaticMinimapItem>& item : FindAll<StaticMinimapItem>()) item->Register();  // who was there before
}

void StaticMinimapController::LoadMap(Ref<MinimapData> data) {
  CurrentMapData = data;
  const Ref<Sprite> picture = data ? data->MapSprite.Load() : nullptr;
  if (!MapImage || !picture) return;
  MapImage->SetSprite(picture);
  MapImage->GetRect().SetSize(data->MapUiSize);
  if (MapRoot) MapRoot->SetSize(data->MapUiSize);
}

// ---- every frame ----

void StaticMinimapController::OnLateUpdate() {
  if (!CurrentMapData || !PlayerTarget || !MapRoot) return;
  MapRoot->Owner().SetLocalScale(Flat(ZoomLevel));
  // While a drag holds the map, mapCentre_ keeps its last value, so a walking player does not pull
  // the paper away from the finger.
  if (followTarget_) mapCentre_ = CurrentMapData->ToPicture(PlayerTarget->Position());
  // MapRoot is scaled by the zoom, so the shift is too: the point (40, 10) at zoom 0.5 needs the
  // position (-20, -5) to come to the middle.
  MapRoot->SetAnchoredPosition(mapCentre_ * -ZoomLevel);
  // The pivot is made only where there is a mask, which is why KeepOnMap uses the mask without
  // asking.
  if (mapPivot_) {
    const float angle = MapAngle();
    mapPivot_->Owner().SetLocalEulerAngles({0, 0, angle});
    mapPivot_->SetAnchoredPosition(KeepOnMap(followTarget_ ? Vector2{} : dragOffset_, angle));
  }
  if (PlayerIcon) PlayerIcon->SetLocalEulerAngles({0, 0, -PlayerTarget->EulerAngles().y});
  UpdateIcons();
}

float StaticMinimapController::MapAngle() {
  // Looked up again while there is none, since the main camera may appear later than this
  // component.
  if (!MainCamera) MainCamera = TransformOfMainCamera();
  return MapRotationOffset + (SyncMapRotation && MainCamera ? MainCamera->EulerAngles().y : 0);
}

// The mask may look beyond the picture's edge, but not farther than the paddings.
Vector2 StaticMinimapController::KeepOnMap(Vector2 offset, float angle) {
  const float zoom = std::max(ZoomLevel, LeastZoom);
  const float radians = angle * std::numbers::pi_v<float> / 180;
  const float cosine = std::abs(std::cos(radians)), sine = std::abs(std::sin(radians));
  const Vector2 mask = MinimapMaskRect->Size() / zoom, map = CurrentMapData->MapUiSize;
  // The upright box around the turned mask, in units of the picture: a mask of 200 by 100 turned
  // by 90 degrees sees 100 by 200.
  const Vector2 seen{mask.x * cosine + mask.y * sine, mask.x * sine + mask.y * cosine};
  const Vector2 room = (map - seen) * 0.5f;
  // Pushing the paper one way moves the view the other way, hence the minus; turning back and
  // dividing by the zoom brings the offset into the picture's units.
  const Vector2 middle = mapCentre_ + Turned(offset * -1, -angle) / zoom;
  // With a map 1000 wide, 400 of it seen, zoom 1 and paddings of 50, room is 300 and the middle
  // may go from -350 to 350. Where the view is so large that the sum turns negative, the limit is
  // 0 and the map stays centred.
  const Vector2 kept{std::clamp(middle.x, -std::max(0.0f, DragPaddingLeft / zoom + room.x),
                                std::max(0.0f, DragPaddingRight / zoom + room.x)),
                     std::clamp(middle.y, -std::max(0.0f, DragPaddingBottom / zoom + room.y),
                                std::max(0.0f, DragPaddingTop / zoom + room.y))};
  if (kept == middle) return offset;
  offset = Turned(mapCentre_ - kept, angle) * zoom;
  // A drag past the edge is cut back in the stored offset as well, or the finger would have to
  // undo the excess before the map moved again. While following, the correction is for this frame
  // only.
  if (!followTarget_) dragOffset_ = offset;
  return offset;
}

void StaticMinimapController::UpdateIcons() {
  // The icons lie inside the zoomed map, so the zoom is divided out: icon scale 0.8 at zoom 0.5
  // gives 1.6 here, which shows as 0.8. LeastZoom keeps the division from zero.
  const float scale = currentIconScale / std::max(ZoomLevel, LeastZoom);
  // A static item is placed once and then skipped until its IsInit is cleared; the others are
  // placed every frame.
  for (size_t i = trackedItems_.size(); i-- > 0;)
    if (StaticMinimapItem& item = *trackedItems_[i]; !item.IsInit || !item.IsStatic) {
      if (item.InstantiatedUI) PlaceIcon(item, item.IconScale * scale);
      item.IsInit = true;
    }
}

void StaticMinimapController::PlaceIcon(StaticMinimapItem& item, float scale) const {
  SceneObject& icon = *item.InstantiatedUI;
  icon.SetLocalScale(item.BaseScale * scale);
  RectTransform::Of(icon)->SetAnchoredPosition(CurrentMapData->ToPicture(item.TargetTransform->Position()));
  if (item.RotateWithObject)
    icon.SetLocalEulerAngles({0, 0, -(item.Owner().EulerAngles().y + item.RotationOffsetY)});
  else if (item.RotationOffsetY != 0)
    icon.SetLocalEulerAngles({0, 0, -item.RotationOffsetY});
}

// ---- items ----

void StaticMinimapController::RegisterItem(Ref<StaticMinimapItem> item) {
  if (std::ranges::count(trackedItems_, item)) return;
  trackedItems_.push_back(item);
  item->InstantiatedUI = TakeIcon(*item);
  if (item->InstantiatedUI) {
    // A widget keeps the scale it was authored with as its base. A pooled icon still has the scale
    // of its last item, so its base is one.
    item->BaseScale = item->CustomUIPrefab ? item->InstantiatedUI->LocalScale() : Vector3::One();
    item->InstantiatedUI->SetLocalScale(item->BaseScale *
                                        (item->IconScale * currentIconScale / std::max(ZoomLevel, LeastZoom)));
  }
  SortIcons();
  // The target that registers last wins.
  if (item->IsTarget) PlayerTarget = item->TargetTransform;
}

Ref<SceneObject> StaticMinimapController::TakeIcon(const StaticMinimapItem& item) {
  if (item.CustomUIPrefab) return Instantiate(item.CustomUIPrefab, IconsHolderCustom);
  Ref<SceneObject> icon;
  if (!iconPool_.empty()) {
    icon = iconPool_.back();
    iconPool_.pop_back();
  } else if (IconPrefab) {
    icon = Instantiate(IconPrefab, IconsHolder);
  }
  if (!icon) return {};
  // An icon from the pool comes back inactive and turned as its last item left it.
  icon->SetLocalEulerAngles({});
  icon->SetActive(true);
  if (const auto image = icon->Get<Image>()) {
    image->SetSprite(item.IconSprite);
    image->SetColor(item.IconColor);
  }
  return icon;
}

void StaticMinimapController::SortIcons() {
  // Moving the icons to the front in rising order leaves the highest on top. The sort is stable,
  // so items of equal order keep their places among each other.
  std::ranges::stable_sort(trackedItems_, {}, [](const auto& item) { return item->OrderInLayer; });
  for (const Ref<StaticMinimapItem>& item : trackedItems_)
    if (item->InstantiatedUI) item->InstantiatedUI->MoveToFront();
}

void StaticMinimapController::UnregisterItem(Ref<StaticMinimapItem> item) {
  if (!std::erase(trackedItems_, item)) return;
  // The item lets go of the icon first, since a pooled icon may soon stand for another item.
  if (const Ref<SceneObject> icon = std::exchange(item->InstantiatedUI, nullptr)) {
    // Both are asked because CustomUIPrefab may have changed since the icon was made: the parent
    // tells what the icon was, the field what the item is now. In doubt it is destroyed, not
    // pooled.
    if (icon->Parent() == IconsHolder && !item->CustomUIPrefab)
      icon->SetActive(false), iconPool_.push_back(icon);
    else
      Destroy(icon);
  }
  // Another target takes over if one is registered; otherwise PlayerTarget is null and
  // OnLateUpdate leaves the map as it is.
  if (item->IsTarget && PlayerTarget == item->TargetTransform) FindTarget();
}

void StaticMinimapController::FindTarget() {
  const auto next = std::ranges::find_if(trackedItems_, [](const auto& item) { return item->IsTarget; });
  PlayerTarget = next == trackedItems_.end() ? nullptr : (*next)->TargetTransform;
}

// ---- fingers ----

bool StaticMinimapController::CanDrag() const {
  return EnableDrag && !isAnimating_ && (!AllowDragOnlyWhenExpanded || isExpanded_);
}

void StaticMinimapController::OnBeginDrag(Touch&) {
  if (CanDrag()) isDragging_ = true, followTarget_ = false;
}

// The paper stays under the finger, however large the mask is now.
void StaticMinimapController::OnDrag(Touch& touch) {
  if (!CanDrag()) return;
  OnBeginDrag(touch);  // again: the finger may have begun while the map still opened
  const float scale = MinimapMaskRect ? MinimapMaskRect->Owner().LocalScale().x : 1;
  // The offset is measured inside the scaled mask, so the mask's scale is divided out: 30 units of
  // finger at scale 1.5 are 20 units of offset.
  dragOffset_ += touch.delta * (DragSpeed * Canvas::UnitsPerPixel(Owner()) / std::max(scale, LeastZoom));
}

void StaticMinimapController::OnEndDrag(Touch&) {
  // Only a drag that was really under way starts the quiet time; one that CanDrag refused does not
  // hold back the tap.
  if (std::exchange(isDragging_, false)) lastDragEndTime_ = Time::UnscaledNow();
}

void StaticMinimapController::OnPointerClick(Touch&) {
  if (isDragging_ || Time::UnscaledNow() - lastDragEndTime_ < QuietAfterDrag) return;
  SoundManager::Play(AudioClipName::ButtonClick);
  VibrationService::Selection();
  if (isAnimating_ || !MinimapMaskRect) return;
  isExpanded_ = !isExpanded_;
  if (const auto wayOut = Get<WayOut>()) wayOut->SetEnabled(isExpanded_);
  Start(isExpanded_ ? DoExpandAnimationAsync(ExpandedMaskScale, ExpandedMapZoom, ExpandedIconScale)
                    : DoExpandAnimationAsync(NormalMaskScale, NormalMapZoom, NormalIconScale));
}

Task<> StaticMinimapController::DoExpandAnimationAsync(float targetMaskScale, float targetMapZoom,
                                                       float targetIconScale) {
  // Until this is cleared, clicks start no second animation and drags do not touch dragOffset_,
  // which the loop writes from its starting value.
  isAnimating_ = true;
  const CancelToken end = EndOf(*this);
  const float maskScale = MinimapMaskRect->Owner().LocalScale().x, zoom = ZoomLevel, iconScale = currentIconScale;
  const Vector2 offset = dragOffset_;
  // A duration of zero skips the loop, and the targets are set at once.
  for (float elapsed = 0; elapsed < ExpandLerpDuration;) {
    elapsed += Time::Delta();
    // Slow at both ends: a quarter of the time gives about 0.16 of the way, half the time gives
    // 0.5.
    const float t = elapsed / ExpandLerpDuration, eased = std::clamp(t * t * (3 - 2 * t), 0.0f, 1.0f);
    MinimapMaskRect->Owner().SetLocalScale(Flat(Lerp(maskScale, targetMaskScale, eased)));
    ZoomLevel = Lerp(zoom, targetMapZoom, eased);
    currentIconScale = Lerp(iconScale, targetIconScale, eased);
    dragOffset_ = offset * (1 - eased);
    co_await NextFrame(end);
  }
  // The last frame seldom falls exactly on the end, so the targets are set as they are.
  MinimapMaskRect->Owner().SetLocalScale(Flat(targetMaskScale));
  ZoomLevel = targetMapZoom;
  currentIconScale = targetIconScale;
  followTarget_ = true;
  isAnimating_ = false;
  dragOffset_ = {};
}

}  // namespace game
