// What lies over the world while one plays: the ways to all other screens, and red dots where something waits.
#pragma once
#include <memory>
#include <vector>

#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "ui/items/reward_places.h"
#include "ui/layer_base.h"

namespace game {

struct ITriggerAction;
class InterstitialCountdownView;

class HUDLayer : public LayerBase, public IRewardPlaces {
 public:
  // May run again on the same layer: the refreshes start from the current state and the popups are
  // made only once.
  void InitLayer();
  void RegisterEvents() override;
  // Called by InitLayer and when the advert scheduler reports the end.
  void HideInterstitialCountdown();

  void OnCreated() override;
  void OnDestroyed() override;
  // Empty if the button for that place is not set.
  Ref<RectTransform> PlaceOf(RewardType type) override;

 private:
  void RegisterPopups();
  void StartAdverts();

  void RefreshButtons();
  // More than a redraw: it can start the clock of the starter pack.
  void RefreshOffers();
  void RefreshBattlePass();
  void RefreshAvatar();
  void RefreshDots();
  void RefreshInventoryDot();
  void RefreshShopDot();
  void RefreshMailDot();
  void RefreshBattlePassDot();

  // Marks the slot as viewed after queuing its prompt, so that the next map change does not
  // announce it again.
  void AnnounceNewSlot();
  void OnLayerShown(game::LayerType type);

  void OnInventoryClicked();
  void OnProfileClicked();
  void OnMainQuestButtonClick();
  void OnBattlePassClicked();
  void OnStarterPackClicked();
  void OnNoAdsClicked();

  // starterPackLayer is the button that opens that offer and not the layer itself.
  Ref<Button> shopButton, settingButton, inventoryButton, questButton, mailBoxButton, starterPackLayer, noAdsButton;
  Ref<Button> _profileButton, _eventButton, _battlePassButton, mainQuestButton;
  Ref<Text> starterPackRemainingTimeText;
  Ref<Image> avatarImage;
  Ref<SceneObject> inventoryNotifyObj, shopNotifyObj, mailNotifyObj, battlePassNotifyObj;
  Ref<InterstitialCountdownView> interstitialCountdownView;
  DESCRIBE_MORE(HUDLayer, LayerBase, shopButton, settingButton, inventoryButton, questButton, mailBoxButton,
                starterPackLayer, noAdsButton, _profileButton, _eventButton, _battlePassButton, mainQuestButton,
                starterPackRemainingTimeText, avatarImage, inventoryNotifyObj, shopNotifyObj, mailNotifyObj,
                battlePassNotifyObj, interstitialCountdownView)
  std::vector<std::shared_ptr<ITriggerAction>> popups_;
};

}  // namespace game
