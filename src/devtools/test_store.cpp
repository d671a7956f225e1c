/*
 * Stands in for an app store: Buy shows a card, and a paid answer becomes a purchase with a random
 * transaction id. Purchases wait in unfinished_, mirrored in the preferences, until the game calls
 * Finish with that id. Initialize tells the waiting ones again, so the game may hear of one
 * purchase more than once and must tell them apart by id. The manner only changes what happens
 * after "Pay" is pressed.
 */
#include "devtools/test_store.h"

#include <algorithm>

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "devtools/manners.h"
#include "engine/base/format.h"
#include "engine/base/random.h"
#include "engine/base/time.h"
#include "engine/content/templates.h"
#include "engine/device/preferences.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"

namespace game {

static constexpr const char* MemoryKey = "TestStore";

TestStore::TestStore() : manner(MannerOfDeployment<StoreManner>("TestStore")) {}

void TestStore::Initialize(const std::string&, OnPaid onPaid, OnFailed onFailed) {
  // Only the first call reads the preferences; later ones keep the list in memory. It must be
  // tested before onPaid_ is assigned below.
  const std::string memory = onPaid_ ? "" : Preferences::GetText(MemoryKey);
  if (!memory.empty()) unfinished_ = FromJson<std::vector<StorePurchase>>(memory);
  onPaid_ = std::move(onPaid), onFailed_ = std::move(onFailed);
  Start(TellUnfinished(shared_from_this()));
}

void TestStore::Remember() const {
  Preferences::SetText(MemoryKey, ToJson(unfinished_));
  // Written out at once, so a purchase outlasts a game that ends abruptly.
  Preferences::Flush();
}

Task<> TestStore::TellUnfinished(std::shared_ptr<TestStore> self) {
  co_await RealSeconds(1);
  // A copy, because the game may call Finish from within onPaid_, which erases from unfinished_
  // during the loop. It is taken after the wait, so what was finished meanwhile is not told.
  const std::vector<StorePurchase> purchases = self->unfinished_;
  for (const StorePurchase& paid : purchases) self->onPaid_(paid);
}

std::optional<StorePrice> TestStore::PriceOf(const std::string& productId) {
  const auto& catalogue = Config().IAPProductSO;
  if (!catalogue) return {};
  const auto pack = std::ranges::find(catalogue->Products, productId, &IAPProduct::ProductId);
  if (pack == catalogue->Products.end()) return {};
  // A price of 5 reads "$5.00". A missing catalogue or unknown product gives no price at all.
  return StorePrice{Format("${0:0.00}", pack->RealPrice), "USD", pack->RealPrice};
}

void TestStore::Finish(const std::string& transactionId) {
  std::erase_if(unfinished_, [&](const StorePurchase& paid) { return paid.TransactionId == transactionId; });
  Remember();
}

// ---- one purchase ----

void TestStore::Buy(const std::string& productId, const std::string& buyer) {
  Start(Sell(shared_from_this(), productId, buyer));
}

// The strings are taken by value: references given to Buy may be gone once the routine has waited.
Task<> TestStore::Sell(std::shared_ptr<TestStore> self, std::string productId, std::string buyer) {
  constexpr double VeryLate = 70;
  co_await NextFrame();
  const StoreManner manner = self->manner;
  const bool isPaid = co_await self->AskToPay(productId);
  // An empty reason marks the buyer's own cancelling, unlike the refusal below.
  if (!isPaid) co_return self->onFailed_(productId, "");
  if (manner == StoreManner::Refuses) co_return self->onFailed_(productId, "TEST");

  const StorePurchase paid{.ProductId = productId,
                           .TransactionId = Random::Identifier(),
                           .Token = "test",
                           .Buyer = buyer,
                           .PaidAt = Clock::UtcSeconds()};
  self->unfinished_.push_back(paid);
  // Kept before the game is told: Finish called from within onPaid_ finds the entry, and one never
  // told is still there for the next Initialize.
  self->Remember();
  if (manner == StoreManner::Lost) co_return;
  if (manner == StoreManner::Late) co_await RealSeconds(VeryLate);
  self->onPaid_(paid);
  // Same transaction id both times, even if the first telling has already finished it.
  if (manner == StoreManner::TellsTwice) self->onPaid_(paid);
}

Task<bool> TestStore::AskToPay(std::string productId) {
  // Lives in the coroutine's frame across the waits, so the buttons can write to it by reference.
  enum class Answer { None, Pay, Cancel } answer = Answer::None;
  card_ = Instantiate(Templates::Get("widgets/test_store"));
  const Ref<SceneObject> panel = card_->FindChild("Panel");
  panel->FindChild("Product")->Get<Text>()->SetText(productId);
  panel->FindChild("Price")->Get<Text>()->SetText(PriceOf(productId)->Text);
  panel->FindChild("Pay")->Get<Button>()->onClick.Add(&*card_, [&answer] { answer = Answer::Pay; });
  panel->FindChild("Cancel")->Get<Button>()->onClick.Add(&*card_, [&answer] { answer = Answer::Cancel; });
  while (answer == Answer::None && card_) co_await NextFrame();
  // A card removed from elsewhere ends the wait with no answer, which counts as not paid.
  if (card_) Destroy(card_);
  co_return answer == Answer::Pay;
}

}  // namespace game
