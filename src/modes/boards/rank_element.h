// A place on a board: in its list, and below it the player's own.
#pragma once
#include <string>
#include <vector>

#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "ui/lists/advanced_recycler_scroll.h"

namespace game {

enum class LeaderboardType;
struct LeaderboardEntry;

class RankElement : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;
  void SetupUI(const LeaderboardEntry& entry, int rank, LeaderboardType type);
  void SetupPlayerUI(float score, LeaderboardType type);  // who is on none of its places

  static std::string ScoreText(float score, LeaderboardType type);
  static Ref<Sprite> SignOf(LeaderboardType type);
  static Task<> ShowProfile(std::string deviceId);

  void OnCreated() override;

 private:
  struct Line {
    std::string rank, name;
    float score;
    int character;
    bool isThePlayer;
  };
  void Show(const Line& line, LeaderboardType type);
  void OnProfileClicked();

  std::vector<Ref<Sprite>> _bgAvtSprites;  // behind the player himself, and behind others
  Ref<Text> _rankText, _nameText, _scoreText;
  Ref<Image> _avatar, _bgAvatar, _rankIcon;
  Ref<Button> _showProfileButton;
  DESCRIBE(RankElement, _bgAvtSprites, _rankText, _nameText, _scoreText, _avatar, _bgAvatar, _rankIcon,
           _showProfileButton)
  std::string deviceId_;
};

}  // namespace game
