#include "tests/app/finger/one_finger.h"

#include <algorithm>
#include <array>

#include "combat/bonfire_regen_zone.h"
#include "config/assets/picture_assets.h"
#include "config/records/maps.h"
#include "config/records/quests.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "engine/base/random.h"
#include "engine/picture/camera.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "player/camera/gameplay_camera.h"
#include "player/movement/floating_joystick.h"
#include "player/player_tutorial_controller.h"
#include "playerdata/quests/data_manager_quests.h"
#include "progression/quests/screens/quest_hud.h"
#include "start/selection/ui_select_character_layer.h"
#include "tests/support/marks.h"
#include "ui/layer_manager.h"
#include "world/teleports/teleport_tutorial_gate.h"

namespace game {
namespace {

constexpr double Glance = 0.4, Step = 0.2;  // between two touches; between two looks at the way
constexpr int TooOften = 100;               // nobody presses the same thing that often before he gives up
constexpr int Patience = 25;                // glances at a screen that offers nothing: some only wait a moment

// What he presses on a screen, the best first, and how often before he goes on playing.
struct Wish {
  std::string_view button;
  int times;
};
constexpr Wish Wishes[] = {
    {"ClaimAll", 1}, {"Claim", 12}, {"Complete", 12}, {"Yes", 5}, {"Start", 1}, {"Equip", 3}, {"Slash", 1},
    {"MergeAll", 1}, {"Merge", 1},  {"Upgrade", 8},   {"One", 3}, {"Buy", 1},   {"Frame", 1},
};
constexpr std::string_view WaysOut[] = {"Ok", "Skip", "Touch", "Selection", "CloseButton", "Close", "Dim", "Panel"};

// ---- what he sees ----

Ref<SceneObject> Part(LayerType type, std::string_view path) {
  const auto layers = LayerManager::Instance();
  const auto screen = layers ? layers->GetLayer(type) : Ref<LayerBase>();
  const auto part = screen ? screen->Owner().FindChild(path) : Ref<SceneObject>();
  return part && part->IsActiveInScene() ? part : Ref<SceneObject>();
}

// What lies over the world and wants an answer.
Ref<LayerBase> TopScreen() {
  constexpr LayerType InPassing[] = {LayerType::HUD, LayerType::Topbar, LayerType::Tutorial, LayerType::StatChange,
                                     LayerType::Loading};
  const auto layers = LayerManager::Instance();
  if (!layers) return {};
  const auto open = layers->GetActiveLayers();
  const auto top = std::find_if(open.rbegin(), open.rend(),
                                [&](LayerType type) { return std::ranges::count(InPassing, type) == 0; });
  return top == open.rend() ? Ref<LayerBase>() : layers->GetLayer(*top);
}

bool IsAbove(LayerType type, LayerType other) {
  const auto open = LayerManager::Instance()->GetActiveLayers();
  return std::ranges::find(open, type) > std::ranges::find(open, other);
}

bool CanTouch(const Ref<SceneObject>& element) { return element && Finger::WhyOutOfReach(element).empty(); }

// Pets that he never met are shadows without a level.
bool IsHis(const SceneObject& button) {
  const auto level = button.Name() == "Frame" ? button.FindChild("Count") : Ref<SceneObject>();
  return !level || level->IsActiveInScene();
}

// Dots, arrows and the like that ask for a touch.
bool IsMarked(const SceneObject& button) {
  return std::ranges::any_of(std::array{"Badge", "CanUpgrade", "New", "Glow", "Call"}, [&](const char* mark) {
    const auto sign = button.FindChild(mark);
    return sign && sign->IsActiveInScene();
  });
}

std::string PathBelow(const SceneObject& top, const SceneObject& object) {
  const Ref<SceneObject> parent = object.Parent();
  return !parent || &*parent == &top ? object.Name() : PathBelow(top, *parent) + "/" + object.Name();
}

bool CanWalk() { return RunningGame::IsInWorld() && !RunningGame::Hero().IsDead(); }

// A monster that he has to beat only once is a boss.
bool WantsABoss(const QuestData& quest) { return quest.QuestType == QuestType::KillEnemy && quest.TargetCount == 1; }

constexpr float Sight = 25;

template <class Condition>
Ref<EnemyBase> NearestInSight(Condition isWanted) {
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
  const auto sign = Part(LayerType::HUD, "Area/Quest/Sign");
  const Ref<Sprite> picture = sign ? sign->Get<Image>()->GetSprite() : nullptr;
  return NearestInSight([&](const EnemyBase& enemy) {
    return picture && Config().EnemyIconConfig->GetIconForEnemyID(enemy.EnemyId()) == picture;
  });
}

}  // namespace

// The most urgent first.
const OneFinger::Habit OneFinger::Habits[] = {
    &OneFinger::ChooseAHero,  &OneFinger::TapWhereTold,  &OneFinger::AnswerAScreen,  &OneFinger::ClaimTheQuest,
    &OneFinger::StepAside,    &OneFinger::WalkWhereTold, &OneFinger::FollowTheQuest, &OneFinger::LookAtWhatIsMarked,
    &OneFinger::GoToTheQuest, &OneFinger::Fight,
};

OneFinger::OneFinger(RunningGame& game, std::function<void()> runFrame)
    : game_(game), runFrame_(runFrame ? std::move(runFrame) : [this] { game_.Run(SteppedGame::FrameLength); }) {}

void OneFinger::Play(double seconds) {
  PlayUntil([] { return false; }, seconds);
}

bool OneFinger::PlayUntil(const std::function<bool()>& isDone, double mostSeconds) {
  for (const double end = seconds_ + mostSeconds; seconds_ < end;) {
    Read();
    if (isDone()) break;
    if (!std::ranges::any_of(Habits, [this](Habit habit) { return (this->*habit)(); })) PutDown(), Wait(Glance);
  }
  PutDown();
  return isDone();
}

// ---- auto play ----

bool OneFinger::LeaveItPlaying() { return SetAutoPlay("Start"); }
void OneFinger::TakeBack() { SetAutoPlay("End"); }

bool OneFinger::SetAutoPlay(std::string_view button) {
  constexpr double Most = 120;
  const auto isAtHud = [] { return CanTouch(Part(LayerType::HUD, "Area/AutoPlay/Button")); };
  if (!PlayUntil(isAtHud, Most)) return false;
  Touch(Part(LayerType::HUD, "Area/AutoPlay/Button"));
  const auto sign = Part(LayerType::AutoPlay, Format("Panel/{0}", button));
  const bool canPress = CanTouch(sign) && sign->Get<Button>()->IsUsable();
  if (canPress) Write(Format("presses AutoPlay/{0}", button)), Touch(sign);
  if (const auto cross = Part(LayerType::AutoPlay, "Panel/CloseButton")) Touch(cross);
  return canPress;
}

// ---- screens ----

bool OneFinger::ChooseAHero() {
  const auto choice = FindFirst<UISelectCharacterLayer>();
  const auto start = choice ? choice->Owner().FindChild("Start") : Ref<SceneObject>();
  if (!CanTouch(start)) return false;
  Write("chooses a hero");
  Touch(start);
  return true;
}

bool OneFinger::TapWhereTold() {
  const auto hole = Part(LayerType::Tutorial, "Focus");
  const auto screen = hole ? TopScreen() : Ref<LayerBase>();
  if (!hole || (screen && IsAbove(screen->LayerType, LayerType::Tutorial))) return false;
  Layout::UpdateAll();
  const auto below = Touches::ElementAt(Finger::MiddleOf(*hole));
  if (!below) return false;
  Write("taps on " + below->Name() + ", as he is told");
  Touch(below);
  return true;
}

bool OneFinger::AnswerAScreen() {
  const auto screen = TopScreen();
  if (!screen) return pressed_.clear(), lastPressed_.clear(), false;
  const std::string name(NameOf(screen->LayerType));
  met.insert(name);
  if (onNews && pressed_.empty()) onNews(name);
  if (screen->LayerType == LayerType::ResourceSource && !lastPressed_.empty()) pressed_[lastPressed_] = TooOften;
  const auto buttons = Buttons(screen->Owner());
  const QuestData* const quest = QuestHUDUI::FindNextQuest();
  const bool isSaving = quest && quest->QuestType == QuestType::OpenChestShop;  // for a chest
  const auto wishes = isCurious ? std::span(Wishes) : std::span<const Wish>();
  const bool isPlacing =
      Part(LayerType::Inventory, "Panel/Selection") != nullptr;  // an item waits for the slot that it goes to
  const auto pathOf = [&](const Ref<SceneObject>& button) { return PathBelow(screen->Owner(), *button); };
  const auto press = [&](const Ref<SceneObject>& button, int times) {
    const std::string path = pathOf(button);  // rows of a list share it
    const auto row =
        std::ranges::count(std::ranges::subrange(buttons.begin(), std::ranges::find(buttons, button)), path, pathOf);
    return Press(
        button,
        Format("{0}/{1}{2}{3}", name, path, row ? Format(" {0}", row + 1) : "", isPlacing ? " for an item" : ""),
        times);
  };
  const auto isTab = [](const Ref<SceneObject>& button) { return button->Parent()->Name() == "Tabs"; };
  for (const auto& button : buttons)
    if (isPlacing ? button->Parent()->Name() == "Slots" && press(button, 3)
                  : isCurious && !isTab(button) && IsMarked(*button) && press(button, 3))
      return true;
  for (const Wish& wish : wishes)
    for (const auto& button : buttons)
      if (button->Name() == wish.button && IsHis(*button) && !(isSaving && wish.button == "Buy") &&
          press(button, wish.times))
        return true;
  for (const bool hasSeenNews : {false, true})  // once he is done with this page; and then to what he has
    for (const auto& button : buttons)
      if (isCurious && isTab(button) && (hasSeenNews ? button->Name() == "Collection" : IsMarked(*button)) &&
          press(button, 1))
        return true;
  for (const std::string_view way : WaysOut)
    for (const auto& button : buttons)
      if (button->Name() == way && press(button, TooOften)) return true;
  Wait(Glance);
  if (++pressed_[name + " as it is"] < Patience) return true;
  std::string puzzle = name + " offers no way out:";
  for (const auto& button : buttons) puzzle += " " + PathBelow(screen->Owner(), *button);
  if (std::ranges::count(puzzles, puzzle) == 0) puzzles.push_back(puzzle);
  return true;
}

bool OneFinger::Press(const Ref<SceneObject>& button, const std::string& path, int times) {
  if (pressed_[path] >= times) return false;
  ++pressed_[path];
  lastPressed_ = path;
  Write("presses " + path);
  Touch(button);
  return true;
}

bool OneFinger::ClaimTheQuest() {
  const auto button = Part(LayerType::HUD, "Area/Quest/Complete");
  const QuestData* const quest = button ? QuestHUDUI::FindNextQuest() : nullptr;
  if (!quest || !CanTouch(button)) return false;
  Write(Format("claims quest {0}", quest->ID));
  Touch(button);
  return true;
}

// To the screen on which it is done.
bool OneFinger::FollowTheQuest() {
  constexpr QuestType DoneOnAScreen[] = {QuestType::UpgradeSlot, QuestType::Merge, QuestType::OpenChestShop};
  const auto panel = isCurious ? Part(LayerType::HUD, "Area/Quest/Running") : Ref<SceneObject>();
  const QuestData* const quest = CanTouch(panel) ? QuestHUDUI::FindNextQuest() : nullptr;
  if (!quest || std::ranges::count(DoneOnAScreen, quest->QuestType) == 0 || !HasRested("Quest")) return false;
  Write("follows the quest");
  Touch(panel);
  return true;
}

bool OneFinger::HasRested(const std::string& interest) {
  constexpr double Often = 85;
  const auto [last, isFirst] = looked_.try_emplace(interest, 0);
  if (!isFirst && seconds_ - last->second < Often) return false;
  last->second = seconds_;
  return true;
}

// A red dot is worth a look, and so is the shop with a full purse.
bool OneFinger::LookAtWhatIsMarked() {
  constexpr int FullPurse = 100;
  const auto hud = isCurious ? Part(LayerType::HUD, "Area") : Ref<SceneObject>();
  if (!hud) return false;
  const bool isRich = DataManager::PlayerData->Gem >= FullPurse;
  for (const auto& button : hud->GetAllInChildren<Selectable>()) {
    const Ref<SceneObject> element(button->Owner());
    const bool isTempting = IsMarked(*element) || (isRich && element->Name() == "Shop");
    if (!isTempting || !button->IsUsable() || !CanTouch(element) || !HasRested(element->Name())) continue;
    Write("looks at " + element->Name());
    Touch(element);
    return true;
  }
  return false;
}

// ---- the world ----

bool OneFinger::StepAside() {
  const auto way = CanWalk() ? WayOutOfMarks(RunningGame::Hero().Owner()) : std::nullopt;
  if (!std::exchange(isInAMark_, way.has_value())) overlooksIt_ = Random::Chance(carelessness);
  return way && !overlooksIt_ && Steer(*way);
}

bool OneFinger::WalkWhereTold() {
  if (!CanWalk()) return false;
  const PlayerInstance& hero = RunningGame::Hero();
  if (Part(LayerType::Tutorial, "Steps/Move/Drag")) return Steer({0, 0, 1});
  const auto arrow = hero.TutorialController->TutorialArrowIndicator;
  if (arrow && arrow->IsActiveInScene()) return WalkTo(hero.Position() + arrow->Forward() * 12);
  const auto isMarked = [](const SceneObject& object, const char* sign) {
    const auto mark = object.FindChild(sign);
    return mark && mark->IsActiveInScene();
  };
  for (const auto& fire : BonfireRegenZone::ActiveZones())
    if (isMarked(fire->Owner(), "TutorialIndicator")) return WalkTo(fire->Position());
  for (const auto& gate : TeleportTutorialGate::ActiveGates())
    if (isMarked(gate->Owner(), "TutorialIndicator")) return WalkTo(gate->WorldPosition());
  for (const auto& enemy : EnemyRegistry::AllEnemies())
    if (enemy && !enemy->IsDead() && isMarked(enemy->Owner(), "Overhead/Mark")) return WalkTo(enemy->Position());
  return false;
}

// When he sees none of those whom it wants, he asks it where they are. While it wants something else, or a boss who beat
// him, he hunts where he did before.
bool OneFinger::GoToTheQuest() {
  constexpr float Near = 8, Strayed = 22;
  constexpr double Patience = 10;  // they come back
  const QuestData* const quest = CanWalk() ? QuestHUDUI::FindNextQuest() : nullptr;
  if (!quest) return false;
  const bool isForBoss = WantsABoss(*quest) && seconds_ >= tryBossesAt_;
  std::optional<Vector3>& place = isForBoss ? lair_ : grounds_;
  const auto isThere = [&] {
    return place && Distance(RunningGame::Hero().Position(), *place) < (stick_ ? Near : Strayed);
  };
  if (isForBoss || (quest->QuestType == QuestType::KillEnemy && !WantsABoss(*quest))) {
    if (std::exchange(hunted_, quest->ID) != quest->ID) place.reset();
    if (const auto quarry = Quarry()) return place = quarry->Position(), sawQuarryAt_ = seconds_, false;
    if (!place || (isThere() && seconds_ > sawQuarryAt_ + Patience)) place = AskTheQuest();
  }
  if (!place || isThere()) return false;
  Write("goes hunting");
  return WalkTo(*place);
}

// Its camera flies there and comes back.
std::optional<Vector3> OneFinger::AskTheQuest() {
  constexpr double Flight = 1.8, Rest = 3;
  const auto panel = Part(LayerType::HUD, "Area/Quest/Running");
  if (!CanTouch(panel)) return {};
  Write("asks the quest for the way");
  Touch(panel);
  Wait(Flight - Glance);
  const Vector3 place = GameplayCamera::Instance()->SeenPlace();
  Wait(Rest);
  sawQuarryAt_ = seconds_;
  return place;
}

bool OneFinger::Fight() {
  constexpr float Reach = 1.6f;
  if (!CanWalk()) return false;
  const auto quarry = Quarry();
  const auto enemy = quarry ? quarry : NearestInSight([](const EnemyBase&) { return true; });
  if (!enemy) return false;
  Write("fights");
  if ((enemy->Position() - RunningGame::Hero().Position()).Flat().Length() > Reach) return WalkTo(enemy->Position());
  PutDown();
  Wait(Step);
  return true;
}

// ---- eyes and thumb ----

void OneFinger::Read() {
  constexpr double Practice = 150;
  const bool isDead = RunningGame::IsInWorld() && RunningGame::Hero().IsDead();
  if (!std::exchange(wasDead_, isDead) && isDead) tryBossesAt_ = seconds_ + Practice;
  const auto words = Part(LayerType::Tutorial, "Speech/Card/Words");
  const std::string text = words ? words->Get<Text>()->GetText() : "";
  if (text.empty() || (!told.empty() && told.back() == text)) return;
  told.push_back(text);
  Write("reads \"" + text + "\"");
  if (onNews) onNews(text);
}

std::vector<Ref<SceneObject>> OneFinger::Buttons(const SceneObject& screen) const {
  std::vector<Ref<SceneObject>> found;
  for (const auto& button : screen.GetAllInChildren<Selectable>())
    if (button->IsUsable() && CanTouch(button->Owner())) found.emplace_back(button->Owner());
  return found;
}

void OneFinger::Touch(const Ref<SceneObject>& element) {
  PutDown();
  Tap(element);
  Wait(Glance);
}

void OneFinger::Wait(double seconds) {
  for (const double end = seconds_ + seconds; seconds_ < end; seconds_ += SteppedGame::FrameLength) runFrame_();
}

// False when the stick can't be reached.
bool OneFinger::Steer(Vector3 way) {
  constexpr float Reach = 120;  // pixels
  const auto joystick = FindFirst<FloatingJoystick>();
  const auto camera = Camera::Main();
  if (!stick_) {
    if (!joystick || !camera || !CanTouch(joystick->Owner())) return false;
    stick_.emplace(joystick->Owner());
    stickAt_ = {};
  }
  const Vector3 ahead = camera->Owner().Forward().Flat().Normalized(), right{ahead.z, 0, -ahead.x};
  const Vector3 to = way.Flat().Normalized() * Reach;
  const Vector2 next{Dot(to, right), Dot(to, ahead)};
  stick_->MoveBy(next - std::exchange(stickAt_, next));
  const Vector3 here = RunningGame::Hero().Position();
  Wait(Step);
  NoteWhetherHeIsHeld(here);
  return true;
}

// A large enemy stops him for a while; ground that does so for longer is a trap.
void OneFinger::NoteWhetherHeIsHeld(Vector3 before) {
  constexpr double Patience = 30;
  constexpr float LeastStep = 0.02f;
  const Vector3 here = RunningGame::Hero().Position();
  held_ = Distance(here, before) < LeastStep ? held_ + Step : 0;
  if (held_ < Patience) return;
  puzzles.push_back(Format("he walks and gets nowhere at {0:0.0} {1:0.0}", here.x, here.z));
  held_ = 0;
}

// Round what stands in the way, as anybody would who sees it. What lies in a land that is not there yet is reached from
// one place that he knows to the next.
bool OneFinger::WalkTo(Vector3 place) {
  const Vector3 here = RunningGame::Hero().Position();
  const std::optional<Vector3> goal = Navigation::Nearest(place, 12);
  std::optional<Vector3> next;
  for (const MapSpawnData& map : Config().GetMaps())
    for (const SpawnPointData& region : map.SpawnRegions) {
      const auto there = goal ? std::nullopt : Navigation::Nearest(region.position, 12);
      const float left = Distance(region.position, place);
      if (there && left < Distance(here, place) - 12 && (!next || left < Distance(*next, place))) next = there;
    }
  Navigation::FindPath(here, goal ? *goal : next.value_or(place), way_);
  const auto isAhead = [here](Vector3 corner) { return (corner - here).Flat().Length() > 0.5f; };
  const auto corner = std::ranges::find_if(way_.corners, isAhead);
  return Steer((corner == way_.corners.end() ? place : *corner) - here);
}

void OneFinger::Write(const std::string& deed) {
  const int seconds = static_cast<int>(seconds_);
  if (deeds.empty() || !deeds.back().ends_with(" " + deed))
    deeds.push_back(Format("{0:00}:{1:00} {2}", seconds / 60, seconds % 60, deed));
}

}  // namespace game
