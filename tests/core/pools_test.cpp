/*
 * Checks the pools for scene objects and for plain classes. They share a cycle: a pool makes an
 * instance when none is waiting, hands it out, takes it back and keeps it up to a limit. The tests
 * mostly compare identity, to show which instance comes back, and count objects in the scene, to
 * show that none is made or kept needlessly. Giving something back twice, giving back what no pool
 * made and instances destroyed while they wait must all do no harm.
 */
#include <gtest/gtest.h>

#include "core/class_pool_extensions.h"
#include "core/mono_pool.h"
#include "core/pool_extensions.h"
#include "core/pool_holder.h"
#include "core/pool_manager.h"
#include "engine/base/register.h"
#include "start/game_manager.h"
#include "tests/support/stepped_engine.h"

using namespace game;

namespace {
class Bat : public Component {};
class Ghost : public Component {};

// The template is switched off, so an active instance shows that the pool switched it on.
Ref<Bat> MakeTemplate() {
  const auto bat = SceneObject::Make("bat")->Add<Bat>();
  bat->Owner().SetActive(false);
  return bat;
}
}  // namespace
COMPONENT(Bat)
COMPONENT(Ghost)

TEST(PoolExtensions, ReusesTheLatestAndDestroysStrangers) {
  SteppedEngine engine;
  const auto original = MakeTemplate();
  const Ref<Bat> first = PoolExtensions::GetFromPool(original, true),
                 second = PoolExtensions::GetFromPool(original, true);
  EXPECT_TRUE(first->Owner().IsActive());
  PoolExtensions::ReturnToPool(first);
  PoolExtensions::ReturnToPool(second);
  // If this were queued twice, the next two requests would both get the same bat.
  PoolExtensions::ReturnToPool(Ref<SceneObject>(second->Owner()));  // again, by another name
  EXPECT_FALSE(second->Owner().IsActive());
  // The last one returned comes first, and with false it is handed out still switched off.
  EXPECT_EQ(PoolExtensions::GetFromPool(original, false), second);
  EXPECT_FALSE(second->Owner().IsActive());
  EXPECT_EQ(PoolExtensions::GetFromPool(original, true), first);
  EXPECT_EQ(PoolExtensions::GetOriginal(first), Ref<SceneObject>(original->Owner()));

  const auto stranger = SceneObject::Make("stranger");
  EXPECT_FALSE(PoolExtensions::IsPooledObject(stranger));
  // No pool made it, so giving it back destroys it.
  PoolExtensions::ReturnToPool(stranger);
  EXPECT_FALSE(stranger);
  // The reference is dead by now; returning it does nothing.
  PoolExtensions::ReturnToPool(stranger);
}

TEST(PoolExtensions, AnInstanceOfTheWrongKindGoesBack) {
  SteppedEngine engine;
  const auto original = MakeTemplate();
  PoolExtensions::PrespawnObjectToPool(original, 1);
  // The waiting bat has no Ghost, so the result is empty and the bat must return to the pool. The
  // unchanged count below proves that it did.
  EXPECT_FALSE(PoolExtensions::GetFromPool<Ghost>(original, true));
  const size_t before = FindAll<Bat>(Search::WithInactive).size();
  EXPECT_TRUE(PoolExtensions::GetFromPool(original, true));
  EXPECT_EQ(FindAll<Bat>(Search::WithInactive).size(), before);
}

TEST(PoolExtensions, KeepsNoMoreThanItsLimitAndForgetsAllWhenCleared) {
  SteppedEngine engine;
  const auto original = MakeTemplate();
  const auto count = [] { return FindAll<Bat>(Search::WithInactive).size() - 1; };  // without the template
  const auto used = PoolExtensions::GetFromPool(original, true);
  PoolExtensions::PrespawnObjectToPool(original, 2);
  PoolExtensions::PrespawnObjectToPool(original, 5);
  // The number is how many should be waiting, not how many to add: 2, then 5, and 3 changes
  // nothing. With the one in use that makes 6.
  PoolExtensions::PrespawnObjectToPool(original, 3);
  EXPECT_EQ(count(), 6u);
  PoolExtensions::PrespawnObjectToPool(original, 1002);
  // At most 1000 wait; the other one is in use.
  EXPECT_EQ(count(), 1001u);
  const auto lost = PoolExtensions::GetFromPool(original, true);
  PoolExtensions::ReturnToPool(lost);
  Destroy(Ref<SceneObject>(lost->Owner()));  // while it waits
  // The dead instance is passed over and a living one handed out.
  EXPECT_TRUE(PoolExtensions::GetFromPool(original, true));
  // Destroys all that wait behind the pool's back; the two in use survive.
  for (const Ref<Bat>& bat : FindAll<Bat>(Search::WithInactive))
    if (!bat->Owner().IsActive() && bat != original) Destroy(Ref<SceneObject>(bat->Owner()));
  PoolExtensions::PrespawnObjectToPool(original, 3);  // those who died don't count
  EXPECT_EQ(count(), 5u);
  PoolExtensions::Clear();
  // Clearing destroys the three that wait and leaves the two in use.
  EXPECT_EQ(count(), 2u);
  // After clearing, the pool no longer knows it, so it is treated like a stranger.
  PoolExtensions::ReturnToPool(used);
  EXPECT_FALSE(used);
}

namespace {
struct Buff {
  virtual ~Buff() = default;
  int power = 1;
};
struct Extra {
  virtual ~Extra() = default;
  int extra = 2;
};
// Buff is the second base, so a pointer to it usually differs in address from one to the Haste.
// The pool has to recognise the object all the same.
struct Haste : Extra, Buff {
  int speed = 3;
};
}  // namespace

TEST(ClassPoolExtensions, GivesBackToTheMakersPoolThroughAnyBaseClass) {
  SteppedEngine engine;
  EXPECT_FALSE(ClassPoolExtensions::GetExisting<Haste>());
  const std::shared_ptr<Haste> haste = ClassPoolExtensions::Get<Haste>();
  // A pool for Buff exists now, so a release through Buff could end up in the wrong one.
  ClassPoolExtensions::EnsureRegistered<Buff>();
  const std::shared_ptr<Buff> seenAsBuff = haste;
  ClassPoolExtensions::Release(seenAsBuff);
  // Already given back through the base class; the second release must not queue it again.
  ClassPoolExtensions::Release(haste);
  EXPECT_NE(ClassPoolExtensions::Get<Buff>(), seenAsBuff);
  EXPECT_EQ(ClassPoolExtensions::Get<Haste>(), haste);
  EXPECT_NE(ClassPoolExtensions::Get<Haste>(), haste);

  const std::shared_ptr<void> plain = std::make_shared<Haste>();
  EXPECT_FALSE(ClassPoolExtensions::IsPooled(plain));
  // Made outside the pool, so it is not taken in.
  ClassPoolExtensions::Release(plain);
  EXPECT_NE(ClassPoolExtensions::Get<Haste>(), plain);

  ClassPoolExtensions::Clear<Haste>();
  EXPECT_FALSE(ClassPoolExtensions::IsPooled(haste));
  // Its pool was cleared, so this release is ignored as well.
  ClassPoolExtensions::Release(std::shared_ptr<void>(haste));
  EXPECT_EQ(ClassPoolExtensions::GetExisting<Haste>(), nullptr);
}

TEST(ClassPoolExtensions, KeepsTheFirstRegistrationAndItsLimit) {
  SteppedEngine engine;
  int made = 0, taken = 0, returned = 0;
  const ClassPoolExtensions::Factory<Buff> factory = [&] { return ++made, std::make_unique<Buff>(); };
  ClassPoolExtensions::Register<Buff>(
      factory, [&](Buff&) { ++taken; }, [&](Buff& buff) { ++returned, buff.power = 1; }, 2);
  // A later registration changes nothing: neither the callbacks nor the limit of 2 are replaced.
  ClassPoolExtensions::Register<Buff>(nullptr, nullptr, 100);
  ClassPoolExtensions::Prespawn<Buff>(3);
  // Each prespawned object passes through both callbacks, even the third, which the limit then
  // turns away.
  EXPECT_EQ(std::tuple(made, taken, returned), std::tuple(3, 3, 3));
  ClassPoolExtensions::Prespawn<Buff>(3);
  // Two were waiting, so one more was enough. With a limit of 100 three would be waiting and none
  // would be made.
  EXPECT_EQ(made, 4);
}

TEST(MonoPool, RedrawsWithWhatItOwnsAndHidesTheRest) {
  SteppedEngine engine;
  MonoPool<Bat> pool(MakeTemplate(), SceneObject::Make("rows"));
  pool.InitPool(2);
  pool.InitPool(2);
  EXPECT_EQ(pool.Holder().size(), 2u);
  pool.InitPool(3);
  // Two were too few for 3, so three more were added; the pool is not merely filled up to 3.
  EXPECT_EQ(pool.Holder().size(), 5u);
  // One round of drawing: items are taken between BeginSetup and EndSetup, and those not taken are
  // hidden at the end.
  const auto redraw = [&](int rows) {
    pool.BeginSetup();
    for (int i = 0; i < rows; ++i) pool.Get(true);
    pool.EndSetup();
    return std::ranges::count_if(pool.Holder(), [](const Ref<Bat>& item) { return item->Owner().IsActive(); });
  };
  EXPECT_EQ(redraw(3), 3);
  EXPECT_EQ(pool.Data(), (std::vector{pool.Holder()[0], pool.Holder()[1], pool.Holder()[2]}));
  // Five are owned, so the sixth is made on demand.
  EXPECT_EQ(redraw(6), 6);
  EXPECT_EQ(pool.Holder().size(), 6u);
  EXPECT_EQ(redraw(1), 1);

  // Takes the item out of the holder, unlike Get, so redrawing can't touch it until RePoolItem
  // puts it back at the end.
  const Ref<Bat> flying = pool.GetFromHolder(true);
  EXPECT_EQ(pool.Holder().size(), 5u);
  pool.RePoolItem(flying);
  EXPECT_EQ(pool.Holder().back(), flying);
  EXPECT_FALSE(flying->Owner().IsActive());
  // A pool without a template has nothing to copy and returns an empty reference.
  EXPECT_FALSE(MonoPool<Bat>().Get(true));

  size_t shown = 0;
  pool.Invoke({});
  // Counts an item only if it comes in the order of Data; one out of place would stop the count.
  pool.Invoke([&](const Ref<Bat>& bat) { shown += bat == pool.Data()[shown]; });
  EXPECT_EQ(shown, pool.Data().size());

  // A copy, as releasing changes the holder itself.
  const auto owned = pool.Holder();
  pool.ReleaseItem(owned[1]);
  // The released item is gone and the others are in reverse order, so indexes from before a
  // release are no longer valid.
  EXPECT_EQ(pool.Holder(), (std::vector{owned[5], owned[4], owned[3], owned[2], owned[0]}));
}

TEST(PoolHolder, QueuesByNameUpToTheLimit) {
  SteppedEngine engine;
  const auto original = MakeTemplate();
  const auto holder = SceneObject::Make("pools")->Add<PoolHolder>();
  holder->SetMaxSize(original, 2);
  const auto place = SceneObject::Make("place");
  std::vector<Ref<Bat>> bats;
  for (int i = 0; i < 3; ++i) bats.push_back(holder->Get(original, place, {1, 2, 3}, {}));
  // Instances are named after the key of their template.
  EXPECT_EQ(bats[0]->Owner().Name(), PoolHolder::GetKey(original));
  EXPECT_EQ(bats[0]->Position(), (Vector3{1, 2, 3}));
  for (const auto& bat : bats) holder->Release(bat);
  // The limit is two, so the third was destroyed on release.
  EXPECT_FALSE(bats[2]);
  Destroy(Ref<SceneObject>(bats[0]->Owner()));
  const auto fresh = holder->Get(original, place, {}, {});  // in the place of the destroyed one
  EXPECT_TRUE(fresh->Owner().IsActive());
  // This pool hands out the oldest first, unlike PoolExtensions.
  EXPECT_EQ(holder->Get(original, place, {}, {}), bats[1]);
}

TEST(PoolManager, ObjectsComeBackWhenSwitchedOff) {
  SteppedEngine engine;
  const auto original = MakeTemplate();
  original->Owner().SetActive(true);
  const auto pools = SceneObject::Make("pools")->Add<PoolManager>();
  const auto bat = pools->Get(original, Vector3{0, 1, 0});
  bat->Owner().SetActive(false);
  bat->Owner().SetActive(true);  // by somebody else
  // It was queued when switched off but is in use again, so it must not be handed out.
  EXPECT_NE(pools->Get(original), bat);
  bat->Owner().SetActive(false);
  EXPECT_EQ(pools->Get(original), bat);
  // Switched off twice, yet queued only once.
  EXPECT_NE(pools->Get(original), bat);
}

TEST(MonoSingleton, TheFirstStaysAndADuplicateHarmsNothing) {
  SteppedEngine engine;
  EXPECT_FALSE(GameManager::HasInstance());
  const auto first = SceneObject::Make("first");
  first->SetActive(false);
  first->Add<GameManager>();
  // The manager becomes the instance only when its object is switched on.
  EXPECT_FALSE(GameManager::Instance());  // not yet alive
  first->SetActive(true);
  engine.Frame();
  const auto original = MakeTemplate();
  const auto bat = PoolExtensions::GetFromPool(original, true);

  const auto second = SceneObject::Make("second");
  const auto neighbour = second->Add<Bat>();
  second->Add<GameManager>();
  EXPECT_FALSE(second);
  // The whole object of a duplicate is destroyed, together with its other components.
  EXPECT_FALSE(neighbour);
  EXPECT_EQ(&GameManager::Instance()->Owner(), first.Get());
  // The end of the duplicate must not clear the pools, which still belong to the first.
  EXPECT_TRUE(PoolExtensions::IsPooledObject(bat));
  EXPECT_TRUE(first->FindChild("SessionKickedHandler"));

  Destroy(first);
  // The end of the real manager does clear them, and leaves room for a new one.
  EXPECT_FALSE(PoolExtensions::IsPooledObject(bat));
  const auto third = SceneObject::Make("third")->Add<GameManager>();
  EXPECT_EQ(GameManager::Instance(), third);
}
