#include "engine/base/log.h"

#include <cstdio>
#include <exception>
#include <mutex>

#include "engine/base/component.h"

namespace engine {
namespace {
std::mutex mutex;
bool enabled = true;
std::function<void(Log::Level, std::string_view)>& Listener() {
  static auto& listener = *new std::function<void(Log::Level, std::string_view)>;
  return listener;
}
}  // namespace

void Log::Write(Level level, std::string_view line) {
  constexpr const char* Marks[] = {"", "warning: ", "error: "};
  const std::lock_guard lock(mutex);
  if (enabled)
    std::fprintf(stderr, "%s%.*s\n", Marks[static_cast<int>(level)], static_cast<int>(line.size()), line.data());
  if (Listener()) Listener()(level, line);
}

void Log::Exception(std::string_view doing, const Object* context) {
  std::string line(doing);
  if (context && context->IsLive()) {
    const auto* const component = dynamic_cast<const Component*>(context);
    const SceneObject* owner = dynamic_cast<const SceneObject*>(context);
    try {
      if (component) owner = &component->Owner();
    } catch (const DeadReference&) {
    }
    if (owner) line.append(" on \"").append(owner->Name()).append("\"");
  }
  try {
    throw;
  } catch (const std::exception& error) {
    line.append(": ").append(error.what());
  } catch (const Cancelled&) {
    return;
  } catch (...) {
    line.append(": an unknown failure");
  }
  Write(Level::Error, line);
}

void Log::SetEnabled(bool on) { enabled = on; }
bool Log::IsEnabled() { return enabled; }
void Log::SetListener(std::function<void(Level, std::string_view)> listener) {
  const std::lock_guard lock(mutex);
  Listener() = std::move(listener);
}

}  // namespace engine
