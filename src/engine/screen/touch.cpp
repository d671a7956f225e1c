/*
 * Turns the window's raw touch and wheel events into calls on the handlers of scene objects. For
 * each event it searches the canvases from the top down for the object under the point, then
 * climbs the parents to the nearest one with the fitting handler. A finger goes through Press,
 * Move and Release, and its state is kept in the shared hand. Handlers may cancel the finger or
 * change the scene during any call, so the steps check isGone after telling and fix what they
 * still need beforehand.
 */
#include "engine/screen/touch.h"

#include <algorithm>
#include <map>
#include <memory>
#include <ranges>

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"

COMPONENT(engine::EventTrigger)

namespace engine {
namespace {

// ---- what lies under a point ----

class TouchProbe {
 public:
  TouchProbe(Vector2 point, Ref<Camera> camera) : point_(point), camera_(camera) {}

  // What is drawn later lies on top: the last child first, the object itself last.
  SceneObject* Find(SceneObject& object, bool takesTouches) const {
    Graphic* graphic = nullptr;
    for (Component* component : object.Components()) {
      if (!component->IsRunning()) continue;
      // A filter that refuses takes out the whole branch, children included.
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
      // A child canvas that is disabled or drawn alone is passed over here together with what lies
      // below it.
      if (rect && rect->OwnCanvas() && (!rect->OwnCanvas()->IsEnabled() || rect->OwnCanvas()->IsDrawnAlone())) continue;
      if (SceneObject* const found = Find(*child, takesTouches)) return found;
    }
    // An object that fails one of these tests lets the search go on to what lies beneath it.
    return graphic && takesTouches && graphic->IsTouchable() && IsOn(object) ? &object : nullptr;
  }

 private:
  bool IsOn(const SceneObject& object) const { return RectTransform::Of(object)->ContainsScreenPoint(point_, camera_); }
  Vector2 point_;
  Ref<Camera> camera_;
};

struct Found {
  Ref<SceneObject> object;
  Ref<Camera> camera;
};

// The lowest comes first. Filters may show and hide canvases on the way.
Found FindOn(std::span<Canvas* const> canvases, Vector2 point, Ref<Camera> camera) {
  const std::vector<Canvas*> grounds(canvases.begin(), canvases.end());
  for (Canvas* canvas : grounds | std::views::reverse) {
    if (!canvas->TakesPart()) continue;
    const TouchProbe probe(point, camera);
    if (SceneObject* const found = probe.Find(canvas->Owner(), CanvasGroup::TakesTouches(canvas->Owner())))
      return {Ref<SceneObject>(found), camera};
  }
  return {};
}

// Everything on the window lies above what stands in the world.
Found FindUnder(Vector2 point) {
  // Found without a camera; later code takes an empty camera to mean the window.
  if (const Found found = FindOn(Canvas::OnWindow(), point, {}); found.object) return found;
  const Ref<Camera> camera = Camera::Main();
  return camera ? FindOn(Canvas::InWorldBefore(*camera), point, camera) : Found{};
}

// ---- who hears of it ----

template <class Handler>
bool Handles(const SceneObject& object) {
  return std::ranges::any_of(object.Components(),
                             [](Component* component) { return component->IsRunning() && CastTo<Handler>(component); });
}
template <class Handler>
Ref<SceneObject> NearestWith(Ref<SceneObject> object) {
  // Begins with the object itself, so a touch on a label inside a button reaches the button.
  for (; object; object = object->Parent())
    if (Handles<Handler>(*object)) return object;
  return {};
}

template <class Handler, class Call>
void Tell(const Ref<SceneObject>& object, const char* what, Call call) {
  if (!object) return;
  const std::vector<Ref<Handler>> handlers = object->GetAll<Handler>();
  for (const Ref<Handler>& handler : handlers) {
    // An earlier handler may have destroyed or disabled this one, hence the check right before its
    // turn.
    if (!handler) continue;
    // A handler has to be a Component as well; the cast to a reference throws otherwise.
    Component& component = dynamic_cast<Component&>(*handler);
    if (component.IsRunning()) Guarded(component, what, [&] { call(*handler); });
  }
}
template <class Handler>
void Tell(const Ref<SceneObject>& object, const char* what, void (Handler::*method)(Touch&), Touch& touch) {
  Tell<Handler>(object, what, [&](Handler& handler) { (handler.*method)(touch); });
}

// Who hears of a touch may end it.
struct Finger : Touch {
  // Set at the start of Release. A Press or Move that is still running further up the stack sees
  // it and stops.
  bool isGone = false;
  bool mayClick = true;
  Vector2 aim;  // from where it lies to the small button that it means
};
struct Click {
  Ref<SceneObject> on;
  Vector2 at;
  // A second before the clock's zero, so that at the start no click seems recent: 0 - (-1) is more
  // than the 0.3 of Haste.
  double when = -1;
};
struct Hand {
  std::map<int64_t, std::shared_ptr<Finger>> fingers;
  Ref<SceneObject> selected;
  Click lastClick;
  double lastTouch = 0;
  bool isClicking = false;
};
PerRun<Hand> hand;

void TellClick(const Ref<SceneObject>& clicked, Touch& touch) {
  // Restores the former value instead of false, because a click handler may itself call
  // Touches::Click.
  const bool isWithinAnother = std::exchange(hand->isClicking, true);
  Tell(clicked, "pointer click", &ClickHandler::OnPointerClick, touch);
  hand->isClicking = isWithinAnother;
}

// Those above an element count as touched with it.
void MoveOver(Touch& touch, const Ref<SceneObject>& now) {
  // Stored before anybody is told, so handlers already see the new object. Both walks stop at an
  // ancestor shared by old and new: going from one label to another in the same button, the labels
  // hear of it and the button does not.
  const Ref<SceneObject> before = std::exchange(touch.over, now);
  if (before == now) return;
  for (Ref<SceneObject> object = before; object && !(now && now->IsBelow(*object)); object = object->Parent())
    Tell(object, "pointer exit", &HoverHandler::OnPointerExit, touch);
  for (Ref<SceneObject> object = now; object && !(before && before->IsBelow(*object)); object = object->Parent())
    Tell(object, "pointer enter", &HoverHandler::OnPointerEnter, touch);
}

// Emptied before the call, so that a handler that cancels the finger doesn't cause a second
// pointer up.
void LetGo(Touch& touch) { Tell(std::exchange(touch.pressed, {}), "pointer up", &ReleaseHandler::OnPointerUp, touch); }

// A hasty second tap, after what the first one clicked has made room for something else. Nobody means that. In the time
// of frames: one that came while the picture stood still is heard right after it.
bool IsMeantForWhatWasThere(const Finger& finger) {
  constexpr double Haste = 0.3;
  const Click& last = hand->lastClick;
  // A quarter of an inch, but at least 40 pixels: 100 at 400 dots per inch, 40 at 120.
  const float fingertip = std::max(40.0f, Window::Shape().dotsPerInch * 0.25f);
  // If the same thing can still be clicked at the old place, quick repeated taps count as usual.
  return Time::UnscaledNow() - last.when < Haste && Distance(finger.position, last.at) < fingertip &&
         NearestWith<ClickHandler>(FindUnder(last.at).object) != last.on;
}

// The order matters: WayToMeantButton leaves a touch alone from Button upwards.
enum class Aim { Nothing, Ground, Button, Stick };
// Only a small thing that is clicked can be missed. A stick is meant wherever it is touched.
Aim AimAt(Vector2 point) {
  const Found found = FindUnder(point);
  const Ref<SceneObject> pressed = NearestWith<PressHandler>(found.object);
  if (!pressed) return found.object ? Aim::Ground : Aim::Nothing;
  if (!Handles<ClickHandler>(*pressed)) return Aim::Stick;
  const float large = Window::Shape().dotsPerInch * 1.2f;
  const auto corners = RectTransform::Of(*pressed)->WorldCorners();
  const Vector3 size = corners[2] - corners[0];
  // On the window, something clickable over 1.2 inches both ways, 480 pixels at 400 dots per inch,
  // counts as ground, so a small button beside the finger wins over it. In the world size plays no
  // part.
  return !found.camera && size.x > large && size.y > large ? Aim::Ground : Aim::Button;
}

// A fingertip is wider than many a button: one that comes down just beside it on nothing, or on a ground that merely
// closes a screen, means the button.
Vector2 WayToMeantButton(Vector2 point) {
  // At 400 dots per inch this looks 24 pixels around the finger. The straight ways are tried
  // before the slanted ones, and the first that meets a button is taken.
  const float reach = Window::Shape().dotsPerInch * 0.06f;
  if (AimAt(point) >= Aim::Button) return {};
  for (const Vector2 way :
       {Vector2{0, 1}, {0, -1}, {1, 0}, {-1, 0}, {0.7f, 0.7f}, {-0.7f, 0.7f}, {0.7f, -0.7f}, {-0.7f, -0.7f}})
    if (AimAt(point + way * reach) == Aim::Button) return way * reach;
  return {};
}

void Press(Finger& finger) {
  // Asked first, before the handlers below can change what lies there. A tap judged too hasty
  // still presses and drags; only its click is dropped.
  finger.mayClick = !IsMeantForWhatWasThere(finger);
  // Kept for the whole touch. Move and Release add it when they search, while position remains
  // where the finger really is.
  finger.aim = WayToMeantButton(finger.position);
  const Found found = FindUnder(finger.position + finger.aim);
  finger.camera = found.camera;
  MoveOver(finger, found.object);
  // A press on something that can't be selected passes an empty object and so clears the
  // selection.
  Touches::Select(NearestWith<SelectHandler>(found.object));
  if (finger.isGone) return;
  finger.pressed = NearestWith<PressHandler>(found.object);
  Tell(finger.pressed, "pointer down", &PressHandler::OnPointerDown, finger);
  if (finger.isGone) return;
  // Something that can be clicked but not pressed is remembered too, since Release clicks only if
  // there is a pressed object. It is set after the pointer down, which it has no handler for.
  if (!finger.pressed) finger.pressed = NearestWith<ClickHandler>(found.object);
  finger.dragged = NearestWith<DragHandler>(found.object);
  Tell(finger.dragged, "potential drag", &DragHandler::OnInitializePotentialDrag, finger);
}

float DragThreshold() { return std::max(8.0f, Window::Shape().dotsPerInch * 0.05f); }

void Move(Finger& finger) {
  MoveOver(finger, FindUnder(finger.position + finger.aim).object);
  if (finger.isGone || !finger.dragged) return;
  if (!finger.dragging) {
    // A slider switches the threshold off and so follows from the first move.
    if (finger.useDragThreshold && Distance(finger.position, finger.pressPosition) < DragThreshold()) return;
    // A button inside a scroll view gets its pointer up here and is forgotten, so that no click
    // follows the scrolling. Where the same object is pressed and dragged, as with a slider, it
    // stays pressed.
    if (finger.pressed != finger.dragged) LetGo(finger);
    if (finger.isGone) return;
    finger.dragging = true;
    Tell(finger.dragged, "begin drag", &DragHandler::OnBeginDrag, finger);
  }
  if (!finger.isGone) Tell(finger.dragged, "drag", &DragHandler::OnDrag, finger);
}

void Release(Finger& finger, bool mayClick) {
  finger.isGone = true;
  if (mayClick) MoveOver(finger, FindUnder(finger.position + finger.aim).object);
  // Both are settled before LetGo, which empties pressed and whose handlers may change what lies
  // under the finger.
  const Ref<SceneObject> pressed = finger.pressed;
  const Ref<SceneObject> clicked =
      mayClick && finger.mayClick && pressed ? NearestWith<ClickHandler>(finger.over) : nullptr;
  LetGo(finger);
  // Press and release must lead to the same clickable object; sliding off a button before letting
  // go clicks nothing.
  if (clicked && clicked == NearestWith<ClickHandler>(pressed)) {
    hand->lastClick = {clicked, finger.position, Time::UnscaledNow()};
    TellClick(clicked, finger);
  }
  if (std::exchange(finger.dragging, false)) Tell(finger.dragged, "end drag", &DragHandler::OnEndDrag, finger);
  // A lifted finger is over nothing, so what it was on hears its exit last.
  MoveOver(finger, {});
}

void OnTouched(const TouchEvent& event) {
  using Phase = TouchEvent::Phase;
  auto& fingers = hand->fingers;
  hand->lastTouch = Time::RealNow();
  if (event.phase == Phase::Pressed) {
    // Should a finger with this number still be down, it is ended properly before its entry is
    // replaced.
    Touches::Cancel(event.finger);
    const auto finger = std::make_shared<Finger>();
    finger->finger = event.finger;
    finger->position = finger->pressPosition = event.position;
    fingers[event.finger] = finger;
    return Press(*finger);
  }
  const auto found = fingers.find(event.finger);
  if (found == fingers.end()) return;
  // Holds the finger while its handlers run, even if one of them removes it from the map.
  const std::shared_ptr<Finger> finger = found->second;
  finger->delta = event.position - finger->position;
  finger->position = event.position;
  if (event.phase == Phase::Moved) return Move(*finger);
  // Removed first, so that a handler calling Cancel for this finger finds nothing and Release runs
  // once.
  fingers.erase(found);
  // Phases other than Pressed, Moved and Released end the touch without a click.
  Release(*finger, event.phase == Phase::Released);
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

// Exists for its initialiser, which signs both functions up with the window.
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
  // Changed before the calls, so that handlers asking for Selected get the new one, and selecting
  // it again from there does nothing.
  const Ref<SceneObject> before = std::exchange(hand->selected, object);
  Tell<SelectHandler>(before, "deselect", [](SelectHandler& handler) { handler.OnDeselect(); });
  Tell<SelectHandler>(object, "select", [](SelectHandler& handler) { handler.OnSelect(); });
}

void Touches::Cancel(int64_t finger) {
  const auto found = hand->fingers.find(finger);
  if (found == hand->fingers.end()) return;
  const std::shared_ptr<Finger> cancelled = found->second;
  hand->fingers.erase(found);
  Release(*cancelled, false);
}

// A finger that rests without moving sends no events, so the time counts only when none is down.
double Touches::SecondsUntouched() { return hand->fingers.empty() ? Time::RealNow() - hand->lastTouch : 0; }

bool Touches::IsClicking() { return hand->isClicking; }

bool Touches::Click(const Ref<SceneObject>& element) {
  const RectTransform* const rect = element ? RectTransform::Of(*element) : nullptr;
  const Canvas* const canvas = element ? Canvas::GroundOf(*element) : nullptr;
  if (!rect || !canvas) return false;
  const Vector2 middle = RectTransform::WorldToScreen(rect->WorldCenter(), canvas->GetCamera());
  const Found found = FindUnder(middle);
  // Refuses when the middle is covered by something else or lies where a real touch wouldn't reach
  // the element. No pointer down or up is told, and lastClick stays as it was.
  if (NearestWith<ClickHandler>(found.object) != element) return false;
  Touch touch{.position = middle, .pressPosition = middle, .camera = found.camera, .over = found.object};
  TellClick(element, touch);
  return true;
}

}  // namespace engine
