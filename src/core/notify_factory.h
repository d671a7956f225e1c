// Red dots by key: elements with the same key are lit together.
//
//   NotifyFactory::Instance()->InvokeNotify(NotifyKeyName::DailyGift, true);    // seen in the next frame
//
// A key has a state only while an element shows it.
// Nothing in the game calls InvokeNotify yet.
#pragma once
#include <map>
#include <memory>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/base/event.h"

namespace game {

enum class NotifyKeyName { None = 0, FreeGold = 1, DailyGift = 2, Profile = 3 };
DESCRIBE_ENUM(NotifyKeyName, None, FreeGold, DailyGift, Profile)

class NotifyFactory : public MonoSingleton<NotifyFactory> {
 public:
  using Callback = Handler<bool>;
  void RegisterNotify(NotifyKeyName keyName, const Callback& callback);  // each once
  void UnregisterNotify(NotifyKeyName keyName, const Callback& callback);
  bool GetNotifyState(NotifyKeyName keyName) const;
  void InvokeNotify(NotifyKeyName keyName, bool value);

 private:
  struct NotifySystem {
    bool isActive = false;
    std::vector<Callback> callbacks;
  };
  Task<> Invoke(std::shared_ptr<NotifySystem> system, bool value);
  std::map<NotifyKeyName, std::shared_ptr<NotifySystem>> systemsByKey_;
};

}  // namespace game
