// The frame: always the same stages in the same order. Each part of the engine joins the stages that it needs.
#pragma once
#include <cstdint>
#include <string>

#include "engine/base/describe.h"

namespace engine {

enum class Stage : uint8_t {
  Input,       // callbacks of other threads, then touches and keys
  Physics,     // once for every fixed step: steps of components, then contacts
  Navigation,  // agents
  Started,     // started steps of new components
  Update,
  Waiting,    // tasks, routines, delayed calls, tweens
  Animation,  // animators with their events
  AfterAnimation,
  LateUpdate,
  Layout,  // layout, scroll events, text
  Free,    // the memory of what was destroyed
  Draw,
  Count
};
DESCRIBE_ENUM(Stage, Input, Physics, Navigation, Started, Update, Waiting, Animation, AfterAnimation, LateUpdate,
              Layout, Free, Draw)

class Loop {
 public:
  // Runs `part` at every pass of a stage, lower orders first. For file scope:
  //   const Loop::Joined joined(Stage::Layout, 0, &LayOutScreens);
  struct Joined {
    Joined(Stage stage, int order, void (*part)());
  };

  // Up to the next picture, `realSeconds` after the one before: one frame, or as many as make up for a slow phone, of
  // which the last is drawn. Long gaps count as a third of a second at most.
  static void RunFrame(double realSeconds);

  // Off: frames run without their stage Draw, for long runs of which only some moments are looked at. Returns what it was.
  static bool SetDrawing(bool on);

  static void Quit();  // the frame goes on to its end; the caller too
  static bool IsQuitting();
};

// What the latest pictures cost, each with all frames that were lived for it, in milliseconds of this device.
struct FrameTimes {
  static constexpr int Frames = 120;  // over so many
  float last = 0, average = 0, worst = 0;

  static FrameTimes Of(Stage stage);  // all its passes together
  static FrameTimes OfWhole();
  static std::string Table();  // of all stages, for developers
};

// The app as a whole. Components hear of these by their steps; these are for what is no component.
struct App {
  static void SetPaused(bool paused);  // in the background: saves what must last
  static void SetFocus(bool focused);
  // Tells everybody, waits a few seconds at most for work that must end (writes of files), then ends all scenes. False
  // when a worker is busy even then: leave by std::_Exit, since it still uses what a return from main would take away.
  static bool End();
  // Asked at the end until it answers false or the time is over.
  static void WaitAtEndFor(bool (*isBusy)());
  // Runs after everybody heard that the app pauses, and last of all at its end; lower orders first.
  static void SaveAtPauseAndEnd(void (*save)(), int order = 0);

  // The device runs short of memory, and may end the app for it: saves, and lets go of what can be made anew.
  static void SaveMemory();
  static void LetGoToSaveMemory(void (*letGo)());
};

}  // namespace engine
