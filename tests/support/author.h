// Gives a component its authored fields, as content would.
//
//   Author(*fire->Add<BonfireRegenZone>(), R"({"radius": 6})");
#pragma once
#include <stdexcept>
#include <string_view>

#include "engine/base/component.h"
#include "engine/base/json.h"
#include "engine/base/links.h"

namespace engine {

// Parses the text and has each member read straight into the component by the kind of the field
// with that name. A name without a field throws std::logic_error; the members before it are
// already written by then.
inline void Author(Component& component, std::string_view json) {
  // A field that asks for an object by address ends the call with that address in the error.
  struct : Links {
    SceneObject& FindObject(std::string_view address) override {
      throw std::logic_error("set this reference by hand: " + std::string(address));
    }
  } noLinks;
  const JsonDocument document = JsonDocument::Parse(json);
  JsonReading how{.unknownMembers = JsonReading::Unknown::Refused, .shortForms = true, .links = &noLinks};
  for (const auto& [name, value] : document.Root().AllMembers()) {
    const ComponentField* const field = component.GetType().FindField(component, name);
    if (!field) throw std::logic_error("there is no field " + std::string(name));
    field->kind->read(value, field->In(component), how);
  }
}

}  // namespace engine
