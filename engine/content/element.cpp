/*
 * Each turns one tag into as many copies as its `count` says, and a copy puts its number into the
 * texts and names read from it. Inner hands the number on to the tags inside, so attributes deep
 * within a repeated tag can use it too.
 */
#include "engine/content/element.h"

#include "engine/base/text.h"
#include "engine/content/mistakes.h"
#include "engine/scene/object.h"

std::string Element::Text(const pugi::xml_attribute& attribute) const {
  std::string text = attribute.value();
  if (number < 0) return text;
  // With number 2, "slot{n+1}" has the sum "+1" and becomes "slot3". Braces whose sum is no number
  // stay as they are.
  for (size_t start = 0; (start = text.find("{n", start)) != std::string::npos; ++start) {
    size_t end = text.find('}', start);
    if (end == std::string::npos) break;
    std::string_view sum = std::string_view(text).substr(start + 2, end - start - 2);
    std::optional<int> more = sum.empty() ? 0 : ParseInt(sum);
    if (more) text.replace(start, end - start + 1, ToText(number + *more));
  }
  return text;
}

std::string Element::Name() const {
  pugi::xml_attribute given = node.attribute("name");
  std::string name = given ? Text(given) : Tag();
  // A `name` that Text has changed holds the number already: with a count of 2, "Slot" gives
  // Slot_0 and Slot_1, "Slot{n}" gives Slot0 and Slot1.
  bool placesNumber = given && name != given.value();
  return counted && !placesNumber ? name + "_" + ToText(number) : name;
}

std::vector<Element> Element::Inner() const {
  std::vector<Element> inner;
  inner.reserve(static_cast<size_t>(std::distance(node.begin(), node.end())));
  for (pugi::xml_node child : node.children())
    if (child.type() == pugi::node_element) inner.push_back(Element(*this, child));
  return inner;
}

std::vector<Element> Element::Each() const {
  pugi::xml_attribute count = node.attribute("count");
  if (!count) return {*this};
  constexpr int most = 10'000;
  // The count may itself use the number of a tag around it: "{n+1}" inside the copy numbered 2
  // gives 3.
  std::optional<int> times = ParseInt(Text(count));
  if (!times || *times < 0 || *times > most) {
    Report(nullptr, "count: a whole number up to " + ToText(most) + " was expected instead of \"" +
                        Text(count) + "\"");
    return {};
  }
  std::vector<Element> each;
  Element one = *this;
  one.counted = true;
  for (one.number = 0; one.number < *times; ++one.number) each.push_back(one);
  return each;
}

void Element::Report(const Object* object, std::string_view what) const {
  Mistakes::Report(source->Place(node), object ? object->FullName() : "", what);
}
