// The health of an enemy that is worth a look, over its head: always seen, with a number and a jolt at every hit.
#pragma once
#include "ui/visuals/overhead_health_bar.h"

namespace game {

class EnemyBase;
class PlayerInstance;

class EnemyHealthRender final : public OverheadHealthBar {
 public:
  void OnCreated() override;
  void OnStarted() override;

  void UpdateHealthBar(float health);

 private:
  void HandleDeath(Ref<PlayerInstance>);
  std::string WriteNumber(int64_t health) const override;

  Ref<EnemyBase> _enemyBase;
  DESCRIBE_MORE(EnemyHealthRender, OverheadHealthBar, _enemyBase)
};

}  // namespace game
