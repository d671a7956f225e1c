// Base of every screen. A screen is made once, by the LayerManager, and kept: while hidden it is clear, takes no
// touches and stands far outside the window.
//
//   class ForgeLayer : public LayerBase {
//    public:
//     void InitLayer();                      // fills it, each time after it was shown
//     void RegisterEvents() override {
//       Listen(GameEvents::OnOwnedEquipmentChanged, &ForgeLayer::Rebuild);
//       EverySecond(&ForgeLayer::ShowTimeLeft);
//     }
//   };
#pragma once
#include <functional>
#include <string>

#include "core/prelude.h"
#include "core/subscriptions.h"
#include "engine/base/wired_event.h"
#include "engine/screen/button.h"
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
  void TellOpener();  // once it is off the stack
  void ComeUp();      // nothing lies over it: it was shown, or what covered it has gone
  void BeCovered();

  void Close();      // by the LayerManager, as everybody closes a screen
  bool PressBack();  // as its cross does, if a finger could reach that now

  // ---- what the player can have seen ----
  bool IsUp() const { return isUp_; }  // it is shown, and nothing lies over it
  static constexpr double LongAgo = -1e9;
  // For how many seconds he has had it before him, uncovered, in all its showings.
  double SecondsSeen() const;
  // Whether that was enough to see what changed at that moment, in these seconds; and to see the screen, when it came up
  // without his doing.
  bool HasHadTimeToSee(double changedAt = LongAgo) const;

  // What it listens to while it is shown. Each showing begins anew, and hiding ends it all.
  virtual void RegisterEvents() {}
  virtual void UnRegisterEvents() {}  // for what neither Listen nor EverySecond took up

  void OnCreated() override;
  void OnDestroyed() override;

  game::LayerType LayerType = game::LayerType::None;
  bool BlocksGameplayCamera() const { return blocksGameplayCamera; }  // nothing of the world can be seen behind it

  WiredEvent<> OnShowLayer, OnHideLayer;

 protected:
  // For OnCreated. A button that the template leaves out is skipped.
  template <class Screen>
  void OnClick(const Ref<Button>& button, void (Screen::*method)()) {
    if (button) button->onClick.Add(static_cast<Screen*>(this), method);
  }

  // For InitLayer: what the opener wants to do when this screen has closed.
  void CallOnceHidden(std::function<void()> call) {
    if (call) onceHidden_ = {this, 0, std::move(call)};
  }

  // ---- for RegisterEvents ----
  // The method takes the event's arguments, or none.
  template <class Event, class Screen, class... Heard>
  void Listen(Event& event, void (Screen::*method)(Heard...)) {
    heard_.Add(event, static_cast<Screen*>(this), method);
  }
  // Once when the screen has been filled, then every second, also while the game stands still.
  template <class Screen>
  void EverySecond(void (Screen::*method)()) {
    Start(Tick({static_cast<Screen*>(this), method}));
  }

  // As game::Ask. The question closes with its screen.
  Task<bool> Ask(std::string question);
  // For whatever else should end when the screen is hidden, or shown anew.
  CancelToken UntilHidden() const { return shown_.Token(); }

 private:
  void Park();
  void StopListening();
  Task<> Tick(Handler<> tick);
  bool IsComplete() const { return rectTransform && canvasGroup && canvas; }

  bool blocksGameplayCamera = false;
  Ref<RectTransform> rectTransform;
  Ref<CanvasGroup> canvasGroup;
  Ref<Canvas> canvas;
  bool isUp_ = false;
  double upSince_ = 0, seenBefore_ = 0;
  double unaskedAt_ = LongAgo;  // when it last came up by itself, in seconds seen
  bool listens_ = false;
  Subscriptions heard_;
  CancelSource shown_;
  Handler<> onceHidden_;
  DESCRIBE(LayerBase, blocksGameplayCamera, OnShowLayer, OnHideLayer)
};

}  // namespace game
