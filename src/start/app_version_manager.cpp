/*
 * Compares the running build with a manifest from the content server and offers the store when
 * that one is newer. The download and the main scene finish in either order: each leaves its mark
 * in a member and calls TryShowPendingPopup, which acts once both are there. No server address, a
 * failed download or unreadable JSON ends the check without a popup.
 */
#include "start/app_version_manager.h"

#include <algorithm>
#include <charconv>

#include "config/assets/service_assets.h"
#include "config/config_holder.h"
#include "config/content_server.h"
#include "core/game_events.h"
#include "engine/base/log.h"
#include "engine/base/records.h"
#include "engine/base/register.h"
#include "ui/layer_data.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"
#include "ui/widgets/action_buttons.h"
COMPONENT(game::AppVersionManager)

namespace game {

// The file on the content server.
struct AppVersionManifest {
  std::string latestVersion;
  int latestVersionCode = 0;
  bool forceUpdate = false;
  DESCRIBE(AppVersionManifest, latestVersion, latestVersionCode, forceUpdate)
};

void AppVersionManager::OnInstanceCreated() {
  GameEvents::OnMainSceneReady.Add(this, &AppVersionManager::OnMainSceneReady);
  Start(CheckForUpdateAsync());
}

Task<> AppVersionManager::CheckForUpdateAsync() {
  const std::string server = ContentServer::Address();
  if (server.empty()) co_return;
  const auto& version = Config().versionDataSO;
  // Without a configured version the build counts as 0.0.0 with code 0, so a manifest with any
  // higher version is newer.
  const VersionDataSO own = version ? *version : VersionDataSO{"0.0.0", 0};

  const std::string address = ContentServer::FileAddress(server, own.BundleVersion, "GameAppVersion.txt");
  const auto text = co_await ContentServer::Download(address, 5, 4 << 10);
  if (!text) co_return;
  try {
    const auto latest = FromJson<AppVersionManifest>(*text);
    if (!IsRemoteVersionNewer(own.BundleVersion, own.BundleVersionCode, latest.latestVersion, latest.latestVersionCode))
      co_return;
    // Even false is an answer here: it means a newer version that isn't forced, while an empty
    // optional means there is nothing to show.
    pendingForceUpdate = latest.forceUpdate;
  } catch (const JsonError& error) {
    Log::Warning("[AppVersionManager] {0}", error.what());
    co_return;
  }
  TryShowPendingPopup();
}

void AppVersionManager::OnMainSceneReady() {
  mainSceneReady = true;
  TryShowPendingPopup();
}
void AppVersionManager::TryShowPendingPopup() {
  if (!mainSceneReady || !pendingForceUpdate) return;
  // Emptied before showing, so a later call finds nothing and the popup doesn't come twice.
  const bool force = *std::exchange(pendingForceUpdate, std::nullopt);
  ShowUpdatePopup(force);
}
void AppVersionManager::ShowUpdatePopup(bool force) {
  const auto layers = LayerManager::Instance();
  if (!layers) return;
  layers->ShowConfirmationLayer({.Content = TextUtility::GetI2(force ? "ui_forceupdate" : "ui_newupdate"),
                                 .OnYes = GoToStoreButton::GotoStore,
                                 .Mode = force ? ConfirmationLayerMode::OK : ConfirmationLayerMode::Default});
}

std::vector<int> AppVersionManager::ParseVersionParts(std::string_view text) {
  std::vector<int> parts;
  // The <= lets an empty last part count too: "1." gives {1, 0} and an empty text gives {0}. After
  // the last part, start is one past the size and the loop ends.
  for (size_t start = 0; start <= text.size();) {
    const size_t end = std::min(text.find('.', start), text.size());
    int part = 0;
    const auto [rest, error] = std::from_chars(text.data() + start, text.data() + end, part);
    // A part that isn't a number to its end becomes 0: "1.2b.3" gives {1, 0, 3}.
    parts.push_back(error == std::errc() && rest == text.data() + end ? part : 0);
    start = end + 1;
  }
  return parts;
}
int AppVersionManager::CompareSemanticVersions(std::string_view a, std::string_view b) {
  // An empty version ranks below one with text, and two empty ones are equal.
  if (a.empty() || b.empty()) return int{!a.empty()} - int{!b.empty()};
  std::vector<int> left = ParseVersionParts(a), right = ParseVersionParts(b);
  const size_t longer = std::max(left.size(), right.size());
  // Vectors compare part by part, and a shorter one that is otherwise equal ranks lower. Without
  // the zeros, {1, 2} would come before {1, 2, 0}.
  left.resize(longer), right.resize(longer);
  return left < right ? -1 : int{left > right};
}
bool AppVersionManager::IsRemoteVersionNewer(std::string_view localVersion, int localCode,
                                             std::string_view remoteVersion, int remoteCode) {
  const int compared = CompareSemanticVersions(localVersion, remoteVersion);
  // Local 1.4.0 with code 7 against remote 1.4 with code 8 is a tie in the parts, so 7 < 8 makes
  // the remote newer. Local 1.5 with code 1 stays ahead of remote 1.4 with code 9.
  return compared ? compared < 0 : localCode < remoteCode;
}

}  // namespace game
