// The device that the game runs on, and the settings of this deployment.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Device {
 public:
  // Whether there is a network at all. Asks no server, so a server may still not be there.
  static bool IsOnline();
  // Stays the same as long as the game is installed; never empty. Not for logs.
  static std::string Identity();

  // In the device's browser, mail program or store. Throws when nothing here opens it.
  static void OpenAddress(std::string_view address);

  static std::string Clipboard();
  static void SetClipboard(std::string_view text);

  struct Buzz {
    int64_t milliseconds;
    int32_t strength;  // 0: a pause; at most 255
  };
  static bool CanVibrate();
  static void Vibrate(std::vector<Buzz> pattern);  // instead of one that still plays; harmless without a vibrator
  static void Vibrate();                           // the device's usual buzz

  static std::string ProductName();  // "Lumenfell"
  static std::string PackageName();  // how the device's store knows the game
  static int32_t SystemLevel();      // as Android counts; iPhones are like its 33, other devices 0
  static std::string Language();     // the player's first choice for all apps: "de"
  // From now on the log's lines go where the phone keeps those of all apps, which may not hear of stderr.
  static void LogToSystem();
  // As the phone's back key does where the app has nothing to close. Other devices have no such way.
  static void LeaveApp();

  struct Platform;
  static void SetPlatform(std::shared_ptr<Platform> platform);  // none: the real one
};

// What the game's libraries know of any device. A phone's own overrides what only it can do: its vibrator.
struct Device::Platform {
  virtual ~Platform() = default;
  virtual bool IsOnline();
  virtual std::string Identity();
  virtual void OpenAddress(const std::string& address);
  virtual std::string Clipboard();
  virtual void SetClipboard(const std::string& text);
  virtual bool CanVibrate() { return false; }
  virtual void Vibrate(const std::vector<Buzz>&) {}
  virtual int32_t SystemLevel();
  virtual std::string Language();
  virtual void LeaveApp();

 private:
  bool isOnline_ = false;
  double askedAt_ = -10;
  std::string identity_;
};

// What differs from one deployment to the next: addresses of servers, keys. Never written in code, never logged.
// The environment comes first (LUMENFELL_GAME_SERVER for "GameServer"), then the file lumenfell.settings.json beside
// the game: {"GameServer": "https://..."}.
class Deployment {
 public:
  static std::string Get(std::string_view name, std::string_view otherwise = {});
  static void Set(std::string_view name, std::string_view value);  // for this run; tests
};

}  // namespace engine
