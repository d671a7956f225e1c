/*
 * Carries out what the culling manager decides about one object. SetVisible lets optional
 * predicates overrule the request, derives one state for being seen and one for being simulated,
 * applies them through Show or Hide, and then reports what changed. Objects that no group manages
 * register on start; registered ones leave the manager when destroyed.
 */
#include "culling/distance_cullable_object.h"

#include "culling/distance_culling_manager.h"
#include "engine/base/register.h"

COMPONENT(game::DistanceCullableObject)

namespace game {

// Passes the mark down the tree, but stops at children with a DistanceCullableObject of their own,
// which pass it on for their own branch.
static void PutInSight(SceneObject& part, bool inSight) {
  for (Component* const component : part.Components())
    if (const auto sighted = CastTo<engine::Sighted>(component)) sighted->SetInSight(inSight);
  for (SceneObject* const child : part.Children())
    if (!child->Get<DistanceCullableObject>()) PutInSight(*child, inSight);
}

void DistanceCullableObject::OnChecked() {
  if (!RendererItems) RendererItems = Get<engine::Renderer>();
}

void DistanceCullableObject::OnStarted() {
  if (!isGroupManaged) TryRegisterWithManager();
}

void DistanceCullableObject::OnDestroyed() {
  const auto manager = DistanceCullingManager::Instance();
  if (isRegistered_ && !isSelfDeactivating_ && manager) manager->Unregister(*this);
}

void DistanceCullableObject::TryRegisterWithManager() {
  const auto manager = DistanceCullingManager::Instance();
  if (!isRegistered_ && manager) manager->Register(*this);
}

void DistanceCullableObject::SyncMovementWithManager() {
  const auto manager = DistanceCullingManager::Instance();
  // The mark is asked for last, so it is left alone while there is no manager.
  if (isMoving && manager && Owner().TakeMovedMark()) manager->UpdateObjectPosition(*this);
}

float DistanceCullableObject::BoundsRadius() {
  // Negative means not measured yet. Without a set radius it is half the diagonal of the bounds: a
  // size of 2, 2, 1 gives 3 / 2 = 1.5. Later changes in size are not noticed.
  if (cachedBoundsRadius_ < 0) {
    cachedBoundsRadius_ = boundsRadius;
    if (boundsRadius <= 0) cachedBoundsRadius_ = RendererItems ? RendererItems->WorldBounds().Size().Length() / 2 : 0;
  }
  return cachedBoundsRadius_;
}

void DistanceCullableObject::SetVisible(bool visible) {
  requestedVisible_ = visible;
  const auto says = [](const std::function<bool()>& predicate) { return predicate && predicate(); };
  const bool wasVisible = visibleState_, wasSimulated = simulationActive_;
  // A request to show can be vetoed, even for an always visible object; a request to hide can be
  // refused. A predicate that is not set counts as no.
  visibleState_ = visible || alwaysVisible ? !says(ShouldPreventReactivation) : says(ShouldStayVisibleWhenCulled);
  simulationActive_ = visibleState_ || says(ShouldStaySimulatedWhenCulled);
  // Copies, because a handler may call SetVisible again and change the fields before the second
  // event is raised.
  const bool isVisible = visibleState_, isSimulated = simulationActive_;
  // Applied on every call, even when nothing changed; only the events need a change. They come
  // afterwards, so listeners find the object already switched.
  isVisible ? Show() : Hide();
  if (isVisible != wasVisible) VisibilityChanged(isVisible);
  if (isSimulated != wasSimulated) SimulationStateChanged(isSimulated);
}

void DistanceCullableObject::SetInSight(bool inSight) {
  // The tree is walked only when the mark really changes.
  if (std::exchange(inSight_, inSight) != inSight) PutInSight(Owner(), inSight);
}

void DistanceCullableObject::Show() {
  SetInSight(true);
  if (deactivateObjectWhenCulled) Owner().SetActive(true);
  if (RendererItems) RendererItems->SetEnabled(true);
  if (!ColliderItems) return;
  // Only a collider that was off loses its trigger setting; one already on keeps it.
  if (ColliderProvide && !ColliderItems->IsEnabled()) ColliderItems->SetTrigger(false);
  ColliderItems->SetEnabled(ColliderProvide);
}

void DistanceCullableObject::Hide() {
  SetInSight(false);
  if (RendererItems) RendererItems->SetEnabled(false);
  if (ColliderItems) ColliderItems->SetEnabled(false);
  // An object that is still simulated loses its renderer and collider but stays active.
  if (simulationActive_ || !deactivateObjectWhenCulled) return;
  // Raised only around the switching off, so OnDestroyed can tell this from other times and not
  // unregister.
  isSelfDeactivating_ = true;
  Owner().SetActive(false);
  isSelfDeactivating_ = false;
}

// Accepts an object whose renderer and collider are already off as hidden, sparing the work of
// SetVisible. On false nothing has been changed and the caller must set the state itself.
bool DistanceCullableObject::TryInitializeBakedHiddenState() {
  const bool isHidden =
      (!RendererItems || !RendererItems->IsEnabled()) && (!ColliderItems || !ColliderItems->IsEnabled());
  // Predicates have to be asked and listeners told, so such objects take the full way.
  const bool isWatched = ShouldPreventReactivation || ShouldStaySimulatedWhenCulled || ShouldStayVisibleWhenCulled ||
                         !VisibilityChanged.IsEmpty() || !SimulationStateChanged.IsEmpty();
  if (!isGroupManaged || alwaysVisible || deactivateObjectWhenCulled || isWatched || !isHidden) return false;
  requestedVisible_ = visibleState_ = simulationActive_ = false;
  return true;
}

}  // namespace game
