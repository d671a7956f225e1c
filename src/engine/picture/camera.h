// A camera looks along its object's forward and draws what stands on its layers: into the window, or into a picture
// that a screen shows. Cameras with a picture are drawn first, then those of the window, lower orders below.
//
//   "Camera": {"fieldOfView": 40, "layers": ["Preview"], "picture": "podium", "background": "Clear"}
#pragma once
#include <optional>
#include <string_view>

#include "engine/base/component.h"
#include "engine/base/event.h"
#include "engine/content/layers.h"

namespace engine {

class Atmosphere;
class RenderTarget;
class Texture;

// What a camera draws for others to show. Both sides name it alike: "podium", or with its size in pixels
// "podium 512x768".
class CameraPicture final : public Asset {
 public:
  static Ref<CameraPicture> Load(std::string_view address);
  static std::optional<Vector2Int> SizeIn(std::string_view address);  // none when it only has a name
  CameraPicture(int width, int height);
  ~CameraPicture() override;

  Vector2Int Size() const { return size_; }
  void SetSize(int width, int height);
  // None before a camera drew it. Row 0 is the lowest, and colours are multiplied by their alpha already.
  const Texture* GetTexture() const;
  // Those of pages that are closed: together they would hold more than all the rest.
  static void LetUnusedRest();

 private:
  friend class WorldPainter;
  friend struct Photo;
  RenderTarget& Target();
  Vector2Int size_;
  std::unique_ptr<RenderTarget> target_;
  double lastUse_ = 0;
};

enum class Background { Sky, Color, Clear, Keep };  // Clear: nothing, to see through; Keep: what was drawn before
DESCRIBE_ENUM(Background, Sky, Color, Clear, Keep)

class Camera final : public Component {
 public:
  // The first that draws into the window; none while it is switched off.
  static Ref<Camera> Main();

  float fieldOfView = 50;  // degrees from the lower to the upper edge
  float nearest = 0.3f, farthest = 300;
  LayerMask layers = LayerMask::All();
  int order = 0;
  Ref<CameraPicture> picture;
  Background background = Background::Sky;
  Color color{0, 0, 0, 1};
  Ref<Atmosphere> atmosphere;  // a light of its own; else that of the world
  bool shadows = true;
  DESCRIBE(Camera, fieldOfView, nearest, farthest, layers, order, picture, background, color, atmosphere, shadows)

  // Raised while each camera draws, when its world is there: for others who put something into it.
  static Event<Camera&>& Drawing();

  // Pixels from the lower left corner of what it draws into; z is the distance ahead, negative behind the camera.
  Vector3 ToScreen(Vector3 worldPoint) const;
  Vector3 ToViewport(Vector3 worldPoint) const;  // the same, with 0 to 1 for the whole picture
  Vector3 ToWorld(Vector2 screenPoint, float ahead) const;
  Vector3 DirectionThrough(Vector2 screenPoint) const;  // from the camera's place

  Vector2Int PictureSize() const;
  Matrix ToView() const;  // x to the right, y up, z ahead
  Matrix ToClip() const;  // what shaders want: from the world to the corners of the picture, -1 to 1
};

}  // namespace engine
