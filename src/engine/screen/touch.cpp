#include "engine/screen/touch.h"

#include <algorithm>
#include <map>
#include <ranges>

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/picture/camera.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"

COMPONENT(engine::EventTrigger)

namespace engine {

// ---- what lies under a point ----

class TouchProbe {
 public:
  TouchProbe(Vector2 point, Ref<Camera> camera) : point_(point), camera_(camera) {}

  // What is drawn later lies on top: the last child first, the object itself last.
  SceneObject* Find(SceneObject& object, bool takesTouches) const {
    Graphic* graphic = nullptr;
    for (Component* component : object.Components()) {
      if (!component->IsRunning()) continue;
      if (auto* const filter = CastTo<TouchFilter>(component); filter && !filter->CatchesTouch(point_, camera_))
        return nullptr;
      if (auto* const drawn = CastTo<Graphic>(component))
        graphic = drawn;
      else if (const auto* const group = CastTo<CanvasGroup>(component))
        takesTouches = group->TakesTouchesBelow(takesTouches);
      else if (CastTo<Mask>(component) && !IsOn(object))
        return nullptr;
    }
    for (SceneObject* child : object.Children() | std::views::reverse) {
      if (!child->IsActive()) continue;
      const RectTransform* const rect = RectTransform::Of(*child);
      if (rect && rect->OwnCanvas() && (!rect->OwnCanvas()->IsEnabled() || rect->OwnCanvas()->IsDrawnAlone())) continue;
      if (SceneObject* const found = Find(*child, takesTouches)) return found;
    }
    return graphic && takesTouches && graphic->IsTouchable() && IsOn(object) ? &object : nullptr;
  }

 private:
  bool IsOn(const SceneObject& object) const { return RectTransform::Of(object)->ContainsScreenPoint(point_, camera_); }
  Vector2 point_;
  Ref<Camera> camera_;
};

namespace {

struct Found {
  Ref<SceneObject> object;
  Ref<Camera> camera;
};

// Everything on the window lies above what stands in the world.
Found FindUnder(Vector2 point) {
  const std::vector<Canvas*> grounds = Canvas::InDrawOrder();
  for (const bool inWorld : {false, true})
    for (Canvas* canvas : grounds | std::views::reverse) {
      if (!canvas->IsRunning() || canvas->IsInWorld() != inWorld) continue;
      const Ref<Camera> camera = canvas->GetCamera();
      if (inWorld && !camera) continue;
      if (SceneObject* const found =
              TouchProbe(point, camera).Find(canvas->Owner(), CanvasGroup::TakesTouches(canvas->Owner())))
        return {Ref<SceneObject>(found), camera};
    }
  return {};
}

// ---- who hears of it ----

template <class Handler>
bool Handles(const SceneObject& object) {
  return std::ranges::any_of(object.Components(),
                             [](Component* component) { return component->IsRunning() && CastTo<Handler>(component); });
}
template <class Handler>
Ref<SceneObject> NearestWith(Ref<SceneObject> object) {
  for (; object; object = object->Parent())
    if (Handles<Handler>(*object)) return object;
  return {};
}

template <class Handler, class Call>
void Tell(const Ref<SceneObject>& object, const char* what, Call call) {
  if (!object) return;
  const std::vector<Ref<Handler>> handlers = object->GetAll<Handler>();
  for (const Ref<Handler>& handler : handlers) {
    if (!handler) continue;
    Component& component = dynamic_cast<Component&>(*handler);
    if (component.IsRunning()) Guarded(component, what, [&] { call(*handler); });
  }
}
template <class Handler>
void Tell(const Ref<SceneObject>& object, const char* what, void (Handler::*method)(Touch&), Touch& touch) {
  Tell<Handler>(object, what, [&](Handler& handler) { (handler.*method)(touch); });
}

struct Hand {
  std::map<int64_t, Touch> touches;
  Ref<SceneObject> selected;
};
PerRun<Hand> hand;

// Those above an element count as touched with it.
void MoveOver(Touch& touch, const Ref<SceneObject>& now) {
  const Ref<SceneObject> before = std::exchange(touch.over, now);
  if (before == now) return;
  for (Ref<SceneObject> object = before; object && !(now && now->IsBelow(*object)); object = object->Parent())
    Tell(object, "pointer exit", &HoverHandler::OnPointerExit, touch);
  for (Ref<SceneObject> object = now; object && !(before && before->IsBelow(*object)); object = object->Parent())
    Tell(object, "pointer enter", &HoverHandler::OnPointerEnter, touch);
}

void LetGo(Touch& touch) { Tell(std::exchange(touch.pressed, {}), "pointer up", &ReleaseHandler::OnPointerUp, touch); }

void Press(Touch& touch) {
  const Found found = FindUnder(touch.position);
  touch.camera = found.camera;
  MoveOver(touch, found.object);
  Touches::Select(NearestWith<SelectHandler>(found.object));
  touch.pressed = NearestWith<PressHandler>(found.object);
  Tell(touch.pressed, "pointer down", &PressHandler::OnPointerDown, touch);
  if (!touch.pressed) touch.pressed = NearestWith<ClickHandler>(found.object);
  touch.dragged = NearestWith<DragHandler>(found.object);
  Tell(touch.dragged, "potential drag", &DragHandler::OnInitializePotentialDrag, touch);
}

float DragThreshold() { return std::max(8.0f, Window::Shape().dotsPerInch * 0.05f); }

void Move(Touch& touch) {
  MoveOver(touch, FindUnder(touch.position).object);
  if (!touch.dragged) return;
  if (!touch.dragging) {
    if (touch.useDragThreshold && Distance(touch.position, touch.pressPosition) < DragThreshold()) return;
    touch.dragging = true;
    if (touch.pressed != touch.dragged) LetGo(touch);
    Tell(touch.dragged, "begin drag", &DragHandler::OnBeginDrag, touch);
  }
  Tell(touch.dragged, "drag", &DragHandler::OnDrag, touch);
}

void Release(Touch& touch, bool mayClick) {
  if (mayClick) MoveOver(touch, FindUnder(touch.position).object);
  const Ref<SceneObject> pressed = touch.pressed;
  const Ref<SceneObject> clicked = mayClick && pressed ? NearestWith<ClickHandler>(touch.over) : nullptr;
  LetGo(touch);
  if (clicked && clicked == NearestWith<ClickHandler>(pressed))
    Tell(clicked, "pointer click", &ClickHandler::OnPointerClick, touch);
  if (std::exchange(touch.dragging, false)) Tell(touch.dragged, "end drag", &DragHandler::OnEndDrag, touch);
  MoveOver(touch, {});
}

void OnTouched(const TouchEvent& event) {
  using Phase = TouchEvent::Phase;
  auto& touches = hand->touches;
  if (event.phase == Phase::Pressed) {
    Touches::Cancel(event.finger);
    touches[event.finger] = {.finger = event.finger, .position = event.position, .pressPosition = event.position};
    return Press(touches[event.finger]);
  }
  const auto found = touches.find(event.finger);
  if (found == touches.end()) return;
  Touch& touch = found->second;
  touch.delta = event.position - touch.position;
  touch.position = event.position;
  if (event.phase == Phase::Moved) return Move(touch);
  Touch last = touch;
  touches.erase(found);
  Release(last, event.phase == Phase::Released);
}

void OnWheeled(const WheelEvent& event) {
  const Found found = FindUnder(event.position);
  Touch touch{.position = event.position,
              .pressPosition = event.position,
              .camera = found.camera,
              .over = found.object,
              .wheel = event.steps};
  Tell(NearestWith<WheelHandler>(found.object), "wheel", &WheelHandler::OnWheel, touch);
}

const bool listening = [] {
  Window::Touched().Add(&OnTouched);
  Window::Wheeled().Add(&OnWheeled);
  return true;
}();

}  // namespace

// ---- for everybody ----

Ref<SceneObject> Touches::ElementAt(Vector2 screenPoint) { return FindUnder(screenPoint).object; }
Ref<SceneObject> Touches::Selected() { return hand->selected; }

void Touches::Select(Ref<SceneObject> object) {
  if (hand->selected == object) return;
  const Ref<SceneObject> before = std::exchange(hand->selected, object);
  Tell<SelectHandler>(before, "deselect", [](SelectHandler& handler) { handler.OnDeselect(); });
  Tell<SelectHandler>(object, "select", [](SelectHandler& handler) { handler.OnSelect(); });
}

void Touches::Cancel(int64_t finger) {
  const auto found = hand->touches.find(finger);
  if (found == hand->touches.end()) return;
  Touch touch = found->second;
  hand->touches.erase(found);
  Release(touch, false);
}

}  // namespace engine
