#pragma once

#include <vector>

#include "game/ships/sea_marker.h"

// Puts the markers over their ships, when the camera has moved, and never beside them: where there is no room
// a name rises, comes down her topmasts or stands under her hull. A farther one gives way to a nearer one,
// and where that is not enough, only its ring is shown. No name hides another ship, and the captain's own
// sails hide no name. A ship that is behind a panel has none.
class MarkerLayout : public Component {
 public:
  void OnLate() override;

 private:
  struct Seen {
    Ref<SeaMarker> marker;
    SeaMarker::Spot spot;
  };

  void FindMarkers(const Camera& eye);
  void UncoverSight(const SeaMarker& marker, SeaMarker::Spot& spot) const;
  void FindRoom(Seen& one);

  // Of this frame.
  std::vector<Seen> seen;
  std::vector<Rect> distant;  // ships, but for their mastheads
  std::vector<Rect> covered;  // near ships under a panel
  std::vector<Rect> wanting;  // where names would stand that have gone with a ship under a panel
  std::vector<Rect> taken;    // by panels, the captain's own ship, plaques and sights
  std::vector<Rect> others;   // that one marker keeps off
  int plaques = 0;
};
