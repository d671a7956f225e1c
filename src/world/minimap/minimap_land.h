// One of the world's lands on the map's picture: drawn from its scenes, in the background, once the clouds above it are
// gone. The scenes may be missing; then the paper stays empty.
//
//   "MinimapLand": {"scene": "World_01_Biome_02", "from": [-120, 120], "to": [120, 360], "clouds": "#Clouds2"}
#pragma once
#include <memory>
#include <string>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/task.h"

namespace game {

class PaperSprite;

class MinimapLand final : public Component {
 public:
  MinimapLand();
  ~MinimapLand() override;
  bool IsDrawn() const { return picture_ != nullptr; }

  void OnStarted() override;
  void OnUpdate() override;

 private:
  void ShowClouds();
  Task<> Draw();

  std::string scene;
  Vector2 from, to;  // x and z of the land's corners: where its clouds lie
  Ref<SceneObject> clouds;
  DESCRIBE(MinimapLand, scene, from, to, clouds)

  bool isAsked_ = false;
  std::unique_ptr<PaperSprite> picture_;
};

}  // namespace game
