// A list of handlers that are called in the order added.
//
//   Event<int> scored;
//   scored.Add(this, &Board::OnScored);      // adding twice calls twice
//   scored.Remove(this, &Board::OnScored);   // takes the last equal one; harmless when absent
//   scored(5);                               // walks the list as it is now
//
// Handlers of an object that was destroyed are skipped. One that fails stops nobody: its failure is logged with its
// owner's name.
#pragma once
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/base/reference.h"

namespace engine {

// What handlers of all kinds of arguments have in common, so that their lists are compiled once.
class AnyHandler {
 public:
  bool CanCall() const { return call_ && (!life_ || life_.IsLive()); }
  bool operator==(const AnyHandler& other) const {
    return target_ == other.target_ && life_ == other.life_ && method_ == other.method_;
  }
  void ReportFailure() const;  // of the exception being handled, with the owner's name

 protected:
  template <class Function>
  void Keep(Function function) {
    static_assert(sizeof function <= sizeof method_);
    std::memcpy(method_.data(), &function, sizeof function);
  }
  template <class Function>
  Function Kept() const {
    Function function;
    std::memcpy(&function, method_.data(), sizeof function);
    return function;
  }

  void (*call_)() = nullptr;  // really takes the handler and the arguments
  void* target_ = nullptr;
  Identity life_;  // of an owner that can end
  const std::type_info* kind_ = nullptr;
  std::array<uintptr_t, 2> method_{};
  std::shared_ptr<void> closure_;
};

// An object's method, a free function, or a closure owned by an object. Equal when object and method are equal;
// closures of one owner are told apart by their key.
template <class... Arguments>
class Handler : public AnyHandler {
 public:
  Handler() = default;
  template <class Owner, class Class>
  Handler(Owner* owner, void (Class::*method)(Arguments...)) {
    Class* const target = owner;
    target_ = target;
    kind_ = &typeid(Owner);
    if constexpr (std::derived_from<Owner, Object>) life_ = owner->GetIdentity();
    Keep(method);
    SetCall([](const Handler& self, Arguments... arguments) {
      const auto method = self.template Kept<void (Class::*)(Arguments...)>();
      (static_cast<Class*>(self.target_)->*method)(std::forward<Arguments>(arguments)...);
    });
  }
  Handler(void (*function)(Arguments...)) {
    Keep(function);
    SetCall([](const Handler& self, Arguments... arguments) {
      self.template Kept<void (*)(Arguments...)>()(std::forward<Arguments>(arguments)...);
    });
  }
  Handler(Object* owner, uintptr_t key, std::function<void(Arguments...)> closure) {
    target_ = owner;
    if (owner) life_ = owner->GetIdentity();
    method_ = {key, ~uintptr_t{0}};
    closure_ = std::make_shared<std::function<void(Arguments...)>>(std::move(closure));
    SetCall([](const Handler& self, Arguments... arguments) {
      (*static_cast<std::function<void(Arguments...)>*>(self.closure_.get()))(std::forward<Arguments>(arguments)...);
    });
  }

  void operator()(Arguments... arguments) const {
    reinterpret_cast<Call>(call_)(*this, std::forward<Arguments>(arguments)...);
  }
  // A failure is logged and goes no further. For whoever tells several listeners.
  void CallGuarded(Arguments... arguments) const noexcept {
    try {
      (*this)(std::forward<Arguments>(arguments)...);
    } catch (...) {
      ReportFailure();
    }
  }

 private:
  using Call = void (*)(const Handler&, Arguments...);
  void SetCall(Call call) { call_ = reinterpret_cast<void (*)()>(call); }
};

class AnyEvent {
 public:
  AnyEvent() = default;
  AnyEvent(const AnyEvent&) {}  // a copied object starts without listeners
  AnyEvent& operator=(const AnyEvent&) { return *this; }
  ~AnyEvent() { Clear(); }

  void Clear() { Release(std::exchange(list_, nullptr)); }
  bool IsEmpty() const;

 protected:
  struct List {
    std::vector<AnyHandler> handlers;
    uint32_t holders = 1;
  };
  // Keeps a list that is being walked as it is.
  struct Hold {
    explicit Hold(List* held) : list(held) { ++list->holders; }
    ~Hold() { Release(list); }
    Hold(const Hold&) = delete;
    List* list;
  };
  void AddHandler(AnyHandler handler);
  void RemoveHandler(const AnyHandler& handler);
  static void Release(List* list) {
    if (list && --list->holders == 0) Delete(list);
  }

  List* list_ = nullptr;

 private:
  static void Delete(List* list);
  std::vector<AnyHandler>& Change();
};

template <class... Arguments>
class Event : public AnyEvent {
 public:
  using Handler = engine::Handler<Arguments...>;

  template <class Owner, class Class>
  void Add(Owner* owner, void (Class::*method)(Arguments...)) {
    AddHandler(Handler(owner, method));
  }
  void Add(void (*function)(Arguments...)) { AddHandler(Handler(function)); }
  // A closure that lives as long as its owner, or until it is removed by its key.
  void Add(Object* owner, std::function<void(Arguments...)> closure, uintptr_t key = 0) {
    AddHandler(Handler(owner, key, std::move(closure)));
  }
  void Add(Handler handler) { AddHandler(std::move(handler)); }

  template <class Owner, class Class>
  void Remove(Owner* owner, void (Class::*method)(Arguments...)) {
    RemoveHandler(Handler(owner, method));
  }
  void Remove(void (*function)(Arguments...)) { RemoveHandler(Handler(function)); }
  void Remove(Object* owner, uintptr_t key) { RemoveHandler(Handler(owner, key, {})); }
  void Remove(const Handler& handler) { RemoveHandler(handler); }

  void Assign(Handler only) { Clear(), Add(std::move(only)); }

  void operator()(Arguments... arguments) const {
    if (!list_) return;
    const Hold asItWas(list_);
    for (const AnyHandler& handler : asItWas.list->handlers)
      if (handler.CanCall()) static_cast<const Handler&>(handler).CallGuarded(arguments...);
  }
};

}  // namespace engine
