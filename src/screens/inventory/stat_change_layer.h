// Tells in passing what the last deed changed: take the stats before it, and show what became of them after it.
//
//   const auto before = layers->CapturePlayerStatSnapshot();
//   DataManager::OnEquip(sword, slot);
//   layers->ShowPlayerStatChangeLayer(before);
#pragma once
#include <optional>

#include "engine/base/tween.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "ui/items/stat_change_data.h"
#include "ui/layer_base.h"

namespace game {

class StatChangeDisplay : public Component {
 public:
  void Setup(const StatChangeData& change);

 private:
  Ref<Image> statIcon;
  Ref<Text> currentDpsText, dpsChangeText;
  Ref<Image> arrowImage;
  // For more, and for less.
  std::vector<Color> colors;
  std::vector<Ref<Sprite>> arrows;
  DESCRIBE(StatChangeDisplay, statIcon, currentDpsText, dpsChangeText, arrowImage, colors, arrows)
};

class StatChangeDisplayGroup : public Component {
 public:
  void Setup(const std::vector<StatChangeData>& changes);
  void Clear() { Setup({}); }

 private:
  std::vector<Ref<StatChangeDisplay>> statChangeDisplays;  // longer lists get copies of the first
  bool hideGroupWhenEmpty = true;
  DESCRIBE(StatChangeDisplayGroup, statChangeDisplays, hideGroupWhenEmpty)
};

// Rises into sight, stays a moment and is gone.
class StatChangeAnim : public Component {
 public:
  void PlayAnim();  // from its beginning
  Event<> AnimCompleted;
  void OnDisabled() override { Reset(); }

 private:
  void Reset();
  void ShowAt(float offset);
  Ref<CanvasGroup> canvasGroup;
  Ref<RectTransform> rectTransform;
  float fadeInDuration = 0.2f, visibleDuration = 1, fadeOutDuration = 0.25f;
  bool useUnscaledTime = true;
  bool enablePositionAnim = true;
  float startYOffset = -100, moveUpDuration1 = 0.3f, pauseDuration = 1, endYOffset = 50, moveUpDuration2 = 0.3f;
  Ease moveEase = Ease::OutQuad;
  DESCRIBE(StatChangeAnim, canvasGroup, rectTransform, fadeInDuration, visibleDuration, fadeOutDuration,
           useUnscaledTime, enablePositionAnim, startYOffset, moveUpDuration1, pauseDuration, endYOffset,
           moveUpDuration2, moveEase)
  TweenHandle fade_, move_;
  std::optional<Vector2> rest_;  // its place, while it is elsewhere
};

class StatChangeLayer : public LayerBase {
 public:
  static std::optional<PlayerStatSnapshot> CaptureCurrentPlayerStats();  // none without a player
  static std::vector<StatChangeData> BuildCurrentPlayerStatChanges(const PlayerStatSnapshot& previous);
  static float GetCurrentStatValue(StatType stat);  // of those that it tells of; else 0

  void InitLayer(const std::vector<StatChangeData>& changes);
  void HideLayer() override;
  void OnCreated() override;

 private:
  Ref<StatChangeDisplayGroup> statChangeDisplayGroup;
  Ref<StatChangeAnim> statChangeAnim;
  float asideInWorld = 0;    // how much farther right its lines stand when no page is open
  float higherWhenMany = 0;  // on a page, where more than two would cover its title
  DESCRIBE_MORE(StatChangeLayer, LayerBase, statChangeDisplayGroup, statChangeAnim, asideInWorld, higherWhenMany)
};

}  // namespace game
