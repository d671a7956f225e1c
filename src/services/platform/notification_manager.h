// Reminds the player of the game at the times of the configured week (content/config/services.json), where the phone can.
// They are set anew when the game starts, in the player's language, though not more often than every three hours.
#pragma once
#include "core/mono_singleton.h"

namespace game {

class NotificationManager : public MonoSingleton<NotificationManager> {
 public:
  void OnStarted() override;
  DESCRIBE(NotificationManager)
};

}  // namespace game
