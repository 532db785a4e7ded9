#include <iostream>

#include "engine/assets/asset.h"
#include "engine/content/check.h"
#include "tools/make_tables/source_file.h"

// Looks through the whole content folder, or another one that is named. One line for each mistake; the status
// is 1 when there is any. What the last build has refused comes first: without it, others would only seem to
// be wrong.
int main(int count, char** arguments) {
  if (count > 1) Assets::SetRoot(arguments[1]);
  std::vector<std::string> mistakes = RefusedSources();
  if (mistakes.empty()) mistakes = ContentCheck::RunAll();
  for (const std::string& line : mistakes) std::cout << line << '\n';
  if (mistakes.empty()) std::cout << "No mistakes in " << Assets::Root() << '\n';
  return mistakes.empty() ? 0 : 1;
}
