/*
 * Lets callers share runs of the same work: Done joins the waiting Run, and RunAll carries out one
 * after another.
 */
#include "playerdata/shared_work.h"

namespace game {

Task<> SharedWork::Done() {
  if (!next_) next_ = std::make_shared<Run>();
  const std::shared_ptr<Run> mine = next_;
  if (!isRunning_) Start(RunAll());
  co_await mine->ended.Happened();
  if (mine->failure) std::rethrow_exception(mine->failure);
}

Task<> SharedWork::RunAll() {
  isRunning_ = true;
  while (next_) {
    co_await NextPass();
    // Taken off before the work starts, so whoever asks during it gets a new Run and another
    // round.
    const std::shared_ptr<Run> run = std::exchange(next_, nullptr);
    try {
      co_await work_();
    } catch (const Cancelled&) {
      throw;  // the game ends
    } catch (...) {
      run->failure = std::current_exception();
    }
    run->ended.Complete();
  }
  isRunning_ = false;
}

}  // namespace game
