/*
 * Decodes a PNG from content into rows of RGBA bytes and multiplies the colours by their alpha.
 */
#include "engine/picture/png_file.h"

#include <png.h>

#include <stdexcept>

#include "engine/content/files.h"
#include "engine/picture/atlas.h"

namespace engine {

PictureFile PictureFile::Read(const std::string& path) {
  const std::string file = ContentFiles::Read(path);
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  const auto fail = [&]() -> std::runtime_error { return std::runtime_error(path + ": " + image.message); };
  if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) throw fail();
  image.format = PNG_FORMAT_RGBA;
  // The size is known once the header is read, so a picture that is too large is refused before
  // its pixels get memory. The image is freed here because the finishing read, which would free
  // it, is not reached.
  if (image.width > Atlas::PageSize || image.height > Atlas::PageSize) {
    png_image_free(&image);
    throw std::runtime_error(path + ": larger than " + std::to_string(Atlas::PageSize) + " pixels");
  }
  PictureFile result{{static_cast<int>(image.width), static_cast<int>(image.height)},
                     std::vector<uint8_t>(PNG_IMAGE_SIZE(image))};
  if (!png_image_finish_read(&image, nullptr, result.bytes.data(), 0, nullptr)) throw fail();
  // Adding 127 rounds to the nearest: 200 with alpha 128 gives 25727 / 255 = 100.
  for (size_t i = 0; i < result.bytes.size(); i += 4)
    for (size_t channel = 0; channel < 3; ++channel)
      result.bytes[i + channel] = static_cast<uint8_t>((result.bytes[i + channel] * result.bytes[i + 3] + 127) / 255);
  return result;
}

}  // namespace engine
