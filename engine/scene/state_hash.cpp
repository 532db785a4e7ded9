/*
 * Walks the roots of the loaded scenes, depth first, and feeds names, poses, components and field
 * values as text into one running hash. Shared fields follow once per component type, then the
 * history of the random numbers. The order of all this counts, so the same values met in another
 * order give another number.
 */
#include "engine/scene/state_hash.h"

#include "engine/base/random.h"
#include "engine/scene/fields.h"
#include "engine/scene/life.h"
#include "engine/scene/scene.h"

namespace {

// FNV-1a, by Glenn Fowler, Landon Curt Noll and Phong Vo.
class Hash {
 public:
  void Add(std::string_view text) {
    for (char c : text) AddByte(static_cast<unsigned char>(c));
    // The closing zero keeps neighbours apart: "ab", "c" would otherwise hash like "a", "bc".
    AddByte(0);
  }
  template <class T>
  void AddValue(const T& value) {
    Add(ValueTypeOf<T>().Print(&value));
  }
  uint64_t Number() const { return number; }

 private:
  void AddByte(unsigned char byte) { number = (number ^ byte) * 0x100000001B3; }

  uint64_t number = 0xCBF29CE484222325;
};

void Add(Hash& hash, const Component& component) {
  hash.Add(component.Type().Name());
  hash.AddValue(component.IsEnabled());
  // Shared fields belong to no single component; StateHash adds them once per class.
  for (const Field& field : component.Type().Fields().Fields())
    if (!field.IsShared()) hash.Add(field.type->Print(field.In(&component)));
}

void Add(Hash& hash, const Object& object) {
  hash.Add(object.Name());
  hash.AddValue(object.IsActive());
  hash.AddValue(object.LocalPosition());
  hash.AddValue(object.LocalRotation());
  hash.AddValue(object.LocalScale());
  for (const Component* component : object.Components()) Add(hash, *component);
  for (int i = 0; i < object.ChildCount(); ++i) Add(hash, *object.Child(i));
}

}  // namespace

uint64_t StateHash() {
  constexpr const void* nobody = nullptr;
  Hash hash;
  for (const Scene* scene : Life::Scenes())
    for (const Ref<Object>& root : scene->Roots()) Add(hash, *root);
  for (const ComponentType* type = ComponentType::First(); type; type = type->Next())
    for (const Field& field : type->Fields().Fields())
      if (field.IsShared()) hash.Add(field.type->Print(field.In(nobody)));
  hash.AddValue(Random::History());
  return hash.Number();
}
