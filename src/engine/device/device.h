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
  static int32_t SystemLevel();      // of the phone's system; 0 on other devices
  static std::string Language();     // the player's first choice for all apps: "de"
  // From now on the log's lines go where the phone keeps those of all apps, which may not hear of stderr.
  static void LogToSystem();
  // As the phone's back key does where the app has nothing to close. Other devices have no such way.
  static void LeaveApp();

  struct Platform;
  static void SetPlatform(std::shared_ptr<Platform> platform);  // none: the real one
};

struct Device::Platform {
  virtual ~Platform() = default;
  virtual bool IsOnline() = 0;
  virtual std::string Identity() = 0;
  virtual void OpenAddress(const std::string& address) = 0;
  virtual std::string Clipboard() = 0;
  virtual void SetClipboard(const std::string& text) = 0;
  virtual bool CanVibrate() = 0;
  virtual void Vibrate(const std::vector<Buzz>& pattern) = 0;
  virtual int32_t SystemLevel() = 0;
  virtual std::string Language() = 0;
  virtual void LeaveApp() = 0;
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
