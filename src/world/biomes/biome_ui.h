// Says for a moment which biome the player has entered, and which damage is strong and weak there.
#pragma once

#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "kinds/game_mode_type.h"

namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine

namespace game {

class DamageKinds;

class BiomeUI : public Component {
 public:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  void Greet();
  void UpdateBiomeUI(int biomeId);
  void MakeRoomForMode(GameModeType mode);

  Ref<Text> _biomeIDText, _biomeNameText;
  std::vector<std::string> _nameKeys;  // of the biomes, from the first on
  Ref<DamageKinds> _boostTypeIcons, _weakenTypeIcons;
  Ref<CanvasGroup> _canvasGroup;
  float _fadeDuration = 0.5f, _displayDuration = 2;
  DESCRIBE(BiomeUI, _biomeIDText, _biomeNameText, _nameKeys, _boostTypeIcons, _weakenTypeIcons, _canvasGroup,
           _fadeDuration, _displayDuration)
  CancelSource show_;
};

}  // namespace game
