// Screens on phones of all shapes, and a way to keep fingers off them.
#pragma once
#include <set>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/screen/canvas.h"

namespace game {

// Keeps panels clear of rounded corners, cut-outs and system bars. Above, half of the free room is enough.
class SafeAreaUIAdjuster : public Component {
 public:
  void AdjustForCutouts();
  void ApplySafeArea(Rect area);  // in pixels from the lower left corner
  void OnCreated() override;

 private:
  std::vector<Ref<RectTransform>> rectPanelSafes;
  DESCRIBE(SafeAreaUIAdjuster, rectPanelSafes)
  std::vector<float> ownBottoms_;  // lower anchors of the panels, as their author had them
};

// Narrow phones keep the reference's width, wide ones and tablets its height.
class CustomCanvasScaler : public CanvasScaler {
 public:
  void SetMatchWidthOrHeight();
  void OnStarted() override { SetMatchWidthOrHeight(); }
  void OnUpdate() override;
  DESCRIBE_MORE(CustomCanvasScaler, CanvasScaler)

 private:
  Vector2Int currentScreenSize_;
};

// Catches every touch for as long as anybody holds a lock. Locks have numbers and are not counted.
class UIFullScreenBlocker : public MonoSingleton<UIFullScreenBlocker> {
 public:
  static constexpr int AllKeys = -1;
  void Lock(int key);
  void Unlock(int key);
  void OnChecked() override;
  void OnEnabled() override;

 private:
  Ref<Canvas> canvas;  // above all screens, with something on it that takes touches
  DESCRIBE(UIFullScreenBlocker, canvas)
  std::set<int> lockKeys_;
};

}  // namespace game
