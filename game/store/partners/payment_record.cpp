/*
 * Checks each value's kind and length before the shop uses it.
 */
#include "game/store/partners/payment_record.h"

#include <algorithm>

std::string PaymentRecord::Text(const Json& record, std::string_view name) {
  const Json* member = record.Find(name);
  if (!member || member->IsNull()) return "";
  const std::string& text = member->AsText();
  if (text.size() > LongestText) throw FormatError(std::string(name) + " is too long");
  return text;
}

std::string PaymentRecord::Id(const Json& record, std::string_view name) {
  std::string id = Text(record, name);
  // A missing member comes from Text as "" and fails here too.
  if (!IsId(id)) throw FormatError(std::string(name) + " names nothing");
  return id;
}

bool PaymentRecord::IsId(std::string_view text) {
  // Bytes from 128 up fail whether char is signed, as they are then negative, or not.
  auto isPlain = [](char c) { return c > ' ' && c < 127; };
  return !text.empty() && text.size() <= LongestId && std::ranges::all_of(text, isPlain);
}
