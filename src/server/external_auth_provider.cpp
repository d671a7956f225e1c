/*
 * Turns the callback of a phone's games service into an identity that can be awaited, and makes up
 * an identity kept in the preferences where no such service exists. Both sign-ins of the games
 * service meet in SignIn, which waits for the callback within a time limit and only then reads the
 * user's id. AuthProviderOfDevice chooses by what OfDevice holds at that moment, so the service
 * has to be set before the first call.
 */
#include "server/external_auth_provider.h"

#include "core/game_config.h"
#include "engine/base/waiting.h"
#include "engine/device/preferences.h"

namespace game {
namespace {

// Seconds until a service that never answers counts as a sign-in that failed. A player needs time for a password.
constexpr double SilentPatience = 20, InteractivePatience = 180;

// Takes the pointer by value, so the coroutine itself keeps the optional alive that the reference
// looks at while waiting.
Task<bool> HasAnswered(std::shared_ptr<std::optional<bool>> answer) {
  const std::optional<bool>& given = *answer;
  co_await Until([&given] { return given.has_value(); });
  co_return **answer;
}

}  // namespace

// ---- the phone's games service ----

Task<std::string> GooglePlayGamesAuthProvider::SignIn(std::shared_ptr<PlatformGamesService> service,
                                                      Authentication authenticate, double patience) {
  // Shared with the callback: an answer that comes after the patience ran out still finds a living
  // place to write to.
  const auto answer = std::make_shared<std::optional<bool>>();
  ((*service).*authenticate)([answer](bool isSuccess) { *answer = isSuccess; });
  const bool isSignedIn = (co_await Within(HasAnswered(answer), patience)).value_or(false);
  co_return isSignedIn && service->IsAuthenticated() ? service->GetUserId() : std::string();
}

Task<std::string> GooglePlayGamesAuthProvider::SignInSilentAsync() {
  if (!service_->IsAuthenticated()) service_->Activate();
  return SignIn(service_, &PlatformGamesService::Authenticate, SilentPatience);
}

Task<std::string> GooglePlayGamesAuthProvider::SignInInteractiveAsync() {
  service_->Activate();
  return SignIn(service_, &PlatformGamesService::ManuallyAuthenticate, InteractivePatience);
}

Task<std::string> GooglePlayGamesAuthProvider::GetDisplayNameAsync() {
  co_return service_->IsAuthenticated() ? service_->GetUserDisplayName() : std::string();
}

// ---- accounts made up on the device ----

std::string EditorAuthProvider::Key() const { return "EditorExternalId_" + std::string(NameOf(kind_)); }

Task<std::string> EditorAuthProvider::SignInSilentAsync() { co_return Preferences::GetText(Key()); }

Task<std::string> EditorAuthProvider::SignInInteractiveAsync() {
  if (Preferences::GetText(Key()).empty()) {
    // Built from the device's identity, so signing in again after a sign-out gives the same
    // account as long as that stays the same.
    Preferences::SetText(Key(), "editor_" + std::string(NameOf(kind_)) + "_" + GameConfig::DeviceId());
    Preferences::Flush();
  }
  co_return Preferences::GetText(Key());
}

Task<> EditorAuthProvider::SignOutAsync() {
  Preferences::Remove(Key());
  Preferences::Flush();
  co_return;
}

Task<std::string> EditorAuthProvider::GetDisplayNameAsync() {
  co_return Preferences::GetText(Key()).empty() ? std::string() : std::string(NameOf(kind_)) + "Editor";
}

// ---- which of them ----

std::shared_ptr<PlatformGamesService>& PlatformGamesService::OfDevice() {
  // Never deleted, so it can still be used while other static objects are destroyed at exit.
  static auto& service = *new std::shared_ptr<PlatformGamesService>();
  return service;
}

std::shared_ptr<IExternalAuthProvider> AuthProviderOfDevice(ExternalAuthProvider kind) {
  const std::shared_ptr<PlatformGamesService> service = PlatformGamesService::OfDevice();
  // Only Google is served by the games service; other kinds fall through to the build's default.
  if (service && kind == ExternalAuthProvider::Google) return std::make_shared<GooglePlayGamesAuthProvider>(service);
#ifdef LUMENFELL_FOR_PHONES
  return nullptr;
#else
  return std::make_shared<EditorAuthProvider>(kind);
#endif
}

}  // namespace game
