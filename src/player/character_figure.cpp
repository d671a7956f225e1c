#include "player/character_figure.h"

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

// Takes away what lets a character play, and the signs over its head, before any of it comes to life.
static void KeepLooks(SceneObject& figure) {
  for (SceneObject* child : std::vector<SceneObject*>(figure.Children().begin(), figure.Children().end())) {
    if (child->Get<Canvas>())
      Destroy(Ref<SceneObject>(child));
    else
      KeepLooks(*child);
  }
  for (Component* component : std::vector<Component*>(figure.Components().begin(), figure.Components().end()))
    if (!IsLook(*component)) Destroy(Ref<Component>(component));
}

void CharacterFigure::OnCreated() {
  if (!character) return;
  const Ref<SceneObject> wardrobe = SceneObject::Make("Wardrobe", Owner());
  wardrobe->SetActive(false);
  const Ref<SceneObject> figure = Instantiate(character, wardrobe);
  KeepLooks(*figure);
  figure->SetLayerOfAll(Owner().Layer());
  figure->SetParent(Owner(), Keep::Local);
  Destroy(wardrobe);
  if (const auto animator = figure->Get<Animator>()) {
    if (!state.empty()) animator->Play(state);
    animator->Update(moment);
  }
}

}  // namespace game
