#pragma once

#include <bit>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

// Numbers in binary data, lowest byte first.

static_assert(std::endian::native == std::endian::little, "numbers are copied as they lie in memory");

template <class T>
concept BinaryNumber = std::is_arithmetic_v<T> && !std::is_same_v<T, bool>;

class ByteWriter {
 public:
  // Name the type, so that nobody changes the format by changing a variable: Write<int>(count).
  template <BinaryNumber T>
  void Write(std::type_identity_t<T> number) {
    bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
  }
  void WriteBytes(std::string_view more) { bytes += more; }

  const std::string& Bytes() const { return bytes; }

 private:
  std::string bytes;
};

// Reads from data that someone else keeps. A FormatError when it ends too early.
class ByteReader {
 public:
  explicit ByteReader(std::string_view bytes) : rest(bytes) {}

  template <BinaryNumber T>
  T Read() {
    T number;
    std::memcpy(&number, ReadBytes(sizeof number).data(), sizeof number);
    return number;
  }
  std::string_view ReadBytes(long long count);
  std::string_view ReadRest() { return std::exchange(rest, {}); }

  bool IsAtEnd() const { return rest.empty(); }

 private:
  std::string_view rest;
};
