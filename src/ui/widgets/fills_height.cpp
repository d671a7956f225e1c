/*
 * Scales the object each late update by its parent's height over its own, at least 1: 1200 over
 * 800 gives 1.5.
 */
#include "ui/widgets/fills_height.h"

#include <algorithm>

#include "engine/base/register.h"
#include "engine/screen/rect_transform.h"

COMPONENT(game::FillsHeight)

namespace game {

void FillsHeight::OnLateUpdate() {
  const RectTransform& picture = *Get<RectTransform>();
  const float size = std::max(picture.ParentRect()->Height() / picture.Height(), 1.0f);
  if (Owner().LocalScale().x != size) Owner().SetLocalScale({size, size, 1});
}

}  // namespace game
