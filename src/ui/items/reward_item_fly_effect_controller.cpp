/*
 * Flies a single reward in three steps: it grows, glides to its target and shrinks to nothing. The
 * target is a place registered for the kind or, failing that, the one the RewardFlyManager names.
 * That manager is also told of the landing, so its sound, its jolt and its bag serve these flights
 * too. Places and tasks are kept outside the object, so screens can register them through static
 * methods, and they are dropped with the controller.
 */
#include "ui/items/reward_item_fly_effect_controller.h"

#include <map>
#include <stdexcept>

#include "core/action_sealed.h"
#include "core/pool_extensions.h"
#include "engine/base/format.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/tween.h"
#include "ui/items/reward_fly_manager.h"
#include "ui/widgets/raised_canvas.h"

COMPONENT(game::RewardItemFlyEffectController)

namespace game {
namespace {

struct Registries {
  std::map<RewardType, Ref<RectTransform>> targets;
  std::map<RewardType, ActionSealed<>> startTasks, endTasks;
};
PerRun<Registries> registries;

TweenHandle Resize(const Ref<SceneObject>& object, float from, float to, float seconds, Ease ease) {
  return Tween(from, to, seconds).With(ease).Unscaled().EndsWith(object).Run([object](float size) {
    object->SetLocalScale(Vector3::One() * size);
  });
}

}  // namespace

void RewardItemFlyEffectController::SetTargetPosition(RewardType rewardType, Ref<RectTransform> position) {
  // The first place stays: try_emplace does not overwrite, and a second registration for the kind
  // throws.
  if (!registries->targets.try_emplace(rewardType, position).second)
    throw std::logic_error(Format("{0} has a place to fly to already", NameOf(rewardType)));
}
void RewardItemFlyEffectController::RegisterStartTask(RewardType rewardType, const Handler<>& task) {
  registries->startTasks[rewardType].Register(task);
}
void RewardItemFlyEffectController::RegisterEndTask(RewardType rewardType, const Handler<>& task) {
  registries->endTasks[rewardType].Register(task);
}
void RewardItemFlyEffectController::OnDestroyed() {
  // Only the current instance empties the shared registries; another one that is destroyed leaves
  // them as they are.
  if (IsInstance()) *registries = {};
}

Task<> RewardItemFlyEffectController::PlayAddItemToInventoryAnimation(RewardItem item, Vector3 startPosition) {
  const Ref<RewardFlyManager> places = RewardFlyManager::Instance();
  // The item's own kind is not asked: everything goes where weapons are kept. The result is held,
  // since Receive has to get the same place.
  const Ref<RectTransform> bag = places->Expect(RewardType::Weapon);
  co_await Fly(item, startPosition, bag);
  if (places) places->Receive(bag);
}

Task<> RewardItemFlyEffectController::PlayAddItemToDesiredPositionAnimation(RewardItem item, Vector3 startPosition,
                                                                            std::function<void()> onSuccess) {
  const Ref<RewardFlyManager> places = RewardFlyManager::Instance();
  const auto own = registries->targets.find(item.RewardType);
  // A registered place comes first and leaves Expect out, so such a flight does not bring up the
  // bag.
  const Ref<RectTransform> target = own != registries->targets.end() ? own->second : places->Expect(item.RewardType);
  registries->startTasks[item.RewardType].Invoke();
  co_await Fly(item, startPosition, target);
  if (places) places->Receive(target);
  // Looked up anew after the flight, because the registries may have been emptied meanwhile. The
  // order is fixed: start tasks, flight, landing, end tasks, then onSuccess. Fly also returns when
  // it broke off early, so the last steps do not prove that the sign arrived.
  registries->endTasks[item.RewardType].Invoke();
  if (onSuccess) onSuccess();
}

Task<> RewardItemFlyEffectController::Fly(RewardItem reward, Vector3 start, Ref<RectTransform> target) const {
  // Held until Fly returns, by whichever way out.
  const RaisedCanvas above(ParrentCanvas, 1000, ParrentCanvasGroup);
  const Ref<RewardItemUI> sign = PoolExtensions::GetFromPool(_iconTemplate, true);
  const Ref<SceneObject> object(sign->Owner());
  object->SetParent(Owner(), Keep::Local);
  object->SetPosition(start);
  sign->SetReward(reward);
  // Copied before the first wait: from there on only locals are used, so the flight does not
  // depend on this object still being there.
  const float largest = scaleUpFactor, moving = moveDuration, shrinking = scaleDownDuration;
  const TweenHandle growth = Resize(object, 1, largest, scaleDuration, Ease::OutBack);
  co_await growth.Ended();
  // The target may have been missing from the start or have gone during the growth; then there is
  // no glide and the sign is given back at once.
  if (!object || !target) co_return PoolExtensions::ReturnToPool(object);
  const TweenHandle way = Tween(start, target->WorldCenter(), moving)
                              .With(Ease::InOutQuad)
                              .Unscaled()
                              .EndsWith(object)
                              .Run([object](Vector3 place) { object->SetPosition(place); });
  co_await way.Ended();
  if (!object) co_return;
  // Starts from the size the growth ended with, as the glide does not change it. With the default
  // times the whole takes 0.15 + 0.5 + 0.2 = 0.85 seconds.
  const TweenHandle end = Resize(object, largest, 0, shrinking, Ease::InBack);
  co_await end.Ended();
  PoolExtensions::ReturnToPool(object);
}

}  // namespace game
