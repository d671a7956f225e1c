// Takes what the game reports, as a deployment's analytics server does (services/platform/own_cloud.h), and offers remote
// values.
#pragma once
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "devserver/dev_server.h"

namespace game {

class AnalyticsDesk {
 public:
  std::optional<DevServer::Answer> Reply(const DevServer::Request& request);  // none: it isn't for the desk

  std::vector<std::string> Events();   // as JSON, in the order in which they came
  std::vector<std::string> Crashes();  // sessions
  std::function<void(const std::string& event)> onEvent;  // takes them instead: a game may run for days
  std::map<std::string, std::string> values;  // before the game starts, and so is the key
  std::string key;                            // without it any web page could write here

 private:
  void Take(const std::string& batch);

  std::mutex mutex_;
  std::set<std::string> batches_;
  std::vector<std::string> events_, crashes_;
};

}  // namespace game
