// An object from the text of a template, for tests of components with authored fields.
//
//   const auto bar = MakeObject(R"({"components": {"Image": {"fillAmount": 0.3}, "ImageSlider": {}}})", canvas);
#pragma once
#include <string>

#include "engine/content/templates.h"

namespace engine {

inline Ref<SceneObject> MakeObject(const std::string& text, Ref<SceneObject> parent = {}) {
  const JsonDocument document = JsonDocument::Parse(text);
  ObjectBuilder builder("test");
  builder.AddShape(document.Root());
  while (builder.WaitingFields() > 0) builder.FillNext();
  builder.CheckAll();
  return Instantiate(builder.Roots().front(), parent);
}

}  // namespace engine
