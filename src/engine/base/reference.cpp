/*
 * Hands out the places and generations by which references tell whether their object lives, and
 * frees the memory of ended objects. A generation rises once at birth and once at death, so an old
 * Identity stops matching at once. Life and memory end separately: a buried object waits in a
 * queue until Free deletes it, or until its last Pin lets go and queues it.
 */
#include "engine/base/reference.h"

#include <deque>
#include <new>
#include <vector>

namespace engine {
namespace {

struct Places {
  uint32_t used = 1;  // place 0 stands for "never set"
  std::deque<uint32_t> free;

  uint32_t Take() {
    if (free.size() > 1024) {  // let a place rest, so that its generations last
      const uint32_t place = free.front();
      free.pop_front();
      return place;
    }
    if (used == detail::MostObjects) throw std::bad_alloc();
    return used++;
  }
};
Places& AllPlaces() {
  static Places& places = *new Places;  // objects with static life may end after every other static
  return places;
}

std::vector<Object*>& Buried() {
  static auto& buried = *new std::vector<Object*>;
  return buried;
}

}  // namespace

constinit uint32_t detail::generations[MostObjects] = {};
constinit Object* detail::objects[MostObjects] = {};

Object::Object() {
  identity_.place = AllPlaces().Take();
  // The first object at a place gets generation 1, its death makes it 2, and the next object gets
  // 3.
  identity_.generation = ++detail::generations[identity_.place];
  detail::objects[identity_.place] = this;
}

Object::~Object() { EndLife(); }

void Object::EndLife() {
  // Makes a second call harmless, as when the destructor follows an earlier EndLife.
  if (!IsLive()) return;
  // A place near the end of its count is given up, because a wrapped generation would match old
  // references.
  const bool worn = ++detail::generations[identity_.place] >= UINT32_MAX - 2;
  if (!worn) AllPlaces().free.push_back(identity_.place);
}

void ThrowDeadReference(bool unset) {
  throw DeadReference(unset ? "a reference was used that was never set"
                            : "a reference was used whose object was destroyed");
}

Pin::~Pin() {
  if (object_ && --object_->pins_ == 0 && object_->rest_ == Object::Rest::Pinned) Graveyard::Bury(object_);
}

void Graveyard::Bury(Object* object) {
  // Queueing an object twice would delete it twice.
  if (object->rest_ == Object::Rest::Queued) return;
  object->rest_ = object->pins_ == 0 ? Object::Rest::Queued : Object::Rest::Pinned;
  if (object->pins_ == 0) Buried().push_back(object);
}

void Graveyard::Free() {
  static std::vector<Object*>& leaving = *new std::vector<Object*>;
  while (!Buried().empty()) {
    // Swapped out first, so that burials made by destructors go to the other list and the outer
    // loop picks them up.
    leaving.swap(Buried());  // a destructor may end further objects
    for (Object* object : leaving) {
      if (object->pins_ == 0)
        delete object;
      else
        object->rest_ = Object::Rest::Pinned;  // the last pin buries it again
    }
    leaving.clear();
  }
}

}  // namespace engine
