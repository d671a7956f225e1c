// Signs over an enemy for the kinds of damage that it resists or is weak to, the weakest first.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/screen/image.h"

namespace game {

class EnemyBase;

class EnemyCounter final : public Component {
 public:
  void OnStarted() override;

 private:
  Ref<EnemyBase> _enemyBase;
  std::vector<Ref<Sprite>> _counterSprites;  // for strike, pierce, slash and magic
  std::vector<Ref<Image>> _counterIcons;     // filled in this order
  std::vector<Ref<Image>> _counterDiscs;     // behind each of them, in the colour of good or bad news
  DESCRIBE(EnemyCounter, _enemyBase, _counterSprites, _counterIcons, _counterDiscs)
};

}  // namespace game
