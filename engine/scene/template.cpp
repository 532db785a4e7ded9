/*
 * Keeps prototype trees to copy from, built from content at the first call of Root or taken over
 * ready-made, and deleted with their Template.
 */
#include "engine/scene/template.h"

#include "engine/assets/shelf.h"
#include "engine/content/builder.h"
#include "engine/scene/life.h"

Template::Template(std::string path) : path(std::move(path)) {}

Template::Template(std::string path, Object* root) : path(std::move(path)), root(root) {}

Template::~Template() { Delete(root); }

Object& Template::Root() const {
  if (!root) root = BuildTemplate(*Source::OfTemplate(path));
  return *root;
}

Object* Template::NewPrototype(std::string_view name, Object* parent) { return Life::NewObject(name, parent, true); }

void Template::Delete(Object* prototype) {
  if (prototype) Life::DeletePrototype(*prototype);
}

template <>
Asset<Template> Assets::Find(std::string_view path) {
  static Shelf<Template> shelf([](const std::string& path) -> std::unique_ptr<Template> {
    // Only the source is looked up here, so a missing one gives none; the tree is built later, in
    // Root.
    return Source::OfTemplate(path) ? std::make_unique<Template>(path) : nullptr;
  });
  return shelf.Take(path);
}
