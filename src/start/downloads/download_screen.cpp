/*
 * Shows each download as a row and the whole as a total, fed in two ways. The manager's events,
 * keyed by task id, reach rows through itemsByTaskId_, while the totals are polled from TotalStats
 * on each update. OnStarted subscribes and then adds rows for tasks that already exist;
 * OnDestroyed undoes the subscriptions to the manager. Widgets and the manager may be absent, and
 * the code then skips that part. The three text functions turn bytes, speeds and seconds into
 * short readable strings.
 */
#include "start/downloads/download_screen.h"

#include <cmath>

#include "engine/base/register.h"
#include "engine/screen/slider.h"
#include "engine/screen/text.h"
#include "engine/text/local_format.h"
#include "start/downloads/content_update_checker.h"
#include "start/downloads/download_manager.h"

COMPONENT(game::DownloadItemUI)
COMPONENT(game::DownloadManagerUI)
COMPONENT(game::MapSelectionUI)

namespace game {
namespace {

// Doubles, so that the divisions below keep their fraction.
constexpr double KiloByte = 1024, MegaByte = KiloByte * 1024, GigaByte = MegaByte * 1024;

void Write(const Ref<Text>& text, std::string content) {
  if (text) text->SetText(std::move(content));
}
void Show(const Ref<Slider>& slider, float value) {
  if (slider) slider->SetValue(value);
}

}  // namespace

// The unit is chosen before rounding: 1023 gives "1023 B" and 1536 gives "1.5 KB", but 1048575 is
// still below a megabyte and reads "1024.0 KB".
std::string DownloadSizeText(int64_t bytes) {
  const auto size = static_cast<double>(bytes);
  if (size < KiloByte) return FormatLocal("{0} B", bytes);
  if (size < MegaByte) return FormatLocal("{0:F1} KB", size / KiloByte);
  if (size < GigaByte) return FormatLocal("{0:F1} MB", size / MegaByte);
  return FormatLocal("{0:F1} GB", size / GigaByte);
}

// Megabytes are the largest unit here, so two gigabytes a second read "2048.0 MB/s".
std::string DownloadSpeedText(double bytesPerSecond) {
  if (bytesPerSecond < KiloByte) return FormatLocal("{0:F1} B/s", bytesPerSecond);
  if (bytesPerSecond < MegaByte) return FormatLocal("{0:F1} KB/s", bytesPerSecond / KiloByte);
  return FormatLocal("{0:F1} MB/s", bytesPerSecond / MegaByte);
}

std::string DownloadTimeText(double seconds) {
  constexpr double Longest = 365 * 86400.0;
  // This also stops infinity, which could not be converted to an integer below.
  if (seconds < 0.1 || seconds > Longest) return "--";
  const auto whole = static_cast<int64_t>(seconds);
  const int64_t hours = whole / 3600 % 24, minutes = whole / 60 % 60;
  // The fraction of a second is already cut off: 75.9 becomes 75 and reads "01:15", while 3675
  // reaches an hour and reads "01:01:15".
  return whole >= 3600 ? FormatLocal("{0:D2}:{1:D2}:{2:D2}", hours, minutes, whole % 60)
                       : FormatLocal("{0:D2}:{1:D2}", minutes, whole % 60);
}

// ---- a row ----

void DownloadItemUI::Initialize(const std::string& taskId, const std::string& fileName) {
  taskId_ = taskId;
  Write(fileNameText, fileName);
  Write(statusText, "Waiting");
  Show(progressSlider, 0);
}
// Progress is a fraction from 0 to 1, as the slider takes it; the text multiplies it, so 0.5 reads
// "50.0%".
void DownloadItemUI::UpdateProgress(float progress, int64_t downloaded, int64_t total) {
  Show(progressSlider, progress);
  Write(statusText, FormatLocal("Downloading ({0:F1}%)", progress * 100));
  Write(sizeText, DownloadSizeText(downloaded) + " / " + DownloadSizeText(total));
}
// Fills the bar itself, however far the last progress report had come.
void DownloadItemUI::MarkCompleted() {
  Write(statusText, "Completed");
  Show(progressSlider, 1);
}
// The bar stays where it was, so the row still shows how far the download got.
void DownloadItemUI::MarkError(const std::string& error) { Write(statusText, "Error: " + error); }

// ---- the screen ----

void DownloadManagerUI::OnStarted() {
  if (downloadAllButton) downloadAllButton->onClick.Add(this, &DownloadManagerUI::DownloadAll);
  if (checkUpdatesButton) checkUpdatesButton->onClick.Add(this, &DownloadManagerUI::CheckUpdates);
  if (const auto downloads = DownloadManager::Instance()) {
    downloads->OnTaskAdded.Add(this, &DownloadManagerUI::AddRow);
    downloads->OnTaskProgress.Add(this, &DownloadManagerUI::ShowProgress);
    downloads->OnTaskCompleted.Add(this, &DownloadManagerUI::ShowCompleted);
    downloads->OnTaskError.Add(this, &DownloadManagerUI::ShowError);
    // Tasks queued before this screen opened raise no event for it, so their rows are made here.
    // AddRow ignores an id it already knows, so an overlap with OnTaskAdded makes no second row.
    for (const auto& [id, fileName] : downloads->GetTasks()) AddRow(id, fileName);
  }
  CheckUpdates();
}

// Each Remove must match an Add in OnStarted, or the manager would keep a listener whose screen is
// gone.
void DownloadManagerUI::OnDestroyed() {
  const auto downloads = DownloadManager::Instance();
  if (!downloads) return;
  downloads->OnTaskAdded.Remove(this, &DownloadManagerUI::AddRow);
  downloads->OnTaskProgress.Remove(this, &DownloadManagerUI::ShowProgress);
  downloads->OnTaskCompleted.Remove(this, &DownloadManagerUI::ShowCompleted);
  downloads->OnTaskError.Remove(this, &DownloadManagerUI::ShowError);
}

void DownloadManagerUI::OnUpdate() {
  const auto downloads = DownloadManager::Instance();
  if (!downloads) return;
  const DownloadManagerStats stats = downloads->TotalStats();
  Show(totalProgressSlider, stats.TotalProgress);
  Write(totalSpeedText, DownloadSpeedText(stats.DownloadSpeedBytesPerSec));
  Write(totalRemainingText, DownloadTimeText(stats.EstimatedTimeRemaining));
}

// Makes no rows itself; they come through AddRow when the manager raises OnTaskAdded.
void DownloadManagerUI::DownloadAll() {
  if (const auto downloads = DownloadManager::Instance())
    for (const MapDownloadData& map : mapDataList) downloads->EnqueueContent(map.contentKey);
}
void DownloadManagerUI::CheckUpdates() {
  if (const auto checker = ContentUpdateChecker::Instance()) Start(checker->CheckForContentUpdates());
}

// Uses find and not operator[], which would leave an empty entry for an unknown id.
Ref<DownloadItemUI> DownloadManagerUI::RowOf(const std::string& id) const {
  const auto found = itemsByTaskId_.find(id);
  return found == itemsByTaskId_.end() ? nullptr : found->second;
}
void DownloadManagerUI::AddRow(const std::string& id, const std::string& fileName) {
  // Without a template there are no rows, and later events for the id find none in RowOf and do
  // nothing.
  if (RowOf(id) || !itemTemplate) return;
  // The template must carry a DownloadItemUI, since the row is used without a check.
  const auto row = Instantiate(itemTemplate, contentRoot)->Get<DownloadItemUI>();
  row->Initialize(id, fileName);
  itemsByTaskId_[id] = row;
}
void DownloadManagerUI::ShowProgress(const std::string& id, float fraction, int64_t downloaded, int64_t total) {
  if (const auto row = RowOf(id)) row->UpdateProgress(fraction, downloaded, total);
}
void DownloadManagerUI::ShowCompleted(const std::string& id) {
  if (const auto row = RowOf(id)) row->MarkCompleted();
}
void DownloadManagerUI::ShowError(const std::string& id, const std::string& error) {
  if (const auto row = RowOf(id)) row->MarkError(error);
}

// These keys are written out here and not taken from a mapDataList, so a change to them in the
// content must be made here too.
void MapSelectionUI::OnStarted() {
  if (const auto checker = ContentUpdateChecker::Instance())
    checker->CheckMultipleDownloadSizes({"Map_DollTunnel1", "Map_DollTunnel2", "Map_RuinedCity1"}, [](const auto&) {});
}

}  // namespace game
