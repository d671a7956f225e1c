// A file on its way to this device. What is needed to go on after a restart lies in a small file beside it.
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/waiting.h"
#include "engine/device/http.h"

namespace game {

enum class DownloadState { Queued = 0, Downloading = 1, Paused = 2, Completed = 3, Failed = 4, Canceled = 5 };

struct DownloadTaskDto {
  std::string id, contentKey;
  std::optional<std::string> url;  // none before the catalogue was asked
  std::string fileName;
  int64_t totalBytes = 0, downloadedBytes = 0;
  int state = 0;
  DESCRIBE(DownloadTaskDto, id, contentKey, url, fileName, totalBytes, downloadedBytes, state)
};

// Takes the pieces of an answer into a file, from `startOffset` on.
class DownloadToFileHandler {
 public:
  DownloadToFileHandler(std::string path, int64_t startOffset, std::function<void(int64_t)> onWrite)
      : WrittenBytes(startOffset), path_(std::move(path)), startOffset_(startOffset), onWrite_(std::move(onWrite)) {}
  void ReceiveData(const HttpResponse& head, std::string_view piece);

  int64_t WrittenBytes, ContentLength = 0;  // of the whole file

 private:
  std::string path_;
  int64_t startOffset_;
  std::function<void(int64_t)> onWrite_;
};

class DownloadTask {
 public:
  using Completed = std::function<void(const std::string& filePath)>;
  using Progress = std::function<void(float fraction, int64_t downloaded, int64_t total)>;
  using Failed = std::function<void(const std::string& error)>;

  DownloadTask(const std::string& folder, std::string key);
  // Throws when its file would lie outside the folder.
  static std::shared_ptr<DownloadTask> FromDto(const std::string& folder, const DownloadTaskDto& dto);
  DownloadTaskDto ToDto() const;

  bool IsDownloading() const { return State == DownloadState::Downloading; }
  bool HasUrl() const { return !url.empty(); }
  bool IsStopped() const { return State == DownloadState::Paused || State == DownloadState::Canceled; }
  float Fraction() const {
    return totalBytes < 1 ? 0
                          : static_cast<float>(static_cast<double>(downloadedBytes) / static_cast<double>(totalBytes));
  }

  void InvokeProgress() const;
  void MarkPaused() { State = DownloadState::Paused; }
  void Resume() { State = DownloadState::Queued; }
  void Complete();
  void Fail(const std::string& error);
  void Pause() { State = DownloadState::Paused, Abort(); }
  void Cancel() { State = DownloadState::Canceled, Abort(); }

  // Ends with the answer, or with none when the task was paused or cancelled meanwhile.
  static Task<std::optional<HttpResponse>> Send(std::shared_ptr<DownloadTask> self, HttpRequest request);

  std::string id, contentKey, url, fileName, filePath;
  int64_t totalBytes = 0, downloadedBytes = 0;
  DownloadState State = DownloadState::Queued;
  bool waitsForNetwork = false;  // paused, but not by the player
  Completed onCompleteAction;
  Progress onProgressAction;
  Failed onErrorAction;

 private:
  struct Transfer;
  static Task<> Run(std::shared_ptr<Transfer> transfer, HttpRequest request);
  void Abort();
  std::shared_ptr<Transfer> currentRequest_;
};

}  // namespace game
