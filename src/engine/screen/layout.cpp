/*
 * Sizes are asked for from the bottom up and handed out from the top down, one axis at a time. A
 * change marks the topmost group that it can reach, and the mark waits in that element's canvas
 * until the layout stage empties the list, or until Rebuild or UpdateAll does so in the call.
 * Laying out can itself resize elements and so set new marks, which is why the loops here run in
 * limited rounds. Sources answer from what their last measuring found, so Measure has to come
 * before Arrange on the same axis.
 */
#include "engine/screen/layout.h"

#include <algorithm>

#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/screen/canvas.h"
#include "engine/screen/scroll_view.h"

COMPONENT(engine::LayoutElement)
COMPONENT(engine::ContentSizeFitter)

namespace engine {
namespace {

// Whose layout runs now: sizes that it sets ask for no further layout of its own elements.
PerRun<const RectTransform*> arranging(nullptr);

// Puts the former root back when it ends, so a Rebuild called from inside a layout leaves the
// outer one's mark intact.
struct Arranging {
  explicit Arranging(const RectTransform& root) : before(std::exchange(*arranging, &root)) {}
  ~Arranging() { *arranging = before; }
  const RectTransform* before;
};

// A fitter alone does not make a group: it sizes itself and leaves its children where they are.
bool IsGroup(const RectTransform& rect) {
  for (Component* component : rect.Owner().Components())
    if (const auto* const controller = CastTo<LayoutController>(component);
        controller && component->IsRunning() && controller->ArrangesChildren())
      return true;
  return false;
}
// Unlike IsGroup this also counts a fitter, whose element needs a layout even with no group around
// it.
bool IsLaidOut(const RectTransform& rect) {
  for (Component* component : rect.Owner().Components())
    if (CastTo<LayoutController>(component) && component->IsRunning()) return true;
  return false;
}

template <class Visit>
void VisitChildren(const RectTransform& rect, Visit&& visit) {
  for (SceneObject* child : rect.Owner().Children())
    if (RectTransform* const below = RectTransform::Of(*child); below && child->IsActive()) visit(*below);
}

// Children first: what a group asks for depends on what they ask for.
void Measure(const RectTransform& rect, Axis axis) {
  // The descent stops at an element that is no group. A group further down, below such an element,
  // is a root of its own and has its own mark.
  if (IsGroup(rect)) VisitChildren(rect, [axis](RectTransform& child) { Measure(child, axis); });
  for (Component* component : rect.Owner().Components())
    if (auto* const source = CastTo<LayoutSource>(component); source && component->IsRunning())
      source->MeasureLayout(axis);
}

// Parents first. An element that fits itself does so before its group arranges the children in it.
void Arrange(const RectTransform& rect, Axis axis) {
  for (const bool group : {false, true})
    for (Component* component : rect.Owner().Components())
      if (auto* const controller = CastTo<LayoutController>(component);
          controller && component->IsRunning() && controller->ArrangesChildren() == group)
        controller->Arrange(axis);
  if (IsGroup(rect)) VisitChildren(rect, [axis](RectTransform& child) { Arrange(child, axis); });
}

// The width is arranged before the height is measured, so a height may depend on the final width,
// as with text that wraps.
void LayOut(const RectTransform& rect) {
  const Arranging now(rect);
  for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    Measure(rect, axis);
    Arrange(rect, axis);
  }
}

// The strongest wish on one element, or 0 when no source has one. With 50 at priority 0, and 30
// and 40 at priority 1, the result is 40: the higher priority discards the 50, and the larger of
// its equals stays.
template <float (LayoutSource::*Wish)(Axis) const>
float Asked(const RectTransform& rect, Axis axis) {
  float result = 0;
  int highest = INT_MIN;
  for (Component* component : rect.Owner().Components()) {
    const auto* const source = CastTo<LayoutSource>(component);
    if (!source || !component->IsEnabled()) continue;
    const float wish = (source->*Wish)(axis);
    const int priority = source->LayoutPriority();
    // A negative wish is passed over before its priority counts. A LayoutElement that sets nothing
    // but a height, at priority 1, therefore doesn't hide the width that a text asks for at
    // priority 0.
    if (wish < 0 || priority < highest) continue;
    result = priority > highest ? wish : std::max(result, wish);
    highest = priority;
  }
  return result;
}

}  // namespace

float Layout::MinSize(const RectTransform& rect, Axis axis) { return Asked<&LayoutSource::MinSize>(rect, axis); }
float Layout::PreferredSize(const RectTransform& rect, Axis axis) {
  return std::max(MinSize(rect, axis), Asked<&LayoutSource::PreferredSize>(rect, axis));
}
float Layout::FlexibleSize(const RectTransform& rect, Axis axis) {
  return Asked<&LayoutSource::FlexibleSize>(rect, axis);
}

// ---- what waits ----

void Layout::MarkForRebuild(const RectTransform& rect) {
  // Climbs for as long as the parents are groups, since a new size may move everything up to the
  // last of them. A label in a row in a column marks the column. With no controller on the element
  // and no group above it, top stays null and nothing is queued.
  const RectTransform* top = IsLaidOut(rect) ? &rect : nullptr;
  for (const RectTransform* above = rect.ParentRect(); above && IsGroup(*above); above = above->ParentRect())
    top = above;
  // Sizes set during a layout come back here through OnSizeChanged. Without the second test the
  // running root would queue itself again in every round.
  if (!top || top == *arranging) return;
  Canvas* const canvas = Canvas::GroundOf(top->Owner());
  if (!canvas) return;
  auto& waiting = canvas->waitingLayouts_;
  const Ref<RectTransform> wanted(const_cast<RectTransform*>(top));
  if (std::ranges::find(waiting, wanted) == waiting.end()) waiting.push_back(wanted);
}

// For the parent's sake: a group has to place its children anew when one of them changes size.
// Controllers on the element itself mark it through their own OnSizeChanged.
void Layout::MarkAfterSizeChange(const RectTransform& rect) {
  if (!rect.Owner().IsActiveInScene()) return;
  if (const RectTransform* const parent = rect.ParentRect(); parent && IsGroup(*parent)) MarkForRebuild(rect);
}

// Counts the objects up to the root, itself included, so that an ancestor sorts before what is
// below it.
static size_t DepthOf(const Ref<RectTransform>& rect) {
  size_t depth = 0;
  for (const SceneObject* object = &rect->Owner(); object; object = object->Parent().Get()) ++depth;
  return depth;
}

// Works on a batch taken out of the canvas, so marks set meanwhile gather in the emptied list and
// form the next round. What is still there after the last round stays for the next call.
bool Layout::RunWaiting(Canvas& canvas) {
  constexpr int MostRounds = 10;  // a layout may change what another depends on
  bool any = false;
  std::vector<Ref<RectTransform>> waiting;
  for (int round = 0; round < MostRounds && !canvas.waitingLayouts_.empty(); ++round) {
    waiting.clear();
    waiting.swap(canvas.waitingLayouts_);
    std::erase_if(waiting, [](const Ref<RectTransform>& rect) { return !rect || !rect->Owner().IsActiveInScene(); });
    // Outer roots go first, because they may set the size that an inner one has to share out.
    if (waiting.size() > 1) std::ranges::sort(waiting, {}, DepthOf);
    for (const Ref<RectTransform>& rect : waiting)
      if (rect) LayOut(*rect), any = true;
  }
  waiting.clear();
  // Swapped back only into an empty list: after the last round it may still hold marks, which the
  // swap would lose.
  if (canvas.waitingLayouts_.empty()) waiting.swap(canvas.waitingLayouts_);  // which keeps its memory
  return any;
}

// Lays the element out whether or not it was marked, then the marked roots below it, which the
// descent from here may not reach. The loop runs over a copy, since these layouts can add to the
// canvas's own list.
void Layout::Rebuild(RectTransform& rect) {
  LayOut(rect);
  Canvas* const canvas = Canvas::GroundOf(rect.Owner());
  if (!canvas) return;
  // Groups that stand by themselves below it.
  const auto waiting = canvas->waitingLayouts_;
  for (const Ref<RectTransform>& other : waiting)
    if (other && other.Get() != &rect && other->Owner().IsBelow(rect.Owner())) LayOut(*other);
  std::erase_if(canvas->waitingLayouts_,
                [&](const Ref<RectTransform>& other) { return !other || other->Owner().IsBelow(rect.Owner()); });
}

// Of all canvases, or of those that take part. What hears of it may show and hide others.
bool Layout::RunWaiting(bool evenHidden) {
  // Shared by nested calls: an UpdateAll made from within a layout clears and refills this same
  // vector. The loop below therefore goes by index and reads the size anew at each step, where an
  // iterator could be left dangling.
  static std::vector<Canvas*> waiting;
  waiting.clear();
  for (const auto canvases : {Canvas::OnWindow(), Canvas::InWorld()})
    for (Canvas* canvas : canvases)
      if (!canvas->waitingLayouts_.empty() && (evenHidden || canvas->TakesPart())) waiting.push_back(canvas);
  bool any = false;
  for (size_t i = 0; i < waiting.size(); ++i)  // a layout may ask for all others
    if (waiting[i]->IsLive()) any = RunWaiting(*waiting[i]) || any;
  return any;
}

void Layout::UpdateAll() { RunWaiting(true); }

// ---- the stage of the frame ----

// What hears of a scrolled view may fill it with new elements: they belong into the same frame.
void Layout::RunStage() {
  constexpr int MostRounds = 5;
  for (int round = 0; round < MostRounds; ++round) {
    const bool changed = RunWaiting(false);
    // TellAllMoved stands first so that it runs even when the layout changed something. A quiet
    // frame ends after one round; marks left after the fifth wait for a later frame.
    if (!ScrollView::TellAllMoved() && !changed) break;
  }
}
static const Loop::Joined layouts(Stage::Layout, 0, &Layout::RunStage);

// ---- components ----

void LayoutPart::MarkForLayout() const {
  if (const RectTransform* const rect = RectTransform::Of(Owner())) Layout::MarkForRebuild(*rect);
}

// Reads what the sources on the same element ask for, its own group included, so these must have
// been measured on this axis. A parent group also calls it, to learn the size before the fitter
// has applied it.
float ContentSizeFitter::FittedSize(Axis axis) const {
  const RectTransform& rect = *RectTransform::Of(Owner());
  switch (axis == Axis::Horizontal ? horizontalFit : verticalFit) {
    case Fit::Unconstrained: break;
    case Fit::MinSize: return Layout::MinSize(rect, axis);
    case Fit::PreferredSize: return Layout::PreferredSize(rect, axis);
  }
  return rect.SizeAlong(axis);
}

void ContentSizeFitter::Arrange(Axis axis) {
  RectTransform& rect = *RectTransform::Of(Owner());
  const float size = FittedSize(axis);
  // Written only when it differs, so a fitted element causes no further size change. An
  // unconstrained axis gets its present size back and is left alone.
  if (size != rect.SizeAlong(axis)) axis == Axis::Horizontal ? rect.SetWidth(size) : rect.SetHeight(size);
}

}  // namespace engine
