#pragma once

#include <string>
#include <string_view>

#include "engine/assets/asset.h"

class Object;

// A tree of objects that is only there to be copied: it gets no hooks and is never found. "Ships/Rank1" is the file
// content/templates/Ships/Rank1.xml, or else content/ui/Ships/Rank1.xml.
class Template {
 public:
  // From content. Its objects are made when they are first asked for.
  explicit Template(std::string path);
  // Takes over what NewPrototype has made.
  Template(std::string path, Object* root);
  Template(const Template&) = delete;
  ~Template();

  Object& Root() const;

  // An object to build a template from: what is put below it or on it belongs to the template.
  static Object* NewPrototype(std::string_view name, Object* parent = nullptr);
  static void Delete(Object* prototype);

  const std::string path;

 private:
  mutable Object* root = nullptr;
};
template <>
Asset<Template> Assets::Find(std::string_view path);
