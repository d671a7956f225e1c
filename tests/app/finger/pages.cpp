/*
 * Decides what he presses on the page that lies on top. Answer notes a new page, collects its
 * buttons and offers it to a row of steps, from special cases through wishes to the ways out,
 * until one of them acts. Presses are counted under a key made of page and path, and these counts
 * keep him from repeating one thing forever: when a wish is used up he turns to the next, and at
 * last he leaves. The counts are dropped once no page is open. Choosing a hero, closing adverts
 * and following a tutorial's hole work apart from them.
 */
#include "tests/app/finger/pages.h"

#include <algorithm>

#include "config/records/quests.h"
#include "devtools/test_adverts.h"
#include "engine/screen/layout.h"
#include "engine/screen/scroll_view.h"
#include "engine/screen/touch.h"
#include "progression/quests/quest_manager.h"
#include "progression/quests/screens/quest_hud.h"
#include "services/platform/outside_services.h"
#include "start/selection/ui_select_character_layer.h"
#include "ui/items/reward_item_ui.h"
#include "ui/widgets/price_button.h"
#include "world/biomes/biome_manager.h"
#include "world/teleports/teleport_manager.h"

namespace game {
namespace {

constexpr int Patience = 45;  // glances at a screen that offers nothing: some wait fifteen seconds for a server

// What he presses on a screen, the best first, and how often before he goes on playing.
struct Wish {
  std::string_view button;
  int times;
  double rest = 0;  // until he wants it again; it begins a match
};
constexpr double Quarter = 900;
// A wish is tried on all buttons before the next wish gets its turn, so the order here is the
// priority. The number holds for each button, not for the name: two rows with a Claim may be
// pressed 12 times each.
constexpr Wish Wishes[] = {
    {"ClaimAll", 1},  {"Claim", 12},         {"Complete", 12},     {"Yes", 5},
    {"Start", 1},     {"Equip", 3},          {"Slash", 1},         {"MergeAll", 1},
    {"Merge", 1},     {"Upgrade", 8},        {"One", 3},           {"Buy", 1},
    {"Frame", 1},     {"Climb", 1, Quarter}, {"Hunt", 1, Quarter}, {"Fight", 1, Quarter},
    {"Challenge", 1}, {"Auto", 1},
};
constexpr std::string_view WaysOut[] = {"Ok",  "Skip",        "Touch", "Selection", "GoOn", "Leave",
                                        "Out", "CloseButton", "Close", "Dim",       "Panel"};

// Pets that he never met are shadows without a level.
bool IsHis(const SceneObject& button) {
  // Only a Frame with a Count can be a shadow; a button without one passes.
  const auto level = button.Name() == "Frame" ? button.FindChild("Count") : Ref<SceneObject>();
  return !level || level->IsActiveInScene();
}

// An item waits for the slot that it goes to.
bool IsPlacing() { return Eyes::Part(LayerType::Inventory, "Panel/Selection") != nullptr; }

// A page about one thing, opened from the list of them.
bool IsAboutAnother(std::string_view page, std::string_view before) {
  // Pairs of the page and the one before it, so only the way from the list to the single thing
  // counts, not the way back.
  constexpr std::pair<std::string_view, std::string_view> Lists[] = {
      {"InventoryEquipment", "Inventory"}, {"PetInfoLayer", "PetLayer"}, {"RelicInfoLayer", "RelicLayer"}};
  return std::ranges::count(Lists, std::pair(page, before)) > 0;
}

}  // namespace

bool Pages::ChooseAHero() {
  const auto choice = FindFirst<UISelectCharacterLayer>();
  const auto start = choice ? choice->Owner().FindChild("Start") : Ref<SceneObject>();
  if (!Eyes::CanTouch(start)) return false;
  he_.Write("chooses a hero");
  // Without a number the choice stays as the screen has it.
  if (he_.hero > 0) {
    he_.thumb.Touch(choice->Owner().FindChild(Format("Faces/Face{0}", he_.hero)));
    he_.thumb.Wait(1);
  }
  he_.thumb.Touch(start);
  return true;
}

// Some come by themselves. Those that pay do so at their end.
bool Pages::CloseAnAdvert() {
  constexpr double Length = 5.5;
  // Another kind of advert service gives null here, and then there is nothing to close.
  const auto adverts = std::dynamic_pointer_cast<TestAdverts>(OutsideServices::Now().Adverts);
  const auto card = adverts ? adverts->Card() : Ref<SceneObject>();
  const auto cross = card ? card->FindChild("Area/Cross") : Ref<SceneObject>();
  if (!Eyes::CanTouch(cross)) return false;
  he_.Write("sees an advert");
  he_.thumb.Wait(Length);
  // Looked at again, since the advert may have gone during the wait.
  if (Eyes::CanTouch(cross)) he_.thumb.Touch(cross);
  return true;
}

bool Pages::TapWhereTold() {
  const auto hole = Eyes::Part(LayerType::Tutorial, "Focus");
  const auto page = hole ? Eyes::TopPage() : std::nullopt;
  // A page above the tutorial covers the hole. It has to be dealt with first, which is left to
  // Answer.
  if (!hole || (page && Eyes::IsAbove(page->type, LayerType::Tutorial))) return false;
  // The element under the hole is found by position, so the layout has to be up to date before.
  Layout::UpdateAll();
  const auto below = Touches::ElementAt(Finger::MiddleOf(*hole));
  if (!below) return false;
  he_.Write("taps on " + below->Name() + ", as he is told");
  he_.thumb.Touch(below);
  return true;
}

bool Pages::Answer() {
  const std::optional<Page> page = Eyes::TopPage();
  // Back in the world he forgets what he pressed, so the next visit to a page starts afresh. False
  // lets the habits after this one have their turn.
  if (!page) return pressed_.clear(), turned_.clear(), lastPressed_.clear(), page_.clear(), false;
  if (const std::string before = std::exchange(page_, page->name); before != page->name) Meet(*page, before);
  // Collected anew in each call, because KeyOf numbers the rows by their place in this list.
  buttons_ = Eyes::ButtonsOn(*page->root);
  // LeaveOrWait returns true in any case, so while a page is open the habits ranked below Answer
  // don't run.
  return LookOn(*page) || TravelToTheQuest(*page) || (he_.KnowsTheGame() && !IsPlacing() && Use(*page)) ||
         PressWhatLooksGood(*page) || LeaveOrWait(*page);
}

// While it digs by itself.
bool Pages::LookOn(const Page& page) {
  constexpr int Longest = 90;  // seconds
  if (page.name != "RelicLayer" || !Eyes::Part(page.type, "Panel/Page/Ground/Auto/Running")) return false;
  // Counted among the presses, so it is forgotten together with them. After 90 looks of a second
  // each, the other steps get the page.
  if (++pressed_["digging"] > Longest) return false;
  he_.thumb.Wait(1);
  return true;
}

// A portal brings him as near to his quest as he has been. Who has a place of his own in mind goes there.
bool Pages::TravelToTheQuest(const Page& page) {
  constexpr std::string_view Lands[] = {"Woods", "Dunes", "Meadow"};
  // A Confirmation can belong to anything; the last press tells whether it asks about a journey.
  const bool isTravelling = page.name == "Confirmation" && lastPressed_.starts_with("Teleport/");
  if (isTravelling) he_.destination = 0;
  const QuestData* const quest = QuestHUDUI::FindNextQuest();
  const auto isNearest = [&](const SceneObject& button) {
    if (page.name != "Teleport" || he_.destination != 0 || !quest) return false;
    // Goes from the farthest land to the nearest and stops at the first that is open and not
    // beyond the quest. For quest 213 the limit is 213 / 100 = 2: Woods, as 3, is too far, and
    // Dunes, as 2, is taken if open, otherwise Meadow. The count goes down within the comparison,
    // so land + 1 is the land just looked at. If he is already there, no button fits.
    for (int land = static_cast<int>(std::size(Lands)); const std::string_view name : Lands)
      if (land-- <= quest->ID / 100 && TeleportManager::IsOpen(land + 1))
        return button.Name() == name && land + 1 != BiomeManager::Instance()->CurrentBiomeID();
    return false;
  };
  for (const auto& button : buttons_)
    if (isTravelling ? button->Name() == "Yes" : isNearest(*button)) return Press(page, button, 3);
  return false;
}

void Pages::Meet(const Page& page, const std::string& before) {
  constexpr std::string_view Missing[] = {"ResourceSource", "BuyTicket", "BuyTeleportTicket"};
  constexpr std::string_view InPassing[] = {"Feedback", "Reward", "Confirmation"};  // he comes back from them
  // Whether the page came up because of his last press, and not because he closed something or
  // came back from a page in passing.
  const bool isAnswer =
      !lastPressed_.empty() && !lastPressed_.ends_with("CloseButton") && std::ranges::count(InPassing, before) == 0;
  const bool isMissing = isAnswer && std::ranges::count(Missing, page.name) > 0;
  const bool isRefused = isAnswer && he_.KnowsTheGame() && page.name == "Feedback";
  if (he_.onNews && pressed_.empty()) he_.onNews(page.name);
  he_.met.insert(page.name);
  // The button that led here counts as used up, or he would press it again as soon as he is back.
  if (isMissing || isRefused) pressed_[lastPressed_] = TooOften;
  // Two pets share one page and so the same keys. Without forgetting, 8 upgrades of the first
  // would leave none for the second.
  if (he_.KnowsTheGame() && IsAboutAnother(page.name, before))
    std::erase_if(pressed_, [&](const auto& each) { return each.first.starts_with(page.name); });
  // Only a page that follows straight on playing can end a match. Coming back to a result from
  // another page must not count it twice.
  if (before.empty()) matches_.Judge(page);
  for (const auto& reward : page.root->GetAllInChildren<RewardItemUI>()) {
    if (!reward->Owner().IsActiveInScene() || !reward->Shown()) continue;
    const std::string kind(NameOf(reward->Shown()->RewardType));
    // The first reward shown names what he is short of. It isn't noted as met, since he didn't get
    // it.
    if (isMissing) return void(++he_.shortOf[kind]);
    he_.met.insert("reward " + kind);
  }
}

bool Pages::PressWhatLooksGood(const Page& page) {
  const QuestData* const quest = QuestHUDUI::FindNextQuest();
  const QuestType asked = quest ? quest->QuestType : QuestType::None;
  const bool isSentToAMatch = (asked == QuestType::PlayTower || asked == QuestType::PlayPetEvent) &&
                              !QuestManager::Instance()->IsCompleted(quest->ID);
  const auto isWanted = [&](const Wish& wish, const SceneObject& button) {
    const bool isSaved = asked == QuestType::OpenChestShop && wish.button == "Buy";  // for a chest
    // A wish with a rest has to wait for it, unless his quest asks for such a match and isn't
    // completed yet.
    return button.Name() == wish.button && IsHis(button) && !isSaved &&
           (wish.rest == 0 || isSentToAMatch || he_.HasRested(std::string(wish.button), wish.rest));
  };
  // Who isn't curious has no wishes, and then nothing is pressed here but a slot for an item.
  const auto wishes = he_.isCurious ? std::span(Wishes) : std::span<const Wish>();
  const bool isPlacing = IsPlacing();
  for (const auto& button : buttons_)
    if (isPlacing ? button->Parent()->Name() == "Slots" && Press(page, button, 3)
                  : he_.isCurious && !IsTab(button) && Eyes::IsMarked(*button) && Press(page, button, 3)) {
      if (button->Name() == "Survive") matches_.Enter(page);  // it has no lobby
      return true;
    }
  for (const Wish& wish : wishes)
    for (const auto& button : buttons_)
      if (isWanted(wish, *button) && Press(page, button, wish.times)) {
        // Judge later needs the name of the match, which can only be read in this lobby.
        if (wish.rest > 0) matches_.Enter(page);
        return true;
      }
  // Marked tabs come first, then the Collection even without a mark, each pressed once.
  for (const bool hasSeenNews : {false, true})  // once he is done with this page; and then to what he has
    for (const auto& button : buttons_)
      if (he_.isCurious && IsTab(button) && (hasSeenNews ? button->Name() == "Collection" : Eyes::IsMarked(*button)) &&
          Press(page, button, 1))
        return true;
  return false;
}

bool Pages::LeaveOrWait(const Page& page) {
  for (const std::string_view way : WaysOut)
    for (const auto& button : buttons_)
      if (button->Name() == way && Press(page, button, TooOften)) return true;
  he_.thumb.Wait();
  // He waits 44 times; the 45th glance without a way out makes it a puzzle that lists the buttons
  // he saw.
  if (++pressed_[page.name + " as it is"] < Patience) return true;
  std::string puzzle = page.name + " offers no way out:";
  for (const auto& button : buttons_) puzzle += " " + Eyes::PathBelow(*page.root, *button);
  he_.Wonder(puzzle);
  pressed_.clear();  // and tries it all again
  return true;
}

bool Pages::IsTab(const Ref<SceneObject>& button) { return button->Parent()->Name() == "Tabs"; }

std::string Pages::KeyOfList(const Page& page, const SceneObject& list) {
  return Format("{0}/{1}", page.name, Eyes::PathBelow(*page.root, list));
}

// Rows of a list share their path.
std::string Pages::KeyOf(const Page& page, const Ref<SceneObject>& button) const {
  const auto pathOf = [&](const Ref<SceneObject>& each) { return Eyes::PathBelow(*page.root, *each); };
  const std::string path = pathOf(button);
  // Counts the buttons before this one that have the same path. The first row gets no number, the
  // second " 2", so each row has its own count.
  const auto row =
      std::ranges::count(std::ranges::subrange(buttons_.begin(), std::ranges::find(buttons_, button)), path, pathOf);
  const auto list = button->GetInParents<ScrollView>();
  // Once a list has been turned, other rows stand under the same paths. After one turn the key
  // ends in " on screen 2", and they are counted anew.
  const auto turned = list ? turned_.find(KeyOfList(page, list->Owner())) : turned_.end();
  return Format("{0}/{1}{2}{3}{4}", page.name, path, row ? Format(" {0}", row + 1) : "",
                turned != turned_.end() ? Format(" on screen {0}", turned->second + 1) : "",
                IsPlacing() ? " for an item" : "");
}

bool Pages::Press(const Page& page, const Ref<SceneObject>& button, int times) {
  const Price* const price = Eyes::PriceOn(*button);
  // Refused before anything is counted or touched, so the caller can go on to its next button.
  if (price && price->IsWatched && !he_.watchesAdverts) return false;
  const std::string key = KeyOf(page, button);
  if (pressed_[key] >= times) return false;
  ++pressed_[key];
  // Meet reads this when the next page comes up, to tell which button brought it.
  lastPressed_ = key;
  he_.Write("presses " + key);
  he_.thumb.Touch(button);
  return true;
}

}  // namespace game
