/*
 * Checks when preferences reach the disk and what is left of them after a crash or damage. Kill
 * stands for an end without warning and Quit for an orderly one; a read after either shows what
 * was really stored. The tests damage the file or make the disk fail through the game's memory
 * disk, and count the problems reported.
 */
#include "engine/device/preferences.h"

#include <gmock/gmock.h>

#include "tests/support/stepped_game.h"

using namespace engine;

TEST(Preferences, AreInMemoryAtOnceAndLastFromTheNextFlushPauseOrQuit) {
  SteppedGame game;
  const auto set = [](int value) {
    Preferences::SetInt("n", value);
    EXPECT_EQ(Preferences::GetInt("n"), value);
  };
  set(1);
  game.Kill();
  EXPECT_FALSE(Preferences::Has("n"));
  set(2), Preferences::Flush(), set(3);
  game.Kill();
  // The 3 was set after the flush and is lost with the process.
  EXPECT_EQ(Preferences::GetInt("n"), 2);
  set(4), App::SetPaused(true), set(5);
  game.Kill();
  EXPECT_EQ(Preferences::GetInt("n"), 4);
  set(6);
  game.Quit();
  EXPECT_EQ(Preferences::GetInt("n"), 6);
}

TEST(Preferences, KeepEveryKindOfValue) {
  SteppedGame game;
  // Quotes, a line break, a backslash and braces would break careless storing or formatting. The
  // text serves as key and value alike.
  const std::string text = "\"Æther\"\n{0} \\ ";
  Preferences::SetInt("smallest", INT32_MIN);
  Preferences::SetFloat("part", 0.1f);
  Preferences::SetFloat("whole", 2);
  Preferences::SetText(text, text);
  game.Quit();
  EXPECT_EQ(Preferences::GetInt("smallest"), INT32_MIN);
  EXPECT_EQ(Preferences::GetFloat("part"), 0.1f);
  EXPECT_EQ(Preferences::GetFloat("whole"), 2);
  EXPECT_EQ(Preferences::GetText(text), text);
  EXPECT_EQ(Preferences::GetInt("part", 7), 7) << "another kind of value";
  Preferences::Remove("part");
  EXPECT_EQ(Preferences::GetFloat("part", 8), 8);
}

TEST(Preferences, ADamagedFileIsSetAsideReportedAndReplaced) {
  // Some of these are sound JSON, yet a list, a null or a number beyond 32 bits makes the file
  // count as damaged too.
  for (const char* damage : {"", "{\"a\": 1", "[1]", "{\"a\": 99999999999}", "{\"a\": null}", "\x01\xFF"}) {
    SteppedGame game;
    // Works only because the preferences aren't loaded before their first use, on the next line.
    game.Disk().Write("settings/preferences.json", damage);
    EXPECT_EQ(Preferences::GetInt("a", -1), -1) << damage;
    EXPECT_EQ(game.TakeProblems().size(), 1u) << damage;
    EXPECT_EQ(game.Disk().Read("settings/preferences.damaged.json"), damage);
    Preferences::SetInt("a", 5);
    game.Quit();
    EXPECT_EQ(Preferences::GetInt("a"), 5) << damage;
  }
}

TEST(Preferences, OfTheFlushBeforeStandInForADamagedFile) {
  SteppedGame game;
  bool isSettled = false;
  game.Disk().onChange = [&](std::string_view change, const std::string& name) {
    // The |= keeps an earlier hit when further changes follow.
    isSettled |= change == "settle" && name == "settings/preferences.json";
  };
  Preferences::SetInt("linked", 1), Preferences::Flush();
  Preferences::SetInt("linked", 2), Preferences::Flush();
  EXPECT_FALSE(isSettled);
  App::SetPaused(true);
  EXPECT_TRUE(isSettled) << "a pause outlasts a loss of power";
  game.Kill();
  game.Disk().Write("settings/preferences.json", "");
  // The second flush made the file with 1 the backup, and the pause must not have replaced that
  // with 2.
  EXPECT_EQ(Preferences::GetInt("linked"), 1);
  EXPECT_EQ(game.TakeProblems().size(), 1u);
  game.Kill();  // before anything was stored
  EXPECT_EQ(Preferences::GetInt("linked"), 1);
}

TEST(Preferences, WhatCouldNotBeStoredIsTriedAgain) {
  SteppedGame game;
  Preferences::SetInt("a", 5);
  game.Disk().onChange = [](std::string_view, const std::string&) { throw std::runtime_error("the disk is full"); };
  Preferences::Flush();
  EXPECT_THAT(game.TakeProblems(), testing::ElementsAre(testing::HasSubstr("the disk is full")));
  game.Disk().onChange = {};
  // Nothing is set in between, so the failed flush must have left the change marked as unsaved.
  Preferences::Flush();
  game.Kill();
  EXPECT_EQ(Preferences::GetInt("a"), 5);
}
