#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/object.h"

class Words;

// What a script names: objects, and the values on them.

// By name or by a path of names, an active one before others, else in order of creation; none when there is
// none.
Ref<Object> LookFor(std::string_view path);
// An error when there is none.
Ref<Object> Find(std::string_view path);

// A field of a component: "Ship.HP", "Ship.shots[2]", "Body.velocity.y". "Object.active" and its like are the
// object's own.
class Target {
 public:
  // The next words: an object and a field, or a field alone that all instances share.
  explicit Target(Words& words);

  // As the script calls it.
  const std::string& Name() const { return name; }
  std::string Print() const { return print(); }
  void Set(std::string_view text) const { set(text); }

 private:
  void FindField(Ref<Object> object, std::string_view& path);
  void FindPart(std::string_view path);

  std::string name;
  std::function<std::string()> print;
  std::function<void(std::string_view)> set;
};
