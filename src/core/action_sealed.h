// A list of handlers for listeners that must not disturb each other: each is held once, and a failing one stops nobody.
//
//   ActionSealed<int> opened;
//   opened.Register({this, &Board::OnOpened});    // again: nothing happens
//   opened.Invoke(5);
//
// Nothing in the game calls InvokeAsync yet.
#pragma once
#include <algorithm>
#include <vector>

#include "core/prelude.h"
#include "engine/base/event.h"
#include "engine/base/task.h"

namespace game {

template <class... Arguments>
class ActionSealed {
 public:
  using Handler = engine::Handler<Arguments...>;

  void Register(const Handler& handler) {
    if (std::ranges::find(handlers_, handler) != handlers_.end()) return;
    if (free_.empty()) return handlers_.push_back(handler);
    handlers_[free_.back()] = handler;
    free_.pop_back();
  }
  void UnRegister(const Handler& handler) {
    const auto found = std::ranges::find(handlers_, handler);
    if (found == handlers_.end()) return;
    *found = Handler();
    free_.push_back(static_cast<size_t>(found - handlers_.begin()));
  }

  // Calls those that are here now; changes made meanwhile count from the next time.
  void Invoke(Arguments... arguments) const {
    for (const Handler& handler : std::vector(handlers_)) {
      if (handler.CanCall()) handler.CallGuarded(arguments...);
    }
  }
  // The same at the next pass of waiting work. The list must live until then.
  Task<> InvokeAsync(std::decay_t<Arguments>... arguments) const {
    co_await NextPass();
    Invoke(arguments...);
  }

 private:
  std::vector<Handler> handlers_;  // with holes
  std::vector<size_t> free_;       // the holes; the latest is filled first
};

}  // namespace game
