// What is heard and seen of a pet besides its figure: it calls when it plays, and its element shows when it strikes. Stands
// beside the figure's animator, whose clips tell when.
#pragma once
#include "combat/launched/effects.h"
#include "engine/base/component.h"

namespace game {

class PetVoice : public Component {
 private:
  void OnCallEvent();
  void OnStrikeEvent();
  void Sound(const Ref<SoundClip>& clip);

  Ref<SoundClip> callAudioClip, strikeAudioClip;
  Effects strikeEffects;
  DESCRIBE(PetVoice, callAudioClip, strikeAudioClip, strikeEffects)
  CALLABLE(PetVoice, OnCallEvent, OnStrikeEvent)
};

}  // namespace game
