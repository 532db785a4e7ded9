/*
 * Gives a red notice each time it is switched on, then switches its own object off after 1.2
 * seconds of real time, so that it can be switched on again for the next call.
 */
#include "game/ui/hud/called_on_deck.h"

#include "engine/assets/picture.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/ui/v_notify.h"

static const ComponentClass<CalledOnDeck> registered("CalledOnDeck");

void CalledOnDeck::Fields(FieldList& f) { f.Content("sign", &CalledOnDeck::sign); }

void CalledOnDeck::OnEnabled() {
  constexpr double firstMoment = 1.2;
  until = Time::Real() + firstMoment;
  V_Notify::AddNotify({.view = sign, .ReplaceSame = true, .text = "called_on_deck", .ColorRed = true});
}

void CalledOnDeck::OnLate() {
  if (Time::Real() >= until) Owner().SetActive(false);
}
