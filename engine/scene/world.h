#pragma once

#include <string_view>

#include "engine/scene/object.h"
#include "engine/scene/registry.h"

class Template;

// The living objects of all scenes: how they are copied, found and destroyed.
namespace World {

// ---- making

using Place = Pose;

// A deep copy, called like its source with "(Clone)" behind it. References inside the source point into the copy,
// references to the outside stay. The source may be a live object too; what code added to it at run time
// (listeners) is not copied. The copy keeps the source's local pose.
Ref<Object> Copy(const Object& source, Ref<Object> parent = {});
Ref<Object> Copy(const Template& source, Ref<Object> parent = {});
// At this place of the world.
Ref<Object> Copy(const Object& source, const Place& place, Ref<Object> parent = {});
Ref<Object> Copy(const Template& source, const Place& place, Ref<Object> parent = {});

// ---- ending

// Marks the object with all below it: references and searches find it until the next removal point of the frame,
// but its parent's children skip it at once, and of all hooks it gets only "disabled" and "destroyed" any more.
// Twice is once; nothing is destroyed when there is nothing.
void Destroy(Ref<Object> object);
void Destroy(Ref<Object> object, float afterGameSeconds);
// The component alone; the object stays.
void Destroy(Ref<Component> component);
// Missing in the next statement. The memory stays valid to the end of the frame: a component may destroy its own
// object and return through its own code.
void DestroyNow(Ref<Object> object);
void DestroyNow(Ref<Component> component);

// ---- finding: what is active in the hierarchy, in order of creation. Loops survive whatever happens inside them.

Ref<Object> Find(std::string_view exactName);

const Registry<Object>& TagList(std::string_view tag);
const Registry<Component>& TypeList(const ComponentType& type);

template <class T, class Item>
class Range {
 public:
  Range(const Registry<Item>& list, Among among) : list(list), among(among) {}

  struct End {};
  class Iterator {
   public:
    Iterator(const Registry<Item>& list, Among among) : cursor(list), among(among) { ++*this; }
    T& operator*() const { return *static_cast<T*>(item); }
    Iterator& operator++() {
      do item = cursor.Next();
      while (item && among == Among::Active && !IsActive(*item));
      FetchAhead();
      return *this;
    }
    bool operator!=(End) const { return item; }

   private:
    static bool IsActive(const Object& object) { return object.IsActiveInHierarchy(); }
    static bool IsActive(const Component& component) { return component.Owner().IsActiveInHierarchy(); }

    // A long loop would wait for memory at each turn: first for the component, then for its object.
    void FetchAhead() const {
      __builtin_prefetch(cursor.Peek(8));
      if constexpr (std::is_same_v<Item, Component>)
        if (const Component* soon = cursor.Peek(3)) __builtin_prefetch(&soon->Owner());
    }

    typename Registry<Item>::Cursor cursor;
    Among among;
    Item* item = nullptr;
  };

  Iterator begin() const { return {list, among}; }
  End end() const { return {}; }

 private:
  const Registry<Item>& list;
  Among among;
};

// for (Ship& ship : World::All<Ship>())
template <class T>
Range<T, Component> All(Among among = Among::Active) {
  return {TypeList(TypeOf<T>()), among};
}
// for (Object& ball : World::Tagged("cball"))
inline Range<Object, Object> Tagged(std::string_view tag) { return {TagList(tag), Among::Active}; }

template <class T>
Ref<T> First(Among among = Among::Active) {
  for (T& found : All<T>(among)) return found;
  return {};
}

}  // namespace World
