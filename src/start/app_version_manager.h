// Tells the player once a run that a newer version of the game is in the store. It waits for the main scene.
#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/base/task.h"

namespace game {

class AppVersionManager : public MonoSingleton<AppVersionManager> {
 public:
  Task<> CheckForUpdateAsync();

  static bool IsRemoteVersionNewer(std::string_view localVersion, int localCode, std::string_view remoteVersion,
                                   int remoteCode);  // the codes decide between equal versions
  static int CompareSemanticVersions(std::string_view a, std::string_view b);  // 1.10 comes after 1.9, 1.2 is 1.2.0
  static std::vector<int> ParseVersionParts(std::string_view text);

  DESCRIBE(AppVersionManager)

 protected:
  void OnInstanceCreated() override;

 private:
  void OnMainSceneReady();
  void TryShowPendingPopup();
  static void ShowUpdatePopup(bool force);

  bool mainSceneReady = false;
  std::optional<bool> pendingForceUpdate;  // of a newer version that wasn't shown yet
};

}  // namespace game
