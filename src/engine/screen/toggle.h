// A switch with two states, alone or in a group of which one is on.
#pragma once
#include "engine/screen/button.h"

namespace engine {

class ToggleGroup;

class Toggle final : public Selectable, public ClickHandler {
 public:
  static constexpr int CreationOrder = -10;

  bool IsOn() const { return isOn; }
  // Tells onValueChanged when it really changed. In a group the others go off, and tell it too.
  void SetIsOn(bool value) { Set(value, true); }
  // Tells nobody. In a group the others go off all the same, as silently.
  void SetIsOnWithoutNotify(bool value) { Set(value, false); }
  Ref<ToggleGroup> Group() const { return group; }
  void SetGroup(Ref<ToggleGroup> value);

  WiredEvent<bool> onValueChanged;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnPointerClick(Touch&) override;

 private:
  friend class ToggleGroup;
  void Set(bool value, bool notify);
  void ShowValue();

  bool isOn = false;
  Ref<ToggleGroup> group;
  Ref<SceneObject> whileOn, whileOff;  // seen in that state
  DESCRIBE_MORE(Toggle, Selectable, isOn, group, whileOn, whileOff, onValueChanged)
  CALLABLE_MORE(Toggle, Selectable, SetIsOn, SetIsOnWithoutNotify)
};

class ToggleGroup final : public Component {
 public:
  ~ToggleGroup() override {}  // clang 19 leaves out the one that it should write itself

  DESCRIBE(ToggleGroup)

  Ref<Toggle> Active() const;  // the one that is on

 private:
  friend class Toggle;
  std::vector<Ref<Toggle>> members_;
};

}  // namespace engine
