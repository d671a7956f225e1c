// Buffs on screens: as a card to choose, and as a line in a list.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "config/records/combat.h"
#include "core/prelude.h"
#include "engine/base/tween.h"
#include "engine/sound/audio_source.h"
#include "ui/widgets/price_button.h"

namespace game {

class BuffUI : public Component {
 public:
  using Choose = std::function<void(const BuffConfig&)>;
  using Reroll = std::function<void(Ref<BuffUI> card, const BuffConfig&)>;

  void SetData(const BuffConfig& buffConfig, Choose onChosen, Reroll onReroll, int rerollCost, bool isFreeReroll);
  void SetRerollCost(int rerollCost, bool isFree);

  void ShowTurned(float part);  // 0: its back is seen; 1: its face
  void TurnOver();              // once, from its back

  void OnCreated() override;

 private:
  void OnChooseClicked();
  void OnRerollClicked();
  Price PriceOfReroll() const { return isFreeReroll_ ? Price{} : Price::Gems(std::max(rerollCost_, 0)); }
  void ShowRarity(Rarity rarity);

  Ref<Image> _rarityImage;
  Ref<Text> _rarityText;
  Ref<Image> _buffImage, _buffEffectImage;
  Ref<Text> _buffName, _buffDescription;
  Ref<Button> _buffChooseButton;
  Ref<Image> _bgIcon;
  std::vector<Ref<Sprite>> _bgRaritySprites, _effectRaritySprites;  // by rarity
  std::vector<Ref<Image>> _rarityImages, _iconImages;               // all show the same
  Ref<Text> _buffValue;
  Ref<PriceButton> _buffRerollButton;
  Ref<SceneObject> face, back;  // the card's two sides
  Ref<AudioSource> turnSound;   // as its face comes up
  DESCRIBE(BuffUI, _rarityImage, _rarityText, _buffImage, _buffEffectImage, _buffName, _buffDescription,
           _buffChooseButton, _bgIcon, _bgRaritySprites, _effectRaritySprites, _rarityImages, _iconImages, _buffValue,
           _buffRerollButton, face, back, turnSound)

  std::optional<BuffConfig> _buffConfig;
  Choose _onChosen;
  Reroll _onReroll;
  int rerollCost_ = 0;
  bool isFreeReroll_ = false;
  TweenHandle turn_;
};

class BuffUISimple : public Component {
 public:
  void SetData(const BuffConfig& buffConfig);

 private:
  Ref<Image> _rarityImage, _buffIcon;
  Ref<Text> _desText;
  DESCRIBE(BuffUISimple, _rarityImage, _buffIcon, _desText)
};

}  // namespace game
