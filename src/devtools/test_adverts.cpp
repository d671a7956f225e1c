/*
 * Plays the part of an advert service with timers and a card on the screen. Load fills ready_
 * after a wait, Show uses that entry up and starts Play, and Play tells the game each stage
 * through Tell and onNews_. The manner picks which stages are left out, delayed, doubled or
 * reordered. The routines hold a shared pointer to the service, so it must be owned by one, and
 * Initialize has to come before Load and Show, because calling an empty onNews_ throws.
 */
#include "devtools/test_adverts.h"

#include <cmath>

#include "devtools/manners.h"
#include "engine/base/format.h"
#include "engine/base/time.h"
#include "engine/content/templates.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"

namespace game {
namespace {

using Kind = AdvertNews::Kind;

constexpr double Length = 5;  // seconds until a reward is earned

}  // namespace

TestAdverts::TestAdverts() : manner(MannerOfDeployment<AdvertManner>("TestAdverts")) {}

void TestAdverts::Tell(Kind what, AdsType type) const {
  AdvertNews news{.What = what, .Type = type};
  // A failure carries an error and no info, all other news the reverse.
  const bool isFailure = what == Kind::LoadFailed || what == Kind::DisplayFailed;
  if (isFailure) news.Error = "TEST";
  if (!isFailure) news.Info = AdInfo{.NetworkName = "test", .AdFormat = std::string(NameOf(type)), .Revenue = 0.001};
  onNews_(news);
}

void TestAdverts::Initialize(std::function<void()> onInitialized, std::function<void(const AdvertNews&)> onNews) {
  onNews_ = std::move(onNews);
  ready_.clear();
  struct Later {
    static Task<> Call(std::function<void()> call) {
      co_await NextFrame();
      call();
    }
  };
  // Answers a frame later, never from within Initialize. The callback is passed as a parameter
  // because a coroutine keeps its parameters, whereas a lambda's captures would die with the
  // lambda.
  Start(Later::Call(std::move(onInitialized)));
}

void TestAdverts::Load(AdsType type, const std::string&) { Start(FinishLoading(shared_from_this(), type)); }

Task<> TestAdverts::FinishLoading(std::shared_ptr<TestAdverts> self, AdsType type) {
  co_await RealSeconds(0.5);
  // Looked at after the wait, so a manner changed meanwhile still counts.
  if (self->manner == AdvertManner::NeverLoads) co_return self->Tell(Kind::LoadFailed, type);
  // Entered before the news goes out, so that a listener who asks IsReady at once hears yes.
  self->ready_.insert(type);
  self->Tell(Kind::Loaded, type);
}

bool TestAdverts::IsReady(AdsType type, const std::string&) { return ready_.contains(type); }

void TestAdverts::Show(AdsType type, const std::string&) {
  // One load is good for one showing, even if the manner then keeps the card from appearing.
  ready_.erase(type);
  Start(Play(shared_from_this(), type));
}

void TestAdverts::PlaceBanner(BannerAdsPosition) {
  if (!banner_) banner_ = Instantiate(Templates::Get("widgets/test_banner"));
}
void TestAdverts::HideBanner() { Destroy(banner_); }

// ---- one advert ----

Task<> TestAdverts::Play(std::shared_ptr<TestAdverts> self, AdsType type) {
  constexpr double VeryLate = 12;
  // Copied once, so a change in the middle of an advert cannot mix two manners.
  const AdvertManner manner = self->manner;
  co_await NextFrame();
  if (manner == AdvertManner::Lost) co_return;
  if (manner == AdvertManner::NeverShows) co_return self->Tell(Kind::DisplayFailed, type);
  if (manner == AdvertManner::Late) co_await RealSeconds(VeryLate);

  self->card_ = Instantiate(Templates::Get("widgets/test_advert"));
  self->Tell(Kind::Displayed, type);
  if (manner != AdvertManner::RewardsLast) self->Tell(Kind::RevenuePaid, type);
  co_await self->WaitForCross(type);
  if (self->card_) Destroy(self->card_);

  // isSeen_ holds what the last frame before closing found: a cross pressed after 4 of the 5
  // seconds earns nothing.
  const bool isEarned = type == AdsType::Rewarded && self->isSeen_ && manner != AdvertManner::Unrewarded;
  if (isEarned && manner != AdvertManner::RewardsLast) self->Reward();
  if (isEarned && manner == AdvertManner::RewardsTwice) self->Reward();
  self->Tell(Kind::Dismissed, type);
  // The usual order is revenue, reward, dismissal; with RewardsLast it is dismissal, then 0.3 s
  // later reward and revenue.
  if (manner != AdvertManner::RewardsLast) co_return;
  co_await RealSeconds(0.3);
  if (isEarned) self->Reward();
  self->Tell(Kind::RevenuePaid, type);
}

void TestAdverts::Reward() const { Tell(Kind::RewardGranted, AdsType::Rewarded); }

Task<> TestAdverts::WaitForCross(AdsType type) {
  // Both still hold the result of the previous advert.
  isSeen_ = isClosed_ = false;
  card_->FindChild("Area/Cross")->Get<Button>()->onClick.Add(&*card_, [this] { isClosed_ = true; });
  const Ref<Text> label = card_->FindChild("Area/Label")->Get<Text>();
  // Also ends when the card is destroyed from elsewhere, which would otherwise leave Play waiting
  // for a click that cannot come.
  for (const double end = Time::RealNow() + Length; !isClosed_ && card_;) {
    const double left = end - Time::RealNow();
    isSeen_ = left <= 0;
    const bool isPaid = type == AdsType::Rewarded;
    // Rounded up, so 4.2 seconds left reads 5 and 0 is not shown before the reward is earned.
    label->SetText(!isPaid   ? "It came by itself. Close it."
                   : isSeen_ ? "Reward earned. Close it."
                             : Format("Reward in {0}. Who leaves now gets none.", std::ceil(left)));
    co_await NextFrame();
  }
}

}  // namespace game
