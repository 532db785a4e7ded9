#include "engine/content/element.h"

#include "engine/base/text.h"
#include "engine/content/mistakes.h"
#include "engine/scene/object.h"

std::vector<pugi::xml_attribute> Element::Attributes() const {
  std::vector<pugi::xml_attribute> attributes;
  for (pugi::xml_attribute attribute : node.attributes())
    if (attribute.name() != std::string_view("count")) attributes.push_back(attribute);
  return attributes;
}

std::string Element::Text(const pugi::xml_attribute& attribute) const {
  std::string text = attribute.value();
  if (number < 0) return text;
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
  bool placesNumber = given && name != given.value();
  return counted && !placesNumber ? name + "_" + ToText(number) : name;
}

std::vector<Element> Element::Inner() const {
  std::vector<Element> inner;
  for (pugi::xml_node child : node.children()) {
    if (child.type() != pugi::node_element) continue;
    Element element(*this, child);
    pugi::xml_attribute count = child.attribute("count");
    if (!count) {
      inner.push_back(element);
      continue;
    }
    std::optional<int> times = ParseInt(element.Text(count));
    if (!times || *times < 0)
      element.Report(nullptr,
                     "count: a whole number was expected instead of \"" + element.Text(count) + "\"");
    element.counted = true;
    for (element.number = 0; element.number < times.value_or(0); ++element.number) inner.push_back(element);
  }
  return inner;
}

void Element::Report(const Object* object, std::string_view what) const {
  Mistakes::Report(source->Place(node), object ? object->FullName() : "", what);
}
