// A button that takes something from the player: gems, stones, eggs, a ticket. All of them keep one promise: he loses
// what he has seen on it, or nothing.
//
//   buy->Sells([this] { return Price::Gems(Cost()); }, [this](const Price& price) { Buy(price); });
//   buy->Refresh();  // whenever it may take something else than before
//
// What it takes is asked anew at each touch, and sold only when that is what stands on the button. After it has changed
// by itself, or costs something of another kind, or its screen came up unasked, the player first gets the time to see
// it. Who buys the same again and again is never held up.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "config/records/reward_item.h"
#include "core/prelude.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

namespace game {

struct Price {
  RewardType Kind = RewardType::None;  // none: it costs nothing
  int Amount = 0;
  int ItemId = 0;            // of chests: which
  std::optional<int> Owned;  // for what is counted one by one: 3/10
  bool CanBeHad = true;      // at all, now
  bool IsWatched = false;    // an advert itself, where a ticket would do as well

  static Price Gems(int amount) { return {.Kind = RewardType::Gem, .Amount = amount}; }
  static Price Advert();  // or a ticket that stands for watching one, for who has any
  // Things that he has picked himself: the button needn't say which.
  static Price Picked(bool areEnough) { return {.Kind = RewardType::Weapon, .CanBeHad = areEnough}; }
  bool TakesTheSameAs(const Price& other) const { return IsOfOneKindWith(other) && Amount == other.Amount; }
  bool IsOfOneKindWith(const Price& other) const {
    return Kind == other.Kind && ItemId == other.ItemId && IsWatched == other.IsWatched;
  }
};

class PriceButton : public Component {
 public:
  // Once. The deal gets what the player has seen, and never comes when he has too few gems for it.
  void Sells(std::function<Price()> price, std::function<void(const Price&)> deal);
  void Refresh();
  const std::optional<Price>& Shown() const { return shown_; }
  bool TakesAdvert() const { return shown_ && shown_->IsWatched; }
  void Appear();  // as Refresh, for one that comes before the player's eyes unasked, on a screen that is there already
  void Forget() { shown_.reset(), changedAt_ = LongAgo; }  // it sells another thing from the next Refresh on
  Event<> WasOutdated;  // a touch found out that it takes something else than it showed
  // For deals: the reward of an advert. The button can't be used until that has ended.
  void ShowAdvert(const std::string& placement, const std::function<void()>& onRewarded,
                  std::function<void()> onClosed = {});
  bool IsAdvertShown() const { return isAdvertShown_; }

  void OnChecked() override;
  void OnCreated() override;

 private:
  void OnClicked();
  void Show();
  void ShowLook();
  Ref<Sprite> Sign() const;
  void HearOfAdverts();
  void OnAdvertReady();
  double SecondsSeen() const;
  bool HasBeenSeen() const;
  void EndAdvert();

  Ref<Button> button;  // the one beside it by default
  Ref<Image> icon;
  Ref<Text> amount;
  Ref<Sprite> freeLook, ticketLook;  // of the button, when it takes nothing; a ticket, or an advert
  Ref<Sprite> advertSign;
  DESCRIBE(PriceButton, button, icon, amount, freeLook, ticketLook, advertSign)

  std::function<Price()> price_;
  std::function<void(const Price&)> deal_;
  std::optional<Price> shown_;
  Ref<Sprite> usualLook_;
  bool isAwaited_ = false;  // somebody wants it to show what it takes
  static constexpr double LongAgo = -1e9;
  double changedAt_ = LongAgo;  // before the player's eyes, in the seconds that he has seen the screen
  bool isAdvertShown_ = false, hearsOfAdverts_ = false;
};

}  // namespace game
