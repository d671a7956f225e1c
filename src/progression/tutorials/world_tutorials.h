// Tutorials that lead the hero through the world. The first three are a new player's first minutes.
#pragma once
#include <optional>
#include <string>

#include "progression/tutorials/tutorial_base.h"
#include "progression/tutorials/way_mark.h"

namespace game {

class BonfireRegenZone;
class TeleportTutorialGate;

// Until the player steers for the first time.
class TutorialMove final : public TutorialBase {
 public:
  void Initialize() override { Say(says); }
  void OnUpdate() override;

 private:
  std::string says;
  DESCRIBE_MORE(TutorialMove, TutorialBase, says)
};

// To the nearest enemies of a kind, until any enemy has fallen.
class TutorialAttack final : public TutorialBase {
 public:
  void Initialize() override;
  void CloseTutorial() override;
  void OnLateUpdate() override;

 private:
  Task<> Begin();
  void ShowMarks(bool areShown);

  float startDelay = 3;
  int targetMonsterId = 100;
  std::string says;
  DESCRIBE_MORE(TutorialAttack, TutorialBase, startDelay, targetMonsterId, says)
  bool hasBegun_ = false, areMarksShown_ = false;
  std::optional<Vector3> goal_;  // once it is known it stays
};

// To the next fire, as long as the hero is hurt.
class TutorialBonfire final : public TutorialBase {
 public:
  void CloseTutorial() override;
  void OnLateUpdate() override;

 private:
  float triggerHpPercentage = 0.5f;
  std::string says;
  DESCRIBE_MORE(TutorialBonfire, TutorialBase, triggerHpPercentage, says)
  WayMark<BonfireRegenZone> way_;
};

// Into a portal, and from there to the map of all portals.
class TutorialTeleport final : public TutorialBase {
 public:
  void Initialize() override;
  void CloseTutorial() override;
  void OnLateUpdate() override;

 private:
  void EndGuide();
  Task<> OpenTeleportScreen();

  float showTeleportUIDelay = 2;
  std::string says;
  DESCRIBE_MORE(TutorialTeleport, TutorialBase, showTeleportUIDelay, says)
  WayMark<TeleportTutorialGate> way_;
  bool isGuiding_ = false;
};

// Only tells that a feature has opened.
class TutorialFeature final : public TutorialBase {
 public:
  void Initialize() override { Start(Announce()); }

 private:
  Task<> Announce();

  LayerType unlocks{};
  DESCRIBE_MORE(TutorialFeature, TutorialBase, unlocks)
};

}  // namespace game
