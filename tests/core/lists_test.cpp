/*
 * Checks the small containers and text helpers: a list with keys, a priority queue, a reader for
 * pairs of numbers and a cache of number texts. Misuse of the containers is checked by the exact
 * message of the exception, while the reader of pairs skips what it can't use.
 */
#include <gtest/gtest.h>

#include "core/int_int_dictionary_wrapper.h"
#include "core/mapped_list.h"
#include "core/priority_queue.h"
#include "core/text_cache.h"
#include "engine/text/fonts.h"

using namespace game;

namespace {

// Returns a text even when nothing was thrown, so a missing exception shows up as a failed
// comparison.
std::string MessageOf(const std::function<void()>& call) {
  try {
    call();
    return "no failure";
  } catch (const std::exception& error) {
    return error.what();
  }
}

struct Unit {
  int id;
  std::string name;
};
// Compares the name as well, so two records with the same key can still differ.
bool operator==(const Unit& a, const Unit& b) { return a.id == b.id && a.name == b.name; }
int IdOf(const Unit& unit) { return unit.id; }

}  // namespace

TEST(MappedList, FindsRecordsAndRefusesDoubleKeys) {
  using Units = MappedList<int, Unit>;
  const std::vector<Unit> source{{1, "a"}, {2, "b"}};
  Units units(source, &IdOf);
  units[2] = {2, "c"};
  EXPECT_EQ(units.TryGetValue(2)->name, "c");
  EXPECT_FALSE(units.TryGetValue(3));
  // The index operator replaces records but never adds one.
  EXPECT_EQ(MessageOf([&] { units[3] = {3, "d"}; }), "Key '3' not found in the mapped list.");
  EXPECT_EQ(MessageOf([&] { units.Add(1, {1, "x"}); }), "Key '1' already exists in the mapped list.");
  // The refused Add left the old record alone.
  EXPECT_EQ(units[1].name, "a");
  EXPECT_EQ(units.Count(), 2u);
  EXPECT_EQ(MessageOf([&] { Units(std::vector<Unit>{{7, ""}, {7, ""}}, &IdOf); }), "Duplicate key found: 7");
  EXPECT_EQ(MessageOf([&] { Units(source, nullptr); }), "Key selector cannot be null");
}

TEST(MappedList, HandlesPairsOfKeyAndRecord) {
  using Units = MappedList<int, Unit>;
  Units units(std::vector<Unit>{{1, "a"}, {2, "b"}}, &IdOf);
  // The key exists but its record differs, so the pair is not in the list.
  EXPECT_FALSE(units.Remove(Units::Pair{1, {1, "other"}}));
  EXPECT_FALSE(units.Contains(Units::Pair{3, {3, "c"}}));
  units.Add(Units::Pair{3, {3, "c"}});
  EXPECT_TRUE(units.Remove(Units::Pair{1, {1, "a"}}));
  // The remaining keys keep the order in which they were added.
  EXPECT_TRUE(std::ranges::equal(units.Keys(), std::vector{2, 3}));

  std::vector<Units::Pair> array(3);
  units.CopyTo(array, 1);
  EXPECT_EQ(array[2], (Units::Pair{3, {3, "c"}}));
  // From index 2 only one of the two records would fit into the array of three.
  for (const int index : {-1, 2}) EXPECT_EQ(MessageOf([&] { units.CopyTo(array, index); }), "Invalid array index");
}

TEST(PriorityQueue, HighestFirstAndAmongEqualsTheOldest) {
  PriorityQueue<std::string> queue;
  const std::pair<const char*, int> items[] = {{"a", 1}, {"b", 5}, {"c", 5}, {"d", -1}, {"e", 0}, {"a", 1}};
  for (const auto& [item, priority] : items) queue.Enqueue(item, priority);
  EXPECT_TRUE(queue.Contains("d"));
  std::string order;
  while (queue.Count()) {
    order += queue.Dequeue();
    // Added while the queue is being emptied: f has the same priority as b and c but came later,
    // so it follows them and still precedes a.
    if (order == "bc") queue.Enqueue("f", 5);
  }
  EXPECT_EQ(order, "bcfaaed");
  EXPECT_FALSE(queue.Contains("d"));
  EXPECT_EQ(MessageOf([&] { queue.Dequeue(); }), "Queue is empty");

  // With std::less the lowest priority comes first, here d with -1.
  PriorityQueue<std::string, std::less<>> popups;
  for (const auto& [item, priority] : items) popups.Enqueue(item, priority);
  EXPECT_EQ(popups.Dequeue(), "d");
}

TEST(IntIntDictionaryWrapper, SkipsWhatIsNoPair) {
  struct {
    const char* text;
    // Spaces, quotes and braces around numbers don't matter. Entries without a number as key,
    // without a value, with two colons or beyond the range of int are left out, and the rest is
    // still read.
    std::unordered_map<int, int> pairs;
  } cases[] = {
      {"", {}}, {" {{1:5,x:3,4}} ", {{1, 5}}}, {R"({"1" : " -7", 2:+3,2:8, 3:4:5, 99999999999:1})", {{1, -7}, {2, 8}}}};
  for (const auto& c : cases) EXPECT_EQ(IntIntDictionaryWrapper(c.text).ToDictionary(), c.pairs) << c.text;
}

TEST(TextCache, SharesTheTextOfAHundredthAndNeverMixesLargeAmounts) {
  EXPECT_EQ(TextCache::GetFloatString(1.5f), "1.5");
  EXPECT_EQ(TextCache::GetFloatString(1.501f), "1.5");
  EXPECT_EQ(TextCache::GetFloatString(2), "2");
  // In hundredths this is 3 billion, more than a 32-bit int holds.
  EXPECT_EQ(TextCache::GetFloatString(3e7f), "30000000");
  EXPECT_EQ(TextCache::GetFloatString(4e9f), "4000000000");
  // In hundredths both exceed 64 bits, where a clamped key would make them share one text.
  EXPECT_NE(TextCache::GetFloatString(2e17f), TextCache::GetFloatString(4e17f));
  Fonts::SetLanguage("de");
  // The text cached with a point must not be reused once the language writes a comma.
  EXPECT_EQ(TextCache::GetFloatString(1.5f), "1,5");
  // The language is set globally and would otherwise stay German for later tests.
  Fonts::SetLanguage("en");
}
