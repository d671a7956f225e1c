// What somebody does on the pages who knows them all: a line for each thing worth a touch.
#include <algorithm>

#include "collection/pets/screens/pet_cells.h"
#include "config/config_holder.h"
#include "config/records/pets.h"
#include "config/records/quests.h"
#include "engine/screen/scroll_view.h"
#include "engine/screen/touch.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "progression/quests/screens/quest_hud.h"
#include "save/records/pet_save_data.h"
#include "tests/app/finger/pages.h"
#include "ui/text_utility.h"
#include "ui/widgets/price_button.h"

namespace game {
namespace {

// Use still gives such a row one round, as its max lifts 0 to 1; Make then keeps the key in done_
// and refuses it from then on.
constexpr int Once = 0;  // in his life
constexpr float All = 1, Half = 0.5f, Little = 0.1f, Nothing = 0;

struct Mind {
  const Somebody& he;
  const Matches& matches;
};
using Condition = bool(const Mind& mind, const Page& page, const SceneObject& button);

bool IsMarked(const Mind&, const Page&, const SceneObject& button) { return Eyes::IsMarked(button); }

// His quest wants equipment to merge, or a chest: he keeps what he has, and saves for more.
bool IsCollecting() {
  const QuestData* const quest = QuestHUDUI::FindNextQuest();
  return quest && (quest->QuestType == QuestType::Merge || quest->QuestType == QuestType::OpenChestShop);
}
// Just a price in gems can hold him back: a button without a price, or with one of another kind,
// passes even while he collects.
bool IsNotSaving(const Mind&, const Page&, const SceneObject& button) {
  const Price* const price = Eyes::PriceOn(button);
  return !price || price->Kind != RewardType::Gem || !IsCollecting();
}
bool HasTooMuch(const Mind&, const Page&, const SceneObject&) { return !IsCollecting(); }

bool IsNotBegun(const Mind&, const Page&, const SceneObject& button) {
  return Eyes::NumberOn(button.Parent()->FindChild("Progress/Amount")) == 0;
}

bool IsWhereHeGoes(const Mind& mind, const Page&, const SceneObject& land) {
  // Hunt sets the destination; lands count from 1 there and 0 means none, so the first entry just
  // fills the index and 2 is "Dunes". A land past the last name matches no button, so a new one
  // needs its name here, in order.
  constexpr std::string_view Lands[] = {"", "Meadow", "Dunes", "Woods"};
  return mind.he.destination < std::ssize(Lands) && land.Name() == Lands[static_cast<size_t>(mind.he.destination)];
}

// ---- pets ----

constexpr std::string_view Places[] = {"First", "Second", "Third"};

// An empty place is the weakest.
int RarityAt(int place) {
  const auto slot = DataManager::GetEquippedPetSlot(place + 1);
  const PetConfig* const pet = slot ? Config().GetPetConfig(slot->PetID) : nullptr;
  return pet ? static_cast<int>(pet->Rarity) : -1;
}
// Of equals the first stays: rarities 3, 1, 1 give place 1, "Second". IsStronger and IsItsPlace
// both ask here, so the pet and the place it gets are measured alike.
int WeakestPlace() {
  int weakest = 0;
  for (int place = 1; place < std::ssize(Places); ++place)
    if (RarityAt(place) < RarityAt(weakest)) weakest = place;
  return weakest;
}

// He must own it and not wear it, and it must be rarer than the weakest he wears. An equal one
// won't do: the two would take each other's place by turns.
bool IsStronger(const PetConfig* pet) {
  return pet && DataManager::HasPet(pet->Id) && !DataManager::IsPetEquipped(pet->Id) &&
         static_cast<int>(pet->Rarity) > RarityAt(WeakestPlace());
}
bool IsStrongerPet(const Mind&, const Page&, const SceneObject& button) {
  const auto pet = button.GetInParents<PetInfo>();
  return pet && IsStronger(Config().GetPetConfig(pet->Id()));
}
// The pet is known here just by the page's title, so that is compared with the shown name of each
// pet; the two texts have to match to the letter.
bool IsAboutStrongerPet(const Mind&, const Page& page, const SceneObject&) {
  const std::string name = Eyes::TextOn(page.root->FindChild("Panel/Ribbon/Title"));
  return std::ranges::any_of(Config().GetAllPetConfigs(), [&](const PetConfig& pet) {
    return TextUtility::GetI2(pet.Name) == name && IsStronger(&pet);
  });
}
// A sign alone is not enough, as several places may bear one: he takes the weakest. The buttons
// must be named as in Places.
bool IsItsPlace(const Mind&, const Page&, const SceneObject& button) {
  return Eyes::IsMarked(button) && button.Name() == Places[static_cast<size_t>(WeakestPlace())];
}

// ---- relics ----

bool HasPickaxes(const Mind&, const Page&, const SceneObject&) { return DataManager::GetDiggingShovelCount() > 0; }

// Next to the best of what lies there it is worth nothing. Nobody melts what is epic.
bool IsJunk(const Mind&, const Page&, const SceneObject& item) {
  // With a best of 40 an item of 4 is junk, as 4 * 9 = 36, and one of 5 is not, as 45 is more.
  // Above 9 points nothing is junk, however large the best.
  constexpr double MuchLess = 9, Rare = 9;
  double best = 0;
  // The item itself is among them, so one that lies alone with 5 points is its own best and stays.
  // Hidden ones don't set the measure.
  for (const SceneObject* const other : item.Parent()->Children())
    if (other->IsActiveInScene()) best = std::max(best, Eyes::NumberOn(other->FindChild("Count")));
  const double points = Eyes::NumberOn(item.FindChild("Count"));
  return points <= Rare && points * MuchLess <= best;
}

// ---- game modes ----

bool CanFight(const Mind& mind, const Page& lobby, const SceneObject&) { return mind.matches.WantsToFight(lobby); }
bool IsHopeless(const Mind& mind, const Page& lobby, const SceneObject&) { return mind.matches.IsHopeless(lobby); }
bool IsTooEasy(const Mind& mind, const Page& lobby, const SceneObject&) { return mind.matches.IsTooEasy(lobby); }
bool CanDoNoBetter(const Mind& mind, const Page&, const SceneObject&) { return mind.matches.HasTurnedBack(); }
bool WantsToSurvive(const Mind& mind, const Page&, const SceneObject&) { return mind.matches.WantsToSurvive(); }
bool IsWorthAVisit(const Mind& mind, const Page&, const SceneObject& card) { return mind.matches.WantsToGo(card); }

// The strongest of those who are weaker than he is; else the weakest.
bool IsHisRival(const Mind&, const Page& page, const SceneObject& button) {
  const double own = Eyes::NumberOn(page.root->FindChild("Panel/Own/Power/Label"));
  // Stronger ones count below zero, so they lose to anyone within his power. With 100 of his own,
  // cards of 80, 95, 120 and 150 are worth 80, 95, -120 and -150, and 95 wins; with just 120 and
  // 150 there, 120 does.
  const auto worth = [own](const SceneObject& card) {
    const double power = Eyes::NumberOn(card.FindChild("Power/Label"));
    return power <= own ? power : -power;
  };
  // The button has to sit right in its card, and the cards side by side in one parent. Cards of
  // equal worth can both pass.
  const Ref<SceneObject> card = button.Parent();
  return std::ranges::all_of(card->Parent()->Children(), [&](const SceneObject* other) {
    return !other->IsActiveInScene() || worth(*other) <= worth(*card);
  });
}

}  // namespace

// One row of the table below. Make looks for the button's text anywhere in the key after the
// page's name, so "Buy" fits any path that holds it, while the slash in "/Fight" asks for a name
// that begins so.
struct Pages::Move {
  std::string_view page, button;                 // a part of its path
  int times = 1;                                 // before he has seen the world again; each row of a list by itself
  float share = All;                             // of his gems: more he would not pay
  Condition* isWanted = nullptr;                 // none: always
  void (Matches::*note)(const Page&) = nullptr;  // before he touches it
};

// The order is his order of choice: on a page the first row that leads to a press wins, so in
// "Revive" the advert comes before the gems. Rows for tabs wait for a second pass in Use, wherever
// they stand. A button may have several rows: "Ways/Sweep" is touched once in his life, and
// besides that when the fight is hopeless.
const Pages::Move Pages::Moves[] = {
    // ---- what he earned ----
    {"QuestLayer", "Claim", 9},
    {"QuestLayer", "Milestone/Chest", 1, All, &IsMarked},
    {"QuestLayer", "Tabs/Second"},
    {"QuestLayer", "Tabs/Third"},
    {"QuestLayer", "Tabs/First"},
    {"MainQuest", "Claim", 9},
    {"MainQuest", "Chapter", 1, All, &IsMarked},
    {"BattlePass", "Ready/Claim", 3},
    {"BattlePass", "Renew", 1, Nothing, &IsNotBegun},
    {"BattlePass", "ClaimAll"},
    {"BattlePass", "Content/Buy", 1, Little},
    {"MailBox", "Content/Mail", 1, All, &IsMarked},
    {"MailBox", "ClaimAll"},
    {"MailBox", "DeleteRead"},

    // ---- what he buys ----
    {"Shop", "DailyGift/Claim"},
    {"Shop", "Chest/Ten", 9, Half},
    {"Shop", "Chest/One", 9, Half},
    {"Shop", "Chest/Info", Once},
    {"Shop", "Buy", 1, Half, &IsNotSaving},
    {"Shop", "Tabs/Chest"},
    {"Shop", "Tabs/Stats"},
    {"BuyTicket", "Buy", 2, Little},
    {"BuyTeleportTicket", "Buy", 1, Little},
    {"StatGemLayer", "Buy", 1, Half},
    {"ArenaShopLayer", "Buy", 5},
    {"BossRaidShopLayer", "Buy", 5},

    // ---- what he wears ----
    {"Inventory", "Ways/Merge"},
    {"Inventory", "Slots", 5, All, &IsMarked},
    {"Inventory", "Ways/Pets"},
    {"Inventory", "Ways/Relics"},
    {"Inventory", "Ways/Loadouts", Once},
    {"Inventory", "Hero/Stats", Once},
    {"InventoryEquipment", "Upgrade"},  // by one level, then by more
    {"MergeEquipment", "MergeAll", 5},

    // ---- what else there is ----
    {"ProfileLayer", "Tabs/Pets", Once},
    {"ProfileLayer", "Who/Rename", Once},
    {"ProfileLayer", "Slots/Weapon1", Once},
    {"Setting", "Language/Change", Once},
    {"Setting", "Buttons/Guide", Once},
    {"LeaderBoardLayer", "Places/First", Once},
    {"Teleport", "Map", 1, All, &IsWhereHeGoes},

    // ---- what he collects ----
    {"PetLayer", "Stage/Slots", 3, All, &IsItsPlace},
    {"PetLayer", "Eggs/Ten", 9, Little},
    {"PetLayer", "Eggs/One", 9, Little},
    {"PetLayer", "Eggs/Nest/Advert", 3},
    {"PetLayer", "Eggs/Level", Once},
    {"PetLayer", "Row", 3, All, &IsStrongerPet},
    {"PetLayer", "Row", 1, All, &IsMarked},
    {"PetLayer", "Tabs/Eggs"},
    {"PetLayer", "Tabs/Collection"},
    {"PetInfoLayer", "Upgrade", 9},
    {"PetInfoLayer", "Equip", 9, All, &IsAboutStrongerPet},
    {"RelicLayer", "Ground/Forge", 1, All, &HasTooMuch},
    {"RelicLayer", "Ground/Auto", 1, All, &HasPickaxes},
    {"RelicLayer", "Ground/Level", Once},
    {"RelicLayer", "Row", 1, All, &IsMarked},
    {"RelicLayer", "Tabs/Ground"},
    {"RelicLayer", "Tabs/Sets", Once},
    {"RelicLayer", "Tabs/Collection"},
    {"RelicInfoLayer", "Upgrade", 9},
    {"Forge", "Content/Item", 1, All, &IsJunk},
    {"Forge", "Melt"},

    // ---- game modes: their lobbies ----
    {"GameMode", "Modes", 1, All, &IsWorthAVisit, &Matches::Choose},
    {"GameMode", "Survive", 1, All, &WantsToSurvive, &Matches::Enter},
    {"TowerClimbingMode", "Milestones/Claim", 9},
    {"TowerClimbingMode", "Milestones/All", Once},
    {"TowerClimbingMode", "Chamber/Ranks", Once},
    {"TowerClimbingMode", "Ways/Climb", 1, All, &CanFight, &Matches::Enter},
    {"TowerClimbingMode", "Ways/Sweep", Once},
    {"TowerClimbingMode", "Ways/Sweep", 1, All, &IsHopeless},
    {"TowerRepeatSweep", "Sweep", 9},
    {"EssenceHuntLayer", "Glade/Easier", 3, All, &IsHopeless, &Matches::TurnBack},
    {"EssenceHuntLayer", "Glade/Harder", 3, All, &IsTooEasy},
    {"EssenceHuntLayer", "Ways/Sweep", 9, All, &CanDoNoBetter},
    {"EssenceHuntLayer", "Ways/Hunt", 1, All, &CanFight, &Matches::Enter},
    {"BossRaidLayer", "More/Missions", 1, All, &IsMarked},
    {"BossRaidLayer", "More/Shop"},
    {"BossRaidLayer", "Hall/Ranks", Once},
    {"BossRaidLayer", "Panel/Fight", 1, All, &CanFight, &Matches::Enter},
    {"ArenaLayer", "Ways/Shop"},
    {"ArenaLayer", "Panel/Rank", Once},
    {"ArenaLayer", "Ways/History", Once},
    {"ArenaLayer", "Ways/Challenge", 1, All, &CanFight},
    {"ArenaChallengeLayer", "/Fight", 3, All, &IsHisRival, &Matches::Enter},  // what just came takes no touch

    // ---- and what comes up in their matches ----
    {"ChooseBuff", "ClaimAll"},
    {"ChooseBuff", "/Face"},
    {"TowerEnd/Victory", "Bonus/Watch"},
    {"TowerEnd/Victory", "Ways/Next", 3, All, &CanFight, &Matches::Enter},
    {"TowerEnd/Defeat", "ForAdvert/Pay"},
    {"TowerEnd/Defeat", "ForGems/Pay", 1, Little},
    {"HuntEnd/Revival", "ForAdvert/Pay"},
    {"HuntEnd/Revival", "ForGems/Pay", 1, Little},
    {"HuntEnd/MoreTime", "ForAdvert/Pay"},
    {"HuntEnd/MoreTime", "ForGems/Pay", 1, Little},
    {"ArenaEnd/Result", "Ways/Leave", 3},
    {"HuntEnd/Result", "Ways/Leave", 3},
    {"RaidEnd/Result", "Ways/Leave", 3},
    {"SurvivalHud/Result", "Out", 3},
    {"Revive", "Buttons/Ad"},
    {"Revive", "Buttons/Gem", 1, Little},
};

// False when nothing on it is worth a touch, or he does not know it.
bool Pages::Use(const Page& page) {
  // The name is checked first, so the rest is asked about on this page alone.
  if (page.name == "Inventory" && he_.HasRested("the best equipment", 300)) return WearTheBest(page), true;
  if (std::ranges::find(Moves, page.name, &Move::page) == std::end(Moves)) return false;
  const auto makeOne = [&](bool isTab) {
    // In round 1 Make takes buttons not pressed yet, in round 2 those pressed less than twice.
    // With three wanted slots pressed 1, 1 and 0 times the third is next, so one slot can't use up
    // the touches while others wait.
    for (const Move& move : Moves)
      for (int times = 1; move.page == page.name && times <= std::max(move.times, 1); ++times)  // each row in turn
        for (const auto& button : buttons_)
          if (IsTab(button) == isTab && Make(move, page, button, times)) return true;
    return false;
  };
  // Tabs come after the scrolling, since a tab brings other content and the rest of this list
  // would go unread. The first step that succeeds ends the call.
  return makeOne(false) || ReadOn(page) || makeOne(true) || LeaveOrWait(page);
}

// The refusals come first; done_, the matches and what he has met change once the touch is
// decided, so a button passed over leaves no trace in them.
bool Pages::Make(const Move& move, const Page& page, const Ref<SceneObject>& button, int times) {
  const std::string key = KeyOf(page, button);
  // The search starts as many letters in as the page's name has, so that the name itself can't
  // match. A key not seen before counts as 0 presses.
  if (key.find(move.button, page.name.size()) == key.npos || pressed_[key] >= times) return false;
  if (move.times == Once && done_.contains(key)) return false;
  if (move.isWanted && !move.isWanted({he_, matches_}, page, *button)) return false;
  // A price he won't pay is written into the same counter that the rounds compare with, so it is
  // more than a no for this one round. The comma sets it and then returns false.
  if (!he_.WouldPay(*button, move.share)) return pressed_[key] = TooOften, false;
  // Noted before Press, so it counts as done even if that returns false.
  if (move.times == Once) done_.insert(key);
  if (move.note) (matches_.*move.note)(page);
  if (IsTab(button)) he_.met.insert(Format("{0}/{1}", page.name, button->Name()));
  return Press(page, button, times);
}

// A long list goes on below.
bool Pages::ReadOn(const Page& page) {
  constexpr std::string_view WorthIt[] = {"Shop",           "PetLayer",          "RelicLayer", "QuestLayer",
                                          "ArenaShopLayer", "BossRaidShopLayer", "MailBox"};
  constexpr int Most = 6;
  if (std::ranges::count(WorthIt, page.name) == 0) return false;
  for (const auto& list : page.root->GetAllInChildren<ScrollView>()) {
    // The position nears 0 at the bottom; the hundredth allows for a list that comes to rest just
    // short of it. Content no taller than its viewport has nothing below.
    const bool goesOn = list->IsVertical() && list->Content()->Size().y > list->Viewport()->Size().y &&
                        list->NormalizedPosition().y > 0.01f;
    int& turned = turned_[KeyOfList(page, list->Owner())];
    // Swipe stands last because it acts: it is tried just when the list goes on and has turns
    // left. A failed one isn't counted, and the next list gets its chance.
    if (!goesOn || turned >= Most || !he_.thumb.Swipe(list->Owner())) continue;
    ++turned;
    return true;
  }
  return false;
}

// He tries on what each button holds for the best, and keeps what makes him strongest. It tells him when that is worn
// already.
void Pages::WearTheBest(const Page& inventory) {
  const auto touch = [this](const Ref<SceneObject>& way) {
    // A message may lie over the buttons, so it is put away before the next touch.
    const auto message = Eyes::Part(LayerType::Feedback, "Panel");
    if (Eyes::CanTouch(message)) he_.thumb.Touch(message);
    if (Eyes::CanTouch(way)) he_.thumb.Touch(way);
  };
  Ref<SceneObject> best;
  // Below 0, so that a first reading of 0 still makes its button the best.
  double most = -1;
  for (const auto& way : Eyes::ButtonsOn(*inventory.root->FindChild("Panel/Best"))) {
    touch(way);
    // Read after the touch, to see what that button brought. Readings of 900, 1200 and 1100 leave
    // the second as the best, and of equals the first stays.
    const double power = Eyes::NumberOn(inventory.root->FindChild("Panel/Hero/Power/Label"));
    if (power > most) most = power, best = way;
  }
  if (!best) return;
  he_.Write("wears the best for " + best->Name());
  // What he tried last is not always the best, so he goes back to the one that was.
  touch(best);
}

}  // namespace game
