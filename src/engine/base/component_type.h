// What the engine knows of a component class: how to make, copy and read one, and which steps it has.
#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/reference.h"

namespace engine {

class Component;
class Copying;
class JsonValue;
struct JsonReading;

// Steps for which only the components that have them are called.
enum class Step : uint8_t { Update, LateUpdate, PhysicsStep, AfterAnimation, Started, Contact, AppEvent };
constexpr size_t StepListCount = 4;  // the first four are called in every frame: each type keeps lists of them

// What an operation that content calls by name is given.
struct CallArgument;
enum class ArgumentKind : uint8_t { None, Flag, Whole, Number, Text, Other };  // content can't write others

// What can be done with the values of one kind of field. Shared by all fields of that kind.
struct FieldKind {
  void (*read)(const JsonValue& value, void* to, JsonReading& how);
  void (*copy)(const void* from, void* to, const Copying& copying);
};

// An authored field: where it lies in a component of its class.
struct ComponentField {
  std::string_view name;
  const FieldKind* kind;
  ptrdiff_t offset;
  void* In(const Component& component) const;
};

// An operation that content may call by name.
struct ComponentOperation {
  using Method = std::array<std::byte, 2 * sizeof(void*)>;
  std::string_view name;
  Method method;
  void (*call)(Component&, const Method& method, const CallArgument& argument);
  ArgumentKind argument;
  const std::type_info* argumentType;  // null without one
};

struct ComponentType {
  std::string_view name;  // without its namespace
  int creationOrder = 0, appEventOrder = 0;
  uint32_t steps = 0;
  uint32_t number = 0;  // place in All()

  Component* (*make)() = nullptr;
  std::vector<ComponentField> (*listFields)(Component& any) = nullptr;
  std::vector<ComponentOperation> operations = {};

  bool Has(Step step) const { return steps >> static_cast<int>(step) & 1; }
  // `any`: a component of this class; the first one tells where its fields lie.
  const std::vector<ComponentField>& Fields(const Component& any) const;
  const ComponentField* FindField(const Component& any, std::string_view field) const;
  const ComponentOperation* FindOperation(std::string_view operation) const;

  static const std::vector<const ComponentType*>& All();
  static const ComponentType* Find(std::string_view name);
  static const ComponentType& Register(ComponentType type);  // names are unique

  mutable std::vector<ComponentField> knownFields = {};  // see Fields()
  mutable bool knowsFields = false;
};

// The class's entry; COMPONENT(Type) in the class's own source file defines it.
template <class T>
const ComponentType& TypeOf();

const ComponentType& TypeOfComponent(const Component& component);
Component* FirstOfType(const ComponentType& type);
Component* NextOfType(const Component& component);

// How far one class, base class or interface lies behind the start of a component: for each type of component the same.
class CastDistances {
 public:
  static constexpr ptrdiff_t Unknown = PTRDIFF_MIN, None = PTRDIFF_MIN + 1;
  ptrdiff_t& For(const Component& component) {
    const uint32_t number = TypeOfComponent(component).number;
    if (number >= size_) Grow();
    return distances_[number];
  }

 private:
  void Grow();  // to all types; the room lasts for the whole program
  ptrdiff_t* distances_ = nullptr;
  size_t size_ = 0;
};

// The component as a T (a class, base class or interface), or null. As cheap as a table look-up.
template <class T>
T* CastTo(Component* component) {
  static constinit CastDistances distances;
  ptrdiff_t& distance = distances.For(*component);
  if (distance == CastDistances::Unknown) {
    T* found = dynamic_cast<T*>(component);
    distance = found ? reinterpret_cast<char*>(found) - reinterpret_cast<char*>(component) : CastDistances::None;
  }
  return distance == CastDistances::None ? nullptr
                                         : reinterpret_cast<T*>(reinterpret_cast<char*>(component) + distance);
}

}  // namespace engine
