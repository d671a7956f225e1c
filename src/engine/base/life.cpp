/*
 * Takes components from being made, through their steps in the frame, to their end. Waking a tree
 * calls OnCreated, then SetRunning, which calls OnEnabled and queues those that haven't started;
 * RunStarted lists them by type and step, and RunStep walks these lists. Ending puts the tree to
 * sleep, gives its components their last steps and hands the memory to the Graveyard. Component
 * code runs in the middle of this and may switch or end others, so flags are set before such
 * calls.
 */
#include "engine/base/life.h"

#include <algorithm>
#include <array>
#include <memory>
#include <unordered_map>

#include "engine/base/copying.h"
#include "engine/base/log.h"
#include "engine/base/loop.h"

namespace engine {

// The running components of one type that have a certain step. Holes are closed between walks.
struct StepList {
  // Component::listed_ holds the place in items plus one; 0 means not listed.
  std::vector<Component*> items;
  bool hasHoles = false;

  void Add(Component& component, size_t step) {
    items.push_back(&component);
    component.listed_[step] = static_cast<uint32_t>(items.size());
  }
  void Remove(Component& component, size_t step) {
    // A hole instead of an erase keeps the places of the others while RunStep is walking this
    // list.
    items[component.listed_[step] - 1] = nullptr;
    component.listed_[step] = 0;
    hasHoles = true;
  }
  void CloseHoles(size_t step) {
    if (!std::exchange(hasHoles, false)) return;
    std::erase(items, nullptr);
    // When the second of three has gone, the third's listed_ changes from 3 to 2 here.
    for (size_t i = 0; i < items.size(); ++i) items[i]->listed_[step] = static_cast<uint32_t>(i + 1);
  }
};

namespace {

struct TypeLife {
  std::array<StepList, StepListCount> lists;
  Component* first = nullptr;
  Component* last = nullptr;
};

// By the type's number. Types register before main, so the table is complete when the first object is made.
TypeLife& LifeOf(const ComponentType& type) {
  // Each TypeLife has its own allocation, so the StepList pointers kept by ListsOf stay valid when
  // the table grows.
  static auto& all = *new std::vector<std::unique_ptr<TypeLife>>;
  while (all.size() <= type.number) all.push_back(std::make_unique<TypeLife>());
  return *all[type.number];
}

struct StepOfType {
  const ComponentType* type;
  StepList* list;
};

// The lists of one step, in the order in which types are called. Made anew when a type has come.
const std::vector<StepOfType>& ListsOf(size_t step) {
  struct Known {
    std::vector<StepOfType> lists;
    size_t types = 0;
  };
  static std::array<Known, StepListCount> known;
  Known& found = known[step];
  if (found.types != ComponentType::All().size()) {
    found.lists.clear();
    for (const ComponentType* type : ComponentType::All())
      if (type->Has(static_cast<Step>(step))) found.lists.push_back({type, &LifeOf(*type).lists[step]});
    // Types of equal creationOrder go by name, so the order of registration doesn't decide which
    // is called first.
    std::ranges::stable_sort(found.lists, [](const StepOfType& a, const StepOfType& b) {
      return std::pair(a.type->creationOrder, a.type->name) < std::pair(b.type->creationOrder, b.type->name);
    });
    found.types = ComponentType::All().size();
  }
  return found.lists;
}

// Refs, as a component may end before it starts. One that is switched off and on again before then
// stands here twice; started_ keeps it from starting twice.
std::vector<Ref<Component>> waitingToStart;

template <void (Component::*Method)()>
void RunStep(Step step, const char* name) {
  const auto index = static_cast<size_t>(step);
  for (const StepOfType& entry : ListsOf(index)) {
    StepList& list = *entry.list;
    const size_t count = list.items.size();  // newcomers wait for the next pass
    // By index, since a step may switch on components and make items grow. A null is one that was
    // switched off, perhaps earlier in this same pass.
    for (size_t i = 0; i < count; ++i) {
      Component* const component = list.items[i];
      if (!component) continue;
      try {
        (component->*Method)();
      } catch (...) {
        ReportFailure(*component, name);
      }
    }
    list.CloseHoles(index);
  }
}

}  // namespace

const ComponentType& TypeOfComponent(const Component& component) { return component.GetType(); }
Component* FirstOfType(const ComponentType& type) { return LifeOf(type).first; }
Component* NextOfType(const Component& component) { return component.nextOfType_; }

// Call it only from a catch block: Log::Exception throws the current exception again to read it.
void ReportFailure(Component& component, const char* step) {
  Log::Exception(Format("[{0}] {1} failed", component.GetType().name, step), &component);
}

// ---- types ----

static std::vector<const ComponentType*>& Types() {
  static auto& all = *new std::vector<const ComponentType*>;
  return all;
}
const std::vector<const ComponentType*>& ComponentType::All() { return Types(); }

const ComponentType* ComponentType::Find(std::string_view name) {
  static auto& byName = *new std::unordered_map<std::string_view, const ComponentType*>;
  if (byName.size() != Types().size())
    for (const ComponentType* type : Types()) byName.emplace(type->name, type);
  const auto found = byName.find(name);
  return found == byName.end() ? nullptr : found->second;
}

void CastDistances::Grow() {
  const size_t size = Types().size() + 8;
  auto* const distances = new ptrdiff_t[size];
  std::fill(std::copy_n(distances_, size_, distances), distances + size, Unknown);
  delete[] std::exchange(distances_, distances);
  size_ = size;
}

void* ComponentField::In(const Component& component) const {
  return reinterpret_cast<char*>(const_cast<Component*>(&component)) + offset;
}

const std::vector<ComponentField>& ComponentType::Fields(const Component& any) const {
  // Lists the fields once, with the first component asked about as the sample; the offsets then
  // serve for all components of the type.
  if (!std::exchange(knowsFields, true)) knownFields = listFields(const_cast<Component&>(any));
  return knownFields;
}

const ComponentField* ComponentType::FindField(const Component& any, std::string_view field) const {
  for (const ComponentField& each : Fields(any))
    if (each.name == field) return &each;
  return nullptr;
}

const ComponentOperation* ComponentType::FindOperation(std::string_view operation) const {
  for (const ComponentOperation& each : operations)
    if (each.name == operation) return &each;
  return nullptr;
}

const ComponentType& ComponentType::Register(ComponentType type) {
  // The number is the index in Types() and in LifeOf's table. The copy is never deleted, so
  // references to a type stay valid.
  type.number = static_cast<uint32_t>(Types().size());
  Types().push_back(new ComponentType(type));
  return *Types().back();
}

// Room for a list of components, taken again and again: objects are switched on and off in every frame. Steps that
// switch others take a list of their own.
class FoundComponents {
 public:
  FoundComponents() {
    if (Spare().empty()) return;
    list_ = std::move(Spare().back());
    Spare().pop_back();
  }
  ~FoundComponents() {
    list_.clear();
    Spare().push_back(std::move(list_));
  }
  std::vector<Component*>& operator*() { return list_; }

 private:
  static std::vector<std::vector<Component*>>& Spare() {
    static auto& spare = *new std::vector<std::vector<Component*>>;
    return spare;
  }
  std::vector<Component*> list_;
};

// ---- coming to life ----

void Life::JoinType(Component& component) {
  TypeLife& life = LifeOf(*component.type_);
  component.previousOfType_ = life.last;
  (life.last ? life.last->nextOfType_ : life.first) = &component;
  life.last = &component;
}

void Life::LeaveType(Component& component) {
  TypeLife& life = LifeOf(*component.type_);
  if (!component.previousOfType_ && life.first != &component) return;  // belongs to a template
  (component.previousOfType_ ? component.previousOfType_->nextOfType_ : life.first) = component.nextOfType_;
  (component.nextOfType_ ? component.nextOfType_->previousOfType_ : life.last) = component.previousOfType_;
  // From here NextOfType gives null, so a walk that ends components must fetch the next one first.
  // A second LeaveType returns early for the same reason.
  component.previousOfType_ = component.nextOfType_ = nullptr;
}

Component& Life::Make(const ComponentType& type, SceneObject& owner) {
  Component* const component = type.make();
  component->type_ = &type;
  component->owner_ = Ref<SceneObject>(owner);
  owner.components_.push_back(component);
  if (Placer* const placer = CastTo<Placer>(component)) {
    owner.placer_ = placer;
    placer->OnPlaced();
  }
  // Owners without a scene, such as the copies of CopyShape, keep their components out of the
  // type's list.
  if (owner.scene_) JoinType(*component);
  return *component;
}

// Marks objects awake before Wake calls any step, and lists parents before their children. A child
// that is switched off is left out with all below it.
void Life::Collect(SceneObject& object, std::vector<Component*>& found) {
  object.activeInScene_ = true;
  found.insert(found.end(), object.components_.begin(), object.components_.end());
  for (SceneObject* child : object.children_)
    if (child->activeSelf_ && !child->activeInScene_) Collect(*child, found);
}

void Life::WakeTree(SceneObject& root) {
  SceneObject* const roots[] = {&root};
  WakeTrees(roots);
}

// All roots are collected first, so creation order holds across them. A root's parent isn't looked
// at: callers must leave out roots below a sleeping one.
void Life::WakeTrees(std::span<SceneObject* const> roots) {
  FoundComponents found;
  for (SceneObject* root : roots)
    if (root->activeSelf_ && !root->activeInScene_) Collect(*root, *found);
  Wake(*found);
}

// Sorting a few in place needs no room beside them.
template <class Less>
static void SortStably(std::vector<Component*>& components, Less less) {
  if (std::ranges::is_sorted(components, less)) return;
  if (components.size() > 100) return void(std::ranges::stable_sort(components, less));
  // upper_bound puts a component behind its equals: orders 0, 5, 0 become 0, 0, 5 with the first 0
  // still first.
  for (auto i = components.begin(); i != components.end(); ++i)
    std::rotate(std::upper_bound(components.begin(), i, *i, less), i, i + 1);
}

// Two passes: the OnCreated calls for this list come before the second pass enables any of it.
// Components that wake again skip the first pass, being created_ already.
void Life::Wake(std::vector<Component*>& found) {
  const auto byOrder = [](const Component* a, const Component* b) {
    return a->type_->creationOrder < b->type_->creationOrder;
  };
  SortStably(found, byOrder);
  // The memory of what ends in between stays until the end of the frame.
  for (Component* component : found) {
    if (component->created_ || component->ending_ || !component->Owner().activeInScene_) continue;
    // Set before the call, so a Wake from inside OnCreated doesn't create it twice.
    component->created_ = true;
    Guarded(*component, "created", [&] { component->OnCreated(); });
  }
  for (Component* component : found)
    if (!component->ending_ && component->created_)
      SetRunning(*component, component->enabled_ && component->Owner().activeInScene_);
}

void Life::SetRunning(Component& component, bool running) {
  if (component.running_ == running) return;
  // Set before OnEnabled or OnDisabled, so a repeated call from inside them returns at once and an
  // opposite one takes effect.
  component.running_ = running;
  const ComponentType& type = *component.type_;
  if (running) {
    // One that started before goes straight back into its lists; a new one gets no steps until
    // RunStarted.
    if (component.started_) {
      for (size_t step = 0; step < StepListCount; ++step)
        if (type.Has(static_cast<Step>(step))) LifeOf(type).lists[step].Add(component, step);
    } else {
      waitingToStart.emplace_back(component);
    }
    Guarded(component, "enabled", [&] { component.OnEnabled(); });
  } else {
    // listed_ is 0 for a component that hasn't started, so nothing is removed; RunStarted then
    // skips its entry because of running_.
    for (size_t step = 0; step < StepListCount; ++step)
      if (component.listed_[step]) LifeOf(type).lists[step].Remove(component, step);
    Guarded(component, "disabled", [&] { component.OnDisabled(); });
  }
}

void Life::RunStarted() {
  // The size is read anew each time: what an OnStarted brings to life starts in this same pass.
  for (size_t i = 0; i < waitingToStart.size(); ++i) {
    Component* const component = waitingToStart[i].Get();
    if (!component || component->started_ || !component->running_) continue;
    // Set, and the lists filled, before OnStarted, so that switching itself off in there takes it
    // out of them again.
    component->started_ = true;
    const ComponentType& type = *component->type_;
    for (size_t step = 0; step < StepListCount; ++step)
      if (type.Has(static_cast<Step>(step))) LifeOf(type).lists[step].Add(*component, step);
    if (type.Has(Step::Started)) Guarded(*component, "started", [&] { component->OnStarted(); });
  }
  waitingToStart.clear();
}

// ---- falling asleep and ending ----

void Life::MarkAsleep(SceneObject& object, std::vector<Component*>& found) {
  object.activeInScene_ = false;
  found.insert(found.end(), object.components_.begin(), object.components_.end());
  for (SceneObject* child : object.children_)
    if (child->activeInScene_) MarkAsleep(*child, found);
}

void Life::SleepTree(SceneObject& root) {
  if (!root.activeInScene_) return;
  FoundComponents found;
  MarkAsleep(root, *found);
  for (Component* component : *found) {
    if (component->ending_ || component->Owner().activeInScene_) continue;  // switched on again by another's last step
    component->StopRoutines();
    SetRunning(*component, false);
  }
}

bool Life::End(Component& component) {
  // The exchange makes a second call, even from OnDestroyed itself, return false without doing
  // anything.
  if (std::exchange(component.ending_, true)) return false;
  component.StopRoutines();
  SetRunning(component, false);
  // Only what had its OnCreated gets OnDestroyed. It runs before LeaveType, so the component can
  // still be found by its type then.
  if (component.created_) Guarded(component, "destroyed", [&] { component.OnDestroyed(); });
  CancelEndOf(component);
  LeaveType(component);
  component.EndLife();
  return true;
}

// Ends what still lives here; false when there was nothing.
bool Life::EndTree(SceneObject& object) {
  bool any = !std::exchange(object.ending_, true);
  // By index with the size read anew, as a last step may add components or children while these
  // loops run.
  for (size_t i = 0; i < object.components_.size(); ++i) any |= End(*object.components_[i]);
  for (size_t i = 0; i < object.children_.size(); ++i) any |= EndTree(*object.children_[i]);
  // CancelEndOf stands first so that || can't skip it.
  return CancelEndOf(object) || any;
}

// Buried memory is released by Graveyard::Free in the Free stage, so a step still running in an
// ended object can finish.
void Life::Free(SceneObject& object) {
  object.EndLife();
  for (Component* component : object.components_) Graveyard::Bury(component);
  for (SceneObject* child : object.children_) Free(*child);
  Graveyard::Bury(&object);
}

void Life::End(SceneObject& object) {
  if (object.ending_) return;
  SleepTree(object);
  // The first pass returns true, as this object wasn't ending yet, so at least two passes run.
  while (EndTree(object)) {  // until last steps put nothing more here
  }
  // Detached only now, so last steps still find the object in its place in the tree.
  object.Detach();
  Free(object);
}

// ---- copying ----

SceneObject* Life::CopyShape(SceneObject& original) {
  auto* const copy = new SceneObject(original.name_);
  Copying::Mark(original, copy);
  copy->tag_ = original.tag_;
  copy->layer_ = original.layer_;
  copy->activeSelf_ = original.activeSelf_;
  copy->localPosition_ = original.localPosition_;
  copy->localRotation_ = original.localRotation_;
  copy->localScale_ = original.localScale_;
  copy->components_.reserve(original.components_.size());
  for (Component* component : original.components_) {
    if (component->ending_) continue;
    Component& made = Make(*component->type_, *copy);
    made.enabled_ = component->enabled_;
    Copying::Mark(*component, &made);
  }
  copy->children_.reserve(original.children_.size());
  for (SceneObject* child : original.children_) {
    SceneObject* const copied = CopyShape(*child);
    copied->parent_ = copy;
    copy->children_.push_back(copied);
  }
  return copy;
}

void Life::CopyFieldsOfTree(SceneObject& original, const Copying& copying) {
  for (Component* component : original.components_)
    if (Component* copy = Copying::CopyOf(*component))
      for (const ComponentField& field : component->type_->Fields(*component))
        field.kind->copy(field.In(*component), field.In(*copy), copying);
  for (SceneObject* child : original.children_) CopyFieldsOfTree(*child, copying);
}

static void ForgetCopies(SceneObject& original, void (*forget)(Object&)) {
  forget(original);
  for (Component* component : original.Components()) forget(*component);
  for (SceneObject* child : original.Children()) ForgetCopies(*child, forget);
}

SceneObject* Life::Copy(SceneObject& original) {
  // The shape must be complete before fields are copied, since a field may refer to anything in
  // the tree. The marks link originals to copies and must go at the end, or a later copy would
  // meet them.
  SceneObject* const copy = CopyShape(original);
  CopyFieldsOfTree(original, Copying());
  ForgetCopies(original, [](Object& object) { Copying::Mark(object, nullptr); });
  return copy;
}

void Life::Adopt(SceneObject& parent, SceneObject& child) { child.Attach(&parent, parent.scene_); }
void Life::Enter(Scene& scene, SceneObject& root) { root.Attach(nullptr, &scene); }

// ---- the frame ----

void Life::RunUpdates() { RunStep<&Component::OnUpdate>(Step::Update, "update"); }
void Life::RunLateUpdates() { RunStep<&Component::OnLateUpdate>(Step::LateUpdate, "late update"); }
void Life::RunPhysicsSteps() { RunStep<&Component::OnPhysicsStep>(Step::PhysicsStep, "physics step"); }
void Life::RunAfterAnimation() { RunStep<&Component::OnAfterAnimation>(Step::AfterAnimation, "step after animation"); }

// These static objects join the steps to the frame loop as the program starts.
static const Loop::Joined physics(Stage::Physics, -100, &Life::RunPhysicsSteps);
static const Loop::Joined started(Stage::Started, 0, &Life::RunStarted);
static const Loop::Joined updates(Stage::Update, 0, &Life::RunUpdates);
static const Loop::Joined afterAnimation(Stage::AfterAnimation, 0, &Life::RunAfterAnimation);
static const Loop::Joined lateUpdates(Stage::LateUpdate, 0, &Life::RunLateUpdates);
static const Loop::Joined freeing(Stage::Free, 100, &Graveyard::Free);

}  // namespace engine
