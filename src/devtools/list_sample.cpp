/*
 * Builds a long list of elements, headers and gaps once at the start, then lets keys change how it
 * snaps. OnStarted must run first, because it sets the snap_ that OnUpdate uses.
 */
#include "devtools/list_sample.h"

#include "engine/base/register.h"
#include "engine/screen/input.h"

COMPONENT(game::TestData)
COMPONENT(game::TestElement)
COMPONENT(game::TestElement2)

namespace game {

Task<> TestElement::SetupData(std::any) { co_await NextFrame(EndOf(*this)); }

void TestData::OnStarted() {
  constexpr int ElementsInGroup = 20;
  constexpr float Gap = 10;
  snap_ = _scrollData->Owner().GetOrAdd<ScrollSnap>();
  const Ref<IFS_Element> header = _scrollData->IsVertical() ? _element2 : _element3;
  std::vector<IFS_Slot> slots;
  for (int i = 0; i < numberOfElements; ++i) {
    if (i % ElementsInGroup == 0) {
      // No gap before the first header. 1000 elements make 50 headers and 49 gaps, so 1099 slots.
      if (i != 0) slots.push_back(IFS_PlaceHolder::Space(Gap));
      slots.push_back(IFS_PlaceHolder::Make(header, i));
    }
    slots.push_back(IFS_PlaceHolder::Make(_element, i));
  }
  _scrollData->AddDataRange(std::move(slots));
}

void TestData::OnUpdate() {
  if (Input::WasPressed("Space")) snap_->SetEnableSnap(false);
  constexpr const char* Keys[] = {"1", "2", "3", "4", "5"};
  // Keys 1 to 5 give 0, 0.25, 0.5, 0.75 and 1.
  for (size_t i = 0; i < std::size(Keys); ++i)
    if (Input::WasPressed(Keys[i])) snap_->SetSnapPosition(static_cast<float>(i) * 0.25f);
}

}  // namespace game
