/*
 * Loads and unloads scenes on request and shows how long each took, in an overlay drawn anew on
 * every update. The overlay's buttons call the commands, which change settings or start routines;
 * the routines report through statusMessage_ and loadTimesMs_, which the overlay reads the next
 * time it is drawn. isBusy_ keeps a scene button from starting a second load or unload while one
 * is under way. The sequential run goes through the same RoutineLoad as a single press.
 */
#include "devtools/loading/scene_test_loader_ui.h"

#include <algorithm>

#include "core/flag_guard.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/window.h"
#include "engine/screen/overlay.h"
#include "world/loading/map_scene_load_manager.h"
#include "world/loading/scene_loader.h"

COMPONENT(game::SceneTestLoaderUI)
COMPONENT(game::DuplicateColliderCleaner)

namespace game {
namespace {

constexpr Color Cyan{0, 1, 1}, Yellow{1, 0.92156863f, 0.015686275f}, Green{0, 1, 0}, Magenta{1, 0, 1};

bool IsLoadedByName(const std::string& scene) { return Scene::Find(scene) != nullptr; }

float MillisecondsSince(double start) { return static_cast<float>((Time::RealNow() - start) * 1000); }

}  // namespace

void SceneTestLoaderUI::OnCreated() {
  // Applies the configured settings at once, so that they hold before any button is pressed.
  ApplyThreadPriority();
  SyncIntervalToMapManager();
}

void SceneTestLoaderUI::OnUpdate() {
  // Moves a tenth of the way towards the newest value, so the FPS figure doesn't flicker. From
  // 0.020 with a new 0.030 it goes to 0.021.
  smoothedDeltaTime_ += (Time::PictureDelta() - smoothedDeltaTime_) * 0.1f;
  if (showOnGuiOverlay) DrawOverlay();
}

void SceneTestLoaderUI::SyncIntervalToMapManager() const {
  if (const auto maps = MapSceneLoadManager::Instance())
    maps->SetBackgroundSceneLoadIntervalSeconds(backgroundSceneLoadIntervalSeconds);
}

// ---- commands ----

void SceneTestLoaderUI::ToggleLoadMode() {
  currentLoadMode = currentLoadMode == LoadMode::SceneManager ? LoadMode::ContentCatalogue : LoadMode::SceneManager;
  statusMessage_ = Format("Mode: {0}", NameOf(currentLoadMode));
}

void SceneTestLoaderUI::CycleThreadPriority() {
  // Steps through the values 0 to 3 and wraps from 3 back to 0. A priority added to the enum would
  // need this 4 changed.
  backgroundPriority = static_cast<LoadingPriority>((static_cast<int>(backgroundPriority) + 1) % 4);
  ApplyThreadPriority();
  statusMessage_ = Format("Priority: {0}", NameOf(backgroundPriority));
}

void SceneTestLoaderUI::AdjustInterval(float delta) {
  // Never goes below 0, where the sequential run doesn't wait at all.
  backgroundSceneLoadIntervalSeconds = std::max(backgroundSceneLoadIntervalSeconds + delta, 0.0f);
  SyncIntervalToMapManager();
  statusMessage_ = Format("Interval set to: {0:F1}s", backgroundSceneLoadIntervalSeconds);
}

void SceneTestLoaderUI::StartSequentialLoadFromIndex1() {
  // Index 0 is left out of the run, so at least two names are needed.
  if (sceneNamesToTest.size() < 2) {
    statusMessage_ = "No scenes to load from Index 1!";
    return;
  }
  // Stops an earlier run first, so pressing again starts over and doesn't run two sequences side
  // by side.
  sequentialRoutine_.Stop();
  sequentialRoutine_ = StartRoutine(RoutineSequentialLoadFromIndex1());
}

void SceneTestLoaderUI::ToggleScene(std::string sceneName) {
  if (sceneName.empty() || isBusy_ || SceneLoader::IsSceneLoading(sceneName)) return;  // the game may be bringing it
  StartRoutine(IsSceneLoaded(sceneName) ? RoutineUnload(std::move(sceneName)) : RoutineLoad(std::move(sceneName)));
}

bool SceneTestLoaderUI::IsSceneLoaded(const std::string& sceneName) const {
  // A handle alone counts as loaded. RoutineLoad stores it before waiting, so in catalogue mode a
  // scene already reads as loaded while it is still coming in.
  return IsLoadedByName(sceneName) || catalogueHandles_.contains(sceneName);
}

// ---- loading ----

std::string SceneTestLoaderUI::Tag() const {
  return currentLoadMode == LoadMode::SceneManager ? "[SceneMgr]" : "[Catalogue]";
}

Task<> SceneTestLoaderUI::RoutineLoad(std::string sceneName) {
  // Mode, tag and priority are read before the first wait, because the overlay's buttons may
  // change them meanwhile. The final message then names what the load was started with.
  const bool byCatalogue = currentLoadMode == LoadMode::ContentCatalogue;
  const std::string tag = Tag();
  const auto priority = NameOf(backgroundPriority);
  // Lives as long as the coroutine's body, so the flag is let go after a failure as well.
  const FlagGuard busy(isBusy_);
  ApplyThreadPriority();
  statusMessage_ = Format("{0} Loading {1}... ({2})", tag, sceneName, priority);
  const double start = Time::RealNow();
  bool isThere = false;
  try {
    const auto load = Scenes::Load(sceneName);
    if (byCatalogue) catalogueHandles_[sceneName] = load;
    co_await load->Done();
    // Reached only if neither the call nor the wait threw, so the code below can tell success from
    // failure outside the handler.
    isThere = true;
  } catch (const std::exception&) {  // told below
  }
  if (isThere) {
    loadTimesMs_[sceneName] = MillisecondsSince(start);
    statusMessage_ = Format("{0} Loaded {1} in {2:F1} ms ({3})", tag, sceneName, loadTimesMs_[sceneName], priority);
  } else {
    // Takes back the handle stored before the wait; otherwise IsSceneLoaded would go on saying
    // yes. In the other mode there is nothing to erase, which does no harm.
    catalogueHandles_.erase(sceneName);
    statusMessage_ = Format("{0} Failed to load {1}!", tag, sceneName);
  }
}

Task<> SceneTestLoaderUI::RoutineUnload(std::string sceneName) {
  const bool byCatalogue = currentLoadMode == LoadMode::ContentCatalogue;
  const std::string tag = Tag();
  // In catalogue mode only scenes with a handle here may be unloaded, so one that the game itself
  // brought in is refused.
  if (byCatalogue && !catalogueHandles_.contains(sceneName)) {
    statusMessage_ = Format("{0} No valid handle found for {1}!", tag, sceneName);
    co_return;
  }
  // Having a handle isn't enough, as the scene may not have arrived yet.
  if (!IsLoadedByName(sceneName)) {
    statusMessage_ = Format("{0} Failed to unload {1}!", tag, sceneName);
    co_return;
  }
  // Taken only after both refusals, which change nothing and don't wait.
  const FlagGuard busy(isBusy_);
  statusMessage_ = Format("{0} Unloading {1}...", tag, sceneName);
  const double start = Time::RealNow();
  co_await Scenes::Unload(sceneName);
  // Done in either mode: a scene loaded through the catalogue can be unloaded by name, and its
  // handle must not outlive it.
  catalogueHandles_.erase(sceneName);
  statusMessage_ = Format("{0} Unloaded {1} in {2:F1} ms", tag, sceneName, MillisecondsSince(start));
}

Task<> SceneTestLoaderUI::RoutineSequentialLoadFromIndex1() {
  statusMessage_ = "Starting sequential load (Index 1+)...";
  // A copy, so the loop's indices and names stay valid across the waits, whatever happens to the
  // list.
  const std::vector<std::string> names = sceneNamesToTest;
  for (size_t i = 1; i < names.size(); ++i) {
    // Skipped before the wait, so scenes already there cost no interval.
    if (names[i].empty() || IsSceneLoaded(names[i])) continue;
    if (backgroundSceneLoadIntervalSeconds > 0) {
      statusMessage_ = Format("Waiting {0:F1}s before loading {1}...", backgroundSceneLoadIntervalSeconds, names[i]);
      co_await Seconds(backgroundSceneLoadIntervalSeconds);
    }
    // Asked again because the scene may have been loaded, or begun loading, during the wait.
    if (!IsSceneLoaded(names[i]) && !SceneLoader::IsSceneLoading(names[i])) co_await RoutineLoad(names[i]);
  }
  statusMessage_ = "Sequential load completed!";
}

// ---- on the screen ----

void SceneTestLoaderUI::DrawOverlay() {
  // Sizes are meant for a height of 1080: 2160 gives 2, while 400 would give 0.37 and is raised to
  // 0.5 to stay legible.
  const float scale = std::max(static_cast<float>(Window::Size().y) / 1080, 0.5f);
  const auto size = [&](int smaller) { return RoundHalfToEven<int>(scale * static_cast<float>(fontSize - smaller)); };
  const float margin = 20 * scale, width = 400 * scale, height = 40 * scale;
  // The button is drawn and its press answered in the same call, so there are no handlers to
  // remove. It comes before the early return, or a hidden panel could not be shown again.
  if (Overlay::Button({margin, margin, width * 0.4f, height}, isPanelHidden_ ? "Show Test UI" : "Hide Test UI",
                      {.size = size(2), .bold = true}))
    isPanelHidden_ = !isPanelHidden_;
  if (isPanelHidden_) return;
  float y = margin + height + 5 * scale;
  // The lower bound avoids dividing by zero before any time has been gathered, and caps the figure
  // at 10000.
  Overlay::Box({margin, y, width, height}, Format("FPS: {0:F1}", 1 / std::max(smoothedDeltaTime_, 0.0001f)),
               {.size = size(4)});
  y += height * 1.1f;
  Overlay::Box({margin, y, width, height * 1.8f}, "Status: " + statusMessage_, {.size = size(4)});
  y += height * 1.9f;
  DrawSettings({margin, y, width, height}, scale);
}

void SceneTestLoaderUI::DrawSettings(Rect row, float scale) {
  const int buttonSize = RoundHalfToEven<int>(scale * static_cast<float>(fontSize - 2));
  // Places a button by shares of the row's width. Two of 0.49, at 0 and 0.51, leave a gap of 0.02
  // between them.
  const auto button = [&](float from, float part, const std::string& text, Color color) {
    return Overlay::Button({row.x + row.width * from, row.y, row.width * part, row.height}, text,
                           {.color = color, .size = buttonSize, .bold = true});
  };
  if (button(0, 0.49f, Format("Mode: {0}", NameOf(currentLoadMode)),
             currentLoadMode == LoadMode::ContentCatalogue ? Cyan : Yellow))
    ToggleLoadMode();
  if (button(0.51f, 0.49f, Format("Priority: {0}", NameOf(backgroundPriority)),
             backgroundPriority == LoadingPriority::Low ? Green : Magenta))
    CycleThreadPriority();
  row.y += row.height + 8 * scale;
  Overlay::Label({row.x, row.y, row.width * 0.5f, row.height},
                 Format("Interval: {0:F1}s", backgroundSceneLoadIntervalSeconds),
                 {.color = Yellow, .size = RoundHalfToEven<int>(scale * static_cast<float>(fontSize)), .bold = true});
  if (button(0.52f, 0.22f, "-0.5s", {})) AdjustInterval(-0.5f);
  if (button(0.76f, 0.22f, "+0.5s", {})) AdjustInterval(0.5f);
  row.y += row.height + 8 * scale;
  // Read once, so label and colour agree. The button works during a run too, and then restarts it.
  const bool isRunning = sequentialRoutine_.IsRunning();
  if (Overlay::Button({row.x, row.y, row.width, row.height * 1.2f},
                      isRunning ? "Loading Index 1+..." : "▶ Start Load Scenes (Index 1+)",
                      {.color = isRunning ? Cyan : Green, .size = buttonSize, .bold = true}))
    StartSequentialLoadFromIndex1();
  row.y += row.height * 1.3f + 10 * scale;
  DrawScenes(row, scale);
}

void SceneTestLoaderUI::DrawScenes(Rect row, float scale) {
  const int size = RoundHalfToEven<int>(scale * static_cast<float>(fontSize - 2));
  if (sceneNamesToTest.empty())
    return Overlay::Label(
        row, "No scenes configured in Inspector!",
        {.color = Yellow, .size = RoundHalfToEven<int>(scale * static_cast<float>(fontSize)), .bold = true});
  // Empty names are passed over without taking up a row, but the index shown is still that of the
  // list, matching the one the sequential run uses.
  for (size_t i = 0; i < sceneNamesToTest.size(); ++i) {
    const std::string& name = sceneNamesToTest[i];
    if (name.empty()) continue;
    if (Overlay::Button(row, Format("[Idx {0}] {1} : {2}", i, name, StateOf(name)),
                        {.color = IsSceneLoaded(name) ? Green : Color{}, .size = size, .bold = true}))
      ToggleScene(name);
    row.y += row.height + 6 * scale;
  }
}

std::string SceneTestLoaderUI::StateOf(const std::string& sceneName) const {
  if (!IsSceneLoaded(sceneName)) return "[OFFLINE]";
  // Only RoutineLoad notes times, so a scene brought in by the game shows "N/A" unless this tool
  // has loaded it before; unloading doesn't erase the time.
  const auto time = loadTimesMs_.find(sceneName);
  return Format("[LOADED] ({0})", time == loadTimesMs_.end() ? "N/A" : Format("{0:F0}ms", time->second));
}

// All three commands end here: they log a warning and leave the scene untouched. The owner's scene
// decides only which warning is given.
void DuplicateColliderCleaner::Refuse() const {
  if (Owner().GetScene())
    Log::Warning("DuplicateColliderCleaner: cleaning up a scene works only in the editor.");
  else
    Log::Warning("DuplicateColliderCleaner requires a loaded scene.");
}

}  // namespace game
