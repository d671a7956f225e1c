/*
 * Compares a player's stats before and after a deed and shows the differences as short-lived
 * lines. A snapshot from CaptureCurrentPlayerStats goes into BuildCurrentPlayerStatChanges, and
 * the resulting list opens StatChangeLayer. The layer hands the list to the group, which gives
 * each change a display, and then starts the animation. When the fade ends, AnimCompleted closes
 * the layer, and hiding it clears the lines.
 */
#include "screens/inventory/stat_change_layer.h"

#include <algorithm>
#include <cmath>

#include "config/assets/economy_assets.h"
#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "screens/inventory/player_numbers.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::StatChangeDisplay)
COMPONENT(game::StatChangeDisplayGroup)
COMPONENT(game::StatChangeAnim)
COMPONENT(game::StatChangeLayer)

namespace game {

// ---- what it tells of ----

namespace {

// The sign of attacks stands for the combat power.
constexpr StatType Told[] = {StatType::MaxHealth,    StatType::Attack,        StatType::HealthRegen,
                             StatType::PierceAttack, StatType::MagicAttack,   StatType::SlashAttack,
                             StatType::StrikeAttack, StatType::StrikeDefense, StatType::SlashDefense,
                             StatType::MagicDefense, StatType::PierceDefense};

// Drops the sign; arrow and colour tell a gain from a loss.
std::string AmountOf(float change) { return NumberDisplayUtility::FormatCompactValue(std::abs(change)); }

}  // namespace

float StatChangeLayer::GetCurrentStatValue(StatType stat) {
  const auto& player = DataManager::PlayerData;
  if (!player || std::ranges::find(Told, stat) == std::end(Told)) return 0;
  return stat == StatType::Attack ? PlayerNumbers::CombatPower(*player) : PlayerNumbers::FinalStat(*player, stat);
}

std::optional<PlayerStatSnapshot> StatChangeLayer::CaptureCurrentPlayerStats() {
  if (!DataManager::PlayerData) return {};
  std::map<StatType, float> values;
  for (const StatType stat : Told) values[stat] = GetCurrentStatValue(stat);
  return PlayerStatSnapshot(std::move(values));
}

std::vector<StatChangeData> StatChangeLayer::BuildCurrentPlayerStatChanges(const PlayerStatSnapshot& previous) {
  std::vector<StatChangeData> changes;
  if (!DataManager::PlayerData) return changes;
  for (const StatType stat : Told) {
    float before = 0;
    const float now = GetCurrentStatValue(stat);
    // Compares the texts as a player would read them, so a difference that is written the same as
    // 0 gets no line. A stat missing from the snapshot is skipped too.
    const bool isNoticeable = previous.TryGetValue(stat, before) && AmountOf(now - before) != AmountOf(0);
    if (isNoticeable) changes.push_back({stat, now, before});
  }
  return changes;
}

// ---- the screen ----

void StatChangeLayer::OnCreated() {
  LayerBase::OnCreated();
  if (statChangeAnim) statChangeAnim->AnimCompleted.Add(this, &LayerBase::Close);
}

void StatChangeLayer::InitLayer(const std::vector<StatChangeData>& changes) {
  if (!statChangeDisplayGroup) return;
  statChangeDisplayGroup->Setup(changes);
  const bool isOnPage = LayerManager::Instance()->IsWorldCovered();
  // With three changes on a page the group stands at higherWhenMany, with two at height 0. Off a
  // page it only moves sideways, however many there are.
  const Vector2 onPage{0, changes.size() > 2 ? higherWhenMany : 0};
  RectTransform::Of(statChangeDisplayGroup->Owner())->SetAnchoredPosition(isOnPage ? onPage : Vector2{asideInWorld, 0});
  SoundManager::Play(AudioClipName::LevelUp);
  if (statChangeAnim) statChangeAnim->PlayAnim();
}

void StatChangeLayer::HideLayer() {
  if (statChangeDisplayGroup) statChangeDisplayGroup->Clear();
  LayerBase::HideLayer();
}

// ---- its lines ----

void StatChangeDisplay::Setup(const StatChangeData& change) {
  if (!currentDpsText || !dpsChangeText) return;
  const float difference = change.NewValue - change.OldValue;
  // Index into both colors and arrows: 0 for a gain or no difference, 1 for a loss. Going from 120
  // to 90 gives -30, so look is 1 and the amount is written from 30.
  const size_t look = difference >= 0 ? 0 : 1;
  currentDpsText->SetText(NumberDisplayUtility::FormatCompactValue(change.NewValue));
  dpsChangeText->SetText(AmountOf(difference));
  const RewardItemSO* const signs = Config().RewardItemSO.Get();
  // The stat's number is used unchanged as a reward type, so the icon is right only while the two
  // enums agree.
  if (statIcon && signs) statIcon->SetSprite(signs->GetIcon(static_cast<RewardType>(change.statType), 0));
  if (look < colors.size()) dpsChangeText->SetColor(colors[look]);
  if (!arrowImage || look >= arrows.size()) return;
  arrowImage->SetSprite(arrows[look]);
  if (look < colors.size()) arrowImage->SetColor(colors[look]);
}

void StatChangeDisplayGroup::Setup(const std::vector<StatChangeData>& changes) {
  Owner().SetActive(!changes.empty() || !hideGroupWhenEmpty);
  if (statChangeDisplays.empty()) return;
  // Held by value, since push_back may move the vector's storage.
  const Ref<StatChangeDisplay> first = statChangeDisplays[0];
  while (statChangeDisplays.size() < changes.size())
    statChangeDisplays.push_back(Instantiate(first, first->Owner().Parent()));
  // The pool never shrinks: after a list of three, a list of one hides the other two displays.
  for (size_t i = 0; i < statChangeDisplays.size(); ++i) {
    statChangeDisplays[i]->Owner().SetActive(i < changes.size());
    if (i < changes.size()) statChangeDisplays[i]->Setup(changes[i]);
  }
}

// ---- how it comes and goes ----

void StatChangeAnim::PlayAnim() {
  // Must come before rest_ is read below. It puts an interrupted run back in its place; otherwise
  // a restart would take a halfway position for the resting one.
  Reset();
  if (!canvasGroup) return;
  const auto plan = [this](float seconds, float delay = 0, Ease ease = Ease::Linear) {
    return TweenPlan{.seconds = std::max(seconds, 0.0f),
                     .delay = std::max(delay, 0.0f),
                     .ease = ease,
                     .unscaled = useUnscaledTime,
                     .owner = this,
                     .hasOwner = true};
  };
  // Resets before telling the listeners, so they find the animation already at rest. This also
  // stops the move, even partway: with the default times the fade lasts 0.2 + 1 + 0.25 = 1.45
  // seconds, the move 0.3 + 1 + 0.3 = 1.6.
  const auto end = [this] {
    Reset();
    AnimCompleted();
  };
  fade_ = Sequence()
              .Append(plan(fadeInDuration), [this](float t) { canvasGroup->SetAlpha(t); })
              .Append(plan(fadeOutDuration, visibleDuration), [this](float t) { canvasGroup->SetAlpha(1 - t); })
              .OnEnd(end)
              .Run();
  if (!enablePositionAnim || !rectTransform) return;
  rest_ = rectTransform->AnchoredPosition();
  // With the default offsets it climbs from 100 below the resting place to it, waits, and then
  // climbs 50 above.
  move_ = Sequence()
              .Append(plan(moveUpDuration1, 0, moveEase), [this](float t) { ShowAt(startYOffset * (1 - t)); })
              .Append(plan(moveUpDuration2, pauseDuration, moveEase), [this](float t) { ShowAt(endYOffset * t); })
              .Run();
}

void StatChangeAnim::ShowAt(float offset) {
  // Offsets count from rest_, not from the current position, so steps never add up.
  if (rest_) rectTransform->SetAnchoredPosition(*rest_ + Vector2{0, offset});
}

void StatChangeAnim::Reset() {
  fade_.Cancel();
  move_.Cancel();
  if (canvasGroup) canvasGroup->SetAlpha(0);
  // Needs rest_, so the place is restored before it is forgotten.
  ShowAt(0);
  rest_.reset();
}

// ---- how it opens ----

void LayerManager::ShowStatChangeLayer(const std::vector<StatChangeData>& statChanges) {
  // An empty list also takes down lines still on show from an earlier change.
  if (statChanges.empty())
    HideStatChangeLayer();
  else
    Open<StatChangeLayer>(LayerType::StatChange, statChanges);
}
std::optional<PlayerStatSnapshot> LayerManager::CapturePlayerStatSnapshot() const {
  return StatChangeLayer::CaptureCurrentPlayerStats();
}
void LayerManager::ShowPlayerStatChangeLayer(const std::optional<PlayerStatSnapshot>& previousStats) {
  ShowStatChangeLayer(previousStats ? StatChangeLayer::BuildCurrentPlayerStatChanges(*previousStats)
                                    : std::vector<StatChangeData>());
}
void LayerManager::HideStatChangeLayer() { HideLayer(LayerType::StatChange); }

}  // namespace game
