// Screens that so far have only their frame: a title and a way to close them. Who builds one gives it files of its own.
#pragma once
#include <string>

#include "ui/layer_base.h"

namespace game {

enum class NoForceAdsOfferDisplayMode;

class StarterPackLayer : public LayerBase {
 public:
  void InitLayer(const std::string& /*source*/) {}
};

class NoForceAdsOfferLayer : public LayerBase {
 public:
  bool InitLayer(NoForceAdsOfferDisplayMode) { return false; }  // it has no packs yet
};

}  // namespace game
