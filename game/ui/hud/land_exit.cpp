/*
 * Late in each frame this decides whether the captain stands unarmed by a fire, shows or hides the
 * exit to match, and leaves the land if the map command is given while it shows.
 */
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/control/commands.h"
#include "game/control/offer.h"
#include "game/core/whereabouts.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/heal_hero.h"
#include "game/onfoot/hero.h"
#include "game/ui/in_front.h"

// From the fires of an island his men bring the captain back to his ship: he need not walk all the way to his
// boat.
class LandExit : public Component {
 public:
  Ref<Object> ExitToShipFromFreeLanding;

  static void Fields(FieldList& f) {
    f.Content("ExitToShipFromFreeLanding", &LandExit::ExitToShipFromFreeLanding);
    f.Operation("Leave", &LandExit::Leave);
  }

  void OnLate() override {
    // Set before it is read below, so a command counts only if he is at the fire in this very
    // frame.
    ExitToShipFromFreeLanding->SetActive(IsAtFire());
    bool isAsked = IsAskedFor() && !InFront::Holds(InFront::Orders);
    if (ExitToShipFromFreeLanding->IsActive() && isAsked) Leave();
  }

 private:
  static bool IsAtFire() {
    constexpr float near = 0.25f;
    if (!Whereabouts::OnIsland() || !Hero::IsFighting()) return false;
    const CaptainOnFoot& captain = *CaptainOnFoot::Singletone;
    Ref<Object> fire = HealHero::Nearest();
    // The fire may be null, so that is tested before its distance; at exactly 0.25 he is still too
    // far.
    return fire && !captain.Weapon && !captain.LockForChest &&
           (fire->Position() - captain.Owner().Position()).Length() < near;
  }

  // A key press counts at once; the command given otherwise is ignored while the offer is fresh.
  bool IsAskedFor() const {
    return Commands::KeyWentDown(Command::Map) ||
           (Commands::IsGiven(Command::Map) && !ExitToShipFromFreeLanding->Get<Offer>()->IsFresh());
  }

  static void Leave() { Explore::Singletone->LeaveLand(); }
};

static const ComponentClass<LandExit> registered("LandExit");
