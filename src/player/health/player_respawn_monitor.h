// Brings the player's character back after its death in the world: at the respawn point when the countdown is over, or
// where it fell when the revive screen asks for it. Game modes do that themselves.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/math.h"

namespace game {

class PlayerHealth;
class PlayerInstance;

class PlayerRespawnMonitor : public Component {
 public:
  void SetPlayerInstance(Ref<PlayerInstance> playerInstance);  // whom it watches

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void HandleDeath(Ref<PlayerInstance>);
  void SkipCountdown();
  void PerformRespawn();
  void ReviveOnSpot();

  void StartCountdown();
  static float RespawnDelay();
  Task<> RespawnAfter(float seconds);
  void BringBack(Vector3 position, Quaternion rotation);

  Ref<PlayerInstance> player;
  Ref<SceneObject> respawnPosition;  // none: where the character is
  DESCRIBE(PlayerRespawnMonitor, player, respawnPosition)

  Ref<PlayerHealth> playerHealth_;
  Routine countdown_;
  std::shared_ptr<const Vector3> landOfRespawn_;  // kept until it is there
};

}  // namespace game
