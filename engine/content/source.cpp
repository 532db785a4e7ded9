#include "engine/content/source.h"

#include <algorithm>

#include "engine/assets/shelf.h"
#include "engine/base/text.h"
#include "engine/content/mistakes.h"

namespace {

// Finds the first element that stands deeper than anybody writes by hand. All who follow the tree call
// themselves for each level.
struct DepthCheck final : pugi::xml_tree_walker {
  static constexpr int Most = 100;
  pugi::xml_node tooDeep;

  bool for_each(pugi::xml_node& node) override {
    if (depth() >= Most) tooDeep = node;
    return !tooDeep;
  }
};

}  // namespace

static std::unique_ptr<Source> ReadSource(const std::string& path) {
  std::string file = Assets::FindFile(path, {"."}, {".xml"});
  if (file.empty()) return nullptr;
  auto source = std::make_unique<Source>();
  source->path = path;
  std::string text = Assets::ReadFile(file);
  for (size_t end = text.find('\n'); end != std::string::npos; end = text.find('\n', end + 1))
    source->lineEnds.push_back(static_cast<ptrdiff_t>(end));
  pugi::xml_parse_result result = source->document.load_buffer(text.data(), text.size());
  if (result) {
    DepthCheck check;
    source->document.traverse(check);
    if (!check.tooDeep) return source;
    Mistakes::Report(source->Place(check.tooDeep), "",
                     "more than " + ToText(DepthCheck::Most) + " elements stand inside each other");
    source->document.reset();
    return source;
  }
  auto line = std::lower_bound(source->lineEnds.begin(), source->lineEnds.end(), result.offset) -
              source->lineEnds.begin() + 1;
  Mistakes::Report("content/" + path + ".xml:" + ToText(static_cast<long long>(line)), "",
                   result.description());
  // What was read before the mistake is no whole tree.
  source->document.reset();
  return source;
}

template <>
Asset<Source> Assets::Find(std::string_view path) {
  static Shelf<Source> shelf(ReadSource);
  return shelf.Take(path);
}

std::string Source::Place(pugi::xml_node node) const {
  auto line = std::lower_bound(lineEnds.begin(), lineEnds.end(), node.offset_debug()) - lineEnds.begin() + 1;
  return "content/" + path + ".xml:" + ToText(static_cast<long long>(line));
}

Asset<Source> Source::OfTemplate(const std::string& path) {
  Asset<Source> found = Assets::Find<Source>("templates/" + path);
  return found ? found : Assets::Find<Source>("ui/" + path);
}
