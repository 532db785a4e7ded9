/*
 * Builds a place at sea from its LocationFile. LOAD makes a root object, sized and turned by its
 * position on the map, and hands the things one by one to Put, which chooses by kind and word
 * between a colossus call, hidden loot, a hatched monster and a copied template. LoadOutline fills
 * such a root with the "-far" templates instead, and Expect asks ahead for what a file names
 * without building it. LOAD and SetPlayerSpawn both move PlayerSpawn through MoorAt.
 */
#include "game/world/location_load.h"

#include <utility>

#include "engine/base/text.h"
#include "engine/physics/ground.h"
#include "engine/picture/ahead.h"
#include "engine/scene/fields.h"
#include "engine/scene/filled_copy.h"
#include "engine/scene/template.h"
#include "engine/sea/afloat.h"
#include "engine/sea/wake.h"
#include "engine/sea/water_edge.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/save/saves_manager.h"
#include "game/save/sea_pay.h"
#include "game/ships/b_core.h"
#include "game/ships/expected_ship.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_spoun.h"
#include "game/ships/ship_state.h"
#include "game/ships/v_flag.h"
#include "game/world/new_global_map.h"

static const ComponentClass<Location_Load> registered("Location_Load");

void Location_Load::Fields(FieldList& f) {
  f.Content("templateNames", &Location_Load::templateNames).Optional();
  f.Content("NPC_night", &Location_Load::NPC_night).Optional();
  f.Content("PlayerSpawn", &Location_Load::PlayerSpawn);
}

namespace {

std::string PathOf(const std::string& filename) { return "Locations/" + filename; }

// Empty, with a line in the log, when it is missing or cut off.
LocationFile Read(const std::string& filename) {
  try {
    Asset<TextFile> text = Assets::Load<TextFile>(PathOf(filename));
    if (text) return LocationFile::Read(text->text);
  } catch (const GameError& error) {
    Log::OutError(filename + ": " + error.what());
  }
  return {};
}

// While it lasts, new pickups are a part of the place.
struct Building {
  Building() { B_Core::LocaLoad = true; }
  // Runs also when LOAD is left by an exception. It sets false rather than the former value, so
  // two of these must not overlap.
  ~Building() { B_Core::LocaLoad = false; }
};

// ---- each meeting is another one

// From 0 to 1, and the same whenever the ship comes there.
float ChanceAt(const Vec3& onMap, float subject) {
  // The sine is scaled up so far that its fraction looks random. Floor keeps negative values in
  // range too: -2.3 gives 0.7. Another subject gives the same spot another value, 0 for the size
  // and 1 for the turn.
  float mixed = std::sin(onMap.x * 127.1f + onMap.z * 311.7f + subject) * 43758.5f;
  return mixed - std::floor(mixed);
}

Ref<Object> Found(const LocationFile& file, const std::string& name, const Vec3& onMap, float heading) {
  Ref<Object> place = Object::Create(name);
  Vec3 middle = NewGlobalMap::ToWorld(onMap);
  place->SetPosition({middle.x, -NewGlobalMap::OFFSET.y, middle.z});
  // With a turn of 30, a chance of 0.25 adds -15 degrees to the heading.
  place->SetRotation(Quat::Yaw(heading + Lerp(-file.turn, file.turn, ChanceAt(onMap, 1))));
  place->SetLocalScale(Vec3{1, 1, 1} * Lerp(file.leastSize, file.greatestSize, ChanceAt(onMap, 0)));
  return place;
}

// ---- what is hidden there

// A word such as "byID^Rum^1^4^60": the goods, from how many to below how many, and the chance in percent.
void HideLoot(const std::string& word, const Vec3& where, Ref<Object> place) {
  List<std::string> fields = Split(word, '^');
  // Five fields, because byID drops one below and index 3 must still exist after that.
  fields.resize(5);
  int index = -1;
  if (fields[0] == "byID") {
    // Without its marker the example reads Rum, 1, 4, 60, so the bounds of the count are at 1 and
    // 2 and the chance at 3, as in the words that begin with a chest.
    fields.erase(fields.begin());
    index = TowarListLoad::singletone->GetTypeByID(fields[0]);
    if (index < 0) return;
  } else if (fields[0] == "Сундук_Золото") {
    index = -2;
  } else if (fields[0] != "Сундук_Пиастры") {
    return;
  }
  auto number = [&](int i) { return ParseInt(fields[i]).value_or(0); };
  // A chance of 60 lets the rolls 0 to 59 through.
  if (Chance::loot.Range(0, 100) >= number(3)) return;
  int count = Chance::loot.Range(number(1), number(2));
  // A negative index marks the two words that name no goods; their count goes through
  // SeaPay::Here, while goods keep the count as rolled.
  B_Core::MySelf->Put_PickUp(where, index, index < 0 ? SeaPay::Here(count) : count, false, place);
}

// About one call in four sets a new AttackCount; otherwise the old one stays. For a spectator
// nothing is drawn from Chance::monsters.
void CallColossus() {
  if (!Now::Spectator() && Chance::monsters.Range(0.0f, 1.0f) > 0.75f)
    ColossusAttack::AttackCount = Chance::monsters.Range(2, 5);
}

// Whether so simple a picture has room for one more trifle, of which so many have come before.
bool IsShown(int trifle) {
  // Quality 0 shows a third of them, numbers 1, 4, 7; any other shows half, numbers 0, 2, 4.
  return SavesManager::Instance->Settings().waterQuality != 0 ? trifle % 2 == 0 : trifle % 3 == 1;
}

// ---- what stands there

// Towers fight for those who hold the place, and fly their flag with all others there.
void TakeSides(const Object& thing, int faction) {
  for (const Ref<ShipState>& ship : thing.GetAllBelow<ShipState>(Among::All))
    if (ship->IsTower) ship->InitialFracIndex = faction;
  // A negative faction gives flag 0, though towers take it unchanged.
  for (const Ref<V_Flag>& flag : thing.GetAllBelow<V_Flag>(Among::All))
    if (flag->AutoSet) flag->FlagIndex = std::max(faction, 0);
}

Ref<Object> Stand(const LocationFile::Thing& thing, const Template& look, Ref<Object> place,
                  int faction = Location_Load::Nobodys) {
  // The thing's position is in the root's own measure, so Found must have set the root's size and
  // turn before this.
  Pose pose{place->ToWorld(thing.position), place->Rotation() * Quat::FromEuler(thing.euler)};
  Ref<Object> stands = World::Copy(look, pose, place, [&](const Object& copy) {
    TakeSides(copy, faction);
    Ref<ShipState> ship = copy.GetBelow<ShipState>(Among::All);
    // Of the ship kinds, 55, 87 and 88 bring a word; Read leaves it empty for 58 to 65.
    if (ship && LocationFile::IsShip(thing.kind)) ship->Sys_config = thing.word;
  });
  stands->SetLocalScale(thing.scale);
  return stands;
}

// The sea breaks on all that stands in it, or floats there by itself. Land has its surf, and whatever sails
// its wake.
void LetSeaBreakOn(Object& thing) {
  if (thing.GetBelow<Ground>(Among::All) || thing.GetBelow<Wake>(Among::All)) return;
  thing.Ensure<WaterEdge>();
  for (const Ref<Afloat>& floater : thing.GetAllBelow<Afloat>(Among::All))
    floater->Owner().Ensure<WaterEdge>();
}

// A serpent's host is only a part of it.
Ref<Object> Hatch(const LocationFile::Thing& thing, Ref<Object> place) {
  // Just the word and position of the thing count here: its euler and scale do not reach the
  // beast.
  Ref<Object> host = StateOf(SeaMonsters::Spawn(thing.word, place->ToWorld(thing.position)))->Owner();
  Ref<Object> beast = host->Parent() ? host->Parent() : host;
  beast->SetParent(place);
  return beast;
}

// The character waits, unseen, until somebody goes ashore.
void HideCharacter(Object& character) {
  character.SetLocalPosition(character.LocalPosition() + Vec3{-0.051f, 0.007f, -0.163f});
  character.SetActive(false);
}

}  // namespace

Ref<Object> Location_Load::LOAD(const std::string& filename, const Vec3& CoordOnMap, float LocRotation,
                                bool SETPLAYERSPOUN, bool INIT_AS_QUEST, int faction) {
  // Held until LOAD returns, so that it covers the pickups HideLoot makes.
  Building building;
  LocationFile file = Read(filename);
  Ref<Object> place = Found(file, filename, CoordOnMap, LocRotation);
  int trifles = 0;
  for (const LocationFile::Thing& thing : file.things) {
    // The count goes up for trifles alone, since && stops before it for other kinds.
    if (LocationFile::IsTrifle(thing.kind) && !IsShown(trifles++)) continue;
    Put(thing, place, INIT_AS_QUEST, faction);
    // A character on land brings the player's spawn here even if the caller did not ask for it,
    // except in a quest.
    SETPLAYERSPOUN |= thing.kind == LocationFile::Character && !INIT_AS_QUEST;
  }
  if (SETPLAYERSPOUN) MoorAt(*place, file);
  return place;
}

void Location_Load::Put(const LocationFile::Thing& thing, Ref<Object> place, bool isOfQuest,
                        int faction) const {
  if (LocationFile::CallsColossus(thing.kind)) return CallColossus();
  if (thing.kind == LocationFile::Loot) {
    if (NewGlobalMap::AllowSpounLoot) HideLoot(thing.word, place->ToWorld(thing.position), place);
    return;
  }
  // Needed even where Hatch will not use it: a monster whose kind has no look is not spawned.
  Asset<Template> look = LookOf(thing.kind);
  if (!look) return;
  bool isMonster = SeaMonsters::IsMonster(thing.word);
  Ref<Object> stands = isMonster ? Hatch(thing, place) : Stand(thing, *look, place, faction);
  if (!isMonster) LetSeaBreakOn(*stands);
  // The template of a spawner kind must hold a ShipSpoun, as a quest's ship must have a ShipState.
  if (LocationFile::IsSpawner(thing.kind)) stands->GetBelow<ShipSpoun>()->ShipID = thing.word;
  if (thing.kind == LocationFile::Character && !isOfQuest) HideCharacter(*stands);
  if (LocationFile::IsShip(thing.kind) && isOfQuest) stands->GetBelow<ShipState>()->IsQwest = true;
}

Ref<Object> Location_Load::LoadOutline(const std::string& filename, const Vec3& CoordOnMap,
                                       float LocRotation) const {
  LocationFile file = Read(filename);
  // ChanceAt depends on the map position alone, so with the same arguments the outline gets the
  // size and turn that LOAD gives the place.
  Ref<Object> place = Found(file, filename, CoordOnMap, LocRotation);
  for (const LocationFile::Thing& thing : file.things) {
    Asset<Template> look = LookOf(thing.kind);
    if (!look) continue;
    Asset<Template> outline = Assets::Find<Template>(look->path + "-far");
    if (outline) Stand(thing, *outline, place);
  }
  return place;
}

void Location_Load::Expect(const std::string& filename) const {
  // The loop keeps the temporary LocationFile alive because things is its direct member.
  for (const LocationFile::Thing& thing : Read(filename).things) {
    // LookOf goes by the present hour, so a character asked for by day may need another look if
    // LOAD comes at night.
    Ahead::Ask(LookOf(thing.kind));
    SeaMonsters::Expect(thing.word);
    const ShipParams* sent = LocationFile::IsSpawner(thing.kind) ? ShipListLoader::Find(thing.word) : nullptr;
    if (sent) ExpectShip(*sent);
  }
}

void Location_Load::SetPlayerSpawn(const std::string& filename, const Object& locationRoot) {
  // Looked up first, so that a missing file leaves PlayerSpawn where it is; Read would return a
  // default LocationFile, and MoorAt would use it.
  if (Assets::Find<TextFile>(PathOf(filename))) return MoorAt(locationRoot, Read(filename));
  Log::OutError("Location_Load.SetPlayerSpawn: asset not found: " + filename);
}

void Location_Load::MoorAt(const Object& place, const LocationFile& file) const {
  PlayerSpawn->SetPosition(place.ToWorld(file.shipPlace));
  PlayerSpawn->SetRotation(place.Rotation() * Quat::Yaw(file.shipYaw));
}

Asset<Template> Location_Load::LookOf(int kind) const {
  float hour = SavesManager::Profile()->map.time;
  // Hour 6 is still night and 20 still day; 20.5 is night.
  bool isNight = hour <= 6 || hour > 20;
  if (kind == LocationFile::Character && isNight) return NPC_night;
  // The bound is tested first, so a kind past the end of the list has no look and is never used as
  // an index.
  bool isThing = kind < templateNames.Count() && templateNames[kind] != LocationFile::NoThing;
  return isThing ? LoadTemplate(kind) : Asset<Template>{};
}

Asset<Template> Location_Load::LoadTemplate(int index) const {
  // A name without a template gives an empty asset, which Put and LoadOutline pass over.
  Asset<Template> found = Assets::Find<Template>("LocationsTemplates/" + templateNames[index]);
  if (!found) Log::OutError("Not found location template: " + templateNames[index]);
  return found;
}
