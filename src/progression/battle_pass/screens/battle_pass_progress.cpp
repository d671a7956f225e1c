/*
 * Draws a battle pass standing, meaning a level and the experience gained within it, and animates
 * the way from one standing to a later one. Show sets bar, texts and track line together.
 * FillLevel calls it each frame with a rising value, and Fill strings the levels together with
 * Celebrate between them. The frame loop and the tween run on unscaled time, so a changed time
 * scale doesn't slow them.
 */
#include "progression/battle_pass/screens/battle_pass_progress.h"

#include <algorithm>

#include "config/assets/economy_assets.h"
#include "core/sound_manager.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/base/tween.h"
#include "engine/text/local_format.h"
#include "progression/battle_pass/battle_pass_manager.h"

COMPONENT(game::BattlePassProgress)

namespace game {

BattlePassProgress::Standing BattlePassProgress::Present() {
  const auto pass = BattlePassManager::Instance();
  return {pass->GetCurrentLevel(), pass->GetCurrentExp()};
}

void BattlePassProgress::Show(Standing at) {
  const int top = DataManager::GetBattlePassMaxLevel();
  // At least 1, because it divides below.
  const int required = std::max(DataManager::GetBattlePassExpRequired(at.level), 1);
  const bool isAtTheTop = at.level >= top;
  const int exp = isAtTheTop ? required : std::clamp(at.exp, 0, required);
  const float part = static_cast<float>(exp) / static_cast<float>(required);
  expProgressBar->SetValue(part);
  expText->SetText(FormatLocal("{0}/{1}", exp, required));
  nextLevelText->SetText(FormatLocal("{0}", std::min(at.level + 1, top)));

  // The line runs from the middle of one level to that of the next, and ends at the last.
  const float rows = static_cast<float>(at.level) - 0.5f + (isAtTheTop ? 0 : part);
  // Level 3 with 50 of 100 experience gives 3 - 0.5 + 0.5 = 3 row heights below the top padding.
  // Level 0 without experience gives -0.5, so the length is kept from going negative.
  const float length = std::max(rewardTrack->PaddingTop() + rewardTrack->RowHeight() * rows, 0.0f);
  trackLineFill->SetSizeDelta({trackLineFill->SizeDelta().x, length});
}

void BattlePassProgress::Celebrate() {
  SoundManager::Play(AudioClipName::LevelUp);
  // The parent is scaled, so whatever else hangs under it swells together with the number.
  const Ref<SceneObject> sign(nextLevelText->Owner().Parent());
  Tween(1.4f, 1.0f, 0.4f).With(Ease::OutBack).Unscaled().EndsWith(sign).Run([sign](float scale) {
    sign->SetLocalScale(Vector3::One() * scale);
  });
}

Task<> BattlePassProgress::Fill(Standing from, Standing to, CancelToken end) {
  if (from.level == to.level) co_await FillLevel(to.level, from.exp, to.exp, end);
  // From {2, 15} to {4, 5}: level 2 fills from 15, level 3 from 0, each followed by a celebration,
  // and then {4, 5} is shown.
  for (; from.level < to.level; from = {from.level + 1, 0}) {
    co_await FillLevel(from.level, from.exp, DataManager::GetBattlePassExpRequired(from.level), end);
    Show({from.level + 1, 0});
    Celebrate();
    co_await RealSeconds(0.08, end);
  }
  // Sets the exact end, since the loop in FillLevel stops before it has shown the full value.
  Show(to);
}

Task<> BattlePassProgress::FillLevel(int level, int from, int to, CancelToken end) {
  // Even with a field of 0 or less, the loop runs at least once.
  const float duration = std::max(progressAnimationDuration, 0.01f);
  for (float time = 0; time < duration; time += Time::UnscaledDelta()) {
    const float part = Apply(Ease::OutQuad, time / duration);
    Show({level, RoundHalfToEven(Lerp(static_cast<float>(from), static_cast<float>(to), part))});
    co_await NextFrame(end);
  }
}

}  // namespace game
