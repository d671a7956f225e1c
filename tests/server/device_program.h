// A player's device as a process of its own: the game with real files, steered by somebody else through lines of text.
// tests/server/main.cpp starts it; DeviceProcess is the other end.
#pragma once
#include <string>
#include <vector>

#include "engine/base/records.h"

namespace game {

// What the player sees, and what there is.
struct DeviceState {
  int Stage = 0;
  bool IsAsked = false;  // which of two saves goes on
  bool MustRestart = false;
  std::string Told;  // the message on the screen
  bool HasSession = false;
  bool OwesSave = false;       // the server lacks something
  std::vector<int> KeptAside;  // the stages of saves that were put aside
  DESCRIBE(DeviceState, Stage, IsAsked, MustRestart, Told, HasSession, OwesSave, KeptAside)
};

int RunDeviceProgram(const std::string& name, const std::string& folder);

class DeviceProcess {
 public:
  DeviceProcess(const std::string& name, const std::string& serverAddress);
  ~DeviceProcess();
  DeviceProcess(const DeviceProcess&) = delete;

  // Does it, waits until nothing happens any more, and tells how it is then:
  //   reset          a new device                      play 6       reaches stage 6
  //   restart        ends and begins again             press        the button that links or unlinks
  //   kill           the same, without a word          choose local or server, or cancel; or better: who came further
  //   lose           the files of the save are gone    online no    or yes
  //   inherit FOLDER this is the next phone: a backup brings the files of another device
  // The time in between is longer than it takes for two saves to count as different, unless it is given.
  const DeviceState& Do(const std::string& command, int secondsLater = 100);
  const DeviceState& State() const { return state_; }
  const std::string& Folder() const { return folder_; }

 private:
  DeviceState state_;
  std::string folder_;
  int process_ = 0;
  std::FILE* commands_ = nullptr;
  std::FILE* answers_ = nullptr;
};

}  // namespace game
