/*
 * Builds scenes and templates so that what goes wrong in them is reported. Templates are first
 * registered with the tags they contain; each scene is then built, and the templates reached from
 * its tags count as checked. What is left is built alone, beginning with templates that no
 * template uses, so that inner ones are marked through outer ones.
 */
#include <map>
#include <set>

#include "engine/base/text.h"
#include "engine/content/builder.h"
#include "engine/content/check.h"
#include "engine/content/mistakes.h"
#include "engine/scene/template.h"
#include "engine/scene/type.h"

namespace {

using Tags = std::set<std::string>;

void CollectTags(pugi::xml_node node, Tags& tags) {
  for (pugi::xml_node child : node.children()) {
    // A tag "menu.tab" becomes "menu/tab", the form in which Files gives paths and `templates` is
    // keyed.
    tags.insert(ReplaceAll(child.name(), ".", "/"));
    CollectTags(child, tags);
  }
}

// A template is checked inside what uses it: only there it may have all that it refers to.
class TreeCheck {
 public:
  void Run() {
    for (const std::string& path : ContentCheck::Files("templates", ".xml")) AddTemplate(path, "templates/");
    for (const std::string& path : ContentCheck::Files("ui", ".xml")) AddTemplate(path, "ui/");
    // Scenes come after both template folders, since MarkChecked passes over a tag that is not yet
    // in `templates`.
    for (const std::string& name : ContentCheck::Files("scenes", ".xml"))
      CheckScene(*Assets::Find<Source>("scenes/" + name));

    Tags used;
    for (const auto& [path, tags] : templates) used.insert(tags.begin(), tags.end());
    // If a uses b and b uses a, both are in `used` and this loop skips them; the last loop then
    // builds a, which marks b too.
    for (const auto& [path, tags] : templates)
      if (!used.contains(path)) CheckTemplate(path);
    // Those that are left use each other in a circle.
    for (const auto& [path, tags] : templates) CheckTemplate(path);
  }

 private:
  void AddTemplate(const std::string& path, const std::string& folder) {
    Asset<Source> source = Assets::Find<Source>(folder + path);
    if (ComponentType::Find(path))
      Mistakes::Report(source->Place({}), "", "a component class has the same name");
    if (Source::OfTemplate(path) != source)
      Mistakes::Report(source->Place({}), "", "there is another template of the same name");
    CollectTags(source->Document(), templates[path]);
  }

  void CheckScene(const Source& source) {
    for (Object* root : BuildScene(source, Empties::Report)) Template::Delete(root);
    Tags tags;
    CollectTags(source.Document(), tags);
    for (const std::string& tag : tags) MarkChecked(tag);
  }

  void CheckTemplate(const std::string& path) {
    if (checked.contains(path)) return;
    Template::Delete(BuildTemplate(*Source::OfTemplate(path), Empties::Report));
    MarkChecked(path);
  }

  void MarkChecked(const std::string& path) {
    auto known = templates.find(path);
    // The failed insert also ends the recursion when templates contain each other. Tags that name
    // no template drop out at the lookup.
    if (known == templates.end() || !checked.insert(path).second) return;
    for (const std::string& tag : known->second) MarkChecked(tag);
  }

  std::map<std::string, Tags> templates;  // with the tags in them
  Tags checked;
};

const ContentCheck trees([] { TreeCheck().Run(); });

}  // namespace
