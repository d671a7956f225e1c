/*
 * Brings balance into the game in two steps at start: first the stored document, then the one the
 * content server offers. Both go through TryOut, and ApplyRemoteConfig checks them on a copy
 * before the live ConfigHolder is touched. A marker in the preferences links one run to the next:
 * it is written before a document is applied and removed when the trial ends, so finding it at the
 * next start means that the run ended first. LoadLocalCache has to read it before a new trial
 * overwrites it. A download is stored only after it was accepted.
 */
#include "config/remote_config_manager.h"

#include <optional>

#include "analytics/tracking_service.h"
#include "config/assets/service_assets.h"
#include "config/check/config_check.h"
#include "config/config_holder.h"
#include "config/content_server.h"
#include "config/game_config_wrapper.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/content/address.h"
#include "engine/device/files.h"
#include "engine/device/gzip.h"
#include "engine/device/preferences.h"
COMPONENT(game::RemoteConfigManager)

// Compiled once, in config_assets.cpp: it knows all records.
extern template void engine::ReadJson(const JsonValue&, game::GameConfigWrapper&, JsonReading&);

namespace game {
namespace {

constexpr const char* CachedDocument = "CachedGameConfig.json";
constexpr const char* CachedVersion = "CachedConfigVersion.txt";
constexpr const char* CachedForBuild = "RemoteConfig_CachedAppVersion";
// Of build and balance, as GetDataVersion names them.
constexpr const char* VersionOnTrial = "RemoteConfig_VersionOnTrial";  // there while a document has yet to prove itself
constexpr const char* VersionInDoubt = "RemoteConfig_VersionInDoubt";  // accidents with it, and no good start since
constexpr const char* Accidents = "RemoteConfig_Accidents";
constexpr const char* RefusedVersion = "RemoteConfig_RefusedVersion";

constexpr size_t LongestManifest = 4 << 10;
constexpr size_t LongestDownload = 8 << 20;
constexpr size_t LongestDocument = 2 << 20;  // the built-in balance takes a fifth
constexpr size_t RoomForRecords = 16 << 20;

// Empty when there is no such file.
std::string ReadStored(const char* name) {
  try {
    return Files::Has(name) ? Files::Read(name) : "";
  } catch (const std::exception& error) {
    Log::Warning("[RemoteConfigManager] the stored balance cannot be read: {0}", error.what());
    return {};
  }
}

// Missing and malformed text both give nullopt, so callers treat a damaged version file like an
// absent one.
std::optional<VersionManifest> ReadManifest(const std::string& text) {
  if (text.empty()) return std::nullopt;
  try {
    return FromJson<VersionManifest>(text);
  } catch (const std::exception& error) {
    Log::Warning("[RemoteConfigManager] no version of the balance: {0}", error.what());
    return std::nullopt;
  }
}

}  // namespace

std::string RemoteConfigManager::GetCurrentBundleVersion() {
  const auto& version = Config().versionDataSO;
  return version ? version->BundleVersion : "1.0.0";
}

// ---- taking a document ----

bool RemoteConfigManager::ApplyRemoteConfig(std::string_view json) {
  const auto config = ConfigHolder::Instance();
  if (json.empty() || !config) return false;
  try {
    const auto document = FromJson<GameConfigWrapper>(json, {.roomForLists = RoomForRecords});
    // FindFaults needs the merged result, not the document alone: the copy takes the assets, then
    // the records already held, then the new ones on top.
    ConfigHolder changed;  // the configuration as it would be
    static_cast<ConfigAssets&>(changed) = *config;
    changed.ApplyRemoteData(config->GetRecords());
    changed.ApplyRemoteData(document);
    // Thrown into the catch below, so a fault is logged like a parsing error and the live
    // configuration stays as it was.
    if (const auto faults = FindFaults(changed, false); !faults.empty()) throw std::runtime_error(faults.front());
    config->ApplyRemoteData(document);
    return true;
  } catch (const std::exception& error) {
    Log::Error("[RemoteConfigManager] a document with new balance was refused: {0}", error.what());
    return false;
  }
}

// The marker is flushed before the document is applied, so that a crash while parsing or applying
// it still leaves its trace on disk. The timer of an earlier trial is stopped first, else it would
// end this one too soon. A refused document ends its trial at once.
bool RemoteConfigManager::TryOut(const std::string& text, int version) {
  constexpr float Trial = 20;  // seconds
  Preferences::SetText(VersionOnTrial, GetDataVersion(version));
  Preferences::Flush();
  trial_.Stop();
  trial_ = CallLater(Trial, &RemoteConfigManager::EndTrial);
  if (ApplyRemoteConfig(text)) return true;
  EndTrial();
  return false;
}

// It has proven itself, or the player leaves: what happens to the game now is not its fault.
void RemoteConfigManager::EndTrial() {
  // The timer, a pause and the quit can each end the same trial; without the marker the later
  // calls do nothing.
  if (!Preferences::Has(VersionOnTrial)) return;
  trial_.Stop();
  Preferences::Remove(VersionOnTrial);
  // With this gone, the next accident counts from 0 again. The old number in Accidents may stay,
  // as it is read only when the suspect matches.
  Preferences::Remove(VersionInDoubt);
  Preferences::Flush();
}
void RemoteConfigManager::OnAppPaused(bool isPaused) {
  if (isPaused) EndTrial();
}

// A battery may be empty, a phone short of memory; the third time in a row isn't chance. That holds also for a version
// that went well for weeks: who then gets to what it breaks could never start the game again.
bool RemoteConfigManager::IsFoundGuilty() {
  constexpr int MostByChance = 2;
  const std::string suspect = Preferences::GetText(VersionOnTrial);
  if (suspect.empty()) return false;
  // Another suspect starts at 0. For the same one, the first check finds 0 and stores 1, the
  // second finds 1 and stores 2, and the third finds 2 and returns true.
  const int before = suspect == Preferences::GetText(VersionInDoubt) ? Preferences::GetInt(Accidents) : 0;
  Preferences::SetText(VersionInDoubt, suspect);
  // Not flushed here: whichever way LoadLocalCache goes on, TryOut or ClearOfflineCache does it.
  Preferences::SetInt(Accidents, before + 1);
  return before == MostByChance;
}

// ---- the stored one ----

Task<> RemoteConfigManager::InitializeAsync() {
  if (!ConfigHolder::HasInstance()) co_return;
  LoadLocalCache();
  co_await FetchRemoteConfigAsync();
}

void RemoteConfigManager::LoadLocalCache() {
  const std::string storedFor = Preferences::GetText(CachedForBuild);
  // A document stored for another build is dropped before the guilt check, and its marker with it,
  // so an accident under the old build isn't counted. An empty value is no mismatch.
  if (!storedFor.empty() && storedFor != GetCurrentBundleVersion()) {
    ClearOfflineCache();
    // Has to follow the clearing, which removes this very key.
    Preferences::SetText(CachedForBuild, GetCurrentBundleVersion());
    return Preferences::Flush();
  }
  if (IsFoundGuilty()) {
    // IsFoundGuilty has just written the suspect here. Under its new key the name stops
    // FetchRemoteConfigAsync from downloading the same version again.
    Preferences::Rename(VersionInDoubt, RefusedVersion);
    Log::Warning("[RemoteConfigManager] the game kept ending with the balance {0}",
                 Preferences::GetText(RefusedVersion));
    return ClearOfflineCache();
  }
  const std::string text = ReadStored(CachedDocument);
  if (text.empty()) return ClearOfflineCache();  // the power was lost: else its version would keep it from coming again
  const auto version = ReadManifest(ReadStored(CachedVersion));
  // A document without a readable version is still tried, under the number -1, but is not reported
  // to analytics.
  if (!TryOut(text, version ? version->configVersion : -1)) return ClearOfflineCache();
  if (version) UpdateUserProperty(version->configVersion);
}

// Each file has its own try, so that failing to remove one doesn't keep the other. The refused
// version and the accident count are left alone, since they must outlive the cache.
void RemoteConfigManager::ClearOfflineCache() {
  for (const char* name : {CachedDocument, CachedVersion}) {
    try {
      Files::Remove(name);
    } catch (const std::exception& error) {
      Log::Warning("[RemoteConfigManager] {0}", error.what());
    }
  }
  Preferences::Remove(CachedForBuild);
  Preferences::Remove(VersionOnTrial);
  Preferences::Flush();
}

// ---- the server's ----

Task<> RemoteConfigManager::FetchRemoteConfigAsync() {
  const std::string server = ContentServer::Address();
  if (server.empty()) co_return;
  const auto addressOf = [&](const char* file) {
    return ContentServer::FileAddress(server, GetCurrentBundleVersion(), file);
  };

  const auto manifest = co_await ContentServer::Download(addressOf("GameConfigVersion.txt"), 5, LongestManifest);
  const std::optional<VersionManifest> offered = ReadManifest(manifest.value_or(""));
  if (!offered) co_return;
  const std::string version = GetDataVersion(offered->configVersion);
  // The name holds build and balance, so a refusal of "125-007" doesn't stop "126-007".
  if (version == Preferences::GetText(RefusedVersion)) co_return;
  Preferences::Remove(RefusedVersion);
  const std::optional<VersionManifest> stored = ReadManifest(ReadStored(CachedVersion));
  // The document must exist too: a version file alone would otherwise keep it from being
  // downloaded.
  if (stored && stored->configVersion == offered->configVersion && Files::Has(CachedDocument))
    co_return UpdateUserProperty(stored->configVersion);

  const auto packed = co_await ContentServer::Download(addressOf("GameConfigRemote.bytes"), 8, LongestDownload);
  const std::string text = packed ? Decompress(*packed) : "";
  // A failed download or damaged bytes are not recorded as a refusal, so the next start tries
  // again.
  if (text.empty()) co_return;
  // The recorded name ends later fetches before the download, for as long as the server offers
  // this version.
  if (!TryOut(text, offered->configVersion)) co_return Preferences::SetText(RefusedVersion, version);
  SaveToLocalCache(text, *offered);
  UpdateUserProperty(offered->configVersion);
}

std::string RemoteConfigManager::Decompress(std::string_view bytes) {
  if (bytes.empty()) return {};
  try {
    return Gunzip(bytes, LongestDocument);
  } catch (const std::exception& error) {
    Log::Error("[RemoteConfigManager] new balance cannot be unpacked: {0}", error.what());
    return {};
  }
}

// The version last: without it, the next start fetches all again.
void RemoteConfigManager::SaveToLocalCache(const std::string& text, const VersionManifest& version) {
  try {
    // Removed first, so that an old version can't stand beside a new document if writing stops
    // halfway. If the removal itself throws, the old document stays too.
    Files::Remove(CachedVersion);
    Files::Write(CachedDocument, text);
    Files::Write(CachedVersion, ToJson(version));
    Preferences::SetText(CachedForBuild, GetCurrentBundleVersion());
    Preferences::Flush();
  } catch (const std::exception& error) {
    Log::Warning("[RemoteConfigManager] new balance cannot be stored: {0}", error.what());
  }
}

// Build "1.2.5" with balance 7 gives "125-007". An empty build gives an empty name, which
// UpdateUserProperty doesn't send.
std::string RemoteConfigManager::GetDataVersion(int configVersion) {
  std::string build = GetCurrentBundleVersion();
  std::erase(build, '.');
  return build.empty() ? "" : Format("{0}-{1:000}", build, configVersion);
}
void RemoteConfigManager::UpdateUserProperty(int configVersion) {
  const std::string version = configVersion < 0 ? "" : GetDataVersion(configVersion);
  if (!version.empty()) TrackingService::SetUserProperty("data_version", version);
}

}  // namespace game
