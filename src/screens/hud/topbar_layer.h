// What the player can spend, above the other screens: always the gems, and with each screen what is spent there.
#pragma once
#include <vector>

#include "config/records/reward_item.h"
#include "engine/screen/text.h"
#include "ui/items/reward_places.h"
#include "ui/layer_base.h"

namespace game {

// A currency or ticket, and the screens with which it is shown. A touch on it offers more of it, where more is sold.
struct TopbarCounter {
  RewardType Kind{};
  std::vector<LayerType> Screens;
  Ref<Text> Amount;
  Ref<SceneObject> Group;
  Ref<Button> More;
  DESCRIBE(TopbarCounter, Kind, Screens, Amount, Group, More)
};

class TopbarLayer : public LayerBase, public IRewardPlaces {
 public:
  void InitLayer();
  void RegisterEvents() override;
  void OnCreated() override;
  Ref<RectTransform> PlaceOf(RewardType type) override;

 private:
  void RefreshGroups();
  void RefreshAmounts();
  void OnGemsClicked();

  Ref<Text> gemText;
  Ref<Button> gemButton;
  std::vector<TopbarCounter> counters;
  DESCRIBE_MORE(TopbarLayer, LayerBase, gemText, gemButton, counters)
};

}  // namespace game
