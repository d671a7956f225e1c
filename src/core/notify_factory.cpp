/*
 * Keeps a list of callbacks and a last value for each key. Registering creates the entry, and
 * removing its last callback erases it with its value, so a later registration starts from false.
 * InvokeNotify passes the entry to a coroutine that stores the value and calls the callbacks after
 * a wait.
 */
#include "core/notify_factory.h"

#include <algorithm>

#include "engine/base/register.h"

COMPONENT(game::NotifyFactory)

namespace game {

void NotifyFactory::RegisterNotify(NotifyKeyName keyName, const Callback& callback) {
  std::shared_ptr<NotifySystem>& system = systemsByKey_[keyName];
  if (!system) system = std::make_shared<NotifySystem>();
  auto& callbacks = system->callbacks;
  if (std::ranges::find(callbacks, callback) == callbacks.end()) callbacks.push_back(callback);
}

void NotifyFactory::UnregisterNotify(NotifyKeyName keyName, const Callback& callback) {
  const auto system = systemsByKey_.find(keyName);
  if (system == systemsByKey_.end()) return;
  std::erase(system->second->callbacks, callback);
  if (system->second->callbacks.empty()) systemsByKey_.erase(system);
}

bool NotifyFactory::GetNotifyState(NotifyKeyName keyName) const {
  const auto system = systemsByKey_.find(keyName);
  return system != systemsByKey_.end() && system->second->isActive;
}

void NotifyFactory::InvokeNotify(NotifyKeyName keyName, bool value) {
  const auto system = systemsByKey_.find(keyName);
  // The coroutine holds its own shared_ptr, so the entry outlives an erase by UnregisterNotify
  // during the wait.
  if (system != systemsByKey_.end()) Start(Invoke(system->second, value));
}

Task<> NotifyFactory::Invoke(std::shared_ptr<NotifySystem> system, bool value) {
  // Until this wait ends, GetNotifyState still answers with the old value.
  co_await NextFrame(EndOf(*this));
  system->isActive = value;
  for (const Callback& callback : std::vector(system->callbacks))  // they may come and go meanwhile
    if (callback.CanCall()) callback.CallGuarded(value);
}

}  // namespace game
