// The services around the game that a device may have. Each stands behind a small interface, and calls back on the main
// thread, never inside the call that asks. A build for phones sets those that it brings along before the first scene
// loads; the game does without the others. docs/services.md says what each is for.
//
//   OutsideServices::Now().Adverts = std::make_shared<MyAdverts>();
#pragma once
#include <functional>
#include <memory>
#include <string>

namespace game {

class AdvertService;
class AppStore;
class AttributionService;
class CloudService;
class NotificationService;

// The kit of a social network.
struct SocialService {
  virtual ~SocialService() = default;
  // `onHideGame`: false when it covers the game with screens of its own, true when it has left them.
  virtual void Initialize(std::function<void(bool isGameShown)> onHideGame) = 0;
};

struct OutsideServices {
  std::shared_ptr<AdvertService> Adverts;
  std::shared_ptr<AttributionService> Attribution;
  std::shared_ptr<CloudService> Cloud;  // none: the deployment's own server, if it names one (own_cloud.h)
  std::shared_ptr<NotificationService> Notifications;
  std::shared_ptr<AppStore> Store;  // none: nothing is offered for money
  std::shared_ptr<SocialService> Social;

  static OutsideServices& Now();
};

}  // namespace game
