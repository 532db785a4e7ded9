/*
 * Turns the words of a script into objects and into values that can be printed and set. LookFor
 * and Find follow a path of names to an object. A Target ties one value to two closures: FindField
 * makes them for a whole field, and FindPart wraps them when the path goes on to a single number.
 * For a component's field they hold bare pointers, so a Target must not outlive the component, nor
 * a change of size in a list it points into.
 */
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

// Goes through the same ValueType as the fields do, so an object's own values have the same
// written form.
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

// The closures of a Target keep a reference to an entry, which is why the table has to last as
// long as the program.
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
  // With no dot or bracket the whole path is the name, and nothing is left.
  std::string_view name = path.substr(0, path.find_first_of(".["));
  path.remove_prefix(name.size());
  if (path.starts_with('.')) path.remove_prefix(1);
  return name;
}

// The path must begin with its bracket. "[2].x" gives 2 and leaves "x"; a bracket that is not
// closed or holds no number is an error.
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

// The path comes by value, so the caller's stays whole. An unknown class or field is no error
// here: the word is then taken for the name of an object.
bool IsShared(std::string_view path) {
  const ComponentType* type = ComponentType::Find(TakeName(path));
  const Field* field = type ? type->Fields().Find(TakeName(path)) : nullptr;
  return field && field->IsShared();
}

// A value where it lies.
struct Place {
  const ValueType* type;
  void* value;

  // Into lists and records, as far as the path leads.
  void Enter(std::string_view& path) {
    // Each turn takes one step off the path. At a plain value it stops and leaves the rest to the
    // caller: of "velocity.y" the "y" remains for FindPart.
    while (!path.empty()) {
      if (path[0] == '[' && type->Element()) {
        int index = TakeIndex(path), count = type->Count(value);
        if (index < 0 || index >= count) ThrowIndexOutOfRange(index, count);
        // The value moves on before the type does, since only the list's own type can find its
        // elements.
        value = type->At(value, index);
        type = type->Element();
      } else if (type->Record()) {
        const Field& field = FieldNamed(*type->Record(), TakeName(path));
        type = field.type;
        value = field.In(value);
      } else {
        return;
      }
    }
  }

  void Set(std::string_view text) const {
    // A link is set by naming an object, or cleared with "none". Link gives false when the object
    // does not suit the field.
    if (!type->IsLink())
      type->Parse(value, text);
    else if (!type->Link(value, text == "none" ? nullptr : Find(text).Get()))
      throw GameError(std::string(text) + " is of another kind");
  }
};

}  // namespace

Ref<Object> LookFor(std::string_view path) {
  size_t slash = path.find('/');
  // Without a slash, `slash` is npos and the whole path is the first name.
  const NameEntry* entry = NameEntry::Find(path.substr(0, slash));
  if (!entry) return {};
  Ref<Object> hidden;
  Registry<Object>::Cursor cursor(entry->named);
  while (Object* start = cursor.Next()) {
    // Several objects may share the first name, so each is tried as the start of the path.
    Ref<Object> found =
        slash == std::string_view::npos ? Ref<Object>(start) : start->Child(path.substr(slash + 1));
    if (found && found->IsActiveInHierarchy()) return found;
    // Keeps the first inactive match, which is returned only if no active one turns up.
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
  Ref<Object> object;
  std::string field = name;
  // A shared field needs no object, so one word is enough and `object` stays empty.
  if (!IsShared(name)) {
    object = Find(name);
    field = words.Next("a field, such as Ship.HP,");
    name += ' ' + field;
  }
  std::string_view path = field;
  // Takes off the path what it could follow; anything left must be one part of the value.
  FindField(object, path);
  if (!path.empty()) FindPart(path);
}

void Target::FindField(Ref<Object> object, std::string_view& path) {
  std::string_view holder = TakeName(path), first = TakeName(path);
  if (holder == "Object") {
    const OwnValue& own = OwnValueOf(first);
    print = [=, &own] { return own.print(*object); };
    set = [=, &own](std::string_view text) { own.set(*object, text); };
    return;
  }
  const ComponentType& type = TypeNamed(holder);
  Component* component = object ? object->Get(type) : nullptr;
  if (object && !component) throw GameError(object->FullName() + " has no " + type.Name());
  // The component may be of a class derived from the one named, so its real type is asked and the
  // derived fields can be reached as well.
  const Field& field = FieldNamed((component ? component->Type() : type).Fields(), first);
  // For a shared field there is no component, and In gets null.
  Place place{field.type, field.In(component)};
  place.Enter(path);
  print = [=] { return place.type->Print(place.value); };
  set = [=, &field](std::string_view text) {
    // Refused at the setting and not while the field is looked up, so that it can still be
    // printed.
    if (field.IsReadOnly()) throw GameError(std::string(field.name) + " cannot be set");
    place.Set(text);
    // Lets the component act on its new values. A shared field has no single component to tell.
    if (component) component->OnFieldsSet();
  };
}

// One of several numbers.
void Target::FindPart(std::string_view path) {
  // "y" gives 1. The test of the size is needed because "xy" would be found too, at 0.
  size_t part = std::string_view("xyzw").find(path);
  if (path.size() != 1 || part == std::string_view::npos)
    throw GameError("there is nothing called " + std::string(path) + " in it");
  // Holds a copy of the old closure. Calling `print` itself would run the new one below without
  // end.
  auto numbers = [whole = print] { return Split(whole(), ' '); };
  print = [=] { return numbers()[static_cast<int>(part)]; };
  set = [=, setWhole = set](std::string_view text) {
    List<std::string> changed = numbers();
    changed[static_cast<int>(part)] = text;
    // The other numbers are read afresh at each setting: "1 2 3" with y set to 5 is written back
    // whole as "1 5 3".
    std::string whole;
    for (const std::string& number : changed) whole += number + ' ';
    setWhole(whole);
  };
}
