/*
 * Turns events into JSON texts, keeps them in memory and in a file of one event per line, and
 * posts them in batches. Track adds to both, Commit sends all that waits behind a header about the
 * game, and HearAnswer removes the batch once the server has accepted it. Only one batch is on its
 * way at a time, and `onTheWay` counts how many of the oldest events belong to it. The file may
 * lag behind the memory and hold events already dropped, until WriteAnew brings both together.
 */
#include "game/services/mvdsdk_analytics.h"

#include <utility>

#include "engine/base/date.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/json.h"
#include "game/services/services.h"

namespace {

using MVDSDK::Analytics;

// Bounds the list in memory; the file may grow to twice as many lines before Track rewrites it.
constexpr int MostWaiting = 1000;

// clang-format off
constexpr const char* EventNames[] = {
    "custom", "login_new", "login", "login_failed", "more_games", "ext_net", "discussion", "banner_show", "banner_press",
    "news_show", "news_details", "news_jump", "send_scores", "send_progress", "send_ach", "iap", "iap_ok", "share",
    "email", "app_start", "app_stop", "rate_rate", "rate_later", "rate_never", "pcode_activate", "cache_dld_begin",
    "cache_dld_end", "cache_dld_error", "offerwall_get_offers", "offerwall_get_bonuses", "offerwall_show_ui",
    "offerwall_hide_ui", "offerwall_click_ui", "debug"};
// clang-format on
constexpr const char* GameNames[] = {"", "full", "lite", "free"};

// The type is an index into EventNames, so that table has to keep the order of EventType.
// `not_set` is -1 and must be caught before the lookup.
std::string NameOf(const Analytics::Event& event) {
  if (event.type == Analytics::EventType::not_set) return "not_set";
  if (event.type == Analytics::EventType::custom) return event.customEventName;
  return EventNames[static_cast<int>(event.type)];
}

std::string MakeJsonPair(std::string_view key, std::string_view value) {
  std::string pair;
  Json::AppendText(pair, key);
  pair += ": ";
  Json::AppendText(pair, value);
  return pair;
}

std::string Header(const Analytics::Settings& s) {
  const std::pair<const char*, std::string_view> members[] = {
      {"game_id", s.gameID},     {"game_type", GameNames[static_cast<int>(s.gameType)]},
      {"prov_id", s.providerID}, {"port_id", s.portID},
      {"user_id", ""},           {"device_id", s.deviceID},
      {"channel", s.channel},    {"phone_sys_id", s.phoneSysID},
      {"version", s.version},    {"vdsdk_version", "2.3.0"},
      {"lang", s.lang},          {"referrer", s.referrer}};
  std::string header;
  for (const auto& [key, value] : members) header += (header.empty() ? "{" : ",") + MakeJsonPair(key, value);
  return header + "}";
}

std::string Print(const Analytics::Event& event) {
  std::string text = "{" + MakeJsonPair("time", Clock::Now().Print("yyyy-MM-dd HH:mm:ss")) + ", " +
                     MakeJsonPair("type", NameOf(event));
  // Counts only the slots without a name: "a", "", "b", "" become "a", "slot1", "b", "slot2".
  int unnamed = 0;
  for (const Analytics::Slot& slot : event.slots)
    text += ", " + MakeJsonPair(slot.name.empty() ? "slot" + ToText(++unnamed) : slot.name, slot.value);
  return text + "}";
}

// One that was cut off would spoil the whole batch, and each one after it.
bool IsWhole(const std::string& event) {
  try {
    return Json::Parse(event).IsRecord();
  } catch (const FormatError&) {
    return false;
  }
}

List<std::string> ReadWaiting(const std::string& file) {
  List<std::string> events;
  if (!Files::Exists(file)) return events;
  for (std::string& line : SplitLines(Files::Read(file)))
    if (IsWhole(line)) events.push_back(std::move(line));
  return events;
}

}  // namespace

MVDSDK::Analytics::Analytics(std::string address, std::string file, const Settings& settings)
    : address(std::move(address)), file(std::move(file)), jsonHeader(Header(settings)) {
  try {
    // The member is meant: the parameter of the same name has already been moved from.
    waiting = ReadWaiting(this->file);
  } catch (const IoError& error) {
    EngineLog::Warning(error.what());
  }
  // Taken before the drop, since it counts lines in the file: with 1,300 whole events there it is
  // 1,300, while 1,000 stay in memory.
  inFile = waiting.Count();
  Drop(waiting.Count() - MostWaiting);
}

void MVDSDK::Analytics::Track(const Event& eventData) {
  waiting.push_back(Print(eventData));
  Drop(waiting.Count() - MostWaiting);
  // Appending is cheap, so the file is rewritten only now and then: from 1,000 lines on, the next
  // 1,000 events are appended and the one after them causes a rewrite. That event is already in
  // `waiting`, so it is written too.
  if (++inFile > 2 * MostWaiting) return WriteAnew();
  Write(waiting.back() + "\n");
}

void MVDSDK::Analytics::Commit() {
  // A second batch would repeat the events of the first, and `onTheWay` can describe only one.
  if (answer || waiting.empty()) return;
  std::string body = "[" + jsonHeader;
  for (const std::string& event : waiting) body += ", " + event;
  answer = Network::Post(Services::Request(address, body + "]"));
  // Events tracked from now on stand behind these and are not part of the batch.
  onTheWay = waiting.Count();
}

void MVDSDK::Analytics::HearAnswer() {
  if (!answer || !answer->IsDone()) return;
  const NetworkReply& reply = answer->Reply();
  // Anything but status 200 with the body "0" leaves the events waiting for the next Commit. This
  // is worked out before the reset, because `reply` refers into the answer.
  bool isTaken = reply.error.empty() && reply.status == 200 && reply.body == "0";
  answer.reset();
  if (!isTaken) return;
  Drop(onTheWay);
  WriteAnew();
}

void MVDSDK::Analytics::Finish() {
  constexpr float patience = 2;  // seconds
  if (answer) answer->WaitFor(patience);
  HearAnswer();
}

// Removes the oldest events; a count of zero or less does nothing, so callers may pass the bare
// difference to the limit. Dropped events also leave the batch on its way: if all 1,000 are being
// sent and one more comes, `onTheWay` falls to 999, and the server's yes later removes those 999
// but not the new one.
void MVDSDK::Analytics::Drop(int count) {
  if (count <= 0) return;
  waiting.erase(waiting.begin(), waiting.begin() + count);
  onTheWay = std::max(onTheWay - count, 0);
}

void MVDSDK::Analytics::WriteAnew() {
  std::string lines;
  for (const std::string& event : waiting) lines += event + "\n";
  inFile = waiting.Count();
  try {
    Files::Delete(file);
  } catch (const IoError& error) {
    return EngineLog::Warning(error.what());
  }
  if (!lines.empty()) Write(lines);
}

// Without it they still wait as long as the game runs.
void MVDSDK::Analytics::Write(const std::string& lines) {
  try {
    Files::Append(file, lines);
  } catch (const IoError& error) {
    EngineLog::Warning(error.what());
  }
}
