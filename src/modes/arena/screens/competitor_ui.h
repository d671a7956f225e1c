// Somebody to challenge: how strong he is, and what the fight is worth.
#pragma once
#include <string>

#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "save/records/arena_opponent_data.h"
#include "ui/widgets/price_button.h"

namespace game {

class CompetitorUI : public Component {
 public:
  // Needed before either button is of use, as both work from opponent_, which is set here alone.
  void SetData(const ArenaOpponentData& opponent);

  void OnCreated() override;

 private:
  void Challenge();
  void ShowProfile();

  // The two stat images are switched off when no sign is found for them.
  Ref<Image> _avtImage, _highestDamageStatImage, _highestDefenseStatImage;
  Ref<Text> _nameText, _combatPower, _rankPoint, _winPointText, _losePointText;
  Ref<PriceButton> _challengeButton;
  Ref<Button> _profileButton;
  // SetData puts these on the texts each time, so a colour set on a text itself is lost.
  Color _winPointColor{0.2f, 0.85f, 0.3f, 1}, _losePointColor{0.9f, 0.25f, 0.25f, 1};
  DESCRIBE(CompetitorUI, _avtImage, _highestDamageStatImage, _highestDefenseStatImage, _nameText, _combatPower,
           _rankPoint, _winPointText, _losePointText, _challengeButton, _profileButton, _winPointColor, _losePointColor)
  ArenaOpponentData opponent_;
};

}  // namespace game
