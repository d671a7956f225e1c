// Brings files of the content catalogue to this device, one after the other. What breaks off goes on where it stopped,
// also after a restart; what arrived is checked before anybody hears of it.
//
//   DownloadManager::Instance()->EnqueueContent("Map_RuinedCity1", [](const std::string& file) { ... });
#pragma once
#include <deque>
#include <memory>
#include <string>

#include "core/mono_singleton.h"
#include "engine/base/event.h"
#include "engine/base/task.h"
#include "start/downloads/download_task.h"

namespace game {

struct DownloadManagerStats {
  float TotalProgress = 0;  // 0 to 1
  double DownloadSpeedBytesPerSec = 0;
  double EstimatedTimeRemaining = 0;  // seconds; infinite while nothing comes
};

class DownloadManager final : public MonoSingleton<DownloadManager> {
 public:
  // Answers its id. All three may be left out.
  std::string EnqueueContent(std::string contentKey, DownloadTask::Completed onComplete = {},
                             DownloadTask::Progress onProgress = {}, DownloadTask::Failed onError = {});
  // Nothing happens for unknown ids.
  void Pause(const std::string& taskId);
  void Resume(const std::string& taskId);
  void Cancel(const std::string& taskId);  // removes what came of it

  std::vector<std::pair<std::string, std::string>> GetTasks() const;  // id and file name of those under way
  DownloadManagerStats TotalStats() const;
  int64_t TotalBytesToDownload() const;
  int64_t TotalBytesDownloaded() const;

  Event<const std::string&, const std::string&> OnTaskAdded;          // id, file name
  Event<const std::string&, float, int64_t, int64_t> OnTaskProgress;  // id, fraction, downloaded, total
  Event<const std::string&> OnTaskCompleted;                          // id
  Event<const std::string&, const std::string&> OnTaskError;          // id, error

  void OnUpdate() override;

 protected:
  void OnInstanceCreated() override;

 private:
  using SharedTask = std::shared_ptr<DownloadTask>;

  void RecoverPendingTasks();
  void StartQueue();
  Task<> ProcessQueue();
  SharedTask TakeNext();
  Task<> Download(SharedTask task);
  Task<std::string> Request(SharedTask task);  // what went wrong; nothing when all is there or it was stopped
  void Finish(const SharedTask& task);
  void Fail(const SharedTask& task, const std::string& error);
  void OnNetworkChanged();
  void MeasureSpeed();
  SharedTask FindQueued(const std::string& taskId) const;
  void SaveTaskMetadata(const DownloadTask& task) const;
  void RemoveFiles(const DownloadTask& task) const;

  int maxConcurrent = 1;  // one at a time, whatever it says
  int maxRetries = 3;
  float retryDelay = 2, statsUpdateInterval = 0.5f;  // seconds
  DESCRIBE(DownloadManager, maxConcurrent, maxRetries, retryDelay, statsUpdateInterval)

  std::deque<SharedTask> queue_;
  SharedTask currentTask_;
  int64_t finishedBytes_ = 0;  // in this run
  bool isProcessing_ = false, wasOnline_ = false;
  float downloadSpeedBytesPerSec_ = 0;
  double lastStatsTime_ = 0;
  int64_t lastStatsBytes_ = 0;
};

}  // namespace game
