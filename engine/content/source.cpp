/*
 * Reads XML files of content on first use, keeps the parsed tree, and turns a node into a path
 * with a line number for messages. Document calls Read once; a file that does not parse or is
 * nested too deeply is reported and leaves an empty tree. Sources that were read stand in one
 * shared list, through which LetGo frees them all, and a later Document reads the file again.
 */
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
    // Returning false ends the walk, so the first node that is too deep is the one reported.
    if (depth() >= Most) tooDeep = node;
    return !tooDeep;
  }
};

}  // namespace

static std::vector<const Source*>& ReadOnes() {
  // Never destroyed, because a Source that dies at the end of the program still takes itself off
  // this list.
  static auto& sources = *new std::vector<const Source*>;
  return sources;
}

Source::Source(std::string path, std::string file) : path(std::move(path)), file(std::move(file)) {}
Source::~Source() { std::erase(ReadOnes(), this); }

const pugi::xml_document& Source::Document() const {
  if (!isRead) Read();
  return document;
}

void Source::Read() const {
  std::string text = Assets::ReadFile(file);
  // Set before parsing, so that a broken file is reported once and not at each look into it.
  isRead = true;
  ReadOnes().push_back(this);
  for (size_t end = text.find('\n'); end != std::string::npos; end = text.find('\n', end + 1))
    lineEnds.push_back(static_cast<ptrdiff_t>(end));
  pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
  if (result) {
    DepthCheck check;
    document.traverse(check);
    if (!check.tooDeep) return;
    // Place needs the node and the line ends, so this comes before the reset below.
    Mistakes::Report(Place(check.tooDeep), "",
                     "more than " + ToText(DepthCheck::Most) + " elements stand inside each other");
  } else {
    auto line = std::lower_bound(lineEnds.begin(), lineEnds.end(), result.offset) - lineEnds.begin() + 1;
    Mistakes::Report("content/" + path + ".xml:" + ToText(static_cast<long long>(line)), "",
                     result.description());
  }
  // What was read before the mistake is no whole tree.
  document.reset();
}

void Source::LetGo() {
  for (const Source* source : ReadOnes()) {
    source->isRead = false;
    source->document.reset();
    // A new vector gives the memory back, which clear() would not do.
    source->lineEnds = std::vector<ptrdiff_t>();
  }
  ReadOnes().clear();
}

template <>
Asset<Source> Assets::Find(std::string_view path) {
  static Shelf<Source> shelf([](const std::string& path) {
    std::string file = FindFile(path, {"."}, {".xml"});
    return file.empty() ? nullptr : std::make_unique<Source>(path, file);
  });
  return shelf.Take(path);
}

std::string Source::Place(pugi::xml_node node) const {
  auto line = std::lower_bound(lineEnds.begin(), lineEnds.end(), node.offset_debug()) - lineEnds.begin() + 1;
  return "content/" + path + ".xml:" + ToText(static_cast<long long>(line));
}

Asset<Source> Source::OfTemplate(const std::string& path) {
  // A template of this name hides a file of the same name in ui.
  Asset<Source> found = Assets::Find<Source>("templates/" + path);
  return found ? found : Assets::Find<Source>("ui/" + path);
}
