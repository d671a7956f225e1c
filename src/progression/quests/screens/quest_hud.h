// The quest that the player is on, over the world. A touch leads him to it; when it is complete, one claims it.
// Nothing in the game calls SlideOutAndBackAsync yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/tween.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

namespace game {

enum class LayerType;
enum class TutorialType;
struct QuestData;

// Moves a panel out of the window and back.
class QuestHUDSlideAnim : public Component {
 public:
  Task<> SlideOutAndBackAsync();
  Task<> SlideOutAsync() { return SlideToAsync(restX_ + _offscreenOffsetX); }
  Task<> SlideInAsync() { return SlideToAsync(restX_); }
  void OnCreated() override;
  void OnDestroyed() override { motion_.Cancel(); }

 private:
  Task<> SlideToAsync(float targetX);
  Ref<RectTransform> _panelToAnimate;  // its own by default
  float _slideDuration = 0.3f, _offscreenOffsetX = 500;
  DESCRIBE(QuestHUDSlideAnim, _panelToAnimate, _slideDuration, _offscreenOffsetX)
  float restX_ = 0;
  TweenHandle motion_;
};

class QuestHUDUI : public Component {
 public:
  static const QuestData* FindNextQuest();  // whose reward was not taken yet; none after the last
  void ShowCurrentQuest();
  void RefreshNotify();

  void OnCreated() override;
  void OnStarted() override;

 private:
  void RefreshUI();
  void OnQuestProgressed(int questId);
  void OnQuestCompleted(int questId);
  void OnQuestClaimed(int questId);
  void OnTutorialStarted(TutorialType) { RefreshUI(); }
  void OnHideLayer(LayerType layerType);
  void OnClaimClicked() { Start(ClaimSlideAsync()); }
  Task<> ClaimSlideAsync();
  void OnInProgressClicked();
  void OnShowMainQuestClicked();

  Ref<Button> showMainQuestButton, claimButton, inProgressButton;
  Ref<SceneObject> inProgressState, completedState, notifyObj, storyNotifyObj, comingSoonObj, focusIndicatorObj;
  Ref<Text> questDescriptionText, progressText;
  Ref<Image> questIconImage;
  Ref<QuestHUDSlideAnim> _slideAnim;
  DESCRIBE(QuestHUDUI, showMainQuestButton, claimButton, inProgressButton, inProgressState, completedState, notifyObj,
           storyNotifyObj, comingSoonObj, focusIndicatorObj, questDescriptionText, progressText, questIconImage,
           _slideAnim)
  const QuestData* quest_ = nullptr;  // none when all are claimed
  bool isClaiming_ = false, isHintDismissed_ = false;
};

}  // namespace game
