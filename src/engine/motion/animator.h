// Moves a figure by the clips and rules of its controller.
//
//   constexpr AnimatorParameter Velocity = "vel";
//   animator->SetFloat(Velocity, 0.5f);
//   animator->SetTrigger("Attack");
//
// The clips' events call operations by name on the components of the animator's own object. Each event of a played clip
// is called once, in order, also while the figure is hidden, and however long a frame was: a long frame plays like many
// short ones. Events of different moments never share a frame without a physics step between them, so that a hitbox
// that one opens and the next closes meets what it touches, and one that sits on a limb all that it is swung through;
// the figure catches up in the frames after.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/component.h"
#include "engine/base/sight.h"
#include "engine/motion/animator_controller.h"

namespace engine {

class Animator : public Component, public Sighted {
 public:
  Ref<AnimatorController> controller;  // may be changed at any time: the figure then begins anew
  float speed = 1;
  bool rootMotion = false;  // the clips carry the body: see RootMotion
  bool restarts = false;    // begins anew whenever it is switched on; else it goes on where it was

  // Parameters. Those that the controller lacks are ignored.
  void SetFloat(AnimatorParameter parameter, float value);
  void SetFloat(AnimatorParameter parameter, float value, float dampSeconds,
                float deltaSeconds);  // a step on the way to it
  void SetBool(AnimatorParameter parameter, bool value) { SetFloat(parameter, value ? 1.0f : 0.0f); }
  void SetTrigger(AnimatorParameter parameter) { SetFloat(parameter, 1); }  // stays pending until it is used or reset
  void ResetTrigger(AnimatorParameter parameter) { SetFloat(parameter, 0); }
  void ForgetEndings();  // pending triggers that would only end a state
  float GetFloat(AnimatorParameter parameter) const;
  bool GetBool(AnimatorParameter parameter) const { return GetFloat(parameter) != 0; }

  // Goes to a state by name, from its start. An unknown one is reported and changes nothing.
  void Play(const std::string& state) { CrossFade(state, 0); }
  void CrossFade(const std::string& state, float seconds);
  bool IsIn(std::string_view state) const;
  float Progress() const;  // of the state's present pass, 0 to 1

  // The figure as it rests, in its first state, and all parameters as at first. Finds the parts anew, when one came or
  // was renamed.
  void Rebind();
  void Update(float seconds);  // goes on by hand; 0 only shows the pose
  void Rest();                 // the parts as they rest, until the next pose

  // How far the clips take the body in this frame, in the world, for whoever moves it in the step after animation.
  Vector3 RootMotion() const;

  // Out of sight, time and events go on and no part moves.
  void SetInSight(bool inSight) override;

  // For content.
  void Trigger(const std::string& name) { SetTrigger(name); }
  DESCRIBE(Animator, controller, speed, rootMotion, restarts)
  CALLABLE(Animator, Play, Trigger, Rebind)

  Animator();
  ~Animator() override;
  void OnEnabled() override;

 private:
  friend struct AnimationStage;
  class Playing;
  Playing& Ready() const;
  std::unique_ptr<Playing> playing_;
};

}  // namespace engine
