// How a screen is called and drawn where others lead to it.
#pragma once
#include <string>
#include <vector>

#include "engine/picture/sprite.h"
#include "ui/layer_type.h"

namespace game {

struct ResourceSourceDefinition {
  game::LayerType LayerType = game::LayerType::None;
  Ref<Sprite> Icon;
  std::string Label;  // a term
  DESCRIBE(ResourceSourceDefinition, LayerType, Icon, Label)

  static const ResourceSourceDefinition* Find(const std::vector<ResourceSourceDefinition>& all, game::LayerType type) {
    for (const ResourceSourceDefinition& definition : all)
      if (definition.LayerType == type) return &definition;
    return nullptr;
  }
};

}  // namespace game
