/*
 * Draws one letter as a cell of the mailbox list and opens it on a click. SetData keeps a copy of
 * the letter and fills in texts, gifts and dates; RefreshState then asks the mail manager whether
 * it is done or unread. The click is bound once and acts on whatever letter the cell holds at that
 * moment.
 */
#include "screens/mail/mail_item_ui.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "screens/mail/mail_manager.h"
#include "ui/layer_manager.h"

COMPONENT(game::MailItemUI)

namespace game {

// The day on the player's own calendar; without one the label is hidden.
static void SetTimeText(const Ref<Text>& label, int64_t epoch) {
  label->Owner().SetActive(epoch > 0);
  if (epoch < 1) return;
  // The offset moves the date, too: 23:30 UTC with an offset of 3600 is 00:30 on the next day.
  const int64_t local = epoch + Clock::LocalOffsetSeconds(epoch);
  label->SetText(Format("{0:MM/dd/yyyy}", Moment{UnixEpochTicks + local * TicksPerSecond}));
}

static std::string OnOneLine(std::string text) {
  std::ranges::replace(text, '\n', ' ');
  // Only two spaces count as equal, so double letters stay: "a\n\nboo" becomes "a boo".
  const auto doubled = std::ranges::unique(text, [](char a, char b) { return a == ' ' && b == ' '; });
  text.erase(doubled.begin(), doubled.end());
  return text;
}

void MailItemUI::OnCreated() { button->onClick.Add(this, &MailItemUI::OnClick); }

void MailItemUI::SetData(const MailData& mail) {
  mail_ = mail;
  titleText->SetText(mail.GetTitle());
  contentText->SetText(OnOneLine(mail.GetContent()));
  rewardGroupUI->SetRewards(mail.Rewards);
  SetTimeText(startTimeText, mail.StartEpoch);
  SetTimeText(endTimeText, mail.EndEpoch);
  RefreshState();
}

void MailItemUI::RefreshState() const {
  const auto mails = MailManager::Instance();
  // SetData must have filled mail_ before this.
  const bool isDone = mails && mails->IsDone(*mail_);
  newStateParent->SetActive(!isDone);
  doneStateParent->SetActive(isDone);
  unreadDot->SetActive(!mails || !mails->IsMailRead(mail_->Id));
}

void MailItemUI::OnClick() {
  const auto layers = LayerManager::Instance();
  if (!mail_ || !layers) return;
  const MailData mail = *mail_;  // opening it reads it, which fills the list anew
  layers->ShowMailDetailLayer(mail);
}

}  // namespace game
