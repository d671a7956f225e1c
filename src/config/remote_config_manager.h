// Keeps this device's balance current: what an earlier run has stored at once, then what the content server has for
// this build. Nobody waits for it, and the player sees nothing of it; without either, the built-in balance holds.
//
// The version is stored after a document was accepted and kept: one that was refused is fetched again at the next
// start.
#pragma once
#include <string>
#include <string_view>

#include "config/game_config_exporter.h"
#include "core/mono_singleton.h"
#include "engine/base/task.h"

namespace game {

class RemoteConfigManager : public MonoSingleton<RemoteConfigManager> {
 public:
  Task<> InitializeAsync();
  void LoadLocalCache();
  Task<> FetchRemoteConfigAsync();
  void ClearOfflineCache();

  static std::string GetCurrentBundleVersion();
  static std::string GetDataVersion(int configVersion);   // "125-007": build and balance, for analytics
  static std::string Decompress(std::string_view bytes);  // empty when they are damaged, or too much

  DESCRIBE(RemoteConfigManager)

 protected:
  void OnInstanceCreated() override { Start(InitializeAsync()); }

 private:
  static void SaveToLocalCache(const std::string& text, const VersionManifest& version);
  static void UpdateUserProperty(int configVersion);
};

}  // namespace game
