#include "devtools/showcases/character_mods_switcher.h"

#include "engine/base/register.h"
#include "engine/screen/input.h"

COMPONENT(game::CharacterModsSwitcher)

namespace game {

// The one that goes first: what it leaves behind is not the other's.
void CharacterModsSwitcher::OnUpdate() {
  if (!Input::WasPressed("M") || !speedMod || !flightMod) return;
  isSpeedy_ = !isSpeedy_;
  (isSpeedy_ ? flightMod : speedMod)->SetActive(false);
  (isSpeedy_ ? speedMod : flightMod)->SetActive(true);
}

}  // namespace game
