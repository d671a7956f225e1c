/*
 * Writes faulty clips and animators to disk one at a time, loads them by name and checks the text
 * of the exception that comes out. The table gives the subfolder, the JSON and a piece of the
 * expected message. Since substrings are compared, the wording around them may change, but the
 * file, member or reason they quote may not.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/content/files.h"
#include "engine/motion/animation_clip.h"
#include "engine/motion/animator_controller.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

// Every mistake in a clip or a controller is told with its file and its place.
TEST(MotionFiles, MistakesAreNamed) {
  // The process id keeps test programs that run side by side out of one another's folder.
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("motion_files_" + std::to_string(getpid()));
  // The second folder receives the files written below; the clip "walk" that some animators name
  // has to come from the first.
  ContentFiles::SetFolders({"tests/engine/motion/content", folder.string()});
  struct Case {
    const char *kind, *text, *complaint;
  };
  // The file is called bad, so a text with "from": "bad" names itself.
  for (const Case& c : {
           Case{"clips", R"({"parts": {}})", "clips/bad.json.length: a clip takes some time"},
           {"clips", R"({"length": 1, "parts": {"Hips": {"rotation": [[0.5, 0, 0, 0], [0.5, 1, 0, 0]]}}})",
            "parts.Hips.rotation: the times"},
           {"clips", R"({"length": 1, "parts": {"Hips": {"turn": [0, 0, 0]}}})", "no member \"turn\""},
           {"clips", R"({"length": 1, "events": [[2, "End"]]})", "End lies outside"},
           {"clips", R"({"from": "bad"})", "builds on itself"},
           {"clips", R"({"from": "missing"})", "clips/missing.json"},
           {"animators", R"({})", "states: there is none"},
           {"animators", R"({"states": {"A": {"clip": "missing"}}})", "clips/missing.json"},
           {"animators", R"({"states": {"A": {}}})", "states.A: it has no clip"},
           {"animators", R"({"states": {"A": {"clip": "walk", "next": "B"}}})", "states.A: there is no state \"B\""},
           {"animators", R"({"states": {"A": {"clip": "walk", "during": "vel <"}}})",
            "states.A: \"vel <\" is no condition"},
           {"animators", R"({"states": {"A": {"clip": "walk"}}, "reactions": {"Hit": "walk"}})",
            "reactions.Hit: events"},
           {"animators", R"({"states": {"A": {"clip": "walk", "above": "Belt"}}})", "states.A.above: one part"},
           {"animators", R"({"from": "bad"})", "builds on itself"},
       }) {
    SCOPED_TRACE(c.text);
    SteppedEngine engine;
    std::filesystem::create_directories(folder / c.kind);
    // The stream is a temporary, flushed and closed at the end of this statement, before the load
    // reads the file.
    std::ofstream(folder / c.kind / "bad.json") << c.text;
    try {
      if (std::string_view(c.kind) == "clips")
        AnimationClip::Load("bad");
      else
        AnimatorController::Load("bad");
      ADD_FAILURE() << "it was accepted";
    } catch (const std::exception& error) {
      EXPECT_THAT(error.what(), testing::HasSubstr(c.complaint));
    }
  }
  std::filesystem::remove_all(folder);
  // The folders are shared by the whole program, so they are set back for later tests.
  ContentFiles::SetFolders({"content"});
}
