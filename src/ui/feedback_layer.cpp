#include "ui/feedback_layer.h"

#include "engine/base/register.h"

COMPONENT(game::FeedbackLayer)

namespace game {

void FeedbackLayer::InitLayer(const PopupFeedbackData& feedbackData) {
  titleTxt->SetText(feedbackData.Title);
  titleTxt->Owner().SetActive(!feedbackData.Title.empty());
  contentTxt->SetText(feedbackData.Content);
}

void FeedbackLayer::HideThis() { Close(); }

}  // namespace game
