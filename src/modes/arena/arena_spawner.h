// Brings the opponent into the arena: a character like the player's own, with all that its player wears, led by itself.
#pragma once
#include "engine/base/component.h"
#include "engine/content/layers.h"
#include "engine/picture/figure_look.h"
#include "player/player_instance.h"

namespace game {

class DuelView;
class PlayerPvPFarmController;
struct ArenaOpponentData;

// Where the two stand at first, facing each other.
class ArenaSpawn final : public Component {
 public:
  const Ref<SceneObject>& PlayerSpawnPoint() const { return playerSpawnPoint; }
  const Ref<SceneObject>& OpponentSpawnPoint() const { return opponentSpawnPoint; }

 private:
  Ref<SceneObject> playerSpawnPoint, opponentSpawnPoint;
  DESCRIBE(ArenaSpawn, playerSpawnPoint, opponentSpawnPoint)
};

class ArenaSpawner final : public Component {
 public:
  // It stands there and waits. Empty when there is no place for it, or no template.
  Ref<PlayerInstance> SpawnOpponent(const ArenaOpponentData& opponent);
  void StartFight();
  void StopAndClear();  // it is gone, with its weapons and pets

  const Ref<PlayerInstance>& Opponent() const { return opponent_; }

 private:
  void ShowAsOpponent(const Ref<SceneObject>& figure);
  void AddDriver(const Ref<SceneObject>& figure);  // who leads it

  Ref<ArenaSpawn> arenaSpawn;
  LayerMask _normalLayermask, _autoFarmLayermask;  // what it walks through, before the fight and in it
  Ref<SceneObject> mark;                           // at its feet: it may look like the player's hero
  Ref<DuelView> view;
  DESCRIBE(ArenaSpawner, arenaSpawn, _normalLayermask, _autoFarmLayermask, mark, view)

  Ref<PlayerInstance> opponent_;
  FigureLook look_;
  Ref<PlayerPvPFarmController> driver_;
};

}  // namespace game
