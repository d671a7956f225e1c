/*
 * Closes itself after the given seconds; the wait carries the layer's hide token, so an earlier
 * hide ends it.
 */
#include "screens/popups/loading_layer.h"

#include "engine/base/register.h"
#include "engine/base/waiting.h"

COMPONENT(game::LoadingLayer)

namespace game {

void LoadingLayer::InitLayer(float minDisplayTime) { Start(CloseAfter(minDisplayTime)); }

Task<> LoadingLayer::CloseAfter(float seconds) {
  const CancelToken end = UntilHidden();
  co_await Seconds(seconds, end);
  Close();
}

}  // namespace game
