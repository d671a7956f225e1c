#include "engine/picture/sprite.h"

#include <memory>

#include "engine/base/per_run.h"
#include "engine/picture/gpu.h"

namespace engine {
namespace {

class WhiteSprite : public Sprite {
 public:
  Vector2 Size() const override { return {100, 100}; }
  Place Find() override {
    if (texture_.IsLost()) {
      const uint32_t white = ~0u;
      texture_.Write(&white);
    }
    return {&texture_};
  }

 private:
  Texture texture_{1, 1};
};
PerRun<WhiteSprite> white;

Sprite::Maker& TheMaker() {
  static Sprite::Maker maker = nullptr;
  return maker;
}

}  // namespace

Ref<Sprite> Sprite::Load(std::string_view address) { return TheMaker() ? TheMaker()(address) : Ref<Sprite>(*white); }
void Sprite::SetMaker(Maker maker) { TheMaker() = maker; }

}  // namespace engine
