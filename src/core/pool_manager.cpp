/*
 * Hands out objects from one pool for each template identity. Nobody has to give them back: a
 * component added when an object is made passes it to its pool as soon as it is disabled.
 */
#include "core/pool_manager.h"

#include "engine/base/register.h"
#include "engine/base/scene.h"

COMPONENT(game::PoolManager)
COMPONENT(game::ReturnToMyPool)

namespace game {

Ref<SceneObject> MyPool::Get() {
  while (!waiting_.empty()) {
    const Ref<SceneObject> object = waiting_.back();
    waiting_.pop_back();
    if (!object || object->IsActive()) continue;  // destroyed, or switched on by somebody else
    object->SetActive(true);
    return object;
  }
  const Ref<SceneObject> made = Instantiate(original_);
  // weak_from_this needs a pool owned by a shared_ptr, which PoolManager::Get provides. The weak
  // link lets an object outlive its pool; OnDisabled then does nothing.
  made->Add<ReturnToMyPool>()->pool = weak_from_this();
  return made;
}

void ReturnToMyPool::OnDisabled() {
  if (const auto home = pool.lock()) home->AddToPool(Ref<SceneObject>(Owner()));
}

void PoolManager::OnInstanceCreated() { KeepAcrossScenes(Ref<SceneObject>(Owner())); }

Ref<SceneObject> PoolManager::Get(const Ref<SceneObject>& original) {
  std::shared_ptr<MyPool>& pool = pools_[original.GetIdentity()];
  if (!pool) pool = std::make_shared<MyPool>(original);
  return pool->Get();
}

Ref<SceneObject> PoolManager::Get(const Ref<SceneObject>& original, Vector3 position) {
  const Ref<SceneObject> object = Get(original);
  // A reused object is already switched on when it is moved.
  object->SetPosition(position);
  return object;
}

}  // namespace game
