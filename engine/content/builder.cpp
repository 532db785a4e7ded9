/*
 * Builds objects, with their components and children, from the elements of a scene or template
 * source. Make creates an object for an element, from a plain tag, a model or a template, and Fill
 * then gives it components, children and attributes, calling Make again for what stands inside.
 * Fields that Links asks for are put aside during this and settled by the two functions at the
 * end, once the whole tree stands. A tag that cannot be made is reported and left out, and the
 * builder remembers that the result is not whole.
 */
#include "engine/content/builder.h"

#include <algorithm>
#include <map>

#include "engine/picture/mesh.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"

namespace {

// Starts from a value-initialised T, which is what Parse writes over.
template <class T>
T Read(const std::string& text) {
  T value{};
  ValueTypeOf<T>().Parse(&value, text);
  return value;
}

// What every object has, whatever its components. False for another name.
bool SetOwn(Object& object, std::string_view name, const std::string& text) {
  if (name == "name") return object.SetName(text), true;
  if (name == "tag") return object.SetTag(text), true;
  if (name == "layer") return object.SetLayer(Read<int>(text)), true;
  if (name == "active") return object.SetActive(Read<bool>(text)), true;
  return false;
}

bool SetPose(Object& object, std::string_view name, const std::string& text) {
  if (name == "position") return object.SetLocalPosition(Read<Vec3>(text)), true;
  if (name == "rotation") return object.SetLocalRotation(Read<Quat>(text)), true;
  if (name == "scale") return object.SetLocalScale(Read<Vec3>(text)), true;
  return false;
}

// Goes depth first through all levels below the object; the object itself is not among the finds.
void CollectBelow(const Object& object, std::string_view name, std::vector<Object*>& found) {
  for (int i = 0; i < object.ChildCount(); ++i) {
    Object& child = *object.Child(i);
    if (child.Name() == name) found.push_back(&child);
    CollectBelow(child, name, found);
  }
}

// Takes the first that fits out of the list.
template <class T, class Test>
T* Take(std::vector<T*>& list, Test fits) {
  auto found = std::find_if(list.begin(), list.end(), fits);
  if (found == list.end()) return nullptr;
  T* item = *found;
  list.erase(found);
  return item;
}

// A tag has no slash.
std::string PathOf(const std::string& tag) { return ReplaceAll(tag, ".", "/"); }

// A template of the same name goes first: it may hold the model, and more.
Asset<Model> FindModel(const std::string& tag) {
  // When a template exists the empty asset makes Make go on to FindTemplate. The tag "ui.button"
  // is looked up as "ui/button".
  return Source::OfTemplate(PathOf(tag)) ? Asset<Model>() : Assets::Find<Model>(PathOf(tag));
}

// Serves one build: the count of objects, the open templates, the meanings and the links all
// belong to a single call of the functions at the end.
class Builder {
 public:
  std::vector<Object*> BuildScene(const Source& source) {
    std::vector<Object*> roots;
    Element scene(source);
    if (!scene.Tag().empty() && scene.Tag() != "scene")
      scene.Report(nullptr, "a scene's objects stand in <scene>");
    for (const Element& inner : scene.Inner())
      for (const Element& element : inner.Each()) roots.push_back(Make(element, nullptr));
    // Make returns null for what it could not build. Those gaps are taken out, so callers get no
    // null among the roots.
    if (std::erase(roots, nullptr) > 0 || scene.Tag().empty()) isWhole = false;
    return roots;
  }

  // Without a name it is called as its root element says, else like its file.
  Object* BuildTemplate(const Source& source, Object* parent, std::string name = {}) {
    Element element(source);
    if (name.empty()) name = element.IsNamed() ? element.Name() : source.Name();
    // Stays on the list while the root and all inside it are made; FindTemplate looks there to
    // stop a template from using itself, directly or through others.
    open.push_back(&source);
    Object* root = element.Tag().empty() ? nullptr : Make(element, parent, name);
    open.pop_back();
    if (!root) isWhole = false;
    // Stands in for a root that could not be made, so that there is an object to return in any
    // case.
    return root ? root : Template::NewPrototype(name, parent);
  }

  Links links;
  bool isWhole = true;

 private:
  Object* Make(const Element& element, Object* parent, std::string name = {}) {
    if (IsFull(element)) return nullptr;
    if (name.empty() && element.IsNamed()) name = element.Name();
    Object* object = nullptr;
    if (element.Tag() == "object") {
      object = Template::NewPrototype(name.empty() ? "object" : name, parent);
    } else if (Asset<Model> model = FindModel(element.Tag())) {
      object = model->NewPrototype(name.empty() ? element.Tag() : name, parent);
    } else if (const Source* source = FindTemplate(element, parent)) {
      object = BuildTemplate(*source, parent, name);
    }
    // A template has already been filled from its own source by now. Filling the same object again
    // from the tag that uses it lets the user's values replace the template's.
    if (object) Fill(*object, element);
    return object;
  }

  // A few templates that each use the next one several times would take all memory.
  bool IsFull(const Element& element) {
    constexpr int most = 100'000;
    // Counts calls of Make, so a template's use counts once for its tag and once for its root. The
    // comparison comes before the increment and holds for a single call, so the report appears
    // once; later calls just fail.
    if (made++ == most) element.Report(nullptr, "this would be more than " + ToText(most) + " objects");
    if (made > most) isWhole = false;
    return made > most;
  }

  const Source* FindTemplate(const Element& element, const Object* user) const {
    std::string tag = element.Tag();
    if (ComponentType::Find(tag)) {
      element.Report(user, tag + " is a component and needs an object around it");
      return nullptr;
    }
    Asset<Source> source = Source::OfTemplate(PathOf(tag));
    if (!source) {
      element.Report(user, "<" + tag + "> is neither a component class nor a template");
    } else if (std::find(open.begin(), open.end(), source.Get()) != open.end()) {
      element.Report(user, "the template " + tag + " is used inside itself");
      return nullptr;
    }
    return source.Get();
  }

  // What the object already has comes from its template.
  void Fill(Object& object, const Element& element) {
    // Both lists are taken before anything is added, and a match leaves its list. With two
    // children "Slot" from the template and three such elements, the first two fill those children
    // in order and the third makes a new one.
    std::vector<Component*> components = object.Components();
    std::vector<Object*> children;
    for (int i = 0; i < object.ChildCount(); ++i) children.push_back(object.Child(i).Get());

    for (const Element& inner : element.Inner()) {
      if (inner.Tag() == "attributes") continue;
      if (const ComponentType* type = ComponentType::Find(inner.Tag())) {
        Component* component = Take(components, [type](Component* c) { return &c->Type() == type; });
        inner.Try(object, type->Name(), [&] { Fill(component ? *component : *object.Add(*type), inner); });
        continue;
      }
      for (const Element& one : inner.Each()) {
        if (Object* child = Take(children, [&](Object* c) { return c->Name() == one.Name(); }))
          Fill(*child, one);
        else
          Make(one, &object);
      }
    }
    // Comes after the children, because PartOf must find them, and before the object's own
    // attributes, which may already use these meanings.
    for (const Element& inner : element.Inner())
      if (inner.Tag() == "attributes") Explain(object, inner);
    // Last, so that they reach what stands inside.
    element.ForAttributes(object, [&](std::string_view name, const std::string& text) {
      // The name has already served to make or find the object, so it is not set again.
      if (name != "name" && name != "count") Set(object, name, text, element);
    });
  }

  // What an attribute of a template's tag sets.
  struct Meaning {
    Object* part;
    std::string field;
  };

  // <attributes icon="Picture.sprite"/>: whoever uses the template writes icon="...", and means that.
  void Explain(Object& object, const Element& element) {
    element.ForAttributes(object, [&](std::string_view name, const std::string& text) {
      // Splits at the first dot. "Title.Label.text" means the part Title and the field
      // "Label.text", which Set splits once more.
      size_t dot = text.find('.');
      if (dot == std::string::npos) Values::Expected("a part and its field, such as Title.text", text);
      meanings[&object][std::string(name)] = {&PartOf(object, text.substr(0, dot)), text.substr(dot + 1)};
    });
  }

  const Meaning* FindMeaning(const Object& object, std::string_view name) const {
    auto own = meanings.find(&object);
    if (own == meanings.end()) return nullptr;
    auto found = own->second.find(name);
    return found == own->second.end() ? nullptr : &found->second;
  }

  void Set(Object& object, std::string_view name, const std::string& text, const Element& element) {
    // Meanings go first, so a template's attribute hides a property or field of the same name.
    // With icon="Picture.sprite", setting "icon" on the root becomes setting "sprite" on Picture.
    // That part may have meanings of its own, so this can pass through several templates.
    if (const Meaning* meaning = FindMeaning(object, name)) {
      Set(*meaning->part, meaning->field, text, element);
      // What a template keeps ready, and switched off, is there for those who fill it.
      if (!text.empty()) meaning->part->SetActive(true);
      return;
    }
    if (size_t dot = name.find('.'); dot != std::string_view::npos) {
      SetInside(object, name.substr(0, dot), name.substr(dot + 1), text, element);
      return;
    }
    // Names such as "layer" are taken by the object before any component is asked. A component's
    // field of that name needs the dotted form, "Type.layer".
    if (SetOwn(object, name, text)) return;
    Component* owner = nullptr;
    for (Component* component : object.Components()) {
      if (!component->Type().Fields().Find(name)) continue;
      // Two components with the field make the name ambiguous, even two of one type, and nothing
      // is set.
      if (owner)
        throw FormatError(std::string(owner->Type().Name()) + " and " + component->Type().Name() +
                          " have a field of this name");
      owner = component;
    }
    // An interface rectangle has a position of its own kind.
    if (owner)
      Set(*owner, name, text, element);
    else if (!SetPose(object, name, text))
      throw FormatError("no component here has such a field");
  }

  // "Image.color" of a component of the object, or "Label.text" of an object below it.
  void SetInside(Object& object, std::string_view part, std::string_view name, const std::string& text,
                 const Element& element) {
    // Components win over objects below with the same name, and the first of several components of
    // one type is taken.
    for (Component* component : object.Components())
      if (component->Type().Name() == part) return Set(*component, name, text, element);
    Set(PartOf(object, part), name, text, element);
  }

  static Object& PartOf(Object& object, std::string_view name) {
    std::vector<Object*> found;
    CollectBelow(object, name, found);
    // The name must be unique at all depths below the object. A second object of that name, added
    // anywhere inside, makes the dotted names and meanings that use it fail.
    if (found.size() != 1)
      throw FormatError((found.empty() ? "there is no " : "there are several ") + std::string(name));
    return *found.front();
  }

  // ---- components

  void Fill(Component& component, const Element& element) {
    links.Add(component, element);
    element.ForAttributes(component.Owner(), [&](std::string_view name, const std::string& text) {
      Set(component, name, text, element);
    });
    FillRecords(component, component.Type().Fields(), &component, element);
  }

  void Set(Component& component, std::string_view name, const std::string& text, const Element& element) {
    links.Add(component, element);
    if (name == "enabled")
      component.SetEnabled(Read<bool>(text));
    else
      Set(component, component.Type().Fields(), &component, name, text, element);
  }

  // `record` is the component itself, or a record that it holds.
  void Set(Component& component, const FieldList& fields, void* record, std::string_view name,
           const std::string& text, const Element& element) {
    const Field& field = FindField(fields, name);
    void* value = field.In(record);
    // Such a field is not parsed here. Links keeps the request until Settle, when objects that
    // come later in the source exist as well.
    if (Links::IsAskedFor(*field.type, value)) return links.Ask(component, field, value, text, element);
    // Note has to see the value before Parse writes over it; FillField keeps the same order before
    // Resize.
    links.Note(component, *field.type, value);
    field.type->Parse(value, text);
  }

  static const Field& FindField(const FieldList& fields, std::string_view name) {
    const Field* field = fields.Find(name);
    if (!field) throw FormatError("there is no such field");
    if (field->filler != Field::Filler::Content) throw FormatError("the game sets this field, not content");
    return *field;
  }

  // Elements inside a component's own are its records, called like the field that holds them.
  void FillRecords(Component& component, const FieldList& fields, void* record, const Element& element) {
    std::vector<Element> inner = element.Inner();
    while (!inner.empty()) {
      std::string name = inner.front().Tag();
      // Gathers all elements of one tag, in their order, even when others stand between them: a,
      // b, a gives two items for a and then one for b. FillField needs them together, since it
      // sizes the list by their number.
      auto others = std::stable_partition(inner.begin(), inner.end(),
                                          [&](const Element& e) { return e.Tag() == name; });
      std::vector<Element> items(inner.begin(), others);
      inner.erase(inner.begin(), others);
      items.front().Try(component.Owner(), name,
                        [&] { FillField(component, FindField(fields, name), record, items); });
    }
  }

  void FillField(Component& component, const Field& field, void* record, const std::vector<Element>& items) {
    const ValueType& type = *field.type;
    void* value = field.In(record);
    // A field that is itself one record takes a single element. Several elements, or a field that
    // is a list, go on below.
    if (type.Record() && items.size() == 1)
      return FillRecord(component, *type.Record(), value, items.front());
    if (!type.Element() || !type.Element()->Record()) throw FormatError("this field holds no records");
    links.Note(component, type, value);
    int count = static_cast<int>(items.size());
    // A list that refuses the new size has a fixed one, and the error names the count it holds.
    if (!type.Resize(value, count)) throw FormatError(ToText(type.Count(value)) + " records are needed");
    for (int i = 0; i < count; ++i)
      FillRecord(component, *type.Element()->Record(), type.At(value, i), items[static_cast<size_t>(i)]);
  }

  void FillRecord(Component& component, const FieldList& fields, void* record, const Element& element) {
    element.ForAttributes(component.Owner(), [&](std::string_view name, const std::string& text) {
      Set(component, fields, record, name, text, element);
    });
    // Records may hold records: this leads back through FillField to here, one level deeper each
    // time.
    FillRecords(component, fields, record, element);
  }

  int made = 0;
  std::vector<const Source*> open;  // the templates that are being built, one inside the other
  // Keyed by the object, since a template's root is the very object that its user fills
  // afterwards.
  std::map<const Object*, std::map<std::string, Meaning, std::less<>>> meanings;
};

}  // namespace

std::vector<Object*> BuildScene(const Source& source, Empties empties, bool* isWhole) {
  Builder builder;
  std::vector<Object*> roots = builder.BuildScene(source);
  // Has to wait until all roots are built, as a link in the first may ask for something in the
  // last.
  builder.links.Settle(roots, empties);
  if (isWhole) *isWhole = builder.isWhole;
  return roots;
}

Object* BuildTemplate(const Source& source, Empties empties) {
  Builder builder;
  Object* root = builder.BuildTemplate(source, nullptr);
  builder.links.Settle({root}, empties);
  return root;
}
