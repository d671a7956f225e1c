// Base of every manager that exists once in the game and is reached from anywhere:
//
//   class QuestManager : public MonoSingleton<QuestManager> {
//    protected:
//     void OnInstanceCreated() override;    // its start-up work
//   };
//   if (const auto quests = QuestManager::Instance()) quests->Refresh();
//
// The base never makes an instance. A second one is removed with its whole object, before any work of its own.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

template <class T>
class MonoSingleton : public Component {
 public:
  // Empty while no active object of the loaded scenes has one.
  static Ref<T> Instance() {
    if (!instance_) instance_ = FindFirst<T>();
    return instance_;
  }
  static bool HasInstance() { return Instance() != nullptr; }

  void OnCreated() final {
    if (instance_ && !IsInstance()) return Destroy(Ref<SceneObject>(Owner()));
    instance_ = static_cast<T*>(this);
    OnInstanceCreated();
  }

 protected:
  virtual void OnInstanceCreated() {}
  // False for a duplicate on its way out.
  bool IsInstance() const { return instance_.GetIdentity() == GetIdentity(); }

 private:
  static inline constinit Ref<T> instance_;
};

}  // namespace game
