/*
 * Makes copies of characters that can be looked at but not played. InstantiateLooks copies a
 * template below an inactive object, strips it there of all but its looks, and only then moves it
 * to its real parent. CharacterFigure does this with its own template and advances the animation
 * to a chosen moment.
 */
#include "player/character_figure.h"

#include <algorithm>
#include <vector>

#include "engine/base/register.h"
#include "engine/motion/animator.h"
#include "engine/motion/dangler.h"
#include "engine/picture/renderer.h"
#include "engine/screen/canvas.h"

COMPONENT(game::CharacterFigure)

namespace game {

static bool IsLook(Component& component) {
  return CastTo<Renderer>(&component) || CastTo<Animator>(&component) || CastTo<Dangler>(&component);
}

// Signs over a head go, too.
static void KeepLooks(SceneObject& figure, bool (*isMore)(Component&)) {
  // Walks a copy of the list, so that destroying a child cannot upset the loop.
  for (SceneObject* child : std::vector<SceneObject*>(figure.Children().begin(), figure.Children().end())) {
    if (child->Get<Canvas>())
      Destroy(Ref<SceneObject>(child));
    else
      KeepLooks(*child, isMore);
  }
  for (Component* component : std::vector<Component*>(figure.Components().begin(), figure.Components().end()))
    if (!IsLook(*component) && !(isMore && isMore(*component))) Destroy(Ref<Component>(component));
}

Ref<SceneObject> InstantiateLooks(Ref<SceneObject> original, Ref<SceneObject> parent, bool (*isMore)(Component&)) {
  const Ref<SceneObject> wardrobe = SceneObject::Make("Wardrobe", parent);
  // Has to be inactive before the copy goes in, or components that KeepLooks is about to remove
  // could wake up first.
  wardrobe->SetActive(false);
  const Ref<SceneObject> figure = Instantiate(original, wardrobe);
  KeepLooks(*figure, isMore);
  figure->SetLayerOfAll(parent->Layer());
  // The figure must leave the wardrobe before that is destroyed, or it would go with it.
  figure->SetParent(parent, Keep::Local);
  Destroy(wardrobe);
  return figure;
}

Vector2 SizeOfFigure(const SceneObject& figure) {
  const Vector3 ground = figure.Position();
  // Stays above zero even for a figure without meshes, so that the result can be divided by.
  Vector2 size{0.01f, 0.01f};
  for (const Ref<MeshRenderer>& part : figure.GetAllInChildren<MeshRenderer>()) {
    const Bounds bounds = part->WorldBounds();
    // The farther side counts twice, since the width is centered on the figure's place: from 0.5
    // on the left to 0.8 on the right makes 1.6, not 1.3.
    const float side = std::max(bounds.max.x - ground.x, ground.x - bounds.min.x);
    size = {std::max(size.x, 2 * side), std::max(size.y, bounds.max.y - ground.y)};
  }
  return size;
}

void CharacterFigure::OnCreated() {
  if (!character) return;
  const Ref<SceneObject> figure = InstantiateLooks(character, Owner());
  if (const auto animator = figure->Get<Animator>()) {
    if (!state.empty()) animator->Play(state);
    animator->Update(moment);
  }
}

}  // namespace game
