/*
 * Puts a ship, monster, tower or whole squadron on the sea as a script line asks. Spawn reads the
 * line into a ShipLaunch, Launch finds the way to make that kind, and Spawn then names what came
 * of it. SendSquadron leaves the making to the game's own spawner.
 */
#include "tools/drive/spawn.h"

#include "engine/base/text.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/ships/b_core.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_state.h"
#include "tools/drive/words.h"

// The kinds are tried in a fixed order: monsters, classes of ships, the tower, then bare hulls. An
// empty result means that none fitted, and Spawn makes an error of it.
static Ref<ShipState> Launch(const std::string& kind, ShipLaunch launch) {
  if (SeaMonsters::IsMonster(kind))
    return StateOf(SeaMonsters::Spawn(kind, {launch.SpounX, 0, launch.SpounY}));
  if (const ShipParams* params = ShipListLoader::Find(kind)) {
    launch.isAI = true;
    return StateOf(B_Core::MySelf->InitShipAsPlayer(*params, launch));
  }
  if (kind == "tower") {
    Pose place{{launch.SpounX, 0, launch.SpounY}, Quat::Yaw(launch.Angle)};
    Ref<ShipState> tower = World::Copy(*Assets::Load<Template>("Ships/tower"), place)->Get<ShipState>();
    tower->FlagIndex = launch.Flag;
    return tower;
  }
  // "Rank7" gives hull 7, which is passed on as index 6.
  auto hull = kind.starts_with("Rank") ? ParseInt(kind.substr(4)) : std::nullopt;
  if (!hull) return {};
  B_Core::MySelf->InitShipAsPlayer(*hull - 1, launch);
  // This form of the call is not asked for its ship, so the ship is fetched from LastSpounedShip
  // before another can take its place.
  return StateOf(B_Core::LastSpounedShip);
}

void Spawn(Words& words) {
  std::string name = words.Next("a name"), kind = words.Next("a class of ships");
  ShipLaunch launch{.TargetSpped = 1};
  launch.Flag = launch.Frac = words.NextInt("a flag");
  Vec3 player = MyShip()->Owner().Position();
  launch.SpounX = player.x + words.NextNumber("x");
  launch.SpounY = player.z + words.NextNumber("z");
  launch.Angle = words.NextNumber("a heading");

  Ref<ShipState> ship = Launch(kind, launch);
  if (!ship) throw GameError("no class of ships and no hull is called " + kind);
  // The word is only looked at here, and taken off the line if it fits.
  ship->hasCaptain = words.Peek() == "manned";
  if (ship->hasCaptain) words.Next("manned");
  if (!SeaMonsters::IsMonster(kind)) ship->MultiplayerName = name;
  // All kinds get the object name, by which later commands can find them; only ships and towers
  // get the player name too.
  ship->Owner().SetName(name);
}

void SendSquadron(Words& words) {
  Squadron::Terms terms{.strength = words.NextInt("a strength"), .faction = words.NextInt("a faction")};
  // A second faction is known by being a number; any other word is left to be read as the way.
  if (ParseInt(words.Peek())) terms.secondFaction = words.NextInt("a faction");
  std::string way = words.AtEnd() ? "" : words.Next("map or auto");
  std::shared_ptr<NewEvent> fight = Squadron::LoneFight(terms);
  if (way == "auto") return EventShipSpawner::AutoFight(*fight, 0);
  if (way != "map" && !way.empty()) throw GameError("map or auto was expected, not " + way);
  // Without a word the last argument is false, and the fight begins at sea.
  EventShipSpawner::SpawnEnemyShip(fight, 0, way == "map");
}
