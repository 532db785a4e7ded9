// A town on an island. The captain is in it while he walks among its houses.

#include <utility>

#include "game/core/save_game.h"
#include "game/core/v_sound_music.h"
#include "game/events/events.h"
#include "game/onfoot/islands/isl_location.h"
#include "game/town/town_detector.h"
#include "game/ui/open_screens.h"

void IslLocation::WatchTown(float distance) {
  constexpr float gate = 1.1f, outskirts = 1.4f;
  if (!isInTown && distance < gate) EnterTown();
  if (distance > outskirts) TryToExitTown();
}

void IslLocation::EnterTown() {
  constexpr int ashore = 7;
  int town = Events::GetEventIndex(TownEventLink);
  if (town < 0) return;
  isInTown = true;
  TownDetector::SysEnterTown(Events::NewEventsList()[town], 0);
  V_Sound_Music::playTrack(ashore);
}

void IslLocation::TryToExitTown() {
  if (!std::exchange(isInTown, false)) return;
  OpenScreens::Call_BACK_All();
  Events::LeaveTown();
  V_Sound_Music::playTrack(V_Sound_Music::Silence);
  SaveGame();
}

// Another game is loaded while he is there.
void IslLocation::OnDestroyed() {
  if (isInTown) Events::LeaveTown();
}
