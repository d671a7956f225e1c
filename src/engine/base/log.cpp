/*
 * Sends each line, under one mutex, to a short memory of last lines, to stderr and to a listener;
 * Exception turns the exception being handled into such a line.
 */
#include "engine/base/log.h"

#include <cstdio>
#include <deque>
#include <exception>
#include <mutex>

#include "engine/base/component.h"
#include "engine/base/log_lines.h"

namespace engine {
namespace {
std::mutex mutex;
bool enabled = true;
std::function<void(Log::Level, std::string_view)>& Listener() {
  // Never deleted, so it can still be used while other static objects are destroyed.
  static auto& listener = *new std::function<void(Log::Level, std::string_view)>;
  return listener;
}
std::deque<std::string>& LastLines() {
  static auto& lines = *new std::deque<std::string>;
  return lines;
}
}  // namespace

void Log::Write(Level level, std::string_view line) {
  constexpr const char* Marks[] = {"", "warning: ", "error: "};
  constexpr size_t MostLines = 20;
  const std::lock_guard lock(mutex);
  LastLines().push_back(Marks[static_cast<int>(level)] + std::string(line));
  if (LastLines().size() > MostLines) LastLines().pop_front();
  // SetEnabled(false) silences only stderr; the last lines and the listener still get the line.
  if (enabled)
    std::fprintf(stderr, "%s%.*s\n", Marks[static_cast<int>(level)], static_cast<int>(line.size()), line.data());
  // Runs with the mutex held, so a listener must not write to the log or replace itself: the lock
  // isn't recursive.
  if (Listener()) Listener()(level, line);
}

// Nothing once its object is gone: a last step may end what it lies in.
static std::string PlaceOf(const Object* context) try {
  if (!context || !context->IsLive()) return {};
  const auto* const component = dynamic_cast<const Component*>(context);
  const auto* const object = component ? &component->Owner() : dynamic_cast<const SceneObject*>(context);
  return object ? Format(" on \"{0}\"", object->Name()) : "";
} catch (const DeadReference&) {
  return {};
}

void Log::Exception(std::string_view doing, const Object* context) {
  std::string reason = "an unknown failure";
  try {
    // Throws the exception being handled again to learn its type, so this must be called from a
    // catch block; outside one the program terminates.
    throw;
  } catch (const std::exception& error) {
    reason = error.what();
  } catch (const Cancelled&) {
    // Cancelled doesn't count as a failure and leaves no line.
    return;
  } catch (...) {
  }
  Write(Level::Error, Format("{0}{1}: {2}", doing, PlaceOf(context), reason));
}

std::vector<std::string> LogLines::Last() {
  const std::lock_guard lock(mutex);
  return {LastLines().begin(), LastLines().end()};
}
void LogLines::Clear() {
  const std::lock_guard lock(mutex);
  LastLines().clear();
}

void Log::SetEnabled(bool on) { enabled = on; }
bool Log::IsEnabled() { return enabled; }
void Log::SetListener(std::function<void(Level, std::string_view)> listener) {
  const std::lock_guard lock(mutex);
  Listener() = std::move(listener);
}

}  // namespace engine
