#pragma once

#include <pugixml.hpp>
#include <span>
#include <string>
#include <vector>

#include "engine/base/math.h"

// An element of a template that is being written. Its operations return an element, so that they chain.
class Tag {
 public:
  explicit Tag(pugi::xml_node node) : node(node) {}

  // A component, a template, or a part of that name which the template has already: one of each.
  Tag operator[](const std::string& tag);
  // A further object, made of a template unless it is a plain one.
  Tag Add(const std::string& name, const std::string& tag = "object");

  Tag Set(const char* field, const std::string& text);
  Tag Set(const char* field, float number) { return Set(field, Text(number)); }
  Tag Set(const char* field, Vec3 numbers) { return Set(field, Text(numbers)); }
  Tag Set(const char* field, std::span<const Vec3> points);
  Tag SetList(const char* field, const std::vector<std::string>& items);
  Tag At(Vec3 position) { return Set("position", position); }
  Tag At(const Pose& pose);
  Tag Scaled(float size) { return Set("scale", Vec3{size, size, size}); }

  // As short as the eye allows.
  static std::string Text(float number);
  static std::string Text(Vec2 numbers) { return Text(numbers.x) + " " + Text(numbers.y); }
  static std::string Text(Vec3 numbers) { return Text(Vec2{numbers.x, numbers.y}) + " " + Text(numbers.z); }

 private:
  pugi::xml_node node;
};

// A template's file, which holds what differs from the template that it rests on.
class Plan {
 public:
  // `table` is the file of content/models that it was made from.
  Plan(const std::string& base, const std::string& table);

  Tag Root() { return Tag(document.document_element()); }
  void Write(const std::string& file) const;

 private:
  pugi::xml_document document;
};
