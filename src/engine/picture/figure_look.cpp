/*
 * Changes how a whole figure looks and can undo it. Take remembers its renderers with their
 * overrides and colours and has to come first, since the other methods go through that list.
 * SetAlpha, Dye and Mark can write the same tint, so the last one counts. Renderers may be gone
 * since, hence the check before each use.
 */
#include "engine/picture/figure_look.h"

#include "engine/base/scene_object.h"
#include "engine/picture/effect_brush.h"

namespace engine {

// Call it while the figure looks as it should later: Restore brings back the overrides found here.
void FigureLook::Take(const SceneObject& figure, Ref<Renderer> without) {
  parts_.clear();
  for (const Ref<Renderer>& renderer : figure.GetAllInChildren<Renderer>(Search::WithInactive))
    if (renderer != without) parts_.push_back({renderer, renderer->Overrides(), renderer->GetLook().color});
}

// Starts from the remembered alpha, so calls don't add up: 0.5 twice is still half.
void FigureLook::SetAlpha(float alpha) {
  for (const Part& part : parts_)
    if (part.renderer)
      part.renderer->SetOverride(looks::Tint, {part.color.r, part.color.g, part.color.b, part.color.a * alpha});
}

void FigureLook::SetWindow(float clear) {
  for (const Part& part : parts_)
    if (part.renderer) part.renderer->SetOverride(looks::Window, clear);
}

// The figure's own alpha is kept, only the colour moves.
void FigureLook::Dye(Color color, float part) {
  for (const Part& one : parts_)
    if (one.renderer) one.renderer->SetOverride(looks::Tint, Lerp(one.color, color.WithAlpha(one.color.a), part));
}

void FigureLook::HideOutline() {
  for (const Part& part : parts_)
    if (part.renderer) part.renderer->SetOverride(looks::Outline, 0);
}

void FigureLook::Mark(Color color) {
  constexpr float Colored = 0.7f, Thin = 0.75f;  // else nobody would be seen behind its blows
  const Color veil = Lerp(Color(), color, Colored).WithAlpha(Thin);
  for (const Part& part : parts_) {
    if (!part.renderer) continue;
    if (part.renderer.As<Translucent>())
      part.renderer->SetOverride(looks::Tint, veil);
    else
      part.renderer->SetOverride(looks::Ink, color);
  }
}

void FigureLook::Restore() {
  for (const Part& part : parts_)
    if (part.renderer) part.renderer->SetOverrides(part.asBuilt);
}

}  // namespace engine
