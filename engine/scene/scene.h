#pragma once

#include <string>
#include <vector>

#include "engine/scene/ref.h"
#include "engine/scene/registry.h"

class Object;

// A loaded scene: the owner of its root objects. Several can be loaded beside each other; new objects without a
// parent go to the active one.
class Scene : public Living {
 public:
  const std::string& Name() const { return name; }
  // Position in the list of main scenes; -1 for scenes that are loaded beside them.
  int BuildIndex() const { return buildIndex; }
  // In order of creation.
  std::vector<Ref<Object>> Roots() const;

  static Scene* Active();
  void MakeActive();

 private:
  friend class Life;

  std::string name;
  int buildIndex = -1;
  Registry<Object> roots;
};
