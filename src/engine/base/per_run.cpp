/*
 * Keeps a list of every RunState constructed, and resets them all once work and scenes have ended.
 */
#include "engine/base/per_run.h"

#include <vector>

#include "engine/base/life.h"
#include "engine/base/task.h"
#include "engine/base/waiting.h"

namespace engine {

static std::vector<RunState*>& States() {
  static auto& states = *new std::vector<RunState*>;
  return states;
}

// Nothing leaves the list, so a RunState has to outlive the last ResetRun.
RunState::RunState() { States().push_back(this); }

bool ResetRun(double mostSeconds) {
  const bool workersEnded = WaitForWorkers(mostSeconds);
  CancelAllWaitingWork();
  Life::EndAllScenes();
  // Catches work queued while the scenes were ending.
  CancelAllWaitingWork();
  for (RunState* state : States()) state->Reset();
  RunPostedCalls();  // results for tasks that are gone
  Graveyard::Free();
  return workersEnded;
}

}  // namespace engine
