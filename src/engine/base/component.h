// The base of everything that lives on a scene object.
//
//   class Chest : public Component {
//    public:
//     void OnCreated() override;
//     DESCRIBE(Chest, lid)
//   };
//   COMPONENT(game::Chest)      // in chest.cpp, right after the includes
//
// Life steps are public. Each call is guarded: an exception is logged with the component's name, and the next one runs.
#pragma once
#include <array>
#include <memory>
#include <vector>

#include "engine/base/component_type.h"
#include "engine/base/reference.h"
#include "engine/base/scene_object.h"
#include "engine/base/task.h"

namespace engine {

class Collider;
class Component;

// Handle of a routine; harmless when the routine has ended.
class Routine {
 public:
  bool IsRunning() const;
  void Stop();

 private:
  friend class Component;
  Ref<Component> owner_;
  uint32_t number_ = 0;
};

class Component : public Object {
 public:
  ~Component() override;

  // Types with a lower order are created first when a scene or template comes to life, and updated first.
  static constexpr int CreationOrder = 0;
  // Paused, focus and quit reach lower orders first: what changes state comes before what saves it.
  static constexpr int AppEventOrder = 0;

  // In this order. Checked runs once for a template when it loads: it fills what the author left out and clamps ranges.
  virtual void OnChecked() {}
  virtual void OnCreated() {}  // once, when first active; inside the call that made or activated the object
  virtual void OnEnabled() {}  // at every switching on
  virtual void OnStarted() {}  // once, before the first update, after the maker's next lines
  virtual void OnPhysicsStep() {}
  virtual void OnContactEntered(Ref<Collider>) {}
  virtual void OnContactLeft(Ref<Collider>) {}
  virtual void OnUpdate() {}
  virtual void OnAfterAnimation() {}
  virtual void OnLateUpdate() {}
  virtual void OnAppPaused(bool) {}
  virtual void OnAppFocus(bool) {}
  virtual void OnAppQuit() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}
  virtual void OnMoved() {}  // its object's place in the world changed; only after Owner().ReportMovesTo(this)

  SceneObject& Owner() const { return *owner_; }  // throws after the object's end
  bool IsEnabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool IsRunning() const { return running_; }  // switched on, and its object is active in the scene
  const ComponentType& GetType() const { return *type_; }

  // Shorthands for the owner's.
  template <class T>
  Ref<T> Get() const {
    return Owner().Get<T>();
  }
  template <class T>
  Ref<T> GetInParents() const {
    return Owner().GetInParents<T>();
  }
  template <class T>
  Ref<T> GetInChildren(Search search = Search::Active) const {
    return Owner().GetInChildren<T>(search);
  }
  Vector3 Position() const { return Owner().Position(); }

  // A routine ends when its object is switched off; switching off the component alone does not end it.
  // The task has already run up to its first wait.
  Routine StartRoutine(Task<> task);
  void StopRoutines();
  template <class Class>
  Routine CallLater(float seconds, void (Class::*method)()) {
    return StartRoutine(Later(seconds, [this, method] { (static_cast<Class*>(this)->*method)(); }));
  }

 private:
  friend class SceneObject;
  friend class Life;
  friend class Copying;
  friend class Routine;
  friend struct StepList;
  friend Component* NextOfType(const Component& component);
  struct OwnedRoutine {
    uint32_t number;
    Task<> task;
  };
  static Task<> Later(float seconds, std::function<void()> call);

  const ComponentType* type_ = nullptr;
  Ref<SceneObject> owner_;
  bool enabled_ = true;
  bool created_ = false, started_ = false, running_ = false, ending_ = false;
  std::array<uint32_t, StepListCount> listed_{};  // place in the type's list of each step, from 1
  Component* previousOfType_ = nullptr;
  Component* nextOfType_ = nullptr;
  std::vector<OwnedRoutine> routines_;
};

// Looks through all loaded scenes, in the order in which the components were made.
template <class T>
Ref<T> FindFirst(Search search = Search::Active);
template <class T>
std::vector<Ref<T>> FindAll(Search search = Search::Active);

void ReportFailure(Component& component, const char* step);  // of the exception being handled

// Runs one step of a component; a failure is logged with the component's name and goes no further.
template <class Call>
void Guarded(Component& component, const char* step, Call&& call) {
  try {
    call();
  } catch (...) {
    ReportFailure(component, step);
  }
}

// ---- implementation of the templates ----

template <class T>
T* SceneObject::FindOwn() const {
  for (Component* component : components_)
    if (T* found = CastTo<T>(component)) return found;
  return nullptr;
}

template <class T>
Ref<T> SceneObject::Get() const {
  return Wrap(FindOwn<T>());
}

template <class T>
Ref<T> SceneObject::GetInParents() const {
  for (const SceneObject* object = this; object; object = object->parent_)
    if (T* found = object->FindOwn<T>()) return Wrap(found);
  return {};
}

template <class T, class Visit>
bool SceneObject::VisitInChildren(Search search, Visit&& visit) const {
  for (Component* component : components_)
    if (T* found = CastTo<T>(component))
      if (visit(found)) return true;
  for (const SceneObject* child : children_)
    if (search == Search::WithInactive || child->activeSelf_)
      if (child->VisitInChildren<T>(search, visit)) return true;
  return false;
}

template <class T>
Ref<T> SceneObject::GetInChildren(Search search) const {
  Ref<T> result;
  VisitInChildren<T>(search, [&](T* found) { return result = Wrap(found), true; });
  return result;
}

template <class T>
std::vector<Ref<T>> SceneObject::GetAllInChildren(Search search) const {
  std::vector<Ref<T>> result;
  VisitInChildren<T>(search, [&](T* found) { return result.push_back(Wrap(found)), false; });
  return result;
}

template <class T>
std::vector<Ref<T>> SceneObject::GetAll() const {
  std::vector<Ref<T>> result;
  for (Component* component : components_)
    if (T* found = CastTo<T>(component)) result.push_back(Wrap(found));
  return result;
}

template <class T>
Ref<T> SceneObject::Add() {
  return Ref<T>(static_cast<T*>(&Add(TypeOf<T>())));
}

template <class T>
Ref<T> SceneObject::GetOrAdd() {
  const Ref<T> found = Get<T>();
  return found ? found : Add<T>();
}

template <class T, class Visit>
void VisitAll(Search search, Visit&& visit) {
  for (const ComponentType* type : ComponentType::All()) {
    for (Component* component = FirstOfType(*type); component; component = NextOfType(*component)) {
      if (search == Search::Active && !component->Owner().IsActiveInScene()) continue;
      T* found = CastTo<T>(component);
      if (!found) break;  // then no other of this type is one either
      if (visit(found)) return;
    }
  }
}

template <class T>
Ref<T> FindFirst(Search search) {
  Ref<T> result;
  VisitAll<T>(search, [&](T* found) { return result = Ref<T>(found), true; });
  return result;
}

template <class T>
std::vector<Ref<T>> FindAll(Search search) {
  std::vector<Ref<T>> result;
  VisitAll<T>(search, [&](T* found) { return result.push_back(Ref<T>(found)), false; });
  return result;
}

}  // namespace engine
