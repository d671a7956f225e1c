// A yard to meet any boss in, with a hero who is as strong as players are when they come to it:
//   ./play --content tests/content --scene Bosses      (buttons, or keys 1 to 4)
#pragma once
#include <string_view>
#include <vector>

#include "config/assets/world_assets.h"
#include "enemies/spawning/enemy_spawner.h"
#include "engine/base/component.h"

namespace engine {
class Text;
}

namespace game {

class PlayerInstance;

class BossYard final : public Component, public IEnemySpawner {
 public:
  void Next() { Choose(chosen_ + 1); }
  void Previous() { Choose(chosen_ + bosses_.size() - 1); }
  void Again() { Choose(chosen_); }                  // both whole
  bool Choose(std::string_view template_);           // "king_slime"
  void PlayByItself() { isHeroLed_ = !isHeroLed_; }  // the hero goes for the boss; again: the player leads

  const std::vector<EnemyPoolConfig>& Bosses() const { return bosses_; }
  Ref<EnemyBase> Boss() const { return boss_; }

  void OnStarted() override;
  void OnUpdate() override;
  void DespawnEnemy(Ref<EnemyBase> enemy) override;
  void HandleEnemyDisappear(Ref<EnemyBase>) override {}
  void UpdateEnemySavedState(Ref<EnemyBase>) override {}

 private:
  void Choose(size_t number);
  void Equip(const EnemyData& boss);
  void Lead();

  Ref<PlayerInstance> hero;
  Ref<SceneObject> bossPlace, heroPlace;
  Ref<Text> label;
  DESCRIBE(BossYard, hero, bossPlace, heroPlace, label)
  CALLABLE(BossYard, Next, Previous, Again, PlayByItself)

  std::vector<EnemyPoolConfig> bosses_;
  size_t chosen_ = 0;
  Ref<EnemyBase> boss_;
  bool isHeroLed_ = false;
};

}  // namespace game
