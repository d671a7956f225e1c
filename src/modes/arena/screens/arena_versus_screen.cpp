/*
 * Presents both fighters before the fight. SetUp fills faces, powers and weapons, then
 * PlayVersusIntro puts both sides at rest, shows the screen at once and starts Intro, which waits
 * for Delay before it plays the slides and the title. Slides and fade run as tweens that are
 * cancelled before a new one starts, so two never pull at the same value.
 */
#include "modes/arena/screens/arena_versus_screen.h"

#include "config/equipment_slot_catalog.h"
#include "core/number_texts.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "modes/arena/arena_opponents.h"
#include "save/records/arena_opponent_data.h"
#include "save/records/player_data.h"

COMPONENT(game::UIXPositionAnimation)
COMPONENT(game::ArenaVersusScreen)

namespace game {

// ---- a side that slides in ----

void UIXPositionAnimation::SetX(float x) {
  RectTransform* const rect = RectTransform::Of(Owner());
  rect->SetAnchoredPosition({x, rect->AnchoredPosition().y});
}

void UIXPositionAnimation::ResetToStartPosition() {
  slide_.Cancel();
  // This is the end of the slide, not its beginning: the element stands here until Play throws it
  // back to startX.
  SetX(endX);
}

void UIXPositionAnimation::Play() {
  if (!IsRunning()) return;
  slide_.Cancel();
  slide_ = Tween(0.0f, 1.0f, duration).EndsWith(this).Run([this](float time) {
    // The curve may leave the range 0 to 1. From -300 to 100, a curve value of 0.5 gives -100 and
    // 1.1 gives 140, a little past its rest.
    SetX(LerpUnclamped(startX, endX, speedCurve.At(time)));
  });
}

// ---- the screen ----

void ArenaVersusScreen::SetUp(const PlayerData* user, const ArenaOpponentData* opponent) {
  const float power = user ? ArenaOpponents::GetCurrentPlayerCP() : 0;  // as in the lobby, and measured as theirs
  const auto showPower = [](const Side& side, float value) {
    if (side.CP) side.CP->SetText(InfinityHelper::FormatValue(value));
  };
  User.Fighter.ShowPlayer();
  Opponent.Fighter.ShowOpponent(opponent);
  showPower(User, power);
  showPower(Opponent, opponent ? opponent->CombatPower : power);
  const SavedList<Saved<SlotEquipment>> worn = user ? user->SlotEquipments : SavedList<Saved<SlotEquipment>>();
  ShowWeapons(User, worn);
  ShowWeapons(Opponent, opponent ? opponent->SlotEquipments : worn);
}

// The place moves on only after a picture is shown, so weapon, armour, weapon fill the first two
// places without a gap. Places left over are switched off.
void ArenaVersusScreen::ShowWeapons(const Side& side, const SavedList<Saved<SlotEquipment>>& slots) {
  auto place = side.Equipment.begin();
  for (const Saved<SlotEquipment>& slot : slots) {
    if (place == side.Equipment.end()) return;
    const bool isWeapon = slot && EquipmentSlotCatalog::IsWeaponSlot(slot->SlotID);
    if (!isWeapon || !(*place)->Show(EquipmentType::Weapon, slot->EquipmentId)) continue;
    (*place++)->Owner().SetActive(true);
  }
  for (; place != side.Equipment.end(); ++place) (*place)->Owner().SetActive(false);
}

void ArenaVersusScreen::PlayVersusIntro() {
  User.SpriteAnim->ResetToStartPosition();
  Opponent.SpriteAnim->ResetToStartPosition();
  if (TypoAnimation) TypoAnimation->Play("Wait");
  SetVisible(true);
  // Stops an intro that is still waiting, or its slides would start in the middle of this one.
  intro_.Stop();
  intro_ = StartRoutine(Intro());
}

Task<> ArenaVersusScreen::Intro() {
  co_await Seconds(Delay);
  User.SpriteAnim->Play();
  Opponent.SpriteAnim->Play();
  if (TypoAnimation) TypoAnimation->Play("Versus");
}

void ArenaVersusScreen::Strike() { SoundManager::Play(strikeSound); }

// It is there at once, and goes softly.
void ArenaVersusScreen::SetVisible(bool isVisible) {
  constexpr float Going = 0.25f;
  fade_.Cancel();
  fade_ = Tween(ThisCanvasGroup->Alpha(), isVisible ? 1.0f : 0.0f, isVisible ? 0 : Going)
              .EndsWith(this)
              .Run([this](float alpha) { ThisCanvasGroup->SetAlpha(alpha); });
}

}  // namespace game
