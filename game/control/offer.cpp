#include "game/control/offer.h"

#include "engine/base/time.h"
#include "engine/scene/type.h"
#include "game/control/commands.h"

static const ComponentClass<Offer> registered("Offer");

static constexpr double Pause = 1.2;

void Offer::OnEnabled() { freshUntil = Time::Game() + Pause; }
bool Offer::IsFresh() const { return Time::Game() < freshUntil; }

void Offer::OnFrame() {
  if (IsFresh() && Commands::IsGiven(Command::Map)) freshUntil = Time::Game() + Pause;
}
