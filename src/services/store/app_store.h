// What the game asks of the store that it was installed from.
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "core/prelude.h"
#include "engine/base/describe.h"

namespace game {

struct StorePrice {
  std::string Text;      // as the store writes it for this player: "2,99 €"
  std::string Currency;  // its code: "EUR"
  double Amount = 0;
};

struct StorePurchase {
  std::string ProductId;
  std::string TransactionId;  // no other purchase has the same
  std::string Token;          // with which the store proves it
  std::string Buyer;          // as Buy was told; empty when the store doesn't know
  int64_t PaidAt = 0;         // Unix seconds
  DESCRIBE(StorePurchase, ProductId, TransactionId, Token, Buyer, PaidAt)
};

class AppStore {
 public:
  using OnPaid = std::function<void(const StorePurchase&)>;
  using OnFailed = std::function<void(const std::string& productId, const std::string& error)>;

  virtual ~AppStore() = default;
  virtual std::string Name() = 0;  // for analytics

  // `onPaid` hears of everything that was paid and isn't finished: what is bought from now on, and at each start also
  // what is left from earlier runs. To hear of the same again does no harm. `onFailed`: nothing was paid; without an
  // error the player has changed his mind.
  virtual void Initialize(const std::string& environment, OnPaid onPaid, OnFailed onFailed) = 0;
  virtual std::optional<StorePrice> PriceOf(const std::string& productId) = 0;  // none: not for sale, or not known yet
  // Has the player pay, and keeps with the purchase for whom it was made.
  virtual void Buy(const std::string& productId, const std::string& buyer) = 0;
  virtual void Finish(const std::string& transactionId) = 0;  // he has it for good, and may buy the product again
};

}  // namespace game
