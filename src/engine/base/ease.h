// How a value gets from its start to its end.
#pragma once
#include <vector>

#include "engine/base/describe.h"

namespace engine {

enum class Ease {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InQuint,
  OutQuint,
  InOutQuint,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InElastic,
  OutElastic,
  InOutElastic,
  InBack,
  OutBack,
  InOutBack,
  InBounce,
  OutBounce,
  InOutBounce
};
DESCRIBE_ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
              InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc,
              InOutCirc, InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce,
              InOutBounce)

float Apply(Ease ease, float t);  // t from 0 to 1
float OutBack(float t, float overshoot);
float SmoothStep(float t);  // 3t² - 2t³, t clamped

// A drawn curve through keys, smooth where the slopes are.
struct CurveKey {
  float time = 0, value = 0, slopeIn = 0, slopeOut = 0;
  DESCRIBE(CurveKey, time, value, slopeIn, slopeOut)
};
enum class Beyond { Hold, Repeat, PingPong };
DESCRIBE_ENUM(Beyond, Hold, Repeat, PingPong)

struct Curve {
  std::vector<CurveKey> keys;
  Beyond before = Beyond::Hold, after = Beyond::Hold;
  DESCRIBE(Curve, keys, before, after)

  float At(float time) const;  // 0 without keys
  static Curve EaseInOut(float fromTime, float from, float toTime, float to);
  static Curve Line(float fromTime, float from, float toTime, float to);
};

}  // namespace engine
