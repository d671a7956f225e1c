// Work that many ask for at once, such as a save. A run begins when the present turn is over and serves all who asked
// until then; who asks later is served by the next one. Only one run goes on at a time.
//
//   co_await saving.Done();     // asks, and ends with the run that serves this caller; its failure comes along
#pragma once
#include <exception>
#include <memory>

#include "core/prelude.h"
#include "engine/base/waiting.h"

namespace game {

class SharedWork {
 public:
  explicit SharedWork(Task<> (*work)()) : work_(work) {}
  SharedWork(const SharedWork&) = delete;

  Task<> Done();
  bool IsUnderWay() const { return isRunning_; }

 private:
  struct Run {
    Signal ended;
    std::exception_ptr failure;
  };
  Task<> RunAll();

  Task<> (*const work_)();
  std::shared_ptr<Run> next_;
  bool isRunning_ = false;
};

}  // namespace game
