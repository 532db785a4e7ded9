#include "tools/drive/target.h"

#include "engine/scene/fields.h"
#include "engine/scene/name.h"
#include "tools/drive/words.h"

namespace {

// What every object has without a component.
struct OwnValue {
  const char* name;
  std::string (*print)(const Object&);
  void (*set)(Object&, std::string_view);
};

template <class T>
std::string PrintAs(const T& value) {
  return ValueTypeOf<T>().Print(&value);
}
template <class T>
T ParseAs(std::string_view text) {
  T value{};
  ValueTypeOf<T>().Parse(&value, text);
  return value;
}

const OwnValue ownValues[] = {
    {"active", [](const Object& o) { return PrintAs(o.IsActive()); },
     [](Object& o, std::string_view text) { o.SetActive(ParseAs<bool>(text)); }},
    {"layer", [](const Object& o) { return PrintAs(o.Layer()); },
     [](Object& o, std::string_view text) { o.SetLayer(ParseAs<int>(text)); }},
    {"position", [](const Object& o) { return PrintAs(o.Position()); },
     [](Object& o, std::string_view text) { o.SetPosition(ParseAs<Vec3>(text)); }},
    {"rotation", [](const Object& o) { return PrintAs(o.Rotation()); },
     [](Object& o, std::string_view text) { o.SetRotation(ParseAs<Quat>(text)); }},
};

const OwnValue& OwnValueOf(std::string_view name) {
  for (const OwnValue& own : ownValues)
    if (name == own.name) return own;
  throw GameError("an object has no value of its own called " + std::string(name));
}

// "shots[2]" gives "shots" and leaves "[2]"; "profile.gold" gives "profile" and leaves "gold".
std::string_view TakeName(std::string_view& path) {
  std::string_view name = path.substr(0, path.find_first_of(".["));
  path.remove_prefix(name.size());
  if (path.starts_with('.')) path.remove_prefix(1);
  return name;
}

int TakeIndex(std::string_view& path) {
  size_t end = path.find(']');
  auto index = end == std::string_view::npos ? std::nullopt : ParseInt(path.substr(1, end - 1));
  if (!index) throw GameError("a number in brackets was expected at " + std::string(path));
  path.remove_prefix(end + 1);
  if (path.starts_with('.')) path.remove_prefix(1);
  return *index;
}

const ComponentType& TypeNamed(std::string_view name) {
  const ComponentType* type = ComponentType::Find(name);
  if (!type) throw GameError("no component class is called " + std::string(name));
  return *type;
}

const Field& FieldNamed(const FieldList& fields, std::string_view name) {
  const Field* field = fields.Find(name);
  if (!field) throw GameError("no field is called " + std::string(name));
  return *field;
}

bool IsShared(std::string_view path) {
  const ComponentType* type = ComponentType::Find(TakeName(path));
  const Field* field = type ? type->Fields().Find(TakeName(path)) : nullptr;
  return field && field->IsShared();
}

}  // namespace

Ref<Object> LookFor(std::string_view path) {
  size_t slash = path.find('/');
  const NameEntry* entry = NameEntry::Find(path.substr(0, slash));
  if (!entry) return {};
  Ref<Object> hidden;
  Registry<Object>::Cursor cursor(entry->named);
  while (Object* start = cursor.Next()) {
    Ref<Object> found =
        slash == std::string_view::npos ? Ref<Object>(start) : start->Child(path.substr(slash + 1));
    if (found && found->IsActiveInHierarchy()) return found;
    if (!hidden) hidden = found;
  }
  return hidden;
}

Ref<Object> Find(std::string_view path) {
  Ref<Object> found = LookFor(path);
  if (!found) throw GameError("there is no object " + std::string(path));
  return found;
}

Target::Target(Words& words) : name(words.Next("an object or a shared field")) {
  std::string field = name;
  if (!IsShared(name)) {
    object = Find(name);
    field = words.Next("a field, such as Ship.HP,");
    name += ' ' + field;
  }
  FindField(field);
}

void Target::FindField(std::string_view path) {
  std::string_view component = TakeName(path), first = TakeName(path);
  if (component == "Object") {
    own = OwnValueOf(first).name;
  } else {
    const ComponentType& owner = TypeNamed(component);
    Component* instance = object ? object->Get(owner) : nullptr;
    const Field& field = FieldNamed((instance ? instance->Type() : owner).Fields(), first);
    if (!instance && !field.IsShared()) throw GameError(object->FullName() + " has no " + owner.Name());
    type = field.type;
    value = field.In(instance);
  }
  while (!path.empty()) {
    if (path[0] == '[' && type && type->Element()) {
      int index = TakeIndex(path), count = type->Count(value);
      if (index < 0 || index >= count) ThrowIndexOutOfRange(index, count);
      value = type->At(value, index);
      type = type->Element();
    } else if (type && type->Record()) {
      const Field& field = FieldNamed(*type->Record(), TakeName(path));
      type = field.type;
      value = field.In(value);
    } else {
      part = static_cast<int>(std::string_view("xyzw").find(path));
      if (path.size() != 1 || part < 0)
        throw GameError("there is nothing called " + std::string(path) + " in it");
      path = {};
    }
  }
}

std::string Target::Print() const {
  std::string text = type ? type->Print(value) : OwnValueOf(own).print(*object);
  return part < 0 ? text : Split(text, ' ')[part];
}

void Target::Set(std::string_view text) const {
  std::string whole(text);
  if (part >= 0) {
    List<std::string> parts = Split(type ? type->Print(value) : OwnValueOf(own).print(*object), ' ');
    parts[part] = text;
    whole.clear();
    for (const std::string& one : parts) whole += one + ' ';
  }
  if (!type)
    OwnValueOf(own).set(*object, whole);
  else if (!type->IsLink())
    type->Parse(value, whole);
  else if (!type->Link(value, text == "none" ? nullptr : Find(text).Get()))
    throw GameError(whole + " is of another kind");
}
