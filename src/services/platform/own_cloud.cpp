/*
 * Gathers events as JSON text, seals them into named batches and posts these to the deployment's
 * server, the oldest first. An open batch is sealed when it is full, before each round of sending,
 * and when the app pauses or ends. At that last point the queue also goes to a file, which the
 * next run puts before its own events and which is removed once everything is delivered. Remote
 * values are fetched apart from this, with the same address and key.
 */
#include "services/platform/own_cloud.h"

#include <algorithm>
#include <numeric>

#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/random.h"
#include "engine/base/records.h"
#include "engine/device/device.h"
#include "engine/device/files.h"

namespace game {
namespace {

constexpr const char *File = "analytics.json", *Running = "running_session.txt";
constexpr size_t FullBatch = 16 << 10, MostUnsent = 256 << 10;  // bytes
constexpr double Interval = 20, LongestInterval = 1800;         // seconds

PerRun<std::weak_ptr<OwnCloud>> current;
// Only the registration matters here, the flag is just its carrier. The weak pointer makes the
// call do nothing when there is no cloud.
const bool joined = (App::SaveAtPauseAndEnd([] {
                       if (const auto cloud = current->lock()) cloud->StoreUnsent();
                     }),
                     true);

void WriteValue(std::string& out, const std::string& text) { WriteJsonText(out, text); }
void WriteValue(std::string& out, int64_t number) { out += std::to_string(number); }
void WriteValue(std::string& out, double number) { WriteJsonNumber(out, number); }

// The server has it, or will never take it.
bool IsDone(const HttpResponse& answer) {
  // A batch refused with 400 or 404 would be refused again, so it is given up. After 408, 429 or
  // 500 the same batch may still get through and stays in the queue.
  constexpr int64_t Refused = 400, TimedOut = 408, TooMany = 429, Failed = 500;
  return answer.ok ||
         (answer.status >= Refused && answer.status < Failed && answer.status != TimedOut && answer.status != TooMany);
}

}  // namespace

std::shared_ptr<CloudService> OwnCloud::OfDeployment() {
  std::string address = Deployment::Get("AnalyticsServer");
  if (address.empty()) return nullptr;
  if (address.back() != '/') address += '/';
  const auto cloud = std::make_shared<OwnCloud>(address);
  *current = cloud;
  return cloud;
}

OwnCloud::OwnCloud(std::string address) : address_(std::move(address)), session_(Random::Identifier()) {}

Task<bool> OwnCloud::CheckAvailable() { co_return true; }

void OwnCloud::Begin(const std::string& player) {
  player_ = player;
  // Must come before MarkAsRunning, which overwrites the file that is read here.
  FindCrash();
  MarkAsRunning();
  LoadUnsent();
  Start(Deliver(shared_from_this()));
}

// ---- what is sent ----

void OwnCloud::LogEvent(const std::string& name, const AnalyticsParameters& parameters) {
  // Holds the events with commas between them but without the brackets around the list, which
  // CloseBatch adds. Empty therefore means that there is nothing to send.
  events_ += events_.empty() ? "{\"name\":" : ",{\"name\":";
  WriteJsonText(events_, name);
  events_ += ",\"parameters\":{";
  for (const AnalyticsParameter& parameter : parameters) {
    if (&parameter != &parameters.front()) events_ += ',';
    WriteJsonText(events_, parameter.Name);
    events_ += ':';
    std::visit([this](const auto& value) { WriteValue(events_, value); }, parameter.Value);
  }
  events_ += "}}";
  if (events_.size() >= FullBatch) CloseBatch();
}

// Once: on a full phone each save fails.
void OwnCloud::ReportFailure(const std::string& line) {
  if (failures_.insert(line).second) LogEvent("failure", {{"line", line}});
}

// The user properties go along as they stand now, not as they were at each event. Without events
// no batch arises, so a crash that was found waits for the first batch that has some.
void OwnCloud::CloseBatch() {
  if (events_.empty()) return;
  const std::string name = Random::Identifier();
  std::string text =
      R"({"batch":")" + name + R"(","player":")" + player_ + R"(","session":")" + session_ + R"(","properties":)";
  WriteJson(text, properties_);
  if (!crashed_.empty()) text += ",\"crashed\":\"" + std::exchange(crashed_, {}) + "\"";
  text += ",\"events\":[" + std::exchange(events_, {}) + "]}";
  batches_.push_back({name, std::move(text)});
  DropOldest();
}

// A full batch is a little over 16 KiB with its frame, so at most fifteen of them fit into the 256
// KiB. A single batch beyond the limit is dropped as well.
void OwnCloud::DropOldest() {
  const auto add = [](size_t sum, const Batch& batch) { return sum + batch.Text.size(); };
  while (std::accumulate(batches_.begin(), batches_.end(), size_t{0}, add) > MostUnsent) batches_.pop_front();
}

// ---- sending ----

HttpRequest OwnCloud::Request(HttpRequest::Method method, std::string_view path) const {
  HttpRequest request{.method = method, .address = address_ + std::string(path), .followsRedirects = false};
  request.headers = {{"X-API-Key", Deployment::Get("AnalyticsServerKey")}, {"Content-Type", "application/json"}};
  return request;
}

// Whoever doesn't answer is asked ever less often.
Task<> OwnCloud::Deliver(std::shared_ptr<OwnCloud> self) {
  // Runs without end; the shared pointer, taken by value, keeps the cloud alive across the waits.
  for (double wait = Interval;;) {
    co_await RealSeconds(wait);
    const bool isSent = co_await SendAll(self);
    // Failures in a row make the wait 40, 80, 160 seconds and so on to 1280, then 1800. One
    // success brings it back to 20.
    wait = isSent ? Interval : std::min(wait * 2, LongestInterval);
  }
}

Task<bool> OwnCloud::SendAll(std::shared_ptr<OwnCloud> self) {
  // StoreUnsent takes the mark away at a pause, so the first round after the player's return sets
  // it again.
  self->MarkAsRunning();
  self->CloseBatch();
  while (!self->batches_.empty()) {
    // Name and text are copied, since the queue can change during the wait: a new event may close
    // a batch, and DropOldest may then remove this very one. For the same reason it is erased by
    // name and not simply taken from the front.
    const std::string name = self->batches_.front().Name;
    HttpRequest request = self->Request(HttpRequest::Method::Post, "events");
    request.body = self->batches_.front().Text;
    const HttpResponse answer = co_await Http::Send(std::move(request));
    if (!IsDone(answer)) co_return false;
    std::erase_if(self->batches_, [&](const Batch& batch) { return batch.Name == name; });
  }
  // Until all is delivered the file stays. A run that is killed midway leads to some batches being
  // sent twice, under their old names.
  if (std::exchange(self->isStored_, false)) Files::Remove(File);
  co_return true;
}

// ---- over the end of the app ----

void OwnCloud::LoadUnsent() {
  try {
    if (!Files::Has(File)) return;
    // Set before the reading, so that a file that can't be read is also removed after the next
    // complete delivery.
    isStored_ = true;
    const auto unsent = FromJson<std::vector<Batch>>(Files::Read(File));
    // Older batches go to the front, to be sent first and also dropped first.
    batches_.insert(batches_.begin(), unsent.begin(), unsent.end());
    DropOldest();
  } catch (const std::exception& error) {
    Log::Warning("[OwnCloud] what an earlier run left can't be read: {0}", error.what());
  }
}

void OwnCloud::FindCrash() {
  if (!Files::Has(Running)) return;
  constexpr size_t IdLength = 32;
  const std::string session = Files::ReadAt(Running, 0, IdLength);
  // The session goes into the batch without escaping, so only hex digits may pass. An empty file
  // leaves the text empty, which counts as no crash.
  if (session.find_first_not_of("0123456789abcdef") == session.npos) crashed_ = session;
}

// While the player has the game before him. Whoever ends it then by force counts as a crash, too.
void OwnCloud::MarkAsRunning() {
  if (std::exchange(isMarked_, true)) return;
  try {
    Files::Write(Running, session_);
  } catch (const std::exception& error) {
    Log::Warning("[OwnCloud] a crash would stay unknown: {0}", error.what());
  }
}

void OwnCloud::StoreUnsent() {
  // A pause ends the session in good order: if the system closes the app in the background, that
  // is no crash.
  if (std::exchange(isMarked_, false)) Files::Remove(Running);
  CloseBatch();
  if (batches_.empty()) return;
  try {
    // The whole queue replaces the file, including what was loaded from it. It also stays in
    // memory, as the app may go on after a pause.
    Files::Write(File, ToJson(std::vector<Batch>(batches_.begin(), batches_.end())));
    isStored_ = true;
  } catch (const std::exception& error) {
    Log::Warning("[OwnCloud] events are not stored: {0}", error.what());
  }
}

// ---- remote values ----

Task<std::optional<CloudService::Values>> OwnCloud::FetchRemoteValues() {
  constexpr size_t Longest = 256 << 10;
  HttpRequest request = Request(HttpRequest::Method::Get, "values");
  const auto text = request.Gather(Longest);
  const HttpResponse answer = co_await Http::Send(std::move(request));
  if (!answer.ok) co_return std::nullopt;
  Values values;
  try {
    const JsonDocument document = JsonDocument::Parse(*text);
    // Texts lose their quotes and other values keep their JSON source, so "0.8" and 0.8 reach the
    // reader as the same text.
    for (const auto& [name, value] : document.Root().AllMembers())
      values[std::string(name)] = value.IsText() ? std::string(value.AsText()) : value.Source();
  } catch (const JsonError&) {
    co_return std::nullopt;
  }
  co_return values;
}

}  // namespace game
