#include "ui/items/portrait.h"

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"

namespace game {

Ref<Sprite> PortraitOf(int characterId) {
  const Pictures& faces = Config().AvatarSprites;
  const auto face = static_cast<size_t>(characterId);
  return PictureAt(faces, characterId >= 0 && face < faces.size() ? face : 0);
}

}  // namespace game
