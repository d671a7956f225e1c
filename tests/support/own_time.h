// Milliseconds for which the thread that asks has worked: what others do on a busy machine doesn't count.
#pragma once
#include <ctime>

namespace engine {

inline double OwnTime() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

}  // namespace engine
