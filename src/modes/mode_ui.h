// A card of the list of game modes: whether the mode is open, the tickets for it, and the way to its own screen.
#pragma once
#include <functional>

#include "core/prelude.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "kinds/game_mode_type.h"

namespace game {

class ModeUI : public Component {
 public:
  virtual void SetupData(std::function<void()> onEnterMode = {});  // called when the player enters the mode's screen

  static bool IsAnyOpen();  // there is something to play on these cards
  // To its own screen; false when it only tells why the mode does not open yet.
  static bool Enter(GameModeType type);

  void OnCreated() override;

 private:
  void Setup();
  void EnterMode();

  GameModeType _gameModeType{};
  Ref<Text> _ticketCount;
  Ref<Button> _enterModeButton;
  Ref<Text> _modeDes;
  Ref<SceneObject> _lockImage, _dataContainer;  // shown while it is locked, and while it is open
  DESCRIBE(ModeUI, _gameModeType, _ticketCount, _enterModeButton, _modeDes, _lockImage, _dataContainer)
  std::function<void()> onEnterMode_;
};

}  // namespace game
