// A value between two ends, drawn as a bar that is filled, a handle that can be moved, or both.
#pragma once
#include <optional>

#include "engine/screen/button.h"

namespace engine {

class Slider final : public Selectable, public DragHandler, public SizeListener {
 public:
  float Value() const { return value; }
  void SetValue(float wanted) { Set(wanted, true); }  // kept between the ends
  void SetValueWithoutNotify(float wanted) { Set(wanted, false); }
  float MinValue() const { return minValue; }
  float MaxValue() const { return maxValue; }
  void SetRange(float min, float max);
  void SetMaxValue(float max) { SetRange(minValue, max); }
  float NormalizedValue() const;  // 0 to 1
  void SetNormalizedValue(float part) { SetValue(minValue + (maxValue - minValue) * part); }

  WiredEvent<float> onValueChanged;

  void OnChecked() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnSizeChanged() override { ShowValue(); }
  void OnPointerDown(Touch& touch) override;
  void OnPointerUp(Touch& touch) override;
  void OnInitializePotentialDrag(Touch& touch) override { touch.useDragThreshold = false; }
  void OnDrag(Touch& touch) override;

 private:
  void Set(float wanted, bool notify);
  void ShowValue();
  void MoveTo(Touch& touch);
  float Kept(float wanted) const;

  float minValue = 0, maxValue = 1, value = 0;
  Axis axis = Axis::Horizontal;
  Ref<RectTransform> fill, handle;  // each moves within its parent
  DESCRIBE_MORE(Slider, Selectable, minValue, maxValue, value, axis, fill, handle, onValueChanged)
  CALLABLE_MORE(Slider, Selectable, SetValue, SetValueWithoutNotify)

  std::optional<int64_t> finger_;  // that moves it
};

}  // namespace engine
