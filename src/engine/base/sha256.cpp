/*
 * Computes SHA-256 piece by piece. Add hands full blocks of 64 bytes to AddBlock, which folds them
 * into the eight words of the state, and keeps what is left over for the next call. Digits pads a
 * copy of that remainder and works on a copy of the state, so more bytes can be added afterwards.
 */
#include "engine/base/sha256.h"

#include <algorithm>
#include <bit>

namespace engine {
namespace {

constexpr std::array<uint32_t, 64> Rounds{
    0x428a2f98, 0x71374491, 0xb5c0fbcf, 0xe9b5dba5, 0x3956c25b, 0x59f111f1, 0x923f82a4, 0xab1c5ed5,
    0xd807aa98, 0x12835b01, 0x243185be, 0x550c7dc3, 0x72be5d74, 0x80deb1fe, 0x9bdc06a7, 0xc19bf174,
    0xe49b69c1, 0xefbe4786, 0x0fc19dc6, 0x240ca1cc, 0x2de92c6f, 0x4a7484aa, 0x5cb0a9dc, 0x76f988da,
    0x983e5152, 0xa831c66d, 0xb00327c8, 0xbf597fc7, 0xc6e00bf3, 0xd5a79147, 0x06ca6351, 0x14292967,
    0x27b70a85, 0x2e1b2138, 0x4d2c6dfc, 0x53380d13, 0x650a7354, 0x766a0abb, 0x81c2c92e, 0x92722c85,
    0xa2bfe8a1, 0xa81a664b, 0xc24b8b70, 0xc76c51a3, 0xd192e819, 0xd6990624, 0xf40e3585, 0x106aa070,
    0x19a4c116, 0x1e376c08, 0x2748774c, 0x34b0bcb5, 0x391c0cb3, 0x4ed8aa4a, 0x5b9cca4f, 0x682e6ff3,
    0x748f82ee, 0x78a5636f, 0x84c87814, 0x8cc70208, 0x90befffa, 0xa4506ceb, 0xbef9a3f7, 0xc67178f2};

using State = std::array<uint32_t, 8>;
constexpr size_t Block = 64;

void AddBlock(State& state, const char* bytes) {
  std::array<uint32_t, 64> words;
  for (size_t i = 0; i < 16; ++i) {
    // Goes through uint8_t, since a signed char such as 0x80 would widen to 0xffffff80 and spoil
    // the other bytes of the big-endian word.
    const auto part = [&](size_t at) { return uint32_t{static_cast<uint8_t>(bytes[i * 4 + at])}; };
    words[i] = part(0) << 24 | part(1) << 16 | part(2) << 8 | part(3);
  }
  for (size_t i = 16; i < 64; ++i) {
    const uint32_t a = words[i - 15], b = words[i - 2];
    words[i] = words[i - 16] + (std::rotr(a, 7) ^ std::rotr(a, 18) ^ a >> 3) + words[i - 7] +
               (std::rotr(b, 17) ^ std::rotr(b, 19) ^ b >> 10);
  }
  auto [a, b, c, d, e, f, g, h] = state;
  for (size_t i = 0; i < 64; ++i) {
    const uint32_t first =
        h + (std::rotr(e, 6) ^ std::rotr(e, 11) ^ std::rotr(e, 25)) + ((e & f) ^ (~e & g)) + Rounds[i] + words[i];
    const uint32_t second = (std::rotr(a, 2) ^ std::rotr(a, 13) ^ std::rotr(a, 22)) + ((a & b) ^ (a & c) ^ (b & c));
    // From h down to a, so that each variable takes its neighbour's value before that is
    // overwritten.
    h = g, g = f, f = e, e = d + first, d = c, c = b, b = a, a = first + second;
  }
  const State added{a, b, c, d, e, f, g, h};
  for (size_t i = 0; i < 8; ++i) state[i] += added[i];
}

}  // namespace

std::string Sha256(std::string_view bytes) {
  Sha256Sum sum;
  sum.Add(bytes);
  return sum.Digits();
}

void Sha256Sum::Add(std::string_view bytes) {
  length_ += bytes.size();
  // Blocks must be cut at the same places however the input was split. With 60 bytes kept and 10
  // coming, 4 complete the block and 6 become the new rest_.
  if (!rest_.empty()) {
    const size_t missing = std::min(Block - rest_.size(), bytes.size());
    rest_ += bytes.substr(0, missing);
    bytes.remove_prefix(missing);
    if (rest_.size() < Block) return;
    AddBlock(state_, rest_.data());
  }
  for (; bytes.size() >= Block; bytes.remove_prefix(Block)) AddBlock(state_, bytes.data());
  rest_ = bytes;
}

std::string Sha256Sum::Digits() const {
  // The rest, a single bit, and the length at the end of the last block.
  State state = state_;
  std::string end = rest_ + '\x80';
  // The length takes 8 bytes, which leaves 56. A rest of 55 bytes gives 56 with the marker and
  // fits; one of 56 gives 57, so zeros fill up to 120 and a second block is added.
  end.resize(end.size() > Block - 8 ? 2 * Block - 8 : Block - 8);
  for (int shift = 56; shift >= 0; shift -= 8) end += static_cast<char>(length_ * 8 >> shift);
  for (size_t i = 0; i < end.size(); i += Block) AddBlock(state, end.data() + i);
  std::string result;
  for (const uint32_t word : state)
    for (int shift = 28; shift >= 0; shift -= 4) result += "0123456789abcdef"[word >> shift & 15];
  return result;
}

}  // namespace engine
