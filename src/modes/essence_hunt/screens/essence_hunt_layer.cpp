/*
 * Drives the lobby of the hunt around one piece of state, difficulty_. Whenever it is set,
 * SetupUI() looks up its configuration again and redraws the sign, the strength, the chests, the
 * enemies on the stage and both buttons. A difficulty without configuration can still be selected,
 * but shows no strength, chests or enemies. Playing and sweeping both cost a ticket, and sweeping
 * is offered only for a completed difficulty.
 */
#include "modes/essence_hunt/screens/essence_hunt_layer.h"

#include <algorithm>

#include "config/game_constant.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "modes/essence_hunt/essence_hunt_rules.h"
#include "modes/match/ticket_deals.h"
#include "playerdata/modes/data_manager_essence_hunt.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::EssenceHuntLayer)

namespace game {
namespace {

constexpr auto Ticket = RewardType::EssenceHuntTicket;
constexpr GameDifficulty Easiest = GameDifficulty::Normal, Hardest = GameDifficulty::Nightmare;

const char* TermOf(GameDifficulty difficulty) {
  // Indexed by the number of the difficulty, with no bound check: a new difficulty needs its term
  // here, at the same place. ChangeDifficulty() keeps the number within the table.
  constexpr const char* Terms[] = {"ui_normal", "ui_normal", "ui_hard", "ui_very_hard", "ui_nightmare"};
  return Terms[static_cast<size_t>(difficulty)];
}

// The strongest first: who guards the chests, then who comes in packs.
std::vector<int> EnemiesOf(const EssenceHuntDifficultyConfig& difficulty) {
  // Each enemy is listed once, where it first appears: bosses 7 and 9 with packs of 3, 7 and 3
  // give 7, 9, 3. Ids of 0 or less are left out.
  std::vector<int> enemies;
  const auto add = [&enemies](int id) {
    if (id > 0 && !std::ranges::count(enemies, id)) enemies.push_back(id);
  };
  for (const EssenceHuntRewardMilestoneConfig& milestone : difficulty.RewardMilestones) add(milestone.BossSpawnId);
  for (const EssenceHuntSpawnPhaseConfig& phase : difficulty.SpawnPhases)
    std::ranges::for_each(phase.EnemySpawnIds, add);
  return enemies;
}

}  // namespace

void EssenceHuntLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(_difficultyLeftButton, &EssenceHuntLayer::OnDifficultyLeftButtonClicked);
  OnClick(_difficultyRightButton, &EssenceHuntLayer::OnDifficultyRightButtonClicked);
  _playButton->Sells([] { return Price{.Kind = Ticket, .Amount = 1}; },
                     [this](const Price&) { OnPlayButtonClicked(); });
  // Whether a sweep remains is looked up whenever the price is asked for, not fixed at creation,
  // so Refresh() can pick up a change.
  _sweepButton->Sells(
      [] { return Price{.Kind = Ticket, .Amount = 1, .CanBeHad = DataManager::HasEssenceHuntRepeatSweepRemaining()}; },
      [this](const Price&) { OnSweepButtonClicked(); });
}

void EssenceHuntLayer::RegisterEvents() {
  Listen(GameEvents::OnEssenceHuntTicketChange, &EssenceHuntLayer::UpdateSweepButtonVisibility);
  Listen(GameEvents::OnDailyWeeklyQuestReset, &EssenceHuntLayer::UpdateSweepButtonVisibility);  // he looks at midnight
}

void EssenceHuntLayer::InitLayer() {
  // SetupUI() names no position for the strip, so index 0 is passed here on opening. A change of
  // difficulty calls SetupUI() alone.
  milestones->ShowMilestones({}, 0);
  SetupUI();
}

void EssenceHuntLayer::HideLayer() {
  LayerBase::HideLayer();
  // The stage is an object of its own, made in ShowStage(), so it is switched off separately. It
  // is kept for the next visit.
  if (preview_) preview_->Owner().SetActive(false);
}

void EssenceHuntLayer::SetupUI() {
  const EssenceHuntDifficultyConfig* const difficulty = EssenceHunt::Find(difficulty_);
  // Sprites start with difficulty 1 at index 0. A difficulty of 0 would wrap to a huge index, fail
  // the check and leave the picture as it was.
  const size_t sign = static_cast<size_t>(difficulty_) - 1;
  if (sign < _difficultySprites.size()) _difficultyImage->SetSprite(_difficultySprites[sign]);
  _difficultyText->SetText(TextUtility::InCapitals(TermOf(difficulty_)));
  _difficultyLeftButton->Owner().SetActive(difficulty_ > Easiest);
  _difficultyRightButton->Owner().SetActive(difficulty_ < Hardest);
  _textNotiContainer->SetActive(difficulty != nullptr);
  if (difficulty) ShowStrength(difficulty->StatsScale);
  milestones->ShowMilestones(difficulty ? EssenceHunt::ChestsOf(*difficulty) : std::vector<MilestoneChest>());
  ShowStage();
  _playButton->Refresh();
  UpdateSweepButtonVisibility();
}

void EssenceHuntLayer::ShowStrength(float factor) {
  constexpr const char* Terms[] = {"ui_enemy_damage", "ui_enemy_health"};
  // The shorter of the two lists decides, so a missing or extra text does no harm. Damage and
  // health show the same factor, as the hunt has one scale for both.
  for (size_t i = 0; i < _notiTexts.size() && i < std::size(Terms); ++i)
    _notiTexts[i]->SetText(FormatLocal("{0} x{1}", TextUtility::GetI2(Terms[i]), factor));
}

void EssenceHuntLayer::ShowStage() {
  // Made on first use and reused after that; later calls only switch it on and change who stands
  // there.
  if (!preview_) preview_ = Instantiate(enemyPreview)->Get<PreviewStage>();
  preview_->Owner().SetActive(true);
  const EssenceHuntDifficultyConfig* const difficulty = EssenceHunt::Find(difficulty_);
  preview_->ShowEnemies(difficulty ? EnemiesOf(*difficulty) : std::vector<int>());
}

void EssenceHuntLayer::UpdateSweepButtonVisibility() {
  const bool isCompleted = DataManager::IsEssenceHuntDifficultyCompleted(difficulty_);
  _sweepButton->Owner().SetActive(isCompleted);
  _remainingSweepText->Owner().SetActive(isCompleted);
  // The text is filled even while hidden, so it is already right when a completed difficulty makes
  // it visible.
  _remainingSweepText->SetText(SweepsLeft(Ticket, DataManager::GetEssenceHuntRepeatSweepMaxPerDay()));
  _sweepButton->Refresh();
}

// ---- another difficulty ----

void EssenceHuntLayer::ChangeDifficulty(int by) {
  // The step is clamped to the ends: one more after the hardest stays at the hardest. The arrows
  // are hidden there as well, in SetupUI().
  difficulty_ = std::clamp(static_cast<GameDifficulty>(static_cast<int>(difficulty_) + by), Easiest, Hardest);
  SetupUI();
  PlayEntrance();
}

void EssenceHuntLayer::PlayEntrance() {
  constexpr float Length = 0.25f, Overshoot = 1.5f, Stagger = 0.06f, SmallSign = 0.75f, SmallLine = 0.8f;
  entrances_[0].Play({{.seconds = Length,
                       .overshoot = Overshoot,
                       .parts = {{RectTransform::Of(_difficultyImage->Owner()), {}, SmallSign}}}});
  // Slot 0 belongs to the sign, so text 0 takes slot 1 with no delay and text 1 takes slot 2 after
  // 0.06 seconds. With three slots, further texts appear without an entrance.
  for (size_t i = 0; i < _notiTexts.size() && i + 1 < entrances_.size(); ++i)
    entrances_[i + 1].Play({{.delay = Stagger * static_cast<float>(i),
                             .seconds = Length,
                             .overshoot = Overshoot,
                             .isSoft = true,
                             .parts = {{RectTransform::Of(_notiTexts[i]->Owner()), {}, SmallLine}}}});
}

// ---- what it leads to ----

void EssenceHuntLayer::OnPlayButtonClicked() {
  // The function that consumes tickets is handed over, not called, so nothing is spent at this
  // point.
  EnterForTicket(GameModeType::EssenceHunt, Ticket, DataManager::ConsumeEssenceHuntTickets, difficulty_);
}

void EssenceHuntLayer::OnSweepButtonClicked() {
  const EssenceHuntDifficultyConfig* const difficulty = EssenceHunt::Find(difficulty_);
  const RewardItems rewards = difficulty ? EssenceHunt::RewardsOf(*difficulty) : RewardItems();
  // Completion is asked again at the click, not taken from the button being visible. Without
  // rewards SweepForTicket() is not reached, so nobody pays a ticket for nothing.
  if (DataManager::IsEssenceHuntDifficultyCompleted(difficulty_) && !rewards.empty())
    SweepForTicket(Ticket, DataManager::GetEssenceHuntRepeatSweepMaxPerDay(), rewards,
                   GameConstant::essencehunt_repeat_sweep_reward);
  // The sweep may have used up a ticket or one of the day's sweeps, so the count and the button
  // are drawn anew.
  UpdateSweepButtonVisibility();
}

void LayerManager::ShowEssenceHuntLayer() {
  Open<EssenceHuntLayer>(LayerType::EssenceHuntLayer);
  ShowTopbarLayer();
}

}  // namespace game
