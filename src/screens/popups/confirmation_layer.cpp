/*
 * Asks a question or shows a notice and runs the action that belongs to the answer. InitLayer
 * stores the data and sets up the buttons, and the button handlers pass the matching action to
 * HandleAction. HideLayer clears the stored data, which releases whatever the callbacks hold.
 */
#include "screens/popups/confirmation_layer.h"

#include "engine/base/blanks.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::ConfirmationLayer)

namespace game {

void ConfirmationLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(yesButton, &ConfirmationLayer::OnYesButtonClicked);
  OnClick(noButton, &ConfirmationLayer::OnNoButtonClicked);
  OnClick(closeButton, &ConfirmationLayer::OnCloseButtonClicked);
}

void ConfirmationLayer::InitLayer(const ConfirmationLayerData& data) {
  question_ = data;
  shownAt_ = Time::UnscaledNow();
  const bool isQuestion = data.Mode != ConfirmationLayerMode::OK;
  if (noButton) noButton->Owner().SetActive(isQuestion);
  if (yesLabel) yesLabel->SetActive(isQuestion);
  if (okLabel) okLabel->SetActive(!isQuestion);
  const std::string content = TextUtility::GetI2(data.Content);
  // Blank content leaves the previous text in place.
  if (!IsBlank(content)) contentText->SetText(content);
}

void ConfirmationLayer::HideLayer() {
  LayerBase::HideLayer();
  question_ = {};
}

Ref<RectTransform> ConfirmationLayer::YesButtonRect() const {
  return yesButton ? yesButton->Get<RectTransform>() : nullptr;
}

// The popup goes first, so that the action may open the next question. Who tapped twice on what opened this one has not
// read it yet.
void ConfirmationLayer::HandleAction(std::function<void()> action) {
  constexpr double TimeToRead = 0.3;
  // A tap 0.2 seconds after opening is ignored; from 0.3 on it counts. Unscaled time keeps this
  // working while the game is paused.
  if (Time::UnscaledNow() - shownAt_ < TimeToRead) return;
  // The action is a copy, so it survives when hiding clears question_.
  Close();
  if (action) action();
}

void LayerManager::ShowConfirmationLayer(const ConfirmationLayerData& data) {
  Open<ConfirmationLayer>(LayerType::Confirmation, data);
}

}  // namespace game
