// Screens that so far have only their frame: a title and a way to close them. Who builds one gives it files of its own.
#pragma once
#include <functional>
#include <vector>

#include "config/records/combat.h"
#include "ui/layer_base.h"

namespace game {

class ChooseBuffLayer : public LayerBase {
 public:
  void InitLayer(const std::vector<BuffConfig>&, std::function<void(const BuffConfig&)> /*onBuffChosen*/,
                 std::function<BuffConfig(const BuffConfig&, const std::vector<int>&, bool)> /*onRerollSingle*/,
                 int /*rerollCost*/, std::function<void(const std::vector<BuffConfig>&)> /*onAllBuffsChosen*/) {}
};

}  // namespace game
