// A spawner for tests. One file of the program registers it: COMPONENT(game::Camp)
#pragma once
#include <string>
#include <vector>

#include "enemies/enemy_base.h"
#include "enemies/spawning/enemy_spawner.h"

namespace game {

// Takes back what it brought, and notes when.
class Camp : public Component, public IEnemySpawner {
 public:
  void DespawnEnemy(Ref<EnemyBase> enemy) override {
    notes.push_back("gone");
    enemy->Owner().SetActive(false);
  }
  void HandleEnemyDisappear(Ref<EnemyBase>) override { notes.push_back("escaped"); }
  void UpdateEnemySavedState(Ref<EnemyBase>) override { notes.push_back("saved"); }
  std::vector<std::string> Take() { return std::exchange(notes, {}); }
  std::vector<std::string> notes;
};

}  // namespace game
