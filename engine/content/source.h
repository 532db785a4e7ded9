#pragma once

#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset.h"

// An XML file of content: "scenes/Start", "ui/tab". It is read when somebody first looks into it.
class Source {
 public:
  Source(std::string path, std::string file);
  Source(const Source&) = delete;
  ~Source();

  const std::string path;
  // As it was read; nothing below it when it is broken.
  const pugi::xml_document& Document() const;
  pugi::xml_node Root() const { return Document().document_element(); }

  // "content/ui/tab.xml:12"
  std::string Place(pugi::xml_node node) const;
  // The last word of its path, as templates are called.
  std::string Name() const { return path.substr(path.rfind('/') + 1); }

  // From content/templates, else from content/ui.
  static Asset<Source> OfTemplate(const std::string& path);
  // Frees what was read of all files. Not for those who still look into one.
  static void LetGo();

 private:
  void Read() const;

  const std::string file;
  mutable bool isRead = false;
  mutable pugi::xml_document document;
  mutable std::vector<ptrdiff_t> lineEnds;
};
template <>
Asset<Source> Assets::Find(std::string_view path);
