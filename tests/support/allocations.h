// Counts what a piece of code allocates.
//
//   const Allocations allocations;
//   engine.Run(1);
//   EXPECT_EQ(allocations.Count(), 0);
#pragma once
#include <atomic>
#include <cstdlib>
#include <new>

namespace engine {

inline std::atomic<int64_t> allocationsSoFar = 0;

class Allocations {
 public:
  int64_t Count() const { return allocationsSoFar - start_; }

 private:
  int64_t start_ = allocationsSoFar;
};

}  // namespace engine

// Weak, so that several files of a program may include them. Kept out of line, since GCC warns of a mismatch where it
// sees through only one of the two.
[[gnu::noinline, gnu::weak]] void* operator new(size_t size) {
  ++engine::allocationsSoFar;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
[[gnu::noinline, gnu::weak]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline, gnu::weak]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }
