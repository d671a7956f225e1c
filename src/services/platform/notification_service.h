// What the game asks of a phone that shows notifications while the game is closed.
#pragma once
#include <cstdint>
#include <string>

namespace game {

// Its news matter, so they are shown at once; a locked screen hides what they say.
struct NotificationChannel {
  const char *Id, *Name, *Description;
  const char *GroupId, *GroupName;
};

struct Notification {
  int Id = 0;  // a later one with the same takes its place
  std::string Title, Message;
  int64_t DelaySeconds = 0;
  int RepeatHours = 0;  // 0: it comes once
  const char* ChannelId = "";
};

class NotificationService {
 public:
  virtual ~NotificationService() = default;

  virtual void RequestPermission() = 0;
  virtual void RegisterChannel(const NotificationChannel& channel) = 0;

  enum class Status { None, Scheduled, Delivered, Unavailable };
  virtual Status StatusOf(int id) = 0;
  virtual void Send(const Notification& notification) = 0;
  virtual void Update(const Notification& notification) = 0;  // one that is scheduled
  virtual void Cancel(int id) = 0;
};

}  // namespace game
