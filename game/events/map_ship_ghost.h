#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/ships/player_ship_config.h"

// The sign of another captain's ship on the chart. She cruises while he looks on, and waits for him as soon
// as his course leads to her.
class MapShipGhost : public Component {
 public:
  PlayerShipConfig ship;
  int UniquieID = 0;  // her place among those that came with her

  // Somewhere on the present sea.
  void PutSomewhere();
  // He has chosen her, and she does not sail on while the chart closes.
  void ComeAlongside();
  bool IsAlongside() const;

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void PutAt(Vec2 place);
  void SetCourse();
  void SailOn();

  List<Vec3> shipPath;
  int swimTo = 0;       // the next point of it
  float waitTimer = 0;  // seconds until she weighs anchor
};
