/*
 * Passes log lines to one listener and writes warnings, errors and exceptions to stderr first, so
 * they show even without a listener. Exceptions are also counted, and the last text is kept.
 * ReportException sorts what was thrown and feeds it into the same path.
 */
#include "engine/base/log.h"

#include <iostream>

#include "engine/base/error.h"

namespace {

EngineLog::Listener listener;
int exceptionCount = 0;
std::string lastException;

void Tell(std::string_view text, std::string_view stack, EngineLog::Kind kind) {
  // A listener that fails must not report its own failure to itself.
  static bool telling = false;
  // Lines logged by the listener itself while it runs are not passed on to it.
  if (!listener || telling) return;
  telling = true;
  try {
    listener(text, stack, kind);
  } catch (const std::exception& error) {
    std::cerr << "The log's listener failed: " << error.what() << std::endl;
  }
  telling = false;
}

}  // namespace

void EngineLog::SetListener(Listener hears) { listener = std::move(hears); }

void EngineLog::Message(std::string_view text) { Tell(text, {}, Kind::Message); }

void EngineLog::Warning(std::string_view text) {
  std::cerr << "Warning: " << text << std::endl;
  Tell(text, {}, Kind::Warning);
}

void EngineLog::Error(std::string_view text) {
  std::cerr << "Error: " << text << std::endl;
  // The check spares the search for stack names when nobody listens.
  if (listener) Tell(text, CurrentStack(), Kind::Error);
}

void EngineLog::Exception(std::string_view text, std::string_view stack) {
  std::cerr << "Exception: " << text << '\n' << stack << std::flush;
  ++exceptionCount;
  lastException = text;
  Tell(text, stack, Kind::Exception);
}

int EngineLog::ExceptionCount() { return exceptionCount; }
const std::string& EngineLog::LastException() { return lastException; }

void ReportException(std::string_view where) {
  std::string prefix = std::string(where) + ": ";
  try {
    // Rethrows the exception being handled to learn its type, so this must run inside a catch
    // block; elsewhere a bare throw ends the program.
    throw;
  } catch (const GameError& error) {
    // GameError has to be caught before its base class, as it brings the stack of the throw. The
    // others only get the stack of this report.
    EngineLog::Exception(prefix + error.what(), error.Stack());
  } catch (const std::exception& error) {
    EngineLog::Exception(prefix + error.what(), CurrentStack());
  } catch (...) {
    EngineLog::Exception(prefix + "something unknown was thrown", CurrentStack());
  }
}
