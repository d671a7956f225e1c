// A table worked out from a record, once. Another record in its place has a table of its own: what was handed out of
// the old one stays.
//
//   Derived<FloorEnemyIds> enemiesByFloor_;
//   return enemiesByFloor_.From(*GetActiveTowerData(), ListEnemiesByFloor);
#pragma once
#include <forward_list>

namespace game {

template <class Value>
class Derived {
 public:
  template <class Source>
  const Value& From(const Source& source, Value (*make)(const Source&)) const {
    for (const Made& made : made_)  // the latest first; a run has two or three
      if (made.source == &source) return made.value;
    return made_.emplace_front(Made{&source, make(source)}).value;
  }
  // For a record that was changed in place.
  void Forget() {
    for (Made& made : made_) made.source = nullptr;
  }

 private:
  struct Made {
    const void* source;
    Value value;
  };
  mutable std::forward_list<Made> made_;
};

}  // namespace game
