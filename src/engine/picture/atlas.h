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
  };
  // Rows from the top without gaps. When all pages are full, everything is thrown out and the version grows.
  Place Add(int width, int height, const uint8_t* pixels);
  uint32_t Version();  // places of an older version are void
  const Texture* Page(size_t number) const { return number < pages_.size() ? pages_[number].texture.get() : nullptr; }
  size_t PageCount() const { return pages_.size(); }

 private:
  struct Shelf {
    int y, height, used;
  };
  struct ThePage {
    std::unique_ptr<Texture> texture;
    std::vector<Shelf> shelves;
    int filled = 0;
  };
  bool FindRoom(int width, int height, Place& place);
  void Clear();
  int BytesPerPixel() const { return kind_ == Texture::Kind::Color ? 4 : 1; }

  Texture::Kind kind_;
  size_t mostPages_;
  std::vector<ThePage> pages_;
  uint32_t version_ = 1;
};

}  // namespace engine
