// What a player has of everything that he can be given, and what comes and goes. What is earned and spent within one
// look cancels out.
//
//   Purse purse;
//   purse.Look(player);                                 // after every frame
//   purse.Flows().at(RewardType::Gem).spent
//   purse.Reopen();                                     // another run begins: what is gone was lost, not spent
#pragma once
#include <map>

#include "core/prelude.h"

namespace game {

enum class RewardType;
struct PlayerData;

class Purse {
 public:
  struct Flow {
    double earned = 0, spent = 0, lost = 0, left = 0;
  };
  using Holdings = std::map<RewardType, double>;
  static Holdings Of(const PlayerData& player);

  void Look(const PlayerData& player);
  void Reopen() { isNewRun_ = true; }
  const std::map<RewardType, Flow>& Flows() const { return flows_; }
  void BeginDay();

 private:
  std::map<RewardType, Flow> flows_;
  bool isNewRun_ = false;
};

}  // namespace game
