/*
 * Keeps its object across scenes, puts the SessionKickedHandler beneath it and starts the
 * automatic pool cleanup. When destroyed, it empties both kinds of pool, but only if it is the
 * registered instance.
 */
#include "start/game_manager.h"

#include "core/class_pool_extensions.h"
#include "core/pool_extensions.h"
#include "engine/base/register.h"
#include "engine/base/scene.h"
#include "screens/account/session_kicked_handler.h"

COMPONENT(game::GameManager)

namespace game {

void GameManager::OnStarted() {
  KeepAcrossScenes(Ref<SceneObject>(Owner()));
  SceneObject::Make("SessionKickedHandler", Ref<SceneObject>(Owner()))->Add<SessionKickedHandler>();
  PoolExtensions::InitAutoCleanup();
}

void GameManager::OnDestroyed() {
  if (!IsInstance()) return;  // a duplicate: the pools are in use
  PoolExtensions::Clear();
  ClassPoolExtensions::Clear();
}

}  // namespace game
