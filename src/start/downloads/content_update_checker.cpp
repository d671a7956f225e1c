/*
 * Passes the catalogue's answers on as events, callbacks and plain results. The component looks
 * for a newer list, takes it, and reports the keys that still have bytes to fetch. The utility
 * functions do similar chores without a component; DownAssetImpl alone also needs a living
 * DownloadManager.
 */
#include "start/downloads/content_update_checker.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/scene.h"
#include "engine/base/waiting.h"
#include "start/downloads/content_catalogue.h"
#include "start/downloads/download_manager.h"

COMPONENT(game::ContentUpdateChecker)

namespace game {

void ContentUpdateChecker::OnInstanceCreated() { KeepAcrossScenes(Ref<SceneObject>(Owner())); }

Task<> ContentUpdateChecker::CheckForContentUpdates() {
  // The component may be destroyed while a request runs, so this is tested after each wait, before
  // any event is touched.
  const Ref<ContentUpdateChecker> self(this);
  const ContentCatalogue::Check check = co_await ContentCatalogue::CheckForUpdates();
  if (!self) co_return;
  if (!check.ok) co_return OnCheckError(check.error);
  if (!check.isNewer) co_return OnNoUpdatesAvailable();
  const bool isTaken = co_await ContentCatalogue::Update();
  if (!self) co_return;
  if (!isTaken) co_return OnCheckError("Failed to update catalogs");
  std::vector<std::string> keys = ContentCatalogue::Keys();
  // Drops packs already there in their newest version. The event is raised even if no key is left.
  std::erase_if(keys, [](const std::string& key) { return ContentCatalogue::DownloadSize(key).value_or(0) == 0; });
  OnUpdateAvailable(keys);
}

void ContentUpdateChecker::CheckDownloadSize(const std::string& key,
                                             const std::function<void(int64_t)>& onComplete) const {
  // -1 stands for an unknown key, as 0 already means that nothing is left to download. The
  // callback runs before this returns.
  onComplete(ContentCatalogue::DownloadSize(key).value_or(-1));
}

void ContentUpdateChecker::CheckMultipleDownloadSizes(const std::vector<std::string>& keys,
                                                      const std::function<void(const Sizes&)>& onComplete) const {
  Sizes sizes;
  for (const std::string& key : keys) sizes[key] = ContentCatalogue::DownloadSize(key).value_or(-1);
  onComplete(sizes);
}

// ---- chores ----

Task<> ContentUtility::InitializeAsync() {
  ContentCatalogue::Initialize();
  co_return;
}

Task<bool> ContentUtility::UpdateCatalog(std::vector<std::string>* updateKeys, bool download) {
  const ContentCatalogue::Check check = co_await ContentCatalogue::CheckForUpdates();
  // A failed check has isNewer unset as well, so it answers false just like an unchanged list.
  if (!check.isNewer) co_return false;
  if (download) {
    co_await ContentCatalogue::Update();
    if (updateKeys) *updateKeys = ContentCatalogue::Keys();
  }
  co_return true;
}

int64_t ContentUtility::GetDownloadSize(const std::vector<std::string>& keys) {
  int64_t sum = 0;
  // Unknown keys add 0 here, not -1, which would falsify the sum.
  for (const std::string& key : keys) sum += ContentCatalogue::DownloadSize(key).value_or(0);
  return sum;
}

Task<> ContentUtility::DownAssetImpl(std::vector<std::string> keys) {
  const auto downloads = DownloadManager::Instance();
  if (!downloads) throw std::runtime_error("nobody here downloads content");
  // unique removes only neighbours, so equal keys must stand together first: B, A, B becomes A, B.
  std::ranges::sort(keys);
  keys.erase(std::unique(keys.begin(), keys.end()), keys.end());
  for (const std::string& key : keys) {
    if (ContentCatalogue::DownloadSize(key).value_or(0) == 0) continue;
    const auto ended = std::make_shared<Signal>();
    // Success and failure both complete the signal, so a pack that fails does not keep the
    // following ones waiting.
    downloads->EnqueueContent(
        key, [ended](const std::string&) { ended->Complete(); }, {},
        [ended](const std::string&) { ended->Complete(); });
    co_await ended->Happened();
  }
}

void ContentUtility::ClearAllCache() { ContentCatalogue::ForgetAll(); }
void ContentUtility::LoadLatestCatalogFromCache() { ContentCatalogue::Reload(); }
void ContentUtility::LogRemoteBundlesInCurrentCatalog() {
  for (const std::string& key : ContentCatalogue::Keys())
    Log::Info("[ContentUtility] {0}: {1} bytes to download", key, ContentCatalogue::DownloadSize(key).value_or(0));
}

bool ContentUtility::ContentResourceExists(const std::string& key) {
  // Asks whether there is an answer, not whether it is above 0: an installed pack has size 0 and
  // does exist.
  return ContentCatalogue::DownloadSize(key).has_value();
}

}  // namespace game
