// References that know whether their object still lives. They never keep it alive, so they may form circles.
#pragma once
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace engine {

// Names one object for ever: no later object gets the same. For keys of tables and for comparing dead objects.
struct Identity {
  uint32_t place = 0, generation = 0;
  constexpr bool operator==(const Identity&) const = default;
  constexpr explicit operator bool() const { return place != 0; }
  bool IsLive() const;
};

// What a Ref can point to: scene objects, components and assets. Main thread only.
class Object {
 public:
  Object();
  virtual ~Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  Identity GetIdentity() const { return identity_; }
  bool IsLive() const { return identity_.IsLive(); }

 protected:
  void EndLife();  // empties every reference to this object; the memory stays

 private:
  friend class Pin;
  friend class Copying;
  friend class Graveyard;
  Identity identity_;
  uint32_t pins_ = 0;  // running tasks that still use the memory
  enum class Rest : uint8_t { None, Pinned, Queued } rest_ = Rest::None;
  Object* copy_ = nullptr;  // during the copying of a tree: this object's copy
};

namespace detail {
constexpr size_t MostObjects = size_t{1} << 24;
// By place. Pages that nobody uses take no memory.
extern uint32_t generations[MostObjects];  // the generation that lives there
extern Object* objects[MostObjects];       // the latest object there
}  // namespace detail
inline bool Identity::IsLive() const { return place != 0 && detail::generations[place] == generation; }

class DeadReference : public std::logic_error {
 public:
  using logic_error::logic_error;
};
[[noreturn]] void ThrowDeadReference(bool unset);

// Three states: never set, destroyed, live. The first two test false and equal nullptr; using them throws.
template <class T>
class Ref {
 public:
  constexpr Ref() = default;
  constexpr Ref(std::nullptr_t) {}
  Ref(T* target) : target_(target), identity_(target ? IdentityOf(*target) : Identity{}) {}
  Ref(T& target) : Ref(&target) {}
  template <class U>
  requires(!std::same_as<U, T> && std::convertible_to<U*, T*>) Ref(const Ref<U>& other)
      : target_(other.Address()), identity_(other.GetIdentity()) {}

  explicit operator bool() const { return identity_.IsLive(); }
  bool IsUnset() const { return !identity_; }
  T* Get() const { return identity_.IsLive() ? target_ : nullptr; }
  T* operator->() const {
    if (!identity_.IsLive()) [[unlikely]]
      ThrowDeadReference(IsUnset());
    return target_;
  }
  T& operator*() const { return *operator->(); }

  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

  Identity GetIdentity() const { return identity_; }  // also of a destroyed object
  T* Address() const { return target_; }
  static Ref FromParts(T* address, Identity identity) {
    Ref result;
    result.target_ = address, result.identity_ = identity;
    return result;
  }

  // The same object seen as another of its classes or interfaces; empty when it is none.
  template <class U>
  Ref<U> As() const {
    T* live = Get();
    return live ? Ref<U>(dynamic_cast<U*>(live)) : Ref<U>();
  }

 private:
  static Identity IdentityOf(const T& target) {
    if constexpr (std::derived_from<T, Object>)
      return target.GetIdentity();
    else
      return dynamic_cast<const Object&>(target).GetIdentity();  // an interface leads back to its object
  }
  T* target_ = nullptr;
  Identity identity_;
};

// Keeps an object's memory readable, though not its life.
class Pin {
 public:
  explicit Pin(Object* object) : object_(object) {
    if (object_) ++object_->pins_;
  }
  ~Pin();
  Pin(const Pin&) = delete;
  Pin& operator=(const Pin&) = delete;
  Object* Get() const { return object_; }

 private:
  Object* object_;
};

// Where ended objects wait: their memory goes at the end of the frame, or when the last pin does.
class Graveyard {
 public:
  static void Bury(Object* object);  // takes over the memory
  static void Free();
};

// Data shared by everybody who refers to it: configuration, clips, pictures.
class Asset : public Object {};

}  // namespace engine

template <>
struct std::hash<engine::Identity> {
  size_t operator()(engine::Identity i) const { return std::hash<uint64_t>{}(uint64_t{i.generation} << 32 | i.place); }
};
