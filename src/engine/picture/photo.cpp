#include "engine/picture/photo.h"

#include <algorithm>

#include "engine/content/templates.h"
#include "engine/picture/camera.h"
#include "engine/picture/gpu.h"
#include "engine/picture/world_painter.h"

namespace engine {

static constexpr int DarkRoom = 31;  // a layer that nobody else looks at

Photo Photo::Take(const std::string& address, Vector2Int size) {
  const size_t row = static_cast<size_t>(size.x) * 4, rows = static_cast<size_t>(size.y);
  Photo photo{size, std::vector<uint8_t>(row * rows)};
  if (!Gpu::IsThere()) return photo;

  const Ref<SceneObject> set = Instantiate(Templates::Get(address));
  const Ref<Camera> camera = set->GetInChildren<Camera>();
  CameraPicture film(size.x, size.y);
  set->SetLayerOfAll(DarkRoom);
  camera->layers = {1u << DarkRoom};
  camera->picture = Ref<CameraPicture>(film);
  WorldPainter::Draw(*camera);
  Destroy(set);

  Gpu::Read(film.Target(), photo.bytes.data());
  for (size_t low = 0, high = rows - 1; low < high; ++low, --high)
    std::swap_ranges(&photo.bytes[low * row], &photo.bytes[low * row] + row, &photo.bytes[high * row]);
  return photo;
}

}  // namespace engine
