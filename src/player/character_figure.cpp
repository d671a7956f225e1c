#include "player/character_figure.h"

#include "engine/base/register.h"
#include "engine/motion/animator.h"

COMPONENT(game::CharacterFigure)

namespace game {

// Takes away what lets a character play, before any of it comes to life.
static void KeepLooks(SceneObject& figure) {
  const std::vector<Component*> components(figure.Components().begin(), figure.Components().end());
  for (Component* component : components)
    if (component->GetType().name != "Animator" && component->GetType().name != "MeshRenderer")
      Destroy(Ref<Component>(component));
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
