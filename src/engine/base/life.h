// How objects come to life, run and end. For the engine's own use: the game sees component.h and scene_object.h.
#pragma once
#include <span>
#include <vector>

#include "engine/base/component.h"
#include "engine/base/scene.h"

namespace engine {

class Life {
 public:
  static Component& Make(const ComponentType& type, SceneObject& owner);  // not yet awake
  static void WakeTree(SceneObject& root);                                // after its activity or scene changed
  static void WakeTrees(std::span<SceneObject* const> roots);
  static void SleepTree(SceneObject& root);
  static void SetRunning(Component& component, bool running);
  static void End(SceneObject& object);
  static bool End(Component& component);  // false when it is ending already
  // Trees that belong to no scene yet: templates, and scenes that are being built.
  static SceneObject* Copy(SceneObject& original);
  static SceneObject* MakeShape(std::string name) { return new SceneObject(std::move(name)); }
  static void Adopt(SceneObject& parent, SceneObject& child);
  static void Enter(Scene& scene, SceneObject& root);

  static void RunStarted();
  static void RunUpdates();
  static void RunLateUpdates();
  static void RunPhysicsSteps();
  static void RunAfterAnimation();
  static void EndAllScenes();

  // The list by which components of a type are found.
  static void JoinType(Component& component);
  static void LeaveType(Component& component);

 private:
  static void Collect(SceneObject& object, std::vector<Component*>& found);
  static void Wake(std::vector<Component*>& components);
  static void MarkAsleep(SceneObject& object, std::vector<Component*>& running);
  static bool EndTree(SceneObject& object);
  static void Free(SceneObject& object);
  static SceneObject* CopyShape(SceneObject& original);
  static void CopyFieldsOfTree(SceneObject& original, const Copying& copying);
};

}  // namespace engine
