/*
 * Picks what a camera sees, or what may throw a shadow into its view, and draws it with one call
 * for each mesh and range of lists. Gather takes the mesh renderers and the requests of DrawCopies
 * through Add, which sorts packed copies into the lists of their mesh's batch. Send then joins all
 * lists into one buffer and notes where each begins. Draw relies on those positions, so it has to
 * come after Gather.
 */
#include "engine/picture/scenery.h"

#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/picture/window.h"

namespace engine {
namespace {

constexpr float SmallestSeen = 0.0012f;  // of the distance: some pixels on a phone
constexpr float FarRadius = 0.009f;      // of the picture's height; what is no thicker is as round with eight sides

float LengthOf(const Matrix& place, int axis) {
  const float* const column = place.m + 4 * axis;
  return Vector3{column[0], column[1], column[2]}.Length();
}
// Rounds to the nearest and holds to the range: 0.5 gives 128, anything above 1 gives 255.
uint8_t Byte(float part) { return static_cast<uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }

// The space that a camera or the sun sees.
class Space {
 public:
  // Each pair of planes is the matrix's last row plus and minus the row of one axis. They are
  // scaled to unit normals, so that Holds can compare a distance with a radius in world units.
  explicit Space(const Matrix& toClip) {
    const float* const m = toClip.m;
    for (size_t i = 0; i < planes_.size(); ++i) {
      const size_t axis = i / 2;
      const float side = i % 2 ? -1.0f : 1.0f;
      Vector4& plane = planes_[i];
      plane = {m[3] + side * m[axis], m[7] + side * m[4 + axis], m[11] + side * m[8 + axis],
               m[15] + side * m[12 + axis]};
      plane = plane * (1 / Vector3{plane.x, plane.y, plane.z}.Length());
    }
  }
  // False only if the ball lies wholly behind one plane. Near a corner a ball outside may still
  // pass, which costs a copy but loses nothing.
  bool Holds(Vector3 center, float radius) const {
    return std::ranges::all_of(planes_, [&](const Vector4& p) { return Dot({p.x, p.y, p.z}, center) + p.w > -radius; });
  }

 private:
  std::array<Vector4, 6> planes_;
};

struct Request {  // of DrawCopies
  Ref<Mesh> mesh;
  Ref<Material> material;
  // Copied, since the caller's span need not outlast the call.
  std::vector<Matrix> places;
  int layer;
};
PerRun<std::vector<Request>> requests;
PerRun<int64_t> requestsFrame;
const Loop::Joined forget(Stage::Draw, DrawOrder::Present, [] { requests->clear(); });

// The order decides: a look that is both fading and windowed counts as fading, and water stays
// water whatever its alpha.
Scenery::List ListFor(const Ref<Material>& material, const Look& look) {
  if (material && material->GetSurface() == Surface::Water) return Scenery::Water;
  if (look.color.a < 0.995f) return Scenery::Fading;
  if (look.window > 0.005f) return Scenery::Windowed;
  return look.outline * look.outlineWidth > 0 ? Scenery::Outlined : Scenery::Plain;
}

}  // namespace

void DrawCopies(Ref<Mesh> mesh, Ref<Material> material, std::span<const Matrix> places, int layer) {
  if (!mesh || !Gpu::IsThere()) return;
  if (std::exchange(*requestsFrame, Time::Frame()) != Time::Frame()) requests->clear();  // that frame wasn't drawn
  requests->push_back({mesh, material, {places.begin(), places.end()}, layer});
}

class Scenery::View {
 public:
  View(const Camera& camera, const Matrix& toShadow)
      : eye(camera.Owner().Position()),
        zoom(0.5f / std::tan(camera.fieldOfView / 2 * DegreesToRadians)),
        seen(camera.ToClip()),
        lit(toShadow),
        sunWay(Vector3{toShadow.m[2], toShadow.m[6], toShadow.m[10]}.Normalized()),
        shadows(camera.shadows) {}
  Vector3 eye;
  // With a view of 60 degrees this is 0.87, so a unit ten units away covers 0.087 of the height.
  float zoom;  // so many picture heights is a unit that is one unit away
  Space seen, lit;
  Vector3 sunWay;
  bool shadows;
  Ref<Mesh> ball = Mesh::Load("sphere 8"), smallBall = Mesh::Load("sphere 6");

  Mesh& Seen(Mesh& mesh, const Matrix& place, float distance) const;
  bool IsShadowSeen(Vector3 center, float radius) const;
  Mesh* Caster(Mesh& mesh, float radius) const;
};

Mesh& Scenery::View::Seen(Mesh& mesh, const Matrix& place, float distance) const {
  Mesh& simple = mesh.FromAfar();
  if (&simple == &mesh) return mesh;
  std::array<float, 3> sizes{LengthOf(place, 0), LengthOf(place, 1), LengthOf(place, 2)};
  std::ranges::sort(sizes);  // the middle one says how thick a limb is, and how wide a disc
  // With a middle size of 0.1 and a zoom of 0.87 the simple mesh serves from about 4.8 units on.
  return sizes[1] / 2 * zoom < FarRadius * distance ? simple : mesh;
}

// What stands behind the camera may throw its shadow before it.
bool Scenery::View::IsShadowSeen(Vector3 center, float radius) const {
  constexpr float Raised = 3, LeastFall = 0.08f;  // arms and heads are no longer on the ground; the sun may stand low
  // The shadow's path is enclosed in one ball, half its length down the sun's way. With radius 0.5
  // and the sun overhead the length is 4, so the ball lies 2 lower with radius 2.5. The least fall
  // keeps the length finite when the sun is level.
  const float length = (2 * radius + Raised) / std::max(-sunWay.y, LeastFall);
  return lit.Holds(center, radius) && seen.Holds(center + sunWay * (length / 2), radius + length / 2);
}

// The sun's picture is coarse: there solids are balls, and the smallest are nothing.
Mesh* Scenery::View::Caster(Mesh& mesh, float radius) const {
  constexpr float Ball = 0.7f, SmallBall = 0.3f, Nothing = 0.05f;
  // Large solids and all that is not solid keep their own far shape. Null means that no shadow is
  // drawn.
  if (!mesh.IsSolid() || radius >= Ball) return &mesh.FromAfar();
  return radius < Nothing ? nullptr : radius < SmallBall ? smallBall.Get() : ball.Get();
}

// ---- gathering ----

void Scenery::Gather(const Camera& camera, const Matrix& toShadow) {
  const View view(camera, toShadow);
  Begin();
  for (Component* component = FirstOfType(TypeOf<MeshRenderer>()); component; component = NextOfType(*component)) {
    const auto& renderer = static_cast<const MeshRenderer&>(*component);
    Mesh* const mesh = renderer.GetMesh().Get();
    if (!mesh || !renderer.IsDrawn() || !camera.layers.Has(renderer.Owner().Layer())) continue;
    Add(view, *mesh, renderer.GetMaterial(), renderer.ToWorld(), renderer.CastsShadow(),
        [&] { return renderer.GetLook(); });
  }
  for (const Request& request : *requests) {
    if (!request.mesh || !camera.layers.Has(request.layer)) continue;
    const Look look = request.material ? request.material->GetLook() : Look{};
    for (const Matrix& place : request.places)
      Add(view, *request.mesh, request.material, place, true, [&] { return look; });
  }
  Send();
}

// The look is asked for only after the tests of size and sight, so what is culled doesn't cost
// one. The radius is half the box's diagonal times the greatest scale, which encloses the mesh
// however it is turned. With radius 0.06 it is too small to be seen from 50 units on, but may
// still cast a shadow.
template <class GetLook>
void Scenery::Add(const View& view, Mesh& mesh, Ref<Material> material, const Matrix& place, bool casts,
                  const GetLook& getLook) {
  const Bounds& bounds = mesh.GetBounds();
  const Vector3 center = place.Point(bounds.Center());
  const float scale = std::max({LengthOf(place, 0), LengthOf(place, 1), LengthOf(place, 2)});
  const float radius = bounds.Size().Length() * 0.5f * scale, distance = Distance(center, view.eye);
  const bool isSeen = radius > SmallestSeen * distance && view.seen.Holds(center, radius);
  const bool mayCast = casts && view.shadows && view.IsShadowSeen(center, radius);
  if (!isSeen && !mayCast) return;

  const Look look = getLook();
  if (look.color.a <= 0) return;
  const List list = ListFor(material, look);
  // A windowed copy carries what its window leaves in place of its alpha.
  const Copy copy = Pack(place, look, list == Windowed ? 1 - look.window : look.color.a);
  if (isSeen) {
    Mesh& seen = view.Seen(mesh, place, distance);
    BatchOf(seen).lists[list].push_back(copy);
    constexpr float Finger = 0.09f, Arm = 0.36f;  // whose halo is none, and round
    if (look.halo > 0 && list == Outlined && radius > Finger)
      BatchOf(radius < Arm && mesh.IsSolid() ? *view.ball : seen).lists[Haloed].push_back(copy);
  }

  constexpr float Grass = 0.7f;
  if (!mayCast || list == Water || look.color.a < 0.4f || (look.sway > 0 && radius < Grass)) return;
  if (Mesh* const caster = view.Caster(mesh, radius)) BatchOf(*caster).lists[Casters].push_back(copy);
}

// Turns the column-wise matrix into its first three rows; the fourth isn't sent. A byte holds only
// 0 to 1, so flash, glow and sway are halved to reach up to 2, and the outline is multiplied by 4,
// which ends at 0.25 but has finer steps. Shaders have to undo the same factors.
Scenery::Copy Scenery::Pack(const Matrix& place, const Look& look, float alpha) {
  const float* const m = place.m;
  return {{m[0], m[4], m[8], m[12], m[1], m[5], m[9], m[13], m[2], m[6], m[10], m[14]},
          {Byte(look.color.r), Byte(look.color.g), Byte(look.color.b), Byte(alpha)},
          {Byte(look.flash / 2), Byte(look.rim * look.rimAmount), Byte(look.glow / 2), Byte(look.gloss)},
          {Byte(look.outlineWidth * look.outline * 4), Byte(look.sway / 2), Byte(look.mottle), Byte(look.ripples)},
          {Byte(look.ink.r), Byte(look.ink.g), Byte(look.ink.b), Byte(look.ink.a)}};
}

// ---- batches ----

void Scenery::Begin() {
  for (Batch& batch : batches_)
    for (auto& list : batch.lists) list.clear();
  used_ = 0;
}

Scenery::Batch& Scenery::BatchOf(Mesh& mesh) {
  // The number kept in the mesh is only a hint, perhaps from an earlier gathering or another
  // Scenery, so it counts only if that batch is in use and names this mesh. A new batch may move
  // the others: hold no returned reference over another call.
  if (mesh.batch_ < used_ && batches_[mesh.batch_].mesh == &mesh) return batches_[mesh.batch_];
  if (used_ == batches_.size()) batches_.emplace_back();
  mesh.batch_ = used_;
  Batch& batch = batches_[used_++];
  batch.mesh = &mesh;
  return batch;
}

void Scenery::Send() {
  all_.clear();
  for (size_t i = 0; i < used_; ++i)
    for (size_t list = 0; list < ListCount; ++list) {
      // Lists of a batch follow each other in the order of the enum, which lets Draw take
      // neighbours in one call. With 3 outlined and 2 plain copies in the first batch, they begin
      // at 0 and 3, and the fading ones at 5.
      const std::vector<Copy>& copies = batches_[i].lists[list];
      batches_[i].first[list] = all_.size();
      all_.insert(all_.end(), copies.begin(), copies.end());
    }
  buffer_.SetVertices(all_);
}

bool Scenery::Has(List list) const {
  return std::any_of(batches_.begin(), batches_.begin() + static_cast<std::ptrdiff_t>(used_),
                     [list](const Batch& batch) { return !batch.lists[list].empty(); });
}

void Scenery::Draw(DrawCall call, List first, List last) {
  call.copies = &buffer_;
  for (size_t i = 0; i < used_; ++i) {
    const Batch& batch = batches_[i];
    call.firstCopy = batch.first[first];
    // From Outlined to Plain in that example: 3 + 2 - 0 = 5 copies. The first list must not come
    // after the last, and all lists between them are drawn too.
    call.copyCount = batch.first[last] + batch.lists[last].size() - call.firstCopy;
    if (!call.copyCount) continue;
    call.vertices = &batch.mesh->Buffer();
    Gpu::Draw(call);
  }
}

}  // namespace engine
