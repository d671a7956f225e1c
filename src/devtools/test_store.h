// A store for machines that have none: a card with "Pay" and "Cancel". It sells the game's packs for no money, and
// remembers what was paid until the game has finished it. The deployment's setting "TestStore" makes it misbehave, by
// the names below.
//
//   LUMENFELL_TEST_STORE=Lost ./play
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/base/scene_object.h"
#include "engine/base/task.h"
#include "services/store/app_store.h"

namespace game {

enum class StoreManner {
  Fine,
  Refuses,  // whoever pays
  Late,     // so late that the game has given it up
  Lost,     // it is paid, and the game hears of it at its next start
  TellsTwice,
};
DESCRIBE_ENUM(StoreManner, Fine, Refuses, Late, Lost, TellsTwice)

class TestStore final : public AppStore, public std::enable_shared_from_this<TestStore> {
 public:
  TestStore();
  StoreManner manner = StoreManner::Fine;

  std::string Name() override { return "test"; }
  void Initialize(const std::string& environment, OnPaid onPaid, OnFailed onFailed) override;
  std::optional<StorePrice> PriceOf(const std::string& productId) override;
  void Buy(const std::string& productId, const std::string& buyer) override;
  void Finish(const std::string& transactionId) override;

  Ref<SceneObject> Card() const { return card_; }  // none while nobody buys
  const std::vector<StorePurchase>& Unfinished() const { return unfinished_; }

 private:
  static Task<> TellUnfinished(std::shared_ptr<TestStore> self);
  static Task<> Sell(std::shared_ptr<TestStore> self, std::string productId, std::string buyer);
  Task<bool> AskToPay(std::string productId);
  void Remember() const;

  OnPaid onPaid_;
  OnFailed onFailed_;
  std::vector<StorePurchase> unfinished_;
  Ref<SceneObject> card_;
};

}  // namespace game
