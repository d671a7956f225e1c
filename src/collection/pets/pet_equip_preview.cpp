/*
 * Shows pets on a stage by keeping one figure for each pet id in a pool. A figure is built the
 * first time its pet is placed, later only hidden and shown again. Both ways of showing first
 * clear the stage, which also switches the camera off, and Place switches it on again once a pet
 * stands there. Apart from that, a routine begun on enabling lets one of the visible pets dance
 * every 3 to 7 seconds.
 */
#include "collection/pets/pet_equip_preview.h"

#include <algorithm>

#include "collection/pets/pet_voice.h"
#include "config/config_holder.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"
#include "engine/sound/audio_source.h"
#include "player/character_figure.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

COMPONENT(game::PetEquipPreview)

namespace game {

static bool BelongsToVoice(Component& part) {
  return dynamic_cast<PetVoice*>(&part) || dynamic_cast<AudioSource*>(&part);
}

void PetEquipPreview::OnEnabled() { StartRoutine(PlayNowAndThen()); }

void PetEquipPreview::ShowPreview() {
  if (DataManager::PlayerData) ShowPreviewFromPlayerData(*DataManager::PlayerData);
}

// An empty stage is drawn, too: else its picture would keep who stood there.
void PetEquipPreview::ShowPreviewFromPlayerData(const PlayerData& player) {
  ReturnAllToPool();
  if (_previewCamera) _previewCamera->SetEnabled(true);
  if (!player.PetSaveData) return;
  // Slot ids count from 1 and places from 0, so slot 3 stands on _spawnPoints[2]. Ids below 1 are
  // passed over.
  for (const auto& slot : player.PetSaveData->PetSlots)
    if (slot && slot->SlotID > 0) Place(slot->PetID, static_cast<size_t>(slot->SlotID - 1));
}

// An unknown pet leaves the stage empty and the camera off, since Place returns before it switches
// it on.
void PetEquipPreview::ShowPet(int petId) {
  ReturnAllToPool();
  Place(petId, 0);
}

void PetEquipPreview::ReturnAllToPool() {
  if (_previewCamera) _previewCamera->SetEnabled(false);
  for (const auto& [id, figure] : pool_) figure.object->SetActive(false);
}

void PetEquipPreview::Place(int petId, size_t place) {
  const Ref<SceneObject> pet = Config().GetPetPrefab(petId);
  if (!pet || place >= _spawnPoints.size()) return;
  const Ref<SceneObject>& ground = _spawnPoints[place];
  // For a pet not seen before this adds an empty entry, and its null object tells that the figure
  // must still be built.
  Figure& figure = pool_[petId];
  if (!figure.object) {
    figure.object = InstantiateLooks(pet, ground, &BelongsToVoice);
    // Measured once, before the figure is scaled below, and kept for each later showing.
    figure.scale = ScaleFor(*figure.object);
    if (const auto voice = figure.object->GetInChildren<AudioSource>()) voice->reach = 0;  // the stage lies far away
  }
  SceneObject& object = *figure.object;
  object.SetParent(ground, Keep::Local);
  object.SetLocalPosition({});
  object.SetLocalRotation({});
  object.SetLocalScale(Vector3::One() * figure.scale);
  object.SetActive(true);
  if (_previewCamera) _previewCamera->SetEnabled(true);
}

float PetEquipPreview::ScaleFor(const SceneObject& figure) const {
  const Vector2 size = SizeOfFigure(figure);
  // The tightest limit wins: a figure 2 wide and 4 high in a room of 1 by 1, with 3 at most, gets
  // min(3, 0.5, 0.25) = 0.25.
  return std::min({_petModelScale, room.x / size.x, room.y / size.y});
}

// ---- they are alive ----

void PetEquipPreview::Play(float loudness) {
  std::vector<Ref<SceneObject>> shown;
  for (const auto& [id, figure] : pool_)
    if (figure.object->IsActive()) shown.push_back(figure.object);
  // Pick needs at least one to choose from.
  if (shown.empty()) return;
  const SceneObject& pet = *Random::Pick(shown);
  if (const auto voice = pet.GetInChildren<AudioSource>()) voice->volume = loudness;
  if (const auto animator = pet.GetInChildren<Animator>()) animator->SetTrigger("Dance");
}

Task<> PetEquipPreview::PlayNowAndThen() {
  constexpr float ByThemselves = 0.3f;
  while (true) {
    co_await Seconds(Random::Between(3.0f, 7.0f));
    Play(ByThemselves);
  }
}

}  // namespace game
