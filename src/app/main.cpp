/*
 * Starts the game from its command line, runs frames until the loop is told to quit, and turns the
 * outcome into an exit code. main parses the options and gives them to Run, which prepares
 * folders, window, sound and services, starts the first scene as a task and paces the frames. The
 * code is 0 for success, 1 if the scene or the export failed, and 2 for an exception that reached
 * main.
 */
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <thread>

#include "app/options.h"
#include "config/game_config_exporter.h"
#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/base/time.h"
#include "engine/content/address.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/device/device.h"
#include "engine/device/files.h"
#include "engine/device/program.h"
#include "engine/picture/window.h"
#include "engine/sound/sound.h"
#include "save/kept_saves.h"
#ifdef LUMENFELL_FOR_PHONES
#include "engine/device/app_package.h"
#else
#include "devserver/own_server.h"
#include "devtools/test_adverts.h"
#include "devtools/test_store.h"
#include "services/platform/outside_services.h"
#endif

namespace game {
namespace {

constexpr const char* FirstScene = "S_Loading";

// The name is taken by value, because a coroutine may go on after the caller's temporary is gone.
// The flag is a reference to a local of Run, which must outlive the task.
engine::Task<> LoadFirstScene(std::string name, bool& failed) {
  const auto load = engine::Scenes::Load(name);
  try {
    co_await load->Done();
  } catch (const std::exception& error) {
    engine::Log::Error("[App] {0}", error.what());
    failed = true;
    engine::Loop::Quit();
  }
}

void TellTimes() { engine::Log::Write(engine::Log::Level::Info, engine::FrameTimes::Table()); }

int Run(const Options& options) {
  using Clock = std::chrono::steady_clock;
  for (const std::string& folder : options.content) engine::ContentFiles::AddFolder(folder);
  // Set before a save is restored or the balance exported, so that both find the folder of --data.
  if (!options.data.empty()) engine::Files::SetFolder(options.data);
  if (!options.restore.empty()) RestoreSave(options.restore);
  // Returns before the window and the sound are opened, so an export needs neither.
  if (options.exportConfig) return GameConfigExporter().ExportConfig(ConfigAssets::Load()) ? 0 : 1;
  engine::Window::Open(
      {.width = options.width, .height = options.height, .shown = !options.offscreen, .insets = options.insets});
  engine::Loudspeaker::Open();

  if (options.offline) engine::Deployment::Set("GameServer", "");
#ifndef LUMENFELL_FOR_PHONES
  std::optional<OwnServer> server;
  // Offline must be tested as well: the address was just set to an empty text, which alone would
  // start the own server.
  if (!options.offline && engine::Deployment::Get("GameServer").empty()) server.emplace();
  OutsideServices::Now().Adverts = std::make_shared<TestAdverts>();
  OutsideServices::Now().Store = std::make_shared<TestStore>();
#endif

  bool failed = false;
  engine::Start(LoadFirstScene(options.scene.empty() ? FirstScene : options.scene, failed));
  const auto start = Clock::now();
  auto last = start, next = start;
  while (!engine::Loop::IsQuitting()) {
    const auto now = Clock::now();
    engine::Loop::RunFrame(std::chrono::duration<double>(now - last).count());
    last = now;
    if (options.times && engine::Time::Picture() % (4 * engine::FrameTimes::Frames) == 0) TellTimes();
    // Counted from when the frame was due: else each is a little late, and a phone shows one twice every second.
    next = std::max(next + std::chrono::duration_cast<Clock::duration>(
                               std::chrono::duration<double>(1.0 / engine::Time::TargetFrameRate())),
                    now);
    // At 60 frames a second, a frame due at 16.7 ms that begins at 17.5 is followed by one due at
    // 33.3, not 34.2. After a long stall the due time becomes the start of this frame, so missed
    // frames are not made up in a rush.
    std::this_thread::sleep_until(next);
    // Tested after the frame has run, so "--for 0" still draws one frame, which --shot can save.
    if (options.seconds && std::chrono::duration<double>(now - start).count() >= *options.seconds) engine::Loop::Quit();
  }
  // The picture comes from the window, so it must be saved before that closes.
  if (!options.shot.empty()) engine::Window::SavePicture(options.shot);
  if (options.times) TellTimes();
  const bool allEnded = engine::App::End();
  engine::Loudspeaker::Close();
  engine::Window::Close();
  // Something is still running, so the process ends without destructors, which could take away
  // objects that it uses.
  if (!allEnded) std::_Exit(failed);
  return failed;
}

}  // namespace
}  // namespace game

int main(int count, char** words) {
  try {
#ifdef LUMENFELL_FOR_PHONES
    engine::Device::LogToSystem();
    engine::ContentFiles::SetPackage(
        [](const std::string& file) { return engine::AppPackage::Read("content/" + file); });
#endif
    const game::Options options = game::Options::Parse(count, words);
    if (!options.help) return game::Run(options);
    std::fputs(game::Options::Help(), stdout);
    return 0;
  } catch (const std::exception& error) {
    engine::Log::Error("[App] {0}", error.what());
    return 2;
  }
}
