// Many small pictures in a few textures, so that they can be drawn together.
#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/picture/gpu.h"

namespace engine {

class Atlas {
 public:
  static constexpr int PageSize = 2048;

  Atlas(Texture::Kind kind, size_t mostPages) : kind_(kind), mostPages_(mostPages) {}

  struct Place {
    size_t page = 0;
    int x = 0, y = 0;
    uint32_t version = 0;  // of the page
  };
  // Room for a picture, empty until it is written. When all pages are full, the one that was not used for the longest
  // time is emptied.
  Place Reserve(int width, int height);
  void Write(const Place& place, int width, int height, const uint8_t* pixels);  // rows from the top without gaps
  void Take(const Place& place, RenderTarget& drawn);

  void Clear();                  // gives the pages' memory back
  bool Has(const Place& place);  // else its page was emptied since
  uint32_t Version();            // grows when places became void
  void MarkUsed(size_t page) {
    if (page < pages_.size()) pages_[page].lastUse = ++uses_;
  }
  const Texture* Page(size_t number) const { return number < pages_.size() ? pages_[number].texture.get() : nullptr; }

 private:
  struct Shelf {
    int y, height, used;
  };
  struct ThePage {
    std::unique_ptr<Texture> texture;
    std::vector<Shelf> shelves;
    int filled = 0;
    uint32_t version = 0;
    uint64_t lastUse = 0;
  };
  static bool FindRoom(ThePage& page, int width, int height, Place& place);
  size_t FreePage();
  int AirAround() const;

  Texture::Kind kind_;
  size_t mostPages_;
  std::vector<ThePage> pages_;
  uint32_t version_ = 1;
  uint64_t uses_ = 0;
};

}  // namespace engine
