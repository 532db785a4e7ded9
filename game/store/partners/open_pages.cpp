/*
 * Remembers, for each item of one seller, the payment page that was opened for it. The constructor
 * reads the pages from the preferences; Add and Forget change the map and write it back through
 * Keep. Pages older than a day may linger in the map, but Find and All pass over them, and Keep
 * writes only what All gives.
 */
#include "game/store/partners/open_pages.h"

#include <cstdlib>

#include "engine/base/date.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/data/json.h"
#include "engine/data/preferences.h"

// The clock may have been ahead when it was opened.
static bool IsFresh(const OpenPages::Page& page) {
  constexpr long long day = 24 * 3600 * TimeSpan::TicksPerSecond;
  // Counts a day in both directions: a page dated 23 hours ahead is still fresh, one dated 25
  // hours ahead isn't.
  return std::llabs(Clock::UtcNow().Ticks() - page.begun) < day;
}

OpenPages::OpenPages(const std::string& seller) : key("open_payments_" + seller) { Read(); }

const OpenPages::Page* OpenPages::Find(const std::string& item) const {
  auto page = pages.find(item);
  return page != pages.end() && IsFresh(page->second) ? &page->second : nullptr;
}

std::map<std::string, OpenPages::Page> OpenPages::All() const {
  std::map<std::string, Page> all = pages;
  std::erase_if(all, [](const auto& page) { return !IsFresh(page.second); });
  return all;
}

void OpenPages::Add(const std::string& item, const std::string& payment, const std::string& address) {
  // An item has one page at a time, so a newer one replaces the older.
  pages[item] = {payment, address, Clock::UtcNow().Ticks()};
  Keep();
}

void OpenPages::Forget(const std::string& payment) {
  // The number of erased pages decides: with none, nothing is written.
  if (std::erase_if(pages, [&](const auto& page) { return page.second.payment == payment; })) Keep();
}

void OpenPages::Keep() const {
  Json list = Json::NewList();
  for (const auto& [item, page] : All()) {
    Json record = Json::NewRecord();
    record.Set("item", item);
    record.Set("payment", page.payment);
    record.Set("page", page.address);
    record.Set("begun", page.begun);
    list.Add(record);
  }
  Preferences::SetText(key, list.Print());
  Preferences::Save();
}

void OpenPages::Read() {
  std::string kept = Preferences::GetText(key);
  if (kept.empty()) return;
  try {
    const Json list = Json::Parse(kept);
    for (const Json& record : list.Items())
      pages[record["item"].AsText()] = {record["payment"].AsText(), record["page"].AsText(),
                                        record["begun"].AsLong()};
  } catch (const FormatError& error) {
    EngineLog::Warning(std::string("Which payments are open has been lost: ") + error.what());
  }
}
