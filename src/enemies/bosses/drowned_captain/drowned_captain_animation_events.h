// The drowned captain has cannons, on his ship or around him. They fire when he says so, are mended when he orders one to
// fire that was shot to pieces, and go under with him.
// Nothing in the game calls Cannons and Ship yet.
#pragma once
#include "enemies/bosses/boss_animation_events.h"

namespace game {

class DistanceCullableObject;
class GhostShip;
class GhostShipCannon;

enum class CannonsShootStyle { AllAtOnce = 0, OneByOne = 1 };
DESCRIBE_ENUM(CannonsShootStyle, AllAtOnce, OneByOne)

class DrownedCaptainAnimationEvents final : public BossAnimationEvents {
 public:
  void OnDrownedCaptainOrderCannonAttack();  // event of his clips

  void FireAllCannons(Ref<SceneObject> target);
  const std::vector<Ref<GhostShipCannon>>& Cannons() const { return ShipCannons; }
  Ref<GhostShip> Ship() const { return shipFloating; }

  void OnCreated() override;
  void OnEnabled() override { OnClipEvent("ShowSword"); }  // whatever he was doing when he went
  void OnStarted() override { OnSpawn(); }
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  void OnSpawn();
  void OnDeath(Ref<PlayerInstance> killer);
  void OnCullVisibilityChanged(bool visible);
  void InitSkillAttacks();
  Task<> FireCannonsOneByOneRoutine(Ref<SceneObject> target);
  bool Order(const Ref<GhostShipCannon>& cannon, const Ref<SceneObject>& target);  // false: it had to be mended

  Ref<SceneObject> fleet;             // a template: his ship with its cannons, or cannons that stand around him
  Ref<SceneObject> shipDockPosition;  // where it comes whenever he does
  float cannonHealth = 0.05f;         // part of his own
  int cannonSkillIndex = 0;           // among his projectile attacks
  CannonsShootStyle ShootStyle{};
  float oneByOneDelay = 0.5f;
  DESCRIBE_MORE(DrownedCaptainAnimationEvents, BossAnimationEvents, fleet, shipDockPosition, cannonHealth,
                cannonSkillIndex, ShootStyle, oneByOneDelay)
  CALLABLE_MORE(DrownedCaptainAnimationEvents, BossAnimationEvents, OnDrownedCaptainOrderCannonAttack)

  Ref<SceneObject> shipTransform;
  Ref<GhostShip> shipFloating;  // none: his cannons stand on the ground
  std::vector<Ref<GhostShipCannon>> ShipCannons;
  Routine salvo_;
};

}  // namespace game
