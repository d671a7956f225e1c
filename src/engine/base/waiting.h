// Tools for tasks that wait for one another, and for work on other threads.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/task.h"

namespace engine {

// Something that happens once. Any number of tasks may wait, also after it happened.
class Signal {
 public:
  class Waiting : public Wait {
   public:
    Waiting(Signal& signal, CancelToken token) : Wait(std::move(token)), signal_(signal) {}

   private:
    bool Begin() override;
    Signal& signal_;
  };

  Waiting Happened(CancelToken token = {}) { return {*this, std::move(token)}; }
  bool HasHappened() const { return happened_; }
  void Complete();
  void Reset() { happened_ = false; }

 private:
  bool happened_ = false;
  WaitList waits_;
};

// A lock for tasks: first come, first served.
//   const auto turn = co_await lock.Take();
class AsyncLock {
 public:
  class Turn {
   public:
    Turn(Turn&& other) noexcept : lock_(std::exchange(other.lock_, nullptr)) {}
    Turn& operator=(Turn&&) = delete;
    ~Turn() {
      if (lock_) lock_->Free();
    }

   private:
    friend class AsyncLock;
    explicit Turn(AsyncLock* lock) : lock_(lock) {}
    AsyncLock* lock_;
  };
  class Taking : public Wait {
   public:
    Taking(AsyncLock& lock, CancelToken token) : Wait(std::move(token)), lock_(lock) {}
    Turn await_resume() const {
      Wait::await_resume();
      return Turn(&lock_);
    }

   private:
    bool Begin() override;
    AsyncLock& lock_;
  };

  Taking Take(CancelToken token = {}) { return {*this, std::move(token)}; }
  bool IsTaken() const { return taken_; }

 private:
  void Free();
  bool taken_ = false;
  WaitList waits_;
};

// Ends when all have ended; the first failure then reaches the caller. When one is cancelled, all are, and the caller.
Task<> All(std::vector<Task<>> tasks);

// The task's result, or none when the time is over; the late result is dropped. Cancelling ends the task too.
template <class T>
Task<std::optional<T>> Within(Task<T> task, double realSeconds) {
  struct Race {
    Signal over;
    std::optional<T> result;
    std::exception_ptr failure;
  };
  const auto race = std::make_shared<Race>();
  Task<> work = [](std::shared_ptr<Race> race, Task<T> task) -> Task<> {
    try {
      race->result.emplace(co_await task);
    } catch (...) {
      race->failure = std::current_exception();
    }
    race->over.Complete();
  }(race, std::move(task));
  Task<> patience = [](std::shared_ptr<Race> race, double seconds) -> Task<> {
    co_await RealSeconds(seconds);
    race->over.Complete();
  }(race, realSeconds);
  try {
    co_await race->over.Happened();
  } catch (const Cancelled&) {
    work.Cancel(), patience.Cancel();
    throw;
  }
  patience.Cancel();
  if (race->failure) std::rethrow_exception(race->failure);
  co_return std::move(race->result);
}

// ---- other threads ----

// Calls it on the main thread, first thing in a frame. From any thread.
void PostToMain(std::function<void()> call);
void RunPostedCalls();

// The pool of workers: as many as the device has spare cores.
void PostToWorker(std::function<void()> work);
size_t WorkerCount();
bool WaitForWorkers(double mostSeconds = 3600);  // until none has work; false when the time is over

// Runs `work` on a worker and resumes with its result on the main thread; an exception comes along.
//   const auto read = [path] { return ReadFile(path); };
//   const std::string text = co_await OnWorker(read);
template <class Work>
auto OnWorker(Work work) -> Task<std::invoke_result_t<Work>> {
  using Result = std::invoke_result_t<Work>;
  struct State {
    std::optional<std::conditional_t<std::is_void_v<Result>, bool, Result>> result;
    std::exception_ptr failure;
    Signal done;
  };
  const auto state = std::make_shared<State>();
  PostToWorker([state, work = std::move(work)]() mutable {
    try {
      if constexpr (std::is_void_v<Result>)
        work(), state->result = true;
      else
        state->result.emplace(work());
    } catch (...) {
      state->failure = std::current_exception();
    }
    PostToMain([state] { state->done.Complete(); });
  });
  co_await state->done.Happened();
  if (state->failure) std::rethrow_exception(state->failure);
  if constexpr (!std::is_void_v<Result>) co_return std::move(*state->result);
}

// Calls range(begin, end) for pieces of 0..count on all workers and this thread. Returns, or fails, when all are done.
void ParallelFor(size_t count, size_t pieceSize, const std::function<void(size_t begin, size_t end)>& range);

}  // namespace engine
