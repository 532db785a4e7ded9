#pragma once

#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/list.h"

class Component;
class ComponentType;
class Object;

// Finds what the objects of one file call by name. Near things win: first what is below the object that asks,
// then what is below its parent, and so on up to the whole file. Two that are equally near are an error (a
// FormatError).
class NameMap {
 public:
  explicit NameMap(const std::vector<Object*>& roots);

  // "Muzzle", or "Gun/Muzzle" for one whose parent is called Gun. None when there is none.
  Object* Find(const Object& asker, std::string_view path) const;
  // "Task_0", "Task_1" and so on, all as near as the first one.
  std::vector<Object*> FindRow(const Object& asker, std::string_view name) const;
  // Here an object comes before what is below it: a part of a row means its own row.
  Component* Find(const Object& asker, const ComponentType& type) const;

 private:
  using Places = std::vector<int>;

  struct Entry {
    Object* object;
    int parent;  // -1 for a root
    int end;     // behind the last one below it
  };

  void Add(Object& object, int parent);
  bool IsCalled(int place, std::string_view path) const;
  // Below the entry; below nothing means in the whole file. -1 when there is none.
  int FindBelow(int entry, std::string_view path) const;

  List<Entry> entries;  // parents before their children
  std::unordered_map<const Object*, int> places;
  std::unordered_map<std::string_view, Places> named;
  std::unordered_map<const ComponentType*, Places> holders;
};
