#pragma once

#include <functional>
#include <string>
#include <string_view>

// The engine's own log. Errors and exceptions go to stderr too, so that a failure before the game's log is switched
// on leaves a trace.
namespace EngineLog {

enum class Kind { Error, Assertion, Warning, Message, Exception };

void Message(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);
void Exception(std::string_view text, std::string_view stack);

// Hears every line with its stack trace (empty for messages and warnings), on the main thread.
using Listener = std::function<void(std::string_view text, std::string_view stack, Kind kind)>;
void SetListener(Listener listener);

// For `drive` and tests: how many exceptions there were since the start, and what the last one said.
int ExceptionCount();
const std::string& LastException();

}  // namespace EngineLog

// Reports the exception that is being caught. `where` names what threw it.
void ReportException(std::string_view where);

// Runs a call that belongs to the game. What it throws is reported, and false comes back.
template <class Function>
bool Guarded(std::string_view where, Function&& call) {
  try {
    call();
    return true;
  } catch (...) {
    ReportException(where);
    return false;
  }
}
