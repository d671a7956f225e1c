// Copies of a sign that spring out of one place on the screen and fly to another, one by one.
//
//   co_await effects->PlayExplosionAnimAsync(star, row->Position(), bar->Position(), screen, 10);
#pragma once
#include "core/mono_singleton.h"
#include "engine/base/task.h"
#include "engine/screen/rect_transform.h"

namespace game {

class RewardEffectManager : public MonoSingleton<RewardEffectManager> {
 public:
  // Ends when all have arrived, or are gone.
  Task<> PlayExplosionAnimAsync(Ref<RectTransform> original, Vector3 startPos, Vector3 endPos,
                                Ref<SceneObject> parentContainer, int count);

 private:
  static Task<> Fly(Ref<SceneObject> sign, Vector3 start, Vector3 end, float scale);
};

}  // namespace game
