// What came out of chests and eggs, one by one: the light tells how rare it is, then it flies out. What is rare stays a
// shadow for a moment. A touch opens the next, and at the end, or for whoever skips the rest, all of it is listed. The
// player owns everything before they open.
#pragma once
#include <string>
#include <vector>

#include "config/records/reward_item.h"
#include "engine/motion/animator.h"
#include "engine/picture/particle_effect.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "engine/sound/audio_source.h"
#include "ui/items/reward_item_ui.h"
#include "ui/layer_base.h"

namespace game {

class RevealLayer : public LayerBase {
 public:
  void HideLayer() override;
  void OnCreated() override;
  void OnContinueButtonClicked();
  void SkipButtonClicked();

 protected:
  // `figure`: which of those on the stage opens, and the name of its motion.
  void Reveal(const std::vector<RewardItem>& rewards, size_t figure, const std::string& motion);

 private:
  void SetFigure(size_t figure);
  void OpenNext();
  Task<> PlayOpenChestEffect();
  void SetupUI();
  void SetRewardItem(const RewardItem& reward);
  void ShowLight(const RewardItem& reward);
  void ShowRemaining();
  void KeepInTheDark(Rarity rank);
  bool BringToLight();
  void SetTouchable(bool isTouchable);

  Ref<SceneObject> stage;  // the template of what is opened, with a camera that draws it for the screen
  Ref<CanvasGroup> _canvasGroup;
  Ref<AudioSource> _audioSource;
  Ref<SoundClip> rareSound, epicSound;   // on top, until it is seen what it is
  Ref<SceneObject> light;                // its clip begins with each opening
  std::vector<Ref<Image>> rarityLights;  // take the colour of what comes next
  std::vector<Color> rarityColors;
  Ref<SceneObject> _rewardGroup;
  Ref<SceneObject> hint;  // that a touch goes on, while it does
  Ref<ParticleEffect> _rewardAppearEffect;
  Ref<RewardItemUI> item;
  Ref<Text> _itemName, _itemRemainCount, _rarityTitle;
  Ref<Image> remainingSign;
  std::vector<Ref<Sprite>> figureSigns;
  Ref<Image> _titleRarity;
  Ref<Button> continueButton, skipButton;
  DESCRIBE_MORE(RevealLayer, LayerBase, stage, _canvasGroup, _audioSource, rareSound, epicSound, light, rarityLights,
                rarityColors, _rewardGroup, hint, _rewardAppearEffect, item, _itemName, _itemRemainCount, _rarityTitle,
                remainingSign, figureSigns, _titleRarity, continueButton, skipButton)

  Ref<SceneObject> stage_;
  Ref<Animator> figure_;
  std::string motion_;
  std::vector<RewardItem> rewards_;
  size_t next_ = 0;
};

class OpenChestLayer : public RevealLayer {
 public:
  void InitLayer(const std::vector<RewardItem>& rewardItems, bool isGoldChest) {
    Reveal(rewardItems, isGoldChest, isGoldChest ? "open_gold_chest" : "open_silver_chest");
  }
};

class OpenEggPetLayer : public RevealLayer {
 public:
  void InitLayer(const std::vector<RewardItem>& rewardItems) { Reveal(rewardItems, 0, "open_silver_chest"); }
};

}  // namespace game
