// Elements that react to a finger. Selectable is what they share: its own switch, and how it looks in each state.
#pragma once
#include "engine/base/wired_event.h"
#include "engine/screen/graphic.h"
#include "engine/screen/touch.h"

namespace engine {

struct StateColors {
  Color normal, pressed{0.8f, 0.8f, 0.8f, 1}, selected, disabled{0.9f, 0.9f, 0.9f, 1};
  DESCRIBE(StateColors, normal, pressed, selected, disabled)
};

enum class StateLook { None, Colors };
DESCRIBE_ENUM(StateLook, None, Colors)

class Selectable : public Component, public PressHandler, public ReleaseHandler, public SelectHandler {
 public:
  // Its own switch. IsUsable also asks the groups above.
  bool IsInteractable() const { return interactable; }
  void SetInteractable(bool value);
  bool IsUsable() const;

  Ref<Graphic> TargetGraphic() const { return targetGraphic; }  // what changes its look; the one beside it by default
  const StateColors& Colors() const { return colors; }
  StateLook Look() const { return look; }
  void SetLook(StateLook value);

  Event<> selected, deselected;

  void OnChecked() override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnPointerDown(Touch& touch) override;
  void OnPointerUp(Touch& touch) override;
  void OnSelect() override;
  void OnDeselect() override;

 protected:
  void ShowState();

  bool interactable = true;
  Ref<Graphic> targetGraphic;
  StateLook look = StateLook::Colors;
  StateColors colors;  // multiplied with the graphic's own
  bool greyWhenDisabled = true;
  DESCRIBE(Selectable, interactable, targetGraphic, look, colors, greyWhenDisabled)
  CALLABLE(Selectable, SetInteractable)

 private:
  bool pressed_ = false, selected_ = false;
};

class Button final : public Selectable, public ClickHandler {
 public:
  WiredEvent<> onClick;
  DESCRIBE_MORE(Button, Selectable, onClick)

  void Click();  // as a finger would, when it can be used
  void OnPointerClick(Touch&) override { Click(); }
  CALLABLE_MORE(Button, Selectable, Click)
};

}  // namespace engine
