// Shows how gates open: the camera flies to each of them, nearest first, and back to the player, once no screen covers
// the world. His death ends it, and the other gates open by themselves. Whoever wants to wait for the end asks
// IsPlayingCutscene and listens to OnUnlockCutsceneComplete.
#pragma once
#include <map>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/base/event.h"
#include "engine/base/task.h"

namespace game {

class GameplayCamera;
class GateTrigger;
class PlayerInstance;

class CutsceneCameraManager : public MonoSingleton<CutsceneCameraManager> {
 public:
  static constexpr int CreationOrder = -50;  // gates sign up with it

  void RegisterGateTrigger(int gateID, Ref<GateTrigger> gate);
  static bool IsPlayingCutscene();
  // By a screen, behind which the hero may fight on, or since he is off to a game mode: nothing is to be shown now.
  static bool IsWorldHidden();
  static bool IsWorldInView();  // and neither a small screen nor a question lies over it
  Event<> OnUnlockCutsceneComplete;

  void OnDestroyed() override;

 protected:
  void OnInstanceCreated() override;

 private:
  using Gates = std::vector<Ref<GateTrigger>>;

  void UnlockedBiomeCutscene(int index);
  void HandleDeath(Ref<PlayerInstance> player);
  Task<> PlayPendingCutscenes();
  Task<> ShowGates(Ref<GameplayCamera> camera, CancelToken end);
  static Task<> FlyCameraToGate(Ref<GameplayCamera> camera, Ref<GateTrigger> gate, CancelToken end);
  static Task<> FlyCameraToTarget(Ref<GameplayCamera> camera, Ref<SceneObject> target, CancelToken end);
  static Task<> WaitCameraReachTarget(Ref<GameplayCamera> camera, CancelToken end);
  Ref<GateTrigger> FindNearestGate(Vector3 place);
  void ReleaseGates();

  std::map<int, Gates> gatesByBiome_;
  Gates pendingGates_;
  CancelSource flight_;
  bool isPlaying_ = false;
};

}  // namespace game
