/*
 * Sets the reach of a burning place by writing the size into the first box, sphere or capsule
 * collider found, in that order.
 */
#include "combat/launched/burning.h"

#include <algorithm>

namespace game {

void Burning::SetSize(SceneObject& hitbox, SceneObject& whole, Vector3 size) {
  if (const auto box = hitbox.Get<BoxCollider>()) {
    box->SetSize(size);
  } else if (const auto sphere = hitbox.Get<SphereCollider>()) {
    // The widest side becomes the diameter, so a size of 4, 1, 2 gives a radius of 2.
    sphere->SetRadius(std::max({size.x, size.y, size.z}) / 2);
  } else if (const auto capsule = hitbox.Get<CapsuleCollider>()) {
    capsule->SetRadius(std::max(size.x, size.z) / 2), capsule->SetHeight(size.y);
  } else {
    whole.SetLocalScale(size);
  }
}

}  // namespace game
