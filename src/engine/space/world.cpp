/*
 * Keeps a body for each collider that was switched on and files it in one of three box trees:
 * triggers, statics or other solids. Changes only mark a body, and UpToDate then files all marked
 * ones in one go. A collider knows its body by `place_`, the index plus one, with zero for none.
 * Both finds fill the same buffer, so a result lasts only until the next one.
 */
#include "engine/space/world.h"

#include "engine/base/per_run.h"

namespace engine {

static PerRun<World> world;

World& World::Get() { return *world; }

World::World() {
  for (auto* news : {&left_, &entered_, &telling_}) news->reserve(256);  // a crowded fight tells no more in one step
}

World& World::UpToDate() {
  World& now = *world;
  // The list must not grow while it is walked, so nothing under Place may mark a body for placing.
  for (const uint32_t index : now.waitForPlacing_) now.Place(index);
  now.waitForPlacing_.clear();
  return now;
}

bool Touch(const Solid& solid, const Body& body) {
  if (!body.surface) return Touch(solid, body.solid);
  return body.surface->Visit(solid.GetBounds(), [&](const Solid& triangle) { return Touch(solid, triangle); });
}

bool Sweep(const Solid& solid, Vector3 way, const Body& body, Stop& stop) {
  if (!body.surface) return Sweep(solid, way, body.solid, stop);
  bool found = false;
  // The box covers the whole way. Answering false keeps the visit going, as a later triangle may
  // stop it sooner.
  body.surface->Visit(Along(solid.GetBounds(), way), [&](const Solid& triangle) {
    Stop here;
    if (Sweep(solid, way, triangle, here) && (!found || here.part < stop.part)) stop = here, found = true;
    return false;
  });
  return found;
}

// ---- coming and going ----

void World::SwitchOn(Collider& collider) {
  // A collider keeps its body while switched off and gives it back only in End.
  if (!collider.place_) {
    if (free_.empty()) {
      free_.push_back(static_cast<uint32_t>(bodies_.size()));
      bodies_.emplace_back().contacts.reserve(8);  // so that steps need no memory
    }
    collider.place_ = free_.back() + 1;
    free_.pop_back();
    bodies_[IndexOf(collider)].collider = &collider;
  }
  Body& body = bodies_[IndexOf(collider)];
  body.on = true;
  body.wasInStep = false;
  Mark(IndexOf(collider), true);
}

void World::SwitchOff(Collider& collider) {
  const uint32_t index = IndexOf(collider);
  // Its leaf stays in the tree until Place sees that it is off.
  bodies_[index].on = false;
  bodies_[index].passed.clear();
  if (collider.IsTrigger()) Forget(index);
  Mark(index, true);
}

void World::End(Collider& collider) {
  if (!collider.place_) return;
  const uint32_t index = IndexOf(collider);
  Body& body = bodies_[index];
  Forget(index);
  body.on = false;
  // Must come before the body is cleared: without a collider Place returns early, and the leaf
  // would stay in its tree.
  Place(index);
  // As good as new but for the memory of its lists, and for waiting in lists.
  Body fresh;
  fresh.contacts = std::move(body.contacts), fresh.passed = std::move(body.passed);
  fresh.passed.clear();
  // The index may still be in the list for the step; a lost flag would let the next owner enter it
  // twice.
  fresh.waitsForStep = body.waitsForStep;
  body = std::move(fresh);
  free_.push_back(index);
  collider.place_ = 0;
}

void World::Change(const Collider& collider) {
  if (collider.place_ && bodies_[IndexOf(collider)].on) Mark(IndexOf(collider), true);
}

void World::Pass(const Collider& collider) {
  if (!collider.place_ || !bodies_[IndexOf(collider)].on) return;
  Solid solid;
  if (!collider.GetSolid(collider.Owner().WorldMatrix(), solid)) return;
  bodies_[IndexOf(collider)].passed.push_back(solid);
  // Only the step needs to know: a place on the way does not change where the collider is filed.
  Mark(IndexOf(collider), false);
}

void World::Mark(uint32_t index, bool placing) {
  Body& body = bodies_[index];
  // The exchange sets the flag and tells whether it was set, so many changes enter an index once.
  if (placing && !std::exchange(body.waitsForPlacing, true)) waitForPlacing_.push_back(index);
  if (!std::exchange(body.waitsForStep, true)) waitForStep_.push_back(index);
}

// ---- places ----

void World::Place(uint32_t index) {
  Body& body = bodies_[index];
  body.waitsForPlacing = false;
  // An ended body may still have been waiting in the list.
  if (!body.collider) return;
  // The old bounds, before they are overwritten; the new ones are added below, so a static that
  // moves reports both places.
  if (body.tree == &statics_) changedStatics_.push_back(body.bounds);
  bool hasShape = false;
  if (body.on) {
    const SceneObject& owner = body.collider->Owner();
    const Matrix& place = owner.WorldMatrix();
    body.layer = owner.Layer();
    body.meets = Layers::MetBy(body.layer);
    body.trigger = body.collider->IsTrigger();
    hasShape = true;
    if (body.collider->GetSolid(place, body.solid)) {
      body.bounds = body.solid.GetBounds();
      body.surface.reset();
    } else if (const SurfaceTree* surface = body.collider->GetTree()) {
      if (!body.surface) body.surface = std::make_unique<PlacedSurface>();
      *body.surface = {surface, place, place.Inverse()};
      body.bounds = body.surface->GetBounds();
    } else {
      hasShape = false;
    }
    if (hasShape && body.collider->IsStatic()) changedStatics_.push_back(body.bounds);
  }
  MoveLeaf(index, hasShape);
}

void World::MoveLeaf(uint32_t index, bool isThere) {
  Body& body = bodies_[index];
  // Being a trigger comes first: a static trigger goes with the triggers.
  BoxTree* const tree = !isThere                    ? nullptr
                        : body.trigger              ? &triggers_
                        : body.collider->IsStatic() ? &statics_
                                                    : &solids_;
  if (tree == body.tree) {
    if (tree) tree->Move(body.leaf, body.bounds);
    return;
  }
  if (body.tree) body.tree->Remove(body.leaf);
  body.tree = tree;
  body.leaf = tree ? tree->Add(body.bounds, index) : nullptr;
}

template <class Look>
void World::LookInTrees(LayerMask layers, Triggers triggers, Look&& look) {
  const uint32_t statics = Layers::Static().bits;
  if (layers.bits & statics) look(statics_);
  if (layers.bits & ~statics) look(solids_);
  // Layers choose only between the other two trees, so triggers of any layer can turn up.
  if (triggers == Triggers::Included) look(triggers_);
}

std::span<const uint32_t> World::Find(const Bounds& box, LayerMask layers, Triggers triggers) {
  found_.clear();
  LookInTrees(layers, triggers, [&](const BoxTree& tree) { tree.Find(box, found_); });
  return found_;
}

std::span<const uint32_t> World::FindAlong(const Bounds& box, Vector3 way, LayerMask layers, Triggers triggers) {
  found_.clear();
  LookInTrees(layers, triggers, [&](const BoxTree& tree) { tree.FindAlong(box, way, found_); });
  return found_;
}

}  // namespace engine
