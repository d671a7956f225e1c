// Screens that so far have only their frame: a title and a way to close them. Who builds one gives it files of its own.
#pragma once
#include <functional>

#include "ui/layer_base.h"

namespace game {

class BossRaidLayer : public LayerBase {
 public:
  void InitLayer() {}
};

class BossRaidMissionLayer : public LayerBase {
 public:
  void InitLayer(std::function<void()> onHideLayer) { CallOnceHidden(std::move(onHideLayer)); }
};

class BossRaidShopLayer : public LayerBase {
 public:
  void InitLayer(std::function<void()> onHideLayer) { CallOnceHidden(std::move(onHideLayer)); }
};

}  // namespace game
