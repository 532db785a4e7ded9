#pragma once

#include <string>

#include "engine/scene/ref.h"

class Object;

// A tree of objects that is only there to be copied: it gets no hooks and is never found.
class Template {
 public:
  // Takes over the prototype, made with NewPrototype.
  Template(std::string path, Object* root) : path(std::move(path)), root(root) {}

  const std::string& Path() const { return path; }
  Object& Root() const { return *root; }

  // An object to build a template from: what is put below it or on it belongs to the template.
  static Object* NewPrototype(std::string_view name, Object* parent = nullptr);

 private:
  std::string path;
  Object* root;
};
