/*
 * Keeps components in first-in, first-out queues under text keys. Get takes the front one or makes
 * a new one, then Place names its object after the key; Release reads that name to find the queue
 * again, so renaming an object in use sends it elsewhere.
 */
#include "core/pool_holder.h"

#include "engine/base/format.h"
#include "engine/base/register.h"
#include "engine/base/scene.h"

COMPONENT(game::PoolHolder)

namespace game {

void PoolHolder::OnStarted() { KeepAcrossScenes(Ref<SceneObject>(Owner())); }
void PoolHolder::OnDestroyed() { queues_.clear(); }

std::string PoolHolder::GetKey(const Ref<Component>& original) {
  const SceneObject& object = original->Owner();
  // The identity keeps templates of the same name apart: name Row, place 7 and generation 2 give
  // "Row-(PoolElement_No.7.2)".
  return Format("{0}-(PoolElement_No.{1}.{2})", object.Name(), object.GetIdentity().place,
                object.GetIdentity().generation);
}

Ref<Component> PoolHolder::TakeWaiting(const std::string& key) {
  // An unknown key gets an empty queue without a limit here.
  auto& waiting = queues_[key].waiting;
  if (waiting.empty()) return {};
  const Ref<Component> first = waiting.front();
  waiting.pop_front();
  return first;
}

void PoolHolder::Place(const Ref<Component>& component, const std::string& key, const Ref<SceneObject>& parent,
                       Vector3 position, Quaternion rotation) {
  SceneObject& object = component->Owner();
  object.SetName(key);
  object.SetParent(parent, Keep::Local);
  object.SetPlace(position, rotation);
  object.SetActive(true);
}

void PoolHolder::Release(const Ref<Component>& component, std::string key) {
  if (!component) return;
  SceneObject& object = component->Owner();
  if (key.empty()) key = object.Name();
  auto& [waiting, maxSize] = queues_[key];
  // A component already waiting is left alone, before the limit could destroy it.
  if (std::ranges::find(waiting, component) != waiting.end()) return;
  // With a limit of 3 and 3 waiting, the next one is destroyed.
  if (maxSize > 0 && static_cast<int>(waiting.size()) >= maxSize) return Destroy(Ref<SceneObject>(object));
  waiting.push_back(component);
  object.SetActive(false);
}

void PoolHolder::SetMaxSize(const Ref<Component>& original, int size, const std::string& key) {
  queues_[key.empty() ? GetKey(original) : key].maxSize = size;
}

}  // namespace game
