/*
 * Registers both fog managers, and supplies what BiomeFog asks for: the unlocked biomes and the
 * object that covers a zone.
 */
#include "world/minimap/biome_fog.h"

#include "engine/base/register.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/screen/image.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

COMPONENT(game::StaticMinimapFogManager)
COMPONENT(game::MinimapSimpleFogManager)

namespace game {

// BiomeFog opens the ids below this number: 2 opens zones 0 and 1.
int UnlockedBiomes() { return DataManager::PlayerData ? DataManager::PlayerData->MapStage : 0; }

Ref<SceneObject> StaticFogZone::Cover() const { return FogImage ? Ref<SceneObject>(FogImage->Owner()) : nullptr; }
Ref<SceneObject> SimpleFogZone::Cover() const { return FogSprite ? Ref<SceneObject>(FogSprite->Owner()) : nullptr; }

}  // namespace game
