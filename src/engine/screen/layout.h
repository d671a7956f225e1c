// How groups of elements share out their room. Layout happens once a frame, only where something changed, and only on
// screens that can be seen; Rebuild and UpdateAll do it in the call.
#pragma once
#include "engine/screen/rect_transform.h"

namespace engine {

// What an element asks of the group that lays it out. Negative: it does not mind. Higher priorities win; among equal
// ones the largest.
class LayoutSource {
 public:
  virtual void MeasureLayout(Axis) {}  // before it is asked, children first
  virtual float MinSize(Axis) const { return -1; }
  virtual float PreferredSize(Axis) const { return -1; }
  virtual float FlexibleSize(Axis) const { return -1; }  // a share of the room that is left over
  virtual int LayoutPriority() const { return 0; }

 protected:
  ~LayoutSource() = default;
};

// Decides sizes and places: of its children, or of itself. Parents before children, first all widths, then all heights.
class LayoutController {
 public:
  virtual void Arrange(Axis axis) = 0;
  virtual bool ArrangesChildren() const { return true; }

 protected:
  ~LayoutController() = default;
};

class Layout {
 public:
  // At the layout of this frame, or of the first in which its screen is seen. Harmless where nothing lays it out.
  static void MarkForRebuild(const RectTransform& rect);
  static void Rebuild(RectTransform& rect);  // now: it and all below
  static void UpdateAll();                   // now: everything that waits, on hidden screens too

  // What the sources on the element ask for.
  static float MinSize(const RectTransform& rect, Axis axis);
  static float PreferredSize(const RectTransform& rect, Axis axis);  // at least the minimum
  static float FlexibleSize(const RectTransform& rect, Axis axis);

  static void RunStage();

 private:
  friend class RectTransform;
  static void MarkAfterSizeChange(const RectTransform& rect);
  static bool RunWaiting(Canvas& canvas);  // true when there was something
  static bool RunWaiting(bool evenHidden);
};

// A component of the layout. Whoever writes one of its values gets a new layout: at that of this frame, or at once with
// Layout::Rebuild.
class LayoutPart : public Component {
 public:
  void OnEnabled() override { MarkForLayout(); }
  void OnDisabled() override { MarkForLayout(); }

 protected:
  void MarkForLayout() const;
  template <class T>
  void Write(T& field, const T& value) {
    if (field == value) return;
    field = value;
    MarkForLayout();
  }
};

// Asks for sizes by hand. Values below 0 are not asked for.
class LayoutElement : public LayoutPart, public LayoutSource {
 public:
  float MinWidth() const { return minWidth; }
  void SetMinWidth(float value) { Write(minWidth, value); }
  float MinHeight() const { return minHeight; }
  void SetMinHeight(float value) { Write(minHeight, value); }
  float PreferredWidth() const { return preferredWidth; }
  void SetPreferredWidth(float value) { Write(preferredWidth, value); }
  float PreferredHeight() const { return preferredHeight; }
  void SetPreferredHeight(float value) { Write(preferredHeight, value); }
  float FlexibleWidth() const { return flexibleWidth; }
  void SetFlexibleWidth(float value) { Write(flexibleWidth, value); }
  float FlexibleHeight() const { return flexibleHeight; }
  void SetFlexibleHeight(float value) { Write(flexibleHeight, value); }
  void SetLayoutPriority(int value) { Write(layoutPriority, value); }
  bool IgnoresLayout() const { return ignoreLayout; }  // groups leave the element alone
  void SetIgnoresLayout(bool value) { Write(ignoreLayout, value); }

  float MinSize(Axis axis) const override { return axis == Axis::Horizontal ? minWidth : minHeight; }
  float PreferredSize(Axis axis) const override { return axis == Axis::Horizontal ? preferredWidth : preferredHeight; }
  float FlexibleSize(Axis axis) const override { return axis == Axis::Horizontal ? flexibleWidth : flexibleHeight; }
  int LayoutPriority() const override { return layoutPriority; }

 protected:
  float minWidth = -1, minHeight = -1, preferredWidth = -1, preferredHeight = -1, flexibleWidth = -1,
        flexibleHeight = -1;
  int layoutPriority = 1;
  bool ignoreLayout = false;
  DESCRIBE(LayoutElement, minWidth, minHeight, preferredWidth, preferredHeight, flexibleWidth, flexibleHeight,
           layoutPriority, ignoreLayout)
};

// Fits its own rectangle to what its text, picture or group asks for.
class ContentSizeFitter final : public LayoutPart, public LayoutController, public SizeListener {
 public:
  enum class Fit { Unconstrained, MinSize, PreferredSize };

  void SetHorizontalFit(Fit value) { Write(horizontalFit, value); }
  void SetVerticalFit(Fit value) { Write(verticalFit, value); }

  float FittedSize(Axis axis) const;  // the present one where it leaves it alone
  void Arrange(Axis axis) override;
  bool ArrangesChildren() const override { return false; }
  void OnSizeChanged() override { MarkForLayout(); }  // by somebody else: a parent that it fills

 private:
  Fit horizontalFit = Fit::Unconstrained, verticalFit = Fit::Unconstrained;
  DESCRIBE(ContentSizeFitter, horizontalFit, verticalFit)
};
DESCRIBE_ENUM(ContentSizeFitter::Fit, Unconstrained, MinSize, PreferredSize)

}  // namespace engine
