#pragma once

#include "engine/scene/component.h"
#include "game/online/room_messages.h"

class Ship;

// What the captains of a room do to ships, and what they see around them: volleys and artefacts, gates and
// beasts, rain and waterspouts. It sits beside V_Network, which lets it know what goes on. The other half,
// how it is told, is behind RoomCalls.
//
// All see the same. But each game judges the harm to those ships alone that it drives.
class RoomDeeds : public Component {
 public:
  void OnMessage(const RoomService::Player& from, const RoomMessage& message);
  // So much real time has passed in the room.
  void Step(float seconds);

 private:
  void Take(const RoomService::Player& from, const VolleyFired& volley);
  void Take(const RoomService::Player& from, const ArtefactUsed& use);
  void Take(const RoomService::Player& from, const ExperienceShared& gift);
  void Take(const RoomService::Player& from, const WeatherSet& weather);
  void Take(const RoomService::Player& from, const GateOpened& gate);
  void Take(const RoomService::Player& from, const ColossusCalled& call);
  void Take(const RoomService::Player& from, const WaterspoutsMoved& news);
  template <class Other>
  void Take(const RoomService::Player&, const Other&) {}

  float untilWaterspouts = 0;
};
