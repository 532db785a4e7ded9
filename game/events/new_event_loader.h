#pragma once

#include <memory>

#include "engine/assets/asset.h"
#include "engine/base/list.h"

struct CMD;
struct Color;
struct NewEvent;
struct Sprite;
struct Vec2;

// What a marker of the map shows. Scripts store these numbers.
enum class EventIcons {
  None,
  Ship,
  Monster,
  Skull,
  Chest,
  Fort,
  Map,
  Land,
  Town,
  Town1,
  Town2,
  Town3,
  DlcTown1,
  DlcTown2,
  DlcTown3,
  Academy,
  GhostShip,
  Passage,
};

// Makes fresh scripts ready to run.
class New_Event_Loader {
 public:
  using Scripts = List<std::shared_ptr<NewEvent>>;

  // Looks up whatever they name, and leaves out those that would break off in play, with a line in the log.
  // What leads somewhere gets its marker on the map, still hidden.
  static void ProcessEvents(Scripts& scripts);

  // ---- markers (event_markers.cpp)

  static void MakeMarkers(const Scripts& scripts);
  // None, and a line in the log, when there is no such picture.
  static Asset<Sprite> GetEventIcon(EventIcons icon);
  // Circles, which are shown and hidden together.
  static void SetAreaRadial(CMD& step, const Color& color);
  // Open water of the present sea, x and z, which the ship can reach, and no other marker within that berth.
  // None when all is full.
  static std::optional<Vec2> FreePlace(int sea, float berth);
};
