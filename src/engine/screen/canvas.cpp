/*
 * Decides which canvases are drawn, in what order and how faded, and fits the topmost ones to the
 * window. Canvases enter the lists in grounds when enabled and leave them when disabled; a change
 * of order only raises a flag, and OnWindow sorts again when next asked. Nested canvases are parts
 * of the one above unless IsDrawnAlone says otherwise. Groups store nothing about their children:
 * alpha, interactability and touches are found by walking up the parents at each question.
 */
#include "engine/screen/canvas.h"

#include <algorithm>
#include <cmath>

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/picture/camera.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas_picture.h"

COMPONENT(engine::Canvas)
COMPONENT(engine::CanvasScaler)
COMPONENT(engine::CanvasGroup)

namespace engine {
namespace {

// inOrder is derived from running and holds only while orderIsOld is false. version goes up with
// each noted change, so a caller can compare numbers to see whether its own copy is old.
struct Grounds {
  std::vector<Canvas*> running;  // on the window, and those that are parts of others
  std::vector<Canvas*> inOrder;
  std::vector<Canvas*> inWorld;
  bool orderIsOld = true;
  uint32_t version = 0;
};
PerRun<Grounds> grounds;

size_t DepthOf(const SceneObject& object) {
  size_t depth = 0;
  for (Ref<SceneObject> above = object.Parent(); above; above = above->Parent()) ++depth;
  return depth;
}

// The later of two objects in the order of drawing is the one on top; what is above another lies under it.
bool IsDrawnBefore(const SceneObject& first, const SceneObject& second) {
  const SceneObject *a = &first, *b = &second;
  size_t depthOfA = DepthOf(*a), depthOfB = DepthOf(*b);
  // Noted before the climb, for the case that one is an ancestor of the other: both then meet at a
  // == b, and the ancestor is drawn first.
  const bool isAbove = depthOfA < depthOfB;
  for (; depthOfA > depthOfB; --depthOfA) a = a->Parent().Get();
  for (; depthOfB > depthOfA; --depthOfB) b = b->Parent().Get();
  if (a == b) return isAbove;
  for (; a->Parent() != b->Parent(); a = a->Parent().Get(), b = b->Parent().Get()) {
  }
  // Both are now siblings or roots. For A/x/y against A/z, y has climbed to x, and the places of x
  // and z under A decide; roots go by the place in their identity.
  return a->Parent() ? a->SiblingIndex() < b->SiblingIndex() : a->GetIdentity().place < b->GetIdentity().place;
}

bool LiesUnder(const Canvas* a, const Canvas* b) {
  if (a->SortingOrder() != b->SortingOrder()) return a->SortingOrder() < b->SortingOrder();
  return a != b && IsDrawnBefore(a->Owner(), b->Owner());
}

Canvas* CanvasAbove(const SceneObject& object) {
  const Ref<SceneObject> parent = object.Parent();
  return parent ? parent->GetInParents<Canvas>().Get() : nullptr;
}

Vector2 WindowSize() { return {static_cast<float>(Window::Size().x), static_cast<float>(Window::Size().y)}; }

}  // namespace

Canvas::Canvas() = default;
Canvas::~Canvas() = default;

// ---- its place among others ----

bool Canvas::IsInWorld() const {
  for (const Canvas* canvas = this; canvas; canvas = CanvasAbove(canvas->Owner()))
    if (canvas->inWorld) return true;
  return false;
}

bool Canvas::IsDrawnAlone() const {
  // A canvas in the world stands alone even inside another. On the window it needs either no
  // canvas above or its own sorting, and the latter doesn't count within a sign.
  const Canvas* const above = inWorld ? nullptr : CanvasAbove(Owner());
  return !above || (overrideSorting && !above->IsInWorld());  // a sign in the world is a single thing
}

Canvas& Canvas::TopCanvas() {
  Canvas* top = this;
  while (Canvas* const above = CanvasAbove(top->Owner())) top = above;
  return *top;
}

Canvas* Canvas::GroundOf(const SceneObject& object) {
  for (const SceneObject* at = &object; at; at = at->Parent().Get())
    if (const RectTransform* const rect = RectTransform::Of(*at);
        rect && rect->canvas_ && rect->canvas_->IsDrawnAlone())
      return rect->canvas_;
  return nullptr;
}

Ref<Camera> Canvas::GetCamera() const { return IsInWorld() ? Camera::Main() : Ref<Camera>(); }

void Canvas::NoteOrderChange() { grounds->orderIsOld = true, ++grounds->version; }
uint32_t Canvas::GroundsVersion() { return grounds->version; }

void Canvas::SetSortingOrder(int order) {
  if (std::exchange(sortingOrder, order) != order) NoteOrderChange();
}
void Canvas::SetOverridesSorting(bool overrides) {
  if (std::exchange(overrideSorting, overrides) == overrides) return;
  NoteOrderChange();
  NoteChange();
  // The parent's picture gains or loses this canvas as a part, so it has to be made again, too.
  if (RectTransform* const parent = RectTransform::Of(Owner())->ParentRect()) parent->MarkChanged();
}

std::span<Canvas* const> Canvas::OnWindow() {
  auto& inOrder = grounds->inOrder;
  if (!std::exchange(grounds->orderIsOld, false)) return inOrder;
  inOrder.clear();
  std::ranges::copy_if(grounds->running, std::back_inserter(inOrder), &Canvas::IsDrawnAlone);
  if (!std::ranges::is_sorted(inOrder, LiesUnder)) std::ranges::sort(inOrder, LiesUnder);
  return inOrder;
}

std::span<Canvas* const> Canvas::InWorld() { return grounds->inWorld; }

std::span<Canvas* const> Canvas::InWorldBefore(const Camera& camera) {
  struct Seen {
    float ahead;
    Canvas* canvas;
  };
  // Both are kept to save allocations; the returned span is overwritten by the next call.
  static std::vector<Seen> seen;
  static std::vector<Canvas*> result;
  seen.clear(), result.clear();
  for (Canvas* canvas : grounds->inWorld) {
    if (!camera.layers.Has(canvas->Owner().Layer()) || !canvas->TakesPart()) continue;
    const float ahead = camera.ToViewport(canvas->Position()).z;
    if (ahead > camera.nearest && ahead < camera.farthest) seen.push_back({ahead, canvas});
  }
  std::ranges::sort(seen, [](const Seen& a, const Seen& b) {
    // Far ones first, so that near ones cover them, and those with onTop after the others: 12
    // ahead, then 5, then one onTop at 20.
    return a.canvas->onTop != b.canvas->onTop ? b.canvas->onTop : a.ahead > b.ahead;
  });
  for (const Seen& one : seen) result.push_back(one.canvas);
  return result;
}

// ---- whether it takes part ----

bool Canvas::NoteChange() {
  changed_ = true;
  return IsDrawnAlone();
}

float Canvas::Opacity() const { return CanvasGroup::AlphaOf(Owner()); }

bool Canvas::TakesPart() const {
  constexpr float Faint = 0.002f;
  if (!IsRunning() || !inSight_ || !(inWorld ? IsBeforeCamera() : IsInWindow())) return false;
  // An invisible canvas still takes part while it catches touches.
  return Opacity() > Faint || CanvasGroup::TakesTouches(Owner());
}

// Signs on other layers than the main camera's are for others to look at.
bool Canvas::IsBeforeCamera() const {
  const Ref<Camera> camera = Camera::Main();
  if (!camera || !camera->layers.Has(Owner().Layer())) return true;
  const Vector3 at = camera->ToViewport(Position());
  return at.z > 0 && at.z < camera->farthest && at.x > -0.3f && at.x < 1.3f && at.y > -0.3f && at.y < 1.3f;
}

// What lies on it may reach beyond it by as much as its own size.
bool Canvas::IsInWindow() const {
  if (!std::exchange(placeIsOld_, false)) return inWindow_;
  const Rect r = RectTransform::Of(Owner())->LocalRect();
  const Matrix& place = Owner().WorldMatrix();
  const Vector3 a = place.Point({r.x, r.y, 0}), b = place.Point({r.x + r.width, r.y + r.height, 0});
  // Places count in window pixels here. A canvas 200 wide from -350 to -150 still counts, as -150
  // + 200 is not below 0; from -450 to -250 it doesn't.
  const Vector2 window = WindowSize(), size{std::abs(b.x - a.x), std::abs(b.y - a.y)};
  inWindow_ = std::max(a.x, b.x) + size.x >= 0 && std::min(a.x, b.x) - size.x <= window.x &&
              std::max(a.y, b.y) + size.y >= 0 && std::min(a.y, b.y) - size.y <= window.y;
  return inWindow_;
}

float Canvas::ScaleFactor() const { return std::abs(const_cast<Canvas*>(this)->TopCanvas().Owner().LocalScale().x); }
float Canvas::UnitsPerPixel(const SceneObject& object) {
  const Canvas* const ground = GroundOf(object);
  const float pixels = ground ? ground->ScaleFactor() : 1;
  return pixels > 0 ? 1 / pixels : 1;
}

// ---- life ----

void Canvas::OnChecked() { Owner().GetOrAdd<RectTransform>(); }

void Canvas::OnCreated() {
  const Ref<RectTransform> rect = Owner().GetOrAdd<RectTransform>();
  rect->canvas_ = this;
  // Only IsInWindow remembers its answer, and it serves canvases without inWorld; signs are
  // measured anew each time.
  if (!inWorld) Owner().ReportMovesTo(this);
  if (!IsInWorld() && &TopCanvas() == this) {
    Window::ShapeChanged().Add(this, &Canvas::FitToWindow);
    FitToWindow();
  }
}

void Canvas::FitToWindow() {
  // Asked again although OnCreated checked it: the canvas may have got a new parent since, and
  // CanvasScaler::Apply calls this for nested ones, too.
  if (IsInWorld() || &TopCanvas() != this) return;
  const Ref<CanvasScaler> scaler = Get<CanvasScaler>();
  const Vector2 window = WindowSize();
  const float scale = scaler ? scaler->ScaleFor(window) : 1;
  const Ref<RectTransform> rect = Get<RectTransform>();
  Owner().SetLocalScale({scale, scale, scale});
  rect->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rect->SetPivot({0.5f, 0.5f});
  // Size times scale fills the window: 1080 by 2400 at scale 2 gives 540 by 1200 units, placed at
  // (540, 1200).
  rect->SetSizeDelta(window / scale);
  Owner().SetLocalPosition({window.x / 2, window.y / 2, 0});
}

void Canvas::OnEnabled() {
  (inWorld ? grounds->inWorld : grounds->running).push_back(this);
  if (!inWorld) NoteOrderChange();
  RectTransform::Of(Owner())->MarkChanged();
}
void Canvas::OnDisabled() {
  for (auto* list : {&grounds->running, &grounds->inOrder, &grounds->inWorld}) std::erase(*list, this);
  RectTransform::Of(Owner())->MarkChanged();
}
void Canvas::OnDestroyed() {
  if (RectTransform* const rect = RectTransform::Of(Owner())) rect->canvas_ = nullptr;
}

// ---- scaler ----

float CanvasScaler::ScaleFor(Vector2 window) const {
  // Mixed as logarithms, so twice as large and half as large cancel out. A window of 1080 by 2400
  // on a reference of 540 by 600 gives 1 and 2, and a match of 0.5 gives 2 to the 1.5, about 2.83.
  // A negative match takes the smaller, so the whole reference fits.
  const float byWidth = std::log2(window.x / std::max(referenceResolution.x, 1.0f));
  const float byHeight = std::log2(window.y / std::max(referenceResolution.y, 1.0f));
  const float both = matchWidthOrHeight < 0 ? std::min(byWidth, byHeight) : Lerp(byWidth, byHeight, matchWidthOrHeight);
  return std::max(std::exp2(both), 0.01f);
}

void CanvasScaler::Apply() {
  if (const Ref<Canvas> canvas = Get<Canvas>()) canvas->FitToWindow();
}

// ---- groups ----

void CanvasGroup::SetAlpha(float value) {
  if (std::exchange(alpha, value) != value) MarkChanged();
}
void CanvasGroup::SetClipTint(Color tint) {
  if (std::exchange(clipAlpha_, tint.a) != tint.a) MarkChanged();
}
// Those on a canvas fade it when it is drawn.
void CanvasGroup::MarkChanged() {
  const RectTransform* const rect = RectTransform::Of(Owner());
  if (rect && !(rect->OwnCanvas() && rect->OwnCanvas()->IsDrawnAlone())) rect->MarkChanged();
}

template <class Visit>
void CanvasGroup::VisitGroupsOf(const SceneObject& object, Visit&& visit) {
  // From the object itself upwards, skipping groups that are switched off. visit returns false to
  // end the walk.
  for (const SceneObject* at = &object; at; at = at->Parent().Get())
    for (Component* component : at->Components()) {
      const auto* const group = CastTo<CanvasGroup>(component);
      if (!group || !group->IsEnabled()) continue;
      if (!visit(*group)) return;
    }
}

float CanvasGroup::AlphaOf(const SceneObject& object) {
  float result = 1;
  // Alphas multiply: 0.5 within 0.5 gives 0.25. At 0 nothing above can change the result, so the
  // walk ends.
  VisitGroupsOf(object, [&](const CanvasGroup& group) { return (result *= group.SeenAlpha()) > 0; });
  return result;
}
bool CanvasGroup::IsInteractable(const SceneObject& object) {
  bool result = true;
  // The assignment is also the answer: the first group that says no ends the walk.
  VisitGroupsOf(object, [&](const CanvasGroup& group) { return result = group.interactable; });
  return result;
}
bool CanvasGroup::TakesTouches(const SceneObject& object) {
  bool result = true;
  VisitGroupsOf(object, [&](const CanvasGroup& group) { return result = group.blocksTouches; });
  return result;
}

}  // namespace engine
