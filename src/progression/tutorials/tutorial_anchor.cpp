/*
 * Holds one map per run from anchor id to rectangle; each anchor enters its own when enabled and
 * takes it out when disabled, and a lookup by id gives null when nothing is entered.
 */
#include "progression/tutorials/tutorial_anchor.h"

#include <map>

#include "engine/base/per_run.h"
#include "engine/base/register.h"

COMPONENT(game::TutorialAnchor)

namespace game {

static PerRun<std::map<TutorialAnchorId, Ref<RectTransform>>> anchors;

void TutorialAnchorRegistry::Register(TutorialAnchorId anchorId, Ref<RectTransform> rect) {
  if (anchorId != TutorialAnchorId::None && rect) (*anchors)[anchorId] = rect;
}

void TutorialAnchorRegistry::Unregister(TutorialAnchorId anchorId, Ref<RectTransform> rect) {
  // When A and then B register under one id, A leaving later finds B's rectangle here and erases
  // nothing.
  const auto known = anchors->find(anchorId);
  if (known != anchors->end() && known->second == rect) anchors->erase(known);
}

Ref<RectTransform> TutorialAnchorRegistry::TryGetAnchor(TutorialAnchorId anchorId) {
  const auto known = anchors->find(anchorId);
  return known == anchors->end() ? nullptr : known->second;
}

void TutorialAnchor::OnChecked() {
  if (!targetRect) targetRect = Get<RectTransform>();
}

}  // namespace game
