#include "tests/app/finger/hunt.h"

#include <cstdlib>

#include "combat/bonfire_regen_zone.h"
#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "config/records/battle_pass.h"
#include "config/records/maps.h"
#include "config/records/quests.h"
#include "core/game_mode.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "enemies/spawning/enemies_monitor.h"
#include "engine/base/random.h"
#include "engine/screen/image.h"
#include "player/camera/gameplay_camera.h"
#include "player/player_registry.h"
#include "player/player_tutorial_controller.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "playerdata/data_manager_progress.h"
#include "progression/battle_pass/battle_pass_manager.h"
#include "progression/quests/screens/quest_hud.h"
#include "save/records/battle_pass_save_data.h"
#include "tests/app/finger/eyes.h"
#include "tests/support/marks.h"
#include "tests/support/running_game.h"
#include "world/biomes/biome_manager.h"
#include "world/loading/nearby_maps.h"
#include "world/teleports/teleport_manager.h"
#include "world/teleports/teleport_tutorial_gate.h"

namespace game {
namespace {

bool CanWalk() { return RunningGame::IsInWorld() && !RunningGame::Hero().IsDead(); }

// A monster that he has to beat only once is a boss.
bool WantsABoss(const QuestData& quest) { return quest.QuestType == QuestType::KillEnemy && quest.TargetCount == 1; }

template <class Condition>
Ref<EnemyBase> NearestInSight(Condition isWanted) {
  constexpr float Sight = 25;
  const Vector3 here = RunningGame::Hero().Position();
  Ref<EnemyBase> nearest;
  float least = Sight;
  for (const auto& enemy : EnemyRegistry::AllEnemies()) {
    const float far = enemy && !enemy->IsDead() ? (enemy->Position() - here).Flat().Length() : INFINITY;
    if (far < least && isWanted(*enemy)) nearest = enemy, least = far;
  }
  return nearest;
}

// Those whose picture the quest shows.
Ref<EnemyBase> Quarry() {
  const auto sign = Eyes::Part(LayerType::HUD, "Area/Quest/Sign");
  const Ref<Sprite> picture = sign ? sign->Get<Image>()->GetSprite() : nullptr;
  return NearestInSight([&](const EnemyBase& enemy) {
    return picture && Config().EnemyIconConfig->GetIconForEnemyID(enemy.EnemyId()) == picture;
  });
}

// In the arena another hero.
std::optional<Vector3> NearestFoe() {
  for (const auto& other : PlayerRegistry::AllPlayers())
    if (other && other != PlayerInstance::Instance() && other->IsActive() && !other->IsDead()) return other->Position();
  const auto quarry = Quarry();
  const auto enemy = quarry ? quarry : NearestInSight([](const EnemyBase&) { return true; });
  return enemy ? std::optional(enemy->Position()) : std::nullopt;
}

const std::vector<SpawnPointData>& RegionsOf(int land) {
  return Config().GetMaps()[static_cast<size_t>(land - 1)].SpawnRegions;
}

// What the legends ask for after the last land can be done in any.
const QuestData* QuestOfTheLands() {
  const QuestData* const quest = QuestHUDUI::FindNextQuest();
  return quest && quest->ID / 100 <= std::ssize(Config().GetMaps()) ? quest : nullptr;
}

// The fire or portal that an arrow means, as he knows where they are: the straight way may end at a cliff.
Vector3 WhereItPoints(Vector3 here, Vector3 way) {
  constexpr float Glance = 12, Aim = 0.999f;
  Vector3 goal = here + way * Glance;
  const auto look = [&](const auto& places) {
    for (const auto& place : places)
      if (place && Dot((place->WorldPosition() - here).Flat().Normalized(), way) > Aim) goal = place->WorldPosition();
  };
  look(BonfireRegenZone::ActiveZones());
  look(TeleportTutorialGate::ActiveGates());
  return goal;
}

// Portals bring him as near to it as he has woken them.
int NearestOpenTo(int land) {
  while (land > 1 && !TeleportManager::IsOpen(land)) --land;
  return land;
}

// One steps into it, however near it is.
bool IsPortal(Vector3 place) {
  constexpr float Size = 3;
  return std::ranges::any_of(TeleportTutorialGate::ActiveGates(), [place](const auto& gate) {
    return gate && (gate->WorldPosition() - place).Flat().Length() < Size;
  });
}

struct Region {
  int land;
  size_t number;
};
bool IsLair(const Region& region) {
  const EnemyData* const enemy = Config().GetConfig(RegionsOf(region.land)[region.number].enemyId);
  return enemy && IsBoss(enemy->EnemyType);
}
// The nearest who is at home: the map shows how long the others are away.
std::optional<Region> LairOfABoss(int land) {
  const Vector3 here = RunningGame::Hero().Position();
  std::optional<Region> nearest;
  float least = INFINITY;
  for (size_t number = 0; number < RegionsOf(land).size(); ++number) {
    const SpawnPointData& lair = RegionsOf(land)[number];
    const float far = Distance(here, lair.position);
    if (far >= least || !IsLair({land, number}) || EnemiesMonitor::Instance()->IsEmptyFor(0, land, lair.regionId))
      continue;
    nearest = Region{land, number}, least = far;
  }
  return nearest;
}
std::optional<Region> AskedForByThePass() {
  const auto pass = BattlePassManager::Instance();
  for (int slot = 0; pass && slot < BattlePassManager::SlotCount; ++slot) {
    const auto task = pass->GetActiveTask(slot);
    const BattlePassTaskConfig* const config = task && !task->IsCompleted ? pass->GetTaskConfig(task->TaskID) : nullptr;
    if (config && config->QuestType == QuestType::KillEnemy && !config->TargetRegionIDs.empty())
      return Region{config->TargetBiomeID, static_cast<size_t>(config->TargetRegionIDs.front())};
  }
  return {};
}

std::optional<Vector3> WayOutOfMarks() {
  const Vector3 here = RunningGame::Hero().Position();
  const auto enemy = EnemyRegistry::GetNearestEnemy(here);
  return Marks::WayOut(here, enemy ? enemy->Position() : here);
}

}  // namespace

void Hunt::NoteDeaths() {
  constexpr double Practice = 150;
  const bool isDead = RunningGame::IsInWorld() && RunningGame::Hero().IsDead();
  if (!std::exchange(wasDead_, isDead) && isDead) tryBossesAt_ = he_.thumb.Seconds() + Practice;
}

bool Hunt::StepAside() {
  const auto way = CanWalk() ? WayOutOfMarks() : std::nullopt;
  if (!std::exchange(isInAMark_, way.has_value())) overlooksIt_ = Random::Chance(he_.carelessness);
  return way && !overlooksIt_ && he_.thumb.Steer(*way);
}

bool Hunt::WalkWhereTold() {
  if (!CanWalk()) return false;
  const PlayerInstance& hero = RunningGame::Hero();
  if (Eyes::Part(LayerType::Tutorial, "Steps/Move/Drag")) return he_.thumb.Steer({0, 0, 1});
  const auto arrow = hero.TutorialController->TutorialArrowIndicator;
  const QuestData* const quest = QuestOfTheLands();
  const bool leadsToDeath = quest && WantsABoss(*quest) && he_.thumb.Seconds() < tryBossesAt_ &&
                            BiomeManager::Instance()->CurrentBiomeID() == quest->MapID;
  if (arrow && arrow->IsActiveInScene() && !leadsToDeath)
    return he_.thumb.WalkTo(WhereItPoints(hero.Position(), arrow->Forward()));
  const auto isMarked = [](const SceneObject& object, const char* sign) {
    const auto mark = object.FindChild(sign);
    return mark && mark->IsActiveInScene();
  };
  for (const auto& fire : BonfireRegenZone::ActiveZones())
    if (isMarked(fire->Owner(), "TutorialIndicator")) return he_.thumb.WalkTo(fire->Position());
  for (const auto& gate : TeleportTutorialGate::ActiveGates())
    if (isMarked(gate->Owner(), "TutorialIndicator")) return he_.thumb.WalkTo(gate->WorldPosition());
  for (const auto& enemy : EnemyRegistry::AllEnemies())
    if (enemy && !enemy->IsDead() && isMarked(enemy->Owner(), "Overhead/Mark"))
      return he_.thumb.WalkTo(enemy->Position());
  return false;
}

// When he sees none of those whom it wants, he asks it where they are. While it wants something else, or a boss who
// beat him, he hunts where he did before.
bool Hunt::GoToTheQuest() {
  constexpr float Near = 8, Strayed = 22, Leap = 30;
  constexpr double Patience = 10;  // they come back
  const QuestData* const quest = CanWalk() && !GameMode::IsInGameMode() ? QuestOfTheLands() : nullptr;
  if (!quest) return false;
  const double now = he_.thumb.Seconds();
  const bool isForBoss = WantsABoss(*quest) && now >= tryBossesAt_;
  const bool canTell = isForBoss || (quest->QuestType == QuestType::KillEnemy && !WantsABoss(*quest));
  const Vector3 here = RunningGame::Hero().Position();
  const bool hasLeapt = Distance(std::exchange(here_, here), here) > Leap;  // through a portal, or he begins anew
  if (hasLeapt && canTell) grounds_.reset(), lair_.reset();
  std::optional<Vector3>& place = isForBoss ? lair_ : grounds_;
  const auto isThere = [&] {
    return place && !IsPortal(*place) &&
           Distance(RunningGame::Hero().Position(), *place) <
               (he_.thumb.IsSteering() || !NearestFoe() ? Near : Strayed);
  };
  if (canTell) {
    if (std::exchange(hunted_, quest->ID) != quest->ID) place.reset();
    if (const auto quarry = Quarry()) return place = quarry->Position(), sawQuarryAt_ = now, false;
    if (!place || (isThere() && now > sawQuarryAt_ + Patience)) place = AskTheQuest();
  }
  if (!place || isThere()) return false;
  if (WalkToAPortal(quest->MapID)) return true;
  he_.Write("goes hunting");
  return he_.thumb.WalkTo(*place);
}

// Without a quest he does what the battle pass asks for, or stays some minutes with each kind of the last land, and
// with its bosses: so all that he has grows. When the legends ask for bosses, he goes to whichever is at home.
bool Hunt::GoRoundTheLands() {
  constexpr double Stay = 240;
  constexpr float Near = 8, Strayed = 35;  // from Near he sees nobody farther away
  const bool isIdle = he_.KnowsTheGame() && CanWalk() && !GameMode::IsInGameMode() && !QuestOfTheLands();
  if (!isIdle) return false;
  const int last = std::min(DataManager::GetCurrentLevel(), static_cast<int>(Config().GetMaps().size()));
  if (he_.HasRested("another region", Stay)) ++region_;
  const QuestData* const legend = QuestHUDUI::FindNextQuest();
  std::optional<Region> next = legend && legend->QuestType == QuestType::KillAnyBoss ? LairOfABoss(last) : std::nullopt;
  if (!next) next = AskedForByThePass().value_or(Region{last, region_ % RegionsOf(last).size()});
  const Vector3 place = RegionsOf(next->land)[next->number].position;
  isOnHisWay_ = Distance(RunningGame::Hero().Position(), place) > (isOnHisWay_ ? Near : Strayed);
  if (!isOnHisWay_) return false;
  if (WalkToAPortal(next->land)) return true;
  he_.Write(Format("goes to region {0} of land {1}", next->number, next->land));
  return he_.thumb.WalkTo(place);
}

// Who knows the game does not walk through a whole land to the next one, when a portal is near. One that sleeps he wakes
// for the next time.
bool Hunt::WalkToAPortal(int land) {
  constexpr float Near = 70;
  constexpr double Patience = 40, Rest = 300;
  const auto maps = NearbyMaps::Instance();
  const int own = maps ? maps->BiomeOfPlayer() : 0, next = NearestOpenTo(land);
  const bool leadsOn = std::abs(next - land) < std::abs(own - land);
  if (!he_.KnowsTheGame() || land < 1 || own < 1 || (!leadsOn && TeleportManager::IsOpen(own))) return false;
  const Vector3 here = RunningGame::Hero().Position();
  const auto gate = std::ranges::find_if(TeleportTutorialGate::ActiveGates(), [&](const auto& each) {
    return Distance(each->WorldPosition(), here) < Near;
  });
  if (gate == TeleportTutorialGate::ActiveGates().end()) return false;
  if (he_.HasRested("portal", Rest)) soughtPortal_ = 0;
  if (soughtPortal_ >= Patience) return false;
  soughtPortal_ += Thumb::Step;
  he_.destination = leadsOn ? next : 0;
  he_.Write("goes to a portal");
  return he_.thumb.WalkTo((*gate)->WorldPosition());
}

// Its camera flies there and comes back.
std::optional<Vector3> Hunt::AskTheQuest() {
  constexpr double Flight = 1.8, Rest = 3;
  const auto panel = Eyes::Part(LayerType::HUD, "Area/Quest/Running");
  if (!Eyes::CanTouch(panel)) return {};
  he_.Write("asks the quest for the way");
  he_.thumb.Touch(panel);
  he_.thumb.Wait(Flight - Thumb::Glance);
  const Vector3 place = GameplayCamera::Instance()->SeenPlace();
  he_.thumb.Wait(Rest);
  sawQuarryAt_ = he_.thumb.Seconds();
  return place;
}

// In a match he stays where his blows land: some of those there are too large to come near.
bool Hunt::Fight() {
  constexpr float Reach = 1.6f;
  const auto foe = CanWalk() ? NearestFoe() : std::nullopt;
  if (!foe) return false;
  he_.Write("fights");
  const PlayerInstance& hero = RunningGame::Hero();
  const bool isInReach = (*foe - hero.Position()).Flat().Length() <= Reach ||
                         (GameMode::IsInGameMode() && hero.CombatController->IsPerformingAttack());
  if (!isInReach) return he_.thumb.WalkTo(*foe);
  he_.thumb.PutDown();
  he_.thumb.Wait(Thumb::Step);
  return true;
}

}  // namespace game
