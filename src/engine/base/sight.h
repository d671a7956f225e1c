// What is too far away to be seen is told so, with all its parts. Each then saves what only eyes would notice, and goes
// on as if it could be seen.
#pragma once

namespace engine {

class Sighted {
 public:
  virtual void SetInSight(bool inSight) = 0;

 protected:
  ~Sighted() = default;
};

}  // namespace engine
