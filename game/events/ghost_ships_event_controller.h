#pragma once

#include <memory>
#include <string>

#include "engine/base/list.h"
#include "engine/scene/component.h"

class MapShipGhost;
class ShipState;
struct CMD;
struct NewEvent;

// The ships of other captains that cruise on the chart for one script, until the player has beaten them all.
// The script's step keeps which of them are beaten, so that this is saved together with what he got for it.
// The ships themselves lie in a file: whoever comes back within a day meets the same ones.
class GhostShipsEventController : public Component {
 public:
  // Asks for as many ships as the script wants.
  static void Call(const std::shared_ptr<NewEvent>& script);
  // None before they are called.
  static Ref<GhostShipsEventController> Of(const NewEvent& script);

  // They have come, and none is left.
  bool IsOver() const { return haveCome && ships.empty(); }
  // On the chart.
  void ShowShips(bool isShow);
  // The captain opens the chart. After some hours they are somewhere else on the present sea, and whom he has
  // just met has left him in any case.
  void RandomizePosition();
  // The nearest one that the player has reached at sea, unless he fights one of them already.
  Ref<MapShipGhost> TestOpenWorldPosition() const;
  // The fight with her has begun: what becomes of this ship becomes of her.
  void Meet(const Ref<MapShipGhost>& ghost, const Ref<ShipState>& ship);

  // A ship is beaten. Pays for her if she was one of them.
  static void ProcessGhostShips(const ShipState& beaten);
  // Whose ship the player fights; empty when she is no such one.
  static std::string GetCurrentGhostShipID();
  // Tells those who count them how that fight went.
  static void ReportFight(const char* result);

  void OnFirstRun() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  CMD& Step() const;
  std::string File() const;
  bool ReadFile();
  void ConnectToServer();
  void OnServerTaskComplete();
  void DisableQuest();
  void CreateShips(const List<std::string>& texts);
  void AddShip(int number, const std::string& text);
  void DeleteShip();

  std::shared_ptr<NewEvent> eve;
  bool haveCome = false;
  int seenAt = 0;                 // the hour in which the chart last showed them
  List<Ref<MapShipGhost>> ships;  // those afloat
  Ref<MapShipGhost> metShip;
  Ref<ShipState> enemy;  // as she is met at sea
};
