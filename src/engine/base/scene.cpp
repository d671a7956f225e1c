/*
 * Keeps the list of loaded scenes and decides which one receives objects without a parent. A scene
 * enters the list in Make and leaves it in End, after its roots are destroyed. Active and
 * KeepAcrossScenes create the scenes they need on first use.
 */
#include "engine/base/scene.h"

#include <algorithm>

#include "engine/base/life.h"
#include "engine/base/per_run.h"

namespace engine {
namespace {

struct Scenes {
  std::vector<Scene*> loaded;
  Ref<Scene> active;
  Ref<Scene> lasting;  // for what survives the end of its scene
};
PerRun<Scenes> scenes;

}  // namespace

Ref<Scene> Scene::Make(std::string name) {
  auto* const scene = new Scene(std::move(name));
  scenes->loaded.push_back(scene);
  return Ref<Scene>(scene);
}

Ref<Scene> Scene::Find(std::string_view name) {
  for (Scene* scene : scenes->loaded)
    if (scene->name_ == name) return Ref<Scene>(scene);
  return {};
}

std::span<Scene* const> Scene::Loaded() { return scenes->loaded; }

Ref<Scene> Scene::Active() {
  if (!scenes->active) {
    // The lasting scene is passed over, or new objects would silently outlive their scene.
    const auto canHold = [](Scene* scene) { return scene->awake_ && scenes->lasting != Ref<Scene>(scene); };
    const auto found = std::ranges::find_if(scenes->loaded, canHold);
    scenes->active = found != scenes->loaded.end() ? Ref<Scene>(*found) : Make("Main");
    // Needed for a scene just made; one that was found is awake already and ignores it.
    scenes->active->Wake();
  }
  return scenes->active;
}

bool Scene::SetActive(Ref<Scene> scene) {
  if (scene) scenes->active = scene;
  // An empty reference changes nothing and gives false, unless no scene is active either.
  return scene == scenes->active;
}

void Scene::Wake() {
  if (std::exchange(awake_, true)) return;
  // Walks a copy, because steps run while waking may add or remove roots.
  Life::WakeTrees(std::vector(roots_));
}

void Scene::Add(Ref<SceneObject> root) {
  if (root->scene_ == this && !root->parent_) return;
  root->SetParent({}, Keep::World);
  // SetParent returns early for an object that is a root already, so this takes it out of its old
  // scene's roots in both cases.
  root->Detach();
  root->Attach(nullptr, this);
}

void Scene::End() {
  if (!IsLive()) return;
  const auto lastLiving = [this] {  // one whose last step ends the scene is still here
    // Searches from the back again after each Destroy, since steps may change the roots. Roots
    // already ending are skipped, or the loop would never finish.
    const auto found = std::ranges::find(roots_.rbegin(), roots_.rend(), false, &SceneObject::ending_);
    return found == roots_.rend() ? nullptr : *found;
  };
  while (SceneObject* const root = lastLiving()) Destroy(Ref<SceneObject>(root));
  std::erase(scenes->loaded, this);
  EndLife();
  Graveyard::Bury(this);
}

void KeepAcrossScenes(Ref<SceneObject> object) {
  if (!scenes->lasting) {
    scenes->lasting = Scene::Make("Lasting");
    scenes->lasting->Wake();
  }
  // Moves the whole tree, so the object keeps its parents.
  scenes->lasting->Add(Ref<SceneObject>(object->Root()));
}

void Life::EndAllScenes() {
  while (!scenes->loaded.empty()) scenes->loaded.back()->End();
  Graveyard::Free();
}

}  // namespace engine
