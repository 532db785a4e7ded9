/*
 * Builds the errors and turns call stacks into text: a throw gathers bare addresses, and the
 * slower search for names waits until the text is asked for.
 */
#include "engine/base/error.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdlib>
#include <memory>

namespace {

std::string Describe(void* call) {
  Dl_info info;
  if (!dladdr(call, &info) || !info.dli_sname) return "?";
  int status = 0;
  // __cxa_demangle allocates with malloc, hence std::free. A name that isn't mangled, such as a C
  // function's, gives a nonzero status and is shown as it is.
  std::unique_ptr<char, void (*)(void*)> readable(abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status), std::free);
  return status == 0 ? readable.get() : info.dli_sname;
}

std::string Describe(void* const* calls, int depth) {
  std::string text;
  for (int i = 0; i < depth; ++i) text += "  at " + Describe(calls[i]) + "\n";
  return text;
}

}  // namespace

GameError::GameError(std::string text) : text(std::move(text)), depth(backtrace(calls, MaxDepth)) {}

std::string GameError::Stack() const { return Describe(calls, depth); }

void ThrowNullReference() { throw NullReference("a reference that is empty or whose target is gone was followed"); }

void ThrowIndexOutOfRange(long index, long count) {
  throw IndexOutOfRange("index " + std::to_string(index) + " is outside of 0.." + std::to_string(count - 1));
}

std::string CurrentStack() {
  void* calls[48];
  return Describe(calls, backtrace(calls, 48));
}
