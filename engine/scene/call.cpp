#include "engine/scene/call.h"

std::string Call::Print() const {
  std::string value = constant.kind == Argument::Kind::Text ? constant.text : constant.kind == Argument::Kind::Number ? ToText(constant.number) : "";
  return (target ? target->Type().Name() : "none") + std::string(".") + operation->name + (value.empty() ? "" : "(" + value + ")");
}

class CallListType final : public ValueType {
  using List = std::vector<Call>;

 public:
  void Copy(void* to, const void* from) const override { *static_cast<List*>(to) = *static_cast<const List*>(from); }
  bool IsEqual(const void* a, const void* b) const override { return Print(a) == Print(b); }
  std::string Print(const void* value) const override {
    std::string text;
    for (const Call& call : *static_cast<const List*>(value)) text += (text.empty() ? "" : "; ") + call.Print();
    return text;
  }
  void Parse(void*, std::string_view text) const override { Values::Expected("an operation that the scene's loader finds", text); }
  void Write(std::string& json, const void*) const override { json += "null"; }
  void Read(void*, const Json&) const override {}
  bool HoldsLinks() const override { return true; }
  void Remap(void* value, const LinkMap& map) const override {
    for (Call& call : *static_cast<List*>(value))
      if (call.target) call.target = map.Counterpart(call.target.Get());
  }
  std::vector<Call>* Calls(void* value) const override { return static_cast<List*>(value); }
};

const ValueType& Values::CallList() {
  static const CallListType type;
  return type;
}
