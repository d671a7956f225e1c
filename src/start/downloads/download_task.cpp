/*
 * Holds one download: its file on disk, its state, its saved record and the request under way.
 * Send starts Run and waits on the shared Transfer, which is ended either by Run with an answer or
 * by Abort without one. DownloadToFileHandler writes the arriving pieces and starts over when the
 * server does not continue from the offset. ToDto and FromDto carry the task over a restart, with
 * the size on disk taking precedence over the recorded one.
 */
#include "start/downloads/download_task.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/device/files.h"
#include "start/downloads/content_catalogue.h"

namespace game {
namespace {

// What some file system refuses in a name.
std::string AsFileName(std::string key) {
  // The cast keeps bytes above 127, as in UTF-8 names, from counting as negative and so as control
  // characters. "maps/a:1" becomes "maps_a_1".
  constexpr std::string_view Refused = "\"<>|:*?\\/";
  std::ranges::replace_if(
      key, [&](char c) { return static_cast<uint8_t>(c) < ' ' || Refused.find(c) != Refused.npos; }, '_');
  return key;
}

// Whoever fails there holds up no download.
template <class... Arguments>
void Tell(const std::function<void(Arguments...)>& listener, const std::type_identity_t<Arguments>&... arguments) {
  // The types come from the listener alone, because type_identity_t keeps the arguments out of
  // deduction and lets them convert.
  try {
    if (listener) listener(arguments...);
  } catch (...) {
    Log::Exception("[DownloadTask] a listener failed");
  }
}

}  // namespace

// ---- the file ----

void DownloadToFileHandler::ReceiveData(const HttpResponse& head, std::string_view piece) {
  if (piece.empty()) return;
  constexpr int64_t PartOfFile = 206;
  if (startOffset_ > 0 && head.status != PartOfFile) {  // the server sends all of it once more
    Files::Remove(path_);
    // With the offset at zero this branch cannot run again, so later pieces add to the new file.
    startOffset_ = WrittenBytes = 0;
  }
  // The length covers just this answer: with 300 bytes on disk and 700 to come, the whole is 1000.
  // A negative length leaves the former value.
  if (head.length >= 0) ContentLength = head.length + startOffset_;
  Files::WriteAt(path_, WrittenBytes, piece);
  // Counted after the write, so a write that throws is not reported as progress.
  WrittenBytes += static_cast<int64_t>(piece.size());
  onWrite_(WrittenBytes);
}

// ---- the task ----

struct DownloadTask::Transfer {
  Signal ended;
  std::optional<HttpResponse> response;
  Task<> task;
};

// Members are initialised in the order the header declares them, so id and contentKey must stay
// before fileName, and filePath before downloadedBytes.
DownloadTask::DownloadTask(const std::string& folder, std::string key)
    : id(Random::Identifier()),
      contentKey(std::move(key)),
      fileName(AsFileName(contentKey) + "_" + id + ".bin"),
      filePath(folder + "/" + fileName),
      downloadedBytes(Files::Size(filePath)) {}

std::shared_ptr<DownloadTask> DownloadTask::FromDto(const std::string& folder, const DownloadTaskDto& dto) {
  // A name must pass AsFileName unchanged: "../a.bin" would become ".._a.bin" and is refused.
  if (dto.id.empty() || AsFileName(dto.id) != dto.id || AsFileName(dto.fileName) != dto.fileName ||
      !dto.fileName.ends_with(".bin"))
    throw std::runtime_error("a download has no usable name");
  auto task = std::make_shared<DownloadTask>(folder, dto.contentKey);
  task->id = dto.id, task->url = dto.url.value_or(""), task->fileName = dto.fileName;
  task->filePath = folder + "/" + dto.fileName;
  task->totalBytes = dto.totalBytes;
  task->downloadedBytes = Files::Size(task->filePath);  // more may have come since the record was written
  task->State = static_cast<DownloadState>(dto.state);
  return task;
}

// A task that merely waits for the network is recorded as Queued, so it does not come back as
// paused by the player.
DownloadTaskDto DownloadTask::ToDto() const {
  return {id,
          contentKey,
          HasUrl() ? std::optional(url) : std::nullopt,
          fileName,
          totalBytes,
          downloadedBytes,
          static_cast<int>(waitsForNetwork ? DownloadState::Queued : State)};
}

void DownloadTask::InvokeProgress() const { Tell(onProgressAction, Fraction(), downloadedBytes, totalBytes); }
void DownloadTask::Complete() {
  // Set before the listener is told, so the listener already sees the new state.
  State = DownloadState::Completed;
  Tell(onCompleteAction, filePath);
}
void DownloadTask::Fail(const std::string& error) {
  State = DownloadState::Failed;
  Tell(onErrorAction, error);
}

Task<> DownloadTask::Run(std::shared_ptr<Transfer> transfer, HttpRequest request) {
  // The answer is stored before the signal, since Send reads it as soon as it wakes.
  transfer->response = co_await ContentCatalogue::Fetch(std::move(request));
  transfer->ended.Complete();
}

// The coroutine holds its own shared pointer, so the task outlives the wait even if its other
// owners let go.
Task<std::optional<HttpResponse>> DownloadTask::Send(std::shared_ptr<DownloadTask> self, HttpRequest request) {
  const auto transfer = std::make_shared<Transfer>();
  self->currentRequest_ = transfer;
  transfer->task = Run(transfer, std::move(request));
  co_await transfer->ended.Happened();
  self->currentRequest_ = nullptr;
  co_return std::move(transfer->response);
}

void DownloadTask::Abort() {
  // Taken out first, so a second Abort finds nothing. Completing the signal wakes Send with no
  // answer; Pause and Cancel have set State by then, so the caller can see why.
  const auto transfer = std::exchange(currentRequest_, nullptr);
  if (!transfer || transfer->ended.HasHappened()) return;
  transfer->task.Cancel();
  transfer->ended.Complete();
}

}  // namespace game
