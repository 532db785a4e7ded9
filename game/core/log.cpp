/*
 * Puts what the game says on a channel into the engine's log and into a short history in memory.
 * The public writers ask the mask of their kind first, Out and OutError the one, the debug pair
 * the other, and then meet in Write. The masks come from lists of channel names. GetLogStrings
 * joins the history into one text for the support, so each entry is stored with its line end.
 */
#include "game/core/log.h"

#include <deque>

#include "engine/app/fresh_start.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/core/support_header.h"

namespace {

// Counted in entries: an error and its whole stack are one.
constexpr size_t HistoryLines = 101;
constexpr int ShortDumpLength = 8000;

// clang-format off
constexpr std::string_view channelNames[] = {
    "std", "ExceptionHandler", "Logo", "V_Core", "GamePlayEvent", "ADs", "MaxSdkHolder", "NimbusADs",
    "Purchases", "Analytics", "UTCTime", "CheckQuestsActivation", "NimbusRemoteSettings", "Notification",
    "ShopDialogNew", "Sales", "Tapjoy", "StarterPack", "RateMe", "Firebase", "reserved", "FreeGoldAds",
    "WaitLocker", "VDSClient"};
// clang-format on
static_assert(std::size(channelNames) == static_cast<size_t>(Log::Lvl::enum_count));

std::deque<std::string> logStrings;

const FreshStart fresh(&Log::Reset);

// By name, because the compiler decides how many calls the logger's own are.
std::string WithoutLogger(const std::string& stack) {
  // The two spaces are the indent that GetStackTraceString gives each call, so both must change
  // together. The last match is the logger's outermost call, and all up to the end of its line
  // goes.
  size_t outermost = stack.rfind("  at Log::");
  return outermost == std::string::npos ? stack : stack.substr(stack.find('\n', outermost) + 1);
}

}  // namespace

void Log::Reset() {
  logEnable = dbgEnable = {};
  logStrings.clear();
}

// ---- writing

void Log::Out(Lvl channel, std::string_view text) {
  if (needLogged(channel)) Write(channel, "]I ", text, Severity::Message);
}

void Log::OutError(Lvl channel, std::string_view text) {
  if (needLogged(channel)) Write(channel, "]E ", text, Severity::Error);
}

void Log::OutDebug(Lvl channel, std::string_view text) {
  if (needDebugLogged(channel)) Write(channel, "]D ", text, Severity::Message);
}

void Log::OutDebugError(Lvl channel, std::string_view text) {
  if (needDebugLogged(channel)) Write(channel, "]W ", text, Severity::Error);
}

void Log::Write(Lvl channel, std::string_view marker, std::string_view text, Severity severity) {
  std::string line = "[";
  line.append(channelNames[static_cast<int>(channel)]).append(marker).append(text);
  bool isError = severity == Severity::Error;
  isError ? EngineLog::Error(line) : EngineLog::Message(line);

  line += endl;
  if (isError) line += WithoutLogger(GetStackTraceString(0));
  logStrings.push_back(std::move(line));
  if (logStrings.size() > HistoryLines) logStrings.pop_front();
}

// ---- masks

Log::Mask Log::ReadMask(std::string_view list) {
  // Found even inside a longer name, while a single channel must match its name exactly, case
  // included. Unknown names are ignored.
  bool wantsAll = list.find("FullLogEnable") != std::string_view::npos;
  List<std::string> names = Split(list, ';');
  Mask mask;
  for (size_t i = 0; i < mask.size(); ++i) mask[i] = wantsAll || names.Contains(std::string(channelNames[i]));
  return mask;
}

std::string Log::Flags(std::initializer_list<bool> flags, std::string_view separator) {
  std::string text;
  for (bool flag : flags) text.append(text.empty() ? "" : separator).append(flag ? "True" : "False");
  return text;
}

void Log::SetupLogger(std::string_view log, std::string_view dbg) {
  logEnable = ReadMask(log);
  dbgEnable = ReadMask(dbg);
}

void Log::SetupLoggerFullEnable(bool log, bool dbg) {
  if (log) logEnable.fill(true);
  if (dbg) dbgEnable.fill(true);
}

// ---- reading

std::string Log::GetStackTraceString(int skip) {
  std::string text;
  for (const std::string& call : Split(Trim(CurrentStack()), '\n'))
    if (skip-- <= 0) text.append("  ").append(Trim(call)).append(endl);
  return text;
}

std::string Log::GetLogStrings(bool addSysInfo, bool useLast8k) {
  std::string history;
  for (const std::string& line : logStrings) history += line;
  // A length of 8500 gives an excess of 500: that much of the oldest text gives way to one '~'.
  // The device's description is added afterwards and does not count.
  if (int excess = TextLength(history) - ShortDumpLength; useLast8k && excess > 0)
    history.replace(0, TextPrefix(history, excess).size(), 1, '~');
  return addSysInfo ? SupportHeader() + history : history;
}
