/*
 * Works off a queue of downloads, one at a time. ProcessQueue takes the next task that is not
 * stopped, and Download repeats Request until the catalogue accepts the file, the attempts are
 * used up or the task is stopped. A meta file per task is written along the way, and from these
 * files the next start rebuilds the queue. OnUpdate watches the network, pausing the current task
 * when it goes and resuming it when it returns. The component may be destroyed during any wait, so
 * the coroutines hold a Ref and test it before they touch members again.
 */
#include "start/downloads/download_manager.h"

#include <algorithm>
#include <limits>

#include "engine/base/format.h"
#include "engine/base/records.h"
#include "engine/base/register.h"
#include "engine/base/scene.h"
#include "engine/base/time.h"
#include "engine/device/device.h"
#include "engine/device/files.h"
#include "start/downloads/content_catalogue.h"

COMPONENT(game::DownloadManager)

namespace game {
namespace {

const std::string Folder = "downloads";
constexpr std::string_view MetaEnding = ".meta.json";
constexpr double RequestSeconds = 60;

std::string MetaFileOf(const DownloadTask& task) { return Format("{0}/{1}{2}", Folder, task.id, MetaEnding); }

// Any other state counts as unfinished, so a task that failed is taken up again at the next start.
bool IsUnfinished(const DownloadTask& task) {
  return task.State != DownloadState::Completed && task.State != DownloadState::Canceled;
}

}  // namespace

void DownloadManager::OnInstanceCreated() {
  KeepAcrossScenes(Ref<SceneObject>(Owner()));
  // Set before the first OnUpdate, which would otherwise take a device that is online from the
  // start for one that has just come back.
  wasOnline_ = Device::IsOnline();
  RecoverPendingTasks();
}

// Callbacks cannot be stored in a meta file, so the fate of a recovered task is heard through the
// events.
void DownloadManager::RecoverPendingTasks() {
  for (const std::string& file : Files::List(Folder)) {
    if (!file.ends_with(MetaEnding)) continue;
    try {
      const SharedTask task = DownloadTask::FromDto(Folder, FromJson<DownloadTaskDto>(Files::Read(file)));
      if (!IsUnfinished(*task)) {
        Files::Remove(file);
        continue;
      }
      // A task saved as paused stays paused over a restart; the others are made ready to run.
      if (task->State != DownloadState::Paused) task->Resume();
      queue_.push_back(task);
    } catch (const std::exception&) {  // damaged: the others go on
    }
  }
}

std::string DownloadManager::EnqueueContent(std::string contentKey, DownloadTask::Completed onComplete,
                                            DownloadTask::Progress onProgress, DownloadTask::Failed onError) {
  const auto task = std::make_shared<DownloadTask>(Folder, std::move(contentKey));
  task->onCompleteAction = std::move(onComplete);
  task->onProgressAction = std::move(onProgress);
  task->onErrorAction = std::move(onError);
  queue_.push_back(task);
  // Saved before anything is downloaded, so the wish outlives a restart even when the device is
  // offline now.
  SaveTaskMetadata(*task);
  OnTaskAdded(task->id, task->fileName);
  if (Device::IsOnline()) StartQueue();
  return task->id;
}

// ---- the queue ----

void DownloadManager::StartQueue() {
  // A second loop would overwrite currentTask_. The running one looks at the queue anew in each
  // round and finds added tasks by itself.
  if (!isProcessing_) Start(ProcessQueue());
}

// Those that the player paused let the others pass.
DownloadManager::SharedTask DownloadManager::TakeNext() {
  const auto next = std::ranges::find_if(queue_, [](const SharedTask& task) { return !task->IsStopped(); });
  if (next == queue_.end()) return nullptr;
  const SharedTask task = *next;
  // A task under way is either current or queued, not both; the totals add up the two places, and
  // Pause, Resume and Cancel look in both.
  queue_.erase(next);
  return task;
}

Task<> DownloadManager::ProcessQueue() {
  const Ref<DownloadManager> self(this);
  isProcessing_ = true;
  // Being offline ends the loop like an empty queue does; OnNetworkChanged starts it again.
  while (const SharedTask task = Device::IsOnline() ? TakeNext() : nullptr) {
    currentTask_ = task;
    try {
      co_await Download(task);
    } catch (const std::exception& error) {  // no room, say: the next one may be smaller
      if (self) Fail(task, error.what());
    }
    if (!self) co_return;
    currentTask_ = nullptr;
    // Put back in front, so that once resumed it goes on before those that came later. Tasks that
    // completed, failed or were cancelled are not put back.
    if (task->State == DownloadState::Paused) queue_.push_front(task);
  }
  isProcessing_ = false;
}

Task<> DownloadManager::Download(SharedTask task) {
  const Ref<DownloadManager> self(this);
  if (!task->HasUrl()) task->url = ContentCatalogue::AddressOf(task->contentKey);
  if (!task->HasUrl() || !ContentCatalogue::Find(task->contentKey)) {
    Fail(task, "Unable to resolve addressable URL");
    co_return;
  }
  // Counts requests in a row that brought nothing. With maxRetries at 3, a task fails at the
  // fourth: 1, 2, 3, then 4 > 3. A request that brought bytes sets the count to 1, leaving room
  // for two more fruitless ones before the next fails the task. A refused file has its byte count
  // set to 0 and therefore counts as fruitless.
  for (int attempt = 0;;) {
    const int64_t before = task->downloadedBytes;
    const std::string error = co_await Request(task);
    if (!self) co_return;
    if (!task->IsStopped()) {
      if (error.empty()) {
        Finish(task);
        co_return;
      }
      attempt = task->downloadedBytes > before ? 1 : attempt + 1;  // a slow line may take as many as it needs
      if (attempt > maxRetries) {
        Fail(task, error);
        co_return;
      }
      // Written before the wait, so a restart during it goes on from the bytes that have come.
      SaveTaskMetadata(*task);
      co_await Seconds(retryDelay);
      if (!self) co_return;
    }
    // Catches a stop during the request as well as one during the wait. A pause that was resumed
    // within the wait is not seen here, and the loop simply goes on.
    if (task->IsStopped()) {
      task->State == DownloadState::Paused ? SaveTaskMetadata(*task) : RemoveFiles(*task);
      co_return;
    }
  }
}

Task<std::string> DownloadManager::Request(SharedTask task) {
  const Ref<DownloadManager> self(this);
  // Read anew for each request, as the list may have changed since the last one.
  if (const ContentPack* const pack = ContentCatalogue::Find(task->contentKey)) task->totalBytes = pack->Size;
  // If all bytes are there already, perhaps since before a restart, only the check below is left
  // to do.
  if (task->downloadedBytes < task->totalBytes) {
    // The task is kept alive by the handler, but the manager may be gone by the time a piece is
    // written; hence the test before the event.
    const auto onWrite = [this, self, task](int64_t written) {
      task->downloadedBytes = written;
      task->InvokeProgress();
      if (self) OnTaskProgress(task->id, task->Fraction(), task->downloadedBytes, task->totalBytes);
    };
    const auto file = std::make_shared<DownloadToFileHandler>(task->filePath, task->downloadedBytes, onWrite);
    // Asks for everything from the first missing byte on: "bytes=0-" for a new file,
    // "bytes=262144-" after one slice.
    HttpRequest request{.address = task->url,
                        .headers = {{"Range", Format("bytes={0}-", task->downloadedBytes)}},
                        .timeoutSeconds = RequestSeconds};
    request.onPiece = [file, task](const HttpResponse& head, std::string_view piece) {
      file->ReceiveData(head, piece);
      if (file->WrittenBytes > task->totalBytes) throw std::length_error("the file is longer than announced");
    };
    task->State = DownloadState::Downloading;
    const std::optional<HttpResponse> response = co_await DownloadTask::Send(task, std::move(request));
    // The empty text is no success here: Download looks at IsStopped before it reads the answer.
    if (task->IsStopped() || !response) co_return "";
    // A file longer than announced, say 1200 bytes instead of 1000, passes this line on purpose.
    // Accept then refuses it for its size, and it is removed below; asking for the rest would not
    // mend it.
    if (!response->ok && task->downloadedBytes <= task->totalBytes) co_return response->error;
  }
  const bool isIt = co_await ContentCatalogue::Accept(task->contentKey, task->filePath);
  if (isIt || task->IsStopped()) co_return "";
  Files::Remove(task->filePath);  // from the beginning, and from where the catalogue says now
  // Has to go back together with the file, or the next request would ask for the end of a file
  // whose beginning is gone.
  task->downloadedBytes = 0;
  task->url = ContentCatalogue::AddressOf(task->contentKey);
  co_return "The file is not the one that was announced";
}

void DownloadManager::Finish(const SharedTask& task) {
  finishedBytes_ += task->totalBytes;
  // Removed before anybody is told, so the finished task is not recovered at the next start,
  // whatever the callbacks do.
  Files::Remove(MetaFileOf(*task));
  task->Complete();
  OnTaskCompleted(task->id);
}

void DownloadManager::Fail(const SharedTask& task, const std::string& error) {
  SaveTaskMetadata(*task);  // tried again at the next start
  task->Fail(error);
  OnTaskError(task->id, error);
}

// ---- what the player does ----

DownloadManager::SharedTask DownloadManager::FindQueued(const std::string& taskId) const {
  const auto found = std::ranges::find_if(queue_, [&](const SharedTask& task) { return task->id == taskId; });
  return found == queue_.end() ? nullptr : *found;
}

void DownloadManager::Pause(const std::string& taskId) {
  if (currentTask_ && currentTask_->id == taskId) {
    // Turns a pause for the network into one of the player's, which the returning network must not
    // lift.
    currentTask_->waitsForNetwork = false;
    return currentTask_->Pause();
  }
  if (const SharedTask task = FindQueued(taskId)) {
    // No coroutine is at work on a queued task, so its new state is saved here; for the current
    // one Download does it.
    task->MarkPaused();
    task->waitsForNetwork = false;
    SaveTaskMetadata(*task);
  }
}

void DownloadManager::Resume(const std::string& taskId) {
  if (currentTask_ && currentTask_->id == taskId && currentTask_->State == DownloadState::Paused)
    return currentTask_->Resume();  // between two attempts
  const SharedTask task = FindQueued(taskId);
  if (!task) return;
  task->Resume();
  SaveTaskMetadata(*task);
  // The loop may have ended because only paused tasks were left.
  StartQueue();
}

void DownloadManager::Cancel(const std::string& taskId) {
  // Only marks the task: a request may still be writing, so Download removes the files once it has
  // stopped.
  if (currentTask_ && currentTask_->id == taskId) return currentTask_->Cancel();
  if (const SharedTask task = FindQueued(taskId)) {
    std::erase(queue_, task);
    RemoveFiles(*task);
  }
}

// ---- every frame ----

void DownloadManager::OnUpdate() {
  // wasOnline_ is changed first, because OnNetworkChanged reads it as the present state.
  if (const bool isOnline = Device::IsOnline(); isOnline != wasOnline_) wasOnline_ = isOnline, OnNetworkChanged();
  if (Time::Now() - lastStatsTime_ >= statsUpdateInterval) MeasureSpeed();
}

void DownloadManager::OnNetworkChanged() {
  if (!wasOnline_) {
    // Queued tasks need no pause, as ProcessQueue takes none while offline.
    if (!currentTask_ || !currentTask_->IsDownloading()) return;
    currentTask_->waitsForNetwork = true;
    return currentTask_->Pause();
  }
  // The paused task may still be current or already back in the queue, so both are searched.
  // Clearing the flag on the way leaves tasks alone that the player paused.
  if (currentTask_ && std::exchange(currentTask_->waitsForNetwork, false)) currentTask_->Resume();
  for (const SharedTask& task : queue_)
    if (std::exchange(task->waitsForNetwork, false)) task->Resume();
  StartQueue();
}

void DownloadManager::MeasureSpeed() {
  const int64_t bytes = TotalBytesDownloaded();
  const double seconds = std::max(Time::Now() - lastStatsTime_, 0.0001);
  // 300000 new bytes in 0.5 seconds make 600000 a second. The sum can also fall, when a task is
  // cancelled or a refused file starts anew; that counts as 0, not as a negative speed.
  downloadSpeedBytesPerSec_ =
      static_cast<float>(static_cast<double>(std::max<int64_t>(bytes - lastStatsBytes_, 0)) / seconds);
  lastStatsBytes_ = bytes;
  lastStatsTime_ = Time::Now();
}

int64_t DownloadManager::TotalBytesToDownload() const {
  // Finished bytes stay in both totals: with 100 bytes done and 100 waiting, progress stands at
  // one half instead of falling back to 0.
  int64_t sum = finishedBytes_ + (currentTask_ ? currentTask_->totalBytes : 0);
  for (const SharedTask& task : queue_) sum += std::max<int64_t>(task->totalBytes, 0);
  return sum;
}
int64_t DownloadManager::TotalBytesDownloaded() const {
  int64_t sum = finishedBytes_ + (currentTask_ ? currentTask_->downloadedBytes : 0);
  for (const SharedTask& task : queue_) sum += task->downloadedBytes;
  return sum;
}

DownloadManagerStats DownloadManager::TotalStats() const {
  const auto wanted = static_cast<double>(TotalBytesToDownload()), there = static_cast<double>(TotalBytesDownloaded());
  const double speed = downloadSpeedBytesPerSec_;
  // With 250 of 1000 bytes there and 50 coming each second, this gives 0.25 and 15 seconds. With
  // nothing wanted the progress is 0.
  return {wanted < 1 ? 0 : static_cast<float>(there / wanted), speed,
          speed > 0 ? std::max(wanted - there, 0.0) / speed : std::numeric_limits<double>::infinity()};
}

std::vector<std::pair<std::string, std::string>> DownloadManager::GetTasks() const {
  std::vector<std::pair<std::string, std::string>> result;
  if (currentTask_) result.emplace_back(currentTask_->id, currentTask_->fileName);
  for (const SharedTask& task : queue_) result.emplace_back(task->id, task->fileName);
  return result;
}

// ---- files ----

void DownloadManager::SaveTaskMetadata(const DownloadTask& task) const {
  try {
    Files::Write(MetaFileOf(task), ToJson(task.ToDto()));
  } catch (const std::exception&) {  // the download goes on; at worst it begins anew after a restart
  }
}

void DownloadManager::RemoveFiles(const DownloadTask& task) const {
  // Each file has its own try, so one that cannot be removed does not keep the other from going.
  for (const std::string& file : {task.filePath, MetaFileOf(task)}) try {
      Files::Remove(file);
    } catch (const std::exception&) {  // it takes room, no more
    }
}

}  // namespace game
