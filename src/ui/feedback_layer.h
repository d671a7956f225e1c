// A short message over everything else.
#pragma once
#include <string>

#include "engine/screen/text.h"
#include "ui/layer_base.h"

namespace game {

struct PopupFeedbackData {
  std::string Title;  // none: no title is shown
  std::string Content;
};

class FeedbackLayer : public LayerBase {
 public:
  void InitLayer(const PopupFeedbackData& feedbackData);
  void HideThis();

 private:
  Ref<Text> titleTxt, contentTxt;
  DESCRIBE_MORE(FeedbackLayer, LayerBase, titleTxt, contentTxt)
  CALLABLE(FeedbackLayer, HideThis)
};

}  // namespace game
