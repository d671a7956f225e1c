/*
 * Draws a panel of timings over the running game and lets developers change the time scale. One
 * object is made on demand and kept across scenes. At each late update it draws the trigger button
 * and the panel anew, each under its own flag, so the panel can be shown without the button.
 */
#include "devtools/account/debug_overlay.h"

#include "engine/base/format.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/scene.h"
#include "engine/base/time.h"
#include "engine/picture/window.h"
#include "engine/screen/overlay.h"
#include "player/player_instance.h"

COMPONENT(game::DebugOverlay)

namespace game {
namespace {

PerRun<Ref<DebugOverlay>> instance;
constexpr Color Usual{0.75f, 0.8f, 0.9f, 0.9f}, Chosen{0.55f, 0.85f, 0.5f, 0.9f};

}  // namespace

Ref<DebugOverlay> DebugOverlay::Instance() { return *instance; }

void DebugOverlay::StartOverlay() {
  if (*instance) return;
  const Ref<SceneObject> object = SceneObject::Make(Name);
  *instance = object->Add<DebugOverlay>();
  KeepAcrossScenes(object);
}

void DebugOverlay::OnLateUpdate() {
  // A hundredth of the window's height, so the layout grows with the window: at 1080 pixels a unit
  // is 10.8 and the trigger is 32.4 high.
  const float unit = static_cast<float>(Window::Size().y) / 100;
  if (hasTrigger_ && Overlay::Button({unit, 8 * unit, 6 * unit, 3 * unit}, isPanelShown_ ? "×" : "DBG",
                                     {.color = Usual, .size = static_cast<int>(1.6f * unit)}))
    isPanelShown_ = !isPanelShown_;
  if (isPanelShown_) DrawPanel(unit);
}

void DebugOverlay::DrawPanel(float unit) {
  const int letters = static_cast<int>(1.3f * unit);
  float y = 12 * unit;
  // Each line moves y down by its own height, so the buttons below follow however many lines were
  // drawn.
  const auto line = [&](const std::string& text) {
    Overlay::Box({unit, y, 34 * unit, 1.9f * unit}, text, {.size = letters});
    y += 1.9f * unit;
  };
  const FrameTimes whole = FrameTimes::OfWhole();
  line(Format("frame {0:F1} ms, worst {1:F1}", whole.average, whole.worst));
  // Count is among the enum's names but is no stage to measure.
  for (const auto& [name, stage] : EnumNames(Stage{}))
    if (stage != Stage::Count) line(Format("{0} {1:F2}", name, FrameTimes::Of(stage).average));
  if (const auto hero = PlayerInstance::Instance())
    line(Format("hero at {0:F1}, {1:F1}, {2:F1}", hero->Position().x, hero->Position().y, hero->Position().z));
  float x = unit;
  for (const float scale : {0.0f, 0.2f, 1.0f, 4.0f}) {
    // A scale that is not in the list leaves all four buttons in the usual colour.
    if (Overlay::Button({x, y + unit, 8 * unit, 3 * unit}, Format("time ×{0}", scale),
                        {.color = Time::Scale() == scale ? Chosen : Usual, .size = letters}))
      Time::SetScale(scale);
    // Buttons are 8 units wide with a gap of 0.6, so the four take 33.8 and stay within the 34 of
    // the lines above.
    x += 8.6f * unit;
  }
}

}  // namespace game
