// Hatches pet eggs: one, ten, or one for an advert. Who lacks eggs pays in gems. The more were hatched, the better are
// the pets in them.
#pragma once
#include <array>
#include <vector>

#include "config/records/equipment_kinds.h"
#include "config/records/reward_item.h"
#include "core/subscriptions.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

namespace game {

class PetSummoner : public Component {
 public:
  void DoGacha(int count);

  // How likely each rarity is at the player's level, and the pets of each.
  struct Odds {
    static Odds Now();
    Rarity RollRarity() const;
    int PickRandomPetByRarity(Rarity rarity) const;  // -1 when it has none
    bool IsEmpty() const;

    std::array<float, 6> Rates{};
    std::array<std::vector<int>, 6> Pets;
  };

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { heard_.Clear(); }

 private:
  bool HasSeenPrice(int count) const;
  static bool Pay(int count);
  static std::vector<RewardItem> Summon(int count);
  void Hatch(const std::vector<RewardItem>& pets);

  void Refresh();
  void UpdateRateLevel();
  void UpdateAdsUI();
  void UpdateGachaButtonsUI();
  void ShowPrice(const Ref<Text>& label, const Ref<Image>& sign, int count);

  void OnUncovered();

  void OnGachaX1ButtonClicked() { DoGacha(1); }
  void OnGachaX10ButtonClicked() { DoGacha(10); }
  void OnGachaAdsButtonClicked();
  void OnAdsGachaRewardedCompleted();
  void OnRateInfoButtonClicked();

  Ref<Button> _gachaX1Button, _gachaX10Button, _gachaAdsButton, _rateInfoButton;
  Ref<Text> _rateLevelText, _progressRateNextLevelText, _txtAdsRemaining, _gachaX1Text, _gachaX10Text;
  Ref<Image> _fillImage, _gachaX1Image, _gachaX10Image;
  DESCRIBE(PetSummoner, _gachaX1Button, _gachaX10Button, _gachaAdsButton, _rateInfoButton, _rateLevelText,
           _progressRateNextLevelText, _txtAdsRemaining, _gachaX1Text, _gachaX10Text, _fillImage, _gachaX1Image,
           _gachaX10Image)
  bool hadEggs_ = false;  // for the last batch
  double uncoveredAt_ = 0;
  Subscriptions heard_;
};

}  // namespace game
