/*
 * Collects what content says of links and calls while objects are being made, and resolves it in
 * Settle, when names can be looked up from the finished roots. Add opens a part for a component
 * and must come before Note or Ask, which look that part up. Settle grants the written wishes
 * first, then wires by field name the references that content left unmentioned, and on request
 * reports what is still empty. Values are known by their address, so they must not move between
 * Ask and Settle.
 */
#include "engine/content/links.h"

#include "engine/content/names.h"
#include "engine/scene/call.h"
#include "engine/scene/fields.h"

namespace {

bool IsReference(const ValueType& type) {
  return type.IsLink() || (type.Element() && type.Element()->IsLink());
}

// Grants the wishes of one component.
class Granting {
 public:
  Granting(const NameMap& names, Component& component)
      : names(names), component(component), object(component.Owner()) {}

  void Grant(void* value, const ValueType& type, std::string_view text) const {
    if (std::vector<Call>* calls = type.Calls(value)) {
      // The text replaces the calls that the value had, it does not add to them.
      calls->clear();
      for (const std::string& part : SplitCalls(text)) calls->push_back(FindCall(part));
    } else if (type.IsLink()) {
      Connect(value, type, text);
    } else {
      List<std::string> links = Split(text, ' ');
      // Two spaces in a row would otherwise count as an empty link and make the list too long.
      std::erase(links, "");
      if (!type.Resize(value, links.Count())) Values::Expected("another number of links", text);
      for (int i = 0; i < links.Count(); ++i) Connect(type.At(value, i), *type.Element(), links[i]);
    }
  }

  // The nearest object of the field's own name.
  void Wire(const Field& field) const {
    void* value = field.In(&component);
    if (field.type->IsLink()) {
      // Nobody wrote this link, so neither a missing object nor one that Link refuses is a mistake
      // here; ReportEmpties may still tell of the empty field.
      if (Object* found = names.Find(object, field.name)) field.type->Link(value, found);
      return;
    }
    std::vector<Object*> row = names.FindRow(object, field.name);
    if (row.empty()) return;
    int count = static_cast<int>(row.size());
    // Resize refuses a length that the field cannot take. The row was found by name alone, so the
    // message tells which row was meant.
    if (!field.type->Resize(value, count))
      throw FormatError("has another length than the row " + row[0]->Name() + "...");
    for (int i = 0; i < count; ++i)
      field.type->Element()->Link(field.type->At(value, i), row[static_cast<size_t>(i)]);
  }

 private:
  // The link must not be empty, as front() is read at once: Connect returns before that, and
  // FindCall reads no empty constant.
  Object* FindLinked(std::string_view link) const {
    if (link.front() != '#') Values::Expected("a link such as #Name or #Parent/Name", link);
    Object* found = names.Find(object, link.substr(1));
    if (!found) throw FormatError("there is no " + std::string(link));
    return found;
  }

  void Connect(void* value, const ValueType& type, std::string_view link) const {
    // An empty text is a way to say "no link": Ask has noted the value, so it is neither wired by
    // name nor reported as empty.
    if (link.empty()) return;
    Object* found = FindLinked(link);
    if (!type.Link(value, found)) throw FormatError(found->FullName() + " has no " + type.LinkedClass());
  }

  // At each ";" outside of brackets.
  static List<std::string> SplitCalls(std::string_view text) {
    List<std::string> parts;
    size_t start = 0;
    // The loop runs one step past the text, which closes the last part without a ";". "A.X(1;2);
    // B.Y" gives "A.X(1;2)" and "B.Y", because the first ";" is met at depth 1.
    for (size_t i = 0, depth = 0; i <= text.size(); ++i) {
      if (i < text.size() && text[i] == '(') ++depth;
      // The depth is unsigned, so a stray ")" must not take it below zero.
      if (i < text.size() && text[i] == ')' && depth > 0) --depth;
      if (i < text.size() && (text[i] != ';' || depth > 0)) continue;
      std::string_view part = Trim(text.substr(start, i - start));
      if (!part.empty()) parts.emplace_back(part);
      start = i + 1;
    }
    return parts;
  }

  // "UI_Hold.SelectAmount(1)"
  Call FindCall(std::string_view text) const {
    size_t dot = text.find('.'), bracket = text.find('(');
    bool hasConstant = bracket != std::string_view::npos;
    // A dot behind the bracket belongs to the constant: "Open(1.5)" names no class and is refused.
    // Without a bracket the position is npos, and no dot lies beyond that.
    if (dot == std::string_view::npos || dot > bracket || (hasConstant && text.back() != ')'))
      Values::Expected("a call such as Class.Operation or Class.Operation(1)", text);
    // In "UI_Hold.SelectAmount(1)" the dot is at 7 and the bracket at 20, so the name has 20 - 7 -
    // 1 = 12 characters. The constant then takes 23 - 20 - 2 = 1 character from 21 on.
    std::string className(text.substr(0, dot)),
        name(text.substr(dot + 1, hasConstant ? bracket - dot - 1 : bracket));

    const ComponentType* type = ComponentType::Find(className);
    if (!type) throw FormatError("there is no component class " + className);
    Component* target = names.Find(object, *type);
    if (!target) throw FormatError("there is no " + className + " near");
    const Operation* operation = target->Type().Fields().FindOperation(name);
    if (!operation) throw FormatError(className + " has no operation " + name);
    std::string_view constant = hasConstant ? Trim(text.substr(bracket + 1, text.size() - bracket - 2)) : "";
    // Empty brackets mean the same as none: the call carries an empty Argument.
    return {target, *operation, constant.empty() ? Argument() : ReadConstant(*operation, constant)};
  }

  Argument ReadConstant(const Operation& operation, std::string_view text) const {
    if (!operation.takes) throw FormatError(std::string(operation.name) + " takes no value");
    // A constant for an operation that takes a link is written as "#Name" and looked up from this
    // component's object, not read as a value.
    if (operation.takes->IsLink()) return Ref<Object>(FindLinked(text));
    return operation.read(text);
  }

  const NameMap& names;
  Component& component;
  Object& object;
};

}  // namespace

void Links::Add(Component& component, const Element& element) {
  // Adding a component again changes nothing: its part keeps the first element, and `places` keeps
  // the index of that part.
  if (places.try_emplace(&component, parts.size()).second) parts.push_back({&component, element, {}, {}});
}

// Drops what was said of the value and the wishes for it, so that no address is left that Settle
// would write to after a list has let its items go.
void Links::Forget(Part& part, const ValueType& type, void* value) {
  std::erase(part.said, value);
  std::erase_if(part.wishes, [value](const Wish& wish) { return wish.value == value; });
  // What stands inside goes too: a list is about to lose its items.
  if (!type.HoldsLinks()) return;
  if (type.Record())
    for (const Field& field : type.Record()->Fields()) Forget(part, *field.type, field.In(value));
  if (type.Element())
    for (int i = 0; i < type.Count(value); ++i) Forget(part, *type.Element(), type.At(value, i));
}

void Links::Note(Component& component, const ValueType& type, void* value) {
  Part& part = Of(component);
  // Must run while the list still has its old items, as Forget walks through them to find their
  // addresses.
  Forget(part, type, value);
  part.said.push_back(value);
}

void Links::Ask(Component& component, const Field& field, void* value, std::string text,
                const Element& element) {
  // Noting first removes an earlier wish for the same value, so the last text given is the one
  // that is granted.
  Note(component, *field.type, value);
  Of(component).wishes.push_back({&field, value, std::move(text), element});
}

bool Links::IsAskedFor(const ValueType& type, void* value) { return IsReference(type) || type.Calls(value); }

void Links::Settle(const std::vector<Object*>& roots, Empties empties) {
  NameMap names(roots);
  for (Part& part : parts) {
    Settle(part, names);
    // Empties are looked for only after this part is settled, when written links and wired names
    // are in place.
    if (empties == Empties::Report) ReportEmpties(part, part.component->Type().Fields(), part.component, "");
  }
}

void Links::Settle(Part& part, const NameMap& names) {
  Granting granting(names, *part.component);
  for (const Wish& wish : part.wishes)
    wish.element.Try(part.component->Owner(), wish.field->name,
                     [&] { granting.Grant(wish.value, *wish.field->type, wish.text); });
  for (const Field& field : part.component->Type().Fields().Fields()) {
    // Only the component's own fields are wired by name; references inside records or lists of
    // records are filled by wishes alone.
    if (field.filler != Field::Filler::Content || !IsReference(*field.type) ||
        part.Says(field.In(part.component)))
      continue;
    try {
      granting.Wire(field);
    } catch (const GameError& error) {
      // What may stay empty does so in doubt.
      if (field.IsOptional()) continue;
      part.element.Report(&part.component->Owner(), std::string(field.name) + ": " + error.what());
      // Marked as said, so that ReportEmpties does not tell of the same field a second time.
      part.said.push_back(field.In(part.component));
    }
  }
}

void Links::ReportEmpties(const Part& part, const FieldList& fields, void* record, const std::string& path) {
  for (const Field& field : fields.Fields()) {
    // An optional record is passed over with all that is in it.
    if (field.filler != Field::Filler::Content || field.IsOptional()) continue;
    void* value = field.In(record);
    const ValueType& type = *field.type;
    if (type.Record()) {
      ReportEmpties(part, *type.Record(), value, path + field.name + ".");
    } else if (type.Element() && type.Element()->Record()) {
      // The path grows on the way down: an empty `icon` in the third item of `goods` is told as
      // "Class.goods[2].icon is empty". A list without items reports nothing.
      for (int i = 0; i < type.Count(value); ++i)
        ReportEmpties(part, *type.Element()->Record(), type.At(value, i),
                      path + field.name + "[" + ToText(i) + "].");
    } else if (type.IsEmpty(value) && !part.Says(value)) {
      part.element.Report(&part.component->Owner(),
                          std::string(part.component->Type().Name()) + "." + path + field.name + " is empty");
    }
  }
}
