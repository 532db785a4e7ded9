/*
 * Prints the calls that content binds to controls, and lets a list of them be a field like any
 * other value. Such a list can be copied, compared and pointed at copied objects. It cannot be
 * parsed from plain text or carried through JSON, because a call needs a live component as its
 * target.
 */
#include "engine/scene/call.h"

std::string Call::Print() const {
  std::string text = (target ? target->Type().Name() : "none") + std::string(".") + operation->name;
  switch (constant.kind) {
    case Argument::Kind::None:
      return text;
    case Argument::Kind::Number:
      return text + "(" + ToText(constant.number) + ")";
    case Argument::Kind::Text:
      return text + "(" + constant.text + ")";
    case Argument::Kind::Link:
      return text + "(" + (constant.object ? constant.object->FullName() : "none") + ")";
  }
  return text;
}

class CallListType final : public ValueType {
  using List = std::vector<Call>;

 public:
  void Copy(void* to, const void* from) const override {
    *static_cast<List*>(to) = *static_cast<const List*>(from);
  }
  // `Call` has no comparison of its own, so the printed forms stand in for one.
  bool IsEqual(const void* a, const void* b) const override { return Print(a) == Print(b); }
  std::string Print(const void* value) const override {
    std::string text;
    for (const Call& call : *static_cast<const List*>(value))
      text += (text.empty() ? "" : "; ") + call.Print();
    return text;
  }
  void Parse(void*, std::string_view text) const override {
    Values::Expected("an operation that the scene's loader finds", text);
  }
  // `ReadRecord` passes over null, so what is bound stays bound.
  void Write(std::string& json, const void*) const override { json += "null"; }
  void Read(void*, const Json&) const override {}
  bool HoldsLinks() const override { return true; }
  void Remap(void* value, const LinkMap& map) const override {
    for (Call& call : *static_cast<List*>(value)) {
      // An empty link stays empty and must not reach the map, which looks into the object.
      if (call.target) call.target = map.Counterpart(call.target.Get());
      if (call.constant.object) call.constant.object = map.Counterpart(call.constant.object.Get());
    }
  }
  std::vector<Call>* Calls(void* value) const override { return static_cast<List*>(value); }
};

const ValueType& Values::CallList() {
  static const CallListType type;
  return type;
}
