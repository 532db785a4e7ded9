#include "engine/scene/fields.h"
#include "tools/drive/far_owner.h"

// Plays the owner of another player's ship that a script has spawned. With a `loss` of 1 he falls silent.
class Peer : public Component {
 public:
  FarOwner captain;

  // How far his ship is ahead of its mirror.
  float Lead() const {
    Vec3 way = captain.place - Owner().Position();
    return std::hypot(way.x, way.z);
  }

  static void Fields(FieldList& f) {
    f.Content("speed", &Peer::captain, &FarOwner::speed);
    f.Content("turn", &Peer::captain, &FarOwner::turn);
    f.Content("loss", &Peer::captain, &FarOwner::loss);
    f.Content("latest", &Peer::captain, &FarOwner::latest);
    f.Computed("lead", &Peer::Lead);
  }

  void OnFirstRun() override {
    Get<Ship>()->GiveHelm(1, 0);
    captain.place = Owner().Position();
    captain.heading = Owner().Euler().y;
  }
  void OnFrame() override { captain.Sail(*Get<Ship>()); }
};

static const ComponentClass<Peer> registered("Peer");
