// One event of GameEvents: an Event whose listeners go with the run. Costs nothing until somebody listens.
#pragma once
#include "core/prelude.h"
#include "engine/base/event.h"
#include "engine/base/per_run.h"

namespace game {

template <class... Arguments>
class GameEvent {
 public:
  using Handler = engine::Handler<Arguments...>;

  template <class... A>
  void Add(A&&... handler) {
    Listeners().Add(std::forward<A>(handler)...);
  }
  template <class... A>
  void Remove(A&&... handler) {
    Listeners().Remove(std::forward<A>(handler)...);
  }
  void Assign(const Handler& only) { Listeners().Assign(only); }

  void operator()(Arguments... arguments) const {
    if (listeners_) (**listeners_)(std::forward<Arguments>(arguments)...);
  }

 private:
  Event<Arguments...>& Listeners() {
    if (!listeners_) listeners_ = new PerRun<Event<Arguments...>>;  // lasts as long as the program
    return **listeners_;
  }
  PerRun<Event<Arguments...>>* listeners_ = nullptr;
};

}  // namespace game
