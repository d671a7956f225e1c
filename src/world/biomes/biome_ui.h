// Says for a moment which biome the player has entered, and which damage is strong and weak there.
#pragma once

#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "kinds/damage_type.h"

namespace engine {
class CanvasGroup;
class Image;
class Text;
}  // namespace engine

namespace game {

class BiomeUI : public Component {
 public:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  using Icons = std::vector<Ref<Image>>;
  void Greet();
  void UpdateBiomeUI(int biomeId);
  static void ShowTypes(const Ref<SceneObject>& group, const Icons& icons, const std::vector<DamageType>& types);

  Ref<Text> _biomeIDText, _biomeNameText;
  std::vector<std::string> _nameKeys;  // of the biomes, from the first on
  Icons _boostTypeIcons, _weakenTypeIcons;
  Ref<SceneObject> boosted, weakened;  // in which they stand; hidden without any
  Ref<CanvasGroup> _canvasGroup;
  float _fadeDuration = 0.5f, _displayDuration = 2;
  DESCRIBE(BiomeUI, _biomeIDText, _biomeNameText, _nameKeys, _boostTypeIcons, _weakenTypeIcons, _canvasGroup, boosted,
           weakened, _fadeDuration, _displayDuration)
  CancelSource show_;
};

}  // namespace game
