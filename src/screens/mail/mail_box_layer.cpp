/*
 * Fills the mailbox screen from the mail manager and carries out its two bulk actions. InitLayer
 * takes a list of the active letters, drops the deleted ones and sorts the rest; ShowList then
 * draws that list and sets the buttons. A mail event only thins the list out, so the order stands
 * until InitLayer runs again. Claimed gifts are handed on to be granted, and deletion waits for
 * the player's answer first.
 */
#include "screens/mail/mail_box_layer.h"

#include <algorithm>

#include "core/game_events.h"
#include "engine/base/register.h"
#include "screens/mail/mail_gifts.h"
#include "screens/mail/mail_manager.h"
#include "ui/layer_manager.h"

COMPONENT(game::MailBoxVirtualGridScroll)
COMPONENT(game::MailBoxLayer)

namespace game {

void MailBoxLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(claimAllButton, &MailBoxLayer::OnClaimAllClicked);
  OnClick(deleteAllButton, &MailBoxLayer::OnDeleteAllClicked);
}

void MailBoxLayer::RegisterEvents() { Listen(GameEvents::OnMailUpdated, &MailBoxLayer::OnMailUpdatedHandler); }

void MailBoxLayer::InitLayer() {
  const auto mails = MailManager::Instance();
  if (!mails) return;
  shown_ = mails->GetActiveMails();
  std::erase_if(shown_, [&](const MailData& mail) { return mails->IsMailDeleted(mail.Id); });
  // False sorts before true, so waiting letters come first. Within each half the id is compared as
  // text: "10" stands before "9".
  std::ranges::sort(shown_, {}, [&](const MailData& mail) { return std::pair(mails->IsDone(mail), mail.Id); });
  ShowList();
  gridScroll->JumpTo(0);
}

void MailBoxLayer::OnMailUpdatedHandler() {
  const auto mails = MailManager::Instance();
  if (!mails) return;
  // Only deletion is looked at here, so a letter whose time runs out meanwhile keeps its place.
  std::erase_if(shown_, [&](const MailData& mail) { return mails->IsMailDeleted(mail.Id); });
  ShowList();
}

void MailBoxLayer::ShowList() {
  const auto mails = MailManager::Instance();
  Start(gridScroll->Initialize(shown_));
  if (whileEmpty) whileEmpty->SetActive(shown_.empty());
  const auto isDone = [&](const MailData& mail) { return mails->IsDone(mail); };
  const auto hasGift = [&](const MailData& mail) { return !mail.Rewards.empty() && !isDone(mail); };
  if (claimAllButton) claimAllButton->SetInteractable(std::ranges::any_of(shown_, hasGift));
  if (deleteAllButton) deleteAllButton->SetInteractable(std::ranges::any_of(shown_, isDone));
}

void MailBoxLayer::OnClaimAllClicked() {
  const auto mails = MailManager::Instance();
  if (!mails) return;
  const std::vector<RewardItem> gifts = mails->ClaimAllMails();
  if (gifts.empty()) return InitLayer();  // their time ran out while the list was open
  GrantGifts(gifts);
}

Task<> MailBoxLayer::DeleteAll() {
  const bool yes = co_await Ask("ui_mail_delete_all");
  // Asked for after the wait, since the answer may come long after the click.
  const auto mails = MailManager::Instance();
  if (yes && mails) mails->DeleteAllReadAndClaimedMails();
}

void LayerManager::ShowMailBoxLayer() { Open<MailBoxLayer>(LayerType::MailBox); }

}  // namespace game
