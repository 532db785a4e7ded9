// Where a script sends the captain.

#include "engine/base/text.h"
#include "game/ships/ship_list_file.h"
#include "game/world/new_global_map.h"
#include "tools/make_scripts/almanac.h"
#include "tools/make_scripts/draft.h"

namespace {

using enum CommandTypes;

// Knowing the name is not enough: forts stand in the same register, and are refused here for all
// kinds of "visit".
const std::string& NextHarbour(Phrase& words, const Draft& draft) {
  const Piece& harbour = words.Next("a harbour");
  if (draft.known.places.Of(harbour).isFort)
    words.Fail(harbour, harbour.text + " is a fort, which nobody visits");
  return harbour.text;
}

// ---- harbours

// So many of those that stand below, each with what is told there.
void VisitSome(Phrase& words, Draft& draft) {
  // The harbour, its text and a flag go to the same index of three lists, one entry for each line
  // below.
  CMD& step = draft.AddCounting(IfVisitSomeTowns);
  words.hasReadBelow = true;
  int most = static_cast<int>(words.line.below.size());
  // Tested before the number is read; otherwise the limits would be 1 to 0, and the number would
  // be blamed instead of the missing lines.
  if (most == 0) words.Fail(words.line.text, "the harbours stand below, each with its text");
  step.param_int = {words.Number("a number", 1, most)};
  for (const ScriptLine& line : words.line.below) {
    Phrase harbour(line, "HARBOUR TEXT");
    step.param_event_ids.push_back(NextHarbour(harbour, draft));
    const Piece& text = harbour.Next("a text");
    draft.known.pages.Of(text);
    step.param_str.push_back(text.text);
    step.param_bool.push_back(false);
    harbour.ExpectEnd();
  }
}

// The cases are tried from the special to the plain: lines below, price words, "any", "academy", a
// faction, and at last a harbour. A harbour called like one of these words would never be reached.
void Visit(Phrase& words, Draft& draft) {
  if (!words.line.below.empty()) return VisitSome(words, draft);
  enum Prices { Low, High, Any };
  for (auto [word, prices] : {std::pair{"cheap", Low}, {"dear", High}, {"anywhere", Any}})
    if (words.Take(word)) {
      draft.Add(IfVisitTownWithOffer, StepRole::Condition).param_int = {prices};
      return;
    }
  if (words.Take("any")) {
    if (words.AtEnd()) {
      // Alone, "any" adds the draft's sea to the condition, while "anywhere" above leaves the sea
      // out.
      draft.Add(IfVisitTownWithOffer, StepRole::Condition).param_int = {Any, draft.sea};
      return;
    }
    // All harbours named go into one counting step, not one step for each.
    CMD& step = draft.AddCounting(IfVisitAnyTown);
    while (!words.AtEnd()) step.param_event_ids.push_back(NextHarbour(words, draft));
    return;
  }
  if (words.Take("academy")) {
    constexpr int academy = -2;
    draft.AddCounting(IfVisitAnyFractionTown).param_int = {academy};
    return;
  }
  // Only looked at, not taken, since a word that is no faction has to remain for NextHarbour.
  if (!words.AtEnd() && FindByName(ShipListFile::Factions, words.Peek().text)) {
    draft.AddCounting(IfVisitAnyFractionTown).param_int = {ReadFaction(words.Next("a faction"))};
    return;
  }
  const std::string& harbour = NextHarbour(words, draft);
  draft.AddCounting(IfVisitOneTown).param_event_ids = {harbour};
}

// What a harbour or fort of the chart is to scripts.
CMD& AddPlace(const SeaPlace& place, Draft& draft) {
  // AddTownWithin fills param_int and param_flo in the same order: sea, faction, icon, then x, y
  // and heading. The index for saving belongs to the event, not to the step. Callers still have to
  // set param_int_save.
  CMD& step = draft.Add(place.isFort ? Fort : Town, StepRole::Wait);
  step.param_int = {place.sea, place.faction, place.icon};
  step.param_flo = {place.place.x, place.place.y, place.heading};
  step.param_strLOC = place.name;
  draft.event.SaveIndex = place.saveIndex;
  return step;
}

const SeaPlace& PlaceOf(const Phrase& words, const Draft& draft, bool isFort) {
  // The line does not name its place: the script's id does. The copy keeps the position of the
  // line, so a wrong id is reported where "harbour" or "fort" stands.
  Piece id = words.line.text;
  id.text = draft.event.ID;
  const SeaPlace& place = draft.known.places.Of(id);
  if (place.isFort != isFort) words.Fail(id, id.text + (isFort ? " is a harbour" : " is a fort"));
  return place;
}

struct Service {
  std::string_view name;
  const char* code;
};
constexpr Service Services[] = {
    {"repair", "1"}, {"outfitting", "2"}, {"warehouse", "4"}, {"market", "5"}, {"tavern", "6"}};

// Below a harbour: a service, and what it sells.
void ReadSales(Phrase& words, const Almanac& known, CMD& harbour) {
  // Needs the harbour's services in param_str already, as sales are only accepted for a service
  // found there.
  words.hasReadBelow = true;
  for (const ScriptLine& line : words.line.below) {
    Phrase sales(line, "market Rum Wine");
    const Piece& service = sales.Next("a service");
    if (!harbour.param_str.Contains(Named(Services, service).code))
      sales.Fail(service, "this harbour has no " + service.text);
    do {
      const Piece& goods = sales.Next("goods");
      known.goods.Of(goods);
      // Goods of all services share one list; which service named them is not kept.
      harbour.param_tovar_ids.push_back(goods.text);
    } while (!sales.AtEnd());
  }
}

// One that the captain only comes to on foot.
CMD& AddTownWithin(const Piece& island, Phrase& words, Draft& draft) {
  // Such a town has no entry in the charts, so its sea is fixed, its place is that of the island,
  // and its faction has to be written out.
  constexpr int newWorld = 3;
  Vec2 place = draft.known.islands.Of(island).place;
  std::optional<Piece> faction = words.Setting("faction");
  if (!faction) words.Fail(island, "faction= has to say whose it is");
  CMD& step = draft.Add(Town, StepRole::Wait);
  step.param_int = {newWorld, ReadFaction(*faction), ReadIcon(words, "village")};
  step.param_flo = {place.x, place.y, 0};
  step.param_event_ids = {island.text};
  // The -1 for a missing setting is not held against the limit; only a number that is written has
  // to be at least 1.
  draft.event.SaveIndex = words.NumberSetting("warehouse", -1, 1);
  return step;
}

void OpenHarbour(Phrase& words, Draft& draft) {
  std::optional<Piece> island = words.Setting("within");
  // PlaceOf is only asked without within=, because it looks for the script's id among the charted
  // places.
  CMD& step = island ? AddTownWithin(*island, words, draft) : AddPlace(PlaceOf(words, draft, false), draft);
  step.param_int_save = words.NumberSetting("prices", 100, 1);
  while (!words.AtEnd()) step.param_str.push_back(Named(Services, words.Next("a service")).code);
  // A bare "harbour" offers all the services. This has to be settled before ReadSales, which would
  // otherwise refuse each line of sales.
  if (step.param_str.empty())
    for (const Service& service : Services) step.param_str.push_back(service.code);
  ReadSales(words, draft.known, step);
}

// ---- the open sea

constexpr float AroundSpot = 0.12f;  // in units of the map

float RadiusOf(Phrase& words) {
  std::optional<Piece> radius = words.Setting("radius");
  if (!radius) return AroundSpot;
  float number = *ParseFloat(radius->Fraction());
  // 0 is refused, and 1 itself is still allowed.
  if (number <= 0 || number > 1)
    words.Fail(*radius, "a radius lies between 0 and 1, which is a sixth of the chart");
  return number;
}

// Shared by "reach" and "leave": only reaching is counted, leaving is a plain condition. All spots
// of a line go into one step with the same radius.
void Area(Phrase& words, Draft& draft, CommandTypes type) {
  float radius = RadiusOf(words);
  int icon = ReadIcon(words, "map"), hours = words.NumberSetting("stay", 0);
  bool isHidden = words.Take("unseen");
  CMD& step = type == IfVisitArea ? draft.AddCounting(type) : draft.Add(type, StepRole::Condition);
  // "unseen" turns all three off. The second is on only for reaching, and the third is found out
  // below, spot by spot.
  step.param_bool = {!isHidden, !isHidden && type == IfVisitArea, false};
  do {
    const Piece& name = words.Next("a spot");
    const Spot& spot = draft.known.spots.Of(name);
    // The step has room for one sea, so the first spot sets it and the others have to lie there
    // too.
    if (step.param_int.empty()) step.param_int = {spot.sea, hours, icon};
    if (spot.sea != step.param_int[0]) words.Fail(name, name.text + " lies on another sea than those before");
    step.param_vec3.push_back({spot.place.x, spot.place.y, radius});
    // One seen spot among them is enough to turn this on.
    step.param_bool[2] |= spot.isSeen && !isHidden;
  } while (!words.AtEnd());
}

// The place's numbers are those of the world, and not of the map.
void FindPlace(Phrase& words, Draft& draft) {
  std::optional<Piece> at = words.Setting("at");
  if (!at) words.Fail(words.line.text, "at= has to say where it lies");
  const Spot& spot = draft.known.spots.Of(*at);
  // The spot is given in units of the map. Area keeps those, but this step needs them multiplied
  // by SCALE_COORD.
  Vec2 inWorld = spot.place * NewGlobalMap::SCALE_COORD;
  std::optional<Piece> flag = words.Setting("flag");
  CMD& step = draft.Add(IfVisitLocationInOpenWorld, StepRole::Wait);
  step.param_int = {spot.sea, flag ? ReadFaction(*flag) : -1, ReadIcon(words, "map")};
  step.param_flo = {inWorld.x, inWorld.y, static_cast<float>(words.NumberSetting("heading", 0, 0, 359))};
  const Piece& place = words.Next("a place");
  const Location& location = draft.known.locations.Of(place);
  if (!location.hasTask)
    words.Fail(place,
               "nobody can stop at " + place.text + ", nor sink or meet anyone there: give it a StarsTarget");
  step.param_str = {place.text};
  // Copied from the location itself, so the script need not say whom the captain meets there.
  step.param_int_extra1 = location.peoples;
  step.param_ship_ids = location.foes;
}

// ---- islands that are explored on foot

void ShowIsland(Phrase& words, Draft& draft) {
  // Makes the same kind of step as "find", but without a place in param_str and always with -1 for
  // the flag. The island is the one that the script is called after.
  constexpr int newWorld = 3, nobodys = -1;
  Piece id = words.line.text;
  id.text = draft.event.ID;
  Vec2 inWorld = draft.known.islands.Of(id).place * NewGlobalMap::SCALE_COORD;
  CMD& step = draft.Add(IfVisitLocationInOpenWorld, StepRole::Wait);
  step.param_int = {newWorld, nobodys, ReadIcon(words, "land")};
  step.param_flo = {inWorld.x, inWorld.y, 0};
}

void GoToPlaceOnIsland(Phrase& words, Draft& draft) {
  constexpr int perIsland = 100;
  CMD& step = draft.Add(IfVisitLandLocation, StepRole::Wait);
  int place = words.Number("the number of a place on an island", 1);
  const Piece& island = words.Next("an island");
  // The hundreds of a place give the number of its island: 203 / 100 is 2, so "island 203" needs
  // the island whose number is 2.
  if (draft.known.islands.Of(island).number != place / perIsland)
    words.Fail(island, "place " + ToText(place) + " lies on another island");
  step.param_int = {place};
  step.param_event_ids = {island.text};
}

// "fort" shares AddPlace with "harbour" but writes 0 to param_int_save, where a harbour has its
// prices.
constexpr Verb Verbs[] = {
    {"visit HARBOUR, or: visit FACTION, or: visit any HARBOUR HARBOUR, or: visit cheap|dear|any|anywhere, "
     "or: visit 2 "
     "with "
     "harbours and their texts below",
     Visit},
    {"reach unseen SPOT SPOT radius=0.12 stay=2 icon=map",
     [](Phrase& w, Draft& d) { Area(w, d, IfVisitArea); }},
    {"leave unseen SPOT SPOT radius=0.12", [](Phrase& w, Draft& d) { Area(w, d, IfLeaveArea); }},
    {"find PLACE at=SPOT heading=90 icon=map flag=FACTION", FindPlace},
    {"harbour repair outfitting warehouse market tavern prices=80, and within=ISLAND faction=FACTION "
     "warehouse=575 where no ship comes",
     OpenHarbour},
    {"fort", [](Phrase& w, Draft& d) { AddPlace(PlaceOf(w, d, true), d).param_int_save = 0; }},
    {"island 203 ISLAND", GoToPlaceOnIsland},
    {"sign icon=land", ShowIsland},
    {"follow-lesson", [](Phrase&, Draft& d) { d.Add(WaitForNextScriptStep, StepRole::Wait); }},
};

}  // namespace

std::span<const Verb> Places() { return Verbs; }
