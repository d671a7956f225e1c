// Anything in the world that is hidden, and if it likes stops simulating, while it is far from the player. A figure is
// hidden with all its parts, and its animators only keep their time and events.
// Nothing in the game calls IsGroupManaged yet.
#pragma once
#include <functional>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/event.h"
#include "engine/picture/renderer.h"
#include "engine/space/collider.h"

namespace game {

class DistanceCullableObject final : public Component {
 public:
  void OnChecked() override;
  void OnStarted() override;
  void OnDestroyed() override;

  // ---- asked and told ----
  std::function<bool()> ShouldPreventReactivation;  // true keeps it hidden although it is near
  std::function<bool()> ShouldStaySimulatedWhenCulled;
  std::function<bool()> ShouldStayVisibleWhenCulled;
  Event<bool> VisibilityChanged;
  Event<bool> SimulationStateChanged;

  bool IsVisible() const { return alwaysVisible || visibleState_; }
  bool IsSimulationActive() const { return alwaysVisible || simulationActive_; }
  void ReapplyCullingState() { SetVisible(requestedVisible_); }  // asks anew, after an answer may have changed

  // ---- for the manager and the groups ----
  void TryRegisterWithManager();
  void SyncMovementWithManager();
  void SetVisible(bool visible);
  // Takes over without work what a scene stores hidden already; false when there is work to do.
  bool TryInitializeBakedHiddenState();
  float BoundsRadius();
  bool AlwaysVisible() const { return alwaysVisible; }
  bool IsMoving() const { return isMoving; }
  bool IsRegistered() const { return isRegistered_; }
  void SetRegistered(bool registered) { isRegistered_ = registered; }
  bool IsGroupManaged() const { return isGroupManaged; }
  void SetGroupManaged(bool managed) { isGroupManaged = managed; }

 private:
  friend class CullingGrid;
  friend class CullingEntities;
  void Show();
  void Hide();
  void SetInSight(bool inSight);

  Ref<engine::Renderer> RendererItems;
  bool alwaysVisible = false;
  float boundsRadius = 0;  // 0: as large as what it draws itself
  bool isMoving = false;
  bool deactivateObjectWhenCulled = false;
  bool isGroupManaged = false;   // its scene's group registers it
  bool ColliderProvide = false;  // solid while it is shown
  Ref<Collider> ColliderItems;
  DESCRIBE(DistanceCullableObject, RendererItems, alwaysVisible, boundsRadius, isMoving, deactivateObjectWhenCulled,
           isGroupManaged, ColliderProvide, ColliderItems)

  bool isRegistered_ = false;
  bool requestedVisible_ = true, visibleState_ = true, simulationActive_ = true;
  bool inSight_ = true;
  bool isSelfDeactivating_ = false;
  float cachedBoundsRadius_ = -1;
  int32_t place_ = -1;  // where the manager keeps what it knows of this object
};

}  // namespace game
