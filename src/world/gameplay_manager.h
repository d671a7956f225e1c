// Puts the chosen character into the world, and tells analytics where it fights.
// Nothing in the game calls SetTrackingContext and ResetTrackingContext yet.
#pragma once
#include <array>
#include <utility>

#include "core/mono_singleton.h"
#include "kinds/damage_type.h"

namespace game {

class EnemyBase;
class IDamageable;
class PlayerRespawnMonitor;

class GameplayManager : public MonoSingleton<GameplayManager> {
 public:
  static constexpr int CreationOrder = -100;  // characters ask it for their place when they are created

  void OnInstanceCreated() override;
  void OnDestroyed() override;

  void LoadGamePlay();  // once a run, when save and scenes are there
  Ref<SceneObject> GetPvpPrefab(int charId) const;

  void SetTrackingChapterId(int chapterId);
  void SetTrackingBiomeId(int biomeId);
  void SetTrackingCampMonsterId(int campMonsterId);
  void SetTrackingContext(int chapterId, int biomeId, int campMonsterId);  // all or, when one is impossible, none
  void ResetTrackingContext();

  Ref<SceneObject> StartPositionInTutorialStartGame;
  Ref<SceneObject> StartPositionNoTutorialStartGame;

 private:
  void InitPlayerCharacter();
  void Follow(const EnemyBase& enemy);
  void OnEnemyDealDamage(Ref<EnemyBase> enemy, float, bool, DamageType);
  void OnPlayerDealDamage(Ref<IDamageable> target, float, bool, DamageType);

  Ref<SceneObject> character_;
  std::pair<int, int> toldPlace_;  // chapter and biome
  Ref<PlayerRespawnMonitor> playerRespawnMonitor;
  DESCRIBE(GameplayManager, playerRespawnMonitor, StartPositionInTutorialStartGame, StartPositionNoTutorialStartGame)
};

}  // namespace game
