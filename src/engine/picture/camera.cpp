/*
 * Keeps the pictures that cameras draw into, and converts places between the world, the view and
 * the screen. Pictures are shared by name, and their render target is made only when something is
 * drawn. The conversions rest on the owner's position and rotation and on Reach, the half width
 * and height of the view one unit ahead, so they must agree on it to stay inverses of each other.
 */
#include "engine/picture/camera.h"

#include <charconv>
#include <map>

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/atmosphere.h"
#include "engine/picture/gpu.h"
#include "engine/picture/sprite.h"
#include "engine/picture/window.h"

COMPONENT(engine::Camera)

namespace engine {

// ---- pictures ----

static PerRun<std::map<std::string, std::unique_ptr<CameraPicture>, std::less<>>> pictures;

// A name without a space has no size. Otherwise the width is read from behind the space up to the
// x and the height from behind it; sides outside 1 to 4096 throw.
std::optional<Vector2Int> CameraPicture::SizeIn(std::string_view address) {
  const size_t space = address.find(' ');
  if (space == address.npos) return {};
  Vector2Int size;
  const char* const end = address.data() + address.size();
  const auto width = std::from_chars(address.data() + space + 1, end, size.x);
  if (width.ec == std::errc() && width.ptr != end && *width.ptr == 'x') std::from_chars(width.ptr + 1, end, size.y);
  if (size.x <= 0 || size.y <= 0 || size.x > 4096 || size.y > 4096)
    throw JsonError(": \"" + std::string(address) + "\" should be a name and a size, as in \"podium 512x768\"");
  return size;
}

// The key is the name without the size, so "podium" and "podium 512x768" share one picture,
// whichever is asked for first. A later size changes it, a later plain name leaves it as it is.
Ref<CameraPicture> CameraPicture::Load(std::string_view address) {
  const std::string_view name = address.substr(0, address.find(' '));
  const auto found = pictures->find(name);
  if (found == pictures->end()) {
    const Vector2Int size = SizeIn(address).value_or(Vector2Int{512, 512});
    return pictures->emplace(name, std::make_unique<CameraPicture>(size.x, size.y)).first->second.get();
  }
  if (const auto size = SizeIn(address)) found->second->SetSize(size->x, size->y);
  return found->second.get();
}

CameraPicture::CameraPicture(int width, int height) : size_{width, height} {}
CameraPicture::~CameraPicture() = default;

// Drops the target of the old size, so GetTexture gives none until Target makes a new one.
void CameraPicture::SetSize(int width, int height) {
  if (size_ == Vector2Int{width, height}) return;
  size_ = {width, height};
  if (!target_) return;
  target_.reset();
  Sprite::NoteLostTexture();
}

const Texture* CameraPicture::GetTexture() const { return target_ ? &target_->Picture() : nullptr; }

RenderTarget& CameraPicture::Target() {
  if (!target_) target_ = std::make_unique<RenderTarget>(size_.x, size_.y, RenderTarget::Holds::ColorAndDepth, 4);
  lastUse_ = Time::RealNow();
  return *target_;
}

// Counts from the last call of Target, in real time. The target object stays, so GetTexture still
// returns its texture.
void CameraPicture::LetUnusedRest() {
  constexpr double Unused = 10;  // seconds
  for (const auto& [name, picture] : *pictures)
    if (picture->target_ && Time::RealNow() > picture->lastUse_ + Unused) picture->target_->Rest();
}

// ---- cameras ----

Ref<Camera> Camera::Main() {
  Ref<Camera> main;
  for (Component* component = FirstOfType(TypeOf<Camera>()); component; component = NextOfType(*component)) {
    // Of cameras with equal order the first one met stays, because only a lower order replaces it.
    auto& camera = static_cast<Camera&>(*component);
    if (camera.IsRunning() && !camera.picture && (!main || camera.order < main->order)) main = Ref<Camera>(camera);
  }
  return main;
}

Event<Camera&>& Camera::Drawing() {
  static auto& event = *new Event<Camera&>;
  return event;
}

Vector2Int Camera::PictureSize() const { return picture ? picture->Size() : Window::Size(); }

Matrix Camera::ToView() const {
  // The scale is left out, so a scaled owner doesn't distort the view.
  return Matrix::Placement(Owner().Position(), Owner().Rotation(), Vector3::One()).Inverse();
}

// How far the picture reaches to the right and up, one unit ahead.
static Vector2 Reach(const Camera& camera) {
  const Vector2Int size = camera.PictureSize();
  // At 90 degrees this is tan 45 = 1; a picture of 1600x800 then reaches 2 to the right.
  const float up = std::tan(std::clamp(camera.fieldOfView, 1.0f, 170.0f) * 0.5f * DegreesToRadians);
  return {up * static_cast<float>(size.x) / static_cast<float>(std::max(size.y, 1)), up};
}

Matrix Camera::ToClip() const {
  const Vector2 reach = Reach(*this);
  const float depth = farthest - nearest;
  // The fourth coordinate becomes the distance ahead. After division by it, depth is -1 at nearest
  // and 1 at farthest, so the two must differ.
  const Matrix projection{{1 / reach.x, 0, 0, 0, 0, 1 / reach.y, 0, 0, 0, 0, (farthest + nearest) / depth, 1, 0, 0,
                           -2 * farthest * nearest / depth, 0}};
  return projection * ToView();
}

Vector3 Camera::ToViewport(Vector3 worldPoint) const {
  const Vector3 seen = Owner().Rotation().Inverse() * (worldPoint - Owner().Position());
  const Vector2 reach = Reach(*this);
  // The absolute value keeps left and right unmirrored behind the camera, and the lower limit
  // prevents a division by zero. The returned z keeps its sign.
  const float ahead = std::max(std::abs(seen.z), 1e-6f);
  return {0.5f + 0.5f * seen.x / (reach.x * ahead), 0.5f + 0.5f * seen.y / (reach.y * ahead), seen.z};
}

Vector3 Camera::ToScreen(Vector3 worldPoint) const {
  const Vector3 part = ToViewport(worldPoint);
  const Vector2Int size = PictureSize();
  return {part.x * static_cast<float>(size.x), part.y * static_cast<float>(size.y), part.z};
}

// With a reach of 2 and a width of 1600, x = 1200 becomes 0.5, which is 5 to the right at 5 ahead.
// The distance counts along the camera's forward, not along the slanted ray.
Vector3 Camera::ToWorld(Vector2 screenPoint, float ahead) const {
  const Vector2Int size = PictureSize();
  const Vector2 reach = Reach(*this);
  const float x = screenPoint.x / static_cast<float>(size.x) * 2 - 1,
              y = screenPoint.y / static_cast<float>(size.y) * 2 - 1;
  return Owner().Position() + Owner().Rotation() * Vector3{x * reach.x * ahead, y * reach.y * ahead, ahead};
}

Vector3 Camera::DirectionThrough(Vector2 screenPoint) const {
  return (ToWorld(screenPoint, 1) - Owner().Position()).Normalized();
}

}  // namespace engine
