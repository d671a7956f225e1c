// Shows the downloads of the DownloadManager: a row for each, and how long it all takes.
// Nothing in the game calls NeedsUpdate and NeedsDownload yet.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/content/address.h"
#include "engine/picture/sprite.h"

namespace engine {
class Button;
class Slider;
class Text;
}  // namespace engine

namespace game {

std::string DownloadSizeText(int64_t bytes);           // "1.5 KB"
std::string DownloadSpeedText(double bytesPerSecond);  // "2.0 KB/s"
std::string DownloadTimeText(double seconds);          // "01:15", "--" for no time and for one without end

class DownloadItemUI final : public Component {
 public:
  void Initialize(const std::string& taskId, const std::string& fileName);
  void UpdateProgress(float progress, int64_t downloaded, int64_t total);
  void MarkCompleted();
  void MarkError(const std::string& error);

 private:
  Ref<Text> fileNameText, statusText;
  Ref<Slider> progressSlider;
  Ref<Text> sizeText;
  DESCRIBE(DownloadItemUI, fileNameText, statusText, progressSlider, sizeText)
  std::string taskId_;
};

struct MapDownloadData {
  std::string mapName, contentKey;
  Address<Sprite> thumbnail;
  bool isDownloaded = false;
  int64_t downloadSize = 0;
  std::string localVersion, remoteVersion;
  DESCRIBE(MapDownloadData, mapName, contentKey, thumbnail, isDownloaded, downloadSize, localVersion, remoteVersion)

  bool NeedsUpdate() const { return !remoteVersion.empty() && remoteVersion != localVersion; }
  bool NeedsDownload() const { return downloadSize > 0; }
};

class DownloadManagerUI final : public Component {
 public:
  void OnStarted() override;
  void OnUpdate() override;
  void OnDestroyed() override;

 private:
  void DownloadAll();
  void CheckUpdates();
  void AddRow(const std::string& id, const std::string& fileName);
  void ShowProgress(const std::string& id, float fraction, int64_t downloaded, int64_t total);
  void ShowCompleted(const std::string& id);
  void ShowError(const std::string& id, const std::string& error);
  Ref<DownloadItemUI> RowOf(const std::string& id) const;

  Ref<SceneObject> contentRoot, itemTemplate;
  Ref<Slider> totalProgressSlider;
  Ref<Text> totalSpeedText, totalRemainingText;
  Ref<Button> downloadAllButton, checkUpdatesButton;
  std::vector<MapDownloadData> mapDataList;
  DESCRIBE(DownloadManagerUI, contentRoot, itemTemplate, totalProgressSlider, totalSpeedText, totalRemainingText,
           downloadAllButton, checkUpdatesButton, mapDataList)

  std::map<std::string, Ref<DownloadItemUI>> itemsByTaskId_;
};

// Asks what the first maps to download would cost. Nothing in the game uses it yet.
class MapSelectionUI final : public Component {
 public:
  void OnStarted() override;
};

}  // namespace game
