// A window onto a larger content that a finger moves: it follows the finger, glides on when let go, and springs back
// from beyond its ends. Of several fingers it follows the first; when that one leaves, another goes on from there.
#pragma once
#include <optional>

#include "engine/base/wired_event.h"
#include "engine/screen/rect_transform.h"
#include "engine/screen/touch.h"

namespace engine {

class ScrollView final : public Component, public DragHandler, public WheelHandler {
 public:
  enum class Ends { Springy, Firm, None };

  Ref<RectTransform> Content() const { return content; }
  void SetContent(Ref<RectTransform> rect);
  Ref<RectTransform> Viewport() const;  // its own rectangle unless it has another
  bool IsVertical() const { return vertical; }
  void SetAxes(bool moveHorizontally, bool moveVertically) { horizontal = moveHorizontally, vertical = moveVertically; }

  Vector2 Velocity() const { return velocity_; }  // units a second; y grows as the content moves up
  void SetVelocity(Vector2 velocity) { velocity_ = velocity; }
  void StopMovement() { velocity_ = {}; }

  // Where it stands between its ends: x from the left, y from the bottom, so that 1 is the top.
  Vector2 NormalizedPosition() const;
  void SetNormalizedPosition(Vector2 position);
  void SetHorizontalNormalizedPosition(float x) { SetNormalizedPosition({x, NormalizedPosition().y}); }
  void SetVerticalNormalizedPosition(float y) { SetNormalizedPosition({NormalizedPosition().x, y}); }

  // The normalised position, in the layout stage of every frame in which the content moved or changed its size, whoever
  // did it.
  WiredEvent<Vector2> onValueChanged;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateUpdate() override;
  void OnInitializePotentialDrag(Touch&) override { StopMovement(); }
  void OnBeginDrag(Touch& touch) override;
  void OnDrag(Touch& touch) override;
  void OnEndDrag(Touch& touch) override;
  void OnWheel(Touch& touch) override;

 private:
  friend class Layout;
  static bool TellAllMoved();  // those that can be seen; true when somebody heard of it
  struct Extent {
    Vector2 contentMin, contentMax, viewMin, viewMax;  // all in the viewport's space
  };
  bool IsSeen();
  void Follow(const Touch& touch);
  void NoteSpeed();
  Extent Measure() const;
  Vector2 Overshoot(Vector2 moved) const;  // how far the content would be beyond its ends
  void MoveContent(Vector2 by);

  Ref<RectTransform> content, viewport;
  bool horizontal = false, vertical = true;
  Ends ends = Ends::Springy;
  float elasticity = 0.1f;
  bool inertia = true;
  float decelerationRate = 0.135f;  // what is left of the speed after a second
  float wheelSpeed = 120;
  DESCRIBE(ScrollView, content, viewport, horizontal, vertical, ends, elasticity, inertia, decelerationRate, wheelSpeed,
           onValueChanged)

  struct State {  // while it stays the same there is nothing to do
    Vector2 position{NAN, NAN}, size, view;
    bool operator==(const State&) const = default;
  };
  State Now() const {
    const RectTransform& view = viewport ? *viewport : *RectTransform::Of(Owner());
    return {content->AnchoredPosition(), content->Size(), view.Size()};
  }

  Vector2 velocity_, dragStart_, contentStart_, lastPosition_;
  State told_, settled_;
  int64_t picture_ = 0;            // in which its speed was noted
  std::optional<int64_t> finger_;  // that drags it
  Ref<Canvas> ground_;             // with which it is drawn, and for which version of all grounds that holds
  uint32_t groundsVersion_ = UINT32_MAX;
};
DESCRIBE_ENUM(ScrollView::Ends, Springy, Firm, None)

}  // namespace engine
