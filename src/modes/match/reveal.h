// Lets the parts of an end screen appear one after another. It runs on real time, also while the game stands still.
//
//   reveal_.Play({{0.2f, rewards}, {0.25f, buttons}}, 0.3f);    // seconds before each, and to fade it in
//
// Nothing can be touched before it is all there, and what is sold there first lets the player see its price.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/task.h"
#include "engine/screen/canvas.h"

namespace game {

class Reveal {
 public:
  struct Part {
    float delay = 0;
    Ref<CanvasGroup> group;  // one that a template leaves out is skipped, with its delay
  };
  void Play(std::vector<Part> parts, float fadeSeconds);
  void Stop() { running_.Cancel(); }  // leaves all parts as they are

 private:
  static Task<> ShowInTurn(std::vector<Part> parts, float fadeSeconds, CancelToken token);
  static Task<> FadeIn(Ref<CanvasGroup> group, float seconds, CancelToken token);
  CancelSource running_;
};

}  // namespace game
