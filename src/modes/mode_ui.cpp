/*
 * Drives the cards of the game modes from one table that holds, for each mode, its unlocking boss,
 * its tickets and its screen. A card finds its entry by _gameModeType; SetupData shows the lock or
 * the content, and Setup fills in the texts. A click runs through EnterMode to the static Enter,
 * which checks the lock, opens the screen and reports whether it is really there. Only then is the
 * card's callback run.
 */
#include "modes/mode_ui.h"

#include <algorithm>

#include "analytics/tracking_service.h"
#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "core/game_config.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "ui/guarded.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::ModeUI)

namespace game {
namespace {

// The numbers are functions, so config and save are asked at each use and not when the table is
// built.
struct Mode {
  GameModeType type;
  int (*unlockBoss)();  // 0 or less: it is always open
  int (*tickets)();
  int (*dailyTickets)();
  GameEvent<>& onTicketChange;
  LayerType screen;
  void (*enter)(LayerManager&);  // may tell why it does not open yet
};

// Without internet the screen is not opened, which Enter notices by looking for the active layer.
void EnterArena(LayerManager& layers) {
  if (GameConfig::NoInternet()) return layers.ShowFeedbackLayer(TextUtility::GetI2("ui_no_internet"));
  layers.ShowArenaLayer();
}

// A mode without an entry here has a card that looks open, but Enter refuses it.
const Mode Modes[] = {
    {GameModeType::TowerClimbing, [] { return Config().GetIdBossUnlockTower(); }, DataManager::GetTowerTickets,
     DataManager::GetDailyTowerTicketMax, GameEvents::OnTowerTicketChange, LayerType::TowerClimbingMode,
     [](LayerManager& layers) { layers.ShowTowerModeLayer({}); }},
    {GameModeType::EssenceHunt, [] { return Config().GetIdBossUnlockPet(); }, DataManager::GetEssenceHuntTickets,
     DataManager::GetDailyEssenceHuntTicketMax, GameEvents::OnEssenceHuntTicketChange, LayerType::EssenceHuntLayer,
     [](LayerManager& layers) { layers.ShowEssenceHuntLayer(); }},
    {GameModeType::BossRaid, [] { return Config().GetIdBossUnlockBossRaid(); }, DataManager::GetBossRaidTickets,
     DataManager::GetDailyBossRaidTicketMax, GameEvents::OnBossRaidTicketChange, LayerType::BossRaidLayer,
     [](LayerManager& layers) { layers.ShowBossRaidLayer(); }},
    {GameModeType::Arena, [] { return Config().GetIdBossUnlockArena(); }, DataManager::GetArenaTickets,
     DataManager::GetDailyArenaTicketMax, GameEvents::OnArenaTicketChange, LayerType::ArenaLayer, EnterArena}};

const Mode* Find(GameModeType type) {
  const Mode* const mode = std::ranges::find(Modes, type, &Mode::type);
  return mode == std::end(Modes) ? nullptr : mode;
}

bool IsOpen(const Mode& mode) {
  const int boss = mode.unlockBoss();
  // With boss 0 the save is not asked at all; with boss 12 the mode opens once boss 12 is killed,
  // or during a store check.
  return boss < 1 || Config().IsStoreChecking() || DataManager::IsBossKilled(boss);
}

}  // namespace

bool ModeUI::IsAnyOpen() { return std::ranges::any_of(Modes, IsOpen); }

void ModeUI::OnCreated() {
  if (_enterModeButton) _enterModeButton->onClick.Add(this, &ModeUI::EnterMode);
  // A ticket change runs Setup alone, so the lock keeps its look until the next SetupData.
  if (const Mode* const mode = Find(_gameModeType)) mode->onTicketChange.Add(this, &ModeUI::Setup);
}

void ModeUI::SetupData(std::function<void()> onEnterMode) {
  const Mode* const mode = Find(_gameModeType);
  const bool isOpen = !mode || IsOpen(*mode);
  if (_lockImage) _lockImage->SetActive(!isOpen);
  if (_dataContainer) _dataContainer->SetActive(isOpen);
  Setup();
  // The callback is replaced at each call, so SetupData without an argument drops the earlier one.
  onEnterMode_ = std::move(onEnterMode);
}

void ModeUI::Setup() {
  const Mode* const mode = Find(_gameModeType);
  // With 2 tickets and a daily maximum of 5 this reads 2/5.
  if (mode && _ticketCount) _ticketCount->SetText(Format("{0}/{1}", mode->tickets(), mode->dailyTickets()));
  const BossRaidSystemConfig* const raid =
      _gameModeType == GameModeType::BossRaid ? Config().GetBossRaidSystemConfig() : nullptr;
  if (raid && _modeDes) _modeDes->SetText(TextUtility::GetI2Format("ui_boss_raid_des", raid->MatchDuration));
}

bool ModeUI::Enter(GameModeType type) {
  const Mode* const mode = Find(type);
  const auto layers = LayerManager::Instance();
  if (!mode || !layers) return false;
  // The comma first shows which boss must fall, then makes the result false.
  if (!IsOpen(*mode)) return TellToDefeatFirst(mode->unlockBoss()), false;
  mode->enter(*layers);
  // The enter functions return nothing and may refuse, so success is read from the layer itself.
  return layers->IsLayerActive(mode->screen);
}

void ModeUI::EnterMode() {
  // A refused entry is neither tracked nor passed on to the callback.
  if (!Enter(_gameModeType)) return;
  if (_gameModeType == GameModeType::Arena) TrackingService::TrackClickUiModePvp("PvP");
  if (onEnterMode_) onEnterMode_();
}

}  // namespace game
