// By which rules an animator plays its clips: content/animators/biped.json is "biped".
//
//   {
//     "states": {
//       "Move": {"blend": "vel", "clips": [[0, "biped/idle"], [0.5, "biped/walk"], [1, "biped/run"]]},
//       "Die": {"clip": "biped/death", "on": "Die", "leadsTo": ["Revive"]},
//       "Revive": {"clip": "biped/revival", "on": "Revive"},
//       "Attack": {"clip": "biped/slash", "on": "Attack", "speed": "attackspeed"},
//       "Sleep": {"clip": "biped/sleep", "when": "Sleep"}
//     },
//     "reactions": {"Hit": "biped/hit"},            // trigger and clip: played on top of any state, which goes on
//     "size": {"part": "Hips", "height": 0.5}       // the figure of the clips: how high this part of it rests
//   }
//
// The figure begins in the first state and returns to it when another one ends. When several states are called for, the
// upper one wins; the triggers of the others stay pending. {"from": "biped", ...} builds on another controller.
// Parameters need no list: they are the names used here. All begin at 0, those of speeds at 1.
//
// A state of its own can also say:
//   "speed": "attackspeed", "rate": 2          a parameter and a number that multiply its speed
//   "pace": "pace"                             a parameter that says how fast the body gets ahead, in units a second:
//                                              the steps keep up with it, and feet don't slide
//   "above": "Torso"                           while the body gets ahead it moves only this part and what hangs on it:
//                                              the legs go on with the first state
//   "seat": true                               who strikes out of it stays seated
//   "way": "way"                               of the first state: a parameter that says where the body gets ahead to, in
//                                              degrees to the right of where it looks; the legs turn there
//   "fade": 0.3                                seconds from the pose before to this one; 0.12 unless told
//   "on": "Attack"                             a trigger that calls for it, whatever plays; or a list of them
//   "when": "Sleep"                            calls for it while the first state plays, and ends it when it no
//                                              longer holds; also "!Sleep", "vel < 0.1"
//   "during": "vel < 0.1"                      only ends it, and keeps its trigger waiting
//   "from": ["Dash"]                           it can be called for only while one of these plays
//   "until": "StopDashing", "next": "DashEnd"  a trigger that ends it, and what comes then or at its own end
//   "leadsTo": ["Revive"]                      it never ends by itself, and nothing but these can be called for
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/reference.h"

namespace engine {

struct AnimatorPlan;

class AnimatorController final : public Asset {
 public:
  static Ref<AnimatorController> Load(std::string_view address);
  AnimatorController();
  ~AnimatorController() override;

  const std::string& Name() const { return name_; }
  const AnimatorPlan& Plan() const { return *plan_; }  // for the animator

 private:
  std::string name_;
  std::unique_ptr<AnimatorPlan> plan_;
};

// A parameter of animators: by its name, or by the name's hash, which never changes.
struct AnimatorParameter {
  int32_t hash = 0;
  constexpr AnimatorParameter(int32_t hash) : hash(hash) {}
  constexpr AnimatorParameter(std::string_view name) : hash(HashOf(name)) {}
  constexpr AnimatorParameter(const char* name) : hash(HashOf(name)) {}
  AnimatorParameter(const std::string& name) : hash(HashOf(name)) {}

  static constexpr int32_t HashOf(std::string_view name) {
    uint32_t hash = 2166136261u;
    for (const char letter : name) hash = (hash ^ static_cast<uint8_t>(letter)) * 16777619u;
    return static_cast<int32_t>(hash);
  }
};

}  // namespace engine
