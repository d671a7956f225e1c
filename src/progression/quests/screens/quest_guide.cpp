/*
 * Decides at intervals whether to lead the hero by a portal or by an arrow on the ground, and
 * keeps the chosen mark in place in the frames between. Look makes the decision and hands it to
 * LeadTo and then to PointTo. That order matters, for both the choice of the arrow and its hiding
 * depend on the portal_ that LeadTo has just set.
 */
#include "progression/quests/screens/quest_guide.h"

#include <algorithm>

#include "core/game_mode.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/player_instance.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "progression/quests/quest_way.h"
#include "progression/tutorials/tutorial_manager.h"
#include "world/loading/nearby_maps.h"
#include "world/teleports/portal_way.h"
#include "world/teleports/teleport_tutorial_gate.h"

COMPONENT(game::QuestGuide)

namespace game {
namespace {

// Else a lesson points at other things, or the hero finds his way by himself.
bool IsLeftToPlay() {
  const auto autoPlay = AutoPlayManager::Instance();
  const auto player = GuidedPlayer();
  return player && !player->IsDead() && !GameMode::IsAway() && TutorialManager::IsPlayerOnHisOwn() &&
         !(autoPlay && autoPlay->IsAutoPlaying());
}

Ref<TeleportTutorialGate> GateAt(Vector3 place) {
  // A portal is known by its place only, so a gate counts as the same one when it stands less than
  // 2 away.
  constexpr float SameGate = 2;
  for (const auto& gate : TeleportTutorialGate::ActiveGates())
    if (gate && Distance(gate->WorldPosition(), place) < SameGate) return gate;
  return {};
}

// Round what stands in the way.
std::optional<Vector3> NextCorner(Vector3 here, Vector3 place, NavPath& path) {
  constexpr float Reach = 12, Passed = 3;
  const auto goal = Navigation::Nearest(place, Reach);
  // Without a path the place itself is the answer, and the arrow points straight at it. Corners up
  // to 3 away count as passed: of corners at 0, 2 and 9 the third is taken.
  if (!goal || !Navigation::FindPath(here, *goal, path)) return place;
  const auto next = std::ranges::find_if(path.corners, [here](Vector3 each) { return Distance(each, here) > Passed; });
  return next == path.corners.end() ? place : *next;
}

}  // namespace

void QuestGuide::OnLateUpdate() {
  constexpr double Interval = 0.3;
  constexpr float Margin = 0.05f;
  // When he is not left to play the look isn't put off, so the marks go in that very frame.
  if (Time::Now() >= nextLook_ || !IsLeftToPlay()) {
    nextLook_ = Time::Now() + Interval;
    Look();
  }
  if (portal_) way_.ShowTo(portal_, Margin);
  if (next_) PointArrowTo(*next_);
}

void QuestGuide::Look() {
  constexpr float Leap = 15, Near = 12;
  const auto player = PlayerInstance::Instance();
  if (player && player->IsDead()) place_.reset();  // who fell knows the way, and whether he dares to go there again
  if (!player || !IsLeftToPlay()) return LeadTo(nullptr), PointTo({});
  const Vector3 here = player->Position();
  // More than 15 between two looks is a journey, a few steps are not. After a death there is no
  // earlier place, so coming back to life far away doesn't count as one.
  if (const auto before = std::exchange(place_, here)) isNew_ |= Distance(here, *before) > Leap;
  const auto story = QuestWay::PlaceOfStory();
  const auto portal = story ? PortalWay::Find(here, *story) : std::nullopt;
  LeadTo(portal ? GateAt(portal->Place) : nullptr);
  const bool isFighting = player->CombatController && player->CombatController->IsPerformingAttack();
  // A fight, or being closer than 12 to the goal, ends the arrow until the next journey.
  if (isFighting || (story && Distance(here, *story) < Near)) isNew_ = false;
  const auto maps = NearbyMaps::Instance();
  PointTo(isNew_ && story && maps && !portal_ ? NextCorner(here, maps->VisiblePartOfWayTo(*story), path_)
                                              : std::nullopt);
}

// The arrow is shared with the lessons: whoever doesn't lead leaves it alone.
void QuestGuide::PointTo(std::optional<Vector3> place) {
  if (std::exchange(next_, place) && !place && !portal_) HideArrow();
}

void QuestGuide::LeadTo(const Ref<TeleportTutorialGate>& portal) {
  const bool leads = static_cast<bool>(portal);
  // A gate that is gone can make portal_ equal to an empty argument; leads_ still remembers that
  // there was one, so its mark is ended all the same.
  if (std::exchange(leads_, leads) == leads && portal == portal_) return;  // its land may have gone meanwhile
  way_.End();
  if (portal_) portal_->ToggleMinimapSign(false);
  portal_ = portal;
  if (portal_) portal_->ToggleMinimapSign(true);
  if (hint) hint->SetActive(portal_ != nullptr);
}

}  // namespace game
