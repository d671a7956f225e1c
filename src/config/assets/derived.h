// A table worked out from a record, once, and again when another record has taken its place.
//
//   Derived<FloorEnemyIds> enemiesByFloor_;
//   return enemiesByFloor_.From(*GetActiveTowerData(), ListEnemiesByFloor);
#pragma once

namespace game {

template <class Value>
class Derived {
 public:
  template <class Source>
  const Value& From(const Source& source, Value (*make)(const Source&)) const {
    if (&source != source_) value_ = make(source), source_ = &source;
    return value_;
  }
  void Forget() { source_ = nullptr; }

 private:
  mutable Value value_{};
  mutable const void* source_ = nullptr;
};

}  // namespace game
