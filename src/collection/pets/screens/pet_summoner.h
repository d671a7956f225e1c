// Hatches pet eggs: one, ten, or one for an advert. Who lacks eggs pays in gems. The more were hatched, the better are
// the pets in them.
#pragma once
#include <array>
#include <vector>

#include "config/records/equipment_kinds.h"
#include "config/records/reward_item.h"
#include "core/subscriptions.h"
#include "ui/widgets/price_button.h"

namespace game {

class PetSummoner : public Component {
 public:
  // How likely each rarity is at the player's level, and the pets of each.
  struct Odds {
    static Odds Now();
    Rarity RollRarity() const;
    int PickRandomPetByRarity(Rarity rarity) const;  // -1 when it has none
    bool IsEmpty() const;
    std::vector<RarityRate> AsList() const;

    std::array<float, 6> Rates{};  // they add up to 1, unless there are no pets
    std::array<std::vector<int>, 6> Pets;
  };

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { heard_.Clear(); }

 private:
  static Price PriceOf(int count);
  static Price PriceOfAdvert();
  static bool Pay(const Price& price);
  void DoGacha(int count, const Price& price);
  static std::vector<RewardItem> Summon(int count);
  void Hatch(const std::vector<RewardItem>& pets);

  void Refresh();
  void UpdateRateLevel();
  void UpdateAdsUI();
  void UpdateGachaButtonsUI();

  void OnGachaAdsButtonClicked();
  void OnAdsGachaRewardedCompleted();
  void OnRateInfoButtonClicked();
  void OnLevelClicked();

  Ref<PriceButton> _gachaX1Button, _gachaX10Button, _gachaAdsButton;
  Ref<Button> _rateInfoButton;
  Ref<Button> levelButton;  // tells what better eggs will bring
  Ref<Text> _rateLevelText, _progressRateNextLevelText, _txtAdsRemaining;
  Ref<Image> _fillImage;
  DESCRIBE(PetSummoner, _gachaX1Button, _gachaX10Button, _gachaAdsButton, _rateInfoButton, levelButton, _rateLevelText,
           _progressRateNextLevelText, _txtAdsRemaining, _fillImage)
  Subscriptions heard_;
};

}  // namespace game
