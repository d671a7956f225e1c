/*
 * Moves a playhead through one clip, calls the clip's events on the way and poses the parts below
 * the owner. Each frame the stage gathers the players that are playing, lets each go on and then
 * shows its pose. Events can stop, restart or end a player, so its state is looked at again after
 * them.
 */
#include "engine/motion/clip_player.h"

#include <utility>
#include <vector>

#include "engine/base/loop.h"
#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(engine::ClipPlayer)

namespace engine {

void ClipPlayer::OnEnabled() {
  if (playOnEnable) Play();
}

void ClipPlayer::Play() {
  if (!clip) return;
  if (shown_ != clip) figure_.Find(Owner(), *clip), shown_ = clip;
  playhead_.Restart();
  owed_ = 0;
  playing_ = true;
  Show();
}

void ClipPlayer::Stop() {
  playing_ = false;
  figure_.Rest();
}

void ClipPlayer::GoOn(double seconds) {
  seconds += std::exchange(owed_, 0);
  while (playing_ && speed > 0) {
    // Held here because an event may call Play with another clip and so replace shown_. Dividing
    // by speed gives the time of a pass: 2 seconds at speed 4 take 0.5.
    const Ref<AnimationClip> now = shown_;
    const Playhead::Stop stop =
        playhead_.Advance(seconds, double{now->Length()} / speed, *now, Playhead::Pace::EventByEvent);
    if (stop == Playhead::Stop::Time) break;
    // The time left over is kept and added to the next frame's.
    if (stop == Playhead::Stop::Wait) return void(owed_ = seconds);
    if (stop == Playhead::Stop::Event) {
      CallEvent(Owner(), *now, playhead_.LastEvent());
      if (!IsRunning()) return;
    } else if (now->Loops()) {
      playhead_.Restart();
    } else {
      playing_ = false;
      // The stage shows only those still playing, so the end pose has to be set here.
      Show();
    }
  }
}

void ClipPlayer::Show() { figure_.Show(*shown_, static_cast<float>(playhead_.At()) * shown_->Length()); }

struct ClipPlayerStage {
  static void Run() {
    static std::vector<Ref<ClipPlayer>> players;  // events may end some and make others
    players.clear();
    for (Component* found = FirstOfType(TypeOf<ClipPlayer>()); found; found = NextOfType(*found))
      if (auto* const player = static_cast<ClipPlayer*>(found); player->IsRunning() && player->playing_)
        players.emplace_back(player);
    for (const Ref<ClipPlayer>& player : players)
      if (player && player->IsRunning())
        Guarded(*player, "animation", [&] {
          player->GoOn(Time::Delta());
          if (player && player->playing_) player->Show();
        });
  }
};
static const Loop::Joined running(Stage::Animation, 10, &ClipPlayerStage::Run);

}  // namespace engine
