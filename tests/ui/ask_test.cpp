// Questions that a flow waits for.
#include "ui/ask.h"

#include "tests/ui/stack_fixture.h"
#include "ui/layer_data.h"

using namespace game;

namespace {

// Keeps the record that these tests compare: Tell adds its question when it starts and a plus or
// minus when the answer comes. "ab+ - " thus means that both had asked before either was answered,
// the first with yes and the second with no. Answer clicks a button of the question on show and
// steps one frame. The record outlives a test, so the fixture empties it first.
std::string told;

Task<> Tell(std::string question, CancelToken asker = {}) {
  told += question;
  told += co_await Ask(question, asker) ? "+ " : "- ";
}
std::string Question() { return TextAt(LayerManager::Instance()->GetLayer(LayerType::Confirmation), "Panel/Content"); }

struct Questions : Stack {
  Questions() { told.clear(); }
  void Answer(const char* button) {
    Click(Layers().GetLayer(LayerType::Confirmation), button);
    game.Frame();
  }
};

}  // namespace

TEST_F(Questions, WaitForScreensAndForOneAnother) {
  Start(Tell("a"));
  Start(Tell("b"));
  game.Run(0.1);
  EXPECT_EQ(told, "ab");
  Open();
  EXPECT_EQ(Question(), "a");
  Answer("Panel/Buttons/Yes");
  EXPECT_EQ(Question(), "b");
  Answer("Panel/CloseButton");
  EXPECT_EQ(told, "ab+ - ");
}

TEST_F(Questions, TakenAwayMeansNoAndAVanishedOneIsAskedAnew) {
  Open();
  Start(Tell("a"));
  Layers().ShowConfirmationLayer({.Content = "news"});
  game.Frame();
  EXPECT_EQ(told, "a- ");
  EXPECT_EQ(Question(), "news");
  Layers().HideAllLayer();

  told.clear();
  Start(Tell("b"));
  Destroy(Ref<SceneObject>(Layers().Owner()));  // as when another scene takes over
  game.Run(0.1);
  EXPECT_EQ(told, "b");
  Open();
  EXPECT_EQ(Question(), "b");
  Answer("Panel/Buttons/Yes");
  EXPECT_EQ(told, "b+ ");
}

TEST_F(Questions, CloseWithTheirAsker) {
  Open();
  CancelSource asker;
  Start(Tell("a", asker.Token()));
  asker.Cancel();
  EXPECT_FALSE(Layers().IsLayerActive(LayerType::Confirmation));
  Start(Tell("b", asker.Token()));  // too late: it is never shown
  game.Frame();
  EXPECT_FALSE(Layers().IsLayerActive(LayerType::Confirmation));
  // Neither a plus nor a minus follows: a flow whose asker is cancelled doesn't go on at all,
  // while a question pushed aside by another is answered with no.
  EXPECT_EQ(told, "ab");
}
