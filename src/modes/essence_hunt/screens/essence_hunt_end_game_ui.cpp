/*
 * Shows the result of a hunt once its mode reports the end. OnGameEnded leads through TellEnd() to
 * ShowEnd(), which fills the panel from the mode's score and difficulty and then reveals it. The
 * exit button only asks the mode to finish and hides the panel; the lobby and the rewards are
 * opened in Leave(). Hide() also stops a running reveal, so a closed panel does not go on
 * appearing.
 */
#include "modes/essence_hunt/screens/essence_hunt_end_game_ui.h"

#include <algorithm>

#include "engine/base/register.h"
#include "modes/essence_hunt/essence_hunt_rules.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"
#include "ui/ui_utility.h"

COMPONENT(game::EssenceHuntEndGameUI)

namespace game {
namespace {

const char* TermOf(EssenceHuntEndReason reason) {
  switch (reason) {
    case EssenceHuntEndReason::PlayerDied: return "ui_essence_hunt_reason_died";
    case EssenceHuntEndReason::TimeUp: return "ui_essence_hunt_reason_timeup";
    case EssenceHuntEndReason::ReachedFinalStage: return "ui_essence_hunt_reason_completed";
  }
  return "";
}

// Also of chests with nothing in them.
int HighestScore(const EssenceHuntDifficultyConfig* difficulty) {
  // The maximum is searched for, so the milestones need not be sorted for this. Without a
  // difficulty it stays 0, which UpdateScoreUI() shows as an empty bar.
  int highest = 0;
  if (difficulty)
    for (const EssenceHuntRewardMilestoneConfig& milestone : difficulty->RewardMilestones)
      highest = std::max(highest, milestone.ScoreThreshold);
  return highest;
}

}  // namespace

void EssenceHuntEndGameUI::OnCreated() {
  TimedEndScreen::OnCreated();
  exitButton->onClick.Add(this, &EssenceHuntEndGameUI::OnExitButtonClicked);
}

void EssenceHuntEndGameUI::OnEnabled() {
  // Closed before the base class does its part, so that this cannot undo anything the base shows.
  Hide();
  TimedEndScreen::OnEnabled();
}
void EssenceHuntEndGameUI::OnDisabled() {
  reveal_.Stop();
  TimedEndScreen::OnDisabled();
}

void EssenceHuntEndGameUI::Follow() {
  TimedEndScreen::Follow();
  Hear(&EssenceHuntMode::OnGameEnded, &EssenceHuntEndGameUI::HandleGameEnded);
}

void EssenceHuntEndGameUI::Hide() {
  reveal_.Stop();
  HideQuestions();
  UI_Utility::Switch(endGamePanel, false);
}

void EssenceHuntEndGameUI::HandleGameEnded(EssenceHuntEndReason reason) {
  // The reason is captured by value, so the callback stays valid after this handler has returned.
  TellEnd([this, reason] { ShowEnd(reason); });
}

void EssenceHuntEndGameUI::ShowEnd(EssenceHuntEndReason reason) {
  const bool isCompleted = reason == EssenceHuntEndReason::ReachedFinalStage;
  if (const auto layers = LayerManager::Instance()) layers->HideTopBarLayer();
  UI_Utility::Switch(endGamePanel, true);
  UI_Utility::Switch(light, isCompleted);
  // Three outcomes, three sounds: all stages done, the hero dead, and otherwise the time run out.
  PlayEnd(isCompleted ? completedSound : reason == EssenceHuntEndReason::PlayerDied ? lostSound : endSound);
  endGameTitleText->SetText(TextUtility::InCapitals("ui_end_game_tower"));
  reasonText->SetText(TextUtility::GetI2(TermOf(reason)));
  UpdateScoreUI();
  SetupRewardMilestones();
  // Comes last, when the texts and chests are in place, so that no old content is revealed.
  reveal_.Play({{0.2f, panelGroup}, {0.5f, exitGroup}}, 0.3f);
}

void EssenceHuntEndGameUI::UpdateScoreUI() {
  const int score = GetMode()->CurrentScore(), highest = HighestScore(GetMode()->CurrentDifficultyConfig());
  scoreText->SetText(std::to_string(score));
  // 150 points of 600 fill a quarter, and 700 are capped at 1. A highest score of 0 would divide
  // by zero and is caught first.
  scoreSlider->SetValue(highest < 1 ? 0 : std::min(static_cast<float>(score) / static_cast<float>(highest), 1.0f));
}

void EssenceHuntEndGameUI::SetupRewardMilestones() {
  const EssenceHuntDifficultyConfig* const difficulty = GetMode()->CurrentDifficultyConfig();
  std::vector<MilestoneChest> chests;
  if (difficulty) chests = EssenceHunt::ChestsOf(*difficulty, GetMode()->CurrentScore());
  // Counted before the chests are moved away below, and only among those shown, since ChestsOf()
  // leaves out empty ones.
  const auto reached = static_cast<size_t>(std::ranges::count(chests, true, &MilestoneChest::IsReady));
  // The index of the last opened chest: 3 reached give 2. With none reached the maximum keeps it
  // at 0, where the unsigned subtraction would otherwise wrap around. This relies on milestones
  // sorted by rising score.
  milestones->ShowMilestones(std::move(chests), std::max(reached, size_t{1}) - 1);
}

void EssenceHuntEndGameUI::OnExitButtonClicked() {
  if (GetMode()) GetMode()->RequestExitAndClaimRewards();
  Hide();
}

void EssenceHuntEndGameUI::Leave() {
  Hide();
  // Taken into a local copy before any layer is opened. The lobby comes first and the rewards
  // after it, and without a layer manager neither is shown.
  const RewardItems rewards = GetMode()->GetAccumulatedRewards();
  const auto layers = LayerManager::Instance();
  if (!layers) return;
  layers->ShowEssenceHuntLayer();
  if (!rewards.empty()) layers->ShowRewardLayer(rewards);
}

}  // namespace game
