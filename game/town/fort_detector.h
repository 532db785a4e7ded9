#pragma once

#include <memory>

#include "engine/base/list.h"
#include "engine/scene/component.h"

class ShipState;
struct NewEvent;

// Stands on a fort at sea. When seven in ten of its towers have not been enough and one more falls, the fort
// is razed, and the scripts that wait for that hear of it.
class FortDetector : public Component {
 public:
  int Fraction = -1;  // whose it is
  bool Destroyed = false;
  std::shared_ptr<NewEvent> eventLink;  // its script
  List<Ref<ShipState>> ReqToKill;

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnStep() override;

 private:
  int FallenTowers() const;  // a bit for each

  float timer = 100;
};
