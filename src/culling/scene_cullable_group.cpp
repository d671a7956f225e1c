/*
 * Registers a list of cullable objects with the manager as one unit and lets others wait until
 * that is done. Every start and stop raises a version, and a waiting coroutine or completion
 * notice with an older one has no effect. Groups also enter themselves in a table by scene,
 * through which the static methods find them.
 */
#include "culling/scene_cullable_group.h"

#include "culling/distance_culling_manager.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/scene.h"

COMPONENT(game::SceneCullableGroup)

namespace game {
namespace {

using Groups = std::vector<Ref<SceneCullableGroup>>;
PerRun<std::unordered_map<Identity, Groups>> groupsByScene;

Groups* GroupsOf(const Ref<Scene>& scene) {
  const auto found = groupsByScene->find(scene.GetIdentity());
  return scene && found != groupsByScene->end() ? &found->second : nullptr;
}

}  // namespace

void SceneCullableGroup::OnChecked() {
  if (objectsInGroup.empty()) objectsInGroup = Owner().GetAllInChildren<DistanceCullableObject>(Search::WithInactive);
  for (const auto& object : objectsInGroup)
    if (object) object->SetGroupManaged(true);
}

void SceneCullableGroup::OnCreated() { (*groupsByScene)[Owner().GetScene().GetIdentity()].emplace_back(this); }

void SceneCullableGroup::OnDestroyed() {
  UnregisterGroup();
  const auto scene = groupsByScene->find(Owner().GetScene().GetIdentity());
  if (scene == groupsByScene->end()) return;
  std::erase(scene->second, Ref<SceneCullableGroup>(this));
  // An empty list is dropped, so a scene found in the table has at least one group;
  // HasGroupsInScene relies on this.
  if (scene->second.empty()) groupsByScene->erase(scene);
}

void SceneCullableGroup::RegisterGroup() {
  if (const auto manager = DistanceCullingManager::Instance())
    manager->CancelRegistration(Ref<SceneCullableGroup>(this));
  // The new signal is in place before the earlier one completes, so whoever waited for the earlier
  // registration is released and not left hanging.
  if (const auto earlier = std::exchange(registrationCompletion_, std::make_shared<Signal>())) earlier->Complete();
  registrationStarted_ = true;
  const int version = ++registrationVersion_;
  if (objectsInGroup.empty())
    registrationCompletion_->Complete();
  else
    Start(EnqueueRegistrationWhenManagerReadyAsync(version));
}

Task<> SceneCullableGroup::EnqueueRegistrationWhenManagerReadyAsync(int version) {
  const Ref<SceneCullableGroup> self(this);
  // The component may be destroyed between two frames, so self must be tested before the member is
  // read. A newer version ends this loop.
  while (self && registrationVersion_ == version) {
    if (const auto manager = DistanceCullingManager::Instance()) {
      manager->EnqueueRegistration(self, version);
      co_return;
    }
    co_await NextFrame();
  }
}

void SceneCullableGroup::NotifyRegistrationCompleted(int version) {
  if (version == registrationVersion_ && registrationCompletion_) registrationCompletion_->Complete();
}

void SceneCullableGroup::UnregisterGroup() {
  registrationStarted_ = false;
  ++registrationVersion_;
  // Stopping also releases those who wait. The version was raised before, so a late notice from
  // the manager can't complete a later registration.
  if (const auto completion = registrationCompletion_) completion->Complete();
  const auto manager = DistanceCullingManager::Instance();
  if (objectsInGroup.empty() || !manager) return;
  manager->CancelRegistration(Ref<SceneCullableGroup>(this));
  manager->UnregisterBatch(objectsInGroup);
}

Task<> SceneCullableGroup::WaitForRegistrationAsync() {
  const Ref<SceneCullableGroup> self(this);
  while (self && !registrationStarted_) co_await NextFrame();
  // This copy keeps the signal alive if the group is registered again or destroyed during the
  // wait.
  const auto completion = self ? registrationCompletion_ : nullptr;
  if (completion) co_await completion->Happened();
}

bool SceneCullableGroup::HasGroupsInScene(std::string_view sceneName) { return GroupsOf(Scene::Find(sceneName)); }

Task<> SceneCullableGroup::WaitForSceneRegistrationAsync(std::string sceneName) {
  const Ref<Scene> scene = Scene::Find(sceneName);
  if (!scene) co_return;
  co_await NextFrame();  // the groups start
  // Looked up anew at each step, because groups that come or go during the wait can move or erase
  // the list.
  for (size_t i = 0; GroupsOf(scene) && i < GroupsOf(scene)->size(); ++i)
    if (const Ref<SceneCullableGroup> group = (*GroupsOf(scene))[i]) co_await group->WaitForRegistrationAsync();
}

}  // namespace game
