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
  void OnCreated() override;

 private:
  void Show();

  Ref<EnemyBase> _enemyBase;
  std::vector<Ref<Sprite>> _counterSprites;  // for strike, pierce, slash and magic
  std::vector<Ref<Image>> _counterIcons;     // filled in this order
  std::vector<Ref<Image>> _counterDiscs;     // behind each of them, in the colour of good or bad news,
  Ref<Sprite> _weakGround, _resistGround;    // and in its shape: not all eyes tell the colours apart
  DESCRIBE(EnemyCounter, _enemyBase, _counterSprites, _counterIcons, _counterDiscs, _weakGround, _resistGround)
};

}  // namespace game
