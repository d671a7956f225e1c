// Signs of rewards that cross the screen. Some spring out of one place and fly to another, one by one:
//
//   co_await effects->PlayExplosionAnimAsync(star, row->Position(), bar->Position(), screen, 10);
//
// Others go to the counter of their kind, from wherever somebody says that there are some:
//
//   ObjectActionManager<Ref<RectTransform>>::Instance().Bind(static_cast<int>(RewardType::DiggingShovel), furnace);
#pragma once
#include <vector>

#include "config/records/reward_item.h"
#include "core/mono_singleton.h"
#include "engine/base/task.h"
#include "engine/screen/canvas.h"

namespace game {

// How a kind flies to its counter. The last row of a kind counts.
struct RewardFlyEffectData {
  game::RewardType RewardType{};
  Ref<Canvas> canvasParent;  // lies above all screens meanwhile
  Ref<RectTransform> original, target;
  float duration = 0.8f, scaleStart = 1.2f, scaleEnd = 1;
  DESCRIBE(RewardFlyEffectData, RewardType, canvasParent, original, target, duration, scaleStart, scaleEnd)
};

class RewardEffectManager : public MonoSingleton<RewardEffectManager> {
 public:
  // Ends when all have arrived, or are gone.
  Task<> PlayExplosionAnimAsync(Ref<RectTransform> original, Vector3 startPos, Vector3 endPos,
                                Ref<SceneObject> parentContainer, int count);

  void PlayAnim(int rewardType, Ref<RectTransform> source);  // what Bind calls; nothing for a kind without a row
  // For screens that show the counter, or lie above others.
  void SetEndKey(RewardType rewardType, Ref<RectTransform> endRect);
  void SetCanvasParent(RewardType rewardType, Ref<Canvas> canvas);

 protected:
  void OnInstanceCreated() override;

 private:
  static Task<> Fly(Ref<SceneObject> sign, Vector3 start, Vector3 end, float scale);
  static Task<> FlyToCounter(RewardFlyEffectData way, Ref<SceneObject> sign, Vector3 start);
  RewardFlyEffectData* Find(RewardType rewardType);

  std::vector<RewardFlyEffectData> RewardEffectDataList;
  DESCRIBE(RewardEffectManager, RewardEffectDataList)
};

}  // namespace game
