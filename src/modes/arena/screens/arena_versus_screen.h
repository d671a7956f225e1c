// Before the fight: who meets whom, and with what weapons. Both sides slide in, and "VS" strikes between them.
#pragma once
#include <vector>

#include "engine/base/ease.h"
#include "engine/base/tween.h"
#include "engine/motion/animator.h"
#include "engine/screen/canvas.h"
#include "engine/sound/sound.h"
#include "modes/arena/screens/fighter_sign.h"
#include "save/records/equipment.h"
#include "ui/items/equipment_picture.h"

namespace game {

struct PlayerData;

// Slides its element in from the side.
class UIXPositionAnimation final : public Component {
 public:
  void ResetToStartPosition();  // where it rests
  void Play();
  void OnDisabled() override { slide_.Cancel(); }

 private:
  void SetX(float x);

  float startX = -300, endX = 100;  // it rests at the second
  float duration = 0.5f;
  Curve speedCurve = Curve::EaseInOut(0, 0, 1, 1);
  DESCRIBE(UIXPositionAnimation, startX, endX, duration, speedCurve)
  TweenHandle slide_;
};

class ArenaVersusScreen final : public Component {
 public:
  void SetUp(const PlayerData* user, const ArenaOpponentData* opponent);  // without an opponent he meets himself
  void PlayVersusIntro();
  void SetVisible(bool isVisible);
  void Strike();  // its clip calls it when the letters land

 private:
  struct Side {
    FighterSign Fighter;
    Ref<Text> CP;
    std::vector<Ref<EquipmentPicture>> Equipment;
    Ref<UIXPositionAnimation> SpriteAnim;
    DESCRIBE(Side, Fighter, CP, Equipment, SpriteAnim)
  };
  static void ShowWeapons(const Side& side, const SavedList<Saved<SlotEquipment>>& slots);
  Task<> Intro();

  float Delay = 0.5f;  // seconds
  Ref<CanvasGroup> ThisCanvasGroup;
  Side User, Opponent;
  Ref<Animator> TypoAnimation;
  Ref<SoundClip> strikeSound;
  DESCRIBE(ArenaVersusScreen, Delay, ThisCanvasGroup, User, Opponent, TypoAnimation, strikeSound)
  CALLABLE(ArenaVersusScreen, Strike)
  Routine intro_;
  TweenHandle fade_;
};

}  // namespace game
