#pragma once

#include <string>
#include <vector>

// Looks through one kind of content and tells what is wrong in it by Mistakes::Report. Whoever brings a kind
// with rules of its own adds its check to a .cpp file:
//
//   static const ContentCheck goods([] { ... });
class ContentCheck {
 public:
  explicit ContentCheck(void (*run)());

  // Runs them all: a line for each mistake in the content folder.
  static std::vector<std::string> RunAll();

  // The assets of a folder and all below it, as they are called there: {"ui", ".xml"} gives "round-button"
  // and so on.
  static std::vector<std::string> Files(const std::string& folder, const std::string& ending);

 private:
  void (*run)();
  const ContentCheck* next;
};
