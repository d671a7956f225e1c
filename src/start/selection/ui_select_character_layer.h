// A new player chooses a character, by swiping or by their faces.
#pragma once
#include <functional>

#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "engine/screen/touch.h"
#include "start/selection/character_carousel_controller.h"
#include "ui/widgets/toggles.h"

namespace game {

class UISelectCharacterLayer : public Component, public DragHandler {
 public:
  // Shows the characters, the one that brought the player here first. After the choice the screen goes, and calls back.
  void InitLayer(std::function<void()> onCharacterSelected);

  void SelectNextCharacter();
  void SelectPreviousCharacter();
  CALLABLE(UISelectCharacterLayer, SelectNextCharacter, SelectPreviousCharacter)

  void OnBeginDrag(Touch& touch) override { dragStartPosition_ = touch.position; }
  void OnDrag(Touch&) override {}
  void OnEndDrag(Touch& touch) override;
  void OnDestroyed() override;

 private:
  bool IsComplete() const;
  void ShowFaces() const;
  void ListenToControls();
  bool CanTurn() const;
  void TakeFromCarousel();
  void OnStartButtonClicked();
  void OnToggleChange(bool isOn, int id);
  void OnQuickSelectCharacter(int id);
  void UpdateCharacterTextName(int id) const;
  void SetActiveToggle(int id) const;
  void HandleAnimationStateChanged(bool isAnimating) { SetTogglesInteractable(!isAnimating); }
  void SetTogglesInteractable(bool isOn) const;
  void CleanupCarouselInstance();

  Ref<Button> buttonStart;
  Ref<Text> textCharacterName;
  float swipeThreshold = 50;                           // pixels
  std::vector<Ref<ToggleSpriteSwapper>> quickToggles;  // by character
  Ref<CharacterCarouselController> carouselTemplate;
  DESCRIBE(UISelectCharacterLayer, buttonStart, textCharacterName, swipeThreshold, quickToggles, carouselTemplate)

  std::function<void()> onCharacterSelected_;
  int selectedIndex_ = 0;
  Vector2 dragStartPosition_;
  Ref<CharacterCarouselController> carouselInstance_;
};

}  // namespace game
