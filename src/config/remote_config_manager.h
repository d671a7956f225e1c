// Balance that changes without a new build: first what an earlier run has stored, then what the content server has for
// this one. Nobody waits for it, and the player sees nothing of it; without either, the built-in balance holds.
//
// A document that is refused is left alone until the server offers another version, and so is one with which the game
// ended in an accident soon after its start, three times in a row.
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

  // False when the document was not accepted: then it changed nothing, and the log says why.
  static bool ApplyRemoteConfig(std::string_view json);

  static std::string GetCurrentBundleVersion();
  static std::string GetDataVersion(int configVersion);   // "125-007": build and balance, for analytics
  static std::string Decompress(std::string_view bytes);  // empty when they are damaged, or too much

  void OnAppPaused(bool isPaused) override;
  void OnAppQuit() override { EndTrial(); }
  DESCRIBE(RemoteConfigManager)

 protected:
  void OnInstanceCreated() override { Start(InitializeAsync()); }

 private:
  bool TryOut(const std::string& text, int version);
  void EndTrial();
  static bool IsFoundGuilty();
  static void SaveToLocalCache(const std::string& text, const VersionManifest& version);
  static void UpdateUserProperty(int configVersion);

  Routine trial_;
};

}  // namespace game
