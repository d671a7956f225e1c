// Something that is stored beside the player's record, and changes together with it: a chest's bag with its price, a run of
// the boss raid with its ticket. One is stored after the other, and the app may end in between. Until both are, a
// preference keeps what the other thing was before.
//
//   constexpr JointChange change("Chests_BeforeChange");
//   change.Begin(TextOf(bags));              // then change both, in this turn of the game
//   if (const auto bags = change.FindUndone()) PutBack(*bags);   // at start: the player's record lacks the change
//   change.Forget();
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "core/prelude.h"

namespace game {

class JointChange {
 public:
  explicit constexpr JointChange(const char* key) : key_(key) {}

  void Begin(std::string_view before) const;      // and stores the record soon
  std::optional<std::string> FindUndone() const;  // what it was
  void Forget() const;

 private:
  const char* key_;
};

}  // namespace game
