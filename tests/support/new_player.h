// Plays by touches as somebody who has never seen the game: taps where a tutorial leaves a hole, drags where its hand
// drags, walks where its arrow points and to what it marks, and closes what opens by itself. Where nothing tells it
// what to do, it goes after the quest that the screen shows.
//
//   NewPlayer player(game);
//   EXPECT_TRUE(player.PlayUntil([] { return DataManager::IsBossKilled(4); }, 1200));
//   EXPECT_THAT(player.told, Contains("Drag to walk"));
#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "combat/bonfire_regen_zone.h"
#include "config/config_holder.h"
#include "config/records/quests.h"
#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "enemies/spawning/enemies_monitor.h"
#include "engine/picture/camera.h"
#include "engine/picture/particle_effect.h"
#include "engine/screen/text.h"
#include "engine/space/navigation.h"
#include "player/player_instance.h"
#include "player/player_tutorial_controller.h"
#include "playerdata/quests/data_manager_quests.h"
#include "save/records/quest_save_data.h"
#include "screens/inventory/inventory_slot.h"
#include "tests/support/finger.h"
#include "tests/support/stepped_game.h"
#include "ui/layer_manager.h"
#include "ui/widgets/action_buttons.h"
#include "world/selection/ui_select_character_layer.h"
#include "world/teleports/teleport_tutorial_gate.h"

namespace game {

// Each round of PlayUntil looks at the screen, does at most one thing, and lets the game run on
// until the next look. Act takes the first case that fits: the choice of a character, the
// tutorial's hole, what the HUD offers, a walk, or the screen on top. Walking holds one touch down
// across rounds, and every tap lifts it first. Between rounds it remembers whether the thumb is
// down, whether the bag is being tended, and which slot's arrow was looked at last.
class NewPlayer {
 public:
  explicit NewPlayer(SteppedGame& game) : game_(game) {}

  // Looks and acts five times a second.
  template <class Condition>
  bool PlayUntil(Condition isDone, double mostSeconds) {
    // The limit counts rounds, not game time: a tap adds a frame and half a second of its own. A
    // limit of 1 allows five rounds, which with a tap in each come to about 3.5 s of game.
    for (double passed = 0; passed < mostSeconds && !isDone(); passed += Glance) {
      Act();
      game_.RunUntil(isDone, Glance);
    }
    LetGo();
    return isDone();
  }

  // Forgets the thumb without a Released, so that the next Push presses anew and the next bag
  // starts again with its best.
  void TakeUpPhone() { isSteering_ = isBagOpen_ = false; }  // after the app has begun anew

  std::vector<std::string> told;                        // what the tutorials said, one after the other
  std::function<void(const std::string& what)> onNews;  // something was said, or opened by itself; before it acts

 private:
  static constexpr double Glance = 0.2;
  static constexpr int64_t Thumb = 7;

  void Act() {
    Read();
    if (const auto choice = FindFirst<UISelectCharacterLayer>()) return TapAt(choice->Owner().FindChild("Start"));
    const auto layers = LayerManager::Instance();
    // WhereTo and WalkTo use the hero without asking whether there is one, so nothing may get past
    // here before he stands in the world.
    if (!layers || !PlayerInstance::Instance() || Scene::Find("S_Loading")) return;
    const Ref<LayerBase> top = TopScreen(*layers);
    const LayerType open = top ? top->LayerType : LayerType::None;
    const auto hole = Part(LayerType::Tutorial, "Focus");
    // A screen that was opened over the tutorial is dealt with first; the hole waits until that is
    // gone.
    if (hole && !IsAboveTutorial(*layers, open)) return TapAt(hole);
    if (open == LayerType::None) {
      if (const auto claim = Part(LayerType::HUD, "Area/Quest/Complete")) return TapAt(claim);
      const auto dot = Part(LayerType::HUD, "Area/Main/Inventory/Badge");
      if (dot && !layers->IsLayerActive(LayerType::Tutorial)) return TapAt(dot);
      const std::optional<Vector3> goal = WhereTo();
      return goal ? WalkTo(*goal) : LetGo();
    }
    if (open == LayerType::Inventory && TendBag(*top)) return;
    // TendBag left the arrow of the slot it touched in canUpgrade_. While it is lit, each round
    // buys one more upgrade; once it is out, the screen is closed like any other.
    if (open == LayerType::InventoryEquipment && canUpgrade_ && canUpgrade_->IsActiveInScene())
      return TapAt(Part(open, "Panel/Actions/Upgrade"));
    // Unlike the words in Read, screens aren't compared with the last one: what stays open is
    // reported again in each round.
    if (onNews) onNews(std::string(NameOf(open)));
    CloseIt(*top);
  }

  void Read() {
    const Ref<SceneObject> words = Part(LayerType::Tutorial, "Speech/Card/Words");
    const std::string text = words ? words->Get<Text>()->GetText() : "";
    // Compares with the last entry only. Words that stay for many rounds are noted once, but A, B,
    // A makes three entries.
    if (!text.empty() && (told.empty() || told.back() != text)) {
      told.push_back(text);
      if (onNews) onNews(text);
    }
  }

  static Ref<SceneObject> Part(LayerType type, std::string_view path) {
    const auto layers = LayerManager::Instance();
    const auto screen = layers ? layers->GetLayer(type) : nullptr;
    const Ref<SceneObject> part = screen ? screen->Owner().FindChild(path) : nullptr;
    return part && part->IsActiveInScene() ? part : nullptr;
  }

  // Puts on the best, and raises every slot that has a green arrow. False when all is done.
  bool TendBag(const LayerBase& bag) {
    // One tap per call. The first presses the button for the best, later ones touch the first slot
    // whose arrow is lit, and the call that finds none resets the flag for the next opening and
    // lets Act close the bag.
    if (std::exchange(isBagOpen_, true) == false) return TapAt(bag.Owner().FindChild("Panel/Best/Slash")), true;
    for (const auto& slot : bag.Owner().GetAllInChildren<InventorySlot>()) {
      canUpgrade_ = slot->Owner().FindChild("CanUpgrade");
      if (canUpgrade_->IsActiveInScene()) return TapAt(Ref(slot->Owner())), true;
    }
    isBagOpen_ = false;
    return false;
  }

  // What lies over the world; a change of stats goes by itself.
  static Ref<LayerBase> TopScreen(const LayerManager& layers) {
    constexpr LayerType InPassing[] = {LayerType::HUD, LayerType::Topbar, LayerType::StatChange, LayerType::Tutorial};
    const std::vector<LayerType> open = layers.GetActiveLayers();
    // From the back, where the latest is taken to lie: HUD, Inventory, Tutorial gives Inventory.
    // The test comes before the decrement, so index 0 is still seen and an empty list ends at
    // once.
    for (size_t i = open.size(); i-- > 0;)
      if (std::ranges::find(InPassing, open[i]) == std::end(InPassing)) return layers.GetLayer(open[i]);
    return {};
  }
  static bool IsAboveTutorial(const LayerManager& layers, LayerType type) {
    const std::vector<LayerType> open = layers.GetActiveLayers();
    const auto place = std::ranges::find(open, type);
    // Without a tutorial its search gives the end, which is never before place, so the answer is
    // false.
    return place != open.end() && std::ranges::find(open, LayerType::Tutorial) < place;
  }

  void CloseIt(const LayerBase& screen) {
    // Takes the first button for which no hindrance is named; one that is covered is passed over.
    for (const auto& button : screen.Owner().GetAllInChildren<HideLayerButton>())
      if (Finger::WhyOutOfReach(Ref(button->Owner())).empty()) return TapAt(Ref(button->Owner()));
    TapAt(Ref(screen.Owner()));  // "tap to continue"
  }

  // ---- where it goes ----

  static std::optional<Vector3> WhereTo() {
    const auto player = PlayerInstance::Instance();
    const Vector3 place = player->Position();
    // Reckoned from where the hero is now, so the goal moves along with him and he keeps walking
    // while the hint is shown.
    if (Part(LayerType::Tutorial, "Steps/Move/Drag")) return place + Vector3{0, 0, 3};
    const Ref<SceneObject> arrow = player->TutorialController->TutorialArrowIndicator;
    if (arrow && arrow->IsActiveInScene()) return place + arrow->Forward() * 12;
    for (const std::optional<Vector3>& mark :
         {MarkedOf(BonfireRegenZone::ActiveZones()), MarkedOf(TeleportTutorialGate::ActiveGates())})
      if (mark) return mark;
    if (const auto enemy = Nearest([](const EnemyBase& one) {
          const auto mark = one.Owner().FindChild("Overhead/Mark");
          return mark && mark->IsActiveInScene();
        }))
      return enemy->Position();
    return PlaceOfQuest();
  }

  template <class Place>
  static std::optional<Vector3> MarkedOf(const std::vector<Ref<Place>>& places) {
    // The first marked one in the list counts, not the nearest.
    for (const Ref<Place>& place : places)
      if (const auto mark = place->Owner().FindChild("TutorialIndicator"); mark && mark->IsActiveInScene())
        return place->Position();
    return {};
  }
  template <class Condition>
  static Ref<EnemyBase> Nearest(Condition isMeant) {
    Ref<EnemyBase> nearest;
    const Vector3 place = PlayerInstance::Instance()->Position();
    for (const auto& enemy : EnemyRegistry::AllEnemies())
      if (enemy && !enemy->IsDead() && isMeant(*enemy) &&
          (!nearest || Distance(enemy->Position(), place) < Distance(nearest->Position(), place)))
        nearest = enemy;
    return nearest;
  }

  // Where the camera flies when one taps the quest. One that wants something else needs what the last enemies leave.
  static std::optional<Vector3> PlaceOfQuest() {
    const auto enemies = EnemiesMonitor::Instance();
    const QuestData* hunt = nullptr;
    for (const QuestGroupData& group : Config().GetQuestGroups())
      for (const QuestData& quest : group.Quests) {
        // Remembered before the check for claimed, so that a finished hunt still serves a later
        // quest of another kind. With "kill A" claimed and "upgrade" open, the hero goes back to
        // A. Open quests before the first hunt are skipped.
        if (quest.QuestType == QuestType::KillEnemy) hunt = &quest;
        const auto progress = DataManager::GetOrCreateMainQuestProgress(quest.ID);
        if (!enemies || !hunt || (progress && progress->IsClaimedNormal)) continue;
        const Vector3 place = PlayerInstance::Instance()->Position();
        const auto enemy = enemies->GetClosestActiveEnemyByRegion(hunt->TargetIDs[0], place, hunt->MapID);
        return enemy ? enemy->Position() : enemies->GetRegionPositionByRegionId(hunt->TargetIDs[0], place, hunt->MapID);
      }
    return {};
  }

  // Round what stands in the way, as anybody would who sees it.
  void WalkTo(Vector3 goal) {
    constexpr float Near = 1.2f;
    const Vector3 place = PlayerInstance::Instance()->Position();
    const auto isFar = [place](Vector3 there) { return (there - place).Flat().Length() > Near; };
    Vector3 next = goal;
    // Heads for the first corner more than Near away. From (0, 0, 0) with corners (0, 0, 0), (1,
    // 0, 0) and (1, 0, 6), the first two are too close and the third is taken. Without a path, or
    // with all corners close, it goes straight for the goal.
    if (NavPath path; Navigation::FindPath(place, Navigation::Nearest(goal, 12).value_or(goal), path))
      if (const auto corner = std::ranges::find_if(path.corners, isFar); corner != path.corners.end()) next = *corner;
    // Asked before the check for arrival, so that he also leaves a red mark when he is already
    // where he wanted to be.
    if (const std::optional<Vector3> out = WayOut()) return Push(*out);
    if (!isFar(next)) return LetGo();
    Push((next - place).Flat().Normalized());
  }

  // Of the nearest red mark that an attack has put around the hero.
  static std::optional<Vector3> WayOut() {
    constexpr float Margin = 0.4f;
    const SceneObject& hero = PlayerInstance::Instance()->Owner();
    for (const auto& mark : FindAll<EnemyAttackIndicatorObject>()) {
      const auto zone = mark->Get<ParticleEffect>();
      const Vector3 place = mark->Owner().ToLocal(hero.Position()), size = mark->Owner().Scale();
      // Local places run from -0.5 to 0.5 across the mark, so they are scaled back to units before
      // the margin is added. With a length of 4 the limit is 2.4: 0.55 (2.2) is within, 0.65 (2.6)
      // is not.
      const auto isWithin = [](float at, float length) { return std::abs(at) * length < length / 2 + Margin; };
      if (zone && zone->IsAlive() && isWithin(place.x, size.x) && isWithin(place.z, size.z))
        return mark->Owner().Right().Flat() * (place.x >= 0 ? 1.0f : -1.0f);
    }
    return {};
  }

  // ---- its thumb ----

  void Push(Vector3 way) {
    constexpr float Reach = 130;
    const Vector2Int window = Window::Size();
    const Vector2 base{static_cast<float>(window.x) * 0.5f, static_cast<float>(window.y) * 0.25f};
    const auto camera = Camera::Main();
    const Vector3 ahead = camera ? camera->Owner().Forward().Flat().Normalized() : Vector3{0, 0, 1};
    // Ahead turned a quarter to the right, which makes the drag relative to the view. If the
    // camera looks along +z, a way of (1, 0, 0) puts the thumb 130 to the right of its base.
    const Vector3 right{ahead.z, 0, -ahead.x};
    // Pressed goes out only once, at the base; after that the same touch is just moved, and the
    // drag is measured from there.
    if (!std::exchange(isSteering_, true)) Window::Touched()({TouchEvent::Phase::Pressed, Thumb, base});
    at_ = base + Vector2{Dot(way, right), Dot(way, ahead)} * Reach;
    Window::Touched()({TouchEvent::Phase::Moved, Thumb, at_});
  }
  void LetGo() {
    if (std::exchange(isSteering_, false)) Window::Touched()({TouchEvent::Phase::Released, Thumb, at_});
  }
  // And looks what comes of it.
  void TapAt(const Ref<SceneObject>& element) {
    constexpr double Pause = 0.5;
    LetGo();
    const RectTransform* const rect = element ? RectTransform::Of(*element) : nullptr;
    if (!rect) return;
    const Canvas* const canvas = Canvas::GroundOf(*element);
    const Vector2 middle = RectTransform::WorldToScreen(rect->WorldCenter(), canvas ? canvas->GetCamera() : nullptr);
    Window::Touched()({TouchEvent::Phase::Pressed, 0, middle});
    // A frame between press and release, so that the game sees the finger down before it goes up.
    game_.Frame();
    Window::Touched()({TouchEvent::Phase::Released, 0, middle});
    game_.Run(Pause);
  }

  SteppedGame& game_;
  bool isSteering_ = false, isBagOpen_ = false;
  Ref<SceneObject> canUpgrade_;  // the green arrow of the slot that was touched last
  Vector2 at_;
};

}  // namespace game
