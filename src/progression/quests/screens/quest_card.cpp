/*
 * Fills one quest card from a quest, its progress and a look that the caller has chosen; the card
 * judges nothing by itself and passes a touch on its button out through OnClaim.
 */
#include "progression/quests/screens/quest_card.h"

#include <algorithm>

#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "progression/quests/quest_texts.h"

COMPONENT(game::QuestCard)

namespace game {

void QuestCard::OnCreated() {
  claimButton->onClick.Add(
      this, [this] { OnClaim(); }, 1);
}

void QuestCard::Show(const QuestData& quest, int progress, Look look) {
  questImage->SetSprite(PictureOf(quest));
  descriptionText->SetText(DescriptionOf(quest));
  rewards->SetRewards(quest.NormalRewards);
  if (pointsText) pointsText->SetText(FormatLocal("{0}", quest.ActivityPointReward));

  progressText->SetText(FormatLocal("{0:N0}/{1:N0}", progress, quest.TargetCount));
  // At least 1, so that a target of 0 doesn't leave the bar without a range.
  _progressSlider->SetMaxValue(static_cast<float>(std::max(quest.TargetCount, 1)));
  _progressSlider->SetValue(static_cast<float>(progress));
  _progressSlider->Owner().SetActive(look != Look::Claimable);
  claimButton->Owner().SetActive(look == Look::Claimable);

  // The look is the index into both lists: Claimable is 2, so grounds[2] is set and of the signs
  // only signs[2] stays on.
  const auto chosen = static_cast<size_t>(look);
  if (chosen < grounds.size()) _backgroundImage->SetSprite(grounds[chosen]);
  for (size_t i = 0; i < signs.size(); ++i)
    if (signs[i]) signs[i]->SetActive(i == chosen);
}

}  // namespace game
