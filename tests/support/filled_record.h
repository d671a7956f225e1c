// A record in which every member holds something, each number its own value.
#pragma once
#include "engine/base/describe.h"
#include "engine/base/saved.h"

namespace engine {

// Makes a value of a type and fills it by kind: a number, enum or string takes the next count,
// while lists, maps, shared records and plain records are filled member by member. The count runs
// on between calls of Make: an int, a string, a bool and a float get 1, "t2", true and 3.
class Filler {
 public:
  explicit Filler(size_t listLength = 1) : listLength_(listLength) {}

  template <class T>
  T Make() {
    T value{};
    Fill(value);
    return value;
  }

 private:
  template <class T>
  void Fill(T& value) {
    if constexpr (std::is_same_v<T, bool>)
      value = true;
    else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>)
      value = static_cast<T>(++last_);
    else if constexpr (std::derived_from<T, std::string>)
      value = "t" + std::to_string(++last_);
    else if constexpr (SharedRecord<T>)
      value = Make<typename T::element_type>();
    else if constexpr (AnyMap<T>) {
      // Entries from default values go first. Bool keys are all true, so such a map ends with one
      // entry.
      value.clear();
      for (size_t i = 0; i < listLength_; ++i) {
        const auto key = Make<typename T::key_type>();
        value[key] = Make<typename T::mapped_type>();
      }
    } else if constexpr (requires { value.emplace_back(); }) {
      value.clear();
      for (size_t i = 0; i < listLength_; ++i) value.push_back(Make<typename T::value_type>());
    } else {
      ForEachField(value, [&](std::string_view, auto& member) { Fill(member); });
    }
  }
  size_t listLength_;
  int last_ = 0;
};

}  // namespace engine
