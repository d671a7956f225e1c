/*
 * Two parts that depend on biomes. BiomeTrigger makes its biome the current one when the player
 * comes into contact near it, and BiomesLinker switches its objects on or off whenever the opened
 * map changes.
 */
#include "world/biomes/biome_trigger.h"

#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/content/layers.h"
#include "engine/space/collider.h"
#include "player/player_instance.h"
#include "playerdata/data_manager_progress.h"
#include "world/biomes/biome_manager.h"

COMPONENT(game::BiomeTrigger)
COMPONENT(game::BiomesLinker)

namespace game {

void BiomeTrigger::OnContactEntered(Ref<Collider> other) {
  constexpr float Reach = 10;
  const auto player = PlayerInstance::Instance();
  const auto biomes = BiomeManager::Instance();
  if (!player || !biomes || other->Owner().Layer() != Layers::Number("Player")) return;
  // Measured from the trigger's own position, so a wide collider touched at its rim, 12 away,
  // changes nothing.
  if (Distance(Position(), player->Position()) < Reach) biomes->SetCurrentBiome(_biomeID);
}

void BiomesLinker::OnCreated() { GameEvents::OnMapDataChanged.Add(this, &BiomesLinker::OnBiomeUnlocked); }
// The event tells only of changes, so the state is read afresh here.
void BiomesLinker::OnEnabled() { OnBiomeUnlocked(DataManager::GetCurrentLevel()); }
void BiomesLinker::OnDestroyed() { GameEvents::OnMapDataChanged.Remove(this, &BiomesLinker::OnBiomeUnlocked); }

void BiomesLinker::OnBiomeUnlocked(int progress) {
  // With targetBiomeID 3, progress 2 hides the objects and 3 or more shows them.
  for (const Ref<SceneObject>& object : linkerObjects)
    if (object) object->SetActive(progress >= targetBiomeID);
}

}  // namespace game
