#pragma once

#include <string>
#include <string_view>

#include "engine/base/error.h"
#include "engine/base/list.h"
#include "engine/base/log.h"
#include "engine/data/json.h"

// Reads what a payment server has sent. What is no text, or far too long, is a FormatError.
namespace PaymentRecord {

constexpr size_t LongestText = 1000, LongestId = 100;
constexpr size_t MostItems = 1000;

// Empty when the member is missing.
std::string Text(const Json& record, std::string_view name);
// By which the server knows something: never empty, and without blanks.
std::string Id(const Json& record, std::string_view name);
bool IsId(std::string_view text);

// What `read` makes of each. One that makes no sense is left out.
template <class Item, class Records, class Read>
List<Item> ReadEach(const Records& records, Read read) {
  List<Item> items;
  for (const auto& record : records) {
    if (items.size() == MostItems) break;
    try {
      items.push_back(read(record));
    } catch (const FormatError& error) {
      EngineLog::Warning(std::string("The payment server has sent something odd, which is left out: ") +
                         error.what());
    }
  }
  return items;
}

}  // namespace PaymentRecord
