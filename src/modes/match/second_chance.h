// What lies over a run that would end: why, what lets the player go on, for gems or an advert, and the way out. Its
// template, modes/second_chance, is built on by each mode that has one.
//
//   revival->Show(SecondChance::Offer{.Gems = 50, .ForGems = 100, .ForAdvert = 50});
#pragma once
#include <optional>
#include <string>

#include "engine/screen/text.h"
#include "engine/sound/sound.h"
#include "modes/match/reveal.h"
#include "ui/widgets/price_button.h"
#include "ui/widgets/text_effects.h"

namespace game {

class SecondChance final : public Component {
 public:
  struct Offer {
    int Gems = 0;                    // what he pays, if he doesn't watch an advert
    int ForGems = 0, ForAdvert = 0;  // what he gets: per cent of his health, or seconds
  };
  void Show(std::optional<Offer> offer);  // none: all that is left is the way out
  void Hide();

  Event<int, const char*> OnTaken;  // what he gets, and for what: "gem" or "ad". The page has gone
  Event<> OnDeclined;               // he goes; the page stays until somebody hides it

  void OnCreated() override;
  void OnDisabled() override { reveal_.Stop(); }

 private:
  void ShowOffer();
  void BuyForGems(const Price& price);
  void WatchAdvert();
  void Take(int amount, const char* payment);

  Ref<RectTransform> news;                             // why it would end: lower when there is no offer,
  Ref<RectTransform> newsOnly;                         // where this is
  Ref<CanvasGroup> newsGroup, offerGroup, leaveGroup;  // which appear in turn
  Ref<PriceButton> gemButton, adButton;
  Ref<Text> gemWords, adWords;
  Ref<LocalizedLabel> leaveWords;
  Ref<Button> leaveButton;
  std::string words;  // a term: what he gets
  Ref<SoundClip> sound;
  DESCRIBE(SecondChance, news, newsOnly, newsGroup, offerGroup, leaveGroup, gemButton, adButton, gemWords, adWords,
           leaveWords, leaveButton, words, sound)

  std::optional<Offer> offer_;
  Vector2 newsPlace_;
  Reveal reveal_;
};

}  // namespace game
