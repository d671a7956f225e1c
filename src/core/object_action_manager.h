// Publishes values of one type under numbers: whoever listens to the number gets them.
//
//   ObjectActionManager<Ref<RectTransform>>::Instance().Append(RewardType::Gem, {this, &Effects::OnPlaceKnown});
#pragma once
#include <unordered_map>

#include "core/action_sealed.h"
#include "engine/base/per_run.h"

namespace game {

template <class T>
class ObjectActionManager {
 public:
  using Handler = typename ActionSealed<int, T>::Handler;

  static ObjectActionManager& Instance() {
    static PerRun<ObjectActionManager> instance;
    return *instance;
  }

  void Append(int key, const Handler& handler) { lists_[key].Register(handler); }
  void Remove(int key, const Handler& handler) {
    if (const auto list = lists_.find(key); list != lists_.end()) list->second.UnRegister(handler);
  }
  void Bind(int key, T value) { lists_[key].Invoke(key, std::move(value)); }

 private:
  std::unordered_map<int, ActionSealed<int, T>> lists_;
};

}  // namespace game
