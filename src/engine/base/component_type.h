// What the engine knows of a component class: how to make, copy and read one, and which steps it has.
#pragma once
#include <cstdint>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/reference.h"

namespace engine {

class Component;
class Copying;
class JsonValue;
class Links;

// Steps for which only the components that have them are called.
enum class Step : uint8_t { Update, LateUpdate, PhysicsStep, AfterAnimation, Started, Contact, AppEvent };
constexpr size_t StepListCount = 4;  // the first four are called every time for everybody: each type keeps lists of them

// An argument of an operation that content calls by name.
struct CallArgument;

struct ComponentType {
  std::string_view name;  // without its namespace
  int creationOrder = 0, appEventOrder = 0;
  uint32_t steps = 0;
  uint32_t number = 0;  // place in All()

  Component* (*make)() = nullptr;
  void (*copy)(const Component& from, Component& to, const Copying&) = nullptr;
  // Sets one authored field; false when the class has none of that name. A wrong value throws JsonError.
  bool (*readField)(Component&, std::string_view name, const JsonValue&, Links&) = nullptr;
  // Calls an operation by name; false when the class has none of that name.
  bool (*call)(Component&, std::string_view name, const CallArgument&) = nullptr;
  bool (*hasOperation)(std::string_view name) = nullptr;

  bool Has(Step step) const { return steps >> static_cast<int>(step) & 1; }

  static const std::vector<const ComponentType*>& All();
  static const ComponentType* Find(std::string_view name);
  static const ComponentType& Register(ComponentType type);  // names are unique
};

// The class's entry; COMPONENT(Type) in the class's own source file defines it.
template <class T>
const ComponentType& TypeOf();

const ComponentType& TypeOfComponent(const Component& component);
Component* FirstOfType(const ComponentType& type);
Component* NextOfType(const Component& component);

// The component as a T (a class, base class or interface), or null. As cheap as a table look-up: the distance from a
// component to its T part is the same for all components of one class.
template <class T>
T* CastTo(Component* component) {
  constexpr ptrdiff_t Unknown = PTRDIFF_MIN, None = PTRDIFF_MIN + 1;
  static std::vector<ptrdiff_t> distances;
  const uint32_t number = TypeOfComponent(*component).number;
  if (number >= distances.size()) distances.resize(ComponentType::All().size() + 8, Unknown);
  ptrdiff_t& distance = distances[number];
  if (distance == Unknown) {
    T* found = dynamic_cast<T*>(component);
    distance = found ? reinterpret_cast<char*>(found) - reinterpret_cast<char*>(component) : None;
  }
  return distance == None ? nullptr : reinterpret_cast<T*>(reinterpret_cast<char*>(component) + distance);
}

}  // namespace engine
