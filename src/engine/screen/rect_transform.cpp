/*
 * Works out the size and local position of a screen element from its anchors, pivot, anchored
 * position and size delta. The setters change these stored values and end in Resolve, which
 * computes the result, passes it down to the children when size or pivot changed, and marks the
 * canvas for drawing. When the object is moved from outside, the way is reversed and the anchored
 * position is read back from the local position. The geometry at the end builds on the resolved
 * size and the object's world matrix.
 */
#include "engine/screen/rect_transform.h"

#include "engine/base/register.h"
#include "engine/picture/camera.h"
#include "engine/screen/canvas.h"
#include "engine/screen/layout.h"

COMPONENT(engine::RectTransform)

namespace engine {
namespace {

constexpr Vector2 One{1, 1};

// Both anchors and the pivot of a named place. Where min and max are equal the element keeps its
// own size on that axis; where they differ it stretches with the parent.
struct Preset {
  std::string_view name;
  Vector2 min, max, pivot;
};
constexpr Preset Presets[] = {
    {"center", {0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}},
    {"top", {0.5f, 1}, {0.5f, 1}, {0.5f, 1}},
    {"bottom", {0.5f, 0}, {0.5f, 0}, {0.5f, 0}},
    {"left", {0, 0.5f}, {0, 0.5f}, {0, 0.5f}},
    {"right", {1, 0.5f}, {1, 0.5f}, {1, 0.5f}},
    {"top-left", {0, 1}, {0, 1}, {0, 1}},
    {"top-right", {1, 1}, {1, 1}, {1, 1}},
    {"bottom-left", {0, 0}, {0, 0}, {0, 0}},
    {"bottom-right", {1, 0}, {1, 0}, {1, 0}},
    {"fill", {0, 0}, {1, 1}, {0.5f, 0.5f}},
    {"fill-top", {0, 1}, {1, 1}, {0.5f, 1}},
    {"fill-bottom", {0, 0}, {1, 0}, {0.5f, 0}},
    {"fill-left", {0, 0}, {0, 1}, {0, 0.5f}},
    {"fill-right", {1, 0}, {1, 1}, {1, 0.5f}},
    {"fill-middle", {0, 0.5f}, {1, 0.5f}, {0.5f, 0.5f}},
    {"fill-center", {0.5f, 0}, {0.5f, 1}, {0.5f, 0.5f}},
};

bool Same(Vector2 a, Vector2 b) { return a.x == b.x && a.y == b.y; }

}  // namespace

// ---- the authored values ----

void RectTransform::SetPlace(std::string_view name) {
  const auto preset = std::ranges::find(Presets, name, &Preset::name);
  if (preset == std::end(Presets))
    throw std::invalid_argument("there is no place \"" + std::string(name) + "\" on a screen");
  anchorMin = preset->min, anchorMax = preset->max, pivot = preset->pivot;
  // On a stretched axis a size delta of zero means exactly the parent's length, so an old delta
  // must not remain. The other axis keeps its size, and the anchored position is left as it is.
  if (anchorMin.x != anchorMax.x && anchorMin.y != anchorMax.y)
    sizeDelta = {};
  else if (anchorMin.x != anchorMax.x)
    sizeDelta.x = 0;
  else if (anchorMin.y != anchorMax.y)
    sizeDelta.y = 0;
  Resolve();
}

// The place comes before the margins, because the margins count only on axes that the final
// anchors stretch. Both are emptied as they are applied, so that a second check does not overwrite
// later changes.
void RectTransform::OnChecked() {
  if (!place.empty()) {
    const Vector2 authored = sizeDelta;
    SetPlace(std::exchange(place, {}));
    if (anchorMin.x == anchorMax.x) sizeDelta.x = authored.x;
    if (anchorMin.y == anchorMax.y) sizeDelta.y = authored.y;
  }
  if (margins) {
    const auto [left, top, right, bottom] = *std::exchange(margins, std::nullopt);
    // With left 10, right 30 and a pivot of 0.5 the size delta is -40 and the anchored position 10
    // - 20 = -10, which puts the edges 10 and 30 inside the parent.
    if (anchorMin.x != anchorMax.x) sizeDelta.x = -left - right, anchoredPosition.x = left + sizeDelta.x * pivot.x;
    if (anchorMin.y != anchorMax.y) sizeDelta.y = -top - bottom, anchoredPosition.y = bottom + sizeDelta.y * pivot.y;
  }
  Resolve();
}

// Moves the lower left corner alone. The size shrinks by what the corner moved, and the pivot
// shifts by the share that keeps the upper right corner in place.
void RectTransform::SetOffsetMin(Vector2 value) {
  const Vector2 moved = value - OffsetMin();
  sizeDelta -= moved;
  anchoredPosition += moved * (One - pivot);
  Resolve();
}

// The mirror of SetOffsetMin: the lower left corner stays, so the pivot shifts by its own fraction
// of the growth.
void RectTransform::SetOffsetMax(Vector2 value) {
  const Vector2 moved = value - OffsetMax();
  sizeDelta += moved;
  anchoredPosition += moved * pivot;
  Resolve();
}

// Solves the size formula of ResolveTree for the size delta: 600 wide in a parent of 1000 with
// anchors 0 and 1 needs -400. Without a parent rectangle the delta is the size itself.
void RectTransform::SetSize(Vector2 size) {
  const RectTransform* const parent = ParentRect();
  SetSizeDelta(size - (parent ? parent->Size() : Vector2{}) * (anchorMax - anchorMin));
}

// Replaces the anchors on the given axis only. Vertically the inset counts down from the top:
// inset 10, size 40 and pivot 0.5 give an anchored position of -30.
void RectTransform::SetInsetAndSize(Axis axis, float inset, float size) {
  if (axis == Axis::Horizontal) {
    anchorMin.x = anchorMax.x = 0;
    sizeDelta.x = size;
    anchoredPosition.x = inset + size * pivot.x;
  } else {
    anchorMin.y = anchorMax.y = 1;
    sizeDelta.y = size;
    anchoredPosition.y = -inset - size * (1 - pivot.y);
  }
  Resolve();
}

// ---- what follows from them ----

RectTransform* RectTransform::ParentRect() const {
  const Ref<SceneObject> parent = Owner().Parent();
  return parent ? Of(*parent) : nullptr;
}

// Takes the point between the anchors at this pivot's fraction, then counts it from the parent's
// pivot, the origin of the parent's space. In a parent 800 wide with pivot 0.5, anchors at 0 give
// -400.
Vector2 RectTransform::AnchorPoint() const {
  const RectTransform* const parent = ParentRect();
  if (!parent) return {};
  return parent->Size() * (anchorMin + (anchorMax - anchorMin) * pivot - parent->pivot);
}

void RectTransform::Resolve() { ResolveTree() ? MarkChanged() : MarkMoved(); }

// A canvas that is drawn by itself moves as a whole.
void RectTransform::MarkMoved() const {
  if (!canvas_ || !canvas_->IsDrawnAlone()) MarkChanged();
}

// Computes this rectangle and, if needed, those below. Only Resolve marks the canvas, once for the
// whole tree and not for each child.
bool RectTransform::ResolveTree() {
  const RectTransform* const parent = ParentRect();
  const Vector2 size = (parent ? parent->Size() : Vector2{}) * (anchorMax - anchorMin) + sizeDelta;
  // Must be compared before the stored results are overwritten. The first time counts as resized,
  // whatever the size is.
  const bool resized = !resolved_ || !Same(size, size_), pivoted = !Same(pivot, resolvedPivot_);
  // Set before the children are visited: they ask this rectangle for its size, and Size would
  // otherwise start resolving it again.
  resolved_ = true;
  size_ = size, resolvedPivot_ = pivot;
  WritePosition(AnchorPoint() + anchoredPosition + clipShift_);
  // Children measure from this rectangle's corners, which lie around its pivot.
  if (resized || pivoted)
    for (SceneObject* child : Owner().Children())
      if (RectTransform* const rect = Of(*child)) rect->ResolveTree();
  if (resized) TellSizeChanged();
  return resized || pivoted;
}

void RectTransform::WritePosition(Vector2 position) {
  // Stored before the object is moved, so that OnPlaced, which compares the two, does not take
  // this for a move from outside.
  position_ = position;
  const Vector3 before = Owner().LocalPosition();
  if (!Same({before.x, before.y}, position)) Owner().SetLocalPosition({position.x, position.y, before.z});
}

void RectTransform::ReadPosition() {
  const Vector3 at = Owner().LocalPosition();
  position_ = {at.x, at.y};
  // The reverse of the sum in ResolveTree. The clip shift is taken out, or an animation's offset
  // would become part of the authored position.
  anchoredPosition = position_ - AnchorPoint() - clipShift_;
}

void RectTransform::SetClipShift(Vector3 shift) {
  if (Same(clipShift_, {shift.x, shift.y})) return;
  clipShift_ = {shift.x, shift.y};
  // The shift changes neither the size nor the anchored position, so the position alone is written
  // and the children need no new one.
  WritePosition(AnchorPoint() + anchoredPosition + clipShift_);
}

void RectTransform::TellSizeChanged() {
  for (Component* component : Owner().Components())
    if (auto* const listener = CastTo<SizeListener>(component)) listener->OnSizeChanged();
  Layout::MarkAfterSizeChange(*this);
}

void RectTransform::OnPlaced() {
  const Vector3 at = Owner().LocalPosition();
  if (!resolved_) {  // new on an object that stands somewhere already
    anchoredPosition = {at.x, at.y};
    return;
  }
  if (!Same({at.x, at.y}, position_)) ReadPosition();  // else it was turned or scaled
  MarkMoved();
}

// Keep::World reads the anchored position from where the object now stands; otherwise the stored
// values hold and the object moves to suit the new parent. The old parent's layout must be marked
// before OnEnabled replaces parentBefore_ with the new one.
void RectTransform::OnParentChanged(Keep keep) {
  if (keep == Keep::World) ReadPosition();
  Resolve();
  if (!Owner().IsActiveInScene()) return;
  Canvas::NoteOrderChange();  // there may be some below
  if (parentBefore_) Layout::MarkForRebuild(*parentBefore_);
  OnEnabled();
}

// The group that it stands in places the others anew.
void RectTransform::OnEnabled() {
  parentBefore_ = Ref<RectTransform>(ParentRect());
  if (parentBefore_) Layout::MarkForRebuild(*parentBefore_);
}

// ---- geometry ----

Rect RectTransform::LocalRect() const {
  // The pivot is the origin: a size of 200 by 100 with pivot (0.5, 1) gives {-100, -100, 200,
  // 100}.
  const Vector2 size = Size();
  return {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y};
}

std::array<Vector3, 4> RectTransform::WorldCorners() const {
  const Rect r = LocalRect();
  const Matrix& matrix = Owner().WorldMatrix();
  return {matrix.Point({r.x, r.y, 0}), matrix.Point({r.x, r.y + r.height, 0}),
          matrix.Point({r.x + r.width, r.y + r.height, 0}), matrix.Point({r.x + r.width, r.y, 0})};
}

Vector3 RectTransform::WorldCenter() const {
  const Vector2 center = LocalRect().Center();
  return Owner().ToWorld({center.x, center.y, 0});
}

Vector2 RectTransform::PointIn(const RectTransform& other, Vector2 localPoint) const {
  const Vector3 there = other.Owner().ToLocal(Owner().ToWorld({localPoint.x, localPoint.y, 0}));
  return {there.x, there.y};
}

Canvas* RectTransform::GetCanvas() const {
  for (const SceneObject* object = &Owner(); object; object = object->Parent().Get())
    if (const RectTransform* const rect = Of(*object); rect && rect->canvas_) return rect->canvas_;
  return nullptr;
}

// Climbs until a canvas answers NoteChange with true; one that answers false passes the change on
// to those above it.
void RectTransform::MarkChanged() const {
  for (const SceneObject* object = &Owner(); object; object = object->Parent().Get())
    if (const RectTransform* const rect = Of(*object); rect && rect->canvas_ && rect->canvas_->NoteChange()) return;
}

// ---- the window and the world ----

Vector2 RectTransform::WorldToScreen(Vector3 point, Ref<Camera> camera) {
  const Vector3 onScreen = camera ? camera->ToScreen(point) : point;
  return {onScreen.x, onScreen.y};
}

std::optional<Vector3> RectTransform::ScreenToWorld(Vector2 screenPoint, Ref<Camera> camera) const {
  // Without a camera world units are pixels, and the ray starts at the screen point itself and
  // runs straight forward.
  const Vector3 from = camera ? camera->Position() : Vector3{screenPoint.x, screenPoint.y, 0};
  const Vector3 direction = camera ? camera->DirectionThrough(screenPoint) : Vector3::Forward();
  const Vector3 normal = Owner().Forward();
  const float approach = Dot(direction, normal);
  if (std::abs(approach) < 1e-5f) return {};  // seen from its edge
  // The distance along the ray to the rectangle's plane. With a camera a negative one lies behind
  // the viewer; without one the plane may lie on either side of the start.
  const float ahead = Dot(Owner().Position() - from, normal) / approach;
  if (camera && ahead < 0) return {};
  return from + direction * ahead;
}

std::optional<Vector2> RectTransform::ScreenToLocal(Vector2 screenPoint, Ref<Camera> camera) const {
  const auto point = ScreenToWorld(screenPoint, camera);
  const Matrix& world = Owner().WorldMatrix();
  // A scale of zero on an axis flattens the rectangle to a line or a point, and then no single
  // local point belongs to a world point.
  const bool hasArea = Cross(world.Direction({1, 0, 0}), world.Direction({0, 1, 0})) != Vector3();
  if (!point || !hasArea) return {};
  const Vector3 local = Owner().ToLocal(*point);
  return Vector2{local.x, local.y};
}

bool RectTransform::ContainsScreenPoint(Vector2 screenPoint, Ref<Camera> camera) const {
  const auto point = ScreenToLocal(screenPoint, camera);
  return point && LocalRect().Contains(*point);
}

}  // namespace engine
