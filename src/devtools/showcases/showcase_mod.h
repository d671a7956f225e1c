// What turns the hero of a showcase into something else. It lies on an object below the character, and is switched on
// and off with it.
#pragma once
#include "config/records/attacks.h"
#include "core/prelude.h"
#include "engine/base/component.h"
#include "kinds/damage_type.h"

namespace engine {
class Animator;
class CharacterMover;
}  // namespace engine

namespace game {

class GameplayCamera;
class PlayerCharacterPureMovementController;
class PlayerInstance;
class PlayerWeaponInstance;
struct PlayerBlow;

class ShowcaseMod : public Component {
 public:
  void ApplyMoveSpeed(float speed);  // of its walk, in units a second; the camera keeps up

  void OnCreated() override;

 protected:
  // Where it is steered, by keys or by the joystick.
  float MoveAmount() const;
  Vector3 MoveDirection() const;  // level and 1 long; zero when it stands
  bool IsMoving() const { return MoveAmount() > movingThreshold; }

  void PutAt(Vector3 place);  // past whatever is in the way
  void ShowPace(float pace);  // to its animator, until the character's own steps show again

  // While a skill leads the character: no key and no thumb does.
  void TakeOver();
  void GiveBack();

  // Of its stats, as a skill; `factor`: of its attack. Without a weapon that in its hands is credited.
  PlayerBlow MakeBlow(DamageType type, float factor, AttackType kind, float knockBack,
                      const Ref<PlayerWeaponInstance>& weapon) const;

  // What the author left out is found on the character.
  Ref<PlayerInstance> player;
  Ref<PlayerCharacterPureMovementController> movementController;
  Ref<Animator> animator;
  Ref<CharacterMover> characterCollider;
  Ref<GameplayCamera> gameplayCamera;
  float baseMoveSpeed = 5;
  float boostedAnimatorMoveSpeed = 2;
  float movingThreshold = 0.01f;
  DESCRIBE(ShowcaseMod, player, movementController, animator, characterCollider, gameplayCamera, baseMoveSpeed,
           boostedAnimatorMoveSpeed, movingThreshold)

 private:
  bool isLed_ = false, wasExternal_ = false;
};

}  // namespace game
