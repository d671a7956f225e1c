// Scenes from content: content/scenes/Village.json is "Village".
//   {"objects": [ ...as in templates... ]}
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/describe.h"
#include "engine/base/scene.h"
#include "engine/base/task.h"
#include "engine/base/waiting.h"

namespace engine {

// A scene on its way in. It is built in the background, a slice a frame, next to other loads.
class SceneLoad {
 public:
  float Progress() const { return progress_; }  // 0 to 0.9 while it is built, 1 when its objects live
  bool IsHeld() const { return progress_ >= 0.9f && progress_ < 1; }  // built, and not allowed to come to life yet
  void Release() { mayWake_ = true; }
  void Cancel();  // drops what was built
  // The scene, awake; a mistake in its content, or its cancelling, reaches the waiter here.
  Task<Ref<Scene>> Done();

 private:
  friend class Scenes;
  static Task<> Run(std::shared_ptr<SceneLoad> self);
  Task<> Build();
  std::string name_;
  bool mayWake_ = true;
  float progress_ = 0;
  Ref<Scene> scene_;
  std::exception_ptr failure_;
  CancelSource cancel_;
  Signal ended_;
};

// How much of each frame loading may take.
enum class LoadingPriority { Low, BelowNormal, Normal, High };
DESCRIBE_ENUM(LoadingPriority, Low, BelowNormal, Normal, High)

class Scenes {
 public:
  static bool Exists(std::string_view name);
  // `hold`: it waits for Release before its objects come to life.
  static std::shared_ptr<SceneLoad> Load(std::string_view name, bool hold = false);
  static Task<> Unload(std::string name);  // nothing happens when there is none

  static LoadingPriority Priority();
  static void SetPriority(LoadingPriority priority);
};

}  // namespace engine
