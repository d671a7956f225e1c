/*
 * Runs the raid lobby. Opening it settles an interrupted match, then draws the present season:
 * boss, best damage, match length, chests, preview and mission mark. A tick each second compares
 * the season number with season_ and redraws the page when they differ. The buttons lead on to a
 * match or another page; those pages cover the boss preview, so it is switched off on the way out
 * and on again when they close. LayerManager::ShowBossRaidLayer is the way in, and it opens the
 * lobby only if no season is being waited for.
 */
#include "modes/boss_raid/screens/boss_raid_layer.h"

#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "config/records/enemies.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "core/number_texts.h"
#include "engine/base/register.h"
#include "kinds/leaderboard_type.h"
#include "modes/boss_raid/raid_chests.h"
#include "modes/boss_raid/screens/boss_raid_mission_layer.h"
#include "modes/match/ticket_deals.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::BossRaidLayer)

namespace game {

// Both the price on the play button and the entry into the match use this constant, so what is
// shown and what is asked for stay the same currency.
constexpr auto Ticket = RewardType::BossRaidTicket;

void BossRaidLayer::OnCreated() {
  LayerBase::OnCreated();
  // The price is handed over as a function, so the button can ask for it again at each Refresh, as
  // SetupUI makes it do.
  _playButton->Sells([] { return Price{.Kind = Ticket, .Amount = 1}; },
                     [this](const Price&) { OnPlayButtonClicked(); });
  OnClick(_missionButton, &BossRaidLayer::OnShowBossRaidMission);
  OnClick(_shopButton, &BossRaidLayer::OnShowBossRaidShop);
  OnClick(_leaderboardButton, &BossRaidLayer::OnShowBossRaidLeaderboard);
}

void BossRaidLayer::RegisterEvents() {
  Listen(GameEvents::OnTogglePreviewEnemy, &BossRaidLayer::TogglePreviewBoss);
  EverySecond(&BossRaidLayer::UpdateSeasonTime);
}

// The old match first: it belongs to the season in which it was fought. One that still runs is paid as he leaves it.
void BossRaidLayer::InitLayer() {
  RewardItems owed;
  // While a raid is the active mode its session is still open. Resolving it here would treat a
  // running match as an abandoned one.
  if (GameMode::Active() != GameModeType::BossRaid) owed = DataManager::CheckAndResolvePendingBossRaidSession();
  ShowSeason();
  LayerManager::Instance()->ShowTopbarLayer();
  if (!owed.empty()) LayerManager::Instance()->ShowRewardLayer(owed);  // above it
}

void BossRaidLayer::ShowSeason() {
  // season_ is what UpdateSeasonTime compares against. Without setting it here, the tick would
  // find a new season every second and close the pages again and again.
  season_ = DataManager::GetCurrentBossRaidSeasonNumber();
  DataManager::CheckAndMigrateBossRaidSeason();
  SetupUI();
  TogglePreviewBoss(true);
  UpdateMissionNotify();
}

void BossRaidLayer::HideLayer() {
  LayerBase::HideLayer();
  TogglePreviewBoss(false);
}

// ---- what it shows ----

void BossRaidLayer::SetupUI() {
  // Puts a translated label before a value, as in "label: value".
  const auto named = [](const char* term, const std::string& value) {
    return Format("{0}: {1}", TextUtility::GetI2(term), value);
  };
  const BossRaidSystemConfig* const rules = Config().GetBossRaidSystemConfig();
  const EnemyData* const boss = Config().GetConfig(DataManager::GetBossRaidCurrentBossId());
  _bossName->SetText(boss ? TextUtility::InCapitals(boss->EnemyName) : "");
  _totalDamageText->SetText(
      named("ui_accumulated_damage", InfinityHelper::FormatValueVer2(DataManager::GetBossRaidBestSingleMatchDamage())));
  // A MatchDuration of 180 goes in as "180s", and InOwnUnits rewrites the unit. Without the system
  // config the line stays empty.
  _durationText->SetText(
      rules ? named("ui_match_duration", TextUtility::InOwnUnits(Format("{0}s", rules->MatchDuration))) : "");
  RaidChests::ShowAll(*milestones);
  _playButton->Refresh();
}

void BossRaidLayer::UpdateSeasonTime() {
  if (DataManager::GetCurrentBossRaidSeasonNumber() != season_) {
    const auto layers = LayerManager::Instance();
    // These pages show counts and offers of the season that has passed, so they close before the
    // lobby is drawn anew.
    for (const auto page : {LayerType::BossRaidShopLayer, LayerType::BossRaidMissionLayer, LayerType::LeaderBoardLayer})
      layers->HideLayer(page);
    ShowSeason();
    return layers->ShowFeedbackLayer(TextUtility::GetI2("ui_season_begun"));
  }
  int64_t seconds = 0;
  bool isBreak = false;  // then until the next one
  DataManager::GetCurrentBossRaidSeason(seconds, isBreak);
  _seasonTimeText->SetText(TextUtility::FormatRemainingTime(seconds));
}

void BossRaidLayer::UpdateMissionNotify() { _missionNotify->SetActive(BossRaidMissionLayer::HasClaimableMission()); }

void BossRaidLayer::TogglePreviewBoss(bool show) {
  // A request to show counts only while the lobby is the active layer. One that arrives when it is
  // closed therefore hides the stage instead of leaving a boss standing behind another screen.
  show = show && LayerManager::Instance()->IsLayerActive(LayerType);
  // The stage is built on the first real need and then kept, so later calls merely switch it on or
  // off. Hiding before it was ever shown does nothing.
  if (!preview_ && show) preview_ = Instantiate(_bossPreview)->Get<PreviewStage>();
  if (!preview_) return;
  preview_->Owner().SetActive(show);
  if (show) preview_->ShowEnemies(std::array{DataManager::GetBossRaidCurrentBossId()});
}

// ---- what it leads to ----

void BossRaidLayer::OnPlayButtonClicked() {
  const auto layers = LayerManager::Instance();
  // The lobby may have been open when the season ran out, so the wait is checked at the tap as
  // well as on entry. Returning here comes before EnterForTicket, which is given the function that
  // consumes the ticket.
  if (int64_t seconds; DataManager::IsBossRaidSeasonWaiting(seconds))
    return layers->ShowFeedbackLayer(TextUtility::GetI2("ui_boss_raid_season_tallying"));
  EnterForTicket(GameModeType::BossRaid, Ticket, DataManager::ConsumeBossRaidTickets);
}

void BossRaidLayer::OnShowBossRaidMission() {
  TogglePreviewBoss(false);
  // The callback holds a Ref and tests it, because the lobby may be gone by the time the page
  // closes. The mark is refreshed since a reward may have been claimed there.
  LayerManager::Instance()->ShowBossRaidMissionLayer([self = Ref<BossRaidLayer>(this)] {
    if (!self) return;
    self->TogglePreviewBoss(true);
    self->UpdateMissionNotify();
  });
}

void BossRaidLayer::OnShowBossRaidShop() {
  TogglePreviewBoss(false);
  LayerManager::Instance()->ShowBossRaidShopLayer([self = Ref<BossRaidLayer>(this)] {
    if (self) self->TogglePreviewBoss(true);
  });
}

void BossRaidLayer::OnShowBossRaidLeaderboard() {
  const auto layers = LayerManager::Instance();
  // At least one match in this season is required before the ranks open. The check precedes the
  // hiding of the preview, so a refusal leaves the boss in view.
  if (DataManager::GetBossRaidSeasonPlayCount() < 1)
    return layers->ShowFeedbackLayer(TextUtility::GetI2("ui_not_enough_play_season"));
  TogglePreviewBoss(false);
  layers->ShowLeaderBoardLayer(LeaderboardType::DamageBossRaid);  // which calls it back
}

void LayerManager::ShowBossRaidLayer() {
  if (int64_t secondsLeft; DataManager::IsBossRaidSeasonWaiting(secondsLeft)) return ShowSeasonWaiting(secondsLeft);
  Open<BossRaidLayer>(LayerType::BossRaidLayer);
}

}  // namespace game
