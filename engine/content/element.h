#pragma once

#include <pugixml.hpp>
#include <string>
#include <vector>

#include "engine/content/source.h"

class Object;

// A tag of a scene or template file. With `count` it stands for several, and each knows its number.
class Element {
 public:
  explicit Element(const Source& source) : source(&source), node(source.document.document_element()) {}

  std::string Tag() const { return node.name(); }
  std::vector<pugi::xml_attribute> Attributes() const;
  // With {n}, {n+1} and so on replaced.
  std::string Text(const pugi::xml_attribute& attribute) const;
  // The attribute `name`, else the tag. Of several each has its number behind, unless the name places it
  // itself.
  std::string Name() const;
  bool IsNamed() const { return node.attribute("name") || counted; }
  std::vector<Element> Inner() const;

  const Source& File() const { return *source; }
  void Report(const Object* object, std::string_view what) const;
  // Runs what fills a value of the object, and reports what it throws.
  template <class Function>
  void Try(const Object& object, std::string_view name, Function&& fill) const {
    try {
      fill();
    } catch (const GameError& error) {
      Report(&object, std::string(name) + ": " + error.what());
    }
  }

 private:
  Element(const Element& outer, pugi::xml_node node)
      : source(outer.source), node(node), number(outer.number) {}

  const Source* source;
  pugi::xml_node node;
  int number = -1;  // also that of a counted element around it
  bool counted = false;
};
