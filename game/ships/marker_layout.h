#pragma once

#include <optional>
#include <vector>

#include "game/ships/sea_marker.h"

// Puts the markers over their ships, when the camera has moved. The nearest has its place for sure; a farther
// one steps a little out of the way, and where that is not enough, only its ring is shown. No name hides a
// distant ship, and the captain's own sails hide no name. A ship that is behind a panel has none.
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
  // How far up (1) or down (-1) an area has to go to be free; none when that is too far.
  std::optional<float> WayOut(const Rect& area, float direction) const;
  void FindRoom(Seen& one);

  // Of this frame.
  std::vector<Seen> seen;
  std::vector<Rect> taken;  // by panels, ships, plaques and sights
  int plaques = 0;
};
