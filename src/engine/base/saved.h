// What records hold when it matters whether a value is there at all: each of these is absent, empty or filled.
//
//   struct Fighter {
//     SavedText Name;                            // absent
//     SavedList<int> Wins = Empty;               // there, with nothing in it
//     Saved<Purse> Coins = Purse{.Gold = 10};
//     SavedList<Saved<Sword>> Swords;            // its entries keep their address while it grows
//     SavedMap<int, int64_t> Cooldowns;
//     DESCRIBE(Fighter, Name, Wins, Coins, Swords, Cooldowns)
//   };
//
// An absent text, list or map reads as an empty one and is there as soon as something is put in. An absent record tests
// false; using it throws. A copy of a record shares the records inside it with the original.
#pragma once
#include <concepts>
#include <initializer_list>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

class AbsentRecord : public std::logic_error {
 public:
  AbsentRecord() : logic_error("a record that is absent was used") {}
};

// A record that several may hold.
template <class T>
class Saved : public std::shared_ptr<T> {
 public:
  using std::shared_ptr<T>::shared_ptr;
  Saved(std::shared_ptr<T> record) : std::shared_ptr<T>(std::move(record)) {}
  Saved(T record) : std::shared_ptr<T>(std::make_shared<T>(std::move(record))) {}

  T& operator*() const {
    if (!this->get()) [[unlikely]]
      throw AbsentRecord();
    return *this->get();
  }
  T* operator->() const { return &**this; }
};

inline constexpr struct EmptyContent {
} Empty;

template <class Content>
class OrAbsent : public Content {
 public:
  using Plain = Content;

  OrAbsent() = default;
  OrAbsent(EmptyContent) : present_(true) {}
  OrAbsent(std::initializer_list<typename Content::value_type> items) : Content(items), present_(true) {}
  template <class From>
  requires(std::constructible_from<Content, From> && !std::integral<std::remove_cvref_t<From>> &&
           !std::derived_from<std::remove_cvref_t<From>, OrAbsent>) OrAbsent(From&& from)
      : Content(std::forward<From>(from)), present_(true) {}
  // `value = {}` makes it absent, as `Type value = {}` does.
  OrAbsent& operator=(std::initializer_list<typename Content::value_type> items) {
    return *this = items.size() ? OrAbsent(items) : OrAbsent();
  }

  bool IsAbsent() const { return !present_ && this->empty(); }
  Content& MakePresent() { return present_ = true, *this; }

 private:
  bool present_ = false;  // what holds something is there without it
};

using SavedText = OrAbsent<std::string>;
template <class T>
using SavedList = OrAbsent<std::vector<T>>;
template <class Key, class Value>
using SavedMap = OrAbsent<std::map<Key, Value, std::less<>>>;

// For codecs: what kind a member is.
template <class T>
concept MayBeAbsent = requires(T& value) {
  { value.IsAbsent() } -> std::same_as<bool>;
  value.MakePresent();
};
template <class T>
concept AnyMap = requires {
  typename T::key_type;
  typename T::mapped_type;
};
template <class T>
concept SharedRecord = requires {
  typename T::element_type;
}
&&std::derived_from<T, std::shared_ptr<typename T::element_type>>;

}  // namespace engine
