// Waiting work on the main thread.
//
//   Task<int> Shop::Buy(int id) {                // a member coroutine keeps its object's memory readable until it ends
//     co_await Seconds(0.5f);                    // game time; also NextPass, NextFrame, RealSeconds, Until
//     const HttpResponse answer = co_await Http::Get(url);
//     co_return answer.ok ? id : 0;
//   }
//
// A task starts inside the call, and an awaiting caller goes on in the same turn in which the awaited task ends. A task
// that nobody awaits goes on by itself; its failure is logged. Coroutines are functions or members, never lambdas with
// captures, and take their arguments by value.
//
// Trap: GCC 12 destroys closures and aggregates twice that are made inside a co_await expression. Name them first:
//   HttpRequest request{.url = url};
//   co_await Http::Send(std::move(request));         // never co_await Http::Send({.url = url})
// It also starts both tasks of `co_await (a ? One() : Other())`: choose before. And it loses a coroutine that has no
// variables and waits in a condition: name the answer, as if (const bool yes = co_await Ask(question)) does.
// tools/check_code finds such places.
#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/reference.h"

namespace engine {

// Unwinds a task whose wait was cancelled. Never reported as an error.
struct Cancelled {};

namespace detail {

struct Links2 {  // a place in a ring; alone it points to itself
  Links2* previous = this;
  Links2* next = this;
  Links2() = default;
  Links2(const Links2&) = delete;
  ~Links2() { Unlink(); }
  bool IsAlone() const { return next == this; }
  void Unlink() {
    previous->next = next, next->previous = previous;
    previous = next = this;
  }
  void JoinBefore(Links2& place) {
    Unlink();
    previous = place.previous, next = &place;
    previous->next = next->previous = this;
  }
};

struct WaitPlace : Links2 {};

struct CancelHook : Links2 {
  virtual void OnCancelled() = 0;

 protected:
  ~CancelHook() = default;
};

struct CancelState final : CancelHook, std::enable_shared_from_this<CancelState> {
  explicit CancelState(std::shared_ptr<CancelState> parent);
  void Cancel();
  void OnCancelled() override;

  const std::shared_ptr<CancelState> parent;  // whose end is this one's too
  bool cancelled;
  Links2 hooks;
};

}  // namespace detail

// Tells waits to give up. An empty token is never cancelled.
class CancelToken {
 public:
  CancelToken() = default;
  bool IsCancelled() const { return state_ && state_->cancelled; }
  void ThrowIfCancelled() const {
    if (IsCancelled()) throw Cancelled{};
  }

 private:
  friend class CancelSource;
  friend class Wait;
  explicit CancelToken(std::shared_ptr<detail::CancelState> state) : state_(std::move(state)) {}
  std::shared_ptr<detail::CancelState> state_;
};

class CancelSource {
 public:
  CancelSource() : CancelSource(CancelToken()) {}
  explicit CancelSource(const CancelToken& parent);  // is cancelled with its parent too
  CancelSource(CancelSource&&) = default;
  CancelSource& operator=(CancelSource&&) = default;

  // Waiters resume inside the call. Again, or after the end of what waited: harmless.
  void Cancel();
  bool IsCancelled() const { return state_->cancelled; }
  CancelToken Token() const { return CancelToken(state_); }
  // Cancels what is under way and starts anew, with the same parent.
  CancelToken Renew();

 private:
  std::shared_ptr<detail::CancelState> state_;
};

// A token that is cancelled when the scene object or component is destroyed.
CancelToken EndOf(Object& object);
bool CancelEndOf(Object& object);  // false when nobody asked for it

class Wait;

namespace detail {

struct PromiseBase {
  std::coroutine_handle<> awaiter;
  PromiseBase* child = nullptr;  // the task that this one awaits
  Wait* wait = nullptr;          // or the wait that holds it up
  std::exception_ptr failure;
  bool alone = false;       // nobody refers to the task any more
  bool isRoutine = false;   // nobody will await it: a failure is told at once
  bool cancelNext = false;  // was cancelled while it ran: its next wait gives up
  Pin pin;

  PromiseBase() : pin(nullptr) {}
  explicit PromiseBase(Object* pinned) : pin(pinned) {}
  void Cancel();
  void ReportFailure() noexcept;  // to the log, when there is one that nobody saw
  void unhandled_exception() { failure = std::current_exception(); }
  std::suspend_never initial_suspend() noexcept { return {}; }

  static void* operator new(size_t size);
  static void operator delete(void* memory, size_t size);

  template <class Self>
  static Object* AsObject(Self& self) {
    if constexpr (std::derived_from<std::remove_cvref_t<Self>, Object>)
      return const_cast<Object*>(static_cast<const Object*>(&self));
    else
      return nullptr;
  }
};

template <class Promise>
void Discard(std::coroutine_handle<Promise> coroutine) {
  coroutine.promise().ReportFailure();
  coroutine.destroy();
}

struct HandOver {
  bool await_ready() noexcept { return false; }
  template <class Promise>
  std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> done) noexcept {
    const std::coroutine_handle<> next = done.promise().awaiter;
    if (done.promise().isRoutine) done.promise().ReportFailure();
    if (done.promise().alone) Discard(done);
    return next ? next : std::noop_coroutine();
  }
  void await_resume() noexcept {}
};

template <class T>
struct PromiseResult : PromiseBase {
  using PromiseBase::PromiseBase;
  std::optional<T> result;
  template <class U>
  void return_value(U&& value) {
    result.emplace(std::forward<U>(value));
  }
  T Take() { return std::move(*result); }
};
template <>
struct PromiseResult<void> : PromiseBase {
  using PromiseBase::PromiseBase;
  void return_void() {}
  void Take() {}
};

}  // namespace detail

template <class T = void>
class [[nodiscard]] Task {
 public:
  struct promise_type : detail::PromiseResult<T> {
    promise_type() = default;
    template <class Self, class... Arguments>
    explicit promise_type(Self& self, Arguments&...) : detail::PromiseResult<T>(detail::PromiseBase::AsObject(self)) {}
    Task get_return_object() { return Task(std::coroutine_handle<promise_type>::from_promise(*this)); }
    detail::HandOver final_suspend() noexcept { return {}; }
  };

  Task() = default;  // done, without a result
  Task(Task&& other) noexcept : coroutine_(std::exchange(other.coroutine_, {})) {}
  Task& operator=(Task&& other) noexcept {
    std::swap(coroutine_, other.coroutine_);
    return *this;
  }
  ~Task() { Forget(); }

  bool IsDone() const { return !coroutine_ || coroutine_.done(); }
  // Lets it go on by itself.
  void Forget() {
    if (!coroutine_) return;
    const auto coroutine = std::exchange(coroutine_, {});
    if (coroutine.done())
      detail::Discard(coroutine);
    else
      coroutine.promise().alone = true;
  }
  // Unwinds it from its present wait, inside the call, with all tasks that it awaits. What runs right now ends at its
  // next wait.
  void Cancel() {
    if (!IsDone()) coroutine_.promise().Cancel();
  }
  // Nobody will await it: a failure is logged when it happens.
  void MarkAsRoutine() {
    if (!IsDone()) coroutine_.promise().isRoutine = true;
  }

  bool await_ready() const { return IsDone(); }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> awaiter) {
    awaiting_ = &awaiter.promise();
    awaiting_->child = &coroutine_.promise();
    coroutine_.promise().awaiter = awaiter;
    if (std::exchange(awaiting_->cancelNext, false)) coroutine_.promise().Cancel();  // which may end this awaiter too
  }
  T await_resume() {
    if (awaiting_) awaiting_->child = nullptr;
    if (!coroutine_) {
      if constexpr (std::is_void_v<T>)
        return;
      else
        throw std::logic_error("an empty task was awaited");
    }
    if (auto failure = std::exchange(coroutine_.promise().failure, nullptr)) std::rethrow_exception(failure);
    return coroutine_.promise().Take();
  }

 private:
  explicit Task(std::coroutine_handle<promise_type> coroutine) : coroutine_(coroutine) {}
  std::coroutine_handle<promise_type> coroutine_;
  detail::PromiseBase* awaiting_ = nullptr;
};

// Says that a task goes on by itself on purpose.
template <class T>
void Start(Task<T> task) {
  task.Forget();
}

// One suspended task. What it waits for resumes it once; whoever waits on something that ends is cancelled.
class Wait : private detail::WaitPlace, private detail::CancelHook {
 public:
  explicit Wait(CancelToken token = {}) : token_(std::move(token)) {}
  Wait(const Wait&) = delete;
  virtual ~Wait() = default;

  bool await_ready() { return false; }
  template <class Promise>
  bool await_suspend(std::coroutine_handle<Promise> waiter) {
    waiter_ = waiter, promise_ = &waiter.promise();
    return Suspend();
  }
  void await_resume() const {
    if (cancelled_) throw Cancelled{};
  }

  void Resume();
  void Cancel();

 protected:
  // Joins the list that will resume it; false when there is nothing to wait for.
  virtual bool Begin() = 0;
  void Join(class WaitList& list);

 private:
  friend class WaitList;
  bool Suspend();
  void OnCancelled() override { Cancel(); }

  CancelToken token_;
  std::coroutine_handle<> waiter_;
  detail::PromiseBase* promise_ = nullptr;
  bool cancelled_ = false;
};

// Waits in the order in which they came.
class WaitList {
 public:
  ~WaitList() { CancelAll(); }
  bool IsEmpty() const { return ring_.IsAlone(); }
  Wait* First() const;
  void TakeAll(WaitList& from);  // leaves `from` empty
  void ResumeAll();              // those that are here now
  void CancelAll();

 private:
  friend class Wait;
  detail::Links2 ring_;
};

// ---- waits for time ----

class Pause : public Wait {
 public:
  enum class Kind : uint8_t { Pass, Frame, Picture, GameTime, RealTime, Condition };
  Pause(Kind kind, double amount, std::function<bool()> condition, CancelToken token)
      : Wait(std::move(token)), kind_(kind), due_(amount), condition_(std::move(condition)) {}
  bool IsDue() const;
  void Rejoin(WaitList& list) { Join(list); }

 private:
  bool Begin() override;
  Kind kind_;
  double due_;
  std::function<bool()> condition_;
};

Pause NextPass(CancelToken token = {});   // the next time that waiting work runs, perhaps in this frame
Pause NextFrame(CancelToken token = {});  // never in this frame
Pause Frames(int count, CancelToken token = {});
Pause NextPicture(CancelToken token = {});              // for work that would hold it up, and what has to be seen first
Pause Seconds(double seconds, CancelToken token = {});  // game time: stands still while the time scale is 0
Pause RealSeconds(double seconds, CancelToken token = {});  // the clock on the wall
// Asked once a frame. The condition captures nothing that needs a destructor (see the trap above).
template <class Condition>
Pause Until(Condition condition, CancelToken token = {}) {
  static_assert(std::is_trivially_destructible_v<Condition>,
                "name the condition's captures outside the co_await expression");
  return {Pause::Kind::Condition, 0, condition, std::move(token)};
}

// Resumes all whose time has come. The frame does this.
void RunWaitingWork();
// Ends all waits of the run, as cancelled.
void CancelAllWaitingWork();

}  // namespace engine
