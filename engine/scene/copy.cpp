/*
 * Copies trees of objects with their components, in two passes. `CopyTree` first makes every
 * object and component and notes on each source what its copy is. Links are turned to the copies
 * afterwards, since one may point at a part that is copied later.
 */
#include "engine/scene/fields.h"
#include "engine/scene/life.h"
#include "engine/scene/life_state.h"
#include "engine/scene/scene.h"

struct Life::Copier final : LinkMap {
  struct Part {
    Component* component;
    const FieldList* fields;
  };

  Object* CopyTree(const Object& source, Object* parent) {
    auto* copy = new Object;
    source.copy = copy;
    // The stamp tells whether `copy` belongs to this round or is left over from an earlier one.
    source.copying = stamp;
    copy->name = source.name;
    copy->tag = source.tag;
    copy->layer = source.layer;
    copy->active = source.active;
    copy->localPosition = source.Settled().localPosition;
    copy->localRotation = source.localRotation;
    copy->localScale = source.localScale;
    // The copy is a prototype only below a parent that is one, and prototypes are not registered.
    copy->prototype = parent && parent->prototype;
    copy->parent = parent;
    copy->scene = scene;
    if (!copy->prototype) Register(*copy);

    copy->components.reserve(source.components.size());
    for (const Component* original : source.components) {
      // A component about to be removed gets no copy, so links to it become empty in the copies.
      original->copy = nullptr;
      if (original->leaving) continue;
      Component* made = Attach(*copy, *original->type);
      original->copy = made;
      made->enabled = original->enabled;
      const FieldList& fields = original->type->Fields();
      for (const Field& field : fields.Fields())
        if (!field.IsShared() && !field.IsComputed())
          field.type->Copy(field.In(made), field.In(original));
      if (fields.HoldsLinks()) linked.push_back({made, &fields});
    }

    copy->children.reserve(source.children.size());
    for (const Object* child : source.children) copy->children.push_back(CopyTree(*child, copy));
    return copy;
  }

  void PointLinksIntoCopies() const {
    for (const Part& part : linked)
      for (const Field& field : part.fields->Fields())
        if (!field.IsShared() && field.type->HoldsLinks()) field.type->Remap(field.In(part.component), *this);
  }

  Object* Counterpart(Object* object) const override {
    // What lies outside the copied trees stays linked as it is.
    return object->copying == stamp ? object->copy : object;
  }
  Component* Counterpart(Component* component) const override {
    return component->owner->copying == stamp ? component->copy : component;
  }

  Scene* scene;
  uint32_t stamp;
  std::vector<Part> linked;
};

std::vector<Object*> Life::CopyTrees(const std::vector<Object*>& sources, Object* parent) {
  Copier copier;
  copier.stamp = ++life.copying;
  copier.scene = !parent ? Scene::Active() : parent->scene;
  std::vector<Object*> copies;
  copies.reserve(sources.size());
  for (const Object* source : sources) {
    // The copy joins its parent after it is complete, so a tree copied into itself does not run
    // into its own copy.
    Object* copy = copier.CopyTree(*source, parent);
    if (parent) {
      parent->children.push_back(copy);
      parent->TellChildrenChanged();
    } else {
      copier.scene->roots.Add(copy->number, copy);
    }
    copies.push_back(copy);
  }
  // Waits for all sources, so that links from one tree to another also lead to the copies.
  copier.PointLinksIntoCopies();
  return copies;
}
