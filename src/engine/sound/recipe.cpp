/*
 * Computes sounds from recipes of tones and melodies. Recipe::Read fills one object from a chain
 * of JSON files, the base first, and refuses bad notes and lengths. Recipe::Render has ToneMaker
 * make every tone and each distinct note of a melody, adds them into two float buffers, then
 * applies the room, folds the tail back if the sound wraps, and scales to 16 bits, in that order.
 * Chance starts from a fixed state, so the same recipe gives the same samples.
 */
#include "engine/sound/recipe.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <span>

#include "engine/base/format.h"
#include "engine/base/math.h"
#include "engine/base/records.h"
#include "engine/content/files.h"

namespace engine {
namespace {

constexpr float Rate = Recipe::Rate;
constexpr float HighestAudible = 17000;
constexpr float EchoSeconds = 0.6f;  // until the echo of a small room can't be heard; longer in a larger one

struct Overtone {
  // The multiple of the tone's pitch, its loudness, and how many times faster than the plain tone
  // it fades.
  float ratio, level, fading;
};
std::span<const Overtone> OvertonesOf(Wave wave, float hertz) {
  static constexpr Overtone Sine[] = {{1, 1, 1}};
  static constexpr Overtone Thump[] = {{1, 0.75f, 1},    {2, 0.3f, 1.1f},  {3, 0.24f, 1.2f},
                                       {4, 0.18f, 1.4f}, {5, 0.13f, 1.6f}, {6, 0.1f, 1.8f}};
  constexpr float LowestOfPhones = 200;  // their loudspeakers play little below: its overtones tell of a deeper tone
  static constexpr Overtone Flute[] = {{1, 0.8f, 1}, {2, 0.25f, 1.3f}, {3, 0.08f, 1.6f}};
  static constexpr Overtone Harp[] = {{1, 0.6f, 1},    {2, 0.3f, 1.7f},  {3, 0.18f, 2.5f},
                                      {4, 0.1f, 3.4f}, {5, 0.06f, 4.5f}, {6, 0.04f, 6}};
  static constexpr Overtone Bell[] = {
      {1, 0.55f, 1}, {2, 0.2f, 1.4f}, {2.76f, 0.2f, 2.2f}, {5.4f, 0.1f, 4}, {8.93f, 0.05f, 7}};
  static constexpr Overtone Wood[] = {{1, 0.8f, 1}, {3.93f, 0.25f, 5}, {9.2f, 0.1f, 12}};
  static constexpr Overtone Reed[] = {
      {1, 0.55f, 1}, {2, 0.08f, 1}, {3, 0.25f, 1.2f}, {5, 0.14f, 1.5f}, {7, 0.07f, 1.8f}};
  static constexpr Overtone Buzz[] = {{1, 0.5f, 1},    {2, 0.25f, 1},    {3, 0.17f, 1.1f}, {4, 0.12f, 1.2f},
                                      {5, 0.1f, 1.3f}, {6, 0.08f, 1.4f}, {7, 0.07f, 1.5f}, {8, 0.06f, 1.6f}};
  switch (wave) {
    // A sine of 60 hertz gets overtones at 240, 300 and 360, which such a loudspeaker can play.
    case Wave::Sine: return hertz < LowestOfPhones ? std::span<const Overtone>(Thump) : Sine;
    case Wave::Flute: return Flute;
    case Wave::Harp: return Harp;
    case Wave::Bell: return Bell;
    case Wave::Wood: return Wood;
    case Wave::Reed: return Reed;
    case Wave::Buzz: return Buzz;
    case Wave::Noise: break;
  }
  return {};
}

size_t SamplesIn(float seconds) { return static_cast<size_t>(std::max(seconds, 0.0f) * Rate); }

// A thousandth beside the true one, which nobody hears.
float SineOfTurns(float turns) {
  // Takes turns, not radians, and folds them into -0.5 to 0.5, so any number of whole turns may be
  // added. Then a parabola is bent towards the sine: a twelfth of a turn gives an arch of 0.556,
  // times 0.9 is 0.5, as the sine of 30 degrees.
  turns -= std::floor(turns + 0.5f);
  const float arch = 8 * turns - 16 * turns * std::abs(turns);
  return arch * (0.775f + 0.225f * std::abs(arch));
}

// The same for everybody: a sound is rendered the same way each time.
struct Chance {
  uint32_t state = 1;
  float Next() {  // -1 to 1
    // Meant to overflow: unsigned numbers wrap around, and the result is read as signed to get
    // both halves of the range.
    state = state * 1664525 + 1013904223;
    return static_cast<float>(static_cast<int32_t>(state)) * (1.0f / 2147483648.0f);
  }
};

// ---- one tone ----

class ToneMaker {
 public:
  explicit ToneMaker(const Tone& tone) : tone_(tone), sound_(SamplesIn(tone.length)) {}

  // Gives its buffer away, so it can be called only once.
  std::vector<float> Make() {
    if (tone_.wave == Wave::Noise) {
      Chance chance;
      for (float& sample : sound_) sample = chance.Next();
      Shape(1);
    } else {
      AddOvertones();
    }
    if (tone_.cut > 0) Dull();
    return std::move(sound_);
  }

 private:
  float Share(size_t sample) const { return static_cast<float>(sample) / static_cast<float>(sound_.size()); }

  // How loud it is at each moment: up, on, and fading, the faster the higher the overtone.
  template <class Use>
  void Envelope(float fading, Use use) const {
    // The factor is multiplied once per sample, so a fading of 1 comes down to e^-5, under a
    // hundredth, by the end. The straight line `end` takes that remainder to zero, so that the
    // tone doesn't stop with a crack.
    constexpr float Depth = 5;
    // At least one sample of rise, which avoids a division by zero and lets every tone begin at
    // zero.
    const size_t rise = std::max<size_t>(SamplesIn(tone_.attack), 1), fall = rise + SamplesIn(tone_.hold);
    const size_t left = sound_.size() > fall ? sound_.size() - fall : 1;
    const float factor = std::exp(-Depth * fading / static_cast<float>(left));
    float level = 1;
    for (size_t i = 0; i < sound_.size(); ++i) {
      const float up = std::min(static_cast<float>(i) / static_cast<float>(rise), 1.0f);
      const float end = i > fall ? 1 - static_cast<float>(i - fall) / static_cast<float>(left) : 1;
      if (i > fall) level *= factor;
      use(i, up * level * end * tone_.volume);
    }
  }
  void Shape(float fading) {
    Envelope(fading, [&](size_t i, float level) { sound_[i] *= level; });
  }

  void AddOvertones() {
    const std::vector<float> turns = Turns();
    const float from = tone_.pitch.hertz, to = tone_.to.hertz > 0 ? tone_.to.hertz : from, highest = std::max(from, to);
    // The middle of a slide, by ratio, chooses the overtones: a sine from 100 to 400 hertz counts
    // as 200 and stays plain.
    for (const Overtone& overtone : OvertonesOf(tone_.wave, std::sqrt(from * to))) {
      // Judged by the highest pitch of the slide. A bell at 2000 hertz loses its overtone at 8.93
      // times, 17860 hertz, but keeps the one at 5.4 times.
      if (highest * overtone.ratio > HighestAudible) continue;
      Envelope(overtone.fading, [&](size_t i, float level) {
        sound_[i] += SineOfTurns(turns[i] * overtone.ratio) * overtone.level * level;
      });
    }
  }
  std::vector<float> Turns() const {
    std::vector<float> turns(sound_.size());
    const float from = tone_.pitch.hertz, to = tone_.to.hertz > 0 ? tone_.to.hertz : from;
    // The turns are summed up sample by sample. Multiplying the time by the current pitch instead
    // would make the wave jump while the pitch slides or wobbles.
    double turn = 0;
    for (size_t i = 0; i < turns.size(); ++i) {
      // Slides by ratio, as the ear hears it: halfway from 100 to 400 hertz is 200, not 250.
      float hertz = to == from ? from : from * std::pow(to / from, Apply(tone_.slide, Share(i)));
      // The wobble is in half tones, up and down, and wobbleRate is how often each second.
      if (tone_.wobble != 0)
        hertz *= std::exp2(tone_.wobble / 12 * SineOfTurns(static_cast<float>(i) / Rate * tone_.wobbleRate));
      turns[i] = static_cast<float>(turn);
      turn += hertz / Rate;
    }
    return turns;
  }

  void Dull() {
    // Without cutTo the cut stays where it is.
    const float to = tone_.cutTo > 0 ? tone_.cutTo : tone_.cut;
    float once = 0, twice = 0, share = 0, louder = 1;
    for (size_t i = 0; i < sound_.size(); ++i) {
      // The cut moves slowly, so its exponential is worked out only for every 32nd sample. The
      // first sample is among them, which gives `share` its value before it is used.
      if (i % 32 == 0) {
        const float cut = LerpUnclamped(tone_.cut, to, Share(i));
        share = 1 - std::exp(-2 * Pi * cut / Rate);
        // Noise is loud by its heights; what is left of it stays as loud.
        if (tone_.wave == Wave::Noise) louder = std::clamp(std::sqrt(Rate / 4 / cut), 1.0f, 5.0f);
      }
      // Two simple low passes in a row, which take away the heights more steeply than one.
      once += (sound_[i] - once) * share;
      twice += (once - twice) * share;
      sound_[i] = twice * louder;
    }
  }

  // Only a reference: the tone must live as long as its maker.
  const Tone& tone_;
  std::vector<float> sound_;
};

// ---- notes ----

// Calls note(step, "C4+E4", steps that it lasts) for every note of a melody; returns how many steps there are.
template <class Use>
size_t ForEachNote(const Melody& melody, Use&& use) {
  // A note is told only when the next note or rest begins, or at the end, because until then a "-"
  // may lengthen it, even from the following line. "C4 - . E4+G4 |" tells (0, "C4", 2) and (3,
  // "E4+G4", 1) and returns 4: rests take a step, bars take none. The views point into the
  // melody's text.
  size_t step = 0, begin = 0, lasts = 0;
  std::string_view current;
  const auto finish = [&] {
    if (!current.empty()) use(begin, current, lasts);
  };
  for (const std::string_view line : melody.notes) {
    for (size_t from = line.find_first_not_of(' '); from != line.npos;) {
      const size_t end = std::min(line.find(' ', from), line.size());
      const std::string_view word = line.substr(from, end - from);
      from = line.find_first_not_of(' ', end);
      if (word == "|") continue;
      if (word == "-") {
        ++lasts;
      } else {
        finish();
        current = word == "." ? std::string_view() : word;
        begin = step, lasts = 1;
      }
      ++step;
    }
  }
  finish();
  return step;
}

template <class Use>
void ForEachPitch(std::string_view chord, Use&& use) {
  // Runs up to and including the size, so that "C4+" also yields an empty last note, which reading
  // then refuses.
  for (size_t from = 0; from <= chord.size();) {
    const size_t end = std::min(chord.find('+', from), chord.size());
    use(chord.substr(from, end - from));
    from = end + 1;
  }
}

// ---- the whole ----

struct Stereo {
  std::vector<float> left, right;
  void Add(const std::vector<float>& sound, float start, float pan, float volume) {
    // What would reach beyond the buffer is cut off.
    const size_t first = SamplesIn(start), end = std::min(first + sound.size(), left.size());
    // The nearer side keeps its full volume: a pan of 0.5 gives half on the left and all on the
    // right.
    const float l = volume * std::min(1 - pan, 1.0f), r = volume * std::min(1 + pan, 1.0f);
    for (size_t i = first; i < end; ++i) left[i] += sound[i - first] * l, right[i] += sound[i - first] * r;
  }
};

// Echoes from the walls of a hall, each a little later and softer, mixed until single ones can't be told apart.
void AddRoom(std::vector<float>& sound, float amount, size_t spread) {
  // Lengths in samples of the delay lines. They differ so that their echoes don't fall together,
  // and `spread` lengthens each of them for one ear, which makes the two sides unlike and the room
  // wide.
  constexpr size_t Combs[] = {1557, 1617, 1491, 1422, 1277, 1356}, Mixers[] = {225, 556, 441};
  constexpr float Return = 0.82f, Dullness = 0.35f;
  std::vector<float> echo(sound.size());
  for (const size_t length : Combs) {
    std::vector<float> line(length + spread);
    size_t place = 0;
    float dull = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
      // Read before it is overwritten: this is what went in one line length ago. It returns duller
      // and at 0.82 of its loudness, so the echo dies away with each round.
      const float back = line[place];
      dull = LerpUnclamped(back, dull, Dullness);
      line[place] = sound[i] + dull * Return;
      place = place + 1 < line.size() ? place + 1 : 0;
      echo[i] += back / static_cast<float>(std::size(Combs));
    }
  }
  for (const size_t length : Mixers) {
    std::vector<float> line(length + spread);
    size_t place = 0;
    for (float& sample : echo) {
      // These let all pitches through equally loud but smear them in time, which turns single
      // echoes into a dense one.
      const float back = line[place];
      line[place] = sample + back * 0.5f;
      sample = back - sample;
      place = place + 1 < line.size() ? place + 1 : 0;
    }
  }
  for (size_t i = 0; i < sound.size(); ++i) sound[i] += echo[i] * amount;
}

float EndOf(const Tone& tone) { return tone.start + tone.length; }

// Until the last sound has faded.
float RingingLength(const Recipe& recipe) {
  float end = recipe.length;
  for (const Tone& tone : recipe.tones) end = std::max(end, EndOf(tone));
  for (const Melody& melody : recipe.melodies)
    ForEachNote(melody, [&](size_t step, std::string_view, size_t lasts) {
      // Each further step lengthens the note, as in Play. With steps of 0.25 seconds, a tone of
      // 0.5 on step 4 that lasts 3 steps ends at (4 + 3 - 1) * 0.25 + 0.5 = 2 seconds.
      end = std::max(end, static_cast<float>(step + lasts - 1) * recipe.step + EndOf(melody));
    });
  return recipe.room > 0 ? end + EchoSeconds + recipe.room : end;
}

void Play(const Melody& melody, const Recipe& recipe, Stereo& out) {
  // A note of the same pitch and duration is rendered once and then only added again with another
  // start and volume. The keys are views into the melody's text, which outlives the map.
  std::map<std::pair<std::string_view, size_t>, std::vector<float>> made;
  Chance hand;  // nobody plays two notes quite alike
  ForEachNote(melody, [&](size_t step, std::string_view chord, size_t lasts) {
    // Late by 0 to 0.012 seconds, never early. Drawn once for a chord, so that its notes stay
    // together.
    const float start = static_cast<float>(step) * recipe.step + melody.start + 0.006f * (1 + hand.Next());
    const float volume = 1 + 0.1f * hand.Next();
    ForEachPitch(chord, [&](std::string_view note) {
      std::vector<float>& sound = made[{note, lasts}];
      if (sound.empty()) {
        Tone tone = melody;
        tone.pitch.hertz = Pitch::OfNote(note) * recipe.tune;
        const float longer = static_cast<float>(lasts - 1) * recipe.step;
        // The hold grows with the length, so the note's rise and fade take as long as in a short
        // one.
        tone.hold += longer, tone.length += longer;
        sound = ToneMaker(tone).Make();
      }
      out.Add(sound, start, melody.pan, volume);
    });
  });
}

}  // namespace

// ---- reading ----

float Pitch::OfNote(std::string_view note) {
  // The blanks stand for the black keys, so a letter's place is its number of half tones above C,
  // with A at 9.
  constexpr std::string_view Letters = "C D EF G A B";
  const size_t place = note.empty() || note[0] == ' ' ? Letters.npos : Letters.find(note[0]);
  if (place == Letters.npos) return 0;
  float halfTones = static_cast<float>(place) - 9;  // from A
  size_t next = 1;
  for (; next < note.size() && (note[next] == '#' || note[next] == 'b'); ++next)
    halfTones += note[next] == '#' ? 1 : -1;
  // Exactly one digit must follow, and nothing after it. The size is compared first, so that
  // nothing is read beyond the end. Zero means no note.
  if (next + 1 != note.size() || note[next] < '0' || note[next] > '9') return 0;
  // "A4" is 440 hertz, "C4" nine half tones below it, about 261.6. "Bb3" is one half tone above A
  // and an octave down, about 233.1.
  return 440 * std::exp2(static_cast<float>(note[next] - '4') + halfTones / 12);
}

void Pitch::ReadJson(const JsonValue& value, JsonReading&) {
  // Either a note's name or a number of hertz.
  hertz = value.IsText() ? OfNote(value.AsText()) : static_cast<float>(value.AsDouble());
  if (hertz <= 0) throw JsonError(": " + value.Source() + " is no pitch");
}

static void ReadRecipe(const std::string& address, Recipe& recipe, int depth) {
  const std::string path = "sounds/" + address + ".json";
  constexpr int DeepestTower = 8;
  // Also ends a circle of files that name each other, which would never stop otherwise.
  if (depth > DeepestTower) throw JsonError(path + ": it builds on itself");
  const JsonDocument document = ContentFiles::ReadJson(path);
  // The base comes first, so that this file's own members are read over it. It stands outside the
  // try, so an error in the base isn't also given this file's path.
  if (const JsonValue from = document.Root()["from"]) ReadRecipe(std::string(from.AsText()), recipe, depth + 1);
  // Tunes multiply along the chain instead of replacing each other. The base's is set aside and 1
  // put in its place, in case this file names none: a base of 2 and an own tune of 0.5 make 1.
  const float tune = std::exchange(recipe.tune, 1.0f);
  try {
    JsonReading how{
        .unknownMembers = JsonReading::Unknown::Refused, .null = JsonReading::Null::Refused, .shortForms = true};
    ReadJson(document.Root(), recipe, how);
    // Checked while reading, because OfNote only returns 0 for a bad note and rendering doesn't
    // look.
    for (const Melody& melody : recipe.melodies)
      ForEachNote(melody, [](size_t, std::string_view chord, size_t) {
        ForEachPitch(chord, [](std::string_view note) {
          if (Pitch::OfNote(note) == 0) throw JsonError(Format("melodies: \"{0}\" is no note", note));
        });
      });
    // Holds for each file of the chain, so a base must be a whole sound by itself.
    if (recipe.Length() <= 0) throw JsonError(": it has no tones");
    if (recipe.Length() > 600) throw JsonError("length: ten minutes are the most");
  } catch (const JsonError& error) {
    throw error.Inside(path);
  }
  recipe.tune *= tune;
}

Recipe Recipe::Read(std::string_view address) {
  Recipe recipe;
  ReadRecipe(std::string(address), recipe, 0);
  return recipe;
}

float Recipe::Length() const {
  // A stated length goes before all else. Otherwise a sound that wraps lasts the whole steps of
  // its longest melody, rests included, so that it repeats in time: 32 steps of 0.125 seconds make
  // 4. One that doesn't wrap lasts until it has faded.
  if (length > 0) return length;
  if (!wraps) return RingingLength(*this);
  size_t steps = 0;
  for (const Melody& melody : melodies)
    steps = std::max(steps, ForEachNote(melody, [](size_t, std::string_view, size_t) {}));
  return static_cast<float>(steps) * step;
}

// ---- rendering ----

std::vector<int16_t> Recipe::Render() const {
  // The buffers hold the whole ringing, though only `count` samples are returned. What lies behind
  // is folded back if the sound wraps, and otherwise dropped.
  const size_t count = SamplesIn(Length()), ringing = std::max(count, SamplesIn(RingingLength(*this)));
  Stereo sound{std::vector<float>(ringing), std::vector<float>(ringing)};
  // A copy, since the tune is applied to it. Melodies get theirs in Play.
  for (Tone tone : tones) {
    tone.pitch.hertz *= tune, tone.to.hertz *= tune;
    if (tone.wave == Wave::Noise) tone.cut *= tune, tone.cutTo *= tune;  // the only height that noise has
    sound.Add(ToneMaker(tone).Make(), tone.start, tone.pan, 1);
  }
  for (const Melody& melody : melodies) Play(melody, *this, sound);
  // Before the folding, so that the echo too runs on into the beginning.
  if (room > 0) AddRoom(sound.left, room, 0), AddRoom(sound.right, room, 23);

  // With 1000 samples to return, sample 2300 is added to 300. A tail longer than the sound goes
  // round several times, and what is read here is never written to.
  if (wraps)
    for (size_t i = count; i < ringing; ++i)
      sound.left[i % count] += sound.left[i], sound.right[i % count] += sound.right[i];
  // Starts at 1, so a sound that is too loud is brought down but a soft one isn't raised: a peak
  // of 2 becomes 16383, one of 0.5 becomes 8191.
  float loudest = 1;
  for (size_t i = 0; i < count; ++i)
    loudest = std::max({loudest, std::abs(sound.left[i]) * volume, std::abs(sound.right[i]) * volume});
  // Half of what 16 bits hold; the loudspeaker doubles it, which leaves room for gains above 1.
  constexpr float Half = 16383;
  std::vector<int16_t> samples(count * 2);
  for (size_t i = 0; i < count; ++i) {
    samples[2 * i] = static_cast<int16_t>(sound.left[i] * volume / loudest * Half);
    samples[2 * i + 1] = static_cast<int16_t>(sound.right[i] * volume / loudest * Half);
  }
  return samples;
}

}  // namespace engine
