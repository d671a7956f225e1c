// A pack for who begins, for a short while: his own hero shows it.
#pragma once
#include "economy/offers/pack_page.h"

namespace game {

class HandleCharacterPreview;

class StarterPackLayer : public PackPage {
 public:
  static constexpr int PackId = 201;

  void InitLayer(const std::string& source);
  void RegisterEvents() override;
  void UnRegisterEvents() override;

 private:
  void ShowHero();
  void ShowTimeLeft();

  Ref<PackView> pack;
  Ref<Text> timeText, weaponName;
  Ref<SceneObject> heroStage;  // a template
  DESCRIBE_MORE(StarterPackLayer, LayerBase, pack, timeText, weaponName, heroStage)

  Ref<HandleCharacterPreview> hero_;
};

}  // namespace game
