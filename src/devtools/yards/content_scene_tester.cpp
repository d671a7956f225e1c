/*
 * Loads scenes on request and keeps a handle to each, so that they stand side by side. The default
 * scene comes at the start and the number keys ask for others.
 */
#include "devtools/yards/content_scene_tester.h"

#include "engine/base/format.h"
#include "engine/base/register.h"
#include "engine/screen/input.h"

COMPONENT(game::ContentSceneTester)

namespace game {

void ContentSceneTester::OnStarted() {
  if (!defaultScene.empty()) Start(Load(defaultScene));
}

void ContentSceneTester::OnUpdate() {
  for (int number = 1; number <= 8; ++number)
    if (Input::WasPressed(Format("{0}", number))) Start(Load(Format("World_01_Biome_{0:D2}", number)));
}

Task<> ContentSceneTester::Load(std::string address) {
  const Ref<ContentSceneTester> self(this);
  // An address that is loaded or on its way is left alone, so pressing a key twice loads once.
  if (loadedScenes_.contains(address) || !loadingScenes_.insert(address).second) co_return;
  std::exception_ptr failure;
  try {
    const auto load = Scenes::Load(address);
    co_await load->Done();
    if (self) loadedScenes_[address] = load;
  } catch (...) {
    failure = std::current_exception();
  }
  // Done before the failure is passed on, so that a scene that failed can be asked for again.
  if (self) loadingScenes_.erase(address);
  if (failure) std::rethrow_exception(failure);
}

}  // namespace game
