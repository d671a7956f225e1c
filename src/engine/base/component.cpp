/*
 * Switches components on and off and keeps the routines they own. StartRoutine puts a task into
 * the component's list under a fresh number. The Routine handle holds just that number and a
 * reference to the owner, so IsRunning and Stop search the list anew at each call. A later start
 * sweeps out finished tasks.
 */
#include "engine/base/component.h"

#include "engine/base/life.h"
#include "engine/base/log.h"

namespace engine {

Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled || ending_) return;
  enabled_ = enabled;
  // A component not yet created just keeps the flag.
  if (created_) Life::SetRunning(*this, enabled && Owner().IsActiveInScene());
}

Routine Component::StartRoutine(Task<> task) {
  static uint32_t lastNumber = 0;
  Routine routine;
  if (task.IsDone()) return routine;
  if (!IsLive() || !Owner().IsActiveInScene()) {
    Log::Warning("[{0}] a routine was started on an object that is switched off", type_->name);
    task.Cancel();
    return routine;
  }
  std::erase_if(routines_, [](const OwnedRoutine& old) { return old.task.IsDone(); });
  routine.owner_ = Ref<Component>(this);
  routine.number_ = ++lastNumber;
  task.MarkAsRoutine();
  routines_.push_back({routine.number_, std::move(task)});
  return routine;
}

void Component::StopRoutines() {
  // The list is emptied before cancelling, so a routine started meanwhile can't disturb this loop.
  auto ending = std::exchange(routines_, {});
  for (OwnedRoutine& routine : ending) routine.task.Cancel();
  ending.clear();
  if (routines_.empty()) routines_.swap(ending);  // pooled objects need the room again
}

Task<> Component::Later(float seconds, std::function<void()> call) {
  co_await Seconds(seconds);
  call();
}

bool Routine::IsRunning() const {
  if (!owner_) return false;
  for (const auto& routine : owner_->routines_)
    if (routine.number == number_) return !routine.task.IsDone();
  return false;
}

void Routine::Stop() {
  if (!owner_) return;
  auto& routines = owner_->routines_;
  for (auto routine = routines.begin(); routine != routines.end(); ++routine) {
    if (routine->number != number_) continue;
    // The task leaves the list before it is cancelled, so IsRunning already answers false by then.
    Task<> task = std::move(routine->task);
    routines.erase(routine);
    task.Cancel();
    return;
  }
}

}  // namespace engine
