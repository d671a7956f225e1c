// A list of handlers that are called in the order added.
//
//   Event<int> scored;
//   scored.Add(this, &Board::OnScored);      // adding twice calls twice
//   scored.Remove(this, &Board::OnScored);   // takes the last equal one; harmless when absent
//   scored(5);                               // walks the list as it is now; an exception stops the rest and reaches
//   the raiser
//
// Handlers of an object that was destroyed are skipped.
#pragma once
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/reference.h"

namespace engine {

// An object's method, a free function, or a closure owned by an object. Equal when object and method are equal;
// closures of one owner are told apart by their key.
template <class... Arguments>
class Handler {
 public:
  Handler() = default;
  template <class Owner, class Class>
  Handler(Owner* owner, void (Class::*method)(Arguments...)) {
    Class* target = owner;
    target_ = target;
    if constexpr (std::derived_from<Owner, Object>) life_ = owner->GetIdentity(), owned_ = true;
    static_assert(sizeof method <= sizeof method_);
    std::memcpy(method_.data(), &method, sizeof method);
    call_ = [](const Handler& self, Arguments... arguments) {
      void (Class::*method)(Arguments...);
      std::memcpy(&method, self.method_.data(), sizeof method);
      (static_cast<Class*>(self.target_)->*method)(std::forward<Arguments>(arguments)...);
    };
  }
  Handler(void (*function)(Arguments...)) {
    std::memcpy(method_.data(), &function, sizeof function);
    call_ = [](const Handler& self, Arguments... arguments) {
      void (*function)(Arguments...);
      std::memcpy(&function, self.method_.data(), sizeof function);
      function(std::forward<Arguments>(arguments)...);
    };
  }
  Handler(Object* owner, uintptr_t key, std::function<void(Arguments...)> closure)
      : target_(owner), closure_(std::make_shared<std::function<void(Arguments...)>>(std::move(closure))) {
    if (owner) life_ = owner->GetIdentity(), owned_ = true;
    method_ = {key, ~uintptr_t{0}};
    call_ = [](const Handler& self, Arguments... arguments) {
      (*self.closure_)(std::forward<Arguments>(arguments)...);
    };
  }

  void operator()(Arguments... arguments) const { call_(*this, std::forward<Arguments>(arguments)...); }
  bool CanCall() const { return call_ && (!owned_ || life_.IsLive()); }
  bool operator==(const Handler& other) const {
    return target_ == other.target_ && life_ == other.life_ && method_ == other.method_;
  }

 private:
  void (*call_)(const Handler&, Arguments...) = nullptr;
  void* target_ = nullptr;
  Identity life_;
  bool owned_ = false;
  std::array<uintptr_t, 2> method_{};
  std::shared_ptr<std::function<void(Arguments...)>> closure_;
};

template <class... Arguments>
class Event {
 public:
  using Handler = engine::Handler<Arguments...>;

  Event() = default;
  Event(const Event&) {}  // a copied object starts without listeners
  Event& operator=(const Event&) { return *this; }
  ~Event() { Release(list_); }

  template <class Owner, class Class>
  void Add(Owner* owner, void (Class::*method)(Arguments...)) {
    Add(Handler(owner, method));
  }
  void Add(void (*function)(Arguments...)) { Add(Handler(function)); }
  // A closure that lives as long as its owner, or until it is removed by its key.
  void Add(Object* owner, std::function<void(Arguments...)> closure, uintptr_t key = 0) {
    Add(Handler(owner, key, std::move(closure)));
  }
  void Add(Handler handler) {
    auto& handlers = Change();
    std::erase_if(handlers, [](const Handler& old) { return !old.CanCall(); });
    handlers.push_back(std::move(handler));
  }

  template <class Owner, class Class>
  void Remove(Owner* owner, void (Class::*method)(Arguments...)) {
    Remove(Handler(owner, method));
  }
  void Remove(void (*function)(Arguments...)) { Remove(Handler(function)); }
  void Remove(Object* owner, uintptr_t key) { Remove(Handler(owner, key, {})); }
  void Remove(const Handler& handler) {
    if (!list_) return;
    for (size_t i = list_->handlers.size(); i-- > 0;) {
      if (!(list_->handlers[i] == handler)) continue;
      auto& handlers = Change();
      handlers.erase(handlers.begin() + static_cast<ptrdiff_t>(i));
      return;
    }
  }

  void Assign(Handler only) { Clear(), Add(std::move(only)); }
  void Clear() { Release(std::exchange(list_, nullptr)); }
  bool IsEmpty() const { return !list_ || list_->handlers.empty(); }

  void operator()(Arguments... arguments) const {
    if (!list_) return;
    const Hold asItWas(list_);
    for (const Handler& handler : asItWas.list->handlers)
      if (handler.CanCall()) handler(arguments...);
  }

 private:
  struct List {
    std::vector<Handler> handlers;
    uint32_t holders = 1;
  };
  struct Hold {
    explicit Hold(List* held) : list(held) { ++list->holders; }
    ~Hold() { Release(list); }
    Hold(const Hold&) = delete;
    List* list;
  };
  static void Release(List* list) {
    if (list && --list->holders == 0) delete list;
  }
  // The handlers, for changing: a list that is being walked stays as it was.
  std::vector<Handler>& Change() {
    if (!list_) list_ = new List;
    if (list_->holders > 1) {
      auto* changed = new List{list_->handlers, 1};
      Release(std::exchange(list_, changed));
    }
    return list_->handlers;
  }
  List* list_ = nullptr;
};

}  // namespace engine
