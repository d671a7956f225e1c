/*
 * Shows one letter, its text on ruled lines and its gifts, and lets the player claim or delete it.
 * InitLayer keeps a copy of the letter, marks it as read and then draws the claim state and the
 * lines. Whether it was claimed is asked of the mail manager by id, while the gifts come from the
 * copy. A finished claim or deletion closes the layer.
 */
#include "screens/mail/mail_detail_layer.h"

#include <algorithm>

#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "screens/mail/mail_gifts.h"
#include "screens/mail/mail_manager.h"
#include "ui/layer_manager.h"

COMPONENT(game::MailDetailLayer)

namespace game {

void MailDetailLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(claimButton, &MailDetailLayer::OnClaimClicked);
  OnClick(deleteButton, &MailDetailLayer::OnDeleteClicked);
}

void MailDetailLayer::InitLayer(const MailData& mail) {
  mail_ = mail;
  titleText->SetText(mail_.GetTitle());
  contentText->SetText(mail_.GetContent());
  if (const auto mails = MailManager::Instance()) mails->MarkAsRead(mail_.Id);
  RefreshClaimState();
  RefreshContentLines();
}

void MailDetailLayer::RefreshClaimState() {
  const auto mails = MailManager::Instance();
  const bool isClaimed = mails && mails->IsMailClaimed(mail_.Id);
  rewardGroupUI->SetRewards(mail_.Rewards);
  claimButton->Owner().SetActive(!mail_.Rewards.empty() && !isClaimed);
  claimedIndicator->SetActive(!mail_.Rewards.empty() && isClaimed);
}

// The paper is as long as its text, and never shorter than what can be seen of it.
void MailDetailLayer::RefreshContentLines() {
  const Ref<RectTransform> paper = scrollRect->Content();
  Layout::UpdateAll();  // the text's width decides on its lines
  // The average over the lines: a text 300 high with 10 lines gives 30. Counting at least one line
  // keeps an empty text from dividing by zero.
  const float lineHeight = contentText->PreferredHeight() / static_cast<float>(std::max(contentText->LineCount(), 1));
  if (lineHeight <= 0) return;
  const auto inView = static_cast<size_t>(scrollRect->Viewport()->Height() / lineHeight);
  // With lines of 30 and a viewport of 610, 20 are in view: a text of 8 lines gets 20, one of 35
  // gets 35.
  const size_t count = std::max(inView, static_cast<size_t>(contentText->LineCount()));
  constexpr size_t MostLines = 500;  // drawn; an empty one may follow another for pages
  while (lines_.size() < std::min(count, MostLines))
    lines_.push_back(Instantiate(lineTemplate, lineTemplate->Owner().Parent()));
  // With a height of 30 the first line goes to -30, the second to -60. Copies left from a longer
  // letter are hidden.
  for (size_t i = 0; i < lines_.size(); ++i) {
    lines_[i]->Owner().SetActive(i < count);
    lines_[i]->SetAnchoredPosition({0, -static_cast<float>(i + 1) * lineHeight});
  }
  paper->SetSizeDelta({paper->SizeDelta().x, static_cast<float>(count) * lineHeight});
  scrollRect->StopMovement();
  paper->SetAnchoredPosition({paper->AnchoredPosition().x, 0});
}

void MailDetailLayer::OnClaimClicked() {
  const auto mails = MailManager::Instance();
  if (!mails || mails->IsMailClaimed(mail_.Id)) return;
  // Marked before the gifts are granted and with no wait in between, so a second click finds the
  // letter claimed and returns above.
  mails->MarkAsClaimed(mail_.Id);
  GrantGifts(mail_.Rewards);
  Close();
}

Task<> MailDetailLayer::Delete() {
  const std::string id = mail_.Id;
  const auto mails = MailManager::Instance();
  if (!mails) co_return;
  // A letter without gifts is done once it is read, which InitLayer has seen to, so the question
  // is for gifts still unclaimed.
  if (!mails->IsDone(mail_)) {  // its gifts would be lost
    const bool yes = co_await Ask("ui_mail_delete_gift");
    if (!yes) co_return;
  }
  mails->DeleteMail(id);
  Close();
}

void LayerManager::ShowMailDetailLayer(const MailData& data) { Open<MailDetailLayer>(LayerType::MailDetail, data); }

}  // namespace game
