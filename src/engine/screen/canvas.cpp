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

struct Grounds {
  std::vector<Canvas*> running;
  std::vector<Canvas*> inOrder;
  std::vector<const SceneObject*> tops;  // of all of them; while these stay the same, so does the order
  bool orderChanged = true;
  uint32_t families = 0;  // what the order was made for
};
PerRun<Grounds> grounds;

// The later of two objects in the order of drawing is the one on top.
bool IsDrawnBefore(const SceneObject& a, const SceneObject& b) {
  std::vector<const SceneObject*> above;
  for (const SceneObject* object = &a; object; object = object->Parent().Get()) above.push_back(object);
  const SceneObject* under = nullptr;
  for (const SceneObject* object = &b; object; under = object, object = object->Parent().Get()) {
    const auto common = std::ranges::find(above, object);
    if (common == above.end()) continue;
    if (common == above.begin()) return true;  // a is above b, so it lies under it
    return under && (*(common - 1))->SiblingIndex() < under->SiblingIndex();
  }
  return above.back()->GetIdentity().place < under->GetIdentity().place;
}

Vector2 WindowSize() { return {static_cast<float>(Window::Size().x), static_cast<float>(Window::Size().y)}; }

}  // namespace

Canvas::Canvas() = default;
Canvas::~Canvas() = default;

// ---- order ----

bool Canvas::IsDrawnAlone() const {
  const Ref<SceneObject> parent = Owner().Parent();
  return overrideSorting || inWorld || !parent || !parent->GetInParents<Canvas>();
}

Canvas& Canvas::TopCanvas() {
  Canvas* top = this;
  for (Ref<SceneObject> object = Owner().Parent(); object; object = object->Parent())
    if (const Ref<Canvas> canvas = object->Get<Canvas>()) top = canvas.Get();
  return *top;
}

Canvas* Canvas::GroundOf(const SceneObject& object) {
  for (const SceneObject* at = &object; at; at = at->Parent().Get())
    if (const RectTransform* const rect = RectTransform::Of(*at);
        rect && rect->canvas_ && rect->canvas_->IsDrawnAlone())
      return rect->canvas_;
  return nullptr;
}

bool Canvas::IsInWorld() const { return const_cast<Canvas*>(this)->TopCanvas().inWorld; }
Ref<Camera> Canvas::GetCamera() const { return IsInWorld() ? Camera::Main() : Ref<Camera>(); }

void Canvas::SetSortingOrder(int order) {
  if (std::exchange(sortingOrder, order) != order) grounds->orderChanged = true;
}
void Canvas::SetOverridesSorting(bool overrides) {
  if (std::exchange(overrideSorting, overrides) == overrides) return;
  grounds->orderChanged = true;
  NoteChange();
  if (RectTransform* const parent = RectTransform::Of(Owner())->ParentRect()) parent->MarkChanged();
}

const std::vector<Canvas*>& Canvas::InDrawOrder() {
  uint32_t families = 0;
  for (const SceneObject* top : grounds->tops) families += top->FamilyVersion();
  if (!grounds->orderChanged && families == grounds->families) return grounds->inOrder;

  grounds->orderChanged = false;
  grounds->inOrder.clear(), grounds->tops.clear();
  for (Canvas* canvas : grounds->running) {
    if (canvas->IsDrawnAlone()) grounds->inOrder.push_back(canvas);
    const SceneObject* const top = &canvas->TopCanvas().Owner();
    if (std::ranges::find(grounds->tops, top) == grounds->tops.end()) grounds->tops.push_back(top);
  }
  std::ranges::sort(grounds->inOrder, [](const Canvas* a, const Canvas* b) {
    if (a->sortingOrder != b->sortingOrder) return a->sortingOrder < b->sortingOrder;
    return a != b && IsDrawnBefore(a->Owner(), b->Owner());
  });
  grounds->families = 0;
  for (const SceneObject* top : grounds->tops) grounds->families += top->FamilyVersion();
  return grounds->inOrder;
}

// ---- what can be seen ----

bool Canvas::NoteChange() {
  changed_ = true;
  return IsDrawnAlone();
}

bool Canvas::IsVisible() {
  alpha_ = IsRunning() ? CanvasGroup::AlphaOf(Owner()) : 0;
  return seen_ = alpha_ > 0.002f && (inWorld ? IsBeforeCamera() : IsInWindow());
}

// Signs on other layers than the main camera's are for others to look at.
bool Canvas::IsBeforeCamera() const {
  const Ref<Camera> camera = Camera::Main();
  if (!camera || !camera->layers.Has(Owner().Layer())) return true;
  const Vector3 at = camera->ToViewport(Owner().Position());
  return at.z > 0 && at.z < camera->farthest && at.x > -0.3f && at.x < 1.3f && at.y > -0.3f && at.y < 1.3f;
}

// Children may reach beyond the canvas by as much as its own size.
bool Canvas::IsInWindow() const {
  const auto corners = RectTransform::Of(Owner())->WorldCorners();
  const Vector3 size = corners[2] - corners[0];
  const Vector2 window = WindowSize(), room{std::abs(size.x) / 2, std::abs(size.y) / 2};
  const Vector3 center = (corners[0] + corners[2]) / 2;
  return center.x + room.x * 2 >= 0 && center.x - room.x * 2 <= window.x && center.y + room.y * 2 >= 0 &&
         center.y - room.y * 2 <= window.y;
}

float Canvas::ScaleFactor() const { return std::abs(const_cast<Canvas*>(this)->TopCanvas().Owner().LocalScale().x); }

// ---- life ----

void Canvas::OnChecked() { Owner().GetOrAdd<RectTransform>(); }

void Canvas::OnCreated() {
  const Ref<RectTransform> rect = Owner().GetOrAdd<RectTransform>();
  rect->canvas_ = this;
  if (!inWorld && &TopCanvas() == this) {
    Window::ShapeChanged().Add(this, &Canvas::CoverWindow);
    CoverWindow();
  }
}

void Canvas::CoverWindow() {
  const Ref<CanvasScaler> scaler = Get<CanvasScaler>();
  const Vector2 window = WindowSize();
  const float scale = scaler ? scaler->ScaleFor(window) : 1;
  const Ref<RectTransform> rect = Get<RectTransform>();
  Owner().SetLocalScale({scale, scale, scale});
  rect->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rect->SetPivot({0.5f, 0.5f});
  rect->SetSizeDelta(window / scale);
  Owner().SetLocalPosition({window.x / 2, window.y / 2, 0});
}

void Canvas::OnEnabled() {
  grounds->running.push_back(this);
  grounds->orderChanged = true;
  RectTransform::Of(Owner())->MarkChanged();
}
void Canvas::OnDisabled() {
  std::erase(grounds->running, this);
  std::erase(grounds->inOrder, this);
  std::erase(grounds->tops, &Owner());
  grounds->orderChanged = true;
  RectTransform::Of(Owner())->MarkChanged();
}
void Canvas::OnDestroyed() {
  if (RectTransform* const rect = RectTransform::Of(Owner())) rect->canvas_ = nullptr;
}

// ---- scaler ----

float CanvasScaler::ScaleFor(Vector2 window) const {
  const float byWidth = std::log2(window.x / std::max(referenceResolution.x, 1.0f));
  const float byHeight = std::log2(window.y / std::max(referenceResolution.y, 1.0f));
  const float both = matchWidthOrHeight < 0 ? std::min(byWidth, byHeight) : Lerp(byWidth, byHeight, matchWidthOrHeight);
  return std::max(std::exp2(both), 0.01f);
}

void CanvasScaler::Apply() {
  if (const Ref<Canvas> canvas = Get<Canvas>(); canvas && &canvas->TopCanvas() == canvas.Get() && !canvas->IsInWorld())
    canvas->CoverWindow();
}

// ---- groups ----

void CanvasGroup::SetAlpha(float value) {
  if (std::exchange(alpha, value) != value) MarkChanged();
}
// Those on a canvas fade it when it is drawn.
void CanvasGroup::MarkChanged() {
  const RectTransform* const rect = RectTransform::Of(Owner());
  if (rect && !(rect->OwnCanvas() && rect->OwnCanvas()->IsDrawnAlone())) rect->MarkChanged();
}

template <class Visit>
void CanvasGroup::VisitGroupsOf(const SceneObject& object, Visit&& visit) {
  for (const SceneObject* at = &object; at; at = at->Parent().Get())
    for (Component* component : at->Components()) {
      const auto* const group = CastTo<CanvasGroup>(component);
      if (!group || !group->IsEnabled()) continue;
      if (!visit(*group) || group->ignoreParentGroups) return;
    }
}

float CanvasGroup::AlphaOf(const SceneObject& object) {
  float result = 1;
  VisitGroupsOf(object, [&](const CanvasGroup& group) { return (result *= group.alpha) > 0; });
  return result;
}
bool CanvasGroup::IsInteractable(const SceneObject& object) {
  bool result = true;
  VisitGroupsOf(object, [&](const CanvasGroup& group) { return result = group.interactable; });
  return result;
}
bool CanvasGroup::TakesTouches(const SceneObject& object) {
  bool result = true;
  VisitGroupsOf(object, [&](const CanvasGroup& group) { return result = group.blocksTouches; });
  return result;
}

}  // namespace engine
