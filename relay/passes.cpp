/*
 * Computes a keyed hash of an address and a minute, so that a pass can be checked by making it
 * again rather than by keeping it.
 */
#include "relay/passes.h"

#include <bit>
#include <initializer_list>

// SipHash-2-4 of eight bytes.
uint32_t Passes::Make(uint32_t address, uint32_t minute) const {
  uint64_t v0 = secret[0] ^ 0x736F6D6570736575, v1 = secret[1] ^ 0x646F72616E646F6D;
  uint64_t v2 = secret[0] ^ 0x6C7967656E657261, v3 = secret[1] ^ 0x7465646279746573;
  auto mix = [&](int rounds) {
    while (rounds-- > 0) {
      v0 += v1, v1 = std::rotl(v1, 13) ^ v0, v0 = std::rotl(v0, 32);
      v2 += v3, v3 = std::rotl(v3, 16) ^ v2;
      v0 += v3, v3 = std::rotl(v3, 21) ^ v0;
      v2 += v1, v1 = std::rotl(v1, 17) ^ v2, v2 = std::rotl(v2, 32);
    }
  };
  // SipHash ends with a word whose top byte holds the input's length, here 8.
  constexpr uint64_t length = 8ull << 56;
  for (uint64_t word : {static_cast<uint64_t>(minute) << 32 | address, length}) {
    v3 ^= word;
    mix(2);
    v0 ^= word;
  }
  v2 ^= 0xFF;
  mix(4);
  return static_cast<uint32_t>(v0 ^ v1 ^ v2 ^ v3);
}
