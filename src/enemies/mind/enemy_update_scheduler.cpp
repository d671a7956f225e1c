/*
 * Keeps the registered minds in a list and, at each update stage, hands them all the same time in
 * the order in which they registered.
 */
#include "enemies/mind/enemy_update_scheduler.h"

#include <algorithm>
#include <vector>

#include "enemies/mind/enemy_ai.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"

namespace game {

static PerRun<std::vector<Ref<EnemyAI>>> minds;

void EnemyUpdateScheduler::Register(Ref<EnemyAI> mind) {
  if (std::ranges::find(*minds, mind) == minds->end()) minds->push_back(mind);
}
void EnemyUpdateScheduler::Unregister(Ref<EnemyAI> mind) { std::erase(*minds, mind); }

// Some may come and go meanwhile.
static void AskAll() {
  const double now = Time::Now();
  // Goes by index and reads the size anew, because a mind that registers during the pass may make
  // the list move its storage, which would break iterators.
  for (size_t i = 0; i < minds->size(); ++i)
    if (const Ref<EnemyAI> mind = (*minds)[i])
      Guarded(*mind, "scheduled update", [&] { mind->ProcessScheduledUpdate(now); });
}
static const Loop::Joined asking(Stage::Update, -10, &AskAll);  // before they move

}  // namespace game
