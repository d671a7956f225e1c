/*
 * Runs the tests, or with --device and two more words plays one device instead.
 */
#include <gtest/gtest.h>

#include <string_view>

#include "tests/server/device_program.h"

int main(int count, char** words) {
  if (count == 4 && words[1] == std::string_view("--device")) return game::RunDeviceProgram(words[2], words[3]);
  testing::InitGoogleTest(&count, words);
  return RUN_ALL_TESTS();
}
