// All about one relic: what it gives, what later levels add, and what the next one takes.
#pragma once
#include <vector>

#include "collection/growth_info_layer.h"

namespace game {

struct RelicConfig;

class RelicInfoLayer : public GrowthInfoLayer {
 public:
  void InitLayer(int relicId);
  void HideLayer() override;

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  void ShowRelic(const RelicConfig& relic);
  void PutOnStage();
  void Refresh();
  void RefreshRelicBonuses(const RelicConfig& relic);
  void OnClickUpgrade();

  Ref<Text> _nameRelicText, _dustUpgradeText;
  std::vector<Ref<BonusUI>> _relicBonuses;
  DESCRIBE_MORE(RelicInfoLayer, GrowthInfoLayer, _nameRelicText, _dustUpgradeText, _relicBonuses)
  int relicId_ = 0;
  Ref<SceneObject> stage_, onStage_;
};

}  // namespace game
