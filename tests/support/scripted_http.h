// Answers to requests, written down beforehand. What nobody wrote an answer for finds no server.
//
//   servers.On("api/player/get", {.body = "{}"});                    // every request whose address has this text
//   servers.Once("api/player/get", {.status = 500});                 // the next one only; before all others
//   servers.On("version.txt", {.body = "7", .afterSeconds = 3});     // of the test's own clock; time-outs hold
#pragma once
#include <algorithm>
#include <list>

#include "engine/device/http.h"

namespace engine {

// Takes the place of the network: each request is noted, matched to a rule by a part of its
// address, and answered from that rule. Send picks the answer at once, so rules added or forgotten
// later don't change a request under way; only the waiting and the delivery are left to the task
// from Reply. New rules go to the front of the list, so a later rule overrides an earlier one.
class ScriptedHttp : public Http::Transport {
 public:
  struct Answer {
    int64_t status = 200;  // 0: none comes
    std::string body{};
    double afterSeconds = 0;
  };
  void On(std::string addressPart, Answer answer) {
    rules_.push_front({std::move(addressPart), std::move(answer), false});
  }
  void Once(std::string addressPart, Answer answer) {
    rules_.push_front({std::move(addressPart), std::move(answer), true});
  }
  void Forget() { rules_.clear(); }

  std::vector<HttpRequest> requests;  // all that were sent
  std::vector<HttpRequest> TakeRequests() { return std::exchange(requests, {}); }

  Task<HttpResponse> Send(HttpRequest request) override {
    requests.push_back(request);
    Answer answer = FindAnswer(request.address);
    return Reply(std::move(request), std::move(answer));
  }

 private:
  struct Rule {
    std::string addressPart;
    Answer answer;
    bool isOnce;
  };

  Answer FindAnswer(const std::string& address) {
    const auto fits = [&](const Rule& rule) { return address.find(rule.addressPart) != std::string::npos; };
    // One-time rules are tried before lasting ones, the newest first in both rounds. Two Once
    // calls for one address are therefore used in reverse: after 500 and then 200 are written, the
    // first request gets 200.
    auto rule = std::ranges::find_if(rules_, [&](const Rule& each) { return each.isOnce && fits(each); });
    if (rule == rules_.end()) rule = std::ranges::find_if(rules_, fits);
    if (rule == rules_.end()) return {.status = 0};
    Answer answer = rule->answer;
    if (rule->isOnce) rules_.erase(rule);
    return answer;
  }

  static Task<HttpResponse> Reply(HttpRequest request, Answer answer) {
    // An answer due exactly at the time-out is late: 10 against 10 waits ten seconds and times
    // out, whatever its status.
    const bool isLate = answer.afterSeconds >= request.timeoutSeconds;
    co_await RealSeconds(isLate ? request.timeoutSeconds : answer.afterSeconds);
    if (isLate) co_return HttpResponse{.error = "timed out"};
    if (answer.status == 0) co_return HttpResponse{.error = "could not connect"};
    HttpResponse response{
        .ok = answer.status < 400, .status = answer.status, .length = static_cast<int64_t>(answer.body.size())};
    if (!response.ok) response.error = "status " + std::to_string(answer.status);
    // A failed answer keeps its text in the body even for a caller that takes pieces; a good one
    // reaches onPiece whole and leaves the body empty.
    if (!response.ok || !request.onPiece) {
      response.body = std::move(answer.body);
      co_return response;
    }
    try {
      request.onPiece(response, answer.body);
    } catch (const std::exception& error) {
      response.ok = false, response.error = error.what();
    }
    co_return response;
  }

  std::list<Rule> rules_;
};

}  // namespace engine
