/*
 * Shows one battle pass quest on a card and turns its two buttons into events that carry the slot;
 * the card itself neither pays nor exchanges anything. SetData stores the data and fills the
 * visuals, and what belongs to a state is derived from the stored copy. A flip turns the card
 * edge-on, lets the caller put in new data and turns it back. The flag isFlipping_ ties these
 * together: it blocks a second flip and marks the renewal as unavailable meanwhile.
 */
#include "progression/battle_pass/screens/battle_pass_quest_card.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/battle_pass.h"
#include "engine/base/register.h"
#include "engine/base/tween.h"
#include "engine/text/local_format.h"
#include "ui/text_utility.h"

COMPONENT(game::BattlePassQuestCard)

namespace game {
namespace {

std::string TimeText(int seconds) {
  // 3725 seconds give 1, 62 % 60 = 2 and 5, shown as 01:02:05; 125 seconds have no hours and
  // become 02:05.
  const int hours = seconds / 3600, minutes = seconds / 60 % 60, rest = seconds % 60;
  return hours ? Format("{0:D2}:{1:D2}:{2:D2}", hours, minutes, rest) : Format("{0:D2}:{1:D2}", minutes, rest);
}

TweenHandle Turn(const Ref<SceneObject>& card, float from, float to, float seconds, Ease ease) {
  return Tween(from, to, seconds).With(ease).Unscaled().EndsWith(card).Run([card](float angle) {
    card->SetLocalRotation(Quaternion::Euler({0, angle, 0}));
  });
}

}  // namespace

void BattlePassQuestCard::OnCreated() {
  claimButton->onClick.Add(this, &BattlePassQuestCard::OnClaimClicked);
  // The price is handed over as a function because it depends on data_ and isFlipping_; after
  // either changes, ShowRenewButton has to refresh the button.
  renewButton->Sells([this] { return PriceOfRenewal(); }, [this](const Price&) { OnRenewRequested(data_.SlotIndex); });
}

void BattlePassQuestCard::SetData(BattlePassQuestCardData data) {
  data_ = std::move(data);
  const auto type = static_cast<size_t>(data_.Type);
  // A type beyond the list leaves the image as it was. The cast to size_t makes a negative value
  // huge, so this one test covers both ends.
  if (type < bgSprites.size()) bgImage->SetSprite(bgSprites[type]);
  if (type < maskSprites.size()) maskImage->SetSprite(maskSprites[type]);
  monsterImage->SetSprite(data_.MonsterImage);
  questTypeText->SetText(TextUtility::GetI2(NameOf(data_.Type)));
  descriptionText->SetText(data_.Description);
  expRewardText->SetText(FormatLocal("{0}", data_.ExpReward));
  // A target of 0 would leave the bar without a range, so its maximum is at least 1; the text
  // still shows the target as given.
  progressBar->SetMaxValue(static_cast<float>(std::max(data_.TargetProgress, 1)));
  progressBar->SetValue(static_cast<float>(data_.CurrentProgress));
  progressText->SetText(FormatLocal("{0}/{1}", data_.CurrentProgress, data_.TargetProgress));
  ShowTimeLeft(data_.ResetTimeRemaining);
  ShowState();
}

void BattlePassQuestCard::ShowState() {
  inProgressObject->SetActive(data_.State == BattlePassQuestState::InProgress);
  claimableObject->SetActive(data_.State == BattlePassQuestState::Claimable);
  claimedObject->SetActive(data_.State == BattlePassQuestState::Claimed);
  const bool isReady = data_.State == BattlePassQuestState::Claimable;
  Owner().SetLocalScale(Vector3::One() * (isReady ? claimableScale : 1));
  ShowRenewButton();
}

void BattlePassQuestCard::ShowRenewButton() {
  // An exchange is offered in progress and after claiming, but not while a finished quest waits to
  // be claimed.
  renewButton->Owner().SetActive(data_.State != BattlePassQuestState::Claimable);
  renewButton->Refresh();
}

Price BattlePassQuestCard::PriceOfRenewal() const {
  const BattlePassCommonConfig* const rules = Config().GetBattlePassCommonConfig();
  Price price = data_.IsFreeRenewAvailable ? Price{} : Price::Gems(rules ? rules->RenewGemCost : 0);
  price.CanBeHad = !isFlipping_;
  return price;
}

void BattlePassQuestCard::ShowTimeLeft(int seconds) {
  // Kept in the stored data too, so that GetData agrees with the timer on the card.
  data_.ResetTimeRemaining = seconds;
  resetTimerText->Owner().SetActive(seconds > 0);
  if (seconds > 0) resetTimerText->SetText(TimeText(seconds));
}

void BattlePassQuestCard::OnClaimClicked() {
  // Tested here as well, because AllowClaim lets others switch the button without regard to the
  // state.
  if (data_.State == BattlePassQuestState::Claimable) OnClaimRequested(data_.SlotIndex);
}

void BattlePassQuestCard::PlayRenewFlipAnimation(std::function<void()> onMidpoint) {
  // A call during a flip is dropped together with its onMidpoint, so the caller can't count on the
  // callback running.
  if (!isFlipping_) Start(Flip(std::move(onMidpoint)));
}

Task<> BattlePassQuestCard::Flip(std::function<void()> onMidpoint) {
  const Ref<SceneObject> card(Owner());
  const float half = std::max(renewFlipHalfDuration, 0.01f);
  // Set before the refresh below, since PriceOfRenewal reads it.
  isFlipping_ = true;
  ShowRenewButton();
  const TweenHandle away = Turn(card, 0, -90, half, Ease::InQuad);
  co_await away.Ended();
  // If the card went away during the first half, the callback isn't run.
  if (!card) co_return;
  onMidpoint();
  // Returns from the same side instead of turning on to 180 degrees, so the content is never seen
  // mirrored.
  const TweenHandle back = Turn(card, -90, 0, half, Ease::OutQuad);
  co_await back.Ended();
  isFlipping_ = false;
  if (card) ShowRenewButton();
}

}  // namespace game
