/*
 * Turns addresses into sprites, keeps them in a map for the run and paints their pictures. Most
 * kinds take room in a shared atlas when Find() is called and queue themselves with the easel;
 * Easel::Paint fills the rooms in early in the drawing stage, so a returned place may still be
 * unpainted. Large files and photos of the window's shape have a texture of their own instead.
 * Find() checks whether the room or texture is still there, so emptying the atlas costs no more
 * than painting again.
 */
#include "engine/picture/sprite.h"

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
#include "engine/picture/png_file.h"
#include "engine/picture/shape_picture.h"
#include "engine/picture/window.h"
#include "engine/text/fonts.h"
#include "engine/text/markup.h"

namespace engine {
namespace {

using Pixels = PictureFile;

Atlas& SpriteAtlas() {
  static Atlas& atlas = *new Atlas(Texture::Kind::Color, Sprite::SharedTextures);
  return atlas;
}
// Only the initializer matters: it registers the clearing at program start. Sprites that lose
// their room that way notice it in Find() and reserve anew.
const bool letsGo = (App::LetGoToSaveMemory([] { SpriteAtlas().Clear(); }), true);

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
  // Asking only adds to asked, so a sprite that asks for another while it is painted doesn't
  // change waiting under the loop in Paint().
  std::vector<Ref<PaintedSprite>> asked, waiting;  // since the last frame, and before
  std::vector<Ref<PaintedSprite>> ahead;           // panels and buttons that a screen may soon show
  // Counts the living Hurry objects, so that they may overlap; above 0 the easel puts nothing off.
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
  // Find() reserves the room and puts the sprite into asked, so it is painted further down in this
  // same call.
  if (asked.empty() && waiting.empty() && !ahead.empty()) {  // one for each quiet frame
    if (ahead.back()) ahead.back()->Find();
    ahead.pop_back();
  }
  // The signs of buttons don't wait for a page of items.
  std::ranges::stable_sort(asked, {}, [](const Ref<PaintedSprite>& sprite) { return sprite ? sprite->Effort() : 0; });
  // What came last is seen now: whoever scrolls through a long list doesn't wait for all that went by.
  waiting.insert(waiting.begin(), asked.begin(), asked.end());
  asked.clear();
  using Clock = std::chrono::steady_clock;
  const auto end = Clock::now() + SpareTime;
  int effort = 0;
  std::erase_if(waiting, [&](const Ref<PaintedSprite>& sprite) {
    if (!sprite) return true;
    const int own = sprite->Effort();
    // Of ten icons of effort 1, four are painted whatever the clock says, the later ones only
    // before end. A photo of effort 8 that comes first is painted too, as the count before it is
    // 0. What is put off keeps its order in waiting.
    if (own > 0 && hurries == 0 && effort >= LeastEffort && Clock::now() >= end) return false;
    effort += own;
    // A picture that fails is logged and leaves the list like a painted one, so it neither stops
    // the frame nor holds up the others.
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
  // Returns the place at once, painted or not. While a Hurry lives it paints here; the entry in
  // the queue stays, and PaintNow() later finds nothing to do.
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
  // Skips a room whose page was emptied while the sprite waited: the next Find() reserves and asks
  // again. isPainted_ is set before painting, so a picture that throws isn't tried again until it
  // gets another room.
  void PaintNow() final {
    if (!isPainted_ && SpriteAtlas().Has(place_)) isPainted_ = true, PaintInto(place_);
  }

 protected:
  // The room it takes in the atlas, which needn't be its Size(): the white one takes 4x4 and calls
  // itself 100x100.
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
  // Not a copy: the shape must stay where it is for as long as the sprite lives.
  const ShapePicture& shape_;
  Color tint_;
};

// A character of the colour font in the middle of a square.
class EmojiSprite final : public AtlasSprite {
 public:
  static constexpr int Side = 136;
  explicit EmojiSprite(std::string_view character) : character_(character) {}
  Vector2 Size() const override { return {Side, Side}; }
  Vector2Int Extent() const override { return {Side, Side}; }
  int Effort() const override { return 1; }

 private:
  // Starts from a transparent square and copies the character in by rows. One of 128x100 gets left
  // 4 and top 18; one larger than 136 loses what is over at the right or below. The source steps
  // by the full emoji.width even then.
  Pixels Paint() const override {
    Pixels result{{Side, Side}, std::vector<uint8_t>(size_t{Side} * Side * 4)};
    const EmojiPicture emoji = DrawEmoji(character_);
    const int width = std::min(emoji.width, Side), height = std::min(emoji.height, Side);
    const int left = (Side - width) / 2, top = (Side - height) / 2;
    for (int y = 0; y < height; ++y)
      std::copy_n(emoji.pixels.data() + y * emoji.width * 4, width * 4,
                  result.bytes.data() + ((top + y) * Side + left) * 4);
    return result;
  }
  std::string character_;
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

// The longer side in pixels. A larger file gets a texture of its own, a larger photo is refused.
constexpr int LargestInAtlas = 512;

// ---- files ----

class FileSprite final : public AtlasSprite {
 public:
  FileSprite(std::string path, Vector2Int size) : path_(std::move(path)), size_(size) {}
  Vector2 Size() const override { return {static_cast<float>(size_.x), static_cast<float>(size_.y)}; }
  Vector2Int Extent() const override { return size_; }
  // Grows with the area: 64x64 gives 1 + 0 = 1, and 512x512 gives 1 + 262144 / 18496 = 15.
  int Effort() const override { return 1 + size_.x * size_.y / (EmojiSprite::Side * EmojiSprite::Side); }

 private:
  Pixels Paint() const override { return PictureFile::Read(path_); }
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
    // The only place that fills the texture, at once and without the queue, so IsLost() has to
    // hold for a new one too.
    if (Gpu::IsThere() && texture_.IsLost()) texture_.Write(PictureFile::Read(path_).bytes.data()), texture_.Shrink();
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
  // 8 is twice LeastEffort: after one such photo, further pictures with an effort depend on the
  // spare time.
  int Effort() const override { return address_.starts_with("photos/things/") ? 1 : 8; }  // figures take longer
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
      // Told before the old texture dies, so that pointers kept from an earlier Find() count as
      // void.
      if (texture_) NoteLostTexture();
      texture_ = std::make_unique<Texture>(size.x, size.y);
    }
    if (texture_->IsLost()) Easel::Ask(*this);
    return {texture_.get()};
  }
  // May be queued several times, as Find() asks whenever the texture is lost; the first run paints
  // and the others return here.
  void PaintNow() override {
    if (!texture_->IsLost()) return;
    CameraPicture film(texture_->Width(), texture_->Height());  // ten times as large as the picture: it isn't kept
    texture_->Take(Photo::Take(address_, film), 0, 0);
  }

 private:
  std::string address_;
  std::unique_ptr<Texture> texture_;
};

// "photos/samurai 192x192" gives the name photos/samurai and a room of 192x192 in the atlas;
// without a size the photo follows the window.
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

// The order decides: a file wins over a shape of the same name, and an address that begins with a
// byte from 0x80 on is never looked up as a shape. "things/gem" becomes "photos/things/gem
// 160x160".
std::unique_ptr<Sprite> Make(std::string_view address) {
  if (address.starts_with("photos/")) return MakePhoto(address);
  if (address.starts_with("things/")) return MakePhoto("photos/" + std::string(address) + " 160x160");
  if (const std::string file = "pictures/" + std::string(address) + ".png"; ContentFiles::Has(file)) {
    const Vector2Int size = PictureFile::Read(file).size;
    if (std::max(size.x, size.y) > LargestInAtlas) return std::make_unique<LargeSprite>(file, size);
    return std::make_unique<FileSprite>(file, size);
  }
  if (!address.empty() && static_cast<uint8_t>(address[0]) >= 0x80) {
    if (address.find(' ') != address.npos || !HasEmoji(address)) Refuse(address);
    return std::make_unique<EmojiSprite>(address);
  }
  const size_t blank = address.find(' ');
  const ShapePicture* const shape = ShapePicture::Find(address.substr(0, blank));
  // "panel #c04040" has its blank at 5: the shape is panel, and the colour is read from 6 on.
  // Without a blank the default colour counts.
  const std::optional<Color> tint = blank == address.npos ? Color{} : ReadColorName(address.substr(blank + 1));
  if (!shape || !tint) Refuse(address);
  return std::make_unique<ShapeSprite>(*shape, *tint);
}

}  // namespace

Ref<Sprite> Sprite::Load(std::string_view address) {
  if (const auto found = loaded->find(address); found != loaded->end()) return Ref<Sprite>(found->second.get());
  // Make runs before the map takes anything, so a refused address leaves no entry and is tried
  // afresh next time.
  return Ref<Sprite>(loaded->emplace(address, Make(address)).first->second.get());
}

Ref<Sprite> Sprite::White() { return Ref<Sprite>(*white); }
void Sprite::MarkUsed(uint32_t sharedTextures) {
  // The bits 0b0101 mark pages 0 and 2; bits from SharedTextures on are ignored.
  for (size_t i = 0; i < SharedTextures; ++i)
    if (sharedTextures >> i & 1) SpriteAtlas().MarkUsed(i);
}
const Texture* Sprite::SharedTexture(size_t number) { return SpriteAtlas().Page(number); }
Sprite::Hurry::Hurry() { ++easel->hurries; }
Sprite::Hurry::~Hurry() { --easel->hurries; }
uint32_t Sprite::PlacesVersion() { return SpriteAtlas().Version() + lostTextures; }
void Sprite::NoteLostTexture() { ++lostTextures; }

}  // namespace engine
