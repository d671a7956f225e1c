/*
 * Moves a canvas group's alpha towards a goal that the static Close and Open set on the instance
 * present; without one they do nothing.
 */
#include "player/health/eyelids.h"

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/screen/canvas.h"

COMPONENT(game::Eyelids)

namespace game {

static PerRun<Ref<Eyelids>> present;

void Eyelids::Close(float seconds) {
  if (!*present) return;
  (*present)->goal_ = 1, (*present)->seconds_ = seconds;
  // Set at once, so that OnUpdate finds the goal reached and needn't divide by 0 seconds.
  if (seconds <= 0) (*present)->group_->SetAlpha(1);
}

void Eyelids::Open() {
  constexpr float Waking = 0.7f;
  if (*present) (*present)->goal_ = 0, (*present)->seconds_ = Waking;
}

void Eyelids::OnCreated() {
  *present = this;
  group_ = Get<CanvasGroup>();
}

void Eyelids::OnUpdate() {
  if (group_->Alpha() != goal_) group_->SetAlpha(MoveTowards(group_->Alpha(), goal_, Time::UnscaledDelta() / seconds_));
}

}  // namespace game
