/*
 * Draws all chance from one static generator state, so the same seed and the same order of calls
 * repeat the same results. Whole numbers are scaled from the upper 32 bits of a draw, fractions
 * from the upper 24. Points and identifiers are built on top of these.
 */
#include "engine/base/random.h"

#include <bit>
#include <random>

namespace engine {

// xoshiro256**: small, fast, and good enough for every roll of the game.
static uint64_t state[4] = {};

void Random::Seed(uint64_t seed) {
  for (uint64_t& word : state) {  // splitmix64 spreads the seed
    seed += 0x9E3779B97F4A7C15;
    uint64_t z = seed;
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
    word = z ^ (z >> 31);
  }
}

uint64_t Random::Next() {
  // All zeros means not yet seeded. The generator could never leave that state by itself and would
  // return 0 for ever.
  if (!(state[0] | state[1] | state[2] | state[3]))
    Seed(uint64_t{std::random_device{}()} << 32 | std::random_device{}());
  const uint64_t result = std::rotl(state[1] * 5, 7) * 9, shifted = state[1] << 17;
  state[2] ^= state[0], state[3] ^= state[1], state[1] ^= state[2], state[0] ^= state[3];
  state[2] ^= shifted;
  state[3] = std::rotl(state[3], 45);
  return result;
}

int32_t Random::Below(int32_t end) {
  if (end <= 0) return 0;
  // Scales instead of taking a remainder: with end 6, a draw of 0x80000000 gives 3.
  return static_cast<int32_t>((Next() >> 32) * static_cast<uint64_t>(end) >> 32);
}
int32_t Random::Range(int32_t from, int32_t end) {
  if (end <= from) return from;
  // Widened first, since the distance between two int32_t can exceed int32_t.
  const uint64_t width = static_cast<uint64_t>(int64_t{end} - from);
  return static_cast<int32_t>(from + static_cast<int64_t>((Next() >> 32) * width >> 32));
}
int32_t Random::Between(int32_t from, int32_t to) {
  if (to <= from) return from;
  // The width may reach 2^32; its product with a 32-bit draw still fits 64 bits.
  const uint64_t width = static_cast<uint64_t>(int64_t{to} - from) + 1;
  return static_cast<int32_t>(from + static_cast<int64_t>((Next() >> 32) * width >> 32));
}
float Random::Between(float from, float to) {
  const double part = static_cast<double>(Next() >> 40) / 0xFF'FFFF;  // both ends can come up
  return static_cast<float>(from + (static_cast<double>(to) - from) * part);
}

Vector3 Random::InsideSphere() {
  // Points outside are thrown away, which keeps the rest evenly spread; about half of the cube's
  // points stay.
  while (true) {
    const Vector3 point{Between(-1.0f, 1.0f), Between(-1.0f, 1.0f), Between(-1.0f, 1.0f)};
    if (point.SquaredLength() <= 1) return point;
  }
}
Vector2 Random::InsideCircle() {
  while (true) {
    const Vector2 point{Between(-1.0f, 1.0f), Between(-1.0f, 1.0f)};
    if (point.SquaredLength() <= 1) return point;
  }
}

std::string Random::Identifier() {
  std::string text;
  for (int word = 0; word < 2; ++word)
    for (uint64_t bits = Next(), digit = 0; digit < 16; ++digit, bits >>= 4) text += "0123456789abcdef"[bits & 15];
  return text;
}
std::string Random::DashedIdentifier() {
  std::string text = Identifier();
  // From back to front, so that no dash shifts a place still to come.
  for (const size_t place : {20, 16, 12, 8}) text.insert(place, 1, '-');
  return text;
}

}  // namespace engine
