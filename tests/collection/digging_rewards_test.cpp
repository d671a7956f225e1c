/*
 * Builds small scene objects from JSON, hands them data through Setup or SetData, and reads back
 * the text, size and scale they end up with. The reward's text depends on the quantity, on whether
 * it was claimed and on the bonus in the current config, so a config is made before each Setup.
 * The set line looks its name up in the config by id.
 */
#include <gtest/gtest.h>

#include "collection/relics/screens/relic_cells.h"
#include "collection/relics/screens/reward_item_digging.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_engine.h"
#include "tests/support/test_config.h"
#include "ui/lists/row_records.h"

namespace game {
namespace {

TEST(DiggingReward, ShowsWhatItGives) {
  SteppedEngine engine;
  const auto item = MakeObject(R"({"name": "reward", "components": {"RectTransform": {}, "Image": {},
      "RewardItemDigging": {"_quantityText": "#Quantity"}},
      "children": [{"name": "Quantity", "components": {"RectTransform": {}, "Text": {}}}]})")
                        ->Get<RewardItemDigging>();
  const Ref<Text> text = item->Owner().FindChild("Quantity")->Get<Text>();
  struct Case {
    const char* config;
    float quantity;
    bool isClaimed;
    const char* shown;  // empty: hidden
  };
  // With this bonus 3 becomes 3 * 2.5 = 7.5 and shows as x8, while a claimed reward keeps its
  // plain x3. Without a bonus 3.9 is cut to x3, not rounded up, and a quantity of 1 has no x.
  constexpr const char* Doubled = R"({"BonusMultiplierConfigSO": {"TreasureSecondaryRewardBonus": 2.5}})";
  for (const Case& each : {Case{"{}", 1, false, "1"}, Case{"{}", 3.9f, false, "x3"}, Case{"{}", 0, false, ""},
                           Case{Doubled, 3, false, "x8"}, Case{Doubled, 3, true, "x3"}}) {
    const auto config = MakeConfig(each.config);
    item->Owner().SetLocalScale({2, 2, 2});  // as its last flight left it
    item->Setup({.Quantity = each.quantity, .IsClaimed = each.isClaimed}, {100, 50}, {10, -20});
    EXPECT_EQ(text->Owner().IsActive() ? text->GetText() : "", each.shown);
    // The next case brings a config of its own, so this one is destroyed and a frame runs before
    // that is made.
    Destroy(Ref<SceneObject>(config->Owner()));
    engine.Frame();
  }
  // Of the 100 by 50 given to Setup the item fills 0.92: 92 by 46.
  EXPECT_EQ(item->RectTransform()->Size(), (Vector2{92, 46}));
  EXPECT_EQ(item->Owner().LocalScale(), (Vector3{1, 1, 1}));
}

TEST(RelicSetLine, NamesItsSet) {
  SteppedEngine engine;
  MakeConfig(R"({"RelicSystemConfig": {"RelicSetConfigs": [{"Id": 3, "Name": "Moon"}]}})");
  // The text starts as "?", so both the name and the empty string below must have been written by
  // SetData. The path "." binds the field to the Text on the same object.
  const auto line = MakeObject(R"({"components": {"RectTransform": {}, "Text": {"text": "?"},
      "RelicSetContentScroll": {"_relicSetText": "."}}})")
                        ->Get<RelicSetContentScroll>();
  line->SetData(ContentIdRow(3));
  EXPECT_EQ(line->Get<Text>()->GetText(), "Moon");
  // No set has the id 4, so the name left by the row before must be cleared.
  line->SetData(ContentIdRow(4));
  EXPECT_EQ(line->Get<Text>()->GetText(), "");
}

}  // namespace
}  // namespace game
