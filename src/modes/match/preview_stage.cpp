/*
 * Puts looks-only copies of enemies on the stage's places and switches its camera along with them.
 * Each ShowEnemies first hides everything, then takes hidden figures from figures_ or makes new
 * ones. Being hidden is what marks a figure as free, so figures are kept and reused, not
 * destroyed.
 */
#include "modes/match/preview_stage.h"

#include <algorithm>

#include "config/assets/world_assets.h"
#include "config/config_holder.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"
#include "player/character_figure.h"

COMPONENT(game::PreviewStage)

namespace game {

void PreviewStage::ShowEnemies(std::span<const int> enemyIds) {
  HidePreview();
  // Ids beyond the number of places are dropped; an id without a prefab leaves its place empty.
  const size_t count = std::min(enemyIds.size(), _spawnPoints.size());
  for (size_t i = 0; i < count; ++i)
    if (const Figure* const figure = FindOrMake(enemyIds[i])) Put(*figure, _spawnPoints[i]);
  if (_previewCamera) _previewCamera->SetEnabled(true);
}

void PreviewStage::HidePreview() {
  for (const Figure& figure : figures_) figure.object->SetActive(false);
  if (_previewCamera) _previewCamera->SetEnabled(false);
}

// No more than its looks: a mind would look for the player from there.
static Ref<SceneObject> SetupPreviewEnemy(int enemyId, SceneObject& stage) {
  const auto& enemies = Config().EnemyMappingGameMode;
  const Ref<SceneObject> original = enemies ? enemies->GetPrefabForType(enemyId) : nullptr;
  return original ? InstantiateLooks(original, stage) : nullptr;
}

PreviewStage::Figure* PreviewStage::FindOrMake(int enemyId) {
  // Put activates a figure before the next search, so the same id twice in one call gets two
  // figures.
  const auto idle = std::ranges::find_if(
      figures_, [enemyId](const Figure& figure) { return figure.enemyId == enemyId && !figure.object->IsActive(); });
  if (idle != figures_.end()) return &*idle;
  const Ref<SceneObject> figure = SetupPreviewEnemy(enemyId, Owner());
  if (!figure) return nullptr;
  // The pointer holds only until figures_ grows again; ShowEnemies is done with it before its next
  // search.
  return &figures_.emplace_back(enemyId, figure, SizeOfFigure(*figure));
}

void PreviewStage::Put(const Figure& figure, const PreviewPlace& place) const {
  SceneObject& object = *figure.object;
  object.SetParent(place.Point, Keep::Local);
  object.SetLocalPosition({});
  object.SetLocalRotation({});
  // The tightest limit wins: a figure 4 wide and 2.5 high in a room of 2 by 2, with _scaleEnemy 1,
  // gets min(1, 0.5, 0.8) = 0.5.
  object.SetLocalScale(Vector3::One() *
                       std::min({_scaleEnemy, place.Room.x / figure.size.x, place.Room.y / figure.size.y}));
  object.SetActive(true);
  // Twins don't breathe as one.
  if (const auto animator = object.GetInChildren<Animator>()) animator->Update(Random::Between(0.0f, 2.0f));
}

}  // namespace game
