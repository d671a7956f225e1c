// Signing in at the services where players have accounts. What counts is the player's identity there, which the game
// server knows the tied save by; an empty one means that nobody signed in.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/base/task.h"
#include "server/records/payloads.h"

namespace game {

struct IExternalAuthProvider {
  virtual ~IExternalAuthProvider() = default;
  virtual ExternalAuthProvider Provider() const = 0;
  virtual bool IsAvailable() const = 0;
  virtual Task<std::string> SignInSilentAsync() = 0;  // without asking the player
  virtual Task<std::string> SignInInteractiveAsync() = 0;
  virtual Task<> SignOutAsync() = 0;
  virtual Task<std::string> GetDisplayNameAsync() = 0;
};

// The games service of the phone's system. Its callbacks come on the main thread.
struct PlatformGamesService {
  using OnAnswer = std::function<void(bool isSuccess)>;

  virtual ~PlatformGamesService() = default;
  virtual void Activate() = 0;  // makes it the one that the game uses
  virtual bool IsAuthenticated() = 0;
  virtual void Authenticate(OnAnswer onAnswer) = 0;
  virtual void ManuallyAuthenticate(OnAnswer onAnswer) = 0;
  virtual std::string GetUserId() = 0;
  virtual std::string GetUserDisplayName() = 0;

  // A phone's build sets it before the game begins. Desktops have none.
  static std::shared_ptr<PlatformGamesService>& OfDevice();
};

class GooglePlayGamesAuthProvider : public IExternalAuthProvider {
 public:
  explicit GooglePlayGamesAuthProvider(std::shared_ptr<PlatformGamesService> service) : service_(std::move(service)) {}
  ExternalAuthProvider Provider() const override { return ExternalAuthProvider::Google; }
  bool IsAvailable() const override { return true; }
  Task<std::string> SignInSilentAsync() override;
  Task<std::string> SignInInteractiveAsync() override;
  Task<> SignOutAsync() override { co_return; }  // the player stays signed in at the service itself
  Task<std::string> GetDisplayNameAsync() override;

 private:
  using Authentication = void (PlatformGamesService::*)(PlatformGamesService::OnAnswer);
  static Task<std::string> SignIn(std::shared_ptr<PlatformGamesService> service, Authentication authenticate,
                                  double patience);
  std::shared_ptr<PlatformGamesService> service_;
};

// This device has none.
class GameCenterAuthProvider : public IExternalAuthProvider {
 public:
  ExternalAuthProvider Provider() const override { return ExternalAuthProvider::GameCenter; }
  bool IsAvailable() const override { return false; }
  Task<std::string> SignInSilentAsync() override { co_return std::string(); }
  Task<std::string> SignInInteractiveAsync() override { co_return std::string(); }
  Task<> SignOutAsync() override { co_return; }
  Task<std::string> GetDisplayNameAsync() override { co_return std::string(); }
};

// Makes an account up and remembers it on the device: for desktops, which have no such service.
class EditorAuthProvider : public IExternalAuthProvider {
 public:
  explicit EditorAuthProvider(ExternalAuthProvider kind) : kind_(kind) {}
  ExternalAuthProvider Provider() const override { return kind_; }
  bool IsAvailable() const override { return true; }
  Task<std::string> SignInSilentAsync() override;
  Task<std::string> SignInInteractiveAsync() override;
  Task<> SignOutAsync() override;
  Task<std::string> GetDisplayNameAsync() override;

 private:
  std::string Key() const;
  const ExternalAuthProvider kind_;
};

// What players sign in with on this device; none when there is nothing.
std::shared_ptr<IExternalAuthProvider> AuthProviderOfDevice(ExternalAuthProvider kind);

}  // namespace game
