// A long list of mixed rows to try by hand; the numbers 1 to 5 move the line on which it comes to rest:
//   ./play --content tests/content --scene Lists
#pragma once
#include "ui/lists/scroll_snap.h"

namespace game {

// Fills the list: after every twentieth element a gap and a header.
class TestData final : public Component {
 public:
  void OnStarted() override;
  void OnUpdate() override;

 private:
  Ref<IFS_Data> _scrollData;
  Ref<IFS_Element> _element;
  Ref<IFS_Element> _element2, _element3;  // the headers of a vertical and of a horizontal list
  int numberOfElements = 1000;
  DESCRIBE(TestData, _scrollData, _element, _element2, _element3, numberOfElements)
  Ref<ScrollSnap> snap_;
};

// What an element that has nothing to show is filled by.
class TestElement : public Component, public IDataLoader {
 public:
  Task<> SetupData(std::any data) override;
};
class TestElement2 final : public TestElement {};

}  // namespace game
