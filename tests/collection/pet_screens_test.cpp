// The pets' screens, by touches: the collection, taking pets along, raising them, and hatching eggs.
#include "collection/pets/pet_equip_preview.h"
#include "collection/pets/screens/pet_cells.h"
#include "collection/pets/screens/pet_summoner.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/player_data.h"
#include "tests/screens/screen_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Plays the pet screens by touches and compares what they show with what the player's data holds
// afterwards. The fixture brings its own small configuration of pets, rates and prices, from which
// the numbers expected in the tests follow, and empties the pet records so that each test states
// what its player owns. Helpers turn the screens into short texts and lists, and touch pets, slots
// and egg buttons. They also let time pass where a screen needs it, so leaving out these waits can
// make a touch miss.
constexpr auto Page = LayerType::PetLayer, Popup = LayerType::PetInfoLayer, Hatching = LayerType::OpenEggPet;

struct PetScreens : ScreenGame {
  PetScreens()
      : ScreenGame(R"({
    "PetMappingSO": {"PetMappings": [{"Id": 1, "PetController": "pets/pup"}, {"Id": 2, "PetController": "pets/cat"}, {"Id": 5, "PetController": "pets/drake"}]},
    "PetSystemConfig": {
      "PetConfigs": [
        {"Id": 1, "Name": "Pup", "Rarity": "Common", "StatBonuses": [{"StatType": "MaxHealth", "ModifierType": "PercentAdd", "Value": 0.1}],
         "LevelStatBonuses": [{"Level": 2, "StatBonus": {"StatType": "MaxHealth", "ModifierType": "PercentAdd", "Value": 0.5}},
           {"Level": 3, "StatBonus": {"StatType": "MaxHealth", "ModifierType": "Flat", "Value": 2.5}}]},
        {"Id": 2, "Name": "Cat", "Rarity": "Common", "StatBonuses": [{"StatType": "Attack", "ModifierType": "Flat", "Value": 7}, {"StatType": "MaxHealth", "ModifierType": "PercentAdd", "Value": 0.05}]},
        {"Id": 3, "Name": "Fox", "Rarity": "Rare"}, {"Id": 4, "Name": "Owl", "Rarity": "Rare"}, {"Id": 5, "Name": "Drake", "Rarity": "Prismatic"},
        {"Id": 6, "Name": "Lion", "Rarity": "Epic"}],
      "GachaConfigs": [{"Level": 1, "RarityRates": [{"Rarity": "Common", "Rate": 0.5}, {"Rarity": "Uncommon", "Rate": 0.2}, {"Rarity": "Rare", "Rate": 0.3}]},
        {"Level": 2, "GachaCount": 5, "RarityRates": [{"Rarity": "Rare", "Rate": 0.125}, {"Rarity": "Epic", "Rate": 0.875}]}],
      "LevelUpgrades": [{"LevelMin": 2, "LevelMax": 3, "FragmentCount": 10}],
      "StoneUpgradeConfig": {}, "StatScaleConfig": {"LevelBonusRatio": 0, "BalanceParamA": 0},
      "MaxAdsRewardPerDay": 2, "GachaCostPerOne": 20, "DuplicatePetFragmentReward": 3}})") {
    OpenScreens();
    // Both lists start empty, so pets and slots come from the test alone.
    game.Player().PetSaveData = PetSaveData{.PetSlots = Empty, .OwnPets = Empty};
  }
  PetSaveData& Data() { return *game.Player().PetSaveData; }
  // The three numbers of a pet are its ID, level and fragments: {1, 1, 12} is pet 1 on level 1
  // with 12 fragments.
  void Own(std::initializer_list<PetData> pets) {
    for (const PetData& pet : pets) Data().OwnPets.push_back(pet);
  }

  // The collection from the top: each row's pets with their progress, "-" for the line between.
  static std::vector<std::string> Rows() {
    // The height is kept beside the text for sorting, since the order of the children need not be
    // the order on the screen. It is negated because y shrinks downwards, which puts the top row
    // first.
    std::vector<std::pair<float, std::string>> rows;
    for (SceneObject* const row : Part(Page, "Panel/Page/Collection/Viewport/Content")->Children()) {
      if (!row->IsActive()) continue;
      std::string text = row->Get<SimpleCell>() ? "-" : "";
      for (const Ref<PetInfo>& cell : row->GetAllInChildren<PetInfo>()) text += Describe(*cell);
      rows.emplace_back(-row->Get<RectTransform>()->AnchoredPosition().y, text);
    }
    std::ranges::sort(rows);
    std::vector<std::string> texts;
    for (const auto& [y, text] : rows) texts.push_back(text);
    return texts;
  }
  // Writes a cell as ID, progress and marks. " 1:12/10^" is pet 1 with 12 of 10 fragments, ready
  // to rise; a "*" means it is taken along. The leading space parts it from the cell before.
  static std::string Describe(const PetInfo& cell) {
    const SceneObject& object = cell.Owner();
    std::string text = Format(" {0}", cell.Id());
    if (object.FindChild("Progress")->IsActive())
      text += ":" + object.FindChild("Progress/Label")->Get<Text>()->GetText();
    if (object.FindChild("Frame/CanUpgrade")->IsActive()) text += "^";
    if (object.FindChild("Frame/With")->IsActive()) text += "*";
    return text;
  }
  // The first cell with this ID is touched. A missing one is recorded as a failure, but the test
  // goes on.
  void TouchPet(int id) {
    game.Run(0.6);
    for (const Ref<PetInfo>& cell : Part(Page, "Panel/Page/Collection")->GetAllInChildren<PetInfo>())
      if (cell->Id() == id) return Tap(cell->Owner().FindChild("Frame")), game.Frame();
    ADD_FAILURE() << "pet " << id << " isn't seen";
  }
  void TouchSlot(const char* slot) {
    Touch(Page, Format("Panel/Stage/Slots/{0}", slot));
    game.Run(0.4);  // the pet flies there
  }
  // By slot; 0 for a free one.
  static std::vector<int> Along() {
    // Slots count from 1 and the list from 0, so {0, 1, 0} means pet 1 in slot 2.
    std::vector<int> pets;
    for (int slot = 1; slot <= 3; ++slot) {
      const auto record = DataManager::GetEquippedPetSlot(slot);
      pets.push_back(record ? record->PetID : 0);
    }
    return pets;
  }
  void OpenEggs() {
    Layers().ShowPetLayer();
    Touch(Page, "Panel/Tabs/Eggs");
  }
  // Takes the path below the egg page, and sees the hatching through to the closed reward, so that
  // the next touch finds the page again.
  void Hatch(std::string_view button) {
    Touch(Page, Format("Panel/Page/Eggs/{0}", button));
    // A button that hatches nothing is no failure here. The test of the daily limit counts on it
    // for its third try.
    if (!IsOpen(Hatching)) return;
    game.Run(0.6);
    // Skipping is not offered each time, so it is touched just when it is shown. The touches after
    // it close the screen.
    if (IsShown(Hatching, "Touch/Foot/Skip")) Touch(Hatching, "Touch/Foot/Skip");
    while (IsOpen(Hatching)) Touch(Hatching, "Touch");  // twice when it is rare and still a shadow
    Touch(LayerType::Reward, "Panel/Ok");
  }
};

}  // namespace

TEST_F(PetScreens, TheCollectionShowsFirstWhoIsAlongThenTheRarest) {
  Own({{1, 1, 12}, {2, 3, 99}, {3, 1, 4}, {4, 1, 0}, {5, 1, 0}});
  Data().PetSlots.push_back(PetSlotData{.SlotID = 2, .PetID = 2});
  Layers().ShowPetLayer();
  game.Run(0.3);
  // Pet 2 leads although it is common, because it is along; then come 5, which is prismatic, and
  // the rare 3 and 4. Pet 1 wraps into a second row, and below the line stands 6, which isn't
  // owned. Pet 2 is on level 3, where the upgrades end, so it shows MAX in spite of its 99
  // fragments.
  EXPECT_THAT(Rows(), ElementsAre(" 2:MAX* 5:0/10 3:4/10 4:0/10", " 1:12/10^", "-", " 6"));
}

TEST_F(PetScreens, WhoLeftTheGameLeavesItsSlotFree) {
  // The configuration knows no pet 99, yet the save both owns it and has it in a slot.
  constexpr int Gone = 99;
  Own({{Gone, 7, 3}, {1, 1, 0}});
  Data().PetSlots.push_back(PetSlotData{.SlotID = 2, .PetID = Gone});
  Layers().ShowPetLayer();
  EXPECT_TRUE(IsShown(Page, "Panel/Stage/Slots/Second/Free"));
  // Nothing opens for the unknown pet, and the slot takes pet 1 below as if it had been free.
  TouchSlot("Second");
  EXPECT_FALSE(IsOpen(Popup));
  TouchPet(1);
  Touch(Popup, "Panel/Actions/Equip");
  TouchSlot("Second");
  EXPECT_THAT(Along(), ElementsAre(0, 1, 0));
}

TEST_F(PetScreens, APetIsTakenAlongByTouchingASlot) {
  Own({{1, 1, 0}, {2, 1, 0}});
  Layers().ShowPetLayer();
  EXPECT_TRUE(IsShown(Page, "Panel/Totals/None"));
  TouchPet(1);
  Touch(Popup, "Panel/Actions/Equip");
  EXPECT_FALSE(IsOpen(Popup));
  EXPECT_TRUE(IsShown(Page, "Panel/Chosen"));
  TouchSlot("Second");
  EXPECT_THAT(Along(), ElementsAre(0, 1, 0));
  EXPECT_FALSE(IsShown(Page, "Panel/Selection"));
  EXPECT_FALSE(IsShown(Page, "Panel/Chosen"));

  TouchPet(2);
  Touch(Popup, "Panel/Actions/Equip");
  TouchSlot("First");
  // The 7 is the attack of pet 2 alone. The health adds 10% of pet 1 and 5% of pet 2; both are on
  // level 1, so no level bonus joins in. With two kinds of bonus, the third line stays hidden.
  EXPECT_EQ(TextAt(Page, "Panel/Totals/First/Value"), "7");
  EXPECT_EQ(TextAt(Page, "Panel/Totals/Second/Value"), "15%");  // of both together
  EXPECT_FALSE(IsShown(Page, "Panel/Totals/Third"));

  TouchSlot("Second");  // tells about who is there
  EXPECT_EQ(TextAt(Popup, "Panel/Ribbon/Title"), "Pup");
  Touch(Popup, "Panel/Actions/TakeOff");
  EXPECT_THAT(Along(), ElementsAre(2, 0, 0));
  TouchSlot("Second");
  EXPECT_FALSE(IsOpen(Popup));

  TouchPet(1);
  Touch(Popup, "Panel/Actions/Equip");
  // The second tap comes before the wait that TouchSlot would have made. It must not count as a
  // question about the pet that has just been put there. Pet 1 replaces pet 2, which goes home.
  Touch(Page, "Panel/Stage/Slots/First");
  Tap(Part(Page, "Panel/Stage/Slots/First"));
  game.Run(0.4);
  EXPECT_THAT(Along(), ElementsAre(1, 0, 0));
  EXPECT_FALSE(IsOpen(Popup)) << "he only touched it twice";
}

TEST_F(PetScreens, WhoHasNoSlotYetCanStayAtHome) {
  Own({{1, 1, 0}});
  Layers().ShowPetLayer();
  TouchPet(1);
  Touch(Popup, "Panel/Actions/Equip");
  game.Run(0.6);
  // A touch beside the slots gives up the choice, so the slot touched afterwards must not receive
  // pet 1.
  Tap(Part(Page, "Panel/Selection"));
  game.Frame();
  EXPECT_FALSE(IsShown(Page, "Panel/Selection"));
  TouchSlot("First");
  EXPECT_THAT(Along(), ElementsAre(0, 0, 0));
}

TEST_F(PetScreens, LevelsCostFragmentsAndStones) {
  // One fragment short of the 10 a level costs, and one treat short as well. The fragments are
  // complained about first.
  Own({{1, 1, 9}});
  Data().PetStoneCount = 9;
  Layers().ShowPetLayer();
  TouchPet(1);
  const auto upgrade = [&] {
    Touch(Popup, "Panel/Actions/Upgrade");
    game.Run(0.3);
    return TakeMessage();
  };
  EXPECT_EQ(upgrade(), "Not enough fragments. Each duplicate brings some.");
  // Now there are 21 fragments, enough for two levels, so the treats are what is missing.
  DataManager::AddPetFragment(1, 12);
  EXPECT_EQ(upgrade(), "Not enough pet treats. The essence hunt brings more.");
  EXPECT_EQ(DataManager::GetPetData(1)->Level, 1);

  // The first level costs 10 treats and the second 11: 100 becomes 90 and then 79. The fragments
  // go from 21 to 11 to 1.
  DataManager::SetPetStoneCount(100);
  EXPECT_EQ(TextAt(Popup, "Panel/First/Value"), "10%");
  EXPECT_EQ(upgrade(), "");
  EXPECT_EQ(TextAt(Popup, "Panel/Stage/Level"), "Lv.2");
  EXPECT_EQ(TextAt(Popup, "Panel/Growth/Bar/Label"), "11/10");
  EXPECT_EQ(TextAt(Popup, "Panel/Actions/Upgrade/Price/Amount"), "90/11");
  EXPECT_EQ(upgrade(), "");
  // Level 3 is the LevelMax of the configuration, so the bar shows no numbers any more and the
  // button is dead.
  EXPECT_EQ(TextAt(Popup, "Panel/Growth/Bar/Label"), "MAX");
  EXPECT_FALSE(Part(Popup, "Panel/Actions/Upgrade")->Get<Button>()->IsInteractable());
  EXPECT_EQ(DataManager::GetPetStoneCount(), 79);
}

TEST_F(PetScreens, WhoIsRaisedBesideTheEggsHasRisenInTheCollection) {
  Own({{1, 1, 12}});
  Data().PetStoneCount = 100;
  Data().PetSlots.push_back(PetSlotData{.SlotID = 1, .PetID = 1});
  // The egg page is opened first, so the upgrade happens while the collection is out of view and
  // has to catch up when its tab is touched.
  OpenEggs();
  TouchSlot("First");
  Touch(Popup, "Panel/Actions/Upgrade");
  Touch(Popup, "Panel/CloseButton");
  Touch(Page, "Panel/Tabs/Collection");
  // 12 fragments less the 10 paid leave 2, too few for another level, so the mark for an upgrade
  // is gone.
  EXPECT_EQ(Rows()[0], " 1:2/10*");
}

TEST_F(PetScreens, ThePageOfOneTellsWhatItsLevelsBring) {
  Own({{1, 2, 0}});
  Layers().ShowPetInfoLayer(1);
  game.Run(0.3);
  std::vector<std::string> bonuses;
  for (const auto& row : Part(Popup, "Panel/Levels")->GetAllInChildren<LevelStatBonusUI>())
    bonuses.push_back(row->Owner().FindChild("Text")->Get<Text>()->GetText() +
                      (row->Owner().FindChild("Lock")->IsActive() ? " locked" : ""));
  // On level 2 the bonus of that level counts already, while the one of level 3 is still locked. A
  // percentage is shown multiplied by 100, a flat value as it is. The order of the rows is left
  // open.
  EXPECT_THAT(bonuses, testing::UnorderedElementsAre("50% Health", "2.5 Health locked"));
  Layers().ShowPetInfoLayer(5);  // not found yet
  EXPECT_FALSE(IsShown(Popup, "Panel/Actions"));
  EXPECT_TRUE(IsShown(Popup, "Panel/Hint"));
}

TEST_F(PetScreens, EggsPayForAllOfABatchOrGemsDo) {
  // Ten eggs would cost 200 gems at 20 each, so 210 leave 10. Nine eggs are one too few for the
  // batch.
  game.Player().Gem = 210;
  Data().RemainingPetEggCount = 9;
  OpenEggs();
  EXPECT_EQ(TextAt(Page, "Panel/Page/Eggs/One/Price/Amount"), "9/1");
  // Eggs and gems are not mixed: the nine eggs stay, and gems pay for all ten.
  Hatch("Ten");
  EXPECT_EQ(Data().RemainingPetEggCount, 9);
  EXPECT_EQ(game.Player().Gem, 10);
  Hatch("One");
  EXPECT_EQ(Data().RemainingPetEggCount, 8);
  // Eleven hatched: new pets, and fragments for those that came again. Five led to the next level, the highest.
  int count = 0;
  // A pet counts once for its first egg and once more for each 3 fragments, the reward for a
  // duplicate. A pet with 6 fragments thus stands for three eggs.
  for (const auto& pet : Data().OwnPets) count += 1 + pet->FragmentCount / 3;
  EXPECT_EQ(count, 11);
  EXPECT_EQ(TextAt(Page, "Panel/Page/Eggs/Level/Number"), "Lv.2");
  EXPECT_EQ(TextAt(Page, "Panel/Page/Eggs/Level/Bar/Label"), "MAX");

  game.Run(1);
  Touch(Page, "Panel/Page/Eggs/Ten");  // neither eggs nor gems for ten
  EXPECT_FALSE(IsOpen(Hatching));
  EXPECT_EQ(Data().RemainingPetEggCount, 8);
  // The window that offers a source of eggs leads on to the quests.
  Touch(LayerType::ResourceSource, "Panel/Source/Go");
  EXPECT_TRUE(IsOpen(LayerType::QuestLayer));
}

TEST_F(PetScreens, TappingOnAfterTheLastEggCostsNoGems) {
  game.Player().Gem = 100;
  Data().RemainingPetEggCount = 1;
  OpenEggs();
  Touch(Page, "Panel/Page/Eggs/One");
  // Found once, while the page is open. All later taps fall on this spot, whatever lies over the
  // button by then.
  const Vector2 place = Finger::MiddleOf(*Part(Page, "Panel/Page/Eggs/One"));
  const auto tap = [&] {
    // Sent to the window itself rather than to a named part, as a real finger would do, so the
    // topmost thing at that place gets the touch.
    Window::Touched()({TouchEvent::Phase::Pressed, 0, place});
    Window::Touched()({TouchEvent::Phase::Released, 0, place});
    game.Run(0.4);
  };
  while (IsOpen(Hatching) || IsOpen(LayerType::Reward)) tap();
  // The last screen has just closed, and the button lies bare under the finger. This tap must buy
  // nothing, though the 100 gems would pay for five eggs.
  tap();
  EXPECT_EQ(game.Player().Gem, 100);
  game.Run(1);
  // A second later the same tap is meant, and one egg costs 20 gems.
  tap();
  EXPECT_EQ(game.Player().Gem, 80);
}

TEST_F(PetScreens, WhatHatchesIsInTheCollectionAtOnce) {
  Data().RemainingPetEggCount = 1;
  OpenEggs();
  Hatch("One");
  Touch(Page, "Panel/Tabs/Collection");
  game.Run(0.5);
  // One egg gives one pet, new and thus without fragments, so it has to be the first in the
  // collection.
  EXPECT_EQ(Rows().front(), Format(" {0}:0/10", Data().OwnPets.front()->PetID));
}

TEST_F(PetScreens, ATicketHatchesAFewEggsADay) {
  game.Player().SkipAdsTicketCount = 5;
  OpenEggs();
  // The first is a path below the egg page, as Hatch wants it, the second a whole one for TextAt.
  constexpr auto Free = "Nest/Advert", Left = "Panel/Page/Eggs/Nest/Advert/Left";
  EXPECT_EQ(TextAt(Page, Left), "2/2");
  Hatch(Free);
  Hatch(Free);
  EXPECT_EQ(TextAt(Page, Left), "0/2");
  // The day's two are used up, so this neither takes a ticket nor hatches: 5 tickets less 2 leave
  // 3.
  Hatch(Free);
  EXPECT_EQ(game.Player().SkipAdsTicketCount, 3);
  EXPECT_EQ(Data().GachaCount, 2);
  // The egg page is left before the day passes and opened again after it, so the new count is read
  // on the way back in.
  Touch(Page, "Panel/Tabs/Collection");
  game.Pass(86400);
  Touch(Page, "Panel/Tabs/Eggs");
  EXPECT_EQ(TextAt(Page, Left), "2/2");
}

TEST_F(PetScreens, EggsKeepWhatTheRatesPromise) {
  // The odds are taken once for all rolls. Nothing is hatched here, so the level can't rise in
  // between.
  const auto odds = PetSummoner::Odds::Now();
  std::map<Rarity, int> counts;
  std::map<int, int> pets;
  constexpr int Eggs = 20000;
  for (int i = 0; i < Eggs; ++i) {
    const Rarity rarity = odds.RollRarity();
    ++counts[rarity];
    ++pets[odds.PickRandomPetByRarity(rarity)];
  }
  // No pet is uncommon here: what is left of the rates belongs to the common ones.
  EXPECT_EQ(counts.size(), 2u);
  // The 0.5 of the common ones and the 0.2 without a pet make 0.7, or 14000 of 20000 eggs. The
  // tolerance of 400 is about six standard deviations, so chance alone will hardly fail this.
  EXPECT_NEAR(counts[Rarity::Common], Eggs * 0.7, Eggs * 0.02);
  EXPECT_NEAR(counts[Rarity::Rare], Eggs * 0.3, Eggs * 0.02);
  // Two pets share the rare 0.3 evenly, which makes about 3000 eggs for each.
  for (const int pet : {3, 4}) EXPECT_NEAR(pets[pet], Eggs * 0.15, Eggs * 0.02);
}

TEST_F(PetScreens, TheRatesOfAllLevelsCanBeSeen) {
  OpenEggs();
  Touch(Page, "Panel/Page/Eggs/Nest/Info");
  EXPECT_TRUE(IsOpen(LayerType::DropRateLayer)) << "pet by pet, of this level";
  Touch(LayerType::DropRateLayer, "Panel/CloseButton");
  Touch(Page, "Panel/Page/Eggs/Level");
  constexpr auto Rates = LayerType::PetSummonRate;
  // Reads the level and two of the rarities; a rarity whose row is hidden is left out of the text.
  const auto rates = [&] {
    std::string text = TextAt(Rates, "Panel/Level/Number") + ":";
    for (const char* const rarity : {"Common", "Rare"})
      if (IsShown(Rates, Format("Panel/{0}", rarity))) text += " " + TextAt(Rates, Format("Panel/{0}/Amount", rarity));
    return text;
  };
  EXPECT_EQ(rates(), "Level 1: 50.0% 30.0%");
  EXPECT_FALSE(Part(Rates, "Panel/Level/Before")->Get<Button>()->IsInteractable());
  Touch(Rates, "Panel/Level/After");
  // Level 2 names no rate for common pets, so theirs reads as zero, and 0.125 becomes 12.5%. It is
  // the last level, so the way onward is closed.
  EXPECT_EQ(rates(), "Level 2: 0.0% 12.5%");
  EXPECT_FALSE(Part(Rates, "Panel/Level/After")->Get<Button>()->IsInteractable());
  Touch(Rates, "Panel/Level/Before");
  EXPECT_EQ(rates(), "Level 1: 50.0% 30.0%");
}

TEST_F(PetScreens, EachStandsOnThePlaceOfItsSlot) {
  const auto preview = Instantiate(Templates::Get("screens/pets/preview"))->Get<PetEquipPreview>();
  // Names a place once for each active figure on it, so two figures on the same place would show
  // as "First First".
  const auto shown = [&] {
    std::string text;
    for (const char* const place : {"First", "Second", "Third"})
      for (SceneObject* const pet : preview->Owner().FindChild(place)->Children())
        if (pet->IsActive()) text += Format("{0} ", place);
    return text;
  };
  PlayerData other;
  // The slots are out of order on purpose, and none of the pets is owned: the figures follow the
  // slot numbers alone.
  other.PetSaveData =
      PetSaveData{.PetSlots = {PetSlotData{.SlotID = 1, .PetID = 5}, PetSlotData{.SlotID = 3, .PetID = 1},
                               PetSlotData{.SlotID = 2, .PetID = 4}},
                  .OwnPets = Empty};
  preview->ShowPreviewFromPlayerData(other);
  // Shown twice, so that figures left over from the first time would be counted double.
  preview->ShowPreviewFromPlayerData(other);
  EXPECT_EQ(shown(), "First Third ");  // pet 4 has no figure
  // A single pet stands on the first place, and those shown before must go.
  preview->ShowPet(1);
  EXPECT_EQ(shown(), "First ");
  // This shows the test's own player, who has nobody along.
  preview->ShowPreview();
  EXPECT_EQ(shown(), "");
  EXPECT_TRUE(preview->GetInChildren<Camera>()->IsRunning());  // else the picture keeps the last one
}
