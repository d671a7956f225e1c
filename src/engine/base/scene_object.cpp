/*
 * Maintains the tree of objects, their places and their copies. Moving in the tree means Detach,
 * then Attach, which also settles the scene and wakes or puts to sleep whatever changed its state.
 * Setters of the place only mark matrices as old; WorldMatrix computes them when read. Copies come
 * from Life without a place in the tree, and Settle positions them before attaching them.
 */
#include "engine/base/scene_object.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "engine/base/life.h"
#include "engine/base/numbers.h"

namespace engine {

Ref<SceneObject> SceneObject::Make(std::string name, Ref<SceneObject> parent) {
  auto* const object = new SceneObject(std::move(name));
  // Under a parent that has no scene, the new object gets none either and stays inactive.
  object->Attach(parent.Get(), parent ? parent->scene_ : Scene::Active().Get());
  return Ref<SceneObject>(object);
}

SceneObject::SceneObject(std::string name) : name_(std::move(name)) {}

void SceneObject::SetName(std::string name) { name_ = std::move(name); }
void SceneObject::SetTag(std::string tag) { tag_ = std::move(tag); }

void SceneObject::SetLayer(int layer) {
  // A layer change is reported like a move, so move listeners hear of it too.
  if (std::exchange(layer_, layer) != layer) MarkMoved();
}

void SceneObject::SetLayerOfAll(int layer) {
  SetLayer(layer);
  for (SceneObject* child : children_) child->SetLayerOfAll(layer);
}

void SceneObject::SetActive(bool active) {
  if (activeSelf_ == active || ending_) return;
  activeSelf_ = active;
  MarkFamilyChanged();
  // Under an inactive parent or in a sleeping scene, switching on only records the wish; no steps
  // run yet.
  if (!active)
    Life::SleepTree(*this);
  else if (parent_ ? parent_->activeInScene_ : scene_ && scene_->IsAwake())
    Life::WakeTree(*this);
}

Component& SceneObject::Add(const ComponentType& type) {
  if (ending_) throw std::logic_error("a component was added to an object that ends");
  Component& component = Life::Make(type, *this);
  MarkFamilyChanged();
  // On an inactive object the component is only made; OnCreated does not run here.
  if (!activeInScene_) return component;
  component.created_ = true;
  Guarded(component, "created", [&] { component.OnCreated(); });
  // OnCreated may have destroyed the component or switched the object off, so both are read
  // afresh.
  if (!component.ending_) Life::SetRunning(component, component.enabled_ && activeInScene_);
  return component;
}

// ---- family ----

std::vector<SceneObject*>& SceneObject::Siblings() {
  if (!parent_ && !scene_) throw std::logic_error("a template's root has no siblings");
  return parent_ ? parent_->children_ : scene_->roots_;
}

void SceneObject::Detach() {
  // Must come before parent_ is cleared, or the old parents would not learn that their family
  // changed.
  MarkFamilyChanged();
  if (parent_ || scene_) std::erase(Siblings(), this);
  parent_ = nullptr;
}

void SceneObject::SetSceneOfAll(Scene* scene) {
  // Only a tree coming from no scene joins the type lists; moving between two scenes must not
  // enter its components twice.
  const bool joins = scene && !scene_;
  scene_ = scene;
  if (joins)
    for (Component* component : components_) Life::JoinType(*component);
  for (SceneObject* child : children_) child->SetSceneOfAll(scene);
}

void SceneObject::Attach(SceneObject* parent, Scene* scene, Keep keep) {
  parent_ = parent;
  // The scene comes first, because Siblings picks a root's list by scene_.
  if (scene != scene_) SetSceneOfAll(scene);
  if (parent_ || scene_) Siblings().push_back(this);
  if (placer_) placer_->OnParentChanged(keep);
  MarkMoved();
  MarkFamilyChanged();
  const bool active = activeSelf_ && (parent ? parent->activeInScene_ : scene && scene->IsAwake());
  // Moving between two active places leaves the state equal, so no enabling or disabling steps
  // run.
  if (active != activeInScene_) active ? Life::WakeTree(*this) : Life::SleepTree(*this);
}

void SceneObject::SetParent(Ref<SceneObject> parent, Keep keep) {
  if (ending_ || parent.Get() == parent_) return;
  // IsBelow also accepts the object itself, so becoming one's own parent throws as well.
  if (parent && parent->IsBelow(*this)) throw std::logic_error("an object cannot become a child of its own child");
  // The world values are read while the old parent is still linked.
  const Vector3 position = Position(), scale = Scale();
  const Quaternion rotation = Rotation();
  Scene* const scene = parent ? parent->scene_ : scene_;
  Detach();
  // Linked ahead of Attach, so that SetRotation and SetPosition below convert through the new
  // parent.
  parent_ = parent.Get();
  if (keep == Keep::World) {
    const Vector3 above = parent_ ? parent_->Scale() : Vector3::One();
    // A world scale of 6 under a parent of scale 2 becomes a local scale of 3.
    localScale_ = {DivideOrZero(scale.x, above.x), DivideOrZero(scale.y, above.y), DivideOrZero(scale.z, above.z)};
    // parent_ and localScale_ were written directly, so the matrix must count as old before a
    // placer or listener reads it.
    MarkMoved();
    SetRotation(rotation);
    SetPosition(position);
  }
  Attach(parent_, scene, keep);
}

Ref<SceneObject> SceneObject::FindChild(std::string_view path) const {
  const size_t slash = path.find('/');
  // "Panel/Title" splits at 5 into "Panel" and "Title". Without a slash, npos makes this the whole
  // path.
  const std::string_view first = path.substr(0, slash);
  for (SceneObject* child : children_) {
    if (child->name_ != first) continue;
    if (slash == path.npos) return Ref<SceneObject>(child);
    // When several children share the name, a dead end in one leads on to the next.
    if (const Ref<SceneObject> found = child->FindChild(path.substr(slash + 1))) return found;
  }
  return {};
}

SceneObject& SceneObject::Root() { return parent_ ? parent_->Root() : *this; }

bool SceneObject::IsBelow(const SceneObject& other) const {
  for (const SceneObject* object = this; object; object = object->parent_)
    if (object == &other) return true;
  return false;
}

size_t SceneObject::SiblingIndex() const {
  const auto& siblings = const_cast<SceneObject*>(this)->Siblings();
  return static_cast<size_t>(std::ranges::find(siblings, this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(size_t index) {
  auto& siblings = Siblings();
  const auto from = std::ranges::find(siblings, this);
  // Too large an index means the last place: SIZE_MAX among 4 siblings becomes 3.
  const auto to = siblings.begin() + static_cast<ptrdiff_t>(std::min(index, siblings.size() - 1));
  // The siblings between shift by one and keep their order: moving A to index 2 in A B C D gives B
  // C A D.
  if (from < to)
    std::rotate(from, from + 1, to + 1);
  else if (to < from)
    std::rotate(to, from, from + 1);
  else
    return;
  if (placer_) placer_->OnParentChanged(Keep::Local);
  MarkFamilyChanged();
}

void SceneObject::MarkFamilyChanged() {
  // Climbs to the root, so each ancestor's version tells of changes at any depth below it.
  for (SceneObject* object = this; object; object = object->parent_) ++object->familyVersion_;
}

Ref<Scene> SceneObject::GetScene() const { return Ref<Scene>(scene_); }

// ---- place ----

// Below an object whose matrix is old, all are old: the walk ends there.
void SceneObject::MarkMoved() {
  moved_ = true;
  if (matrixIsOld_) return;
  matrixIsOld_ = true;
  for (Component* listener : moveListeners_) listener->OnMoved();
  for (SceneObject* child : children_) child->MarkMoved();
}

const Matrix& SceneObject::WorldMatrix() const {
  if (matrixIsOld_) {
    const Matrix local = Matrix::Placement(localPosition_, localRotation_, localScale_);
    // Reading the parent's matrix first refreshes all ancestors. So no up-to-date object stands
    // below an old one, the rule that lets MarkMoved stop early.
    matrix_ = parent_ ? parent_->WorldMatrix() * local : local;
    matrixIsOld_ = false;
  }
  return matrix_;
}

void SceneObject::ReportMovesTo(Component* component) { moveListeners_.push_back(component); }

bool SceneObject::TakeMovedMark() {
  WorldMatrix();  // so that the next move is noticed
  return std::exchange(moved_, false);
}

void SceneObject::MarkPlaced() {
  MarkMoved();
  if (placer_) placer_->OnPlaced();
}

// Whoever is put where it stands already has not moved: a figure that holds still costs its screen nothing.
template <class T>
static bool Changes(T& known, const T& wanted) {
  // Compares bits, not values: 0 and -0 count as a change, while a NaN with the same bits does
  // not.
  if (std::memcmp(&known, &wanted, sizeof wanted) == 0) return false;
  known = wanted;
  return true;
}
void SceneObject::SetLocalPosition(Vector3 position) {
  if (Changes(localPosition_, position)) MarkPlaced();
}
void SceneObject::SetLocalRotation(Quaternion rotation) {
  // Normalized before the comparison, because the stored rotation is normalized too.
  if (Changes(localRotation_, rotation.Normalized())) MarkPlaced();
}
void SceneObject::SetLocalScale(Vector3 scale) {
  if (Changes(localScale_, scale)) MarkPlaced();
}

Quaternion SceneObject::Rotation() const { return parent_ ? parent_->Rotation() * localRotation_ : localRotation_; }
Vector3 SceneObject::Scale() const { return parent_ ? parent_->Scale() * localScale_ : localScale_; }
// Under an unrotated parent at x = 10 with scale 2, world x = 16 becomes local x = 3.
void SceneObject::SetPosition(Vector3 position) { SetLocalPosition(parent_ ? parent_->ToLocal(position) : position); }
void SceneObject::SetRotation(Quaternion rotation) {
  // The parent's inverse goes on the left, so that Rotation(), which puts the parent's rotation
  // first, cancels it.
  SetLocalRotation(parent_ ? parent_->Rotation().Inverse() * rotation : rotation);
}

// ---- ending and copying ----

void Destroy(Ref<SceneObject> object) {
  if (object) Life::End(*object);
}

void Destroy(Ref<Component> component) {
  Component* const ending = component.Get();
  if (!ending) return;
  SceneObject& owner = ending->Owner();
  if (!Life::End(*ending)) return;  // by its own last step
  // Removes the object's own pointers to the component before its memory is given up.
  owner.Drop(*ending);
  Graveyard::Bury(ending);
}

void SceneObject::Drop(Component& component) {
  std::erase(components_, &component);
  std::erase(moveListeners_, &component);
  // The placer is held as an interface pointer, so the component is cast to that interface before
  // comparing.
  if (placer_ && CastTo<Placer>(&component) == placer_) placer_ = nullptr;
}

// The reference is held by value across the wait; if the object ends earlier, it is empty by then
// and Destroy does nothing.
static Task<> DestroyLater(Ref<SceneObject> object, float seconds) {
  co_await Seconds(seconds);
  Destroy(object);
}
void DestroyAfter(Ref<SceneObject> object, float seconds) { Start(DestroyLater(object, seconds)); }

void SceneObject::Settle(const Ref<SceneObject>& parent, const Vector3* position, const Quaternion* rotation) {
  // Place and rotation are set before Attach, since that may wake the copy, and its first steps
  // should find it where it belongs. The parent is not linked yet, so the conversion to local
  // values is done here by hand.
  if (rotation) SetLocalRotation(parent ? parent->Rotation().Inverse() * *rotation : *rotation);
  if (position) SetLocalPosition(parent ? parent->ToLocal(*position) : *position);
  Attach(parent.Get(), parent ? parent->scene_ : Scene::Active().Get(), position ? Keep::World : Keep::Local);
}

Ref<SceneObject> Instantiate(Ref<SceneObject> original, Ref<SceneObject> parent) {
  SceneObject* const copy = Life::Copy(*original);
  copy->Settle(parent, nullptr, nullptr);
  return Ref<SceneObject>(copy);
}
Ref<SceneObject> Instantiate(Ref<SceneObject> original, Vector3 position, Quaternion rotation,
                             Ref<SceneObject> parent) {
  SceneObject* const copy = Life::Copy(*original);
  copy->Settle(parent, &position, &rotation);
  return Ref<SceneObject>(copy);
}
Ref<Component> CopyOwnerOf(Ref<Component> original, Ref<SceneObject> parent, const Vector3* position,
                           const Quaternion* rotation) {
  const auto& components = original->Owner().components_;
  // The copy's components stand in the same order, so the index finds the counterpart of the
  // original.
  const auto place = std::ranges::find(components, original.Get()) - components.begin();
  SceneObject* const copy = Life::Copy(original->Owner());
  // Looked up before Settle, whose steps may add or remove components and shift the index.
  Component* const component = copy->components_[static_cast<size_t>(place)];
  copy->Settle(parent, position, rotation);
  return Ref<Component>(component);
}

}  // namespace engine
