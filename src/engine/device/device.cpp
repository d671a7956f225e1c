/*
 * Answers what the game asks about the device it runs on. The static functions of Device pass most
 * questions to the Platform held by Current(), whose own methods here use SDL and the system's
 * network list; SetPlatform puts another in its place, and null brings back a plain one. A
 * Platform remembers its network state for a second and its identity for good, so a new one finds
 * out both again.
 */
#include "engine/device/device.h"

#include <SDL2/SDL_clipboard.h>
#include <SDL2/SDL_error.h>
#include <SDL2/SDL_locale.h>
#include <SDL2/SDL_log.h>
#include <SDL2/SDL_misc.h>
#include <SDL2/SDL_stdinc.h>
#include <SDL2/SDL_system.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>

#include <algorithm>
#include <cctype>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/time.h"
#include "engine/device/files.h"

namespace engine {
namespace {

bool LeadsOutside(const ifaddrs& link) {
  // getifaddrs may list a link without an address, so the pointer is tested before the family is
  // read.
  if (!link.ifa_addr || !(link.ifa_flags & IFF_RUNNING) || (link.ifa_flags & IFF_LOOPBACK)) return false;
  if (link.ifa_addr->sa_family == AF_INET) {  // iPhones speak to watches and cars by addresses of 169.254
    const uint32_t address = ntohl(reinterpret_cast<const sockaddr_in*>(link.ifa_addr)->sin_addr.s_addr);
    // The upper 16 bits are the first two numbers: 169 is 0xA9 and 254 is 0xFE. ntohl has to come
    // first, as the address is stored in network order.
    return address >> 16 != 0xA9FE;
  }
  if (link.ifa_addr->sa_family != AF_INET6) return false;
  // Link-local IPv6 addresses likewise reach no further than the neighbouring devices.
  return !IN6_IS_ADDR_LINKLOCAL(&reinterpret_cast<const sockaddr_in6*>(link.ifa_addr)->sin6_addr);
}

bool HasNetwork() {
  ifaddrs* links = nullptr;
  if (getifaddrs(&links) != 0) return true;  // then only a request can tell
  bool found = false;
  for (const ifaddrs* link = links; link && !found; link = link->ifa_next) found = LeadsOutside(*link);
  freeifaddrs(links);
  return found;
}

std::shared_ptr<Device::Platform>& Current() {
  // Never freed, so calls made during shutdown still find a platform.
  static auto& platform = *new std::shared_ptr<Device::Platform>(std::make_shared<Device::Platform>());
  return platform;
}

// After a loss of power there may be zeros, as on every other phone to which that happened: they would share a save.
bool IsWhole(const std::string& identity) {
  // Compared as unsigned char; where char is signed, bytes from 0x80 up would be negative and
  // count as control characters.
  return !identity.empty() && std::ranges::none_of(identity, [](unsigned char c) { return c < ' '; });
}

// "https:", "mailto:" and the like; a bare name would be taken for a file of the device.
bool HasScheme(std::string_view address) {
  const size_t length = address.find(':');
  return length != std::string_view::npos && length > 0 &&
         std::ranges::all_of(address.substr(0, length), [](unsigned char c) { return std::isalpha(c); }) &&
         !address.starts_with("file:");
}

}  // namespace

// ---- what the libraries know ----

bool Device::Platform::IsOnline() {
  const double now = Time::RealNow();
  // Asks the system at most once a second: an answer from 10.2 holds until 11.2. A clock that has
  // gone back also leads to a new question.
  if (now < askedAt_ || now >= askedAt_ + 1) isOnline_ = HasNetwork(), askedAt_ = now;
  return isOnline_;
}

// Made once, and kept beside the preferences so that it outlives them. A full phone still has one, for this run.
std::string Device::Platform::Identity() {
  constexpr std::string_view File = "settings/identity";
  if (!identity_.empty()) return identity_;
  // Set before the file is touched, so that any failure below still leaves an identity. If reading
  // throws, nothing is written and the stored file stays as it was.
  identity_ = Random::Identifier();
  try {
    const std::string known = Files::Has(File) ? Files::Read(File) : "";
    // A damaged identity falls through to Write and is replaced by the new one.
    if (IsWhole(known)) return identity_ = known;
    Files::Write(File, identity_);
  } catch (const std::exception&) {
    Log::Exception("[Device] its identity is not stored");
  }
  return identity_;
}

void Device::Platform::OpenAddress(const std::string& address) {
  if (SDL_OpenURL(address.c_str()) != 0)
    throw std::runtime_error("nothing here opens the address: " + std::string(SDL_GetError()));
}

std::string Device::Platform::Clipboard() {
  char* text = SDL_GetClipboardText();
  const std::string copy = text ? text : "";
  // SDL hands the text over to the caller, so it is freed here, after the copy; SDL_free accepts
  // null.
  SDL_free(text);
  return copy;
}
void Device::Platform::SetClipboard(const std::string& text) {
  if (SDL_SetClipboardText(text.c_str()) != 0) Log::Warning("[Device] no clipboard: {0}", SDL_GetError());
}

int32_t Device::Platform::SystemLevel() {
#if defined(__ANDROID__)
  return SDL_GetAndroidSDKVersion();
#elif defined(__IPHONEOS__)
  return 33;
#else
  return 0;
#endif
}

std::string Device::Platform::Language() {
  // SDL returns one block, ordered by preference and ended by an entry without a language. A null
  // or empty list gives "en", and a single SDL_free releases everything.
  SDL_Locale* const choices = SDL_GetPreferredLocales();
  const std::string first = choices && choices->language ? choices->language : "en";
  SDL_free(choices);
  return first;
}

void Device::Platform::LeaveApp() {
#ifdef __ANDROID__
  // Does what the system's back button does; on other systems LeaveApp has no effect.
  SDL_AndroidBackButton();
#endif
}

// ---- what the game asks ----

bool Device::IsOnline() { return Current()->IsOnline(); }
std::string Device::Identity() { return Current()->Identity(); }
void Device::OpenAddress(std::string_view address) {
  // Tested before the platform is asked, so the rule holds for every Platform that is put in.
  if (!HasScheme(address)) throw std::runtime_error("this is no address to open");
  Current()->OpenAddress(std::string(address));
}
std::string Device::Clipboard() { return Current()->Clipboard(); }
void Device::SetClipboard(std::string_view text) { Current()->SetClipboard(std::string(text)); }
bool Device::CanVibrate() { return Current()->CanVibrate(); }
void Device::Vibrate(std::vector<Buzz> pattern) { Current()->Vibrate(pattern); }
void Device::Vibrate() { Vibrate({{400, 255}}); }
std::string Device::ProductName() { return "Lumenfell"; }
std::string Device::PackageName() { return Deployment::Get("Package", "com.lumenfell.game"); }
int32_t Device::SystemLevel() { return Current()->SystemLevel(); }
std::string Device::Language() { return Current()->Language(); }
void Device::LeaveApp() { Current()->LeaveApp(); }
void Device::LogToSystem() {
  Log::SetEnabled(false);
  Log::SetListener([](Log::Level level, std::string_view line) {
    // Indexed by Log::Level, so the order has to match that enum.
    constexpr SDL_LogPriority Priorities[] = {SDL_LOG_PRIORITY_INFO, SDL_LOG_PRIORITY_WARN, SDL_LOG_PRIORITY_ERROR};
    // The line is a view that need not end in a zero, hence the explicit length; as an argument,
    // its percent signs are not read as a format.
    SDL_LogMessage(SDL_LOG_CATEGORY_APPLICATION, Priorities[static_cast<int>(level)], "%.*s",
                   static_cast<int>(line.size()), line.data());
  });
}
void Device::SetPlatform(std::shared_ptr<Platform> platform) {
  Current() = platform ? std::move(platform) : std::make_shared<Device::Platform>();
}

}  // namespace engine
