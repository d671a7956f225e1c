// Leads the player to his quest. Who has just come, by a start or a journey, sees an arrow at his hero's feet until the
// next fight. When a portal lies on the way it leads there: with a mark over the portal, its sign on the minimap, and a
// word beside the quest.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/space/navigation.h"
#include "progression/tutorials/way_mark.h"

namespace game {

class TeleportTutorialGate;

class QuestGuide : public Component {
 public:
  void OnLateUpdate() override;
  void OnDisabled() override { LeadTo(nullptr), PointTo({}); }

 private:
  void Look();
  void LeadTo(const Ref<TeleportTutorialGate>& portal);
  void PointTo(std::optional<Vector3> place);

  Ref<SceneObject> hint;
  DESCRIBE(QuestGuide, hint)
  WayMark<TeleportTutorialGate> way_;
  Ref<TeleportTutorialGate> portal_;
  bool leads_ = false;           // there
  std::optional<Vector3> next_;  // of the way on foot
  NavPath path_;
  std::optional<Vector3> place_;  // of the hero, a moment ago
  bool isNew_ = true;             // there
  double nextLook_ = 0;
};

}  // namespace game
