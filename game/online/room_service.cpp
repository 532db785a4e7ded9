/*
 * Holds the one room service and the one relay that the game asks, each made when first asked for.
 * The kind depends on whether the game runs on a desktop. Use replaces one of them, and a fresh
 * start drops both.
 */
#include "game/online/room_service.h"

#include "engine/app/application.h"
#include "engine/app/fresh_start.h"
#include "game/online/enet_wire.h"
#include "game/online/home_relay.h"
#include "game/online/own_relay.h"
#include "game/online/practice_relay.h"
#include "game/online/relayed_rooms.h"

namespace {

std::unique_ptr<RoomService> rooms;
std::unique_ptr<OwnRelay> ownRelay;
const FreshStart fresh([] {
  rooms.reset();
  ownRelay.reset();
});

}  // namespace

// The reference ends with the next Use or fresh start: ask anew instead of keeping it.
RoomService& RoomService::Current() {
  if (!rooms)
    rooms = std::make_unique<RelayedRooms>(Application::IsOnDesktop() ? std::make_unique<EnetWire>()
                                                                      : PracticeRelay::NewWire());
  return *rooms;
}
void RoomService::Use(std::unique_ptr<RoomService> other) { rooms = std::move(other); }

OwnRelay& OwnRelay::Current() {
  if (!ownRelay && Application::IsOnDesktop()) ownRelay = std::make_unique<HomeRelay>();
  if (!ownRelay) ownRelay = std::make_unique<PracticeRelay>();
  return *ownRelay;
}
void OwnRelay::Use(std::unique_ptr<OwnRelay> other) { ownRelay = std::move(other); }
