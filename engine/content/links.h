#pragma once

#include <algorithm>
#include <deque>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/content/element.h"

class Component;
class Field;
class FieldList;
class NameMap;
class ValueType;

// Whether a reference that stays empty, and is not optional, is a mistake. The content check asks for it.
enum class Empties { Ignore, Report };

// What content says of links to objects and of calls. It waits here until every object of the file is made: a
// template may mean something that only the scene around it has.
class Links {
 public:
  // From here on the component's empty references are wired by their own names. Its first element is the
  // place of what goes wrong.
  void Add(Component& component, const Element& element);
  // Content says something of this value: what it said before is void, and names are not asked.
  void Note(Component& component, const ValueType& type, void* value);
  // The same for links and calls, whose meaning is looked for at the end.
  void Ask(Component& component, const Field& field, void* value, std::string text, const Element& element);
  static bool IsAskedFor(const ValueType& type, void* value);

  void Settle(const std::vector<Object*>& roots, Empties empties);

 private:
  struct Wish {
    const Field* field;
    void* value;
    std::string text;
    Element element;
  };
  struct Part {
    Component* component;
    Element element;
    std::vector<const void*> said;  // values that content has said something of
    std::vector<Wish> wishes;

    bool Says(const void* value) const { return std::find(said.begin(), said.end(), value) != said.end(); }
  };

  Part& Of(const Component& component) { return parts[places.at(&component)]; }
  static void Forget(Part& part, const ValueType& type, void* value);
  static void Settle(Part& part, const NameMap& names);
  static void ReportEmpties(const Part& part, const FieldList& fields, void* record, const std::string& path);

  std::deque<Part> parts;
  std::unordered_map<const Component*, size_t> places;
};
