/*
 * Builds an XML document element by element through pugixml. A Plan owns the document and begins
 * it with a comment and one root element; its Tags are light handles to that document's nodes, so
 * they must not outlive it. What they set stays in memory until Write saves it, which throws an
 * IoError on failure.
 */
#include "tools/shipwright/plan.h"

#include "engine/base/error.h"
#include "engine/base/text.h"

Tag Tag::operator[](const std::string& tag) {
  pugi::xml_node known = node.child(tag.c_str());
  return Tag(known ? known : node.append_child(tag.c_str()));
}

Tag Tag::Add(const std::string& name, const std::string& tag) {
  return Tag(node.append_child(tag.c_str())).Set("name", name);
}

Tag Tag::Set(const char* field, const std::string& text) {
  // append_attribute does not look for an older one of that name, so a field is to be set once per
  // element.
  node.append_attribute(field) = text.c_str();
  return *this;
}

Tag Tag::Set(const char* field, std::span<const Vec3> points) {
  std::vector<std::string> items;
  for (const Vec3& point : points) items.push_back(Text(point));
  return SetList(field, items);
}

Tag Tag::SetList(const char* field, const std::vector<std::string>& items) {
  std::string text;
  for (const std::string& item : items) text += (text.empty() ? "" : "; ") + item;
  // Without a semicolon the numbers of one item would be read as many.
  return Set(field, items.size() == 1 ? text + ";" : text);
}

Tag Tag::At(const Pose& pose) {
  Vec3 turn = pose.rotation.ToEuler();
  // Rounds to hundredths of a degree, then wraps into -180 to 180: 270 becomes 27000, -9000 and at
  // last -90. A turn of 359.999 becomes 0, so that no rotation is written.
  for (float* degrees : {&turn.x, &turn.y, &turn.z})
    *degrees = std::remainder(std::round(*degrees * 100), 36000.0f) / 100;
  return turn == Vec3{} ? At(pose.position) : At(pose.position).Set("rotation", turn);
}

std::string Tag::Text(float number) { return ToText(RoundEven(number * 1000) / 1000.0); }

Plan::Plan(const std::string& base, const std::string& table) {
  document.append_child(pugi::node_comment)
      .set_value((" Made by tools/shipwright from models/" + table + ". ").c_str());
  document.append_child(base.c_str());
}

void Plan::Write(const std::string& file) const {
  if (!document.save_file(file.c_str(), "  ", pugi::format_indent | pugi::format_no_declaration))
    throw IoError(file + " could not be written");
}
