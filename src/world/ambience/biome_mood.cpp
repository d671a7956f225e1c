#include "world/ambience/biome_mood.h"

#include <algorithm>

#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/picture/atmosphere.h"
#include "engine/sound/sound.h"
#include "player/camera/gameplay_camera.h"
#include "world/ambience/gameplay_background_music_controller.h"
#include "world/biomes/biome_manager.h"

COMPONENT(game::BiomeMood)

namespace game {

void BiomeMood::OnEnabled() {
  GameEvents::OnBiomeChanged.Add(this, &BiomeMood::HandleBiome);
  const auto biomes = BiomeManager::Instance();
  HandleBiome(biomes ? std::max(biomes->CurrentBiomeID(), 1) : biomeID);
}

void BiomeMood::OnDisabled() {
  GameEvents::OnBiomeChanged.Remove(this, &BiomeMood::HandleBiome);
  HandleBiome(0);
}

void BiomeMood::HandleBiome(int biomeId) {
  if (std::exchange(isHere_, biomeId == biomeID) == isHere_) return;
  Destroy(fallingWeather_);
  if (!isHere_) return;
  Sky::ChangeTo(atmosphere, blendSeconds);
  if (weather) fallingWeather_ = Instantiate(weather, Ref<SceneObject>(Owner()));
  if (const auto player = GameplayBackgroundMusicController::Instance()) player->SetPlaylist(music);
}

void BiomeMood::OnLateUpdate() {
  const auto camera = fallingWeather_ ? GameplayCamera::Instance() : nullptr;
  if (camera) fallingWeather_->SetPosition(camera->Position() - camera->offset);
}

}  // namespace game
