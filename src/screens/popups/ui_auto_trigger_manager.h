// Screens that open by themselves. They wait until the player sees the world and nothing else, and come one at a time,
// the most urgent first.
//
//   UIAutoTriggerManager::Instance()->RegisterTrigger(std::make_shared<RatingTriggerAction>());
//   UIAutoTriggerManager::Instance()->CheckAndTriggerAll();
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/mono_singleton.h"
#include "core/priority_queue.h"

namespace game {

enum class LayerType;
enum class TutorialType;

struct ITriggerAction {
  virtual ~ITriggerAction() = default;
  virtual std::string Name() const = 0;
  virtual int Priority() const = 0;  // the lowest comes first
  virtual bool CanTrigger() = 0;     // it has something to show now
  virtual void Execute() = 0;        // opens its screen, unless that has become idle meanwhile
};

class UIAutoTriggerManager : public MonoSingleton<UIAutoTriggerManager> {
 public:
  using Action = std::shared_ptr<ITriggerAction>;

  void RegisterTrigger(const Action& action);  // each once
  void CheckAndTriggerAll();                   // asks all of them
  static bool IsAnyBlockingLayerActive();      // something lies over the world

 protected:
  void OnInstanceCreated() override;

 private:
  void EnqueueAction(const Action& action);
  void TryProcessNext();
  static bool ShouldRecheckTriggers(TutorialType type);
  void OnTutorialCompleted(TutorialType type);
  void OnLayerHidden(LayerType) { Start(GoOn()); }
  Task<> GoOn();
  Task<> CheckSoon();

  std::vector<Action> actions_;
  PriorityQueue<Action, std::less<>> queue_;
};

}  // namespace game
