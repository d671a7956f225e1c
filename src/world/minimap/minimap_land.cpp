/*
 * Fills one area of the map with a picture of a land, painted on a worker from the land's scene.
 * OnStarted stretches the land's image and its clouds over the area and hides both. OnUpdate shows
 * the clouds while their object is active; once it is not, it starts Draw, a single time for this
 * land. The lands share one cloud picture and one flag that keeps two of them from drawing at
 * once.
 */
#include "world/minimap/minimap_land.h"

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/waiting.h"
#include "engine/content/scenes.h"
#include "engine/screen/image.h"
#include "world/minimap/land_survey.h"
#include "world/minimap/paper_sprite.h"
#include "world/minimap/static_minimap_controller.h"

COMPONENT(game::MinimapLand)

namespace game {
namespace {

constexpr float PixelsPerMetre = 3.2f;
constexpr Vector2Int CloudsSize{640, 640};

// The same for all lands.
struct Clouds {
  bool isAsked = false;
  std::unique_ptr<PaperSprite> picture;
};
PerRun<Clouds> cloudsOfAll;

// The flag is raised before the wait, so lands that update while the worker still draws do not ask
// for a second picture.
Task<> DrawCloudsOfAll() {
  cloudsOfAll->isAsked = true;
  PaperPicture drawing = co_await OnWorker([] { return DrawClouds(CloudsSize); });
  cloudsOfAll->picture = std::make_unique<PaperSprite>(std::move(drawing));
}

void Show(const Ref<Image>& image, const std::unique_ptr<PaperSprite>& picture) {
  image->SetSprite(Ref<Sprite>(picture.get()));
  image->SetEnabled(true);
}

// One land after the other: the ink of each takes some twenty megabytes while it dries.
PerRun<bool> isSomebodyDrawing;
// Frees the turn in the destructor, so that Draw gives it back on its early return too.
struct Turn {
  Turn() { *isSomebodyDrawing = true; }
  ~Turn() { *isSomebodyDrawing = false; }
};

// The anchors sit on the two corners and the element adds no size of its own, so it follows the
// map picture at whatever size that has.
void Cover(const Ref<SceneObject>& element, const MinimapData& map, Vector2 from, Vector2 to) {
  RectTransform& rect = *RectTransform::Of(*element);
  rect.SetAnchors(map.GetNormalizedPosition({from.x, 0, from.y}), map.GetNormalizedPosition({to.x, 0, to.y}));
  rect.SetAnchoredPosition({});
  rect.SetSizeDelta({});
}

}  // namespace

MinimapLand::MinimapLand() = default;
MinimapLand::~MinimapLand() = default;

void MinimapLand::OnStarted() {
  const auto minimap = StaticMinimapController::Instance();
  if (!minimap || !minimap->GetMap()) return;
  Cover(Owner(), *minimap->GetMap(), from, to);
  Get<Image>()->SetEnabled(false);
  if (!clouds) return;
  Cover(clouds, *minimap->GetMap(), from, to);
  clouds->Get<Image>()->SetEnabled(false);
}

void MinimapLand::OnUpdate() {
  if (!Gpu::IsThere()) return;
  if (clouds && clouds->IsActive()) return ShowClouds();
  if (isAsked_ || *isSomebodyDrawing || !Scenes::Exists(scene)) return;
  isAsked_ = true;
  Start(Draw());
}

void MinimapLand::ShowClouds() {
  if (!cloudsOfAll->isAsked) Start(DrawCloudsOfAll());
  const auto image = clouds->Get<Image>();
  if (cloudsOfAll->picture && !image->IsEnabled()) Show(image, cloudsOfAll->picture);
}

Task<> MinimapLand::Draw() {
  // The component may be gone when the worker is done, so self is checked before any member is
  // touched again. For the same reason the worker gets its own copy of the scene's name.
  const Ref<MinimapLand> self(this);
  const Turn turn;
  const auto draw = [scene = scene] { return DrawLand(LandSurvey::Read(scene), PixelsPerMetre); };
  PaperPicture drawing = co_await OnWorker(draw);
  if (!self) co_return;
  picture_ = std::make_unique<PaperSprite>(std::move(drawing));
  Show(Get<Image>(), picture_);
}

}  // namespace game
