// What the command line asks for.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/math.h"

namespace game {

struct Options {
  bool offscreen = false;
  std::optional<double> seconds;     // then it quits in order
  std::string shot;                  // where the last frame is written, as PNG
  std::string data;                  // where the game keeps its files
  std::vector<std::string> content;  // folders laid over content/
  std::string scene;                 // the one to start with
  std::string restore;               // a save that was kept aside, to be played again
  bool offline = false;              // without any game server
  bool exportConfig = false;         // only writes the balance, in the form in which the content server takes it
  int width = 540, height = 1200;
  engine::Vector4 insets;  // left, top, right, bottom
  bool times = false;      // prints what the stages of the frame take
  bool help = false;

  static const char* Help();
  // Throws std::invalid_argument with a line for the user.
  static Options Parse(int count, char** words);
};

}  // namespace game
