#include "engine/picture/sprite.h"

#include <png.h>

#include <chrono>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/picture/atlas.h"
#include "engine/picture/camera.h"
#include "engine/picture/photo.h"
#include "engine/picture/shape_picture.h"
#include "engine/picture/window.h"
#include "engine/text/fonts.h"
#include "engine/text/markup.h"

namespace engine {
namespace {

struct Pixels {
  Vector2Int size;
  std::vector<uint8_t> bytes;  // premultiplied RGBA, rows from the top
};

Atlas& SpriteAtlas() {
  static Atlas& atlas = *new Atlas(Texture::Kind::Color, Sprite::SharedTextures);
  return atlas;
}

// Painted some time after it was first asked for: a screen that shows thirty new icons must not hold up the game.
class PaintedSprite : public Sprite {
 public:
  virtual void PaintNow() = 0;
  virtual int Effort() const { return 0; }  // in pictures of the colour font; what has none is never put off
};

struct Easel {
  // In a frame: this much in any case, and more while there is time.
  static constexpr int LeastEffort = 4;
  static constexpr std::chrono::microseconds SpareTime{1500};
  std::vector<Ref<PaintedSprite>> asked, waiting;  // since the last frame, and before
  std::vector<Ref<PaintedSprite>> ahead;           // panels and buttons that a screen may soon show
  int hurries = 0;

  static void Ask(PaintedSprite& sprite);
  static void Paint();
};
PerRun<Easel> easel;

void Easel::Ask(PaintedSprite& sprite) {
  if (Gpu::IsThere()) easel->asked.emplace_back(sprite);
}

void Easel::Paint() {
  if (!Gpu::IsThere()) return;
  auto& [asked, waiting, ahead, hurries] = *easel;
  if (asked.empty() && waiting.empty() && !ahead.empty()) {  // one for each quiet frame
    if (ahead.back()) ahead.back()->Find();
    ahead.pop_back();
  }
  // What came last is seen now: whoever scrolls through a long list doesn't wait for all that went by.
  waiting.insert(waiting.begin(), asked.begin(), asked.end());
  asked.clear();
  using Clock = std::chrono::steady_clock;
  const auto end = Clock::now() + SpareTime;
  int effort = 0;
  std::erase_if(waiting, [&](const Ref<PaintedSprite>& sprite) {
    if (!sprite) return true;
    const int own = sprite->Effort();
    if (own > 0 && hurries == 0 && effort >= LeastEffort && Clock::now() >= end) return false;
    effort += own;
    try {
      sprite->PaintNow();
    } catch (const std::exception& error) {
      Log::Error("[Sprite] {0}", error.what());
    }
    return true;
  });
}
const Loop::Joined painting(Stage::Draw, DrawOrder::Begin + 1, &Easel::Paint);

// Has its room as soon as it is asked for, and another when its page was emptied.
class AtlasSprite : public PaintedSprite {
 public:
  Place Find() final {
    Atlas& atlas = SpriteAtlas();
    const Vector2Int size = Extent();
    if (!atlas.Has(place_)) {
      place_ = atlas.Reserve(size.x, size.y);
      isPainted_ = false;
      Easel::Ask(*this);
    }
    if (!isPainted_ && easel->hurries > 0) PaintNow();
    atlas.MarkUsed(place_.page);
    constexpr float Page = Atlas::PageSize;
    return {atlas.Page(place_.page),
            {static_cast<float>(place_.x) / Page, static_cast<float>(place_.y) / Page,
             static_cast<float>(size.x) / Page, static_cast<float>(size.y) / Page}};
  }
  void PaintNow() final {
    if (!isPainted_ && SpriteAtlas().Has(place_)) isPainted_ = true, PaintInto(place_);
  }

 protected:
  virtual Vector2Int Extent() const = 0;
  virtual void PaintInto(const Atlas::Place& place) const {
    const Pixels pixels = Paint();
    SpriteAtlas().Write(place, pixels.size.x, pixels.size.y, pixels.bytes.data());
  }
  virtual Pixels Paint() const { return {}; }

 private:
  Atlas::Place place_;
  bool isPainted_ = false;
};

class ShapeSprite final : public AtlasSprite {
 public:
  ShapeSprite(const ShapePicture& shape, Color tint) : shape_(shape), tint_(tint) { easel->ahead.emplace_back(this); }
  Vector2 Size() const override { return {static_cast<float>(shape_.size.x), static_cast<float>(shape_.size.y)}; }
  Vector4 Border() const override { return shape_.BorderOrCorner(); }
  Vector2Int Extent() const override { return shape_.size; }

 private:
  Pixels Paint() const override { return {shape_.size, shape_.Paint(shape_.size, tint_)}; }
  const ShapePicture& shape_;
  Color tint_;
};

// A character of the colour font in the middle of a square, on a shape if it has one.
class EmojiSprite final : public AtlasSprite {
 public:
  static constexpr int Side = 136;
  EmojiSprite(std::string character, const ShapePicture* shape, Color tint)
      : character_(std::move(character)), shape_(shape), tint_(tint) {}
  Vector2 Size() const override { return {Side, Side}; }
  Vector2Int Extent() const override { return {Side, Side}; }
  int Effort() const override { return 1; }

 private:
  Pixels Paint() const override {
    Pixels result{{Side, Side},
                  shape_ ? shape_->Paint({Side, Side}, tint_) : std::vector<uint8_t>(size_t{Side} * Side * 4)};
    const EmojiPicture emoji = DrawEmoji(character_);
    shape_ ? PutSmallerOver(result, emoji, 0.66f) : PutInMiddle(result, emoji);
    return result;
  }
  static void PutInMiddle(Pixels& under, const EmojiPicture& emoji) {
    const int width = std::min(emoji.width, Side), height = std::min(emoji.height, Side);
    const int left = (Side - width) / 2, top = (Side - height) / 2;
    for (int y = 0; y < height; ++y)
      std::copy_n(emoji.pixels.data() + y * emoji.width * 4, width * 4,
                  under.bytes.data() + ((top + y) * Side + left) * 4);
  }
  static void PutSmallerOver(Pixels& under, const EmojiPicture& emoji, float scale) {
    const auto from = [&](int at, int length) {
      return (static_cast<float>(at) + 0.5f - Side / 2.0f) / scale + static_cast<float>(length) / 2 - 0.5f;
    };
    const auto covers = [](float at, int length) { return at >= 0 && at < static_cast<float>(length - 1); };
    for (int y = 0; y < Side; ++y) {
      const float row = from(y, emoji.height);
      if (!covers(row, emoji.height)) continue;
      for (int x = 0; x < Side; ++x)
        if (const float column = from(x, emoji.width); covers(column, emoji.width))
          PutOver(&under.bytes[static_cast<size_t>((y * Side + x) * 4)], emoji, column, row);
    }
  }
  // Between four pixels of the picture.
  static void PutOver(uint8_t* pixel, const EmojiPicture& emoji, float column, float row) {
    const int left = static_cast<int>(column), top = static_cast<int>(row), width = emoji.width * 4;
    const float x = column - static_cast<float>(left), y = row - static_cast<float>(top);
    const uint8_t* const from = emoji.pixels.data() + top * width + left * 4;
    const auto mixed = [&](int channel) {
      const uint8_t* const at = from + channel;
      return Lerp(Lerp(at[0], at[4], x), Lerp(at[width], at[width + 4], x), y);
    };
    const float under = 1 - mixed(3) / 255;
    for (int channel = 0; channel < 4; ++channel)
      pixel[channel] =
          static_cast<uint8_t>(std::min(mixed(channel) + static_cast<float>(pixel[channel]) * under + 0.5f, 255.0f));
  }
  std::string character_;
  const ShapePicture* shape_;
  Color tint_;
};

class WhiteSprite final : public AtlasSprite {
 public:
  Vector2 Size() const override { return {100, 100}; }
  Vector2Int Extent() const override { return {4, 4}; }

 private:
  Pixels Paint() const override { return {{4, 4}, std::vector<uint8_t>(size_t{4} * 4 * 4, 255)}; }
};
PerRun<WhiteSprite> white;

[[noreturn]] void Refuse(std::string_view address) {
  throw std::invalid_argument("there is no picture \"" + std::string(address) + "\"");
}

constexpr int LargestInAtlas = 512;

// ---- files ----

Pixels ReadPng(const std::string& path) {
  const std::string file = ContentFiles::Read(path);
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  const auto fail = [&]() -> std::runtime_error { return std::runtime_error(path + ": " + image.message); };
  if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) throw fail();
  image.format = PNG_FORMAT_RGBA;
  if (image.width > Atlas::PageSize || image.height > Atlas::PageSize) {
    png_image_free(&image);
    throw std::runtime_error(path + ": larger than " + std::to_string(Atlas::PageSize) + " pixels");
  }
  Pixels result{{static_cast<int>(image.width), static_cast<int>(image.height)},
                std::vector<uint8_t>(PNG_IMAGE_SIZE(image))};
  if (!png_image_finish_read(&image, nullptr, result.bytes.data(), 0, nullptr)) throw fail();
  for (size_t i = 0; i < result.bytes.size(); i += 4)
    for (size_t channel = 0; channel < 3; ++channel)
      result.bytes[i + channel] = static_cast<uint8_t>((result.bytes[i + channel] * result.bytes[i + 3] + 127) / 255);
  return result;
}

class FileSprite final : public AtlasSprite {
 public:
  FileSprite(std::string path, Vector2Int size) : path_(std::move(path)), size_(size) {}
  Vector2 Size() const override { return {static_cast<float>(size_.x), static_cast<float>(size_.y)}; }
  Vector2Int Extent() const override { return size_; }
  int Effort() const override { return 1 + size_.x * size_.y / (EmojiSprite::Side * EmojiSprite::Side); }

 private:
  Pixels Paint() const override { return ReadPng(path_); }
  std::string path_;
  Vector2Int size_;
};

// Too large to share a texture.
class LargeSprite final : public Sprite {
 public:
  LargeSprite(std::string path, Vector2Int size)
      : path_(std::move(path)), texture_(size.x, size.y, {.shrinks = true}) {}
  Vector2 Size() const override {
    return {static_cast<float>(texture_.Width()), static_cast<float>(texture_.Height())};
  }
  Place Find() override {
    if (Gpu::IsThere() && texture_.IsLost()) texture_.Write(ReadPng(path_).bytes.data()), texture_.Shrink();
    return {&texture_};
  }

 private:
  std::string path_;
  Texture texture_;
};

// ---- photos ----

class PhotoSprite final : public AtlasSprite {
 public:
  PhotoSprite(std::string address, Vector2Int size) : address_(std::move(address)), size_(size) {}
  Vector2 Size() const override { return {static_cast<float>(size_.x), static_cast<float>(size_.y)}; }
  Vector2Int Extent() const override { return size_; }
  int Effort() const override { return 8; }
  void PaintInto(const Atlas::Place& place) const override { SpriteAtlas().Take(place, Photo::Take(address_, size_)); }

 private:
  std::string address_;
  Vector2Int size_;
};

uint32_t lostTextures = 0;

// Taken anew when the window got another shape.
class WindowPhotoSprite final : public PaintedSprite {
 public:
  explicit WindowPhotoSprite(std::string address) : address_(std::move(address)) {}
  Vector2 Size() const override {
    const Vector2Int size = Window::Size();
    return {static_cast<float>(size.x), static_cast<float>(size.y)};
  }
  Place Find() override {
    const Vector2Int size = Window::Size();
    if (!texture_ || texture_->Width() != size.x || texture_->Height() != size.y) {
      if (texture_) NoteLostTexture();
      texture_ = std::make_unique<Texture>(size.x, size.y);
    }
    if (texture_->IsLost()) Easel::Ask(*this);
    return {texture_.get()};
  }
  void PaintNow() override {
    if (!texture_->IsLost()) return;
    CameraPicture film(texture_->Width(), texture_->Height());  // ten times as large as the picture: it isn't kept
    texture_->Take(Photo::Take(address_, film), 0, 0);
  }

 private:
  std::string address_;
  std::unique_ptr<Texture> texture_;
};

std::unique_ptr<Sprite> MakePhoto(std::string_view address) {
  const std::string name(address.substr(0, address.find(' ')));
  if (!Templates::Exists(name)) Refuse(address);
  const std::optional<Vector2Int> size = CameraPicture::SizeIn(address);
  if (!size) return std::make_unique<WindowPhotoSprite>(name);
  if (std::max(size->x, size->y) > LargestInAtlas) Refuse(address);
  return std::make_unique<PhotoSprite>(name, *size);
}

// ---- addresses ----

PerRun<std::map<std::string, std::unique_ptr<Sprite>, std::less<>>> loaded;

std::unique_ptr<Sprite> Make(std::string_view address) {
  if (address.starts_with("photos/")) return MakePhoto(address);
  if (const std::string file = "pictures/" + std::string(address) + ".png"; ContentFiles::Has(file)) {
    const Vector2Int size = ReadPng(file).size;
    if (std::max(size.x, size.y) > LargestInAtlas) return std::make_unique<LargeSprite>(file, size);
    return std::make_unique<FileSprite>(file, size);
  }
  // What it shows, then a shape and a colour, each if it likes.
  std::string_view rest = address;
  const auto next = [&rest] {
    const size_t blank = rest.find(' ');
    const std::string_view word = rest.substr(0, blank);
    rest = blank == rest.npos ? "" : rest.substr(blank + 1);
    return word;
  };
  const std::string_view first = next();
  const ShapePicture* shape = ShapePicture::Find(first);
  const bool isShape = shape != nullptr;
  Color tint;
  while (!rest.empty()) {
    const std::string_view word = next();
    if (const auto color = ReadColorName(word))
      tint = *color;
    else if (const ShapePicture* const under = isShape ? nullptr : ShapePicture::Find(word))
      shape = under;
    else
      Refuse(address);
  }
  if (isShape) return std::make_unique<ShapeSprite>(*shape, tint);
  if (first.empty() || static_cast<uint8_t>(first[0]) < 0x80 || !HasEmoji(first)) Refuse(address);
  return std::make_unique<EmojiSprite>(std::string(first), shape, tint);
}

}  // namespace

Ref<Sprite> Sprite::Load(std::string_view address) {
  if (const auto found = loaded->find(address); found != loaded->end()) return Ref<Sprite>(found->second.get());
  return Ref<Sprite>(loaded->emplace(address, Make(address)).first->second.get());
}

Ref<Sprite> Sprite::White() { return Ref<Sprite>(*white); }
void Sprite::MarkUsed(uint32_t sharedTextures) {
  for (size_t i = 0; i < SharedTextures; ++i)
    if (sharedTextures >> i & 1) SpriteAtlas().MarkUsed(i);
}
const Texture* Sprite::SharedTexture(size_t number) { return SpriteAtlas().Page(number); }
Sprite::Hurry::Hurry() { ++easel->hurries; }
Sprite::Hurry::~Hurry() { --easel->hurries; }
uint32_t Sprite::PlacesVersion() { return SpriteAtlas().Version() + lostTextures; }
void Sprite::NoteLostTexture() { ++lostTextures; }

}  // namespace engine
