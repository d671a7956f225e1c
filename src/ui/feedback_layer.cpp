/*
 * Fills the message popup with a title and a text. The overload for a plain string wraps it in
 * data with an empty title and passes it to the other, which opens the layer.
 */
#include "ui/feedback_layer.h"

#include "engine/base/register.h"
#include "ui/layer_manager.h"

COMPONENT(game::FeedbackLayer)

namespace game {

void FeedbackLayer::InitLayer(const PopupFeedbackData& feedbackData) {
  titleTxt->SetText(feedbackData.Title);
  // Without a title its whole object is switched off.
  titleTxt->Owner().SetActive(!feedbackData.Title.empty());
  contentTxt->SetText(feedbackData.Content);
}

void FeedbackLayer::HideThis() { Close(); }

void LayerManager::ShowFeedbackLayer(const std::string& content) {
  ShowFeedbackLayer(PopupFeedbackData{.Title = "", .Content = content});
}
void LayerManager::ShowFeedbackLayer(const PopupFeedbackData& data) { Open<FeedbackLayer>(LayerType::Feedback, data); }

}  // namespace game
