/*
 * Plays a timeline from a template three times: to its end, skipped by setting the time, and
 * broken off by switching its owner off. A Prompter on the same object writes down the lines the
 * timeline calls out and the start and stop events, in the order in which they arrive. Taking the
 * list empties it, so the order of the expectations matters.
 */
#include "engine/motion/timeline.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/register.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

namespace {

class Prompter : public Component {
 public:
  // The test never calls this itself; the lines come from the timeline while it plays.
  void Say(const std::string& line) { said.push_back(line); }
  CALLABLE(Prompter, Say)
  void Note(Ref<Timeline> timeline) { said.push_back(timeline->IsPlaying() ? "started" : "stopped"); }
  std::vector<std::string> Take() { return std::exchange(said, {}); }
  std::vector<std::string> said;
};

using Lines = std::vector<std::string>;

}  // namespace
COMPONENT(Prompter)

TEST(Timeline, PlaysClipsAndSignalsAndLeavesASkippedSceneAsItShould) {
  ContentFiles::SetFolders({"tests/engine/motion/content"});
  SteppedEngine engine;
  const Ref<Timeline> timeline = Instantiate(Templates::Get<Timeline>("farewell"));
  const Ref<Prompter> prompter = timeline->Get<Prompter>();
  timeline->Started.Add(prompter.Get(), &Prompter::Note);
  timeline->Stopped.Add(prompter.Get(), &Prompter::Note);
  const auto hips = timeline->Owner().FindChild("Guard/Hips");
  EXPECT_EQ(timeline->Duration(), 2.5);

  // The second call finds it playing and must not report another start.
  timeline->Play();
  timeline->Play();
  engine.Run(1.52);
  EXPECT_EQ(prompter->Take(), (Lines{"started", "Farewell!"}));
  EXPECT_EQ(hips->LocalRotation(), Quaternion::Euler(-90, 0, 0));  // fell from 1 to 1.5
  // 1.52 + 1.02 = 2.54 seconds, just past the duration of 2.5.
  engine.Run(1.02);
  EXPECT_EQ(prompter->Take(), (Lines{"Gone.", "stopped"}));
  EXPECT_FALSE(timeline->IsPlaying());

  timeline->Play();
  // Playing anew poses the hips at time 0 at once, before a frame has run.
  EXPECT_EQ(hips->LocalRotation(), Quaternion());
  timeline->SetSpeed(3);
  engine.Run(0.2);
  EXPECT_NEAR(timeline->Time(), 0.6, 0.001);
  // Jumping to the end still sends the signals that were passed over, within this call; the stop
  // follows in the next frame.
  timeline->SetTime(timeline->Duration());
  EXPECT_EQ(prompter->Take(), (Lines{"started", "Farewell!", "Gone."}));
  engine.Frame();
  EXPECT_EQ(prompter->Take(), Lines{"stopped"});
  EXPECT_EQ(hips->LocalRotation(), Quaternion::Euler(-90, 0, 0));

  timeline->Play();
  timeline->Owner().SetActive(false);
  EXPECT_EQ(prompter->Take(), (Lines{"started", "stopped"}));
  ContentFiles::SetFolders({"content"});
}
