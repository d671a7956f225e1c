// Analytics, crash notes and remote values by the deployment's own server, for devices without a service of their own.
// Events go there in batches, as JSON, some seconds after they happened. What can't be sent waits on this device, and the
// oldest of it goes when there is too much. Players are told apart by numbers that stand nowhere else.
//
//   POST ADDRESS/events  {"batch": "...", "player": "...", "session": "...", "properties": {...},
//                         "events": [{"name": ..., "parameters": {...}}]}
//   GET ADDRESS/values   {"net_iap": "0.8"}
//
// A batch whose answer was lost comes again under its name: who has it already takes no second one. The first one of a run
// also names the session before it as "crashed", when that ended without a word while the game was played.
#pragma once
#include <deque>
#include <memory>
#include <set>

#include "engine/base/describe.h"
#include "engine/device/http.h"
#include "services/platform/cloud_service.h"

namespace game {

class OwnCloud final : public CloudService, public std::enable_shared_from_this<OwnCloud> {
 public:
  static std::shared_ptr<CloudService> OfDeployment();  // none when it names no address

  explicit OwnCloud(std::string address);
  Task<bool> CheckAvailable() override;
  void Begin(const std::string& player) override;
  void LogEvent(const std::string& name, const AnalyticsParameters& parameters) override;
  void SetUserProperty(const std::string& name, const std::string& value) override { properties_[name] = value; }
  void ReportFailure(const std::string& line) override;
  Task<std::optional<Values>> FetchRemoteValues() override;

  void StoreUnsent();  // the app may end now

  struct Batch {
    std::string Name, Text;
    DESCRIBE(Batch, Name, Text)
  };

 private:
  static Task<> Deliver(std::shared_ptr<OwnCloud> self);
  static Task<bool> SendAll(std::shared_ptr<OwnCloud> self);
  void LoadUnsent();
  void FindCrash();
  void MarkAsRunning();
  void CloseBatch();
  void DropOldest();
  HttpRequest Request(HttpRequest::Method method, std::string_view path) const;

  const std::string address_, session_;
  std::string player_;
  std::map<std::string, std::string> properties_;
  std::string events_;              // of the open batch
  std::string crashed_;             // the session before, until it is told
  std::set<std::string> failures_;  // that were told
  bool isMarked_ = false;
  std::deque<Batch> batches_;
  bool isStored_ = false;  // the file has some of them
};

}  // namespace game
