#include "engine/picture/atlas.h"

#include <algorithm>
#include <stdexcept>

namespace engine {
namespace {

// Colour pictures are also drawn small. Each then begins at a whole pixel in the smaller copies, with air around it.
constexpr int SmallCopies = 2, Grid = 1 << SmallCopies, Air = Grid;

int OnGrid(int length) { return (length + Grid - 1) / Grid * Grid; }

std::vector<uint8_t> HalfSize(const std::vector<uint8_t>& pixels, int width, int height) {
  std::vector<uint8_t> result;
  result.reserve(pixels.size() / 4);
  for (int y = 0; y < height; y += 2)
    for (int x = 0; x < width; x += 2)
      for (int part = 0; part < 4; ++part) {
        const auto at = [&](int dx, int dy) {
          return int{pixels[static_cast<size_t>(((y + dy) * width + x + dx) * 4 + part)]};
        };
        result.push_back(static_cast<uint8_t>((at(0, 0) + at(1, 0) + at(0, 1) + at(1, 1) + 2) / 4));
      }
  return result;
}

}  // namespace

uint32_t Atlas::Version() {
  if (!pages_.empty() && Gpu::IsThere() && pages_.front().texture->IsLost()) Clear();
  return version_;
}

void Atlas::Clear() {
  pages_.clear();
  ++version_;
}

bool Atlas::FindRoom(int width, int height, Place& place) {
  for (size_t number = 0; number < pages_.size(); ++number) {
    ThePage& page = pages_[number];
    Shelf* best = nullptr;
    for (Shelf& shelf : page.shelves)
      if (shelf.height >= height && shelf.height <= height * 3 / 2 + Grid && shelf.used + width <= PageSize &&
          (!best || shelf.height < best->height))
        best = &shelf;
    if (!best && page.filled + height <= PageSize) {
      best = &page.shelves.emplace_back(Shelf{page.filled, height, 0});
      page.filled += height;
    }
    if (!best) continue;
    place = {number, best->used, best->y};
    best->used += width;
    return true;
  }
  return false;
}

Atlas::Place Atlas::Add(int width, int height, const uint8_t* pixels) {
  const int air = kind_ == Texture::Kind::Color ? Air : 0;
  const int roomWidth = OnGrid(width + 2 * air), roomHeight = OnGrid(height + 2 * air);
  if (roomWidth > PageSize || roomHeight > PageSize) throw std::length_error("a picture is too large for the atlas");
  Version();  // a new window begins with empty pages
  Place place;
  if (!FindRoom(roomWidth, roomHeight, place)) {
    if (pages_.size() == mostPages_) Clear();
    auto& page = pages_.emplace_back();
    page.texture = std::make_unique<Texture>(PageSize, PageSize,
                                             Texture::Options{.kind = kind_, .smallCopies = air ? SmallCopies : 0});
    FindRoom(roomWidth, roomHeight, place);
  }

  // With its air, which the texture may still hold something else in.
  std::vector<uint8_t> room(static_cast<size_t>(roomWidth * roomHeight * BytesPerPixel()));
  for (int y = 0; y < height; ++y)
    std::copy_n(pixels + y * width * BytesPerPixel(), width * BytesPerPixel(),
                room.begin() + ((y + air) * roomWidth + air) * BytesPerPixel());
  Texture& texture = *pages_[place.page].texture;
  texture.Write(place.x, place.y, roomWidth, roomHeight, room.data());
  for (int copy = 1; air && copy <= SmallCopies; ++copy) {
    room = HalfSize(room, roomWidth >> (copy - 1), roomHeight >> (copy - 1));
    texture.Write(place.x >> copy, place.y >> copy, roomWidth >> copy, roomHeight >> copy, room.data(), copy);
  }
  return {place.page, place.x + air, place.y + air};
}

}  // namespace engine
