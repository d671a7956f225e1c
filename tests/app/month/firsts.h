// What a player meets for the first time, and when: screens, modes, bosses, pets, kinds of reward. Knows also what there
// is to meet.
//
//   Firsts firsts;
//   firsts.Listen();                       // in each run of the game
//   firsts.Look(player);                   // now and then
//   firsts.OfDay(3)                        // {"mode TowerClimbing", "pet Owl"}
#pragma once
#include <map>
#include <string>
#include <vector>

namespace game {

struct PlayerData;

class Firsts {
 public:
  void Listen();
  void Look(const PlayerData& player);
  void Meet(const std::string& kind, const std::string& name);
  void BeginDay(int day) { day_ = day; }

  static bool Matters(const std::string& kind);  // the hundredth helmet is no news
  std::vector<std::string> OfDay(int day) const;
  int MinorOfDay(int day) const;

  struct Kind {
    std::string name;
    std::vector<std::pair<std::string, int>> met;  // with its day, the first one first
    std::vector<std::string> notMet;
  };
  std::vector<Kind> Kinds() const;  // asks the configuration for what there is

 private:
  int day_ = 1;
  std::map<std::string, std::map<std::string, int>> met_;  // by kind and name, the day
};

}  // namespace game
