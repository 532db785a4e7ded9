#pragma once

#include <pugixml.hpp>
#include <string>
#include <vector>

#include "engine/content/source.h"

class Object;

// A tag of a scene or template file.
class Element {
 public:
  explicit Element(const Source& source) : source(&source), node(source.Root()) {}

  std::string Tag() const { return node.name(); }
  // Calls `set` with the name and the text of each attribute. What it throws is a mistake of this object.
  template <class Function>
  void ForAttributes(const Object& object, Function&& set) const {
    for (const pugi::xml_attribute& attribute : node.attributes())
      Try(object, attribute.name(), [&] { set(attribute.name(), Text(attribute)); });
  }
  std::vector<Element> Inner() const;

  // For the tags of objects. One with `count` stands for several, and each knows its number.
  std::vector<Element> Each() const;
  // The attribute `name`, else the tag. Of several each has its number behind, unless the name places it
  // itself.
  std::string Name() const;
  bool IsNamed() const { return node.attribute("name") || counted; }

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

  // With {n}, {n+1} and so on replaced.
  std::string Text(const pugi::xml_attribute& attribute) const;

  const Source* source;
  pugi::xml_node node;
  int number = -1;  // also that of a counted element around it
  bool counted = false;
};
