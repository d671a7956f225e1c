// The choice of a buff in the boss raid. To look at it:
//   PICTURES=/tmp build/test_modes --gtest_filter=ChooseBuff.Pictures
#include <gmock/gmock.h>

#include <cstdlib>

#include "config/language_name.h"
#include "core/game_events.h"
#include "modes/boss_raid/boss_raid_mode.h"
#include "modes/boss_raid/screens/buff_texts.h"
#include "modes/boss_raid/screens/choose_buff_layer.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "tests/support/test_config.h"
#include "tests/ui/stack_fixture.h"
#include "ui/localization.h"

using namespace game;
using testing::AnyOf;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

// Shows the boss raid's choice of buffs with made-up offers and checks its cards, exchanges,
// prices, adverts and summary, then the texts for single buffs. Offer opens the layer with
// callbacks that write into the fixture's fields, and the tests tap objects by path and compare
// those fields. The fields live through a whole test, so chosen keeps growing over several offers.
// Where a test adds a BossRaidMode, the layer draws on that for received buffs and for the count
// of claims.
struct ChooseBuff : Stack {
  // Each buff has its id as its name, so a card's text can be turned back into an id. Without a
  // replacement the callback refuses every exchange; the 50 is the price of one that isn't free.
  void Offer(int count, std::optional<BuffConfig> replacement = {}) {
    std::vector<BuffConfig> buffs;
    for (int id = 1; id <= count; ++id) buffs.push_back({.BuffName = std::to_string(id), .Id = id});
    Layers().ShowChooseBuffLayer(
        buffs,
        [this](const BuffConfig& buff) {
          // Checked inside the callback, because the layer must be gone before the call and not
          // merely after it.
          EXPECT_FALSE(Layers().IsLayerActive(LayerType::ChooseBuff)) << "the next choice may open at once";
          chosen.push_back(buff.Id);
        },
        [this, replacement](const BuffConfig&, const std::vector<int>& ids, bool isFree) {
          shownIds = ids, wasFree = isFree;
          return replacement;
        },
        50, onAllChosen);
    // Gives the cards time to arrive, since they can't be touched on their way.
    game.Run(2);
  }
  Ref<SceneObject> Find(const std::string& path) const {
    return Layers().GetLayer(LayerType::ChooseBuff)->Owner().FindChild("Panel/" + path);
  }
  std::string TextOf(const std::string& path) const { return Find(path)->Get<Text>()->GetText(); }
  std::vector<std::string> Prices() const {
    std::vector<std::string> prices;
    for (const char* card : {"First", "Second", "Third"})
      prices.push_back(TextOf(Format("Cards/{0}/Reroll/Price/Amount", card)));
    return prices;
  }

  // Empty unless a test sets it, which has to happen before Offer passes it on.
  std::function<void(const std::vector<BuffConfig>&)> onAllChosen;
  std::vector<int> chosen, shownIds;
  bool wasFree = false;
};

// Setting the language isn't enough: texts that are already on the screen learn of it through the
// event.
void SpeakLanguage(std::string_view language) {
  Localization::SetCurrentLanguage(language);
  GameEvents::OnLanguageChanged.Invoke(std::string(language));
}

}  // namespace

TEST_F(ChooseBuff, OneCardIsTaken) {
  Open();
  MakeConfig();
  Offer(2);
  EXPECT_FALSE(Find("Cards/Third")->IsActive());
  // Read from the card rather than taken to be 1, so the test holds in whatever order the cards
  // are dealt.
  const int first = std::stoi(TextOf("Cards/First/Face/Name"));
  Tap(Find("Cards/First/Face"));
  EXPECT_THAT(chosen, ElementsAre(first));

  // The third card was hidden by the offer of two and has to come back.
  Offer(3);
  EXPECT_TRUE(Find("Cards/Third")->IsActive());
}

TEST_F(ChooseBuff, CardsCanBeTouchedWhenTheyLieInTheirPlaces) {
  Open();
  MakeConfig();
  Offer(3);
  // Offer has run for two seconds by now, so this is the place of rest.
  const Vector3 place = Find("Cards/Second")->Position();
  Layers().HideLayer(LayerType::ChooseBuff);

  // Shown directly, because Offer would run on until the cards have arrived.
  Layers().ShowChooseBuffLayer({{.Id = 1}, {.Id = 2}, {.Id = 3}}, {}, {}, 0, {});
  game.Run(0.3);
  EXPECT_NE(Finger::WhyOutOfReach(Find("Cards/Second/Reroll")), "");
  // Lower than its place of rest: the cards come up from below.
  EXPECT_LT(Find("Cards/Second")->Position().y, place.y);
  game.Run(2);
  EXPECT_EQ(Finger::WhyOutOfReach(Find("Cards/Second/Reroll")), "");
  EXPECT_EQ(Find("Cards/Second")->Position(), place);
  EXPECT_EQ(Find("Cards/Second")->LocalScale(), Vector3::One());
}

TEST_F(ChooseBuff, OnlyTheFirstExchangeIsFree) {
  Open();
  MakeConfig();
  // Exactly the price of one exchange: below, the first is free and the second takes these 50.
  DataManager::PlayerData = PlayerData{.Gem = 50};
  Offer(3);  // whoever is asked refuses
  EXPECT_THAT(Prices(), ElementsAre("Free", "Free", "Free"));
  Tap(Find("Cards/Second/Reroll"));
  EXPECT_TRUE(wasFree);
  EXPECT_THAT(shownIds, UnorderedElementsAre(1, 2, 3));
  // A refused exchange doesn't use up the free one.
  EXPECT_THAT(Prices(), ElementsAre("Free", "Free", "Free"));
  Layers().HideLayer(LayerType::ChooseBuff);

  Offer(3, BuffConfig{.BuffName = "new", .Id = 9});
  const std::string third = TextOf("Cards/Third/Face/Name");
  Tap(Find("Cards/Second/Reroll"));
  // The free exchange is shared: used on the second card, it is gone for all three.
  EXPECT_THAT(Prices(), ElementsAre("50", "50", "50"));
  EXPECT_EQ(TextOf("Cards/Third/Face/Name"), third);
  game.Run(1);
  Tap(Find("Cards/First/Reroll"));
  EXPECT_FALSE(wasFree);
  // The callback is told what lies on the cards now, so the 9 from the exchange before is among
  // the ids.
  EXPECT_THAT(shownIds, testing::Contains(9));
  game.Run(1);
  Tap(Find("Cards/Second/Face"));
  EXPECT_THAT(chosen, ElementsAre(9));
}

TEST_F(ChooseBuff, AllAreTakenForAnAdvert) {
  Open();
  MakeConfig(R"({"BossRaidSystemConfig": {"MaxClaimAllBuff": 2}})");
  // This count outlives a layer and a test, so claims made earlier would otherwise eat into the
  // limit of 2.
  ChooseBuffLayer::ResetClaimAllCount();
  DataManager::PlayerData = PlayerData{};
  Offer(3);
  EXPECT_FALSE(Find("ClaimAll")->Get<Button>()->IsInteractable()) << "there is no ticket for it";
  DataManager::PlayerData->SkipAdsTicketCount = 5;
  // Offered again, so that the button is judged by the new number of tickets.
  Offer(3);
  Tap(Find("ClaimAll"));
  EXPECT_THAT(chosen, UnorderedElementsAre(1, 2, 3)) << "one by one, when nobody takes them together";
  EXPECT_EQ(DataManager::PlayerData->SkipAdsTicketCount, 4);

  size_t together = 0;
  // With this set, the cards come in one call instead of one call each.
  onAllChosen = [&](const std::vector<BuffConfig>& all) { together = all.size(); };
  Offer(2);
  // One of two claims is used, which leaves 1. Only the end is compared, so the words before the
  // number may change.
  EXPECT_TRUE(TextOf("ClaimAll/Left").ends_with(" 1"));
  Tap(Find("ClaimAll"));
  EXPECT_EQ(together, 2u);
  Offer(3);
  EXPECT_FALSE(Find("ClaimAll")->IsActive());
  EXPECT_TRUE(TextOf("ClaimAll/Left").ends_with(" 0"));

  // The claims without a raid are used up, yet a new raid starts with its own count and the button
  // is back.
  SceneObject::Make("raid")->Add<BossRaidMode>();  // counts by itself
  Offer(3);
  EXPECT_TRUE(Find("ClaimAll")->IsActive());
}

TEST_F(ChooseBuff, WhatWasReceivedAddsUp) {
  Open();
  MakeConfig();
  const auto buff = [](StatType stat, StatModifierType kind, float value) {
    return BuffConfig{.StatsBonus = {{stat, kind, value}}};
  };
  // Five buffs make three rows: the two slash bonuses add up, 0.15 + 0.15 = 30%, and the heal has
  // no stat to show.
  SceneObject::Make("raid")->Add<BossRaidMode>()->ReceivedBuffs = {
      buff(StatType::SlashAttack, StatModifierType::PercentAdd, 0.15f),
      buff(StatType::Attack, StatModifierType::Flat, 20),
      {.Type = BuffType::InstantHeal, .HealAmount = 10},
      buff(StatType::SlashAttack, StatModifierType::PercentAdd, 0.15f),
      buff(StatType::CritChance, StatModifierType::Flat, 0.15f)};
  Offer(1);
  EXPECT_EQ(TextOf("Bonuses/1/Value"), "30%");
  EXPECT_EQ(TextOf("Bonuses/2/Value"), "20");
  EXPECT_EQ(TextOf("Bonuses/3/Value"), "15%") << "a chance is a share";
  EXPECT_FALSE(Find("Bonuses/4")->IsActive());
}

TEST_F(ChooseBuff, TheSummaryHasRoomForAllThatARaidOffers) {
  Open();
  // The game's own configuration instead of a made one, so a buff added there with a new stat is
  // counted here too.
  SceneObject::Make("config")->Add<ConfigHolder>();
  // A set, because bonuses to the same stat share a row. The row with the number of the last one
  // must exist and be shown.
  std::set<StatType> stats;
  for (const BuffConfig& buff : Config().GetAllBuffConfigs())
    for (const EquipmentStatBonus& bonus : buff.StatsBonus) stats.insert(bonus.StatType);
  SceneObject::Make("raid")->Add<BossRaidMode>()->ReceivedBuffs = Config().GetAllBuffConfigs();
  Offer(1);
  EXPECT_TRUE(Find(Format("Bonuses/{0}", stats.size()))->IsActive());
}

TEST(BuffTexts, TellWhatABuffGives) {
  using enum StatModifierType;
  // The second bonus is there to be left out: the value expected below is that of the first alone.
  const auto bonus = [](StatModifierType kind, float value) {
    return BuffConfig{.StatsBonus = {{StatType::Attack, kind, value}, {StatType::MaxHealth, Flat, 1}}};
  };
  const auto heal = [](StatModifierType kind, float value) {
    return BuffConfig{.Type = BuffType::InstantHeal, .HealAmount = value, .HealType = kind};
  };
  // Zero seconds stand for no stated duration, and the brackets are then missing from the text.
  const auto healing = [](StatModifierType kind, float value, float seconds) {
    return BuffConfig{
        .Type = BuffType::HealOverTime, .HealPerSecond = value, .HealOverTimeType = kind, .HealDuration = seconds};
  };
  // 0.125 times 100 keeps its decimal, while whole numbers are written without one.
  EXPECT_EQ(BuffTexts::GetValue(bonus(PercentAdd, 0.125f)), "12.5%");
  EXPECT_EQ(BuffTexts::GetValue(bonus(Flat, 20)), "20");
  EXPECT_EQ(BuffTexts::GetValue({}), "");
  EXPECT_EQ(BuffTexts::GetValue(heal(PercentAdd, 0.5f)), "50% HP");
  EXPECT_EQ(BuffTexts::GetValue(heal(Flat, 30)), "30 HP");
  EXPECT_EQ(BuffTexts::GetValue(healing(PercentAdd, 0.05f, 10)), "5% HP/s (10s)");
  EXPECT_EQ(BuffTexts::GetValue(healing(Flat, 7, 0)), "7 HP/s");
  EXPECT_EQ(BuffTexts::GetDescription(heal(Flat, 30)), "Heal 30 HP");
}

// Not a check: pictures to look at.
TEST_F(ChooseBuff, Pictures) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  SceneObject::Make("config")->Add<ConfigHolder>();
  std::vector<BuffConfig> offers;
  // The configuration hands out pointers, but the layer is given a list of buffs, so they are
  // copied.
  for (const BuffConfig* buff : Config().GetBuffConfigs({1, 9, 12})) offers.push_back(*buff);
  SceneObject::Make("raid")->Add<BossRaidMode>()->ReceivedBuffs = Config().GetAllBuffConfigs();
  const std::pair<const char*, Vector2Int> shapes[] = {
      {"phone", {1080, 1920}}, {"long", {1080, 2400}}, {"tablet", {1536, 2048}}};
  for (const auto& [shape, size] : shapes) {
    Window::Open({.width = size.x, .height = size.y, .shown = false, .samples = 1});
    // Only for the first shape, and only after its window is open; the later ones go on with the
    // same layers.
    if (!LayerManager::Instance()) Open();
    for (const std::string_view language :
         {LanguageName::English, LanguageName::German, LanguageName::Arabic, LanguageName::Thai}) {
      SpeakLanguage(language);
      Layers().ShowChooseBuffLayer(offers, {}, {}, 50, {});
      for (const char* moment : {"coming", "there"}) {
        // Runs twice for each language: the first picture is 0.8 seconds after the layer was
        // shown, the second 1.6.
        game.Run(0.8);
        Window::SavePicture(
            Format("{0}/blessing-{1}-{2}-{3}.png", folder, shape, LanguageName::GetLanguageName(language), moment));
      }
    }
    Window::Close();
  }
}
