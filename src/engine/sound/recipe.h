// How a sound is made: content/sounds/open_chest.json is "open_chest".
//
//   {"tones": [{"wave": "Bell", "pitch": "C5", "to": "G5", "length": 0.4, "volume": 0.5},
//              {"wave": "Noise", "cut": 900, "cutTo": 200, "length": 0.2, "start": 0.1}]}
//
// Pitches are notes or numbers of Hertz. Music has melodies: a tone that is played at every note. One word is one step,
// "." is a rest, "C4+E4" sounds together, and "|" helps the eye.
//
//   {"step": 0.25, "room": 0.4, "wraps": true,
//    "melodies": [{"wave": "Harp", "length": 2, "notes": ["C4 . G4 . | E5 . . ."]}]}
//
// {"from": "hit", "tune": 1.1} is another sound, a little higher.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/ease.h"

namespace engine {

class JsonValue;
struct JsonReading;

// The colour of a tone: which overtones it has, and how fast they fade. A Sine has none, but for deep ones, which a phone
// couldn't play.
enum class Wave { Sine, Flute, Harp, Bell, Wood, Reed, Buzz, Noise };
DESCRIBE_ENUM(Wave, Sine, Flute, Harp, Bell, Wood, Reed, Buzz, Noise)

struct Pitch {
  float hertz = 0;
  void ReadJson(const JsonValue& value, JsonReading& how);
  static float OfNote(std::string_view note);  // "A4" is 440, "F#3", "Bb5"; 0 when it is none
};

struct Tone {
  Wave wave = Wave::Sine;
  Pitch pitch{440}, to;  // `to`: it slides there
  Ease slide = Ease::Linear;
  float start = 0;        // seconds, as all times here
  float length = 0.2f;    // until it has faded
  float attack = 0.004f;  // until it is loud
  float hold = 0;         // how long it stays so
  float volume = 0.5f;
  float wobble = 0;          // how far the pitch swings, in half tones
  float wobbleRate = 6;      // times a second
  float cut = 0, cutTo = 0;  // above this many Hertz it is dull
  float pan = 0;             // -1 left, 1 right
  DESCRIBE(Tone, wave, pitch, to, slide, start, length, attack, hold, volume, wobble, wobbleRate, cut, cutTo, pan)
};
struct Melody : Tone {
  std::vector<std::string> notes;  // lines that follow one another
  DESCRIBE_MORE(Melody, Tone, notes)
};

struct Recipe {
  std::string from;
  float tune = 1;
  float volume = 1;
  std::vector<Tone> tones;
  float step = 0.25f;
  std::vector<Melody> melodies;
  float room = 0;      // how much of it comes back from the walls
  float length = 0;    // 0: until the last tone has faded
  bool wraps = false;  // for endless sounds: what rings beyond the end is heard at the beginning
  DESCRIBE(Recipe, from, tune, volume, tones, step, melodies, room, length, wraps)

  static constexpr int Rate = 44100;
  static Recipe Read(std::string_view address);  // throws with file and place
  float Length() const;
  std::vector<int16_t> Render() const;  // left and right in turn, at half the volume: a mixer can double it
};

}  // namespace engine
