/*
 * Asks each frame whether this mood is the one that counts, and acts only when the answer changes.
 * Moods without a biome share a count for the run, and while it is above zero those with a biome
 * give way.
 */
#include "world/ambience/biome_mood.h"

#include <algorithm>

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/atmosphere.h"
#include "engine/sound/sound.h"
#include "player/camera/gameplay_camera.h"
#include "world/ambience/gameplay_background_music_controller.h"
#include "world/biomes/biome_manager.h"

COMPONENT(game::BiomeMood)

namespace game {
namespace {

struct Halls {
  int count = 0;  // moods that are switched on
  int64_t changedIn = -1;
  void Change(int by) {
    // Only the step between none and some is noted: 0 to 1 is, 1 to 2 is not.
    if ((count > 0) != (count + by > 0)) changedIn = Time::Frame();
    count += by;
  }
  // The next frame still counts, because other moods may notice the change only in their next late
  // update.
  bool HaveJustChanged() const { return changedIn >= 0 && Time::Frame() - changedIn <= 1; }
};
PerRun<Halls> halls;

}  // namespace

void BiomeMood::OnEnabled() {
  // Counted before Show, which then finds the change and skips the blend.
  if (biomeID == 0) halls->Change(1);
  Show(Counts());
}

void BiomeMood::OnDisabled() {
  if (biomeID == 0) halls->Change(-1);
  Show(false);
}

void BiomeMood::OnLateUpdate() {
  Show(Counts());
  const auto camera = fallingWeather_ ? GameplayCamera::Instance() : nullptr;
  if (camera) fallingWeather_->SetPosition(camera->Position() - camera->offset);
}

bool BiomeMood::Counts() const {
  if (biomeID == 0 || halls->count > 0) return biomeID == 0;
  const auto biomes = BiomeManager::Instance();
  return !biomes || std::max(biomes->CurrentBiomeID(), 1) == biomeID;
}

void BiomeMood::Show(bool isHere) {
  // Leaving removes only the weather; sky and music stay until another mood replaces them.
  if (std::exchange(isHere_, isHere) == isHere) return;
  Destroy(fallingWeather_);
  if (!isHere) return;
  Sky::ChangeTo(atmosphere, halls->HaveJustChanged() ? 0 : blendSeconds);
  if (weather) fallingWeather_ = Instantiate(weather, Ref<SceneObject>(Owner()));
  if (const auto player = GameplayBackgroundMusicController::Instance()) player->SetPlaylist(music);
}

}  // namespace game
