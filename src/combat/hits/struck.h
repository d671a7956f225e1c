// Whom a blow has struck already: a body has several colliders.
#pragma once
#include <algorithm>
#include <array>

#include "core/prelude.h"
#include "engine/base/reference.h"

namespace game {

class Struck {
 public:
  // False: struck before. More than 64 are not told apart.
  bool Add(Identity who) {
    if (Has(who)) return false;
    if (count_ < static_cast<int>(who_.size())) who_[static_cast<size_t>(count_++)] = who;
    return true;
  }
  bool Has(Identity who) const {
    const auto end = who_.begin() + count_;
    return std::find(who_.begin(), end, who) != end;
  }
  void Clear() { count_ = 0; }
  int Count() const { return count_; }

 private:
  std::array<Identity, 64> who_;
  int count_ = 0;
};

}  // namespace game
