/*
 * Each ContentCheck links itself into a list when constructed, and RunAll walks that list while
 * Mistakes::Gather collects the lines. A check that throws a std::exception ends there with a line
 * of its own, and the next one still runs.
 */
#include "engine/content/check.h"

#include <algorithm>
#include <filesystem>

#include "engine/assets/asset.h"
#include "engine/content/mistakes.h"

// Set before the constructor of any static object runs, so checks in other .cpp files can join in
// whatever order they are built.
static const ContentCheck* first = nullptr;

ContentCheck::ContentCheck(void (*run)()) : run(run), next(first) { first = this; }

std::vector<std::string> ContentCheck::RunAll() {
  return Mistakes::Gather([] {
    for (const ContentCheck* check = first; check; check = check->next) {
      try {
        check->run();
      } catch (const std::exception& error) {
        Mistakes::Report("content", "", error.what());
      }
    }
  });
}

std::vector<std::string> ContentCheck::Files(const std::string& folder, const std::string& ending) {
  namespace fs = std::filesystem;
  fs::path root = Assets::Root() + folder;
  std::vector<std::string> found;
  if (!fs::is_directory(root)) return found;
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(root))
    if (entry.is_regular_file() && entry.path().extension() == ending)
      found.push_back(entry.path().lexically_relative(root).replace_extension().generic_string());
  // The directory iterator promises no order.
  std::sort(found.begin(), found.end());
  return found;
}
