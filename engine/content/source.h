#pragma once

#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset.h"

// An XML file of content, as it was read: "scenes/Start", "ui/tab".
struct Source {
  std::string path;
  pugi::xml_document document;
  std::vector<ptrdiff_t> lineEnds;

  // "content/ui/tab.xml:12"
  std::string Place(pugi::xml_node node) const;
  // The last word of its path, as templates are called.
  std::string Name() const { return path.substr(path.rfind('/') + 1); }

  // From content/templates, else from content/ui.
  static Asset<Source> OfTemplate(const std::string& path);
};
template <>
Asset<Source> Assets::Find(std::string_view path);
