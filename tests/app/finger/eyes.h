// What a player sees of the running game: the screen before him, what can be touched there, what it costs, and the
// signs that ask for a touch.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/prelude.h"
#include "engine/base/scene_object.h"
#include "ui/layer_type.h"

namespace game {

struct Price;

// What lies over the world and wants an answer: a screen, or what a game mode lays over its fight.
struct Page {
  std::string name;  // "Shop", "TowerEnd"
  Ref<SceneObject> root;
  LayerType type = LayerType::None;  // none: it belongs to the HUD
};

namespace Eyes {

std::optional<Page> TopPage();
bool IsAbove(LayerType type, LayerType other);
Ref<SceneObject> Part(LayerType type, std::string_view path);  // of a screen; empty while it can't be seen

bool CanTouch(const Ref<SceneObject>& element);
std::vector<Ref<SceneObject>> ButtonsOn(const SceneObject& page);  // that a finger reaches now
std::string PathBelow(const SceneObject& top, const SceneObject& object);

bool IsMarked(const SceneObject& button);  // by a dot, an arrow or the like
const Price* PriceOn(const SceneObject& button);
std::string TextOn(const Ref<SceneObject>& label);
double NumberOn(const Ref<SceneObject>& label);  // also "1.2K" and "3/5", which is 3

}  // namespace Eyes

}  // namespace game
