/*
 * Keeps one shared entry for each lifted canvas, with its usual sorting order and a count of
 * holders. The constructor adds a holder and the destructor takes one away; the last to go
 * restores the order and hides its group.
 */
#include "ui/widgets/raised_canvas.h"

#include <algorithm>
#include <vector>

#include "engine/base/per_run.h"

namespace game {
namespace {

struct Raised {
  Ref<Canvas> canvas;
  int usualOrder, holders;
};
PerRun<std::vector<Raised>> raised;

}  // namespace

RaisedCanvas::RaisedCanvas(Ref<Canvas> canvas, int order, Ref<CanvasGroup> group) : canvas_(canvas), group_(group) {
  if (!canvas) return;
  auto entry = std::ranges::find(*raised, canvas, &Raised::canvas);
  // Only the first holder notes the usual order, since a later one would read the lifted order.
  // Lifted from 5 to 100 and then to 200, the canvas returns to 5.
  if (entry == raised->end()) entry = raised->insert(entry, {canvas, canvas->SortingOrder(), 0});
  ++entry->holders;
  canvas->SetSortingOrder(order);
  if (group_) group_->SetAlpha(1);
}

RaisedCanvas::~RaisedCanvas() {
  std::erase_if(*raised, [](const Raised& entry) { return !entry.canvas; });
  const auto entry = std::ranges::find(*raised, canvas_, &Raised::canvas);
  if (!canvas_ || entry == raised->end() || --entry->holders > 0) return;
  canvas_->SetSortingOrder(entry->usualOrder);
  if (group_) group_->SetAlpha(0);
  raised->erase(entry);
}

}  // namespace game
