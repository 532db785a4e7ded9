#pragma once

#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/base/text.h"
#include "engine/data/json.h"
#include "engine/scene/object.h"

// Field lists: each component class and each saved record names its fields once, in order. The list serves the
// loading of scenes, the copying of templates, JSON, the content check, and `drive`. Include this file in .cpp files
// only.

class Call;
class Date;
class FieldList;
class TimeSpan;
class ValueType;

// Where a copied tree's own parts have gone.
class LinkMap {
 public:
  // The counterpart of what belongs to the copied tree, else the thing itself.
  virtual Object* Counterpart(Object* linked) const = 0;
  virtual Component* Counterpart(Component* linked) const = 0;

 protected:
  ~LinkMap() = default;
};

// Between what a number has to lie.
struct Limits {
  float low = -std::numeric_limits<float>::infinity();
  float high = std::numeric_limits<float>::infinity();

  template <class T>
  T Keep(T number) const {
    return number < low ? static_cast<T>(low) : number > high ? static_cast<T>(high) : number;
  }
};

// How values of one C++ type are copied, shown, read and stored.
class ValueType {
 public:
  virtual ~ValueType() = default;

  virtual void Copy(void* to, const void* from) const = 0;
  virtual bool IsEqual(const void* a, const void* b) const = 0;
  // As an attribute shows it.
  virtual std::string Print(const void* value) const = 0;
  // A FormatError says what was expected.
  virtual void Parse(void* value, std::string_view text) const = 0;
  virtual void Write(std::string& json, const void* value) const = 0;
  virtual void Read(void* value, const Json& json) const = 0;
  // A number comes back within its limits, and a record that can check itself does so.
  virtual void Mend(void*, const Limits&) const {}

  // For links to scene objects and components. `Link` is false when the object has no such component.
  virtual bool IsLink() const { return false; }
  virtual Living* Linked(const void*) const { return nullptr; }
  virtual bool Link(void*, Object*) const { return false; }
  virtual const char* LinkedClass() const { return ""; }
  virtual bool HoldsLinks() const { return IsLink(); }
  virtual void Remap(void*, const LinkMap&) const {}
  // Whether it refers to something, but does not yet say to what.
  virtual bool IsEmpty(const void*) const { return false; }

  // For lists.
  virtual const ValueType* Element() const { return nullptr; }
  virtual int Count(const void*) const { return 0; }
  virtual void* At(void*, int) const { return nullptr; }
  // False when the length is fixed and another one.
  virtual bool Resize(void*, int) const { return false; }

  // For what may be missing: the type of what it holds, and that itself. None when it is missing, unless it is to
  // be made.
  virtual const ValueType* Held() const { return nullptr; }
  virtual void* Inside(void*, bool /*make*/) const { return nullptr; }

  // For records.
  virtual const FieldList* Record() const { return nullptr; }
  // For what content binds to operations: the calls that an attribute names are put here.
  virtual std::vector<Call>* Calls(void*) const { return nullptr; }
};

template <class T>
const ValueType& ValueTypeOf();

namespace Values {

struct Other {
  static constexpr bool Link = false, Asset = false, List = false, Maybe = false;
};
template <class T>
struct Is : Other {};
template <class T>
struct Is<Ref<T>> : Other {
  using Target = T;
  static constexpr bool Link = true;
};
template <class T>
struct Is<::Asset<T>> : Other {
  using Target = T;
  static constexpr bool Asset = true;
};
template <class T>
struct Is<::List<T>> : Other {
  static constexpr bool List = true;
};
template <class T>
struct Is<std::vector<T>> : Other {
  static constexpr bool List = true;
};
template <class T, int N>
struct Is<Array<T, N>> : Other {
  static constexpr bool List = true;
};
template <class T>
struct Is<std::optional<T>> : Other {
  static constexpr bool Maybe = true;
};

}  // namespace Values

// A constant that content gives an operation, or the value that a control raises.
struct Argument {
  enum class Kind { None, Number, Text, Link } kind = Kind::None;
  double number = 0;
  std::string text;
  Ref<Object> object;

  Argument() = default;
  Argument(double value) : kind(Kind::Number), number(value) {}
  Argument(std::string value) : kind(Kind::Text), text(std::move(value)) {}
  Argument(Ref<Object> value) : kind(Kind::Link), object(value) {}

  template <class T>
  T As() const {
    if constexpr (std::is_same_v<T, Ref<Object>>)
      return object;
    else if constexpr (Values::Is<T>::Link)
      return object ? object->Get<typename Values::Is<T>::Target>() : nullptr;
    else if constexpr (std::is_constructible_v<T, std::string> && !std::is_arithmetic_v<T>)
      return T(text);
    else
      return static_cast<T>(number);
  }
};

// A method that content can bind to a control and `drive` can call.
struct Operation {
  const char* name;
  std::function<void(Component*, const Argument&)> run;
  const ValueType* takes = nullptr;  // none when it needs no value
  // The value that a text stands for; a FormatError says what was expected. Links are for the scene's loader.
  Argument (*read)(std::string_view text) = nullptr;
};

class Field {
 public:
  // Who fills it: content (wired by name, checked), the game (copied, stored and printed), or nobody: a value that
  // all instances share.
  enum class Filler { Content, Game, Shared };

  const char* name;
  const ValueType* type;
  Filler filler;

  // Content may leave it empty.
  Field& Optional() { return optional = true, *this; }
  // Written, never read back.
  Field& ReadOnly() { return readOnly = true, *this; }
  // What a stored form may leave out; without this, the value of a new instance.
  template <class T>
  Field& Default(T value) {
    auto kept = std::make_shared<T>(std::move(value));
    stored = std::shared_ptr<const void>(kept, kept.get());
    return *this;
  }

  // No stored form leaves it out.
  Field& NoDefault() { return stored = nullptr, *this; }
  // What MendRecord brings it back to.
  Field& Within(float low, float high) { return limits = {low, high}, *this; }
  Field& AtLeast(float low) { return limits.low = low, *this; }

  bool IsOptional() const { return optional; }
  bool IsReadOnly() const { return readOnly; }
  bool IsShared() const { return filler == Filler::Shared; }
  bool IsComputed() const { return static_cast<bool>(compute); }
  void* In(void* instance) const {
    if (compute) return compute(instance);
    return IsShared() ? shared : static_cast<char*>(instance) + offset;
  }
  const void* In(const void* instance) const { return In(const_cast<void*>(instance)); }
  // After writing to what In gave: a property hands the value to its setter.
  void Written(void* instance, const void* value) const {
    if (setter) setter(instance, value);
  }
  const void* StoredDefault() const { return stored.get(); }
  void Mend(void* instance) const {
    if (!compute) type->Mend(In(instance), limits);
  }

 private:
  friend class FieldList;

  size_t offset = 0;
  void* shared = nullptr;
  std::function<void*(const void* instance)> compute;
  std::function<void(void* instance, const void* value)> setter;
  Limits limits;
  bool optional = false;
  bool readOnly = false;
  std::shared_ptr<const void> stored;  // the default
  std::shared_ptr<void> first;         // of a shared value: what it was at the start
};

class FieldList {
 public:
  // `sample` is an instance that nothing else uses: it gives places and defaults.
  explicit FieldList(void* sample) : sample(sample) {}

  // With a type of its own where content shall write the value in other words.
  template <class C, class T>
  Field& Content(const char* name, T C::*member, const ValueType& type = ValueTypeOf<T>()) {
    return Member(name, &(static_cast<C*>(sample)->*member), type, Field::Filler::Content);
  }
  // One value of a struct that the class holds.
  template <class C, class H, class S, class T>
  Field& Content(const char* name, H C::*holder, T S::*member, const ValueType& type = ValueTypeOf<T>()) {
    return Member(name, &(static_cast<C*>(sample)->*holder.*member), type, Field::Filler::Content);
  }
  template <class C, class T>
  Field& Game(const char* name, T C::*member) {
    return Member(name, &(static_cast<C*>(sample)->*member), ValueTypeOf<T>(), Field::Filler::Game);
  }
  template <class T>
  Field& Shared(const char* name, T* value) {
    Field& field = Push(name, ValueTypeOf<T>(), Field::Filler::Shared);
    field.shared = value;
    field.first = std::make_shared<T>(*value);
    return field;
  }

  // What a method tells is stored and printed, and never set.
  template <class C, class T>
  Field& Computed(const char* name, T (C::*method)() const) {
    Field& field = Push(name, ValueTypeOf<T>(), Field::Filler::Game);
    field.compute = [method](const void* instance) {
      static T told;
      told = (static_cast<const C*>(instance)->*method)();
      return &told;
    };
    return field.ReadOnly();
  }
  // The same, and read back through another method.
  template <class C, class T>
  Field& Property(const char* name, T (C::*get)() const, void (C::*set)(T)) {
    Field& field = Computed(name, get);
    field.readOnly = false;
    field.setter = [set](void* instance, const void* value) {
      (static_cast<C*>(instance)->*set)(*static_cast<const T*>(value));
    };
    return field;
  }

  template <class R, class C>
  void Operation(const char* name, R (C::*method)()) {
    operations.push_back({name, [method](Component* c, const Argument&) { (static_cast<C*>(c)->*method)(); }});
  }
  template <class R, class C, class A>
  void Operation(const char* name, R (C::*method)(A)) {
    using Value = std::remove_cvref_t<A>;
    auto run = [method](Component* c, const Argument& a) { (static_cast<C*>(c)->*method)(a.As<Value>()); };
    operations.push_back({name, run, &ValueTypeOf<Value>(), &ReadArgument<Value>});
  }
  template <class R>
  void Operation(const char* name, R (*function)()) {
    operations.push_back({name, [function](Component*, const Argument&) { function(); }});
  }
  template <class R, class A>
  void Operation(const char* name, R (*function)(A)) {
    using Value = std::remove_cvref_t<A>;
    auto run = [function](Component*, const Argument& a) { function(a.As<Value>()); };
    operations.push_back({name, run, &ValueTypeOf<Value>(), &ReadArgument<Value>});
  }

  const std::vector<Field>& Fields() const { return fields; }
  const Field* Find(std::string_view name) const;
  const ::Operation* FindOperation(std::string_view name) const;
  const void* Sample() const { return sample; }
  bool HoldsLinks() const;
  // Shared values as they were when the program started.
  void RestoreShared() const;

 private:
  template <class T>
  static Argument ReadArgument(std::string_view text) {
    T value{};
    ValueTypeOf<T>().Parse(&value, text);
    if constexpr (std::is_same_v<T, std::string>)
      return value;
    else if constexpr (Values::Is<T>::Link)
      return {};
    else
      return static_cast<double>(value);
  }

  // One of the sample's.
  Field& Member(const char* name, const void* value, const ValueType& type, Field::Filler filler);
  Field& Push(const char* name, const ValueType& type, Field::Filler filler);

  void* sample;
  std::vector<Field> fields;
  std::vector<::Operation> operations;
};

// The fields of a record: a plain struct with a static function `Fields(FieldList&)`.
template <class R>
const FieldList& RecordFields() {
  static R sample;
  static const FieldList list = [] {
    FieldList made(&sample);
    R::Fields(made);
    return made;
  }();
  return list;
}

// ---- JSON of records: members in the order of the list. Reading fills nested records in place and replaces lists;
// members that the text lacks, or holds as null, keep their value, and unknown ones are passed over.

// Left out in a whole tree of records, defaults come back only when it is read the same way.
enum class Defaults { Write, LeaveOut };

void WriteRecord(std::string& json, const FieldList& fields, const void* record, Defaults defaults = Defaults::Write);
void ReadRecord(const FieldList& fields, void* record, const Json& json, Defaults defaults = Defaults::Write);
// Every field comes back within its limits.
void MendRecord(const FieldList& fields, void* record);
// Writing and reading lists.
void WriteList(std::string& json, const ValueType& list, const void* value, Defaults defaults = Defaults::Write);
void ReadList(const ValueType& list, void* value, const Json& json, Defaults defaults = Defaults::Write);

template <class R>
std::string ToJson(const R& record, Defaults defaults = Defaults::Write) {
  std::string json;
  WriteRecord(json, RecordFields<R>(), &record, defaults);
  return json;
}
template <class R>
void FromJson(R& record, const Json& json, Defaults defaults = Defaults::Write) {
  ReadRecord(RecordFields<R>(), &record, json, defaults);
}

// ---- the value types

// Names of an enumeration's values, for content: specialise it beside the enumeration. Without names, content writes
// the number. JSON always holds the number.
template <class E>
struct EnumNames {
  static constexpr std::pair<const char*, E> values[] = {{"", E{}}};
};

namespace Values {

[[noreturn]] void Expected(const char* what, std::string_view text);
const ValueType& Bool();
const ValueType& Text();
const ValueType& Vector2();
const ValueType& Vector3();
const ValueType& Rectangle();  // left bottom width height
const ValueType& Turn();  // as Euler angles in degrees
const ValueType& Colour();  // a name, #RRGGBB or #RRGGBBAA
const ValueType& CallList();

template <class T>
class Plain : public ValueType {
 public:
  void Copy(void* to, const void* from) const override { *static_cast<T*>(to) = *static_cast<const T*>(from); }
  bool IsEqual(const void* a, const void* b) const override { return *static_cast<const T*>(a) == *static_cast<const T*>(b); }
};

template <class T>
class Number final : public Plain<T> {
 public:
  std::string Print(const void* value) const override {
    if constexpr (std::is_floating_point_v<T>)
      return ToText(*static_cast<const T*>(value));
    else
      return ToText(static_cast<long long>(*static_cast<const T*>(value)));
  }
  void Parse(void* value, std::string_view text) const override {
    if constexpr (std::is_floating_point_v<T>) {
      auto number = ParseDouble(text);
      if (!number) Expected("a number", text);
      *static_cast<T*>(value) = static_cast<T>(*number);
    } else {
      auto number = ParseLong(text);
      if (!number || static_cast<long long>(static_cast<T>(*number)) != *number) Expected("a whole number", text);
      *static_cast<T*>(value) = static_cast<T>(*number);
    }
  }
  void Write(std::string& json, const void* value) const override {
    if constexpr (std::is_floating_point_v<T>)
      Json::AppendNumber(json, *static_cast<const T*>(value));
    else
      json += Print(value);
  }
  void Read(void* value, const Json& json) const override {
    if constexpr (std::is_floating_point_v<T>) {
      *static_cast<T*>(value) = static_cast<T>(json.AsReal());
    } else {
      long long number = json.AsLong();
      if (static_cast<long long>(static_cast<T>(number)) != number) throw OverflowError("JSON: " + ToText(number) + " is too large");
      *static_cast<T*>(value) = static_cast<T>(number);
    }
  }
  void Mend(void* value, const Limits& limits) const override {
    *static_cast<T*>(value) = limits.Keep(*static_cast<T*>(value));
  }
};

template <class E>
class Enum final : public Plain<E> {
 public:
  std::string Print(const void* value) const override {
    for (auto& [name, known] : EnumNames<E>::values)
      if (*name && known == *static_cast<const E*>(value)) return name;
    return ToText(static_cast<int>(*static_cast<const E*>(value)));
  }
  void Parse(void* value, std::string_view text) const override {
    for (auto& [name, known] : EnumNames<E>::values)
      if (*name && text == name) {
        *static_cast<E*>(value) = known;
        return;
      }
    auto number = ParseInt(text);
    if (!number) {
      std::string names = "one of";
      for (auto& [name, known] : EnumNames<E>::values) names += std::string(" ") + name;
      Expected(names.c_str(), text);
    }
    *static_cast<E*>(value) = static_cast<E>(*number);
  }
  void Write(std::string& json, const void* value) const override { json += ToText(static_cast<int>(*static_cast<const E*>(value))); }
  void Read(void* value, const Json& json) const override { *static_cast<E*>(value) = static_cast<E>(json.AsInt()); }
};

// A link to a scene object or component. Content writes a path, the loader finds the object.
class AnyLink : public ValueType {
 public:
  std::string Print(const void* value) const override;
  void Parse(void* value, std::string_view text) const override;
  void Write(std::string& json, const void*) const override { json += "null"; }
  void Read(void*, const Json&) const override {}
  bool IsLink() const override { return true; }
  bool IsEmpty(const void* value) const override { return !Linked(value); }
};

template <class T>
class LinkTo final : public AnyLink {
  static Ref<T>& Of(const void* value) { return *static_cast<Ref<T>*>(const_cast<void*>(value)); }

 public:
  void Copy(void* to, const void* from) const override { Of(to) = Of(from); }
  bool IsEqual(const void* a, const void* b) const override { return Of(a) == Of(b); }
  Living* Linked(const void* value) const override { return Of(value).Get(); }
  bool Link(void* value, Object* object) const override {
    if (!object) return Of(value) = nullptr, true;
    if constexpr (std::is_same_v<T, Object>)
      Of(value) = object;
    else
      Of(value) = object->Get<T>();
    return static_cast<bool>(Of(value));
  }
  const char* LinkedClass() const override {
    if constexpr (std::is_same_v<T, Object>)
      return "object";
    else
      return TypeOf<T>().Name();
  }
  void Remap(void* value, const LinkMap& map) const override {
    if (T* linked = Of(value).Get()) Of(value) = static_cast<T*>(map.Counterpart(linked));
  }
};

// Items are separated by blanks, or by ";" where one stands.
class AnyList : public ValueType {
 public:
  // `refers`: its items are links or assets, and a list without any still has to be filled.
  explicit AnyList(bool refers) : refers(refers) {}

  bool IsEqual(const void* a, const void* b) const override;
  std::string Print(const void* value) const override;
  void Parse(void* value, std::string_view text) const override;
  void Write(std::string& json, const void* value) const override { WriteList(json, *this, value); }
  void Read(void* value, const Json& json) const override { ReadList(*this, value, json); }
  bool HoldsLinks() const override { return Element()->HoldsLinks(); }
  void Remap(void* value, const LinkMap& map) const override;
  bool IsEmpty(const void* value) const override;

 private:
  const void* Item(const void* value, int i) const { return At(const_cast<void*>(value), i); }

  bool refers;
};

template <class L>
class ListOf final : public AnyList {
  using T = typename L::value_type;

 public:
  ListOf() : AnyList(Is<T>::Link || Is<T>::Asset) {}

  void Copy(void* to, const void* from) const override {
    L& list = *static_cast<L*>(to) = *static_cast<const L*>(from);
    // Assigning may share what an item's own copy does not.
    if constexpr (!std::is_trivially_copyable_v<T>)
      for (size_t i = 0; i < list.size(); ++i) Element()->Copy(list.data() + i, static_cast<const L*>(from)->data() + i);
  }
  const ValueType* Element() const override { return &ValueTypeOf<T>(); }
  int Count(const void* value) const override { return static_cast<int>(static_cast<const L*>(value)->size()); }
  void* At(void* value, int i) const override { return &(*static_cast<L*>(value))[i]; }
  bool Resize(void* value, int count) const override {
    if constexpr (requires(L& list) { list.resize(1); }) {
      static_cast<L*>(value)->clear();
      static_cast<L*>(value)->resize(static_cast<size_t>(count));
      return true;
    } else {
      return count == Count(value);
    }
  }
};

template <class R>
class RecordOf final : public ValueType {
 public:
  void Copy(void* to, const void* from) const override {
    *static_cast<R*>(to) = *static_cast<const R*>(from);
    if constexpr (!std::is_trivially_copyable_v<R>)
      for (const Field& field : RecordFields<R>().Fields())
        if (!field.IsShared() && !field.IsComputed()) field.type->Copy(field.In(to), field.In(from));
  }
  bool IsEqual(const void* a, const void* b) const override {
    for (const Field& field : RecordFields<R>().Fields())
      if (!field.IsShared() && !field.type->IsEqual(field.In(a), field.In(b))) return false;
    return true;
  }
  std::string Print(const void* value) const override {
    std::string json;
    Write(json, value);
    return json;
  }
  void Parse(void* value, std::string_view text) const override { Read(value, Json::Parse(text)); }
  void Write(std::string& json, const void* value) const override { WriteRecord(json, RecordFields<R>(), value); }
  void Read(void* value, const Json& json) const override { ReadRecord(RecordFields<R>(), value, json); }
  bool HoldsLinks() const override { return RecordFields<R>().HoldsLinks(); }
  void Remap(void* value, const LinkMap& map) const override {
    for (const Field& field : RecordFields<R>().Fields())
      if (!field.IsShared()) field.type->Remap(field.In(value), map);
  }
  void Mend(void* value, const Limits&) const override {
    if constexpr (requires(R& record) { record.CheckValues(); }) static_cast<R*>(value)->CheckValues();
  }
  const FieldList* Record() const override { return &RecordFields<R>(); }
};

// A value that may be missing: "none" in content, null in JSON.
template <class T>
class Maybe final : public ValueType {
  static std::optional<T>& Of(const void* value) { return *static_cast<std::optional<T>*>(const_cast<void*>(value)); }

 public:
  void Copy(void* to, const void* from) const override {
    if (!Of(from)) return Of(to).reset();
    Held()->Copy(Inside(to, true), &*Of(from));
  }
  bool IsEqual(const void* a, const void* b) const override {
    return Of(a) && Of(b) ? Held()->IsEqual(&*Of(a), &*Of(b)) : !Of(a) && !Of(b);
  }
  std::string Print(const void* value) const override { return Of(value) ? Held()->Print(&*Of(value)) : "none"; }
  void Parse(void* value, std::string_view text) const override {
    if (text == "none") return Of(value).reset();
    Held()->Parse(Inside(value, true), text);
  }
  void Write(std::string& json, const void* value) const override {
    if (Of(value)) return Held()->Write(json, &*Of(value));
    json += "null";
  }
  void Read(void* value, const Json& json) const override {
    if (json.IsNull()) return Of(value).reset();
    Held()->Read(Inside(value, true), json);
  }
  const ValueType* Held() const override { return &ValueTypeOf<T>(); }
  void* Inside(void* value, bool make) const override {
    if (make && !Of(value)) Of(value).emplace();
    return Of(value) ? &*Of(value) : nullptr;
  }
};

// An asset, by its path.
template <class T>
class AssetOf final : public Plain<Asset<T>> {
 public:
  std::string Print(const void* value) const override {
    const Asset<T>& asset = *static_cast<const Asset<T>*>(value);
    return asset ? asset->path : "";
  }
  void Parse(void* value, std::string_view text) const override {
    Asset<T> found = text.empty() ? Asset<T>() : Assets::Find<T>(text);
    bool isMissing = !found && !text.empty();
    // A stand-in that nobody overlooks, for kinds that have one.
    *static_cast<Asset<T>*>(value) = isMissing ? Assets::Find<T>("missing") : found;
    if (isMissing) throw FormatError(Assets::MissingText(typeid(T), text));
  }
  void Write(std::string& json, const void* value) const override { Json::AppendText(json, Print(value)); }
  bool IsEmpty(const void* value) const override { return !*static_cast<const Asset<T>*>(value); }
  // What content no longer has is nothing.
  void Read(void* value, const Json& json) const override {
    const std::string& path = json.AsText();
    *static_cast<Asset<T>*>(value) = path.empty() ? Asset<T>() : Assets::Load<T>(path);
  }
};

// Other types (dates, the game's own numbers) say which value type is theirs by a specialisation of this.
template <class T>
struct Custom;
template <>
struct Custom<Date> {
  static const ValueType& Get();
};
template <>
struct Custom<TimeSpan> {
  static const ValueType& Get();
};

}  // namespace Values

template <class T>
const ValueType& ValueTypeOf() {
  if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, Flag>) {
    return Values::Bool();
  } else if constexpr (std::is_same_v<T, std::string>) {
    return Values::Text();
  } else if constexpr (std::is_same_v<T, Vec2>) {
    return Values::Vector2();
  } else if constexpr (std::is_same_v<T, Vec3>) {
    return Values::Vector3();
  } else if constexpr (std::is_same_v<T, Rect>) {
    return Values::Rectangle();
  } else if constexpr (std::is_same_v<T, Quat>) {
    return Values::Turn();
  } else if constexpr (std::is_same_v<T, Color>) {
    return Values::Colour();
  } else if constexpr (std::is_same_v<T, std::vector<Call>>) {
    return Values::CallList();
  } else if constexpr (std::is_arithmetic_v<T>) {
    static const Values::Number<T> type;
    return type;
  } else if constexpr (std::is_enum_v<T>) {
    static const Values::Enum<T> type;
    return type;
  } else if constexpr (Values::Is<T>::Link) {
    static const Values::LinkTo<typename Values::Is<T>::Target> type;
    return type;
  } else if constexpr (Values::Is<T>::Asset) {
    static const Values::AssetOf<typename Values::Is<T>::Target> type;
    return type;
  } else if constexpr (Values::Is<T>::List) {
    static const Values::ListOf<T> type;
    return type;
  } else if constexpr (Values::Is<T>::Maybe) {
    static const Values::Maybe<typename T::value_type> type;
    return type;
  } else if constexpr (requires(FieldList& list) { T::Fields(list); }) {
    static const Values::RecordOf<T> type;
    return type;
  } else {
    return Values::Custom<T>::Get();
  }
}

// What most lists hold is made once, in fields.cpp.
extern template class Values::Number<int>;
extern template class Values::Number<float>;
extern template class Values::LinkTo<Object>;
extern template class Values::ListOf<List<int>>;
extern template class Values::ListOf<List<float>>;
extern template class Values::ListOf<List<Ref<Object>>>;
