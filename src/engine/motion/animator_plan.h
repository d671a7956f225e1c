// A controller as the animator uses it: states, parameters and parts of the figure are numbered.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/motion/animation_clip.h"
#include "engine/motion/animator_controller.h"
#include "engine/motion/figure.h"

namespace engine {

struct AnimatorPlan {
  static constexpr int None = -1;

  struct Condition {
    int parameter = None;  // without one it always holds
    bool below = false;
    float limit = 0;
    bool Holds(const std::vector<float>& parameters) const {
      if (parameter == None) return true;
      const float value = parameters[static_cast<size_t>(parameter)];
      return below ? value < limit : value > limit;
    }
  };
  struct Source {
    Ref<AnimationClip> clip;
    float at = 0;                 // the number of the blend at which it plays alone
    std::vector<uint16_t> parts;  // the figure's number of each of the clip's parts
  };
  struct State {
    std::string name;
    std::vector<Source> sources;
    std::vector<int> on;
    int blend = None, speed = None, pace = None, way = None, until = None;
    int next = 0;
    Condition when, during;
    float rate = 1, fade = 0;
    bool loops = false, stays = false;
    bool leavesLegs = false;  // to the first state while the body gets ahead, or to the seat that it came from
    bool isSeat = false;
    std::vector<bool> mayFollow;  // by the state that plays
  };
  struct Reaction {
    int on = None;
    Source source;
  };
  struct Parameter {
    int32_t hash = 0;
    float first = 0;
  };

  std::vector<State> states;
  std::vector<Reaction> reactions;
  std::vector<Parameter> parameters;
  std::vector<FigurePart> parts;
  int waist = None;  // legs are all parts but this one and what hangs on it
  std::string measuredPart;
  float measuredHeight = 0;

  int FindState(std::string_view name) const;
  int FindParameter(int32_t hash) const;
};

}  // namespace engine
