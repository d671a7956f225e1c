// The SHA-256 of bytes, as 64 hexadecimal digits: whether a file is the one that was meant.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

std::string Sha256(std::string_view bytes);

// For what is too large to be held at once.
class Sha256Sum {
 public:
  void Add(std::string_view bytes);
  std::string Digits() const;  // of all that came so far

 private:
  std::array<uint32_t, 8> state_{0x6a09e667, 0xbb67ae85, 0x3c6ef372, 0xa54ff53a,
                                 0x510e527f, 0x9b05688c, 0x1f83d9ab, 0x5be0cd19};
  std::string rest_;  // less than a block
  uint64_t length_ = 0;
};

}  // namespace engine
