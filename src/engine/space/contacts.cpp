// Who came and who left. Only what changed since the last step is looked at; what rests keeps its contacts for nothing.
#include <algorithm>

#include "engine/base/loop.h"
#include "engine/space/world.h"

namespace engine {
namespace {

// A longer way within one step is no flight: the thing was put elsewhere, and met nothing in between.
constexpr float LongestFlight = 4;

bool CanMeet(const Body& a, const Body& b) {
  return a.tree && b.tree && (a.trigger || b.trigger) && LayerMask{a.meets}.Has(b.layer) && !(a.surface && b.surface);
}

bool AreTouching(const Body& a, const Body& b) {
  if (!Overlap(a.bounds, b.bounds)) return false;
  return a.surface ? Touch(b.solid, a) : Touch(a.solid, b);
}

// How far the corners of a shape are from where it would have taken them without turning.
float Turned(const Solid& from, const Solid& to) {
  float way = 0;
  for (size_t i = 0; i < from.edges.size(); ++i) way += Distance(from.edges[i], to.edges[i]);
  return way;
}

// Follows one shape past a body.
class Passing {
 public:
  Passing(const Body& body, bool wasThere) : body_(body), together_(wasThere) {}

  // From one place to the next. True when it meets the body; what was together when it began is parting.
  bool Go(Solid from, const Solid& to) {
    constexpr float Unseen = 0.15f;  // nothing so thin stands between two pieces of a turn
    constexpr int MostPieces = 16;
    const int pieces = std::clamp(static_cast<int>(Turned(from, to) / Unseen) + 1, 1, MostPieces);
    const Vector3 way = (to.center - from.center) / static_cast<float>(pieces);
    for (int i = 0; i < pieces; ++i) {
      Stop stop;
      const bool touches = Touch(from, body_);
      if (touches ? !together_ : Sweep(from, way, body_, stop)) return true;
      together_ = touches;
      from.center += way;
      for (size_t edge = 0; edge < from.edges.size(); ++edge)
        from.edges[edge] += (to.edges[edge] - from.edges[edge]) / static_cast<float>(pieces - i);
    }
    return false;
  }

 private:
  const Body& body_;
  bool together_;
};

// Whether they met on their way since the last step, though they are apart now.
bool HaveMet(const Body& a, const Body& b) {
  if (a.surface || (!b.surface && b.turned > a.turned)) return HaveMet(b, a);
  if (a.turned == 0 && (a.way - b.way).SquaredLength() == 0) return false;
  const auto beside = [&](Solid solid) {  // as seen from b, which moved too
    solid.center += b.way;
    return solid;
  };
  Passing passing(b, a.wasInStep);
  const Solid* last = a.wasInStep ? &a.before : nullptr;
  for (const Solid& next : a.passed) {
    if (last && passing.Go(beside(*last), beside(next))) return true;
    last = &next;
  }
  return last && passing.Go(beside(*last), a.solid);
}

bool AreOneBody(const Collider& a, const Collider& b) {
  const Ref<OneBody> body = a.GetInParents<OneBody>();
  return body && body == b.GetInParents<OneBody>();
}

void Tell(const Ref<Collider>& listener, const Ref<Collider>& other, void (Component::*step)(Ref<Collider>),
          const char* name) {
  if (!listener || !listener->IsRunning()) return;
  const Ref<SceneObject> owner = listener->Owner();
  for (size_t i = 0; owner && i < owner->Components().size(); ++i) {
    Component& component = *owner->Components()[i];
    if (component.GetType().Has(Step::Contact) && component.IsRunning())
      Guarded(component, name, [&] { (component.*step)(other); });
  }
}

}  // namespace

void World::Step() {
  UpToDate();
  for (BoxTree* tree : {&statics_, &solids_, &triggers_}) tree->BalanceABit();
  ++step_;
  stepping_.clear();
  stepping_.swap(waitForStep_);
  for (const uint32_t index : stepping_) BeginPath(bodies_[index]);
  for (const uint32_t index : stepping_) EndContacts(index);
  for (const uint32_t index : stepping_) FindContacts(index);
  for (const uint32_t index : stepping_) EndPath(bodies_[index]);
  TellAll();
}

// What is not in a step has neither moved nor turned.
void World::BeginPath(Body& body) {
  body.waitsForStep = false;
  if (!body.tree) return;
  const Vector3 way = body.bounds.Center() - body.center;
  body.wasInStep &= way.SquaredLength() < LongestFlight * LongestFlight;
  if (body.wasInStep) body.way = way;
  body.path = Along(body.bounds, -body.way);
  if (body.surface) return;
  const auto passes = [&](const Solid& place) {
    body.path = Join(body.path, place.GetBounds());
    body.turned += Turned(place, body.solid);
  };
  if (body.wasInStep) passes(body.before);
  for (const Solid& place : body.passed) passes(place), body.turned += Distance(place.center, body.solid.center);
}

void World::EndPath(Body& body) {
  body.way = {}, body.turned = 0;
  body.passed.clear();
  body.before = body.solid, body.center = body.bounds.Center();
  body.wasInStep = body.tree;
}

void World::EndContacts(uint32_t index) {
  const Body& body = bodies_[index];
  for (size_t i = body.contacts.size(); i-- > 0;) {
    const uint32_t other = body.contacts[i].other;
    if (!CanMeet(body, bodies_[other]) || !AreTouching(body, bodies_[other])) Part(index, other);
  }
}

void World::FindContacts(uint32_t index) {
  Body& body = bodies_[index];
  if (!body.tree) return;
  ++mark_;
  body.mark = mark_;
  for (const Body::Contact& contact : body.contacts) bodies_[contact.other].mark = mark_;

  const LayerMask solidLayers{body.trigger ? body.meets : 0};
  for (const uint32_t other : Find(body.path, solidLayers, Triggers::Included)) {
    const Body& found = bodies_[other];
    if (found.mark == mark_ || !CanMeet(body, found) || !Overlap(body.path, found.bounds)) continue;
    if (found.searched == step_ && Overlap(found.path, body.bounds)) continue;  // it has looked here already
    if (AreTouching(body, found)) {
      Begin(index, other);
    } else if (HaveMet(body, found)) {
      Begin(index, other);
      Mark(index, false);  // to part again
    }
  }
  body.searched = step_;
}

void World::Begin(uint32_t one, uint32_t other) {
  Body &a = bodies_[one], &b = bodies_[other];
  a.contacts.push_back({other, false});
  b.contacts.push_back({one, false});
  if (AreOneBody(*a.collider, *b.collider)) return;  // a contact that nobody is told of
  entered_.push_back({a.GetRef(), b.GetRef(), one, other});
  entered_.push_back({b.GetRef(), a.GetRef(), other, one});
}

void World::Part(uint32_t one, uint32_t other) {
  const auto drop = [this](uint32_t from, uint32_t gone) {
    auto& contacts = bodies_[from].contacts;
    const auto contact = std::ranges::find(contacts, gone, &Body::Contact::other);
    if (contact->told) left_.push_back({bodies_[from].GetRef(), bodies_[gone].GetRef(), from, gone});
    *contact = contacts.back();
    contacts.pop_back();
  };
  drop(one, other), drop(other, one);
}

void World::Forget(uint32_t index) {
  while (!bodies_[index].contacts.empty()) Part(index, bodies_[index].contacts.back().other);
}

// Those who are told may switch, move and destroy what they like: nothing here refers to bodies across a call.
void World::TellAll() {
  telling_.clear();
  telling_.swap(left_);
  for (const News& news : telling_) Tell(news.listener, news.other, &Component::OnContactLeft, "contact left");
  telling_.clear();
  telling_.swap(entered_);
  for (const News& news : telling_) {
    if (!news.listener) continue;
    auto& contacts = bodies_[news.listenerIndex].contacts;
    const auto contact = std::ranges::find(contacts, news.otherIndex, &Body::Contact::other);
    if (contact == contacts.end()) continue;  // forgotten by one who was told before
    contact->told = true;
    Tell(news.listener, news.other, &Component::OnContactEntered, "contact entered");
  }
}

static void StepContacts() { World::Get().Step(); }
static const Loop::Joined contacts(Stage::Physics, 0, &StepContacts);

}  // namespace engine
