/*
 * Loads scenes in coroutines that spread the work over frames. Load starts Run, which wraps Build:
 * a worker reads the file, then shapes, fields and checks follow in that order, and only then do
 * the objects enter the scene and wake. All loads draw on one shared Slice of time. Run keeps a
 * failure for Done to throw again. CheckAllContent goes through the same building steps without
 * pause and without a scene.
 */
#include "engine/content/scenes.h"

#include "engine/base/life.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"

namespace engine {
namespace {

PerRun<LoadingPriority> priority(LoadingPriority::BelowNormal);

std::string FileOf(std::string_view name) { return "scenes/" + std::string(name) + ".json"; }

// The time that all loads together may take of a frame. Without haste they leave two frames of three alone.
struct Slice {
  int64_t number = 0;
  double end = 0;

  // The first load to ask in a frame sets the end for all that ask after it. With 0.004 and a
  // first call at 10.000 seconds, everyone stops at 10.004.
  bool IsOver() {
    // In seconds, indexed by LoadingPriority, so the order must be that of the enum.
    constexpr double Share[] = {0.002, 0.004, 0.01, 0.05};
    if (*priority == LoadingPriority::Low && Time::Frame() % 3) return true;
    // In haste of a picture: a long one has more frames, which would make the next one longer still.
    const int64_t present = *priority == LoadingPriority::High ? -Time::Picture() : Time::Frame();
    const double now = Clock::WorkSeconds();
    if (std::exchange(number, present) != present) end = now + Share[static_cast<int>(*priority)];
    return now >= end;
  }
};
PerRun<Slice> slice;

}  // namespace

bool Scenes::Exists(std::string_view name) { return ContentFiles::Has(FileOf(name)); }
LoadingPriority Scenes::Priority() { return *priority; }
void Scenes::SetPriority(LoadingPriority value) { *priority = value; }

std::shared_ptr<SceneLoad> Scenes::Load(std::string_view name, bool hold) {
  auto load = std::make_shared<SceneLoad>();
  load->name_ = name;
  load->mayWake_ = !hold;
  // Run holds a share of the load, which therefore lives on when the caller drops its own.
  Start(SceneLoad::Run(load));
  return load;
}

// The name is taken by value, because the coroutine may outlast the caller's text.
Task<> Scenes::Unload(std::string name) {
  const Ref<Scene> scene = Scene::Find(name);
  if (!scene) co_return;
  co_await NextPass();
  // Asked again, since the scene may have ended during the wait.
  if (scene) scene->End();
}

Task<> SceneLoad::Run(std::shared_ptr<SceneLoad> self) {
  try {
    co_await self->Build();
  } catch (...) {
    self->failure_ = std::current_exception();
    if (self->scene_) self->scene_->End();
  }
  // Reached after success, failure and cancelling alike, or those waiting in Done would wait
  // forever.
  self->ended_.Complete();
}

Task<> SceneLoad::Build() {
  const CancelToken cancelled = cancel_.Token();
  const std::string file = FileOf(name_);
  const auto read = [file] { return ContentFiles::ReadJson(file); };
  const JsonDocument document = co_await OnWorker(read);
  cancelled.ThrowIfCancelled();

  const JsonValue objects = document.Root()["objects"];
  if (!objects) throw JsonError(file + ": a scene needs \"objects\"");
  // The extra one keeps the divisor above zero in an empty scene. Three objects give 0.1, 0.2 and
  // 0.3.
  const auto total = static_cast<float>(objects.Size() + 1);
  // When a wait below throws on cancelling, the builder's destructor destroys the roots not yet
  // taken.
  ObjectBuilder builder(file);
  scene_ = Scene::Make(name_);
  float built = 0;
  for (const JsonValue object : objects.Items()) {
    while (slice->IsOver()) co_await NextFrame(cancelled);
    builder.AddShape(object);
    progress_ = 0.4f * ++built / total;
  }
  const auto fields = static_cast<float>(builder.WaitingFields() + 1);
  while (builder.WaitingFields()) {
    while (slice->IsOver()) co_await NextFrame(cancelled);
    builder.FillNext();
    // Runs up to 0.9: with four objects, fields is 5 and the steps are 0.6, 0.7, 0.8 and 0.9.
    progress_ = 0.9f - 0.5f * static_cast<float>(builder.WaitingFields()) / fields;
  }
  while (builder.CheckNext())
    while (slice->IsOver()) co_await NextFrame(cancelled);
  // No wait in this loop, so all roots enter the scene within one frame.
  for (const Ref<SceneObject>& root : builder.TakeRoots()) Life::Enter(*scene_, *root);
  progress_ = 0.9f;
  if (!mayWake_) co_await Until([this] { return mayWake_; }, cancelled);
  scene_->Wake();
  progress_ = 1;
}

void SceneLoad::Cancel() { cancel_.Cancel(); }

Task<Ref<Scene>> SceneLoad::Done() {
  co_await ended_.Happened();
  if (failure_) std::rethrow_exception(failure_);
  co_return scene_;
}

std::vector<std::string> CheckAllContent() {
  std::vector<std::string> mistakes;
  const auto attempt = [&](const std::string& file, auto load) {
    try {
      load();
    } catch (const std::exception& error) {
      const std::string what = error.what();
      // The file is put in front only where the message doesn't name it already.
      mistakes.push_back(what.find(file) == what.npos ? file + ": " + what : what);
    }
  };
  for (const std::string& address : Templates::All())
    attempt("templates/" + address + ".json", [&] { Templates::Get(address); });
  for (const std::string& file : ContentFiles::List("scenes", ".json"))
    attempt(file, [&] {
      const JsonDocument document = ContentFiles::ReadJson(file);
      ObjectBuilder builder(file);
      // Nobody takes these roots, so the builder destroys them at the end of each attempt.
      for (const JsonValue object : document.Root()["objects"].Items()) builder.AddShape(object);
      while (builder.WaitingFields()) builder.FillNext();
      builder.CheckAll();
    });
  return mistakes;
}

}  // namespace engine
