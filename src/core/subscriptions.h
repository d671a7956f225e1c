// What an object listens to, to be ended at once:
//
//   heard_.Add(GameEvents::OnGemChange, this, &PriceTag::Refresh);
//   heard_.Add(GameEvents::OnRelicUpgraded, this, &PriceTag::Refresh);    // the method may leave out all arguments
//   heard_.Clear();
//
// Who listens for its whole life needs none: the handlers of a destroyed object are dropped by themselves.
#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "core/action_sealed.h"
#include "core/game_event.h"

namespace game {

class Subscriptions {
 public:
  template <class... News, class Owner, class Class, class... Heard>
  void Add(GameEvent<News...>& event, Owner* owner, void (Class::*method)(Heard...)) {
    const Handler<News...> handler = HandlerOf<News...>(owner, method);
    event.Add(handler);
    ends_.push_back([&event, handler] { event.Remove(handler); });
  }
  template <class... News, class Owner, class Class, class... Heard>
  void Add(ActionSealed<News...>& event, Owner* owner, void (Class::*method)(Heard...)) {
    const Handler<News...> handler = HandlerOf<News...>(owner, method);
    event.Register(handler);
    ends_.push_back([&event, handler] { event.UnRegister(handler); });
  }
  void Clear() {
    for (const auto& end : std::exchange(ends_, {})) end();
  }

 private:
  template <class... News, class Owner, class Class, class... Heard>
  static Handler<News...> HandlerOf(Owner* owner, void (Class::*method)(Heard...)) {
    if constexpr (std::is_same_v<void(News...), void(Heard...)>) {
      return {owner, method};
    } else {
      static_assert(sizeof...(Heard) == 0, "the method takes the event's arguments, or none");
      static uintptr_t lastKey = 0;
      return {owner, ++lastKey, [owner, method](News...) { (owner->*method)(); }};
    }
  }
  std::vector<std::function<void()>> ends_;
};

}  // namespace game
