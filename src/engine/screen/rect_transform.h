// The rectangle of a screen element. Its anchors are fractions of the parent's rectangle; where they differ, it
// stretches.
//
//   "RectTransform": {"place": "top", "anchoredPosition": [0, -40], "sizeDelta": [600, 120]}
//   "RectTransform": {"place": "fill", "margins": [20, 20, 20, 20]}   // left, top, right, bottom, where it stretches
//
// It decides its object's local position. Code may also place the object itself: the anchored position then follows.
// y grows upwards. Positions and sizes are up to date at every moment, also on templates and switched off objects;
// only what layout groups decide waits for the layout of the frame, or for Layout::Rebuild.
#pragma once
#include <array>
#include <optional>
#include <string>

#include "engine/base/component.h"
#include "engine/base/math.h"
#include "engine/motion/clip_targets.h"

namespace engine {

class Camera;
class Canvas;

enum class Axis { Horizontal, Vertical };
DESCRIBE_ENUM(Axis, Horizontal, Vertical)

// A component that wants to know when the size of its own rectangle changed.
class SizeListener {
 public:
  virtual void OnSizeChanged() = 0;

 protected:
  ~SizeListener() = default;
};

class RectTransform final : public Component, public Placer, public ClipShifted {
 public:
  static constexpr int CreationOrder = -1000;

  // Null when the object is no screen element.
  static RectTransform* Of(const SceneObject& object) { return static_cast<RectTransform*>(object.GetPlacer()); }

  Vector2 AnchorMin() const { return anchorMin; }
  Vector2 AnchorMax() const { return anchorMax; }
  Vector2 Pivot() const { return pivot; }
  Vector2 AnchoredPosition() const { return anchoredPosition; }  // of the pivot, from the anchors
  Vector2 SizeDelta() const { return sizeDelta; }                // what the size has beyond the anchors' distance
  Vector2 OffsetMin() const {
    return anchoredPosition - sizeDelta * pivot;
  }  // of the lower left corner from its anchor
  Vector2 OffsetMax() const { return anchoredPosition + sizeDelta * (Vector2{1, 1} - pivot); }
  // Setting one keeps the other stored values.
  void SetAnchors(Vector2 min, Vector2 max) { anchorMin = min, anchorMax = max, Resolve(); }
  void SetPivot(Vector2 value) { pivot = value, Resolve(); }
  void SetAnchoredPosition(Vector2 value) { anchoredPosition = value, Resolve(); }
  void SetSizeDelta(Vector2 value) { sizeDelta = value, Resolve(); }
  void SetOffsetMin(Vector2 value);
  void SetOffsetMax(Vector2 value);
  // As "place" in content: "center", "top", "left", "top-left", ..., "fill", and "fill-top", "fill-left" for bars and
  // columns.
  void SetPlace(std::string_view name);

  Vector2 Size() const { return Resolved().size_; }
  float Width() const { return Size().x; }
  float Height() const { return Size().y; }
  float SizeAlong(Axis axis) const { return axis == Axis::Horizontal ? Width() : Height(); }
  void SetSize(Vector2 size);  // under the present anchors
  void SetWidth(float width) { SetSize({width, Height()}); }
  void SetHeight(float height) { SetSize({Width(), height}); }
  Rect LocalRect() const;  // around the pivot
  // Pins it to the left or top edge of its parent: how layouts place their children.
  void SetInsetAndSize(Axis axis, float inset, float size);

  // Corners: lower left, upper left, upper right, lower right.
  std::array<Vector3, 4> WorldCorners() const;
  Vector3 WorldCenter() const;
  Vector2 PointIn(const RectTransform& other,
                  Vector2 localPoint) const;  // a point of this one, seen from another's pivot

  // Screen points are pixels from the lower left corner. The camera is the canvas's: Canvas::GetCamera().
  std::optional<Vector2> ScreenToLocal(Vector2 screenPoint, Ref<Camera> camera = {}) const;
  std::optional<Vector3> ScreenToWorld(Vector2 screenPoint, Ref<Camera> camera = {}) const;  // on the rectangle's plane
  static Vector2 WorldToScreen(Vector3 point, Ref<Camera> camera = {});
  bool ContainsScreenPoint(Vector2 screenPoint, Ref<Camera> camera = {}) const;

  RectTransform* ParentRect() const;
  Canvas* OwnCanvas() const { return canvas_; }
  Canvas* GetCanvas() const;  // the nearest one, on this object or above; null outside any

  void SetClipShift(Vector3 shift) override;  // by an animation, from the anchored position

  // Something below looks different now: its canvas draws itself anew. Elements call it themselves.
  void MarkChanged() const;

  void OnChecked() override;
  void OnCreated() override { Resolved(); }
  void OnEnabled() override;
  void OnDisabled() override { OnEnabled(); }
  void OnPlaced() override;
  void OnParentChanged(Keep keep) override;

 private:
  friend class Canvas;
  const RectTransform& Resolved() const {
    if (!resolved_) const_cast<RectTransform*>(this)->Resolve();
    return *this;
  }
  void Resolve();
  bool ResolveTree();  // true when more than its place changed
  void MarkMoved() const;
  void WritePosition(Vector2 position);
  void ReadPosition();
  void TellSizeChanged();
  Vector2 AnchorPoint() const;  // where the anchored position is measured from, in the parent's space

  Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
  Vector2 anchoredPosition, sizeDelta{100, 100};
  std::string place;               // applied once, when a template is checked
  std::optional<Vector4> margins;  // the same
  DESCRIBE(RectTransform, anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta, place, margins)

  Vector2 clipShift_;
  Vector2 size_, resolvedPivot_, position_;  // as they follow from the values above
  bool resolved_ = false;
  Ref<RectTransform> parentBefore_;
  Canvas* canvas_ = nullptr;  // on the same object
};

}  // namespace engine
