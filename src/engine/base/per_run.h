// Static state that begins anew with every run of the game: after ResetRun it holds what it was made with.
//
//   PerRun<std::vector<int>> scores;
//   scores->push_back(3);
#pragma once
#include <functional>
#include <memory>
#include <utility>

namespace engine {

class RunState {
 public:
  virtual void Reset() = 0;

 protected:
  RunState();
  ~RunState() = default;
};

template <class T>
class PerRun final : RunState {
 public:
  PerRun() : PerRun(Make([] { return std::make_unique<T>(); })) {}
  explicit PerRun(T first) requires std::copy_constructible<T>
      : PerRun(Make([first] { return std::make_unique<T>(first); })) {}

  T& operator*() { return *value_; }
  T* operator->() { return value_.get(); }

 private:
  using Make = std::function<std::unique_ptr<T>()>;
  explicit PerRun(Make make) : make_(std::move(make)), value_(make_()) {}
  void Reset() override {
    const auto old = std::exchange(value_, make_());  // its end may look at the new state
  }
  Make make_;
  std::unique_ptr<T> value_;
};

// Ends everything that lives: waiting work, scenes and objects, and all PerRun state. For tests, and for starting anew.
// Waits for workers at most that long; false when one is still busy.
bool ResetRun(double mostSeconds = 3600);

}  // namespace engine
