// The trigger of a blow. While its window is open it reports each collider that it touches, once; opened anew, it
// reports all that is still inside again. Who is struck, and how often, is up to whoever opened it.
//
//   hitbox->Activate({this, &Sword::OnHit});   // void OnHit(Ref<Collider> touched, Vector3 where, Hitbox& by)
//   hitbox->Deactivate();
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/event.h"

namespace game {

class Hitbox : public Component {
 public:
  using Callback = engine::Handler<Ref<Collider>, Vector3, Hitbox&>;

  void Activate(Callback onHit);
  void Deactivate();
  void Touch(Ref<Collider> other);  // what a collider of another object has met for it

  void OnCreated() override;
  void OnContactEntered(Ref<Collider> other) override { Touch(other); }

 protected:
  virtual bool CanHit(const Ref<Collider>&) const { return true; }

  Ref<Collider> hitboxCollider;  // none: its own
  bool startDisabled = true;
  Callback hitCallback_;
};

}  // namespace game
