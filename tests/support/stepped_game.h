// A stepped engine on a device of its own: files and preferences in memory, scripted answers of servers, and notes of
// what the player would feel and see outside the game.
//
//   SteppedGame game;
//   game.Servers().On("version.txt", {.body = "7"});
//   Preferences::SetInt("tickets", 3);
//   game.Quit();                                  // saves and ends; game.Kill() ends without a word
//   EXPECT_EQ(Preferences::GetInt("tickets"), 3);  // the next run on the same device
#pragma once
#include <thread>

#include "engine/device/device.h"
#include "engine/device/preferences.h"
#include "tests/support/memory_files.h"
#include "tests/support/scripted_http.h"
#include "tests/support/stepped_engine.h"

namespace engine {

struct FakeDevice : Device::Platform {
  bool isOnline = true, hasVibrator = true;
  std::string identity = "device-1", clipboard, language = "en";
  int32_t systemLevel = 33;
  int timesLeft = 0;
  std::vector<std::string> opened;
  std::vector<std::vector<Device::Buzz>> vibrations;
  std::function<void(const std::string&)> onOpen;  // may throw

  bool IsOnline() override { return isOnline; }
  std::string Identity() override { return identity; }
  void OpenAddress(const std::string& address) override {
    if (onOpen) onOpen(address);
    opened.push_back(address);
  }
  std::string Clipboard() override { return clipboard; }
  void SetClipboard(const std::string& text) override { clipboard = text; }
  bool CanVibrate() override { return hasVibrator; }
  void Vibrate(const std::vector<Device::Buzz>& pattern) override { vibrations.push_back(pattern); }
  int32_t SystemLevel() override { return systemLevel; }
  std::string Language() override { return language; }
  void LeaveApp() override { ++timesLeft; }
};

class SteppedGame : public SteppedEngine {
 public:
  explicit SteppedGame(int64_t utcSeconds = 1'767'225'600) : SteppedEngine(utcSeconds) {
    Files::SetStore(files_);
    Http::SetTransport(http_);
    Device::SetPlatform(device_);
  }
  ~SteppedGame() {
    ResetRun();
    Files::SetStore(nullptr);
    Http::SetTransport(nullptr);
    Device::SetPlatform(nullptr);
  }

  MemoryFiles& Disk() { return *files_; }
  ScriptedHttp& Servers() { return *http_; }
  FakeDevice& Phone() { return *device_; }

  void Quit() { App::End(); }
  void Kill() { ResetRun(); }

  // From now on requests go to real servers on this machine. RunUntil lets the game's clocks stand still while one
  // answers.
  void UseNetwork() { Http::SetTransport(network_); }
  template <class Condition>
  bool RunUntil(Condition condition, double mostSeconds = 60) {
    return SteppedEngine::RunUntil([&] { return WaitForAnswers(), condition(); }, mostSeconds);
  }

 private:
  struct CountedNetwork : Http::Transport {
    std::shared_ptr<Transport> real = Http::Network();
    std::shared_ptr<int> underWay = std::make_shared<int>(0);
    Task<HttpResponse> Send(HttpRequest request) override { return Count(underWay, real->Send(std::move(request))); }
    static Task<HttpResponse> Count(std::shared_ptr<int> underWay, Task<HttpResponse> answer) {
      struct Guard {
        int& count;
        explicit Guard(int& c) : count(c) { ++count; }
        ~Guard() { --count; }
      } guard(*underWay);
      co_return co_await answer;
    }
  };
  void WaitForAnswers() {
    while (*network_->underWay > 0) {
      std::this_thread::sleep_for(std::chrono::microseconds(200));
      Frame(0);
    }
  }

  std::shared_ptr<MemoryFiles> files_ = std::make_shared<MemoryFiles>();
  std::shared_ptr<ScriptedHttp> http_ = std::make_shared<ScriptedHttp>();
  std::shared_ptr<FakeDevice> device_ = std::make_shared<FakeDevice>();
  std::shared_ptr<CountedNetwork> network_ = std::make_shared<CountedNetwork>();
};

}  // namespace engine
