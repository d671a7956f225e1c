/*
 * Draws each biome as locked, open or current, and turns a touch on one into a journey. A touch is
 * first checked against the open portals and the one the player stands at, then confirmed by a
 * question. The journey loads the map behind a covering picture, moves the player through
 * TeleportManager, and only then changes the current biome and closes the screen. One flag lets a
 * single journey run at a time.
 */
#include "world/teleports/teleport_layer.h"

#include "core/sound_manager.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"
#include "engine/motion/animator.h"
#include "engine/screen/image.h"
#include "player/gameplay_event_manager.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_teleports.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"
#include "world/biomes/biome_manager.h"
#include "world/teleports/teleport_manager.h"

COMPONENT(game::TeleportLayer)

namespace game {
namespace {

int BiomeOfThisPortal() {
  const auto teleports = TeleportManager::Instance();
  // Without a manager it is -1, the same as when no portal has opened the screen yet.
  return teleports ? teleports->CurrentTriggerBiomeID() : -1;
}

void Tell(std::string_view term) {
  if (const auto layers = LayerManager::Instance()) layers->ShowFeedbackLayer(TextUtility::GetI2(term));
}

}  // namespace

void TeleportLayer::OnCreated() {
  LayerBase::OnCreated();
  for (const TeleportData& biome : _teleportDataArray)
    if (biome.TeleportButton)
      biome.TeleportButton->onClick.Add(
          this, [this, id = biome.BiomeID] { TeleportButtonClicked(id); }, static_cast<uintptr_t>(biome.BiomeID));
}

// Whoever dies on the way stays where he fell.
void TeleportLayer::RegisterEvents() { Listen(GameplayEventManager::OnPlayerDeath, &TeleportLayer::Close); }

void TeleportLayer::InitLayer() {
  if (_vfxPanel) _vfxPanel->SetActive(false);
  const int progress = DataManager::GetCurrentLevel();
  for (const TeleportData& biome : _teleportDataArray) ShowBiome(biome, progress);
}

void TeleportLayer::ShowBiome(const TeleportData& biome, int progress) {
  // Level 2 leaves biomes 1 and 2 touchable and locks 3. Being unlocked isn't enough to travel:
  // the icon and the touch handler ask for an open portal besides.
  const bool isLocked = progress < biome.BiomeID;
  if (biome.TeleportButton) biome.TeleportButton->SetInteractable(!isLocked);
  if (biome.TeleportDim) biome.TeleportDim->Owner().SetActive(isLocked);
  if (!biome.TeleportIcon) return;
  biome.TeleportIcon->SetActive(TeleportManager::IsOpen(biome.BiomeID));
  if (!_playerIconTrans || biome.BiomeID != BiomeOfThisPortal()) return;
  const auto icon = biome.TeleportIcon->Get<RectTransform>(), marker = _playerIconTrans->Get<RectTransform>();
  // The marker moves under the icon's parent first, because an anchored position only means the
  // same place for both when they share a parent.
  _playerIconTrans->SetParent(biome.TeleportIcon->Parent(), Keep::Local);
  if (icon && marker) marker->SetAnchoredPosition(icon->AnchoredPosition());
  _playerIconTrans->MoveToFront();
}

// ---- the journey ----

void TeleportLayer::TeleportButtonClicked(int biomeID) {
  if (!TeleportManager::IsOpen(biomeID)) return Tell("ui_teleport_unlock");
  if (biomeID == BiomeOfThisPortal()) return Tell("ui_teleport_already");
  Start(AskAndTravel(biomeID));
}

Task<> TeleportLayer::AskAndTravel(int biomeID) {
  // Names start with biome 1 at index 0. A biome of 0 would give -1, which becomes a huge unsigned
  // index, fails the size check and leaves the name empty.
  const auto index = static_cast<size_t>(biomeID - 1);
  const std::string name = index < _nameKeys.size() ? TextUtility::GetI2(_nameKeys[index]) : std::string();
  const std::string question = TextUtility::GetI2Format("ui_teleportconfirm", name);
  const bool yes = co_await Ask(question);
  // Looked at after the answer, since another journey may have begun while the question was open.
  if (!yes || isTravelling_) co_return;
  isTravelling_ = true;
  try {
    Task<> journey = Travel(biomeID);
    co_await journey;
  } catch (const Cancelled&) {
  } catch (...) {
    Log::Exception("[TeleportLayer] a journey failed");
  }
  // Cancelled, failed and finished journeys all come through here, so the flag is released and the
  // picture taken away in each case.
  isTravelling_ = false;
  if (_vfxPanel) _vfxPanel->SetActive(false);
}

// The picture covers the screen until the player is there, however long the map takes to load.
Task<> TeleportLayer::Travel(int biomeID) {
  constexpr double UntilItCovers = 0.8, ShortestJourney = 2.2;
  const auto teleports = TeleportManager::Instance();
  if (!teleports) co_return;
  if (_vfxPanel) _vfxPanel->SetActive(true);
  if (_animator) _animator->Play("Merge");
  SoundManager::Play(_teleportSound);
  const double start = Time::RealNow();
  const CancelToken end = UntilHidden();
  // Loading starts before the wait for the picture, so the two overlap. A map that is ready after
  // 0.5 seconds leaves 0.3 to wait; one that takes 3 seconds has used up both shortest times.
  Task<bool> preparation = teleports->Prepare(biomeID);
  while (!preparation.IsDone()) co_await NextFrame(end);
  co_await RealSeconds(start + UntilItCovers - Time::RealNow(), end);
  // The manager is tested again because frames have passed since it was fetched.
  const bool hasArrived = teleports && teleports->TeleportTo(biomeID);
  co_await RealSeconds(start + ShortestJourney - Time::RealNow(), end);
  // Even a failed journey shows its picture for the shortest time. The screen then stays open, and
  // another biome can be chosen.
  if (!hasArrived) co_return Tell("ui_coming_soon");
  if (const auto biomes = BiomeManager::Instance()) biomes->SetCurrentBiome(biomeID);
  Close();
}

// ---- how it opens ----

void LayerManager::ShowTeleportLayer() { Open<TeleportLayer>(LayerType::Teleport); }

}  // namespace game
