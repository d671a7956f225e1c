/*
 * Runs the player's loop: he reads what a tutorial says, then goes through a ranked table of
 * habits until one reports that it had a reason to act. Pages, errands and hunt supply these
 * habits and share his notes through the common base, and the finger's clock limits each run.
 * Turning auto play on or off goes through the same loop, since the HUD has to be reached first.
 */
#include "tests/app/finger/one_finger.h"

#include <algorithm>

#include "engine/screen/button.h"

namespace game {

// The most urgent first.
const OneFinger::Habit OneFinger::Habits[] = {
    [](OneFinger& he) { return he.pages_.CloseAnAdvert(); },
    [](OneFinger& he) { return he.pages_.ChooseAHero(); },
    [](OneFinger& he) { return he.pages_.TapWhereTold(); },
    [](OneFinger& he) { return he.pages_.Answer(); },
    [](OneFinger& he) { return he.errands_.ClaimTheQuest(); },
    [](OneFinger& he) { return he.hunt_.StepAside(); },
    [](OneFinger& he) { return he.hunt_.WalkWhereTold(); },
    [](OneFinger& he) { return he.errands_.FollowTheQuest(); },
    [](OneFinger& he) { return he.errands_.LookAtWhatIsMarked(); },
    [](OneFinger& he) { return he.errands_.TakeAnOffer(); },
    [](OneFinger& he) { return he.errands_.GoRound(); },
    [](OneFinger& he) { return he.hunt_.GoToTheQuest(); },
    [](OneFinger& he) { return he.hunt_.GoRoundTheLands(); },
    [](OneFinger& he) { return he.hunt_.Fight(); },
};

// The default step keeps a reference to the game, which therefore has to outlive the player.
OneFinger::OneFinger(RunningGame& game, std::function<void()> runFrame)
    : Somebody(runFrame ? std::move(runFrame) : [&game] { game.Run(SteppedGame::FrameLength); }) {}

void OneFinger::Play(double seconds) {
  PlayUntil([] { return false; }, seconds);
}

// The limit is checked between rounds, so a habit under way may run past it. The condition is
// asked again at the end, so what came true in the last round still counts.
bool OneFinger::PlayUntil(const std::function<bool()>& isDone, double mostSeconds) {
  for (const double end = thumb.Seconds() + mostSeconds; thumb.Seconds() < end;) {
    Read();
    if (isDone()) break;
    // The search stops at the first habit that returns true, which makes the table's order the
    // priority.
    if (!std::ranges::any_of(Habits, [this](Habit habit) { return habit(*this); })) PutDown(), thumb.Wait();
    if (thumb.IsTrapped()) Wonder(Format("he walks and gets nowhere, {0}", Place()));
  }
  PutDown();
  return isDone();
}

std::string OneFinger::Place() const {
  if (!RunningGame::IsInWorld()) return "between two worlds";
  const Vector3 here = RunningGame::Hero().Position();
  return Format("at {0:0.0} {1:0.0}", here.x, here.z);
}

void OneFinger::Read() {
  constexpr double Patience = 240;
  hunt_.NoteDeaths();
  const std::string text = Eyes::TextOn(Eyes::Part(LayerType::Tutorial, "Speech/Card/Words"));
  // The clock restarts when the words change and while there are none, so the same advice standing
  // for more than 240 seconds becomes a puzzle.
  if (std::exchange(advice_, text) != text || text.empty()) followsSince_ = thumb.Seconds();
  if (thumb.Seconds() > followsSince_ + Patience) Wonder(Format("how does he follow \"{0}\", {1}", text, Place()));
  // Only a direct repeat is dropped: A, A, B, A is noted as A, B, A.
  if (text.empty() || (!told.empty() && told.back() == text)) return;
  told.push_back(text);
  Write("reads \"" + text + "\"");
  if (onNews) onNews(text);
}

bool OneFinger::LeaveItPlaying() {
  SetAutoPlay("Start");
  return Eyes::Part(LayerType::HUD, "Area/AutoPlay/Button/Playing") != nullptr;
}

void OneFinger::SetAutoPlay(std::string_view way) {
  constexpr double Longest = 1200;  // a match of a game mode ends first
  const auto isAtHud = [] { return !Eyes::TopPage() && Eyes::CanTouch(Eyes::Part(LayerType::HUD, "Area/Profile")); };
  const auto press = [this](const Ref<SceneObject>& button) {
    if (Eyes::CanTouch(button) && button->Get<Selectable>()->IsUsable()) thumb.Touch(button);
  };
  // A page or a match may still be open, so he plays on until the HUD is free. If that takes too
  // long, nothing is pressed.
  if (!PlayUntil(isAtHud, Longest)) return;
  Write(Format("looks at auto play, to {0} it", way));
  press(Eyes::Part(LayerType::HUD, "Area/AutoPlay/Button"));
  press(Eyes::Part(LayerType::AutoPlay, Format("Panel/{0}", way)));
  press(Eyes::Part(LayerType::AutoPlay, "Panel/CloseButton"));
}

}  // namespace game
