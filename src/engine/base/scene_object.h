// A thing in a scene: a name, a place in space and among its parents and children, and components that give it its
// role. Objects of a screen also have a RectTransform (engine/screen), which then decides their local position.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/reference.h"

namespace engine {

class Component;
class Scene;
struct ComponentType;

enum class Search { Active, WithInactive };
enum class Keep { Local, World };  // what stays as it was when an object gets another parent

// A component that decides where its object stands within the parent, as the rectangles of screens do. One an object.
class Placer {
 public:
  virtual void OnPlaced() = 0;  // code set the object's local place directly; also when the placer comes
  virtual void OnParentChanged(Keep keep) = 0;  // also when it was copied, or its order among the siblings changed

 protected:
  ~Placer() = default;
};

class SceneObject final : public Object {
 public:
  // An empty object: under `parent`, else at the top of the active scene.
  static Ref<SceneObject> Make(std::string name, Ref<SceneObject> parent = {});

  const std::string& Name() const { return name_; }
  void SetName(std::string name);
  int Layer() const { return layer_; }  // 0 to 31; the names are in content/layers.json
  void SetLayer(int layer);
  void SetLayerOfAll(int layer);  // also of everything below
  const std::string& Tag() const { return tag_; }
  void SetTag(std::string tag);

  // Switching on and off runs the steps of all components concerned inside the call.
  bool IsActive() const { return activeSelf_; }
  bool IsActiveInScene() const { return activeInScene_; }
  void SetActive(bool active);

  // ---- components ----
  template <class T>
  Ref<T> Add();
  Component& Add(const ComponentType& type);
  // By class, base class or interface.
  template <class T>
  Ref<T> Get() const;
  template <class T>
  Ref<T> GetOrAdd();
  template <class T>
  std::vector<Ref<T>> GetAll() const;
  template <class T>
  Ref<T> GetInParents() const;  // on this object, else on its nearest parent
  template <class T>
  Ref<T> GetInChildren(Search search = Search::Active) const;  // on this object, else below it, in the order drawn
  template <class T>
  std::vector<Ref<T>> GetAllInChildren(Search search = Search::Active) const;
  std::span<Component* const> Components() const { return {components_.data(), components_.size()}; }

  // ---- family ----
  Ref<SceneObject> Parent() const { return Ref<SceneObject>(parent_); }
  void SetParent(Ref<SceneObject> parent, Keep keep = Keep::World);  // none: the top of its scene; a circle throws
  // A live view: don't add, move or destroy children while you walk it.
  std::span<SceneObject* const> Children() const { return {children_.data(), children_.size()}; }
  Ref<SceneObject> Child(size_t index) const { return Ref<SceneObject>(children_.at(index)); }
  Ref<SceneObject> FindChild(std::string_view path) const;  // "Panel/Title"; inactive ones too
  SceneObject& Root();
  bool IsBelow(const SceneObject& other) const;  // or the same
  size_t SiblingIndex() const;
  void SetSiblingIndex(size_t index);
  void MoveToFront() { SetSiblingIndex(SIZE_MAX); }  // the last sibling is drawn on top
  Ref<Scene> GetScene() const;
  // Grows when anything here or below came, went, changed its order, or was switched on or off.
  uint32_t FamilyVersion() const { return familyVersion_; }

  // ---- place ----
  Vector3 LocalPosition() const { return localPosition_; }
  Quaternion LocalRotation() const { return localRotation_; }
  Vector3 LocalScale() const { return localScale_; }
  Vector3 LocalEulerAngles() const { return localRotation_.EulerAngles(); }
  void SetLocalPosition(Vector3 position);
  void SetLocalRotation(Quaternion rotation);
  void SetLocalEulerAngles(Vector3 degrees) { SetLocalRotation(Quaternion::Euler(degrees)); }
  void SetLocalScale(Vector3 scale);

  Vector3 Position() const { return WorldMatrix().Position(); }
  Quaternion Rotation() const;
  Vector3 Scale() const;  // in the world, exact without skewed parents
  void SetPosition(Vector3 position);
  void SetRotation(Quaternion rotation);
  void SetPlace(Vector3 position, Quaternion rotation) { SetRotation(rotation), SetPosition(position); }
  Vector3 EulerAngles() const { return Rotation().EulerAngles(); }

  Vector3 Forward() const { return Rotation() * Vector3::Forward(); }
  Vector3 Right() const { return Rotation() * Vector3::Right(); }
  Vector3 Up() const { return Rotation() * Vector3::Up(); }
  void SetForward(Vector3 direction) { SetRotation(Quaternion::Look(direction)); }
  void LookAt(Vector3 point) { SetForward(point - Position()); }

  const Matrix& WorldMatrix() const;
  Vector3 ToWorld(Vector3 localPoint) const { return WorldMatrix().Point(localPoint); }
  Vector3 ToLocal(Vector3 worldPoint) const { return WorldMatrix().Inverse().Point(worldPoint); }
  Vector3 DirectionToWorld(Vector3 direction) const { return Rotation() * direction; }

  Placer* GetPlacer() const { return placer_; }
  // True once after each change of the place in the world.
  bool TakeMovedMark();
  // Calls component->OnMoved() when the place in the world, or the layer, changes; again only after WorldMatrix() was
  // read.
  void ReportMovesTo(Component* component);

 private:
  friend class Component;
  friend class Life;
  friend class Scene;
  friend class Copying;

  friend void Destroy(Ref<Component> component);
  friend Ref<SceneObject> Instantiate(Ref<SceneObject> original, Ref<SceneObject> parent);
  friend Ref<SceneObject> Instantiate(Ref<SceneObject>, Vector3 position, Quaternion rotation, Ref<SceneObject> parent);
  friend Ref<Component> CopyOwnerOf(Ref<Component>, Ref<SceneObject>, const Vector3* position,
                                    const Quaternion* rotation);

  explicit SceneObject(std::string name);
  // Gives a new copy its place and its life.
  void Settle(const Ref<SceneObject>& parent, const Vector3* position, const Quaternion* rotation);
  void MarkFamilyChanged();
  void Drop(Component& component);
  template <class T>
  T* FindOwn() const;
  template <class T>
  static Ref<T> Wrap(T* found) {
    return Ref<T>(found);
  }
  template <class T, class Visit>
  bool VisitInChildren(Search search, Visit&& visit) const;
  std::vector<SceneObject*>& Siblings();
  void Detach();
  void Attach(SceneObject* parent, Scene* scene, Keep keep = Keep::Local);
  void SetSceneOfAll(Scene* scene);
  void MarkMoved();
  void MarkPlaced();

  std::string name_, tag_;
  int layer_ = 0;
  bool activeSelf_ = true, activeInScene_ = false, ending_ = false;
  mutable bool matrixIsOld_ = true;
  bool moved_ = true;
  uint32_t familyVersion_ = 0;
  SceneObject* parent_ = nullptr;
  Scene* scene_ = nullptr;
  std::vector<SceneObject*> children_;
  std::vector<Component*> components_;
  std::vector<Component*> moveListeners_;
  Placer* placer_ = nullptr;
  Vector3 localPosition_;
  Quaternion localRotation_;
  Vector3 localScale_ = Vector3::One();
  mutable Matrix matrix_;
};

// Runs the disabled and destroyed steps of everything below and empties all references, inside the call; the memory
// goes at the end of the frame. Destroying twice, or nothing, is harmless.
void Destroy(Ref<SceneObject> object);
void Destroy(Ref<Component> component);
void DestroyAfter(Ref<SceneObject> object, float seconds);  // of game time

// Copies an object with all below it, or a component with its object. References inside the copied tree point into the
// copy. Created and enabled have run when the call returns. The copy keeps the original's local placement.
Ref<SceneObject> Instantiate(Ref<SceneObject> original, Ref<SceneObject> parent = {});
Ref<SceneObject> Instantiate(Ref<SceneObject> original, Vector3 position, Quaternion rotation,
                             Ref<SceneObject> parent = {});
Ref<Component> CopyOwnerOf(Ref<Component> original, Ref<SceneObject> parent, const Vector3* position,
                           const Quaternion* rotation);
template <class T>
Ref<T> Instantiate(const Ref<T>& original, Ref<SceneObject> parent = {}) {
  return Ref<T>(static_cast<T*>(CopyOwnerOf(original, parent, nullptr, nullptr).Get()));
}
template <class T>
Ref<T> Instantiate(const Ref<T>& original, Vector3 position, Quaternion rotation, Ref<SceneObject> parent = {}) {
  return Ref<T>(static_cast<T*>(CopyOwnerOf(original, parent, &position, &rotation).Get()));
}

}  // namespace engine
