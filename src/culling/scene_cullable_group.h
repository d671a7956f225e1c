// All that can be culled in one scene of a map, registered together. Whoever loads the map can wait for it.
#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "core/prelude.h"
#include "culling/distance_cullable_object.h"
#include "engine/base/component.h"
#include "engine/base/waiting.h"

namespace game {

class SceneCullableGroup final : public Component {
 public:
  static constexpr int CreationOrder = -90;

  void OnChecked() override;  // without a list of its own it takes all that lies below its object
  void OnCreated() override;
  void OnStarted() override { RegisterGroup(); }
  void OnDestroyed() override;

  void RegisterGroup();
  void UnregisterGroup();
  void NotifyRegistrationCompleted(int version);  // earlier versions are ignored
  Task<> WaitForRegistrationAsync();

  static bool HasGroupsInScene(std::string_view sceneName);
  static Task<> WaitForSceneRegistrationAsync(std::string sceneName);

  const std::vector<Ref<DistanceCullableObject>>& ObjectsInGroup() const { return objectsInGroup; }

 private:
  Task<> EnqueueRegistrationWhenManagerReadyAsync(int version);

  std::vector<Ref<DistanceCullableObject>> objectsInGroup;
  DESCRIBE(SceneCullableGroup, objectsInGroup)

  std::shared_ptr<Signal> registrationCompletion_;
  int registrationVersion_ = 0;
  bool registrationStarted_ = false;
};

}  // namespace game
