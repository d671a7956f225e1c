// Plain objects that are made in bursts, such as stat modifiers: used again instead of allocated, one pool a type.
//
//   const std::shared_ptr<StatModifier> modifier = ClassPoolExtensions::Get<StatModifier>();
//   ClassPoolExtensions::Release(modifier);
//
// Giving back twice is harmless. An object that is never given back ends with its last holder.
// Nothing in the game calls GetExisting yet.
#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "core/prelude.h"
#include "engine/base/per_run.h"

namespace game {

class ClassPoolExtensions {
  template <class T>
  struct Pool;

 public:
  template <class T>
  using Factory = std::function<std::unique_ptr<T>()>;
  template <class T>
  using Callback = std::function<void(T&)>;
  static constexpr size_t DefaultSize = 1000;

  // The first registration of a type stays. `maxSize`: how many may wait.
  template <class T>
  static void Register(Callback<T> onGet, Callback<T> onRelease, size_t maxSize = DefaultSize) {
    Register<T>(Factory<T>([] { return std::make_unique<T>(); }), std::move(onGet), std::move(onRelease), maxSize);
  }
  template <class T>
  static void Register(Factory<T> factory, Callback<T> onGet, Callback<T> onRelease, size_t maxSize = DefaultSize) {
    if (IsRegistered<T>()) return;
    const auto pool = std::make_shared<Pool<T>>();
    pool->factory = std::move(factory), pool->onGet = std::move(onGet), pool->onRelease = std::move(onRelease);
    pool->maxSize = maxSize;
    (*pools_)[typeid(T)] = pool;
  }
  template <class T>
  static void EnsureRegistered() {
    if (!IsRegistered<T>()) Register<T>(nullptr, nullptr);
  }
  template <class T>
  static bool IsRegistered() {
    return GetPool<T>();
  }
  template <class T>
  static Pool<T>* GetPool() {  // empty when the type has none; lives until it is cleared
    const auto found = pools_->find(typeid(T));
    return found == pools_->end() ? nullptr : static_cast<Pool<T>*>(found->second.get());
  }

  template <class T>
  static std::shared_ptr<T> Get() {
    EnsureRegistered<T>();
    return GetPool<T>()->Take();
  }
  template <class T>
  static std::shared_ptr<T> GetExisting() {  // empty when the type has no pool
    Pool<T>* const pool = GetPool<T>();
    return pool ? pool->Take() : nullptr;
  }
  template <class T>
  static void Prespawn(int count) {  // nothing for a type without a pool
    Pool<T>* const pool = GetPool<T>();
    if (!pool) return;
    std::vector<std::shared_ptr<T>> taken;
    for (int i = 0; i < count; ++i) taken.push_back(pool->Take());
    for (const auto& object : taken) pool->GiveBack(object);
  }

  // To the pool that made it, also when only a base class is known; else to the pool of T.
  template <class T>
  static void Release(const std::shared_ptr<T>& instance) {
    if (IsPooled(instance)) return Release(std::shared_ptr<void>(instance));
    Pool<T>* const pool = instance ? GetPool<T>() : nullptr;
    if (pool) pool->GiveBack(instance);
  }
  static void Release(const std::shared_ptr<void>& instance) {  // drops what no pool made
    Origin* const origin = std::get_deleter<Origin>(instance);
    const std::shared_ptr<AnyPool> pool = origin ? origin->pool.lock() : nullptr;
    if (pool) pool->GiveBackAny({instance, origin->whole});
  }
  static bool IsPooled(const std::shared_ptr<void>& instance) {
    const Origin* const origin = std::get_deleter<Origin>(instance);
    return origin && !origin->pool.expired();
  }

  template <class T>
  static void Clear() {
    pools_->erase(typeid(T));
  }  // objects in use belong to no pool from now on
  static void Clear() { pools_->clear(); }
  static void ManualReloadDomain() { Clear(); }

 private:
  struct AnyPool {
    virtual ~AnyPool() = default;
    virtual void GiveBackAny(const std::shared_ptr<void>& instance) = 0;
  };

  // Travels with the object, as the way in which it will be deleted.
  struct Origin {
    std::weak_ptr<AnyPool> pool;
    void* whole;
    bool isWaiting = false;
    template <class T>
    void operator()(T* object) const {
      delete object;
    }
  };

  template <class T>
  struct Pool : AnyPool, std::enable_shared_from_this<Pool<T>> {
    Factory<T> factory;
    Callback<T> onGet, onRelease;
    size_t maxSize = DefaultSize;
    std::vector<std::shared_ptr<T>> waiting;

    std::shared_ptr<T> Take() {
      std::shared_ptr<T> taken;
      if (waiting.empty()) {
        T* const made = factory().release();
        taken = std::shared_ptr<T>(made, Origin{this->weak_from_this(), made});
      } else {
        taken = std::move(waiting.back());
        waiting.pop_back();
        if (Origin* const origin = std::get_deleter<Origin>(taken)) origin->isWaiting = false;
      }
      if (onGet) onGet(*taken);
      return taken;
    }
    void GiveBack(const std::shared_ptr<T>& instance) {
      Origin* const origin = std::get_deleter<Origin>(instance);
      const bool isBack =
          origin ? std::exchange(origin->isWaiting, true) : std::ranges::find(waiting, instance) != waiting.end();
      if (isBack) return;
      if (onRelease) onRelease(*instance);
      if (waiting.size() < maxSize) waiting.push_back(instance);
    }
    void GiveBackAny(const std::shared_ptr<void>& instance) override {
      GiveBack(std::static_pointer_cast<T>(instance));
    }
  };

  static PerRun<std::unordered_map<std::type_index, std::shared_ptr<AnyPool>>> pools_;
};

}  // namespace game
