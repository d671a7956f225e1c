// The map of all biomes: a touch on one whose portal is open takes the player there.
#pragma once
#include <string>
#include <vector>

#include "ui/layer_base.h"

namespace engine {
class Animator;
class Image;
class SoundClip;
}  // namespace engine

namespace game {

class TeleportLayer : public LayerBase {
 public:
  void InitLayer();
  void TeleportButtonClicked(int biomeID);

  void RegisterEvents() override;
  void OnCreated() override;

 private:
  struct TeleportData {  // a biome on the map
    int BiomeID = 0;
    Ref<Button> TeleportButton;
    Ref<Image> TeleportDim;         // over a biome that is locked
    Ref<SceneObject> TeleportIcon;  // its portal is open
    DESCRIBE(TeleportData, BiomeID, TeleportButton, TeleportDim, TeleportIcon)
  };

  void ShowBiome(const TeleportData& biome, int progress);
  Task<> AskAndTravel(int biomeID);
  Task<> Travel(int biomeID);

  std::vector<TeleportData> _teleportDataArray;
  Ref<SceneObject> _vfxPanel;  // over everything during a journey
  Ref<Animator> _animator;
  std::vector<std::string> _nameKeys;  // of the biomes, from the first on
  Ref<SceneObject> _playerIconTrans;
  Ref<SoundClip> _teleportSound;
  DESCRIBE_MORE(TeleportLayer, LayerBase, _teleportDataArray, _vfxPanel, _animator, _nameKeys, _playerIconTrans,
                _teleportSound)
  bool isTravelling_ = false;
};

}  // namespace game
