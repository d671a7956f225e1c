/*
 * Picks one of two culling backends at creation and passes registrations, movements and distance
 * changes on to it. Each late update first takes a slice of the queued groups, then lets moving
 * objects report their place, and last has the backend update against the player. A group leaves
 * the queue when its last batch is registered, when it is cancelled or when it is gone. Switching
 * the system off stops movement and updates, but not the queue.
 */
#include "culling/distance_culling_manager.h"

#include <algorithm>

#include "culling/culling_entities.h"
#include "culling/culling_grid.h"
#include "culling/scene_cullable_group.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "player/camera/gameplay_camera.h"
#include "player/player_instance.h"

COMPONENT(game::DistanceCullingManager)

namespace game {

void DistanceCullingManager::OnInstanceCreated() {
  constexpr float SmallestCell = 0.01f;
  // Zero, negative and NaN sizes all fail this comparison and become 0.01. The field itself is
  // corrected, so GetCell and the settings given to the backend use the same size.
  cellSize = cellSize >= SmallestCell ? cellSize : SmallestCell;
  settings_ = {cellSize, std::max(cullingDistance, 0.0f), updateFrequency, maxInitialHidesPerFrame};
  if (UsesEcsBackend())
    culling_ = std::make_unique<CullingEntities>(settings_);
  else
    culling_ = std::make_unique<CullingGrid>(settings_);
}

void DistanceCullingManager::OnStarted() { Time::SetTargetFrameRate(60); }

void DistanceCullingManager::OnDestroyed() {
  // The queue is emptied before anyone is told, so a group that reacts by cancelling can't change
  // the list under this loop. Those who wait for a group go on, although its remaining objects
  // were never registered.
  for (const RegistrationRequest& request : std::exchange(queue_, {}))
    if (request.group) request.group->NotifyRegistrationCompleted(request.version);
}

void DistanceCullingManager::SetCullingDistance(float distance) {
  // Only the settings change; the cullingDistance field keeps its value. A negative distance
  // counts as 0.
  settings_.cullingDistance = std::max(distance, 0.0f);
  culling_->DistanceChanged();
}

static Ref<SceneObject> WhoSees() {
  if (const auto player = PlayerInstance::Instance()) return player->Owner();
  const Ref<Camera> camera = Camera::Main();
  return camera ? Ref<SceneObject>(camera->Owner()) : nullptr;
}

std::optional<CullingPlayer> DistanceCullingManager::FindPlayer() const {
  const Ref<SceneObject> player = playerTransform ? playerTransform : WhoSees();
  if (!player) return std::nullopt;
  const auto camera = GameplayCamera::Instance();
  const auto atPlayerHeight = [this](Vector3 place) { return Vector3{place.x, playerHeight, place.z}; };
  const Vector3 position = player->Position();
  // With playerHeight 0, a player at (3, 7, 4) gives (3, 0, 4) first and the real place second.
  // The last point is what the camera sees, or the player's own place when there is no gameplay
  // camera.
  return CullingPlayer{atPlayerHeight(position), position, atPlayerHeight(camera ? camera->SeenPlace() : position)};
}

Vector2Int DistanceCullingManager::CurrentPlayerCell() const {
  const auto player = FindPlayer();
  return player ? GetCell(player->position) : Vector2Int{};
}

void DistanceCullingManager::SetSystemActive() {
  isActive_ = !isActive_;
  culling_->SetActive(isActive_);
}

// ---- who is there ----

void DistanceCullingManager::Track(DistanceCullableObject& object) {
  object.SetRegistered(true);
  const Ref<DistanceCullableObject> reference(object);
  // An object that registers twice is still listed once, so it is synced once a frame.
  if (object.IsMoving() && std::ranges::find(moving_, reference) == moving_.end()) moving_.push_back(reference);
}

void DistanceCullingManager::Register(DistanceCullableObject& object) {
  Track(object);
  culling_->Add(object);
}

void DistanceCullingManager::Unregister(DistanceCullableObject& object) {
  if (object.IsMoving()) std::erase(moving_, Ref<DistanceCullableObject>(object));
  object.SetRegistered(false);
  culling_->Remove(object);
}

void DistanceCullingManager::RegisterBatch(std::span<const Ref<DistanceCullableObject>> objects) {
  for (const auto& object : objects)
    if (object) Track(*object);
  culling_->AddBatch(objects, FindPlayer());
}

void DistanceCullingManager::UnregisterBatch(std::span<const Ref<DistanceCullableObject>> objects) {
  for (const auto& object : objects)
    if (object) Unregister(*object);
}

void DistanceCullingManager::UpdateObjectPosition(DistanceCullableObject& object) {
  if (isActive_) culling_->Moved(object);
}

void DistanceCullingManager::UpdateMovingCullables() {
  std::erase_if(moving_, [](const auto& object) { return !object; });
  // Counting down means that an object which leaves the list during its own sync only shifts those
  // already visited.
  for (size_t i = moving_.size(); i-- > 0;)
    if (moving_[i] && moving_[i]->IsRunning()) moving_[i]->SyncMovementWithManager();
}

// ---- groups, a little every frame ----

void DistanceCullingManager::EnqueueRegistration(Ref<SceneCullableGroup> group, int version) {
  if (!group) return;
  // A group is queued once at most, with its newest version.
  CancelRegistration(group);
  if (group->ObjectsInGroup().empty())
    group->NotifyRegistrationCompleted(version);
  else
    queue_.push_back({group, 0, version});
}

void DistanceCullingManager::CancelRegistration(const Ref<SceneCullableGroup>& group) {
  std::erase_if(queue_, [&](const RegistrationRequest& request) { return request.group == group; });
}

void DistanceCullingManager::ProcessRegistrationQueue() {
  const float budget =
      (isLoading_ ? loadingRegistrationBudgetMilliseconds : runtimeRegistrationBudgetMilliseconds) / 1000;
  const auto limit = static_cast<size_t>(std::max(maxRegistrationsPerFrame, 1));
  // Both numbers are at least 1: with an empty batch no request would ever advance.
  const auto batch = static_cast<size_t>(std::max(registrationBatchSize, 1));
  const double start = Time::RealNow();
  // Groups take turns. With a limit of 64 and batches of 16, two groups of 40 get 16, 16, 16 and
  // 16 in one frame, and 8 each in the next.
  for (size_t done = 0; done < limit && !queue_.empty();) {
    RegistrationRequest request = queue_.front();
    queue_.pop_front();
    if (!request.group) continue;
    const auto all = std::span(request.group->ObjectsInGroup()).subspan(request.next);
    const auto now = all.first(std::min({batch, all.size(), limit - done}));
    RegisterBatch(now);
    request.next += now.size(), done += now.size();
    if (!request.group) continue;  // one of its objects ended it
    if (now.size() < all.size())
      queue_.push_back(request);
    else
      request.group->NotifyRegistrationCompleted(request.version);
    // Tested after a batch, so one gets through however small the budget is. A budget of 0 or less
    // leaves only the count as a limit.
    if (budget > 0 && Time::RealNow() - start >= budget) return;
  }
}

void DistanceCullingManager::OnLateUpdate() {
  ProcessRegistrationQueue();
  if (!isActive_) return;
  UpdateMovingCullables();
  culling_->Update(FindPlayer());
}

}  // namespace game
