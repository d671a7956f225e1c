// Lets an infinite list come to rest with an item on a line of its window.
// Nothing in the game calls SetSnapSpeed and SnapToIndex yet.
#pragma once
#include "ui/lists/ifs_data.h"

namespace game {

class ScrollSnap : public Component {
 public:
  void SetEnableSnap(bool enable) { enableSnap = enable; }
  void SetSnapPosition(float normalizedPosition) {
    snapPositionNormalized = std::clamp(normalizedPosition, 0.0f, 1.0f);
  }
  void SetSnapSpeed(float speed) { snapSpeed = std::max(speed, 0.1f); }
  void SnapToIndex(int index);  // glides there, also while snapping is off; spaces count

  void OnChecked() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  void OnBeginDrag(Touch&);
  void OnEndDrag(Touch&);
  void OnScrollValueChanged(Vector2);
  void WaitForRest();
  Task<> CheckScrollStop();
  Task<> SnapToNearestItem();
  Task<> GlideTo(Vector2 target);

  float Speed() const;  // along the list
  Vector2 PredictedPosition() const;
  float SnapLine() const;
  float ItemPosition(const IFS_PlaceHolder& item, Vector2 content) const;  // of its middle in the window
  const IFS_PlaceHolder* FindNearestItem() const;
  Vector2 TargetOf(const IFS_PlaceHolder& item) const;
  void Arrive(Vector2 target);

  bool enableSnap = true;
  float snapSpeed = 10;
  float snapThreshold = 0.1f;             // nearer than this it is there
  float snapDeceleration = 0.92f;         // what is left of the speed after a frame
  float velocityPredictionFactor = 0.5f;  // how far ahead the item is chosen
  float snapPositionNormalized = 0.5f;    // the line: 0 at the top or left of the window
  float scrollStopDelay = 0.15f;          // seconds without movement
  float velocityThreshold = 10;
  DESCRIBE(ScrollSnap, enableSnap, snapSpeed, snapThreshold, snapDeceleration, velocityPredictionFactor,
           snapPositionNormalized, scrollStopDelay, velocityThreshold)
  Ref<IFS_Data> scrollData_;
  Ref<ScrollView> scrollView_;
  bool isDragging_ = false;
  Routine snap_, stopCheck_;
  double lastScrollTime_ = 0;
};

}  // namespace game
