// Base of every screen. A screen is made once, by the LayerManager, and kept: while hidden it is clear, takes no
// touches and stands far outside the window.
//
//   class ForgeLayer : public LayerBase {
//    public:
//     void InitLayer();                      // fills it, each time after it was shown
//     void RegisterEvents() override;        // listens to GameEvents while it is shown
//     void UnRegisterEvents() override;
//   };
#pragma once
#include "core/prelude.h"
#include "engine/base/wired_event.h"
#include "engine/screen/canvas.h"
#include "ui/layer_type.h"

namespace game {

class LayerBase : public Component {
 public:
  // Steps of the LayerManager. Who overrides one calls it first.
  virtual void ShowLayer();
  virtual void HideLayer();
  void PreloadSetup();  // hidden, without telling anybody
  void SetSortingOrder(int value);

  // Held once, however often the screen is shown.
  virtual void RegisterEvents() {}
  virtual void UnRegisterEvents() {}

  void OnCreated() override;
  void OnDestroyed() override;

  game::LayerType LayerType = game::LayerType::None;
  bool BlocksGameplayCamera() const { return blocksGameplayCamera; }  // nothing of the world can be seen behind it

  WiredEvent<> OnShowLayer, OnHideLayer;

 private:
  void Park();
  bool IsComplete() const { return rectTransform && canvasGroup && canvas; }

  bool blocksGameplayCamera = false;
  Ref<RectTransform> rectTransform;
  Ref<CanvasGroup> canvasGroup;
  Ref<Canvas> canvas;
  bool listens_ = false;
  DESCRIBE(LayerBase, blocksGameplayCamera, OnShowLayer, OnHideLayer)
};

}  // namespace game
