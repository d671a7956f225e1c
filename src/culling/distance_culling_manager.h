// Keeps a large map cheap: what is far from the player is hidden. Objects of a map's scenes register by their groups, a
// few at a time.
// Nothing in the game calls CurrentPlayerCell, SetSystemActive and PendingRegistrationGroupCount yet.
#pragma once
#include <deque>
#include <memory>
#include <unordered_map>
#include <vector>

#include "core/mono_singleton.h"
#include "culling/culling_backend.h"

namespace game {

class SceneCullableGroup;

enum class CullingBackendKind { Legacy = 0, ECS = 1 };  // the grid, or all entities at once
DESCRIBE_ENUM(CullingBackendKind, Legacy, ECS)

class DistanceCullingManager final : public MonoSingleton<DistanceCullingManager> {
 public:
  using Objects = std::vector<Ref<DistanceCullableObject>>;
  static constexpr int CreationOrder = -100;  // before the objects that register

  void OnInstanceCreated() override;
  void OnStarted() override;
  void OnLateUpdate() override;
  void OnDestroyed() override;

  float CellSize() const { return cellSize; }
  float CullingDistance() const { return settings_.cullingDistance; }
  void SetCullingDistance(float distance);
  Vector2Int GetCell(Vector3 position) const { return CellOf(position, cellSize); }
  Vector2Int CurrentPlayerCell() const;
  bool UsesEcsBackend() const { return backend == CullingBackendKind::ECS; }
  void SetSystemActive();  // off shows everything; on again hides what is far

  void Register(DistanceCullableObject& object);
  void Unregister(DistanceCullableObject& object);
  void RegisterBatch(std::span<const Ref<DistanceCullableObject>> objects);
  void UnregisterBatch(std::span<const Ref<DistanceCullableObject>> objects);
  void UpdateObjectPosition(DistanceCullableObject& object);

  // Registers the group's objects over the next frames, in turn with other groups, and tells the group when it is done.
  void EnqueueRegistration(Ref<SceneCullableGroup> group, int version);
  void CancelRegistration(const Ref<SceneCullableGroup>& group);
  size_t PendingRegistrationGroupCount() const { return queue_.size(); }
  void SetRegistrationLoadingMode(bool loading) { isLoading_ = loading; }  // a larger share of each frame

  Ref<SceneObject> playerTransform;  // none: the player's character; before there is one, the main camera

 private:
  struct RegistrationRequest {
    Ref<SceneCullableGroup> group;
    size_t next = 0;
    int version = 0;
  };
  std::optional<CullingPlayer> FindPlayer() const;
  void Track(DistanceCullableObject& object);
  void ProcessRegistrationQueue();
  void UpdateMovingCullables();

  CullingBackendKind backend = CullingBackendKind::Legacy;
  float cellSize = 20;
  float cullingDistance = 50;
  int updateFrequency = 2;
  float playerHeight = 0;  // stands in for the player's own in distances
  int maxInitialHidesPerFrame = 100;
  float loadingRegistrationBudgetMilliseconds = 1.5f;
  float runtimeRegistrationBudgetMilliseconds = 0.75f;
  int maxRegistrationsPerFrame = 64;
  int registrationBatchSize = 16;
  DESCRIBE(DistanceCullingManager, backend, cellSize, cullingDistance, updateFrequency, playerHeight,
           maxInitialHidesPerFrame, loadingRegistrationBudgetMilliseconds, runtimeRegistrationBudgetMilliseconds,
           maxRegistrationsPerFrame, registrationBatchSize, playerTransform)

  CullingSettings settings_;
  std::unique_ptr<CullingBackend> culling_;
  std::deque<RegistrationRequest> queue_;
  Objects moving_;
  bool isLoading_ = false, isActive_ = true;
};

}  // namespace game
