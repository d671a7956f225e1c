/*
 * Makes a template's objects, draws them with the camera found among them onto a film, and
 * destroys them again.
 */
#include "engine/picture/photo.h"

#include "engine/content/templates.h"
#include "engine/picture/camera.h"
#include "engine/picture/gpu.h"
#include "engine/picture/sprite.h"
#include "engine/picture/world_painter.h"

namespace engine {

static constexpr int DarkRoom = 31;  // a layer that nobody else looks at

RenderTarget& Photo::Take(const std::string& address, CameraPicture& film) {
  const Ref<SceneObject> set = Instantiate(Templates::Get(address));
  const Ref<Camera> camera = set->GetInChildren<Camera>();
  set->SetLayerOfAll(DarkRoom);
  camera->layers = {1u << DarkRoom};
  camera->picture = Ref<CameraPicture>(film);
  const Sprite::Hurry hurry;
  WorldPainter::Draw(*camera);
  Destroy(set);
  Gpu::DrawTo(nullptr);
  return film.Target();
}

// The film is kept between calls and made anew only when the size differs, so a target returned
// earlier is drawn over or gone after the next call.
RenderTarget& Photo::Take(const std::string& address, Vector2Int size) {
  static auto& film = *new std::unique_ptr<CameraPicture>;
  if (!film || film->Size() != size) film = std::make_unique<CameraPicture>(size.x, size.y);
  return Take(address, *film);
}

}  // namespace engine
