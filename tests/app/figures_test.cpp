// The figures of the game and the clips that move them.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <sstream>

#include "engine/base/register.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/motion/animator.h"
#include "engine/motion/figure.h"
#include "engine/picture/atmosphere.h"
#include "engine/picture/camera.h"
#include "engine/picture/renderer.h"
#include "engine/picture/window.h"
#include "engine/space/collider.h"
#include "tests/engine/picture/meadow.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

namespace {

// "clips/biped/walk.json" is "biped/walk".
std::string AddressOf(const std::string& file) {
  // Without a slash, find gives npos, and adding 1 wraps it to 0, so the name is taken from its
  // start.
  const size_t start = file.find('/') + 1;
  return file.substr(start, file.rfind('.') - start);
}

std::vector<std::string> AddressesIn(const char* folder) {
  std::vector<std::string> found = ContentFiles::List(folder, ".json");
  std::ranges::transform(found, found.begin(), &AddressOf);
  return found;
}

// How deep the lowest sole is below the ground.
float Sinking(const SceneObject& figure) {
  // Heel and toe are points in the part's own space. ToWorld carries them along with the pose, so
  // a tilted foot is measured at whichever end is lower.
  struct Sole {
    const char* part;
    Vector3 heel, toe;
  };
  constexpr Sole Soles[] = {{"Foot", {0, -0.075f, -0.08f}, {0, -0.075f, 0.18f}},
                            {"paw", {0, -0.06f, 0}, {0, -0.05f, 0.1f}}};
  // Starting from the ground at 0 keeps the result from going negative: a sole at -0.02 gives
  // 0.02, while a figure in the air, or one without such parts, gives 0.
  float lowest = 0;
  for (const auto& renderer : figure.GetAllInChildren<MeshRenderer>())
    for (const Sole& sole : Soles)
      if (const SceneObject& part = renderer->Owner(); part.Name().ends_with(sole.part))
        lowest = std::min({lowest, part.ToWorld(sole.heel).y, part.ToWorld(sole.toe).y});
  return -lowest;
}

// Hears how an attack goes.
class Ears : public Component {
 public:
  // Clips call these by name, so the names must match those of the events letter by letter, and
  // CALLABLE has to list them.
  void OnAttackHitEvent() { ++hits; }
  void OnAttackEndEvent() { ++ends; }
  CALLABLE(Ears, OnAttackHitEvent, OnAttackEndEvent)
  int hits = 0, ends = 0;
};

// Cuts with the blade in its hand, from one event of its clips to the next.
class Swordsman : public Component {
 public:
  // The blade can touch something only between these two events. It must be set before a clip
  // plays, as neither method checks for none.
  void OnAttackHitEvent() { blade->SetEnabled(true); }
  void OnStopCheckHitboxCollide() { blade->SetEnabled(false); }
  CALLABLE(Swordsman, OnAttackHitEvent, OnStopCheckHitboxCollide)
  Ref<BoxCollider> blade;
};

// Counts contacts as they begin, not while they last, so one clean pass of a blade is one cut.
class Straw : public Component {
 public:
  void OnContactEntered(Ref<Collider>) override { ++cuts; }
  int cuts = 0;
};

}  // namespace
COMPONENT(Ears)
COMPONENT(Swordsman)
COMPONENT(Straw)

TEST(Figures, ClipsMoveWhatIsThereAndKeepTheFeetAboveTheGround) {
  SteppedEngine engine;
  for (const std::string& address : AddressesIn("clips")) {
    SCOPED_TRACE(address);
    const auto clip = AnimationClip::Load(address);
    // The first part of a clip's address names the figure it is made for: "biped/walk" is tried on
    // "figures/biped". Clips without such a figure are passed over.
    const std::string figure = "figures/" + address.substr(0, address.find('/'));
    if (!Templates::Exists(figure)) continue;
    const auto actor = Instantiate(Templates::Get(figure));
    Figure parts;
    parts.Find(*actor, *clip);
    // A part that the clip moves but the figure lacks is a mistake, such as a renamed limb.
    EXPECT_THAT(parts.Missing(*clip), testing::IsEmpty());
    if (address == "biped/ride") continue;  // its feet hang beside the saddle
    // Samples 41 moments with both ends included; a clip of 2 seconds is looked at every 0.05
    // seconds. The feet may sink by less than 0.035 units.
    for (int i = 0; i <= 40; ++i) {
      const float time = clip->Length() * static_cast<float>(i) / 40;
      parts.Show(*clip, time);
      EXPECT_LT(Sinking(*actor), 0.035f) << "after " << time;
    }
    Destroy(actor);
  }
}

TEST(Figures, EveryAttackEnds) {
  SteppedEngine engine;
  for (const std::string& address : AddressesIn("clips")) {
    const auto clip = AnimationClip::Load(address);
    std::vector<std::string> calls;
    for (const ClipEvent& event : clip->Events()) calls.push_back(event.call);
    // Only a clip that opens with the start event counts as an attack. Its end event must be the
    // very last, so nothing may be added behind it.
    if (!calls.empty() && calls.front() == "OnAttackStartEvent") {
      EXPECT_EQ(calls.back(), "OnAttackEndEvent") << address;
    }
  }
  for (const std::string& address : AddressesIn("animators"))
    EXPECT_NO_THROW(AnimatorController::Load(address)) << address;
}

// A weapon whose attack has no clip, or never ends, would block its fighter for good.
TEST(Figures, EveryCallForAnAttackIsAnswered) {
  // Gathers 85 pairs of controller and trigger: 16 weapons with four steps and one skill each make
  // 80 for the hero, then come four for the enemies and one for the pet. A new weapon needs a
  // higher bound here to be covered.
  std::vector<std::pair<std::string, std::string>> calls;
  for (int weapon = 1; weapon <= 16; ++weapon) {
    for (int step = 0; step < 4; ++step) calls.emplace_back("hero", Format("Attack_{0}_{1}", weapon, step));
    calls.emplace_back("hero", Format("Skill_{0}", weapon));
  }
  for (const char* enemy : {"enemy_biped", "enemy_quadruped"})
    calls.emplace_back(enemy, "Attack"), calls.emplace_back(enemy, "Attack2");
  calls.emplace_back("pet", "Attack");

  SteppedEngine engine;
  for (const auto& [controller, trigger] : calls) {
    SCOPED_TRACE(controller + " " + trigger);
    // Controllers other than these two are tried on four legs, so a new one for a biped has to be
    // named here.
    const bool hasTwoLegs = controller == "hero" || controller == "enemy_biped";
    const auto figure = Instantiate(Templates::Get(hasTwoLegs ? "figures/biped" : "figures/quadruped"));
    const auto animator = figure->Add<Animator>();
    // The ears sit on the same object as the animator, where the events of its clips are answered.
    const auto ears = figure->Add<Ears>();
    animator->controller = AnimatorController::Load(controller);
    animator->SetTrigger(trigger);
    // Two seconds have to be enough for the whole attack and the way back to "Move". A longer one
    // fails here even if it ends later.
    engine.Run(2);
    EXPECT_EQ(ears->hits, 1);
    EXPECT_EQ(ears->ends, 1);
    EXPECT_TRUE(animator->IsIn("Move"));
    Destroy(figure);
  }
}

// ---- to look at ----

static int Setting(const char* name, int usual) {
  // std::atoi turns text that is no number into 0, which COLUMNS can't bear, as it is a divisor.
  const char* value = std::getenv(name);
  return value ? std::atoi(value) : usual;
}

// A clip as moments in two rows.
static void BuildStrip(const std::string& figure, const AnimationClip& clip) {
  const int columns = Setting("COLUMNS", 6), moments = 2 * columns;
  // SIZE comes in hundredths: 200 makes cells of 2 units. With six columns the camera then stands
  // 13.2 units away.
  const float size = static_cast<float>(Setting("SIZE", 200)) / 100, far = size * static_cast<float>(columns) * 1.1f;
  Scene::Make("Strip")->Wake();
  for (int i = 0; i < moments; ++i) {
    const auto column = static_cast<float>(i % columns) - static_cast<float>(columns - 1) / 2;
    // Six columns of 2 units stand from -5 to 5. The rows are exactly one cell apart: the first at
    // 0.24, the second at -1.76.
    const Vector3 place{column * size, i < columns ? size * 0.12f : size * -0.88f, 0};
    const auto actor =
        Instantiate(Templates::Get(figure), place, Quaternion::Euler(0, static_cast<float>(Setting("TURN", 125)), 0));
    Figure parts;
    parts.Find(*actor, clip);
    // The end of a looping clip is its start again, so twelve moments stop at 11/12 of its length.
    // Any other clip is divided by 11, so that the last moment shows its end.
    parts.Show(clip, clip.Length() * static_cast<float>(i) / static_cast<float>(clip.Loops() ? moments : moments - 1));
    const auto floor = SceneObject::Make("Floor")->Add<MeshRenderer>();
    floor->SetMesh(Mesh::Load("disc 32"));
    floor->SetMaterial(Material::Load("solid #c5d79a"));
    floor->SetPlace(place, {}, {size * 0.94f, 1, size * 0.94f});
  }
  const auto camera = SceneObject::Make("Camera")->Add<Camera>();
  camera->Owner().SetPosition({0, far * 0.16f, -far});
  camera->Owner().LookAt({});
  camera->background = Background::Color;
  camera->color = {0.78f, 0.84f, 0.8f, 1};
  // Half the view's height at the distance far is 1.02 cells, so both rows fit with a narrow
  // margin. The distance grows with the columns, and the angle shrinks to match.
  camera->fieldOfView = 2 * std::atan(size * 1.02f / far) * RadiansToDegrees;
}

// PICTURES=/tmp CLIPS="figures/biped:biped/walk ..." build/test_app --gtest_filter=*FilmStrips
// leaves a picture of each clip there. TURN (degrees), COLUMNS and SIZE (hundredths of a unit) change the view.
TEST(Figures, FilmStrips) {
  const char *folder = std::getenv("PICTURES"), *clips = std::getenv("CLIPS");
  if (!folder || !clips) GTEST_SKIP();
  std::istringstream words(clips);
  for (std::string word; words >> word;) {
    // A fresh engine for each clip keeps the strip before it out of the picture.
    SteppedEngine engine;
    constexpr int Width = 1560;
    // Two rows of COLUMNS cells fill the picture with squares: six columns give 1560 by 520, or
    // 260 pixels a cell.
    Window::Open({.width = Width, .height = 2 * Width / Setting("COLUMNS", 6), .shown = false});
    std::string address = word.substr(word.find(':') + 1);
    BuildStrip(word.substr(0, word.find(':')), *AnimationClip::Load(address));
    engine.Frame();
    // A slash would lead into a folder that may not exist: "biped/walk" is saved as
    // "biped_walk.png".
    std::ranges::replace(address, '/', '_');
    Window::SavePicture(std::string(folder) + "/" + address + ".png");
    Window::Close();
  }
}

// PICTURES=/tmp build/test_app --gtest_filter=*Portraits   leaves pictures of all player characters there: from near,
// from behind, and as the gameplay camera sees them.
TEST(Figures, Portraits) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  constexpr const char* Names[] = {"samurai", "barbarian", "assassin", "scarf", "solenne", "wrenna"};
  struct Look {
    const char* name;
    float turn, gap;
    Vector3 eye, goal;
    const char* clip;
    Vector2Int size;
  };
  // Each look is a whole run with its own engine and window. The shape of its size also decides
  // how the characters are lined up: wide pictures hold one row, upright ones rows of three.
  for (const Look& look : {Look{"front", 160, 1.5f, {0, 1.3f, -7}, {0, 0.8f, 0}, "biped/idle", {1800, 420}},
                           {"back", -20, 1.5f, {0, 2.5f, -7}, {0, 0.8f, 0}, "biped/run", {1800, 420}},
                           {"game", 0, 1.2f, {0, 9.5f, -7.5f}, {0, 0, 0.3f}, "biped/run", {720, 1600}},
                           {"game2", 150, 1.2f, {0, 9.5f, -7.5f}, {0, 0, 0.3f}, "biped/idle", {720, 1600}}}) {
    SteppedEngine engine;
    Window::Open({.width = look.size.x, .height = look.size.y, .shown = false});
    Meadow meadow;
    Destroy(meadow.figure);
    const bool isWide = look.size.x > look.size.y;
    const auto clip = AnimationClip::Load(look.clip);
    std::vector<std::pair<Ref<SceneObject>, Figure>> actors(std::size(Names));
    for (size_t i = 0; i < std::size(Names); ++i) {
      // In a wide picture all six stand side by side around column 2.5. Otherwise the fifth, with
      // index 4, gets column 1 and row 1, 2 units nearer to the camera. Both middles depend on the
      // number of names.
      const auto column = static_cast<float>(isWide ? i : i % 3), row = static_cast<float>(isWide ? 0 : i / 3);
      const float middle = isWide ? 2.5f : 1;
      auto& [actor, parts] = actors[i];
      actor = Instantiate(Templates::Get(Format("characters/{0}", Names[i])),
                          {(column - middle) * look.gap, 0, row * -2}, Quaternion::Euler(0, look.turn, 0));
      // With these switched off, the loop below alone decides pose and place.
      for (Component* component : actor->Components()) component->SetEnabled(false);
      parts.Find(*actor, *clip);
    }
    meadow.camera->Owner().SetPosition(look.eye);
    meadow.camera->Owner().LookAt(look.goal);
    if (isWide) meadow.camera->fieldOfView = 18;
    for (int frame = 0; frame < 60; ++frame) {
      const float time = static_cast<float>(frame) * 0.02f;
      for (auto& [actor, parts] : actors) {
        // Repeat wraps the time, so that a clip shorter than the 1.2 seconds shown here starts
        // again.
        parts.Show(*clip, Repeat(time, clip->Length()));
        // Moves each actor by what the clip travels in one step. The 0.02 must stay equal to the
        // step of time above, or feet and ground drift apart.
        actor->SetPosition(actor->Position() + actor->Forward() * (clip->Travel(0.02f).z * 1.3f));
      }
      // The camera takes the same step as the actors, which all face the same way, so they stay
      // framed although they run. The factor must match the one above.
      const Vector3 gone = actors.front().first->Forward() * (clip->Travel(0.02f).z * 1.3f);
      meadow.camera->Owner().SetPosition(meadow.camera->Position() + gone);
      // All 60 frames are stepped, but only the last is drawn, and that is the one saved.
      Loop::SetDrawing(frame == 59);
      engine.Frame();
    }
    Window::SavePicture(std::string(folder) + "/portraits_" + look.name + ".png");
    Window::Close();
  }
}

// Plays four attacks at five speeds and six frame rates, ten times each, which makes 1200 strikes.
// Each has to cut the straw ahead exactly once and the one behind never, however far the blade
// moves between two frames.
TEST(Figures, ABladeInTheHandCutsWhatStandsAheadAtAnySpeedAndFrameRate) {
  SteppedEngine engine;
  const auto fighter = Instantiate(Templates::Get("figures/biped"));
  const auto animator = fighter->Add<Animator>();
  animator->controller = AnimatorController::Load("hero");
  // Hung on the grip, the sword follows the hand through the clips. The path must name the
  // figure's parts exactly.
  const auto sword =
      SceneObject::Make("Sword", fighter->FindChild("Hips/Torso/RightArm/RightForearm/RightHand/RightGrip"));
  sword->SetLocalPosition({}), sword->SetLocalRotation({});
  // Gives the component and this test the same collider, before any clip can call for it.
  const auto blade = fighter->Add<Swordsman>()->blade = sword->Add<BoxCollider>();
  // As a trigger the blade reports contacts without pushing, and it stays off until the first hit
  // event.
  blade->SetTrigger(true), blade->SetEnabled(false);
  blade->SetCenter({0, 0.5f, 0}), blade->SetSize({0.06f, 0.8f, 0.12f});
  const auto makeStraw = [](float ahead) {
    const auto straw = SceneObject::Make("Straw");
    // Half the body's height of 1.6, so the straw stands on the ground.
    straw->SetPosition({0, 0.8f, ahead});
    const auto body = straw->Add<CapsuleCollider>();
    body->SetRadius(0.3f), body->SetHeight(1.6f);
    return straw->Add<Straw>();
  };
  const auto ahead = makeStraw(1.1f), behind = makeStraw(-1.1f);

  for (const char* attack : {"Attack_1_0", "Attack_1_1", "Attack_1_2", "Attack_1_3"})
    for (const float speed : {1.0f, 1.5f, 2.0f, 3.0f, 4.0f})
      for (const double rate : {15, 20, 25, 30, 45, 60})
        for (int strike = 0; strike < 10; ++strike) {
          // Shifts the start by 0 to 0.0117 seconds, so that the strikes don't all meet the
          // physics steps at the same point.
          engine.Frame(0.0013 * strike);  // another part of a physics step each time
          animator->SetFloat("attackspeed", speed);
          animator->SetTrigger(attack);
          // Both counts start anew for each strike, or the one before would be counted too.
          ahead->cuts = behind->cuts = 0;
          // Leaves time for the attack at this speed and 0.2 seconds more: 1.2 seconds at speed 1,
          // 0.45 at speed 4. At 15 frames a second the latter is only 7 frames.
          for (double time = 0; time < 1 / speed + 0.2; time += 1 / rate) engine.Frame(1 / rate);
          // Stops the test at the first miss and names the case, instead of repeating it for the
          // strikes still to come.
          ASSERT_EQ(ahead->cuts, 1) << attack << " " << speed << " at " << rate << ", " << strike;
          ASSERT_EQ(behind->cuts, 0) << attack << " " << speed << " at " << rate << ", " << strike;
        }
}
