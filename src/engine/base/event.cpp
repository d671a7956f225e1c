/*
 * Does the work of events that does not depend on the types of the arguments: changing the list of
 * handlers and logging a failure. The event and those walking it share the list by a count of
 * holders, so adding and removing go through Change, which swaps in a copy during a walk.
 */
#include "engine/base/event.h"

#include <cxxabi.h>

#include <cstdlib>

#include "engine/base/component.h"
#include "engine/base/log.h"

namespace engine {

static std::string NameOf(const std::type_info& kind) {
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> readable(abi::__cxa_demangle(kind.name(), nullptr, nullptr, &status),
                                                        &std::free);
  const std::string_view full = readable ? readable.get() : kind.name();
  // Without a ':' rfind gives npos, and npos + 1 wraps to 0, which keeps the whole name.
  return std::string(full.substr(full.rfind(':') + 1));
}

void AnyHandler::ReportFailure() const {
  Object* const owner = life_.IsLive() ? detail::objects[life_.place] : nullptr;
  if (auto* const component = dynamic_cast<Component*>(owner)) return engine::ReportFailure(*component, "listener");
  const std::type_info* const kind = owner ? &typeid(*owner) : kind_;
  Log::Exception(kind ? Format("[{0}] listener failed", NameOf(*kind)) : "a listener failed", owner);
}

bool AnyEvent::IsEmpty() const { return !list_ || list_->handlers.empty(); }
void AnyEvent::Delete(List* list) { delete list; }

// The handlers, for changing: a list that is being walked stays as it was.
std::vector<AnyHandler>& AnyEvent::Change() {
  if (!list_) list_ = new List;
  if (list_->holders > 1) {
    // The copy starts with the event as its one holder; the old list goes when the last walk
    // releases it.
    auto* const changed = new List{list_->handlers, 1};
    Release(std::exchange(list_, changed));
  }
  return list_->handlers;
}

void AnyEvent::AddHandler(AnyHandler handler) {
  auto& handlers = Change();
  std::erase_if(handlers, [](const AnyHandler& old) { return !old.CanCall(); });
  handlers.push_back(std::move(handler));
}

void AnyEvent::RemoveHandler(const AnyHandler& handler) {
  if (!list_) return;
  const auto found = std::find(list_->handlers.rbegin(), list_->handlers.rend(), handler);
  if (found == list_->handlers.rend()) return;
  // Kept as an index, since Change may move the event to another list, where found would not
  // apply. The last of three handlers gives 3 - 0 - 1 = 2.
  const auto place = list_->handlers.rend() - found - 1;
  auto& handlers = Change();
  handlers.erase(handlers.begin() + place);
}

}  // namespace engine
