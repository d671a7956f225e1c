// Screens that so far have only their frame: a title and a way to close them. Who builds one gives it files of its own.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "config/records/reward_item.h"
#include "ui/layer_base.h"
#include "ui/layer_data.h"

namespace game {

struct ArenaOpponentData;
struct PlayerData;

class InventoryLayer : public LayerBase {
 public:
  void InitLayer(std::function<void()> onHideLayer) { CallOnceHidden(std::move(onHideLayer)); }
  void CancelEquipSlotSelection() {}
class SettingLayer : public LayerBase {
 public:
  void InitLayer() {}
};

class SettingLanguageLayer : public LayerBase {
 public:
  void InitLayer() {}
};

class ResourceSourceLayer : public LayerBase {
 public:
  void InitLayer(const RewardItem&, const std::vector<game::LayerType>&) {}
  void InitLayer(const RewardItem&, game::LayerType) {}
  void InitLayer(const std::vector<game::LayerType>&) {}
};

class BuyTeleportTicketLayer : public LayerBase {
 public:
  void InitLayer() {}
};

class MailBoxLayer : public LayerBase {
 public:
  void InitLayer() {}
};

class MailDetailLayer : public LayerBase {
 public:
  void InitLayer(const MailData&) {}
};

class BuyTicketLayer : public LayerBase {
 public:
  void InitLayer(RewardType /*ticketType*/) {}
};

class ChangeNameLayer : public LayerBase {
 public:
  void InitLayer() {}
};

class MergeEquipmentLayer : public LayerBase {
 public:
  void InitLayer() {}
};

class MergeEquipmentResultLayer : public LayerBase {
 public:
  void InitLayer(const MergeEquipmentResultLayerData&) {}
};

class ProfileLayer : public LayerBase {
 public:
  void InitLayer(const PlayerData&) {}
  void InitLayer(const ArenaOpponentData&) {}
};

class ForgeLayer : public LayerBase {
 public:
  void InitLayer() {}
};

}  // namespace game
