/*
 * Suspends coroutines and later resumes or unwinds them. A suspended Wait can stand in two rings:
 * the WaitList that will resume it, and the hooks of its token or withoutToken. Whichever comes
 * first takes it out of both. Cancelling sets a flag that makes await_resume throw Cancelled,
 * which then passes up through the awaiting tasks. Resumed code may start, cancel or destroy other
 * waits, so the loops here ask for the first entry again instead of keeping a position.
 */
#include "engine/base/task.h"

#include <array>
#include <mutex>
#include <unordered_map>

#include "engine/base/component.h"
#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"

namespace engine {

// ---- cancelling ----

detail::CancelState::CancelState(std::shared_ptr<CancelState> above)
    : parent(std::move(above)), cancelled(parent && parent->cancelled) {
  if (parent && !cancelled) JoinBefore(parent->hooks);
}

void detail::CancelState::OnCancelled() {
  const auto self = shared_from_this();  // a waiter may drop the last token
  Cancel();
}

void detail::CancelState::Cancel() {
  // The flag goes up before the hooks run, so a task resumed here that waits on this token again
  // gives up in Suspend and cannot keep the loop going.
  if (std::exchange(cancelled, true)) return;
  while (!hooks.IsAlone()) {
    auto& hook = static_cast<CancelHook&>(*hooks.next);
    hook.Unlink();
    hook.OnCancelled();
  }
}

CancelSource::CancelSource(const CancelToken& parent) : state_(std::make_shared<detail::CancelState>(parent.state_)) {}

void CancelSource::Cancel() {
  const auto state = state_;  // a waiter may replace this source
  state->Cancel();
}

CancelToken CancelSource::Renew() {
  const auto old = std::exchange(state_, std::make_shared<detail::CancelState>(state_->parent));
  // Taken before the old waiters resume, since one of them may renew this source again.
  const CancelToken token = Token();
  old->Cancel();
  return token;
}

static PerRun<std::unordered_map<Identity, CancelSource>> ends;

CancelToken EndOf(Object& object) {
  if (!object.IsLive()) {
    CancelSource over;
    over.Cancel();
    return over.Token();
  }
  return (*ends)[object.GetIdentity()].Token();
}

bool CancelEndOf(Object& object) {
  if (ends->empty()) return false;
  // Taken out of the map first, as tasks that resume in Cancel may call EndOf and change it.
  auto end = ends->extract(object.GetIdentity());
  if (!end) return false;
  end.mapped().Cancel();
  return true;
}

void detail::PromiseBase::Cancel() {
  PromiseBase* innermost = this;
  while (innermost->child) innermost = innermost->child;
  if (innermost->wait) return innermost->wait->Cancel();
  // No wait holds the chain up, so it is running now. Each task in it is marked: if the innermost
  // ends without another wait, the one awaiting it still gives up at its own next wait.
  for (PromiseBase* running = this; running; running = running->child) running->cancelNext = true;
}

void detail::PromiseBase::ReportFailure() noexcept {
  if (!failure) return;
  auto* const component = dynamic_cast<Component*>(pin.Get());
  try {
    std::rethrow_exception(std::exchange(failure, nullptr));
  } catch (...) {
    if (component)
      engine::ReportFailure(*component, "task");
    else
      Log::Exception("a task failed");
  }
}

// ---- memory of coroutines: kept by size, since the same few are made again and again ----

namespace {
constexpr size_t Grain = 64, KeptSizes = 32;
struct Spare {
  Spare* next;
};
std::array<Spare*, KeptSizes> spares{};
}  // namespace

void* detail::PromiseBase::operator new(size_t size) {
  // Sizes are rounded up to multiples of 64: 100 bytes are kind 2 and get 128, so a later frame of
  // that kind fits too. From 1985 bytes on, which is kind 32, the heap serves directly. operator
  // delete must reach the same kind from the same size.
  const size_t kind = (size + Grain - 1) / Grain;
  if (kind >= KeptSizes) return ::operator new(size);
  if (Spare* spare = spares[kind]) {
    spares[kind] = spare->next;
    return spare;
  }
  return ::operator new(kind* Grain);
}

void detail::PromiseBase::operator delete(void* memory, size_t size) {
  const size_t kind = (size + Grain - 1) / Grain;
  if (kind >= KeptSizes) return ::operator delete(memory);
  spares[kind] = new (memory) Spare{spares[kind]};
}

// ---- waits ----

namespace {
// These outlive every static that may still hold a task.
WaitList& pauses = *new WaitList;
detail::Links2& withoutToken = *new detail::Links2;  // the run's end cancels them
bool ending = false;
}  // namespace

bool Wait::Suspend() {
  if (std::exchange(promise_->cancelNext, false) || token_.IsCancelled() || ending) {
    cancelled_ = true;
    return false;
  }
  // Here false means that there is nothing to wait for: the coroutine runs on, and await_resume
  // does not throw.
  if (!Begin()) return false;
  promise_->wait = this;
  CancelHook::JoinBefore(token_.state_ ? token_.state_->hooks : withoutToken);
  return true;
}

void Wait::Join(WaitList& list) { WaitPlace::JoinBefore(list.ring_); }

void Wait::Resume() {
  // The links are cut before the coroutine runs, as it may destroy this wait. Nothing of it may be
  // touched after resume().
  WaitPlace::Unlink();
  CancelHook::Unlink();
  promise_->wait = nullptr;
  waiter_.resume();
}

void Wait::Cancel() {
  cancelled_ = true;
  Resume();
}

Wait* WaitList::First() const {
  // Wait holds Links2 twice, through WaitPlace and CancelHook, so the cast has to name the path.
  return ring_.IsAlone() ? nullptr : static_cast<Wait*>(static_cast<detail::WaitPlace*>(ring_.next));
}

void WaitList::TakeAll(WaitList& from) {
  while (Wait* wait = from.First()) wait->Join(*this);
}

void WaitList::ResumeAll() {
  // Moved to a list of their own, so that tasks which wait on this list again are left for the
  // next call.
  WaitList now;
  now.TakeAll(*this);
  while (Wait* wait = now.First()) wait->Resume();
}

void WaitList::CancelAll() {
  while (Wait* wait = First()) wait->Cancel();
}

// ---- time ----

bool Pause::Begin() {
  // due_ holds an amount until here and a point in time from here on: one frame, asked for in
  // frame 10, is due at 11.
  if (kind_ == Kind::Frame) due_ += static_cast<double>(Time::Frame());
  if (kind_ == Kind::Picture) due_ += static_cast<double>(Time::Picture());
  if (kind_ == Kind::GameTime) due_ += Time::Now();
  if (kind_ == Kind::RealTime) due_ += Time::RealNow();
  Join(pauses);
  return true;
}

bool Pause::IsDue() const {
  switch (kind_) {
    case Kind::Pass: return true;
    case Kind::Frame: return static_cast<double>(Time::Frame()) >= due_;
    case Kind::Picture: return static_cast<double>(Time::Picture()) >= due_;
    case Kind::GameTime: return Time::Now() >= due_;
    case Kind::RealTime: return Time::RealNow() >= due_;
    case Kind::Condition: return condition_();
  }
  return true;
}

Pause NextPass(CancelToken token) { return {Pause::Kind::Pass, 0, {}, std::move(token)}; }
Pause NextFrame(CancelToken token) { return Frames(1, std::move(token)); }
Pause Frames(int count, CancelToken token) { return {Pause::Kind::Frame, double(count), {}, std::move(token)}; }
Pause NextPicture(CancelToken token) { return {Pause::Kind::Picture, 1, {}, std::move(token)}; }
Pause Seconds(double seconds, CancelToken token) { return {Pause::Kind::GameTime, seconds, {}, std::move(token)}; }
Pause RealSeconds(double seconds, CancelToken token) { return {Pause::Kind::RealTime, seconds, {}, std::move(token)}; }

void RunWaitingWork() {
  WaitList now;
  now.TakeAll(pauses);
  while (Wait* wait = now.First()) {
    bool due = true;
    try {
      due = static_cast<Pause*>(wait)->IsDue();
    } catch (...) {
      Log::Exception("a condition that a task waits for failed", nullptr);
      // This also takes the wait out of the list; otherwise First would return the same one again.
      wait->Cancel();
      continue;
    }
    if (due)
      wait->Resume();
    else
      static_cast<Pause*>(wait)->Rejoin(pauses);
  }
}

void CancelAllWaitingWork() {
  // While this is set, Suspend refuses new waits, so tasks that wait again as they unwind cannot
  // keep the loops below busy.
  ending = true;
  pauses.CancelAll();
  while (!withoutToken.IsAlone()) {
    auto& hook = static_cast<detail::CancelHook&>(*withoutToken.next);
    hook.Unlink();
    hook.OnCancelled();
  }
  ending = false;
}

}  // namespace engine
