// Asks whether there is newer content, takes the new list, and tells what it would cost to download.
// Nothing in the game calls CheckDownloadSize, UpdateCatalog, GetDownloadSize, DownAssetImpl, ClearAllCache,
// LoadLatestCatalogFromCache, LogRemoteBundlesInCurrentCatalog and ContentResourceExists yet.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/base/event.h"
#include "engine/base/task.h"

namespace game {

class ContentUpdateChecker final : public MonoSingleton<ContentUpdateChecker> {
 public:
  using Sizes = std::map<std::string, int64_t>;  // bytes by key; -1 for one that nobody knows

  Task<> CheckForContentUpdates();
  void CheckDownloadSize(const std::string& key, const std::function<void(int64_t)>& onComplete) const;
  void CheckMultipleDownloadSizes(const std::vector<std::string>& keys,
                                  const std::function<void(const Sizes&)>& onComplete) const;

  Event<const std::vector<std::string>&> OnUpdateAvailable;  // the keys to download; there may be none
  Event<> OnNoUpdatesAvailable;
  Event<const std::string&> OnCheckError;

 protected:
  void OnInstanceCreated() override;
};

// Chores of the catalogue, for tools and start-up code.
class ContentUtility {
 public:
  static Task<> InitializeAsync();
  // Whether there is a newer list. With `download` it is taken, and `updateKeys` has its keys afterwards.
  static Task<bool> UpdateCatalog(std::vector<std::string>* updateKeys, bool download);
  static int64_t GetDownloadSize(const std::vector<std::string>& keys);  // of those that are known
  static Task<> DownAssetImpl(std::vector<std::string> keys);            // ends when all of them came or failed
  static void ClearAllCache();
  static void LoadLatestCatalogFromCache();
  static void LogRemoteBundlesInCurrentCatalog();
  static bool ContentResourceExists(const std::string& key);  // here, or on the server
};

}  // namespace game
