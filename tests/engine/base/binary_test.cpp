/*
 * Pins down, byte by byte, how records are saved, and how they are read back from binary and from
 * JSON. Small sample records go through ToBinary and FromBinary, with hex text standing for the
 * bytes on both sides. A record starts with one byte for its number of members, or FF if it is
 * absent, and numbers are laid out with their lowest byte first. The tests then feed in shorter,
 * longer and damaged data, and compare the errors word for word. JSON follows different rules for
 * what is missing, so it has tests of its own on the same records.
 */
#include "engine/base/binary.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "engine/base/records.h"

using namespace engine;

namespace {

enum class Mood { Calm = 1, Angry = -2 };

// Neither default is zero or false, so a test can tell what the constructor gave from what the
// reader filled in.
struct Coin {
  int Value = 7;
  bool IsGold = true;
  DESCRIBE(Coin, Value, IsGold)
};
// As a plain value it is written without the leading count of members: {2, 1} becomes 02000000
// 0000803F, where a Coin would start with 02.
struct Span {
  int From = 0;
  float To = 0;
  static constexpr bool IsPlainValue = true;
  DESCRIBE(Span, From, To)
};
// Sum is a method among the described members. It is written like the others, as the fourth, but
// has nowhere to be read into. Only JSON uses the other name for Owner.
struct Purse {
  SavedText Owner;
  SavedList<Saved<Coin>> Coins;
  Saved<Coin> Lucky = Coin{};
  int Sum() const { return static_cast<int>(Coins.size()); }
  DESCRIBE(Purse, Owner, Coins, Lucky, Sum)
  template <class Self = Purse>
  static constexpr auto JsonFields() {
    return Renamed(Self::Fields(), {{"Owner", "ownerName"}});
  }
};
struct Wallet {
  int Notes = 0;
  DESCRIBE(Wallet, Notes)

  SavedList<int> Coins;  // which lie elsewhere by now
  // Members that are still read, after the current ones, but no longer written. Coins is therefore
  // left out of DESCRIBE.
  template <class Self = Wallet>
  static constexpr auto FormerFields() {
    return MakeMembers(Field{"Coins", &Self::Coins});
  }
};
struct Numbers {
  bool Flag = false;
  float Real = 0;
  Mood Feeling = Mood::Calm;
  SavedList<int64_t> Times;
  SavedMap<int, int64_t> Long;
  SavedMap<int, int> Short;
  SavedMap<std::string, SavedList<int>> Named;
  Span Reach;
  DESCRIBE(Numbers, Flag, Real, Feeling, Times, Long, Short, Named, Reach)
};

std::string Bytes(std::string_view hex) {
  std::string bytes;
  // A blank moves on by one character and a byte by two, so "02 0100" gives the bytes 02, 01 and
  // 00.
  for (size_t i = 0; i < hex.size(); i += hex[i] == ' ' ? 1 : 2)
    if (hex[i] != ' ') bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
  return bytes;
}
std::string Hex(std::string_view bytes) {
  std::string hex;
  // The cast keeps a byte from 80 upwards from becoming a negative number, which would not print
  // as two digits.
  for (const char c : bytes) hex += Format("{0:X2}", static_cast<uint8_t>(c));
  return hex;
}
// Takes the blanks out of the expected text, which are there for the reader's eye, so that it can
// equal what Hex gives.
std::string Packed(std::string_view hex) { return Hex(Bytes(hex)); }

template <class T>
std::string ErrorOf(std::string_view hex) {
  try {
    FromBinary<T>(Bytes(hex));
  } catch (const BinaryError& error) {
    return error.what();
  }
  // Reading without an error gives this word, so a case that expects a message fails if the data
  // is accepted.
  return "none";
}

}  // namespace

TEST(Binary, LaysOutEachKindOfMember) {
  EXPECT_EQ(Hex(ToBinary(Saved<Coin>())), "FF");
  EXPECT_EQ(Hex(ToBinary(Coin{.Value = -2, .IsGold = true})), Packed("02 FEFFFFFF 01"));
  // After the count 04, FCFFFFFF is -4, the complement of the 3 bytes of "abc", and 03000000 is
  // its length in UTF-16. The list holds 2 entries, a coin and an absent one (FF). Then come the
  // absent Lucky (FF) and Sum, which is 2 because it counts absent entries too.
  EXPECT_EQ(Hex(ToBinary(Purse{.Owner = "abc", .Coins = {Coin{.Value = 1}, nullptr}, .Lucky = nullptr})),
            Packed("04 FCFFFFFF 03000000 616263  02000000 02 01000000 01 FF  FF  02000000"));
  EXPECT_EQ(Hex(ToBinary(Purse{.Owner = "", .Coins = Empty})), Packed("04 00000000 00000000 02 07000000 01 00000000"));
  // The text has 2 + 4 = 6 bytes in UTF-8, whose complement is -7 (F9FFFFFF), but 1 + 2 = 3 units
  // in UTF-16. The 26 digits are the first 13 bytes, which end in the middle of the second
  // character.
  EXPECT_EQ(Hex(ToBinary(Purse{.Owner = "é😀"})).substr(0, 26), Packed("04 F9FFFFFF 03000000 C3A9 F09F"));

  const Numbers numbers{.Flag = true,
                        .Real = 250.5f,
                        .Feeling = Mood::Angry,
                        .Times = {5},
                        .Long = {{12, 5}},
                        .Short = {{3, 7}},
                        .Named = {{"a", {1}}},
                        .Reach = {2, 1}};
  // In Long, four zero bytes follow the key 12 so that the 8-byte value is aligned. Short has
  // 4-byte values and needs no such gap.
  EXPECT_EQ(Hex(ToBinary(numbers)), Packed("08 01 00807A43 FEFFFFFF  01000000 0500000000000000"
                                           "01000000 0C000000 00000000 0500000000000000"
                                           "01000000 03000000 07000000"
                                           "01000000 FEFFFFFF 01000000 61 01000000 01000000"
                                           "02000000 0000803F"));
  // Compares the bytes of both, which covers all members at once.
  EXPECT_EQ(ToBinary(FromBinary<Numbers>(ToBinary(numbers))), ToBinary(numbers));
}

TEST(Binary, KeepsAbsentEmptyAndFilledApart) {
  const auto purse = FromBinary<Purse>(ToBinary(Purse{.Coins = Empty, .Lucky = nullptr}));
  EXPECT_TRUE(purse->Owner.IsAbsent());
  EXPECT_FALSE(purse->Coins.IsAbsent());
  EXPECT_FALSE(purse->Lucky);
  EXPECT_FALSE(FromBinary<Purse>("\xFF"));
  EXPECT_THROW(purse->Lucky->Value = 1, AbsentRecord);
}

TEST(Binary, ReadsOlderRecordsWithZeroForWhatTheyLack) {
  const auto coin = FromBinary<Coin>(Bytes("00 AABB"));  // what follows a record is ignored
  EXPECT_EQ(coin->Value, 0);                             // not the constructor's 7
  EXPECT_FALSE(coin->IsGold);
  // Only Owner is in the data. Lucky comes out absent although the constructor would have made a
  // coin.
  const auto purse = FromBinary<Purse>(Bytes("01 00000000"));
  EXPECT_FALSE(purse->Lucky);
  EXPECT_TRUE(purse->Coins.IsAbsent());
  EXPECT_EQ(FromBinary<Numbers>(Bytes("00"))->Reach.To, 0);
}

TEST(Binary, ReadsWhatItNoLongerWrites) {
  // Two members: Notes is 5, then a list with one entry, 7, which lands in the former Coins.
  const auto wallet = FromBinary<Wallet>(Bytes("02 05000000 01000000 07000000"));
  EXPECT_EQ(wallet->Notes, 5);
  EXPECT_EQ(wallet->Coins, SavedList<int>{7});
  EXPECT_EQ(Hex(ToBinary(wallet)), Packed("01 05000000"));
  EXPECT_TRUE(FromBinary<Wallet>(Bytes("01 05000000"))->Coins.IsAbsent());
  // Former members count towards the limit, so Wallet accepts two and refuses the third.
  EXPECT_EQ(ErrorOf<Wallet>("03 05000000 00000000 00"), "Wallet has 2 members, not 3");
  EXPECT_EQ(FromJson<Wallet>(R"({"Notes":5,"Coins":[7]})").Coins, SavedList<int>{7});
  EXPECT_EQ(ToJson(*wallet), R"({"Notes":5})");
}

TEST(Binary, ReadsTextsOfUtf16AndMendsBrokenOnes) {
  // A positive length counts UTF-16 units: 6100 is "a", E900 is "é", and 3DD8 00DE are the two
  // halves of the last character.
  EXPECT_EQ(FromBinary<Purse>(Bytes("01 04000000 6100 E900 3DD8 00DE"))->Owner, "aé😀");
  // The first half of a pair without its second is replaced, and the "a" after it is kept.
  EXPECT_EQ(FromBinary<Purse>(Bytes("01 02000000 3DD8 6100"))->Owner, "\uFFFDa");
  // FAFFFFFF is -6, so 5 bytes follow. FF can't occur in UTF-8 and C0 can't stand at the end; each
  // is replaced, while C3A9 between them stays "é".
  EXPECT_EQ(FromBinary<Purse>(Bytes("01 FAFFFFFF 05000000 61 FF C3A9 C0"))->Owner, "a\uFFFDé\uFFFD");
}

TEST(Binary, RefusesBadDataWithTheRecordsName) {
  // The huge lengths guard the arithmetic: 00000080 is the lowest int, whose complement is
  // 2147483647 bytes, and FFFFFF7F units would take twice as many bytes as an int can count. Both
  // must end in an error before anything of that size is read.
  const std::pair<std::string, std::string> cases[] = {
      {ErrorOf<Coin>(""), "Coin: there is no data"},
      {ErrorOf<Coin>("03 01000000 01 01"), "Coin has 2 members, not 3"},
      {ErrorOf<Coin>("FA"), "Coin has 2 members, not 250"},
      {ErrorOf<Coin>("02 0100"), "Coin: the data ends too early"},
      {ErrorOf<Purse>("02 FFFFFFFF 01000000 03 01000000 01 01"), "Purse: Coin has 2 members, not 3"},
      {ErrorOf<Purse>("02 FFFFFFFF FFFFFF7F 02"), "Purse: a count of 2147483647 with 1 bytes left"},
      {ErrorOf<Purse>("02 FFFFFFFF FEFFFFFF 02"), "Purse: a count of -2 with 1 bytes left"},
      {ErrorOf<Purse>("01 00000080 01000000 61"), "Purse: the data ends too early"},
      {ErrorOf<Purse>("01 FFFFFF7F 6100"), "Purse: the data ends too early"},
      {ErrorOf<Numbers>("06 01 00000000 01000000 FFFFFFFF FFFFFFFF 02000000 03000000 07000000 03000000 08000000"),
       "Numbers: a map has the same key twice"},
      {ErrorOf<Numbers>("07 01 00000000 01000000 FFFFFFFF FFFFFFFF FFFFFFFF 01000000 FFFFFFFF FFFFFFFF"),
       "Numbers: a map has an absent key"},
  };
  for (const auto& [error, expected] : cases) EXPECT_EQ(error, expected);
}

TEST(Binary, TellsNewerDataFromDamagedData) {
  EXPECT_THROW(FromBinary<Purse>(Bytes("02 FFFFFFFF 01000000 03 01000000 01 01")), NewerRecordError);
  // "03 0100" breaks off inside the first member, and "FA 01000000 01" claims 250 members but has
  // no byte left after the two known ones. Neither can be taken for a record with more members.
  for (const char* damaged : {"03 0100", "FA 01000000 01"}) try {
      FromBinary<Coin>(Bytes(damaged));
      // NewerRecordError is itself a BinaryError, so it has to be caught first, or the wrong kind
      // would pass as the right one.
      ADD_FAILURE() << damaged;
    } catch (const NewerRecordError&) {
      ADD_FAILURE() << damaged;
    } catch (const BinaryError&) {
    }
}

TEST(Json, OfRecordsKeepsAbsentEmptyAndFilledApart) {
  const JsonReading asSaved{.null = JsonReading::Null::Empties, .ignoreCase = true};
  EXPECT_EQ(ToJson(Purse{.Coins = {Coin{}, nullptr}, .Lucky = nullptr}),
            R"({"ownerName":null,"Coins":[{"Value":7,"IsGold":true},null],"Lucky":null,"Sum":2})");
  EXPECT_EQ(ToJson(SavedMap<int, int64_t>{{12, 5}}), R"({"12":5})");

  // Names match in any case, the computed Sum and the unknown "more" are skipped, and null inside
  // the list is an absent coin.
  const auto read =
      FromJson<Purse>(R"({"OWNERNAME":"", "coins":[null,{}], "lucky":{"value":1}, "Sum":9, "more":[]})", asSaved);
  EXPECT_FALSE(read.Owner.IsAbsent());
  EXPECT_EQ(read.Coins[0], nullptr);
  EXPECT_EQ(read.Coins[1]->Value, 7);  // what is missing keeps what the constructors gave
  EXPECT_TRUE(read.Lucky->IsGold);
  EXPECT_EQ(read.Lucky->Value, 1);
  EXPECT_FALSE(FromJson<Purse>(R"({"lucky":null})", asSaved).Lucky);
  EXPECT_FALSE(FromJson<Saved<Purse>>("null", asSaved));
}

TEST(Json, OfRecordsNamesThePlaceOfAnError) {
  const JsonReading asSaved{.null = JsonReading::Null::Empties, .ignoreCase = true};
  // The place is spelled as the text spells it ("lucky", not "Lucky"). 3000000000 is refused
  // because an int ends at 2147483647.
  const std::pair<std::string, std::string> cases[] = {
      {R"({"lucky":{"Value":null}})", "Purse.lucky.Value: a whole number was expected, not null"},
      {R"({"coins":[{"Value":3000000000}]})", "Purse.coins[0].Value: the number 3000000000 is out of range"},
      {"{\"lucky\": {},\n \"Sum\" 2}", "Purse: not readable as JSON: line 2, column 8: \":\" was expected"},
      {"{\"a\": [1, 2}", "Purse: not readable as JSON: line 1, column 12: \",\" or \"]\" was expected"},
      {"{\"a\": \"b\n}", "Purse: not readable as JSON: line 1, column 7: a text that ends in its line was expected"},
      {"{\"a\": True}", "Purse: not readable as JSON: line 1, column 7: a value was expected"},
      {"{} {}", "Purse: not readable as JSON: line 1, column 4: the end was expected"},
      {"{\"a\": \"\xff\"}", "Purse: not readable as JSON: The input is not valid UTF-8"},
  };
  for (const auto& [text, expected] : cases) {
    try {
      FromJson<Purse>(text, asSaved);
      ADD_FAILURE() << text;
    } catch (const JsonError& error) {
      // Only the beginning is compared, as a message may go on after it.
      EXPECT_THAT(error.what(), testing::StartsWith(expected));
    }
  }
  // Keys are checked for their range like values, and 1e39 is beyond the largest float, about
  // 3.4e38.
  EXPECT_THROW((FromJson<SavedMap<int, int>>(R"({"99999999999":5})")), JsonError);
  EXPECT_THROW(FromJson<float>("1e39"), JsonError);
}
