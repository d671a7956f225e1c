/*
 * Keeps every letter asked for so far in an atlas and draws its picture later. Find measures a new
 * letter, reserves room for it and returns the place at once; DrawWaiting fills those rooms while
 * frames are drawn. Both share one Letters object. When the atlas no longer has a letter's room,
 * the next Find measures it and queues it again.
 */
#include "engine/screen/glyphs.h"

#include <chrono>
#include <unordered_map>

#include "engine/base/loop.h"
#include "engine/picture/atlas.h"
#include "engine/picture/window.h"

namespace engine {
namespace {

struct KeyHash {
  size_t operator()(const GlyphKey& key) const {
    // The rounded flag takes bit 0, the font starts at bit 1 and the glyph at bit 17. Bits that
    // overlap would only cost speed, since the map still compares whole keys.
    return std::hash<uint64_t>{}(uint64_t{key.glyph} << 17 | uint64_t{key.font} << 1 | uint64_t{key.rounded});
  }
};

struct Letter {
  GlyphPlace place;
  Atlas::Place room;
};
struct Waiting {
  GlyphKey key;
  Atlas::Place room;
};
struct Letters {
  Atlas atlas{Texture::Kind::Alpha, Glyphs::Pages};
  std::unordered_map<GlyphKey, Letter, KeyHash> known;
  std::vector<Waiting> waiting;  // to be drawn
};
Letters& TheLetters() {
  // Never deleted, so that it can still be used while other static objects are destroyed at exit.
  static Letters& letters = *new Letters;
  return letters;
}

Letter MakeRoom(Letters& letters, GlyphKey key) {
  const GlyphPicture picture = Fonts::Measure(key);
  // A blank takes no room. The empty Letter has size 0, by which Find knows it again.
  if (picture.width <= 0) return {};
  const Atlas::Place at = letters.atlas.Reserve(picture.width, picture.height);
  if (Gpu::IsThere()) letters.waiting.push_back({key, at});
  constexpr float Page = Atlas::PageSize, Em = GlyphPicture::PixelsPerEm;
  const Vector2 size{static_cast<float>(picture.width), static_cast<float>(picture.height)};
  const Rect part{static_cast<float>(at.x) / Page, static_cast<float>(at.y) / Page, size.x / Page, size.y / Page};
  return {{part, picture.offset, size / Em, static_cast<uint8_t>(at.page)}, at};
}

// In a frame: some in any case, and more while there is time.
void DrawWaiting() {
  using Clock = std::chrono::steady_clock;
  constexpr size_t Least = 16;
  constexpr std::chrono::microseconds SpareTime{1500};
  auto& [atlas, known, waiting] = TheLetters();
  const auto end = Clock::now() + SpareTime;
  size_t done = 0;
  // The clock is read before a letter, not during it, so one slow letter can run past the spare
  // time.
  for (; done < waiting.size() && (done < Least || Clock::now() < end); ++done) {
    const auto& [key, room] = waiting[done];
    // The room may have been given up since it was queued. Writing there could spoil another
    // letter; Find queues this one again when it is next wanted.
    if (!atlas.Has(room)) continue;
    const GlyphPicture picture = Fonts::Draw(key);
    atlas.Write(room, picture.width, picture.height, picture.distances.data());
  }
  waiting.erase(waiting.begin(), waiting.begin() + static_cast<ptrdiff_t>(done));
}
const Loop::Joined drawing(Stage::Draw, DrawOrder::Begin + 1, &DrawWaiting);

}  // namespace

uint32_t Glyphs::Version() { return TheLetters().atlas.Version(); }
const Texture* Glyphs::Page(size_t number) { return TheLetters().atlas.Page(number); }
void Glyphs::MarkUsed(uint32_t pages) {
  for (size_t i = 0; i < Pages; ++i)
    if (pages >> i & 1) TheLetters().atlas.MarkUsed(i);
}

const GlyphPlace& Glyphs::Find(GlyphKey key) {
  Letters& letters = TheLetters();
  const auto [found, isNew] = letters.known.try_emplace(key);
  Letter& letter = found->second;
  // A new entry has size 0 too, so isNew must be checked before the size can mean a blank. Without
  // this, blanks would be measured again on each call.
  const bool isBlank = !isNew && letter.place.size.x == 0;
  if (!isBlank && (isNew || !letters.atlas.Has(letter.room))) letter = MakeRoom(letters, key);
  if (letter.place.size.x > 0) letters.atlas.MarkUsed(letter.room.page);
  return letter.place;
}

}  // namespace engine
