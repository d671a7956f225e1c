/*
 * Fills the biome banner and fades it in and out. A change of biome or the main scene becoming
 * ready leads to UpdateBiomeUI, which looks up the map's record, sets texts and icons and starts
 * the show. A game mode or the end of this object cancels it through show_.
 */
#include "world/biomes/biome_ui.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/maps.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "engine/base/register.h"
#include "engine/screen/canvas.h"
#include "engine/screen/text.h"
#include "ui/items/damage_kinds.h"
#include "ui/text_utility.h"
#include "world/biomes/appearance.h"
#include "world/biomes/biome_manager.h"

COMPONENT(game::BiomeUI)

namespace game {

void BiomeUI::OnCreated() {
  if (!_canvasGroup) _canvasGroup = Get<CanvasGroup>();
  if (_canvasGroup) _canvasGroup->SetAlpha(0);
}
void BiomeUI::OnStarted() {
  GameEvents::OnBiomeChanged.Add(this, &BiomeUI::UpdateBiomeUI);
  GameEvents::OnMainSceneReady.Add(this, &BiomeUI::Greet);
  GameMode::OnGameModeReady.Add(this, &BiomeUI::MakeRoomForMode);
}
void BiomeUI::OnDestroyed() {
  GameEvents::OnBiomeChanged.Remove(this, &BiomeUI::UpdateBiomeUI);
  GameEvents::OnMainSceneReady.Remove(this, &BiomeUI::Greet);
  GameMode::OnGameModeReady.Remove(this, &BiomeUI::MakeRoomForMode);
  show_.Cancel();
}

// The biome may be known long before anybody sees the world: a new player chooses a character first.
void BiomeUI::Greet() {
  if (const auto biomes = BiomeManager::Instance()) UpdateBiomeUI(biomes->CurrentBiomeID());
}

void BiomeUI::UpdateBiomeUI(int biomeId) {
  const std::vector<MapSpawnData>& maps = Config().GetMaps();
  const auto map = std::ranges::find(maps, biomeId, &MapSpawnData::MapId);
  // Greet may pass 0 while the biome is unknown; a number without a map record shows nothing.
  if (map == maps.end() || !_canvasGroup) return;
  // Biomes count from 1 and keys from 0, so biome 3 takes _nameKeys[2]. A number below 1 wraps to
  // a huge index and gets an empty name.
  const auto name = static_cast<size_t>(biomeId - 1);
  if (_biomeIDText) _biomeIDText->SetText(TextUtility::GetI2Format("ui_map", biomeId));
  if (_biomeNameText) _biomeNameText->SetText(name < _nameKeys.size() ? TextUtility::GetI2(_nameKeys[name]) : "");
  if (_boostTypeIcons) _boostTypeIcons->Show(map->BoostDamageType);
  if (_weakenTypeIcons) _weakenTypeIcons->Show(map->WeakenDamageType.value_or(std::vector<DamageType>()));
  // Holds the canvas group and not this object, and checks it at each step, as it may be gone
  // before the show ends.
  const auto show = [banner = _canvasGroup](float alpha) {
    if (banner) banner->SetAlpha(alpha);
  };
  Start(Appearance{_fadeDuration, _displayDuration}.Play(show, show_.Renew()));
}

// Its own name stands in the same place.
void BiomeUI::MakeRoomForMode(GameModeType) {
  // Cancelled before hiding, else a running show could raise the alpha again.
  show_.Cancel();
  if (_canvasGroup) _canvasGroup->SetAlpha(0);
}

}  // namespace game
