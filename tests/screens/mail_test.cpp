// The mailbox: letters of a content server, by touches, over restarts and with a second device.
#include "core/game_events.h"
#include "devserver/letters.h"
#include "engine/device/gzip.h"
#include "screens/mail/mail_item_ui.h"
#include "screens/mail/mail_manager.h"
#include "tests/screens/screen_game.h"
#include "ui/items/reward_item_ui.h"
#include "ui/localization.h"

using namespace game;
using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;

namespace {

constexpr auto Box = LayerType::MailBox, Letter = LayerType::MailDetail;

MailData Mail(std::string id, float gems = 0) {
  MailData mail{.Id = id, .Title = {{"English", "About " + id}}, .Content = {{"English", "Dear hero"}}};
  if (gems > 0) mail.Rewards = {{.RewardType = RewardType::Gem, .Quantity = gems}};
  return mail;
}

struct Mailbox : ScreenGame {
  Mailbox() : ScreenGame(R"({"versionDataSO": {"BundleVersion": "1.2.5"}})") {}

  void Publish(const std::vector<MailData>& letters, double afterSeconds = 0) {
    const LetterServer server(letters);
    for (const char* const file : {"/Mail/MailVersion.txt", "/Mail/Mails.bytes"})
      game.Servers().On(file, {.body = server.Reply(file)->text, .afterSeconds = afterSeconds});
  }
  void Launch(PlayerGame::Ending ending = PlayerGame::Ending::Quit) {
    game.Restart(ending);
    Deployment::Set("ContentServer", "https://content.test");
    game.Servers().TakeRequests();
    OpenScreens();
    game.Run(0.2);
  }
  std::vector<std::string> TakeMailRequests() {
    std::vector<std::string> addresses;
    for (const HttpRequest& request : game.Servers().TakeRequests())
      if (request.address.starts_with("https://content.test"))
        addresses.push_back(request.address.substr(0, request.address.find('?')));
    return addresses;
  }
  static MailManager& Mails() { return *MailManager::Instance(); }
  static std::vector<std::string> Known() {
    std::vector<std::string> ids;
    for (const MailData& mail : Mails().CurrentMails) ids.push_back(mail.Id);
    return ids;
  }
  // The titles in the open mailbox, from above; with a star while something waits in them.
  std::vector<std::string> Listed() {
    game.Run(0.2);
    std::map<float, std::string> titles;
    for (SceneObject* const mail : Part(Box, "Panel/List/Viewport/Content")->Children())
      if (mail->IsActive())
        titles[-mail->Get<RectTransform>()->AnchoredPosition().y] =
            mail->FindChild("Title")->Get<Text>()->GetText() + (mail->FindChild("New")->IsActive() ? "*" : "");
    std::vector<std::string> all;
    for (const auto& [place, title] : titles) all.push_back(title);
    return all;
  }
  void OpenLetter(std::string_view title) {
    game.Run(0.6);
    for (SceneObject* const mail : Part(Box, "Panel/List/Viewport/Content")->Children())
      if (mail->IsActive() && mail->FindChild("Title")->Get<Text>()->GetText() == title) return Tap(mail), game.Frame();
    ADD_FAILURE() << "no letter " << title;
  }
};

}  // namespace

TEST_F(Mailbox, FetchesTheListWhenThereIsANewOne) {
  Launch();
  EXPECT_THAT(Known(), IsEmpty());
  EXPECT_FALSE(Mails().HasUnreadOrUnclaimedMail());

  const std::string folder = "https://content.test/dlc/RPG/1.2.5/android/Mail/";
  Publish({Mail("a")});
  game.Hear(GameEvents::OnMailUpdated, "news");
  Launch();
  EXPECT_THAT(Known(), ElementsAre("a"));
  EXPECT_THAT(TakeMailRequests(), ElementsAre(folder + "MailVersion.txt", folder + "Mails.bytes"));
  Launch();
  EXPECT_THAT(Known(), ElementsAre("a"));
  EXPECT_THAT(TakeMailRequests(), ElementsAre(folder + "MailVersion.txt"));

  Files::Remove("CachedMails.json");
  Launch();
  EXPECT_THAT(Known(), ElementsAre("a"));
  Files::Write("CachedMailVersion.txt", "<html>");
  Launch();
  EXPECT_THAT(TakeMailRequests(), testing::SizeIs(2));
  Files::Write("CachedMails.json", std::string(300, '\0'));  // the power was lost
  Launch();
  EXPECT_THAT(Known(), ElementsAre("a"));
  EXPECT_EQ(game.TakeProblems().size(), 1u);
}

TEST_F(Mailbox, KeepsWhatItHasWhenNothingBetterComes) {
  Publish({Mail("a")});
  Launch();
  const std::string good = Gzip(ToJson(std::vector{Mail("b")}));
  for (const auto& [what, list] : {std::pair<const char*, ScriptedHttp::Answer>{"no list", {.status = 404}},
                                   {"no GZip stream", {.body = "[]"}},
                                   {"cut off", {.body = good.substr(0, good.size() - 5)}},
                                   {"no JSON", {.body = Gzip("<html>")}},
                                   {"unpacks to too much", {.body = Gzip(std::string(40 << 20, ' '))}},
                                   {"comes too late", {.body = good, .afterSeconds = 11}}}) {
    SCOPED_TRACE(what);
    game.Servers().On("MailVersion.txt", {.body = R"({"configVersion": 7})"});
    game.Servers().On("Mails.bytes", list);
    Launch();
    game.Run(12);
    EXPECT_THAT(Known(), ElementsAre("a"));
  }
  game.Servers().On("Mails.bytes", {.body = good});
  Launch();
  EXPECT_THAT(Known(), ElementsAre("b")) << "it is asked for again";
  game.TakeProblems();
}

TEST_F(Mailbox, TakesNoLetterThatWouldDoHarm) {
  std::vector<MailData> letters{Mail("good", 5), Mail("takes"), Mail("endless", 3e38f), Mail("unknown"),
                                Mail("heap", 1)};
  letters[1].Rewards = {{.RewardType = RewardType::Gem, .Quantity = -1000}};
  letters[3].Rewards = {{.RewardType = RewardType::Weapon, .ItemId = 987654, .Quantity = 1}};
  letters[4].Rewards.resize(20'000, letters[4].Rewards[0]);
  letters.push_back(Mail("long"));
  letters.back().Content["English"] = std::string(1 << 20, 'x');
  letters.push_back(Mail("one of its kind"));  // which needs no number
  letters.back().Rewards = {{.RewardType = RewardType::MainQuestVipUnlock, .ItemId = 1}};
  Publish(letters);
  Launch();
  EXPECT_THAT(Known(), ElementsAre("good", "long", "one of its kind"));
  EXPECT_EQ(Mails().CurrentMails[1].GetContent().size(), 16u << 10);
  game.TakeProblems();
}

TEST_F(Mailbox, AGiftReachesThePlayerOnceHoweverTheRunEnds) {
  Publish({Mail("gift", 30)});
  Launch();
  const int before = game.Player().Gem;
  Layers().ShowMailBoxLayer();
  OpenLetter("About gift");
  Touch(Letter, "Panel/Buttons/Claim");
  EXPECT_TRUE(IsOpen(LayerType::Reward));
  EXPECT_FALSE(IsOpen(Letter));
  EXPECT_EQ(game.Player().Gem, before + 30);

  Launch(PlayerGame::Ending::Killed);  // before anything could be stored
  EXPECT_EQ(game.Player().Gem, before);
  EXPECT_FALSE(Mails().IsMailClaimed("gift"));
  Layers().ShowMailDetailLayer(Mails().CurrentMails[0]);
  Touch(Letter, "Panel/Buttons/Claim");
  game.Run(0.1);
  Launch(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().Gem, before + 30);
  EXPECT_THAT(Mails().ClaimAllMails(), IsEmpty());
  Layers().ShowMailBoxLayer();
  EXPECT_THAT(Listed(), ElementsAre("About gift"));
  OpenLetter("About gift");
  EXPECT_FALSE(IsShown(Letter, "Panel/Buttons/Claim"));
  EXPECT_TRUE(IsShown(Letter, "Panel/Buttons/Claimed"));
}

// The new list, which lacks the letter, comes while the mailbox is open. And the player's other phone has the old one.
TEST_F(Mailbox, AGiftIsNotPaidAgainWhenItsLetterLeavesTheServer) {
  Publish({Mail("gift", 30)});
  Launch();
  const std::string oldList = Files::Read("CachedMails.json");
  EXPECT_THAT(Mails().ClaimAllMails(), testing::SizeIs(1));
  DataManager::SaveData();
  game.Run(1);
  Publish({Mail("other", 5)}, 2);
  Launch();
  Layers().ShowMailBoxLayer();
  game.Run(6);
  EXPECT_THAT(Known(), ElementsAre("other"));
  EXPECT_THAT(Listed(), ElementsAre("About gift"));
  game.Run(40);

  game.Servers().Forget();
  Files::Write("CachedMails.json", oldList);
  Launch();
  EXPECT_THAT(Known(), ElementsAre("gift"));
  EXPECT_THAT(Mails().ClaimAllMails(), IsEmpty());
}

// The other device has claimed a letter that this one has never seen.
TEST_F(Mailbox, AnOldListDoesNotForgetWhatWasClaimedElsewhere) {
  Publish({Mail("old")});
  Launch();
  Mails().MarkAsRead("old");
  game.Player().MailStates["new"] = UserMailState{.IsRead = true, .IsClaimed = true};
  DataManager::SaveData();
  game.Run(1);
  game.Servers().Forget();
  Launch();
  game.Run(40);
  Publish({Mail("new", 30)});
  Launch();
  EXPECT_THAT(Mails().ClaimAllMails(), IsEmpty());
  EXPECT_FALSE(game.Player().MailStates.contains("old")) << "the server has no such letter any more";
}

TEST_F(Mailbox, LettersThatWaitStandFirstAndKeepTheirPlaceWhileItIsOpen) {
  std::vector<MailData> letters{Mail("d", 5), Mail("c"), Mail("b", 7), Mail("a")};
  letters[0].Rewards.resize(2, letters[0].Rewards[0]);
  Publish(letters);
  Launch();
  Mails().MarkAsRead("a");
  Mails().MarkAsRead("b");
  Layers().ShowMailBoxLayer();
  EXPECT_THAT(Listed(), ElementsAre("About b*", "About c*", "About d*", "About a"));
  OpenLetter("About b");
  Touch(Letter, "Panel/Buttons/Claim");
  Touch(LayerType::Reward, "Panel/Ok");
  EXPECT_THAT(Listed(), ElementsAre("About b", "About c*", "About d*", "About a"));

  const int before = game.Player().Gem;
  Touch(Box, "Panel/Buttons/ClaimAll");
  EXPECT_EQ(game.Player().Gem, before + 10);
  const auto gifts = Part(LayerType::Reward, "Panel/Room/View/Rewards")->GetAllInChildren<RewardItemUI>(Search::Active);
  EXPECT_EQ(gifts.size(), 2u) << "each stands there as it was sent";
  Touch(LayerType::Reward, "Panel/Ok");
  EXPECT_THAT(Listed(), ElementsAre("About b", "About c*", "About d", "About a"));
  Touch(Box, "Panel/Buttons/ClaimAll");
  EXPECT_FALSE(IsOpen(LayerType::Reward)) << "nothing is left to claim";

  Touch(Box, "Panel/Buttons/DeleteRead");
  Touch(LayerType::Confirmation, "Panel/Buttons/No");
  EXPECT_EQ(Listed().size(), 4u);
  Touch(Box, "Panel/Buttons/DeleteRead");
  Touch(LayerType::Confirmation, "Panel/Buttons/Yes");
  EXPECT_THAT(Listed(), ElementsAre("About c*"));
  OpenLetter("About c");
  Touch(Letter, "Panel/Buttons/Delete");
  EXPECT_THAT(Listed(), IsEmpty());
  EXPECT_TRUE(IsShown(Box, "Panel/List/Nothing"));
  Mails().CurrentMails = {Mail("late")};
  GameEvents::OnMailUpdated();
  EXPECT_THAT(Listed(), IsEmpty()) << "what comes meanwhile waits for the next look";
}

TEST_F(Mailbox, ALetterWithAGiftIsNotDeletedByAccident) {
  Publish({Mail("gift", 30)});
  Launch();
  const int before = game.Player().Gem;
  Layers().ShowMailDetailLayer(Mails().CurrentMails[0]);
  Mails().DeleteAllReadAndClaimedMails();  // he has read it, and taken nothing
  Touch(Letter, "Panel/Buttons/Delete");
  Touch(LayerType::Confirmation, "Panel/Buttons/No");
  EXPECT_FALSE(Mails().IsMailDeleted("gift"));
  Touch(Letter, "Panel/Buttons/Delete");
  Touch(LayerType::Confirmation, "Panel/Buttons/Yes");
  EXPECT_TRUE(Mails().IsMailDeleted("gift"));
  EXPECT_FALSE(IsOpen(Letter));
  EXPECT_THAT(Mails().ClaimAllMails(), IsEmpty());
  EXPECT_EQ(game.Player().Gem, before);
}

TEST_F(Mailbox, LettersComeAndGoAtTheirTime) {
  const int64_t now = Clock::UtcSeconds();
  MailData next = Mail("next", 1), last = Mail("last", 1);
  next.StartEpoch = now + 100, last.EndEpoch = now + 100;
  Publish({next, last});
  Launch();
  EXPECT_EQ(Mails().GetNearestUnreadMailExpirationEpoch(), now + 100);
  game.Pass(static_cast<double>(now + 100 - Clock::UtcSeconds()));
  EXPECT_EQ(Mails().GetActiveMails().size(), 2u) << "both bounds belong to it";
  Layers().ShowMailBoxLayer();
  EXPECT_THAT(Listed(), ElementsAre("About last*", "About next*"));
  Mails().MarkAsClaimed("next");
  game.Pass(1);
  Touch(Box, "Panel/Buttons/ClaimAll");  // too late
  EXPECT_FALSE(IsOpen(LayerType::Reward));
  EXPECT_THAT(Listed(), ElementsAre("About next"));
  EXPECT_EQ(Mails().GetActiveMails().size(), 1u);
  EXPECT_EQ(Mails().GetNearestUnreadMailExpirationEpoch(), -1);
  EXPECT_FALSE(Mails().HasUnreadOrUnclaimedMail());
}

TEST_F(Mailbox, TheLastDayOfALetterIsReadBesideItsGifts) {
  MailData letter = Mail("last", 1);
  letter.EndEpoch = Clock::UtcSeconds() + 1'000'000;
  Publish({letter});
  Launch();
  Layers().ShowMailBoxLayer();
  EXPECT_THAT(Listed(), ElementsAre("About last*"));
  const Ref<SceneObject> mail = Part(Box, "Panel/List/Viewport/Content")->GetInChildren<MailItemUI>()->Owner();
  const auto day = mail->FindChild("End")->Get<Text>();
  EXPECT_GE(day->UsedSize(), 30) << day->GetText();
  const Rect letters = day->Bounds();
  const RectTransform& gifts = *RectTransform::Of(*mail->FindChild("Inside/Gifts"));
  EXPECT_LT(day->GetRect().PointIn(gifts, {letters.x + letters.width, letters.y}).x, gifts.LocalRect().x - 8);
}

TEST_F(Mailbox, LettersSpeakThePlayersLanguage) {
  using Texts = std::map<std::string, std::string>;
  const Texts all{{"English", "Hello"}, {"German", "Hallo"}, {"France", "Salut"}, {"Korean", ""}};
  for (const auto& [language, texts, title] : {std::tuple{"German", all, "Hallo"},
                                               {"French/France", all, "Salut"},
                                               {"Korean", all, "Hello"},
                                               {"Thai", all, "Hello"},
                                               {"Thai", {{"Brazil", ""}, {"German", "Hallo"}}, "Hallo"},
                                               {"German", {}, ""}}) {
    Localization::SetCurrentLanguage(language);
    EXPECT_EQ(MailData{.Title = texts}.GetTitle(), title) << language;
  }
}
