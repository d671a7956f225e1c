// What a tab of the quest window shows. While its screen is hidden it listens to nothing.
#pragma once
#include "core/prelude.h"
#include "core/subscriptions.h"
#include "engine/base/component.h"

namespace game {

class QuestTab : public Component {
 public:
  // Fills it, each time it is opened.
  void InitTab() {
    HideTab();
    Owner().SetActive(true);
    Listen(heard_);
    Fill();
  }
  virtual void HideTab() { heard_.Clear(); }

  virtual bool HasClaimableAll() const = 0;

 protected:
  virtual void Listen(Subscriptions& heard) = 0;
  virtual void Fill() = 0;

 private:
  Subscriptions heard_;
};

}  // namespace game
