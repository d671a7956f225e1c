/*
 * Lets tasks wait for an event, a turn or one another, and carries work to other threads and back.
 * Signal and AsyncLock keep plain fields without a mutex, so they belong to one thread; a worker
 * reaches them through PostToMain, whose calls RunPostedCalls runs later. The workers share one
 * queue, and ParallelFor spreads its pieces over them and the calling thread.
 */
#include "engine/base/waiting.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/log.h"

namespace engine {

bool Signal::Waiting::Begin() {
  // False means there is nothing to wait for.
  if (signal_.happened_) return false;
  Join(signal_.waits_);
  return true;
}

void Signal::Complete() {
  // A second call does nothing until Reset.
  if (std::exchange(happened_, true)) return;
  WaitList now;  // a waiter may end this signal
  now.TakeAll(waits_);
  now.ResumeAll();
}

bool AsyncLock::Taking::Begin() {
  if (!std::exchange(lock_.taken_, true)) return false;
  Join(lock_.waits_);
  return true;
}

void AsyncLock::Free() {
  // `taken_` stays true while the lock changes hands, so a newcomer can't slip in before the next
  // in line.
  if (Wait* next = waits_.First())
    next->Resume();  // it takes over
  else
    taken_ = false;
}

Task<> All(std::vector<Task<>> tasks) {
  std::exception_ptr failure;
  bool cancelled = false;
  // Awaited in the order of the vector, so the "first" failure is the first by position, not by
  // time. The loop goes on after a failure or a cancellation, so that no task is left running when
  // this returns.
  for (Task<>& task : tasks) {
    try {
      co_await task;
    } catch (const Cancelled&) {
      cancelled = true;
    } catch (...) {
      if (failure || cancelled)
        Log::Exception("one of several tasks failed");
      else
        failure = std::current_exception();
    }
    if (cancelled)
      for (Task<>& other : tasks) other.Cancel();
  }
  if (cancelled) throw Cancelled{};
  if (failure) std::rethrow_exception(failure);
}

// ---- other threads ----

namespace {

struct PostedCalls {
  std::mutex mutex;
  std::vector<std::function<void()>> calls;
  std::atomic<bool> any = false;
};
PostedCalls& Posted() {
  // Never destroyed, so threads that still post while the process ends find it intact.
  static auto& posted = *new PostedCalls;
  return posted;
}

class Workers {
 public:
  Workers() {
    // Leaves one core to the main thread and gives 1 to 8 workers: 8 cores make 7, and an unknown
    // count, reported as 0, makes 1.
    const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 9u) - 1;
    for (unsigned i = 0; i < count; ++i) threads_.emplace_back([this] { Work(); });
  }

  void Add(std::function<void()> work) {
    {
      const std::lock_guard lock(mutex_);
      queue_.push_back(std::move(work));
    }
    hasWork_.notify_one();
  }

  bool WaitForAll(double mostSeconds) {
    std::unique_lock lock(mutex_);
    return idle_.wait_for(lock, std::chrono::duration<double>(mostSeconds),
                          [this] { return queue_.empty() && busy_ == 0; });
  }

  size_t Count() const { return threads_.size(); }

 private:
  void Work() {
    std::unique_lock lock(mutex_);
    while (true) {
      hasWork_.wait(lock, [this] { return !queue_.empty(); });
      {
        // The scope ends `work` before the lock is taken again: what it captured is destroyed
        // outside the mutex, and before `busy_` drops and WaitForAll can report that all is done.
        const std::function<void()> work = std::move(queue_.front());
        queue_.pop_front();
        // Counted under the same lock as the removal, so WaitForAll never sees an empty queue
        // while this call is still unaccounted for.
        ++busy_;
        lock.unlock();
        work();
      }
      lock.lock();
      if (--busy_ == 0 && queue_.empty()) idle_.notify_all();
    }
  }

  std::mutex mutex_;
  std::condition_variable hasWork_, idle_;
  std::deque<std::function<void()>> queue_;
  std::vector<std::thread> threads_;
  int busy_ = 0;
};
Workers* startedWorkers = nullptr;
Workers& AllWorkers() {
  static Workers& workers = *(startedWorkers = new Workers);  // sleep until the process ends
  return workers;
}

}  // namespace

void PostToMain(std::function<void()> call) {
  PostedCalls& posted = Posted();
  const std::lock_guard lock(posted.mutex);
  posted.calls.push_back(std::move(call));
  posted.any = true;
}

void RunPostedCalls() {
  PostedCalls& posted = Posted();
  // Spares the mutex in frames without calls. A call posted between this line and the swap runs
  // now and leaves the flag set, which costs one empty round.
  if (!posted.any.exchange(false)) return;
  std::vector<std::function<void()>> calls;
  {
    const std::lock_guard lock(posted.mutex);
    calls.swap(posted.calls);
  }
  // Run without the mutex, so a call may post another; that one waits for the next round.
  for (const auto& call : calls) {
    try {
      call();
    } catch (...) {
      Log::Exception("a call from another thread failed");
    }
  }
}

// The work must catch its own exceptions, since one that leaves a thread's function ends the
// process.
void PostToWorker(std::function<void()> work) { AllWorkers().Add(std::move(work)); }
size_t WorkerCount() { return AllWorkers().Count(); }
// Doesn't start the pool just to find it idle.
bool WaitForWorkers(double mostSeconds) { return !startedWorkers || startedWorkers->WaitForAll(mostSeconds); }

void ParallelFor(size_t count, size_t pieceSize, const std::function<void(size_t, size_t)>& range) {
  // Rounded up: 10 in pieces of 4 makes 3, namely 0..4, 4..8 and 8..10. `pieceSize` must not be 0.
  const size_t pieces = (count + pieceSize - 1) / pieceSize;
  if (pieces <= 1) {
    if (count) range(0, count);
    return;
  }
  struct Shared {
    std::atomic<size_t> next = 0, done = 0;
    std::atomic<bool> hasFailed = false;
    std::exception_ptr failure;
  };
  // Shared, because a worker may get to `take` after this function has returned. It then draws a
  // number past the last piece and leaves without touching `range`, which is gone by then.
  const auto shared = std::make_shared<Shared>();
  const auto take = [=, &range] {
    for (size_t piece; (piece = shared->next++) < pieces;) {
      try {
        range(piece * pieceSize, std::min(count, (piece + 1) * pieceSize));
      } catch (...) {
        // Stored before `done` is raised, so the caller sees it once the count is full. The other
        // pieces still run.
        if (!shared->hasFailed.exchange(true)) shared->failure = std::current_exception();
      }
      if (++shared->done == pieces) shared->done.notify_all();
    }
  };
  // Starts at 1 because this thread takes pieces too. It can finish them all alone when the
  // workers are busy.
  for (size_t i = 1; i < std::min(pieces, WorkerCount() + 1); ++i) PostToWorker(take);
  take();
  for (size_t done; (done = shared->done) < pieces;) shared->done.wait(done);
  if (shared->failure) std::rethrow_exception(std::exchange(shared->failure, nullptr));
}

}  // namespace engine
