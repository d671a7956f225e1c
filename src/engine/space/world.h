// All colliders that are switched on, where they are now, and who touches whom. Internal to space: the game asks Space.
#pragma once
#include <memory>
#include <span>
#include <vector>

#include "engine/space/box_tree.h"
#include "engine/space/queries.h"
#include "engine/space/solid.h"
#include "engine/space/surface.h"

namespace engine {

// What the world knows of one collider.
struct Body {
  struct Contact {
    uint32_t other;
    bool told;  // this side has heard of it
  };

  Collider* collider = nullptr;  // none: the place is free
  Solid solid;
  std::unique_ptr<PlacedSurface> surface;  // of a mesh, instead of the solid
  Bounds bounds;
  int layer = 0;
  uint32_t meets = 0;  // layers
  bool on = false, trigger = false;
  bool waitsForPlacing = false, waitsForStep = false;

  BoxTree* tree = nullptr;  // none: it is off, or has no shape
  BoxTree::Leaf leaf = nullptr;

  std::vector<Contact> contacts;
  uint32_t searched = 0, mark = 0;

  // Since the last step.
  bool wasInStep = false;  // `before` and `center` are from then
  Solid before;            // not of a mesh
  Vector3 center;
  std::vector<Solid> passed;  // where it was in between, if somebody told
  Vector3 way;                // only during a step, like the rest
  float turned = 0;           // the way of its farthest corner about its middle
  Bounds path;

  Ref<Collider> GetRef() const { return Ref<Collider>(collider); }
};

bool Touch(const Solid& solid, const Body& body);
bool Sweep(const Solid& solid, Vector3 way, const Body& body, Stop& stop);

class World {
 public:
  static World& Get();       // for reporting changes
  static World& UpToDate();  // with everything where it is now
  World();

  void SwitchOn(Collider& collider);
  void SwitchOff(Collider& collider);
  void End(Collider& collider);
  void Change(const Collider& collider);  // its place or shape
  // Remembers where a trigger is between two steps: contacts are found along all these places.
  void Pass(const Collider& collider);

  // The bodies that a box may meet; not all are on these layers. Good until the next question.
  std::span<const uint32_t> Find(const Bounds& box, LayerMask layers, Triggers triggers);
  std::span<const uint32_t> FindAlong(const Bounds& box, Vector3 way, LayerMask layers, Triggers triggers);
  const Body& operator[](uint32_t index) const { return bodies_[index]; }

  // Calls visit(body) for those on these layers that the shape touches, until it answers true.
  template <class Visit>
  void VisitTouched(const Solid& solid, LayerMask layers, Triggers triggers, Visit&& visit);
  // Calls visit(body, stop) for those on these layers that a moving shape runs into.
  template <class Visit>
  void VisitOnWay(const Solid& solid, Vector3 way, LayerMask layers, Triggers triggers, Visit&& visit);

  void Step();  // finds who came and who left, and tells them

  template <class Visit>
  void VisitStatics(Visit&& visit) const {  // with their bounds
    for (const Body& body : bodies_)
      if (body.tree == &statics_) visit(body.bounds);
  }
  // Where static things came, went or moved since the last call.
  std::vector<Bounds> TakeChangedStatics() { return std::exchange(changedStatics_, {}); }

 private:
  struct News {
    Ref<Collider> listener, other;
    uint32_t listenerIndex, otherIndex;
  };

  uint32_t IndexOf(const Collider& collider) const { return collider.place_ - 1; }
  void Mark(uint32_t index, bool placing);
  void Place(uint32_t index);
  void MoveLeaf(uint32_t index, bool isThere);
  template <class Look>
  void LookInTrees(LayerMask layers, Triggers triggers, Look&& look);

  static void BeginPath(Body& body);
  static void EndPath(Body& body);
  void EndContacts(uint32_t index);
  void FindContacts(uint32_t index);
  void Begin(uint32_t one, uint32_t other);
  void Part(uint32_t one, uint32_t other);
  void Forget(uint32_t index);
  void TellAll();

  std::vector<Body> bodies_;
  std::vector<uint32_t> free_;
  BoxTree statics_, solids_, triggers_;
  std::vector<uint32_t> waitForPlacing_, waitForStep_, stepping_, found_;
  std::vector<News> left_, entered_, telling_;
  std::vector<Bounds> changedStatics_;
  uint32_t step_ = 0, mark_ = 0;
};

template <class Visit>
void World::VisitTouched(const Solid& solid, LayerMask layers, Triggers triggers, Visit&& visit) {
  const Bounds box = solid.GetBounds();
  for (const uint32_t index : Find(box, layers, triggers)) {
    const Body& body = bodies_[index];
    if (layers.Has(body.layer) && Overlap(box, body.bounds) && Touch(solid, body) && visit(body)) return;
  }
}

template <class Visit>
void World::VisitOnWay(const Solid& solid, Vector3 way, LayerMask layers, Triggers triggers, Visit&& visit) {
  const Bounds path = Along(solid.GetBounds(), way);
  for (const uint32_t index : FindAlong(solid.GetBounds(), way, layers, triggers)) {
    const Body& body = bodies_[index];
    Stop stop;
    if (layers.Has(body.layer) && Overlap(path, body.bounds) && Sweep(solid, way, body, stop)) visit(body, stop);
  }
}

}  // namespace engine
