// The ground on which screen elements are drawn: everything below its object, later siblings on top.
//
// A canvas at the top of a scene covers the window. One below another is a part of it, unless it overrides the sorting:
// then it is drawn, and takes touches, by its own order. Canvases with a higher order lie on top.
#pragma once
#include <memory>
#include <span>
#include <vector>

#include "engine/base/component.h"
#include "engine/base/sight.h"
#include "engine/motion/clip_targets.h"
#include "engine/screen/rect_transform.h"

namespace engine {

class CanvasPicture;

class Canvas final : public Component, public SizeListener, public Sighted {
 public:
  static constexpr int CreationOrder = -900;

  // Whether anybody could see or touch some of it now. Layout, painting, lists and touches leave all others alone.
  bool TakesPart() const;
  float Opacity() const;  // with all groups on it and above

  int SortingOrder() const { return sortingOrder; }
  void SetSortingOrder(int order);
  void SetOverridesSorting(bool overrides);
  // Stands in the world as an object among others, instead of lying on the window.
  bool IsInWorld() const;
  bool IsDrawnAlone() const;  // else it is drawn as a part of the one above

  // For conversions between the screen and its elements: none for a canvas that lies on the window.
  Ref<Camera> GetCamera() const;
  Canvas& TopCanvas();                                 // the outermost one around it, or itself
  static Canvas* GroundOf(const SceneObject& object);  // with which an element is drawn; null outside any
  static uint32_t GroundsVersion();                    // while it stays the same, so does the ground of every element
  float ScaleFactor() const;                           // pixels for each unit
  static float UnitsPerPixel(const SceneObject& object);  // of its ground, for the ways of fingers; 1 outside any
  void FitToWindow();                                     // at once; by itself when the window or its scaler changes

  // Those that are drawn by themselves, whether or not they take part.
  static std::span<Canvas* const> OnWindow();  // the lowest first
  static std::span<Canvas* const> InWorld();   // in no order
  // What a camera sees of the latter: the farthest first, and those that are never hidden last.
  static std::span<Canvas* const> InWorldBefore(const Camera& camera);

  Canvas();
  ~Canvas() override;
  void OnChecked() override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void OnMoved() override { placeIsOld_ = true; }
  void OnSizeChanged() override { placeIsOld_ = true; }
  void SetInSight(bool inSight) override { inSight_ = inSight; }  // else it takes no part

 private:
  friend class RectTransform;  // tells it of changes
  friend class Layout;         // keeps there what waits
  friend class ScreenPainter;  // and there what it drew
  bool NoteChange();           // true when nobody above needs to hear of it
  static void NoteOrderChange();
  bool IsInWindow() const;
  bool IsBeforeCamera() const;

  int sortingOrder = 0;
  bool overrideSorting = false;
  bool inWorld = false;  // an object of the world, such as a sign over a head; its scale says how large a unit is
  bool onTop = false;    // there, it is never hidden behind something
  DESCRIBE(Canvas, sortingOrder, overrideSorting, inWorld, onTop)

  mutable bool placeIsOld_ = true, inWindow_ = false;
  bool inSight_ = true;
  std::vector<Ref<RectTransform>> waitingLayouts_;
  bool changed_ = true;
  float drawnOpacity_ = 0;  // in this frame; 0: it isn't drawn
  std::unique_ptr<CanvasPicture> picture_;
};

// Fits a canvas to the window: lengths are given for a reference window and grow or shrink with the real one.
class CanvasScaler : public Component {
 public:
  static constexpr int CreationOrder = -890;

  Vector2 referenceResolution{1080, 2400};
  float matchWidthOrHeight = -1;  // 0: the width decides, 1: the height, between them both do; below 0 all of it fits
  DESCRIBE(CanvasScaler, referenceResolution, matchWidthOrHeight)

  float ScaleFor(Vector2 window) const;
  void Apply();  // after changing a value; by itself when the window changes
  void OnEnabled() override { Apply(); }
};

// Fades, switches off or lets touches through all elements below. Groups inside groups add up.
class CanvasGroup final : public Component, public ClipTinted {
 public:
  static constexpr int CreationOrder = -880;

  float Alpha() const { return alpha; }
  void SetAlpha(float value);
  void SetClipTint(Color tint) override;  // how an animation fades it, besides
  bool IsInteractable() const { return interactable; }
  void SetInteractable(bool value) { interactable = value; }
  bool BlocksTouches() const { return blocksTouches; }
  void SetBlocksTouches(bool value) { blocksTouches = value; }

  void OnEnabled() override { MarkChanged(); }
  void OnDisabled() override { MarkChanged(); }

  bool TakesTouchesBelow(bool above) const { return above && blocksTouches; }

  // Of the element, with all groups above it.
  static float AlphaOf(const SceneObject& object);
  static bool IsInteractable(const SceneObject& object);
  static bool TakesTouches(const SceneObject& object);

 private:
  friend class CanvasPicture;
  float SeenAlpha() const { return alpha * clipAlpha_; }
  template <class Visit>
  static void VisitGroupsOf(const SceneObject& object, Visit&& visit);  // upwards, until it answers false
  void MarkChanged();

  float alpha = 1;
  bool interactable = true, blocksTouches = true;
  DESCRIBE(CanvasGroup, alpha, interactable, blocksTouches)
  CALLABLE(CanvasGroup, SetAlpha, SetInteractable, SetBlocksTouches)
  float clipAlpha_ = 1;
};

}  // namespace engine
