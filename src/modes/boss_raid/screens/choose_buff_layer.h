// The boss raid stands still, and the player chooses one of some buffs. Each card can be exchanged, the first one for
// nothing; for an advert the player takes all of them.
#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "modes/boss_raid/screens/buff_ui.h"
#include "modes/boss_raid/screens/card_entrance.h"
#include "ui/items/bonus_ui.h"
#include "ui/layer_base.h"

namespace game {

class ChooseBuffLayer final : public LayerBase {
 public:
  using ChosenCallback = std::function<void(const BuffConfig&)>;
  using AllChosenCallback = std::function<void(const std::vector<BuffConfig>&)>;
  // The offer to exchange, the ids of all that are shown, and whether it costs nothing. Whoever answers takes the gems;
  // without an answer the card stays.
  using RerollCallback = std::function<std::optional<BuffConfig>(const BuffConfig&, const std::vector<int>&, bool)>;

  void InitLayer(const std::vector<BuffConfig>& buffConfigs, ChosenCallback onBuffChosen, RerollCallback onRerollSingle,
                 int rerollCost, AllChosenCallback onAllBuffsChosen);
  void HideLayer() override;
  static void ResetClaimAllCount();  // a raid begins

  void OnCreated() override;

 private:
  struct Callbacks {
    ChosenCallback onBuffChosen;
    RerollCallback onRerollSingle;
    AllChosenCallback onAllBuffsChosen;
  };
  void ShowClaimAllLeft();
  void ShowOffers();
  void ShowOffer(const Ref<BuffUI>& card, const BuffConfig& offer);
  void BringCards();
  void OnCardChosen(const BuffConfig& buff);
  void OnCardRerolled(const Ref<BuffUI>& card, const BuffConfig& old);
  void OnClaimAllClicked();
  void ClaimAll();
  Callbacks EndChoice();  // and nothing can be chosen twice

  std::vector<Ref<BuffUI>> _buffUIs;  // from left to right
  Ref<PriceButton> _claimAllBuffsButton;
  Ref<Text> _claimAllCountText;
  float _buffAppearInitialDelay = 0.2f;
  float _buffAppearYOffset = 180;
  float _buffAppearStartScale = 0.6f;
  float _buffAppearOvershoot = 1.2f;
  float _buffAppearDuration = 0.4f;
  float _buffAppearStaggerDelay = 0.1f;
  std::vector<Ref<BonusUI>> _bonusUIs;
  DESCRIBE_MORE(ChooseBuffLayer, LayerBase, _buffUIs, _claimAllBuffsButton, _claimAllCountText, _buffAppearInitialDelay,
                _buffAppearYOffset, _buffAppearStartScale, _buffAppearOvershoot, _buffAppearDuration,
                _buffAppearStaggerDelay, _bonusUIs)

  Callbacks callbacks_;
  std::vector<BuffConfig> offers_;  // in the order of the cards
  int rerollCost_ = 0;
  bool isFreeReroll_ = true;
  CardEntrance entrance_;
};

}  // namespace game
