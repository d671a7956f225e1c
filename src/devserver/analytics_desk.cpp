/*
 * Answers two kinds of path, told apart by their ending: one hands out the values as JSON, the
 * other takes in a batch of events. Batches are stored under a lock, which the getters also take
 * to copy the lists out.
 */
#include "devserver/analytics_desk.h"

#include "engine/base/records.h"

namespace game {

std::optional<DevServer::Answer> AnalyticsDesk::Reply(const DevServer::Request& request) {
  const bool asksForValues = request.path.ends_with("/analytics/values");
  if (!asksForValues && !request.path.ends_with("/analytics/events")) return std::nullopt;
  if (request.key != key) return DevServer::Answer{.status = 403};
  if (asksForValues) return DevServer::Answer{.text = ToJson(values)};
  try {
    Take(request.body);
    return DevServer::Answer{.status = 204};
  } catch (const JsonError& error) {
    return DevServer::Answer{.status = 400, .text = error.what()};
  }
}

void AnalyticsDesk::Take(const std::string& batch) {
  const JsonDocument document = JsonDocument::Parse(batch);
  const std::lock_guard lock(mutex_);
  // A batch that is sent again adds nothing, yet its sender still gets 204.
  if (!batches_.insert(std::string(document.Root()["batch"].AsText())).second) return;
  if (const JsonValue crashed = document.Root()["crashed"]) crashes_.emplace_back(crashed.AsText());
  for (const JsonValue event : document.Root()["events"].Items()) {
    // Called with the mutex held, so onEvent must not call Events or Crashes.
    if (onEvent)
      onEvent(event.Source());
    else
      events_.push_back(event.Source());
  }
}

std::vector<std::string> AnalyticsDesk::Events() {
  const std::lock_guard lock(mutex_);
  return events_;
}

std::vector<std::string> AnalyticsDesk::Crashes() {
  const std::lock_guard lock(mutex_);
  return crashes_;
}

}  // namespace game
