// Offers the player a boost from time to time, for a few seconds, while he has nothing but the world before him: never
// over another screen, in a game mode, or in a fight with a boss. When one of these begins, the offer waits for its end.
#pragma once
#include "core/subscriptions.h"
#include "economy/offers/popup_stat_ui.h"
#include "economy/offers/stat_offer.h"
#include "engine/base/task.h"

namespace game {

class StatOfferManager : public Component {
 public:
  void HidePopup() { isOffered_ = false; }  // the next one comes after a while
  bool IsOffering() const { return isOffered_; }

  void OnCreated() override;
  void OnEnabled() override { StartRoutine(OfferNowAndThen()); }

 protected:
  struct Timing {
    float First, Duration, Interval;  // seconds
  };
  virtual std::optional<Timing> GetTiming() const = 0;  // none: never
  virtual bool CanBePaid() const { return true; }       // else it comes as soon as it can
  virtual std::optional<StatOffer> FindOffer() = 0;     // none when there is nothing good
  virtual std::string BadgeOf(const StatOffer& offer) const = 0;
  virtual Price PriceNow() const = 0;
  virtual void OnBuyClicked() = 0;

  // The boost is the player's, and flies to the hero.
  static void Grant(const RewardItem& boost, const std::string& source, Vector3 from);
  const StatOffer& Offered() const { return offer_; }
  PopupStatUI& View() const { return *view; }

 private:
  Task<> OfferNowAndThen();
  Task<> ShowPopup(StatOffer offer, float seconds);
  bool IsAnotherOffered() const;
  void SpeakAnew();

  Ref<PopupStatUI> view;
  DESCRIBE(StatOfferManager, view)
  StatOffer offer_;
  bool isOffered_ = false;
  Subscriptions heard_;
};

// For watching an advert.
class PopupStatManager : public StatOfferManager {
  std::optional<Timing> GetTiming() const override;
  bool CanBePaid() const override;
  std::optional<StatOffer> FindOffer() override;
  std::string BadgeOf(const StatOffer& offer) const override;
  Price PriceNow() const override { return Price::Advert(); }
  void OnBuyClicked() override;
  DESCRIBE_MORE(PopupStatManager, StatOfferManager)
  int viewsThisRun_ = 0;
};

// For fewer gems than in the shop. The player is asked once more on a screen of its own.
class PopupStatGemManager : public StatOfferManager {
  std::optional<Timing> GetTiming() const override;
  std::optional<StatOffer> FindOffer() override;
  std::string BadgeOf(const StatOffer& offer) const override;
  Price PriceNow() const override { return Price::Gems(Offered().Price); }
  void OnBuyClicked() override;
  void Buy();
  DESCRIBE_MORE(PopupStatGemManager, StatOfferManager)
};

}  // namespace game
