/*
 * Describes the fields of a class and carries their values between memory, plain text and JSON. A
 * `FieldList` names the fields, and each refers to a `ValueType` that works on untyped pointers,
 * so a value must always be passed with its own type. `WriteValue` and `ReadValue` choose between
 * held values, records, lists and plain values, and records and lists call them again for what
 * they contain. Wrong input ends in a `FormatError`.
 */
#include "engine/scene/fields.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "engine/base/date.h"
#include "engine/scene/call.h"

// ---- lists

Field& FieldList::Push(const char* name, const ValueType& type, Field::Filler filler) {
  Field field;
  field.name = name;
  field.type = &type;
  field.filler = filler;
  fields.push_back(std::move(field));
  return fields.back();
}

Field& FieldList::Member(const char* name, const void* value, const ValueType& type, Field::Filler filler) {
  Field& field = Push(name, type, filler);
  // `value` must be a member of `sample`, because the distance between the two is what finds the
  // member in other objects.
  field.offset = static_cast<size_t>(static_cast<const char*>(value) - static_cast<char*>(sample));
  // Shares ownership of nothing: it merely points into the sample, which must live as long as the
  // default is used.
  field.stored = std::shared_ptr<const void>(std::shared_ptr<void>(), value);
  return field;
}

const Field* FieldList::Find(std::string_view name) const {
  for (const Field& field : fields)
    if (name == field.name) return &field;
  return nullptr;
}

const Operation* FieldList::FindOperation(std::string_view name) const {
  // A class repeats an operation of its base to replace it.
  for (auto operation = operations.rbegin(); operation != operations.rend(); ++operation)
    if (name == operation->name) return &*operation;
  return nullptr;
}

bool FieldList::HoldsLinks() const {
  // Shared fields do not count, just as copying leaves them out when it turns links.
  return std::any_of(fields.begin(), fields.end(), [](const Field& f) { return !f.IsShared() && f.type->HoldsLinks(); });
}

void FieldList::RestoreShared() const {
  // Puts the value kept in `first` back into each shared field.
  for (const Field& field : fields)
    if (field.IsShared()) field.type->Copy(field.shared, field.first.get());
}

// ---- JSON

namespace {

void WriteValue(std::string& json, const ValueType& type, const void* value, Defaults defaults) {
  // A holder with nothing inside goes on to the lines below and writes itself.
  if (const void* held = type.Inside(const_cast<void*>(value), false)) return WriteValue(json, *type.Held(), held, defaults);
  if (type.Record()) return WriteRecord(json, *type.Record(), value, defaults);
  if (type.Element()) return WriteList(json, type, value, defaults);
  type.Write(json, value);
}

void ReadValue(const ValueType& type, void* value, const Json& json, Defaults defaults) {
  // Null is left to the holder's own type, and anything else goes to the value inside.
  if (type.Held() && !json.IsNull()) return ReadValue(*type.Held(), type.Inside(value, true), json, defaults);
  if (type.Record()) return ReadRecord(*type.Record(), value, json, defaults);
  if (type.Element()) return ReadList(type, value, json, defaults);
  type.Read(value, json);
}

bool IsRead(const Field& field) { return !field.IsShared() && !field.IsReadOnly(); }

}  // namespace

void WriteRecord(std::string& json, const FieldList& fields, const void* record, Defaults defaults) {
  json += '{';
  for (const Field& field : fields.Fields()) {
    if (field.IsShared()) continue;
    const void* value = field.In(record);
    // A field that equals its default is left out. Reading must then use the same mode, which puts
    // the defaults in before it looks at the text.
    if (defaults == Defaults::LeaveOut && field.StoredDefault() && field.type->IsEqual(value, field.StoredDefault()))
      continue;
    // Only the first field follows the opening brace directly, as every written value ends in
    // something else.
    if (json.back() != '{') json += ',';
    Json::AppendText(json, field.name);
    json += ':';
    WriteValue(json, *field.type, value, defaults);
  }
  json += '}';
}

void ReadRecord(const FieldList& fields, void* record, const Json& json, Defaults defaults) {
  if (!json.IsRecord()) throw FormatError("JSON: a record was expected");
  if (defaults == Defaults::LeaveOut) {
    // Without this, a field missing from the text would keep what the record held before, not the
    // default that was left out.
    for (const Field& field : fields.Fields())
      if (IsRead(field) && field.StoredDefault()) field.type->Copy(field.In(record), field.StoredDefault());
  }
  for (const auto& [name, value] : json.Members()) {
    const Field* field = fields.Find(name);
    // Unknown names, shared and read-only fields and nulls are passed over without an error.
    if (!field || !IsRead(*field) || value.IsNull()) continue;
    try {
      void* place = field->In(record);
      ReadValue(*field->type, place, value, defaults);
      field->Written(record, place);
    } catch (const GameError& error) {
      // Names the field in the message. Fields read before it keep their new values.
      throw FormatError(name + ": " + error.what());
    }
  }
}

void MendRecord(const FieldList& fields, void* record) {
  for (const Field& field : fields.Fields()) field.Mend(record);
}

void WriteList(std::string& json, const ValueType& list, const void* value, Defaults defaults) {
  json += '[';
  for (int i = 0, count = list.Count(value); i < count; ++i) {
    if (i > 0) json += ',';
    // Items are written even when they equal a default, since their place in the list counts.
    // Fields inside an item may still be left out.
    WriteValue(json, *list.Element(), list.At(const_cast<void*>(value), i), defaults);
  }
  json += ']';
}

void ReadList(const ValueType& list, void* value, const Json& json, Defaults defaults) {
  if (!json.IsList()) throw FormatError("JSON: a list was expected");
  // A fixed list keeps what the text does not reach.
  list.Resize(value, json.Count());
  // A fixed list of three reads three of five items, and from two items it fills the first two.
  for (int i = 0, count = std::min(json.Count(), list.Count(value)); i < count; ++i)
    ReadValue(*list.Element(), list.At(value, i), json[i], defaults);
}

// ---- value types

template class Values::Number<int>;
template class Values::Number<float>;
template class Values::LinkTo<Object>;
template class Values::ListOf<List<int>>;
template class Values::ListOf<List<float>>;
template class Values::ListOf<List<Ref<Object>>>;

std::string Values::AnyLink::Print(const void* value) const {
  Living* linked = Linked(value);
  if (!linked) return "none";
  // A link leads to an object or a component, so what is not the one is taken for the other. For a
  // component the name of its object is printed.
  if (auto* object = dynamic_cast<Object*>(linked)) return object->FullName();
  return static_cast<Component*>(linked)->Owner().FullName();
}

void Values::AnyLink::Parse(void*, std::string_view text) const { Expected("a link that the scene's loader finds", text); }

bool Values::AnyList::IsEqual(const void* a, const void* b) const {
  int count = Count(a);
  // Comparing the counts first keeps the loop from reaching past the end of `b`.
  if (count != Count(b)) return false;
  for (int i = 0; i < count; ++i)
    if (!Element()->IsEqual(Item(a, i), Item(b, i))) return false;
  return true;
}

std::string Values::AnyList::Print(const void* value) const {
  std::string text;
  for (int i = 0, count = Count(value); i < count; ++i)
    text += (text.empty() ? "" : " ") + Element()->Print(Item(value, i));
  return text;
}

void Values::AnyList::Parse(void* value, std::string_view text) const {
  // Items that contain spaces need semicolons: "1 2 3; 4 5 6" is two vectors, while "1 2 3" is
  // split into three items. A single vector is written "1 2 3;".
  List<std::string> parts = Split(Trim(text), text.find(';') == std::string_view::npos ? ' ' : ';');
  // Drops the empty pieces that double spaces or a closing semicolon leave.
  std::erase_if(parts, [](const std::string& part) { return Trim(part).empty(); });
  // Here a list that cannot take this number of items is an error, unlike in `ReadList`.
  if (!Resize(value, parts.Count())) Expected("another number of items", text);
  for (int i = 0; i < parts.Count(); ++i) Element()->Parse(At(value, i), Trim(parts[i]));
}

void Values::AnyList::Remap(void* value, const LinkMap& map) const {
  for (int i = 0, count = Count(value); i < count; ++i) Element()->Remap(At(value, i), map);
}

bool Values::AnyList::IsEmpty(const void* value) const {
  int count = Count(value);
  for (int i = 0; i < count; ++i)
    if (Element()->IsEmpty(Item(value, i))) return true;
  // One empty item makes the whole list count as empty. A list without items does so only when
  // `refers` is set.
  return count == 0 && refers;
}

namespace {

using Values::Expected;

class BoolType final : public Values::Plain<bool> {
 public:
  std::string Print(const void* value) const override { return *static_cast<const bool*>(value) ? "true" : "false"; }
  void Parse(void* value, std::string_view text) const override {
    // Takes exactly these two words, without spaces around them or capitals.
    if (text != "true" && text != "false") Expected("true or false", text);
    *static_cast<bool*>(value) = text == "true";
  }
  void Write(std::string& json, const void* value) const override { json += Print(value); }
  void Read(void* value, const Json& json) const override { *static_cast<bool*>(value) = json.AsBool(); }
};

class TextType final : public Values::Plain<std::string> {
 public:
  std::string Print(const void* value) const override { return *static_cast<const std::string*>(value); }
  void Parse(void* value, std::string_view text) const override { *static_cast<std::string*>(value) = text; }
  void Write(std::string& json, const void* value) const override { Json::AppendText(json, *static_cast<const std::string*>(value)); }
  void Read(void* value, const Json& json) const override { *static_cast<std::string*>(value) = json.AsText(); }
};

// Types of a few numbers: "1 2 3", [1,2,3].
template <class T, int Count>
class Numbers : public Values::Plain<T> {
 public:
  std::string Print(const void* value) const override {
    float numbers[Count];
    Take(*static_cast<const T*>(value), numbers);
    std::string text;
    // `Write` turns the spaces into commas, so nothing but single spaces may stand between the
    // numbers: "1 2 3" becomes [1,2,3].
    for (float number : numbers) text += (text.empty() ? "" : " ") + ToText(number);
    return text;
  }
  void Parse(void* value, std::string_view text) const override {
    float numbers[Count];
    int count = 0;
    for (auto part : text | std::views::split(' ')) {
      if (part.empty()) continue;
      auto number = ParseFloat({part.begin(), part.end()});
      // The count is tested before the number is stored, so a number too many cannot run past the
      // array.
      if (!number || count == Count) Expected((ToText(Count) + " numbers").c_str(), text);
      numbers[count++] = *number;
    }
    // Too few numbers are an error as well. The value is set after this, so bad text leaves it as
    // it was.
    if (count != Count) Expected((ToText(Count) + " numbers").c_str(), text);
    *static_cast<T*>(value) = Make(numbers);
  }
  void Write(std::string& json, const void* value) const override { json += '[' + ReplaceAll(Print(value), " ", ",") + ']'; }
  void Read(void* value, const Json& json) const override {
    // The number of items must match exactly, unlike in a list, where a shorter text is accepted.
    if (json.Count() != Count) throw FormatError("JSON: " + ToText(Count) + " numbers were expected");
    float numbers[Count];
    for (int i = 0; i < Count; ++i) numbers[i] = static_cast<float>(json[i].AsReal());
    *static_cast<T*>(value) = Make(numbers);
  }

 protected:
  virtual void Take(const T& value, float* numbers) const = 0;
  virtual T Make(const float* numbers) const = 0;
};

class Vector2Type final : public Numbers<Vec2, 2> {
  void Take(const Vec2& v, float* n) const override { n[0] = v.x, n[1] = v.y; }
  Vec2 Make(const float* n) const override { return {n[0], n[1]}; }
};

class Vector3Type final : public Numbers<Vec3, 3> {
  void Take(const Vec3& v, float* n) const override { n[0] = v.x, n[1] = v.y, n[2] = v.z; }
  Vec3 Make(const float* n) const override { return {n[0], n[1], n[2]}; }
};

class RectangleType final : public Numbers<Rect, 4> {
  // The corner and then the size, not two corners: "1 2 3 4" starts at (1, 2) and is 3 wide and 4
  // high.
  void Take(const Rect& r, float* n) const override { n[0] = r.min.x, n[1] = r.min.y, n[2] = r.size.x, n[3] = r.size.y; }
  Rect Make(const float* n) const override { return {{n[0], n[1]}, {n[2], n[3]}}; }
};

class TurnType final : public Numbers<Quat, 3> {
  void Take(const Quat& q, float* n) const override {
    // Written as three angles, which people can edit. Different angles can mean the same rotation,
    // so those read back may differ from those that were typed.
    Vec3 angles = q.ToEuler();
    n[0] = angles.x, n[1] = angles.y, n[2] = angles.z;
  }
  Quat Make(const float* n) const override { return Quat::FromEuler({n[0], n[1], n[2]}); }
};

class ColourType final : public Values::Plain<Color> {
 public:
  std::string Print(const void* value) const override { return PrintColor(*static_cast<const Color*>(value)); }
  void Parse(void* value, std::string_view text) const override {
    auto color = ParseColor(text);
    if (!color) Expected("a colour such as #RRGGBB, #RRGGBBAA or red", text);
    *static_cast<Color*>(value) = *color;
  }
  void Write(std::string& json, const void* value) const override { Json::AppendText(json, Print(value)); }
  // JSON holds the same text that `Parse` takes, so both ways share one check and one message.
  void Read(void* value, const Json& json) const override { Parse(value, json.AsText()); }
};

class DateType final : public Values::Plain<Date> {
 public:
  std::string Print(const void* value) const override { return static_cast<const Date*>(value)->Print(); }
  void Parse(void* value, std::string_view text) const override {
    auto date = Date::Parse(text);
    // `Expected` throws, so the date below is there to be taken.
    if (!date) Expected("a date such as 2030-05-01T12:00:00Z", text);
    *static_cast<Date*>(value) = *date;
  }
  void Write(std::string& json, const void* value) const override { Json::AppendText(json, Print(value)); }
  void Read(void* value, const Json& json) const override { Parse(value, json.AsText()); }
};

class TimeSpanType final : public Values::Plain<TimeSpan> {
 public:
  std::string Print(const void* value) const override { return static_cast<const TimeSpan*>(value)->Print(); }
  void Parse(void* value, std::string_view text) const override {
    auto span = TimeSpan::Parse(text);
    if (!span) Expected("a time such as 1.12:30:00", text);
    *static_cast<TimeSpan*>(value) = *span;
  }
  void Write(std::string& json, const void* value) const override { Json::AppendText(json, Print(value)); }
  void Read(void* value, const Json& json) const override { Parse(value, json.AsText()); }
};

}  // namespace

void Values::Expected(const char* what, std::string_view text) {
  // Must not return: the callers go on to use the result whose absence brought them here.
  throw FormatError(std::string(what) + " was expected instead of \"" + std::string(text) + "\"");
}

template <class T>
static const ValueType& Single() {
  // Made at the first call, so fields can be listed while other static objects are still being set
  // up, in whatever order. There is one object for each type, and its address stays valid for the
  // fields that point at it.
  static const T type;
  return type;
}

const ValueType& Values::Bool() { return Single<BoolType>(); }
const ValueType& Values::Text() { return Single<TextType>(); }
const ValueType& Values::Vector2() { return Single<Vector2Type>(); }
const ValueType& Values::Vector3() { return Single<Vector3Type>(); }
const ValueType& Values::Rectangle() { return Single<RectangleType>(); }
const ValueType& Values::Turn() { return Single<TurnType>(); }
const ValueType& Values::Colour() { return Single<ColourType>(); }
const ValueType& Values::Custom<Date>::Get() { return Single<DateType>(); }
const ValueType& Values::Custom<TimeSpan>::Get() { return Single<TimeSpanType>(); }
