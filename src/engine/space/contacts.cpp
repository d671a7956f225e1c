// Who came and who left. Only what changed since the last step is looked at; what rests keeps its contacts for nothing.
#include <algorithm>

#include "engine/base/loop.h"
#include "engine/space/world.h"

namespace engine {
namespace {

// A longer way within one step is no flight: the thing was put elsewhere, and met nothing in between.
constexpr float LongestFlight = 4;

bool CanMeet(const Body& a, const Body& b) {
  return a.leaf && b.leaf && (a.trigger || b.trigger) && LayerMask{a.meets}.Has(b.layer) && !(a.surface && b.surface);
}

bool AreTouching(const Body& a, const Body& b) {
  if (!Overlap(a.bounds, b.bounds)) return false;
  return a.surface ? Touch(b.solid, a) : Touch(a.solid, b);
}

// Whether they met on their way since the last step, though they are apart now. What was together when it began is
// parting.
bool HaveMet(const Body& a, const Body& b) {
  if (a.surface) return HaveMet(b, a);
  const Vector3 way = a.way - b.way;
  if (way.SquaredLength() == 0) return false;
  Solid start = a.solid;
  start.center -= way;
  Stop stop;
  return Sweep(start, way, b, stop) && !stop.atOnce;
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
  solids_.BalanceABit(), triggers_.BalanceABit();
  ++step_;
  stepping_.clear();
  stepping_.swap(waitForStep_);
  for (const uint32_t index : stepping_) BeginPath(bodies_[index]);
  for (const uint32_t index : stepping_) EndContacts(index);
  for (const uint32_t index : stepping_) FindContacts(index);
  for (const uint32_t index : stepping_) bodies_[index].way = {};
  TellAll();
}

void World::BeginPath(Body& body) {
  body.waitsForStep = false;
  if (!body.leaf) return;
  const Vector3 center = body.bounds.Center();
  const Vector3 way = center - body.center;
  if (body.wasInStep && way.SquaredLength() < LongestFlight * LongestFlight) body.way = way;
  body.path = Along(body.bounds, -body.way);
  body.center = center;
  body.wasInStep = true;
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
  if (!body.leaf) return;
  ++mark_;
  body.mark = mark_;
  for (const Body::Contact& contact : body.contacts) bodies_[contact.other].mark = mark_;

  found_.clear();
  triggers_.Find(body.path, found_);
  if (body.trigger) solids_.Find(body.path, found_);
  for (const uint32_t other : found_) {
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
