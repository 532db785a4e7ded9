/*
 * Numbers the objects of a file depth first and answers lookups by name or component type from
 * these numbers. A parent comes before what is below it, so everything below an entry is one
 * unbroken range of places, which a binary search cuts out of a sorted list. A search starts at
 * the asker and widens to the range of its parent until something is found or the whole file was
 * searched.
 */
#include "engine/content/names.h"

#include <algorithm>
#include <span>

#include "engine/base/text.h"
#include "engine/scene/object.h"

NameMap::NameMap(const std::vector<Object*>& roots) {
  for (Object* root : roots) Add(*root, -1);
}

void NameMap::Add(Object& object, int parent) {
  int place = entries.Count();
  entries.push_back({&object, parent, 0});
  places[&object] = place;
  // The key may be a view of the object's own name, so names have to stay as they are while the
  // map is in use.
  named[object.Name()].push_back(place);
  for (const Component* component : object.Components())
    for (const ComponentType* type = &component->Type(); type; type = type->BaseType()) {
      // Two components of one object may share a base type. Places only grow, so a look at the
      // last one is enough to list the object once.
      Places& known = holders[type];
      if (known.empty() || known.back() != place) known.push_back(place);
    }
  for (int i = 0; i < object.ChildCount(); ++i) Add(*object.Child(i), place);
  // Known only after the children: a root with two childless children has place 0 and end 3, and
  // they have 1 with end 2 and 2 with end 3.
  entries[place].end = entries.Count();
}

// The part of these places that lies between two others.
static std::span<const int> Within(const std::vector<int>& places, int begin, int end) {
  auto first = std::lower_bound(places.begin(), places.end(), begin);
  return {first, std::lower_bound(first, places.end(), end)};
}

// Compares from the last word upwards: for "Gun/Muzzle" the object must be called Muzzle and its
// parent Gun. A path that leads above a root does not fit.
bool NameMap::IsCalled(int place, std::string_view path) const {
  size_t slash = path.rfind('/');
  if (entries[place].object->Name() != path.substr(slash + 1)) return false;
  return slash == std::string_view::npos ||
         (entries[place].parent >= 0 && IsCalled(entries[place].parent, path.substr(0, slash)));
}

int NameMap::FindBelow(int entry, std::string_view path) const {
  auto known = named.find(path.substr(path.rfind('/') + 1));
  if (known == named.end()) return -1;
  int found = -1;
  // Starts behind the entry itself; for -1 that is place 0, the first of the file.
  for (int place : Within(known->second, entry + 1, entry < 0 ? entries.Count() : entries[entry].end)) {
    if (!IsCalled(place, path)) continue;
    if (found >= 0)
      throw FormatError("\"" + std::string(path) + "\" may be " + entries[found].object->FullName() + " or " +
                        entries[place].object->FullName());
    found = place;
  }
  return found;
}

Object* NameMap::Find(const Object& asker, std::string_view path) const {
  // `at` throws for an asker that is not in the map. The step up from a root leads to -1, the
  // whole file, and the loop ends there before -1 could serve as an index.
  for (int level = places.at(&asker);; level = entries[level].parent) {
    int found = FindBelow(level, path);
    if (found >= 0) return entries[found].object;
    if (level < 0) return nullptr;
  }
}

std::vector<Object*> NameMap::FindRow(const Object& asker, std::string_view name) const {
  std::string start = std::string(name) + "_";
  std::vector<Object*> row;
  for (int level = places.at(&asker);; level = entries[level].parent) {
    // The row's size is the next number, so a gap ends it: Task_0, Task_1 and Task_3 give a row of
    // two.
    for (int next; (next = FindBelow(level, start + ToText(static_cast<int>(row.size())))) >= 0;)
      row.push_back(entries[next].object);
    if (!row.empty() || level < 0) return row;
  }
}

Component* NameMap::Find(const Object& asker, const ComponentType& type) const {
  auto known = holders.find(&type);
  if (known == holders.end()) return nullptr;
  for (int level = places.at(&asker);; level = entries[level].parent) {
    auto found = Within(known->second, std::max(level, 0), level < 0 ? entries.Count() : entries[level].end);
    // This range begins with the level itself. If that object holds the type, it wins over those
    // below it; otherwise two holders are equally near.
    if (found.size() > 1 && found.front() != level)
      throw FormatError(std::string(type.Name()) + " may be that of " + entries[found[0]].object->FullName() +
                        " or of " + entries[found[1]].object->FullName());
    if (!found.empty()) return entries[found.front()].object->Get(type);
    if (level < 0) return nullptr;
  }
}
