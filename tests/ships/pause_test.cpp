// A pause may begin at any moment of a battle.

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/scene/fields.h"
#include "game/ships/hazards/tornado.h"
#include "game/world/weather_controller.h"
#include "tests/ships/battered_test.h"

namespace {

class Pause : public BatteredTest {
 protected:
  // All that counts: every value of every ship, and all that chance has drawn.
  static std::string Battle() {
    std::string state = "drawn " + std::to_string(Random::History());
    for (const Ref<Ship>& ship : Ship::ShipsArray)
      for (const Field& field : ship->Type().Fields().Fields())
        if (!field.IsShared()) state += '\n' + (field.name + (' ' + field.type->Print(field.In(ship.Get()))));
    return state;
  }
};

}  // namespace

// All that bites, helps or strikes at sea is at work meanwhile.
TEST_F(Pause, ChangesNothingOnWhateverItFalls) {
  constexpr int artefacts = 16, plenty = 5000;
  Ship::isDisabledEnemyFiring = Tornado::isDisabledTornado = false;
  WeatherController::SetRain(true);
  for (int kind = 1; kind <= artefacts; ++kind) {
    Ship& ship = Foe(static_cast<float>(kind));
    ship.SetFullHP(plenty, plenty, plenty);
    ship.hasCaptain = true;
    ship.ArtefactOnBoard[0] = kind;
    ship.ResetMyArtefacts();
    ship.RunArtefact(0, 100, {Me(), Me(), Me()}, false, false);
  }
  for (const Ref<Ship>& ship : Ship::ShipsArray) {
    ship->FireOnShip = true;
    ship->PoisonTimer = ship->BlindTimer = 5;
  }

  for (int moment = 0; moment < 30; ++moment) {
    Frames(1);
    // What the last frame has decided is done in the next one.
    Frames(1, 0);
    std::string before = Battle();
    Frames(5, 0);
    ASSERT_EQ(Battle(), before) << "in the pause after frame " << moment;
  }
}
