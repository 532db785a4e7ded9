/*
 * Gives the captain's figure its small movements. ChangeMind now and then picks new angles to turn
 * to, and OnFrame lets the present angles follow them and sets body and head by these. Blink runs
 * on a countdown of its own. Both clocks use unscaled time.
 */
#include "game/ships/pirate_on_ship.h"

#include "engine/scene/fields.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"

static const ComponentClass<PirateOnShip> registered("PirateOnShip");

void PirateOnShip::Fields(FieldList& f) {
  f.Content("Case", &PirateOnShip::Case).Optional();
  f.Content("Head", &PirateOnShip::Head).Optional();
  f.Content("Lids", &PirateOnShip::Lids).Optional();
  f.Content("Beholder", &PirateOnShip::Beholder).Optional();
}

void PirateOnShip::ChangeMind() {
  auto perhaps = [](int percent, float& turn, int from, int to) {
    // The upper bound of a whole-number range is left out, hence the 1 more. Without luck the
    // wanted angle stays as it was.
    if (Chance::show.Range(0, 100) < percent) turn = static_cast<float>(Chance::show.Range(from, to + 1));
  };
  // Starting between 0 and 0.7 and ending past 0.95, the next change comes after about 0.25 to
  // 0.95 seconds.
  ChangerBehav = Chance::show.Range(0.0f, 0.7f);
  perhaps(17, caseRotation.z, -9, 17);
  perhaps(10, caseRotation.x, -10, 3);
  perhaps(17, caseRotation.y, -4, 3);
  perhaps(10, headRotation.x, -19, 25);
  perhaps(17, headRotation.y, -10, 9);
  perhaps(17, headRotation.z, -50, 49);
}

void PirateOnShip::Blink() {
  constexpr float closedFor = 0.11f, ajar = 0.2f;
  untilBlink -= V_math::UnscaledDeltaTime();
  // The countdown runs on below zero: the lids are shut from 0 down to -0.11, and only then is the
  // next wait drawn.
  if (untilBlink < -closedFor) untilBlink = Chance::show.Range(1.5f, 5.0f);
  // Open ones draw back into the head.
  const float closed = untilBlink < 0 ? 1 : ajar;
  Lids->SetLocalScale({1, closed, closed});
}

// Screens that stop the game show him too.
void PirateOnShip::OnFrame() {
  ChangerBehav += V_math::UnscaledDeltaTime();
  if (ChangerBehav > 0.95f) ChangeMind();

  auto follow = [](float& turn, float wanted, int sloth) {
    V_math::Flow(turn, wanted, sloth - 1, sloth, true);
  };
  // The present angles are kept apart from the wanted ones, so that a new choice does not make him
  // jump.
  follow(_caseRotation.x, caseRotation.x, 10);
  follow(_caseRotation.y, caseRotation.y, 10);
  follow(_caseRotation.z, caseRotation.z, 9);
  follow(_headRotation.x, headRotation.x, 6);
  follow(_headRotation.y, headRotation.y, 6);
  follow(_headRotation.z, headRotation.z, 5);
  if (Case) Case->SetLocalEuler(_caseRotation);
  if (Head) Head->SetLocalEuler(_headRotation);
  if (Lids) Blink();
}
