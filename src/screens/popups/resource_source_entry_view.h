// A screen where the player gets something, and the way to it.
#pragma once
#include <functional>
#include <string>

#include "core/prelude.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

namespace game {

class ResourceSourceEntryView : public Component {
 public:
  void Setup(Ref<Sprite> icon, const std::string& label, const std::function<void()>& onClick);  // `label`: a term

 private:
  Ref<Image> iconImage;
  Ref<Text> labelText;
  Ref<Button> goButton;
  DESCRIBE(ResourceSourceEntryView, iconImage, labelText, goButton)
};

}  // namespace game
