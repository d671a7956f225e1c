// The six characters that a player can be. Their number is what the save keeps as SelectedCharacterId.
#pragma once
#include <array>
#include <string_view>

namespace game {

inline constexpr size_t CharacterCount = 6;

// The preference that remembers who was played last, for the time before the save is read. -1: nobody yet.
inline constexpr const char* LastSelectedCharacterKey = "LastSelectedCharacterId";

struct CharacterMarks {
  std::string_view keyword;  // in the name of an advertisement that shows this character
  std::string_view trackingName;
};
inline constexpr std::array<CharacterMarks, CharacterCount> Characters{{{"skull", "Samurai"},
                                                                        {"barbarian", "Barbarian"},
                                                                        {"assassin", "Assassin"},
                                                                        {"scarf", "Scarf"},
                                                                        {"solenne", "Solenne"},
                                                                        {"wrenna", "Wrenna"}}};

constexpr std::string_view TrackingNameOf(int character) {
  const auto id = static_cast<size_t>(character);  // below 0: far beyond the last
  return id < CharacterCount ? Characters[id].trackingName : "Unknown";
}

}  // namespace game
