// Whoever can be thrown off balance: for a while it neither walks nor attacks.
#pragma once

namespace game {

class IStaggerable {
 public:
  virtual ~IStaggerable() = default;
  virtual void ApplyStagger(float duration) = 0;
};

}  // namespace game
