// A set of objects that come and go together. Several scenes can be loaded side by side.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/reference.h"
#include "engine/base/scene_object.h"

namespace engine {

class Scene final : public Object {
 public:
  // An empty scene of that name. Scenes from content: engine/content/scenes.h.
  static Ref<Scene> Make(std::string name);
  static Ref<Scene> Find(std::string_view name);  // among the loaded ones
  static std::span<Scene* const> Loaded();
  static Ref<Scene> Active();  // where new objects go that have no parent
  static bool SetActive(Ref<Scene> scene);

  const std::string& Name() const { return name_; }
  std::span<SceneObject* const> Roots() const { return roots_; }
  // Objects that join before the scene is awake come to life together with it, in the creation order of their types.
  void Wake();
  bool IsAwake() const { return awake_; }
  void Add(Ref<SceneObject> root);  // moves it here, with its place in the world
  void End();                       // destroys all its objects

 private:
  friend class SceneObject;
  friend class Life;
  explicit Scene(std::string name) : name_(std::move(name)) {}
  std::string name_;
  std::vector<SceneObject*> roots_;
  bool awake_ = false;
};

// The object's root survives the end of its scene.
void KeepAcrossScenes(Ref<SceneObject> object);

}  // namespace engine
