#include "core/notify_factory.h"

#include <algorithm>

#include "engine/base/register.h"

COMPONENT(game::NotifyFactory)

namespace game {

void NotifyFactory::RegisterNotify(NotifyKeyName keyName, const Callback& callback) {
  auto& callbacks = systemsByKey_[keyName].callbacks;
  if (std::ranges::find(callbacks, callback) == callbacks.end()) callbacks.push_back(callback);
}

void NotifyFactory::UnregisterNotify(NotifyKeyName keyName, const Callback& callback) {
  const auto system = systemsByKey_.find(keyName);
  if (system == systemsByKey_.end()) return;
  std::erase(system->second.callbacks, callback);
  if (system->second.callbacks.empty()) systemsByKey_.erase(system);
}

bool NotifyFactory::GetNotifyState(NotifyKeyName keyName) const {
  const auto system = systemsByKey_.find(keyName);
  return system != systemsByKey_.end() && system->second.isActive;
}

void NotifyFactory::InvokeNotify(NotifyKeyName keyName, bool value) {
  if (systemsByKey_.contains(keyName)) Start(Invoke(keyName, value));
}

Task<> NotifyFactory::Invoke(NotifyKeyName keyName, bool value) {
  co_await NextFrame(EndOf(*this));
  const auto system = systemsByKey_.find(keyName);
  if (system == systemsByKey_.end()) co_return;
  system->second.isActive = value;
  for (const Callback& callback : std::vector(system->second.callbacks))  // they may come and go meanwhile
    if (callback.CanCall()) callback(value);
}

}  // namespace game
