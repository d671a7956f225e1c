// A player character to look at: on a stage, or in a photo. It breathes, and does nothing else.
//
//   "CharacterFigure": {"character": "characters/samurai", "state": "Dance", "moment": 0.4}
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

// A copy that only looks like the original, on the layer of its parent; nothing else of it ever comes to life. `isMore`
// accepts other components that belong to its looks.
Ref<SceneObject> InstantiateLooks(Ref<SceneObject> original, Ref<SceneObject> parent,
                                  bool (*isMore)(Component&) = nullptr);
// How wide a figure reaches around its place, and how high above it: for stages that have little room.
Vector2 SizeOfFigure(const SceneObject& figure);

class CharacterFigure : public Component {
 public:
  void OnCreated() override;

 private:
  Ref<SceneObject> character;  // a template
  std::string state;           // that it begins with; none: it stands
  float moment = 0;            // seconds into it
  DESCRIBE(CharacterFigure, character, state, moment)
};

}  // namespace game
