// Puts an emblem together before the player's eyes: stage by stage its parts come from around, grow and settle in the
// places that the template gives them. It runs on real time, also while the game stands still, unless it is told not to.
//
//   assembly_.Play({{.delay = 0.14f, .seconds = 0.34f, .overshoot = 0.9f, .parts = {{crown, {0, 200}}, {tail, {0, -180}}}},
//                   {.delay = 0.05f, .seconds = 0.3f, .parts = {{buttons, {}, 0.65f}}}});
//   assembly_.Stop();                                     // all is as laid out
//
// A part can't be touched before its stage is over. Those that a template leaves out are skipped.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/task.h"
#include "engine/screen/canvas.h"

namespace game {

class Assembly {
 public:
  struct Part {
    Ref<RectTransform> element;
    Vector2 from{};   // where it comes from, seen from its place
    float scale = 1;  // at first
  };
  struct Stage {
    float delay = 0, seconds = 0;  // both begin when the stage before has ended
    float overshoot = 0;           // how far the parts swing beyond their places
    bool isSoft = false;           // lights open slowly; everything else is there at once
    std::vector<Part> parts;
  };
  void Play(std::vector<Stage> stages, bool isInRealTime = true);
  void Stop();

 private:
  struct Rest {  // how the template has it
    Ref<RectTransform> element;
    Ref<CanvasGroup> group;
    Vector2 position;
    Vector3 scale;
    float alpha;
    bool isInteractable, blocksTouches;
  };
  struct Moving {
    Rest rest;
    Part part;
  };
  const Rest& RestOf(const Ref<RectTransform>& element);
  static void Put(const Moving& moving, float way, float alpha);
  static void PutToRest(const Rest& rest);
  Task<> Run(std::vector<Stage> stages, bool isInRealTime, CancelToken token);

  std::vector<Rest> rests_;
  CancelSource running_;
};

}  // namespace game
