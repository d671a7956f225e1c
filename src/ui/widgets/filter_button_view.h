// A button that is one of several choices.
// Nothing in the game calls UnbindClick yet.
#pragma once
#include "core/prelude.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"

namespace game {

// Passes clicks on to its listeners and shows whether it is the chosen one; which one is chosen is
// for the caller to track. Without a button, binding does nothing.
class FilterButtonView : public Component {
 public:
  template <class Listener>
  void BindClick(Listener* listener, void (Listener::*method)()) {
    if (button) button->onClick.Add(listener, method);
  }
  void BindClick(Object* listener, std::function<void()> call) {
    if (button) button->onClick.Add(listener, std::move(call), 0);
  }
  template <class Listener>
  void UnbindClick(Listener* listener, void (Listener::*method)()) {
    // Takes the same listener and method that were given to BindClick.
    if (button) button->onClick.Remove(listener, method);
  }
  // Only stores the sprites; the picture changes at the next SetSelected.
  void SetSprites(const Ref<Sprite>& selected, const Ref<Sprite>& deselected);
  void SetSelected(bool isSelected);

 private:
  Ref<Button> button;
  Ref<Image> stateImage;
  DESCRIBE(FilterButtonView, button, stateImage)
  Ref<Sprite> selected_, deselected_;
};

}  // namespace game
