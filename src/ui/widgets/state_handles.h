// Looks of an element by number: a tab that is chosen or not, an icon that is locked or open. Nothing in the game uses
// them now.
//
//   "ImageStateHandle": {"imageStateDataList": [{"Index": 0, "Sprite": "lock"}, {"Index": 1, "Sprite": "sword"}]}
//   "ToggleEffector": {"AnimationStates": ["#Icon", "#Label"]}      // off: 0, on: 1
//
// Of two looks with the same number the first is shown; a number without a look changes nothing.
#pragma once
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/base/tween.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

namespace game {

class AnimationStateBase : public Component {
 public:
  void PlayState() { SetupState(defaultIndex); }
  void PlayStateSmooth() { SetupStateSmooth(defaultIndex); }
  virtual void SetupState(int stateIndex) = 0;
  virtual void SetupStateSmooth(int stateIndex) { SetupState(stateIndex); }  // for places and sizes: on the way there

 protected:
  float duration = 0.7f;
  Ease ease = Ease::OutBack;
  int defaultIndex = 0;
  DESCRIBE(AnimationStateBase, duration, ease, defaultIndex)
  CALLABLE(AnimationStateBase, PlayState, PlayStateSmooth, SetupState, SetupStateSmooth)

  template <class Data>
  static const Data* Find(const std::vector<Data>& states, int index) {
    for (const Data& state : states)
      if (state.Index == index) return &state;
    return nullptr;
  }
};

// ---- places and sizes ----

struct RectTransformStateData {
  int Index = 0;
  Vector2 anchoredPosition;
  Vector3 localScale = Vector3::One();
  Vector2 sizeDelta;
  DESCRIBE(RectTransformStateData, Index, anchoredPosition, localScale, sizeDelta)
};

class RectTransformStateHandle : public AnimationStateBase {
 public:
  void SetupState(int stateIndex) override;
  void SetupStateSmooth(int stateIndex) override;
  void SaveCurrentState();  // as a new look, with the next number
  void OnChecked() override;
  void OnDestroyed() override { motion_.Cancel(); }

 private:
  RectTransformStateData Current() const;
  void Show(const RectTransformStateData& state) const;
  Ref<RectTransform> rectTransform;
  std::vector<RectTransformStateData> stateDatas;
  DESCRIBE_MORE(RectTransformStateHandle, AnimationStateBase, rectTransform, stateDatas)
  TweenHandle motion_;
};

struct TransformStateData {
  int Index = 0;
  Vector3 position;  // in the world
  Quaternion rotation;
  Vector3 localScale = Vector3::One();
  DESCRIBE(TransformStateData, Index, position, rotation, localScale)
};

class TransformStateHandle : public AnimationStateBase {
 public:
  void SetupState(int stateIndex) override;
  void SetupStateSmooth(int stateIndex) override;
  void SaveCurrentState();
  void OnChecked() override;
  void OnDestroyed() override { motion_.Cancel(); }

 private:
  TransformStateData Current() const;
  void Show(const TransformStateData& state) const;
  Ref<SceneObject> transformComponent;
  std::vector<TransformStateData> stateDatas;
  DESCRIBE_MORE(TransformStateHandle, AnimationStateBase, transformComponent, stateDatas)
  TweenHandle motion_;
};

struct LayoutElementStateData {
  int Index = 0;
  float minWidth = 0, minHeight = 0, preferredWidth = -1, preferredHeight = -1, flexibleWidth = 1, flexibleHeight = 1;
  int layoutPriority = 0;
  DESCRIBE(LayoutElementStateData, Index, minWidth, minHeight, preferredWidth, preferredHeight, flexibleWidth,
           flexibleHeight, layoutPriority)
};

class LayoutElementStateHandle : public AnimationStateBase {
 public:
  void SetupState(int stateIndex) override;
  void SaveCurrentState();
  void OnChecked() override;

 private:
  Ref<LayoutElement> layoutElement;
  std::vector<LayoutElementStateData> stateDatas;
  DESCRIBE_MORE(LayoutElementStateHandle, AnimationStateBase, layoutElement, stateDatas)
};

// ---- pictures and texts ----

struct ImageStateData {
  bool Enabled = true;
  int Index = 0;
  Ref<engine::Sprite> Sprite;
  engine::Color Color;
  DESCRIBE(ImageStateData, Enabled, Index, Sprite, Color)
};

class ImageStateHandle : public AnimationStateBase {
 public:
  void SetupState(int stateIndex) override;
  void OnChecked() override;

 private:
  Ref<Image> image;
  std::vector<ImageStateData> imageStateDataList;
  DESCRIBE_MORE(ImageStateHandle, AnimationStateBase, image, imageStateDataList)
};

struct LocalizedTextStateData {
  int Index = 0;
  bool Enable = true;
  std::string KeyI2;  // a term
  DESCRIBE(LocalizedTextStateData, Index, Enable, KeyI2)
};

// Follows a change of the language.
class LocalizedTextStateHandle : public AnimationStateBase {
 public:
  void SetupState(int stateIndex) override;
  void OnChecked() override;
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void OnLanguageChanged(const std::string&) { SetupState(currentIndex_); }
  Ref<Text> textMeshPro;
  std::vector<LocalizedTextStateData> i2TextLocationDataList;
  DESCRIBE_MORE(LocalizedTextStateHandle, AnimationStateBase, textMeshPro, i2TextLocationDataList)
  int currentIndex_ = 0;
};

struct TextStyleStateData {
  bool Enabled = true;
  int Index = 0;
  engine::Color Color;
  Ref<TextStyle> Material;  // none: the text keeps its own
  float FontSize = 0;       // 0: the same
  DESCRIBE(TextStyleStateData, Enabled, Index, Color, Material, FontSize)
};

// Its looks are numbered from 0 without gaps.
class TextStyleStateHandler : public Component {
 public:
  void SetTextState(int index);
  void OnChecked() override;

 private:
  Ref<Text> textMeshPro;
  std::vector<TextStyleStateData> stateDataList;
  int defaultIndex = 0;
  DESCRIBE(TextStyleStateHandler, textMeshPro, stateDataList, defaultIndex)
  CALLABLE(TextStyleStateHandler, SetTextState)
};

}  // namespace game
