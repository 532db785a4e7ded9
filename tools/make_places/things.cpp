/*
 * Builds the list of all things from things.txt and the islands, and gives each a number that
 * location files use for it. Names then writes the templates in the order of these numbers, so
 * both sides agree only when they come from the same list. Habits and roles are fixed tables,
 * looked up by name.
 */
#include "tools/make_places/things.h"

#include <algorithm>
#include <pugixml.hpp>

#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "game/world/land.h"
#include "game/world/location_file.h"

namespace {

// After the two flags come the least and the most distance from the shore, as Place::Likes
// measures it. A least below 0, as for "aground", lets the thing reach across the shoreline.
constexpr Habit Habits[] = {
    {"on-shore", true, false, 0, 0.5f},
    {"inland", true, false, 0.4f, 9},
    {"on-top", true, false, 0.1f, 9, 3, 0, 0.35f},
    {"on-cape", true, false, 0, 0.6f, 0, -6},
    {"uphill", true, false, 0.2f, 9, 2},
    {"at-water", true, true, -1, 1},
    {"aground", false, true, -0.3f, 0.1f},
    {"in-bay", false, true, 0.3f, 1.4f, 0, 5},
    {"off-shore", false, true, 0.6f, 1.8f, 0, -2},
};

// The numbers that mean more than a template.
struct Role {
  std::string_view name;
  List<int> numbers;
};
// Numbers are given out in the order written here: the first ship gets 55, the second 88, the
// third 87, and a fourth is refused.
const Role Roles[] = {{"trifle", {32, 33, 56, 57}},
                      {"ship", {55, 88, 87}},
                      {"tower", {58, 59, 60, 61, 62, 63, 64, 65}},
                      {"lair", {100, 101}},
                      {"character", {LocationFile::Character}}};

// Things without a role must not land on a number that has a meaning of its own.
bool IsPlain(int number) {
  return !LocationFile::IsTrifle(number) && !LocationFile::IsShip(number) &&
         !LocationFile::IsSpawner(number) && !LocationFile::CallsColossus(number) &&
         number != LocationFile::Character && number != LocationFile::Loot;
}

// A single number counts for both sides, as the index stops at the last piece: 0.5 is 0.5 by 0.5.
Vec2 SizeOf(const Piece& value) {
  List<Piece> sides = value.Split('/');
  auto side = [&](int i) { return *ParseFloat(sides[std::min(i, sides.Count() - 1)].Fraction()); };
  return {side(0), side(1)};
}

// As the `LaneEnd` of its template has it, or of the one that it is made of.
void ReadPaving(Thing& thing, const std::string& name) {
  constexpr std::string_view folder = "LocationsTemplates.";
  pugi::xml_document document;
  document.load_file((Assets::Root() + "templates/LocationsTemplates/" + name + ".xml").c_str());
  pugi::xml_node root = document.document_element(), end = root.child("LaneEnd");
  // A root called LocationsTemplates.x means that the template is made of x, so the search goes on
  // there, and a LaneEnd in the first file is not looked at.
  if (std::string_view(root.name()).starts_with(folder))
    return ReadPaving(thing, root.name() + folder.size());
  // An absent file or LaneEnd ends here as well, as pugixml gives empty nodes; the thing then has
  // no paving.
  if (!end.attribute("paved")) return;
  auto number = [&](const char* field, int i) {
    return ParseFloat(Split(end.attribute(field).value(), ' ')[i]).value_or(0);
  };
  thing.paved = {number("paved", 0), number("paved", 1)};
  thing.around = {number("around", 0), number("around", 1), number("around", 2)};
}

}  // namespace

Things::Things(const std::vector<Land>& lands) {
  for (const Record& record : ReadRecords("things.txt")) {
    Thing thing{record.id};
    std::string_view role;
    for (const auto& [name, value] : record.settings) {
      if (name.text == "size")
        thing.size = SizeOf(value);
      else if (name.text == "berth")
        thing.berth = *ParseFloat(value.Fraction());
      else if (name.text == "deep")
        thing.deep = *ParseFloat(value.Fraction());
      else if (name.text == "lies")
        thing.lies = true;
      else if (name.text == "as")
        role = Named(Roles, value).name;
      else
        thing.habit = &HabitCalled(name);
    }
    if (!thing.habit) record.id.Fail("where does it like to stand?");
    if (!Files::Exists(Assets::Root() + "templates/LocationsTemplates/" + record.id.text + ".xml"))
      record.id.Fail("templates/LocationsTemplates has no " + record.id.text + ".xml");
    ReadPaving(thing, record.id.text);
    Add(thing, role);
  }
  // The islands follow the things of the file, so a new island takes no number from those.
  for (const Land& land : lands)
    if (!land.IsTile() && !land.IsExplored())
      Add({.id = {"isle-" + land.Name(), "content/models/lands.txt"}}, {});
}

void Things::Add(Thing thing, std::string_view role) {
  auto isFree = [&](int number) {
    return std::ranges::none_of(things, [&](const Thing& other) { return other.number == number; });
  };
  if (role.empty()) {
    // Counts up to the next number that is plain and free. A new record in the middle of
    // things.txt therefore shifts the plain numbers after it.
    do ++thing.number;
    while (!IsPlain(thing.number) || !isFree(thing.number));
  } else {
    const List<int>& numbers = std::ranges::find(Roles, role, &Role::name)->numbers;
    auto number = std::ranges::find_if(numbers, isFree);
    if (number == numbers.end()) thing.id.Fail("there are too many of this kind");
    thing.number = *number;
  }
  things.push_back(thing);
}

// The reference points into the list, so it holds only as long as nothing is added.
const Thing& Things::Called(const Piece& id) const {
  auto found = std::ranges::find_if(things, [&](const Thing& thing) { return thing.id.text == id.text; });
  if (found == things.end()) id.Fail("\"" + id.text + "\" stands neither in things.txt nor in lands.txt");
  return *found;
}

// The berth makes a quay, not the name. An unknown id is just no quay here; Called refuses it
// later.
bool Things::IsQuay(std::string_view id) const {
  return std::ranges::any_of(things,
                             [&](const Thing& thing) { return thing.id.text == id && thing.berth > 0; });
}

std::string Things::Names() const {
  List<std::string> names;
  for (const Thing& thing : things) {
    // The place in the list is the number itself, so gaps between numbers are filled with NoThing
    // to keep the later names in their places.
    if (names.Count() <= thing.number)
      names.resize(static_cast<size_t>(thing.number) + 1, LocationFile::NoThing);
    names[thing.number] = thing.id.text;
  }
  std::string text;
  for (const std::string& name : names) text += (text.empty() ? "" : " ") + name;
  return text;
}

const Habit& Things::HabitCalled(const Piece& name) { return Named(Habits, name); }

bool Things::IsHabit(std::string_view name) {
  return std::ranges::find(Habits, name, &Habit::name) != std::end(Habits);
}
