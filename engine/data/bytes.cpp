/*
 * Cuts the next bytes off the front of what a ByteReader has left. The result is a view into the
 * reader's data, not a copy, and a failed call leaves the position as it was.
 */
#include "engine/data/bytes.h"

#include "engine/base/error.h"
#include "engine/base/text.h"

std::string_view ByteReader::ReadBytes(long long count) {
  if (count < 0 || static_cast<size_t>(count) > rest.size())
    throw FormatError("the data ends too early: " + ToText(count) + " bytes were expected and " +
                      ToText(static_cast<long long>(rest.size())) + " are left");
  std::string_view read = rest.substr(0, static_cast<size_t>(count));
  rest.remove_prefix(static_cast<size_t>(count));
  return read;
}
