/*
 * Keeps a pool of screen elements that is dealt out anew in each frame. A call to Label, Box or
 * Button takes the next piece by the count in told and overwrites its look. At the layout stage
 * the pieces that were not taken are switched off and the count starts again. A click goes the
 * other way: the piece's callback notes its centre, and a later Button call for the same place
 * takes it.
 */
#include "engine/screen/overlay.h"

#include <optional>
#include <string>
#include <vector>

#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/scene.h"
#include "engine/screen/button.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

namespace engine {
namespace {

constexpr int AboveEverything = 30'000;

// A rectangle with a text, for whatever is told in its turn.
struct Piece {
  Ref<RectTransform> rect;
  Ref<Image> ground;
  Ref<Text> text;
};

struct State {
  Ref<SceneObject> canvas;
  std::vector<Piece> pieces;  // those that were told in this frame come first
  size_t told = 0;
  std::optional<Vector2> clicked;  // the button's centre: in the next frame another piece may show it
};
PerRun<State> state;

// The canvas comes with the first piece and is kept across scenes, so that the pool outlives a
// change of scene.
Piece MakePiece() {
  if (!state->canvas) {
    state->canvas = SceneObject::Make("Overlay");
    KeepAcrossScenes(state->canvas);
    state->canvas->Add<Canvas>()->SetSortingOrder(AboveEverything);
  }
  const auto object = SceneObject::Make("Piece", state->canvas);
  const auto rect = object->Add<RectTransform>();
  rect->SetAnchors({0, 1}, {0, 1});
  const auto ground = object->Add<Image>();
  object->Add<engine::Button>()->onClick.Add(
      object.Get(), [centre = Ref<RectTransform>(rect)] { state->clicked = centre->AnchoredPosition(); });
  const auto text = SceneObject::Make("Text", object)->Add<RectTransform>();
  text->SetPlace("fill");
  return {rect, ground, text->Owner().Add<Text>()};
}

// Turns a place measured downwards from the upper left into the anchored position of a centred
// pivot, with y upwards: {20, 70, 400, 40} gives (220, -90).
Vector2 CentreOf(const Rect& place) { return {place.x + place.width / 2, -place.y - place.height / 2}; }

struct Look {
  Color ground, letters;
  TextAlign align = TextAlign::Center;
  bool isButton = false;  // else the game below is touched
};
void Show(const Rect& place, std::string_view text, const OverlayStyle& style, const Look& look) {
  if (state->told == state->pieces.size()) state->pieces.push_back(MakePiece());
  const Piece& piece = state->pieces[state->told++];
  piece.rect->Owner().SetActive(true);
  piece.rect->SetSize(place.Size());
  piece.rect->SetAnchoredPosition(CentreOf(place));
  piece.ground->SetColor(look.ground);
  piece.ground->SetTouchable(look.isButton);
  piece.text->SetTouchable(look.isButton);
  piece.text->SetColor(look.letters);
  piece.text->SetSize(static_cast<float>(style.size));
  piece.text->SetAlign(look.align);
  piece.text->SetText(style.bold ? "<b>" + std::string(text) + "</b>" : std::string(text));
}

// Order -100 puts this before the canvases are gathered at 100 in the same stage. A click that was
// not taken until now is dropped.
void HideOthers() {
  for (size_t i = state->told; i < state->pieces.size(); ++i) state->pieces[i].rect->Owner().SetActive(false);
  state->told = 0;
  state->clicked.reset();
}
const Loop::Joined hiding(Stage::Layout, -100, &HideOthers);

}  // namespace

void Overlay::Label(Rect place, std::string_view text, const OverlayStyle& style) {
  Show(place, text, style, {.ground = {0, 0, 0, 0}, .letters = style.color, .align = TextAlign::Left});
}

void Overlay::Box(Rect place, std::string_view text, const OverlayStyle& style) {
  Show(place, text, style, {.ground = {0, 0, 0, 0.6f}, .letters = style.color});
}

bool Overlay::Button(Rect place, std::string_view text, const OverlayStyle& style) {
  Show(place, text, style, {.ground = style.color, .letters = {0, 0, 0, 1}, .isButton = true});
  // An empty clicked equals no place. Exact comparison works because both sides come from
  // CentreOf, given the same place as before. Taking the click clears it, so that it counts once.
  return state->clicked == CentreOf(place) && (state->clicked.reset(), true);
}

}  // namespace engine
