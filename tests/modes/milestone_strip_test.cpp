// The chests of lobbies and end screens.
#include "modes/match/milestone_strip.h"
#include "tests/screens/screen_game.h"
#include "tests/support/made_object.h"

using namespace game;

namespace {

// Shows lists of chests in a strip on a canvas of its own, without a lobby or a hunt. Chests()
// numbers them by their points, and Page() turns the visible ones and the arrows into a short
// string. The tests check how a list is split into pages, how a ready chest shakes, and that
// touches open and close the bubbles with the rewards.
struct Milestones : ScreenGame {
  Milestones() {
    const auto canvas =
        MakeObject(R"({"components": {"RectTransform": {"place": "fill"}, "Canvas": {}, "CustomCanvasScaler": {}}})");
    strip = Instantiate(Templates::Get<MilestoneStrip>("modes/milestone_strip"), canvas);
  }
  static std::vector<MilestoneChest> Chests(int count) {
    std::vector<MilestoneChest> chests;
    for (int i = 1; i <= count; ++i)
      chests.push_back({.Points = std::to_string(i), .Rewards = {{.RewardType = RewardType::Gem, .Quantity = 5}}});
    return chests;
  }
  Ref<SceneObject> At(std::string_view path) const { return strip->Owner().FindChild(path); }
  // "<123>": the chests of the page, and the ways to others.
  std::string Page() const {
    std::string page = At("Left")->IsActive() ? "<" : "";
    for (const char* const place : {"First", "Second", "Third"})
      if (const auto chest = At(Format("Chests/{0}", place)); chest->IsActive())
        page += chest->FindChild("Points")->Get<Text>()->GetText();
    return page + (At("Right")->IsActive() ? ">" : "");
  }

  Ref<MilestoneStrip> strip;
};

}  // namespace

TEST_F(Milestones, ComeThreeToAPage) {
  struct Case {
    int count;
    size_t inView;
    const char* page;
  };
  // The second value is the index of a chest, counted from 0, and the strip opens its page: index
  // 4 of 7 lies on the second, "<456>". An index beyond the end, such as 99, leads to the last
  // page.
  for (const auto& [count, inView, page] : std::initializer_list<Case>{
           {0, 0, ""}, {3, 2, "123"}, {4, 0, "123>"}, {4, 3, "<4"}, {7, 4, "<456>"}, {7, 99, "<7"}}) {
    strip->ShowMilestones(Chests(count), inView);
    EXPECT_EQ(Page(), page) << count << " from " << inView;
  }
  Tap(At("Left"));
  EXPECT_EQ(Page(), "<456>");
  Tap(At("Right"));
  EXPECT_EQ(Page(), "<7");
  // Without an index the strip stays on its page. The third no longer exists with four chests, so
  // it shows the second.
  strip->ShowMilestones(Chests(4));
  EXPECT_EQ(Page(), "<4") << "a shorter list ends sooner";
}

TEST_F(Milestones, AReadyChestShakesUntilItIsNot) {
  auto chests = Chests(1);
  const auto tilt = [this] {
    float most = 0;
    for (int step = 0; step < 60; ++step) {
      // Sixty steps make two seconds. The largest tilt counts, since a single look could meet a
      // shaking chest just as it passes upright.
      game.Run(1.0 / 30);
      most = std::max(most, std::abs(At("Chests/First/Chest")->LocalRotation().z));
    }
    return most;
  };
  chests[0].IsReady = true;
  strip->ShowMilestones(chests);
  EXPECT_GT(tilt(), 0.05f);
  // Hiding the strip interrupts the shaking, which has to start again without another
  // ShowMilestones().
  strip->Owner().SetActive(false);
  strip->Owner().SetActive(true);
  EXPECT_GT(tilt(), 0.05f) << "also when it comes back";
  // The same chest, no longer ready: it must stand exactly upright and not stop halfway through a
  // swing.
  strip->ShowMilestones(Chests(1));
  EXPECT_EQ(tilt(), 0);
  EXPECT_FALSE(At("Chests/First/Glow")->IsActive());
}

TEST_F(Milestones, ATouchOpensOneChestAtATime) {
  const auto open = [this](const char* place) { return At(Format("Chests/{0}/Bubble", place))->IsActive(); };
  strip->ShowMilestones(Chests(3));
  Tap(At("Chests/First"));
  EXPECT_TRUE(open("First"));
  Tap(At("Chests/Second"));
  EXPECT_TRUE(open("Second"));
  EXPECT_FALSE(open("First"));
  // A second touch on the open chest closes it.
  Tap(At("Chests/Second"));
  EXPECT_FALSE(open("Second"));
}
