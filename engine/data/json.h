#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

// A JSON value. Records keep the order of their members; whole numbers have 64 bits.
class Json {
 public:
  enum class Kind { Null, Bool, Int, Real, Text, List, Record };
  using Member = std::pair<std::string, Json>;

  Json() = default;
  Json(bool value) : kind(Kind::Bool), whole(value) {}
  Json(int value) : kind(Kind::Int), whole(value) {}
  Json(long long value) : kind(Kind::Int), whole(value) {}
  Json(double value) : kind(Kind::Real), real(value) {}
  Json(std::string value) : kind(Kind::Text), text(std::move(value)) {}
  Json(std::string_view value) : Json(std::string(value)) {}
  Json(const char* value) : Json(std::string(value)) {}
  static Json NewList() { return Json(Kind::List); }
  static Json NewRecord() { return Json(Kind::Record); }

  // A FormatError names line and column. Nothing but white space may follow the value.
  static Json Parse(std::string_view text);
  // Without white space.
  std::string Print() const;

  Kind GetKind() const { return kind; }
  bool IsNull() const { return kind == Kind::Null; }
  bool IsNumber() const { return kind == Kind::Int || kind == Kind::Real; }
  bool IsText() const { return kind == Kind::Text; }
  bool IsList() const { return kind == Kind::List; }
  bool IsRecord() const { return kind == Kind::Record; }

  // A FormatError when the value is of another kind; a whole number may be read as a real one.
  bool AsBool() const;
  long long AsLong() const;
  int AsInt() const;
  double AsReal() const;
  const std::string& AsText() const;

  int Count() const { return static_cast<int>(kind == Kind::List ? items.size() : members.size()); }
  const Json& operator[](int index) const;
  void Add(Json item) { items.push_back(std::move(item)); }
  const std::vector<Json>& Items() const { return items; }

  // None when there is none.
  const Json* Find(std::string_view name) const;
  // A null value when there is none.
  const Json& operator[](std::string_view name) const;
  const Json& operator[](const char* name) const { return (*this)[std::string_view(name)]; }
  // Replaces the member of that name in its place.
  void Set(std::string_view name, Json value);
  void Remove(std::string_view name);
  const std::vector<Member>& Members() const { return members; }

  // For writers that need no tree.
  static void AppendText(std::string& out, std::string_view text);
  static void AppendNumber(std::string& out, double value);
  static void AppendNumber(std::string& out, float value);

 private:
  friend class JsonReader;

  explicit Json(Kind kind) : kind(kind) {}
  void Append(std::string& out) const;

  Kind kind = Kind::Null;
  long long whole = 0;
  double real = 0;
  std::string text;
  std::vector<Json> items;
  std::vector<Member> members;
};
