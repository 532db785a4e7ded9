/*
 * Moves the bodies that Space lists through one frame. BeginSteps, Step and EndSteps each settle
 * Space first, so what was changed since the last call is taken over before new poses are written
 * to the objects.
 */
#include "engine/physics/simulation.h"

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/contacts.h"
#include "engine/physics/space.h"
#include "engine/scene/slabs.h"

void Simulation::BeginSteps() {
  Space::Settle();
  const std::vector<Body*>& bodies = Space::Bodies();
  for (size_t i = 0; i < bodies.size(); ++i) {
    // The first visit in a frame: the others find them at hand.
    if (i + 8 < bodies.size()) Slabs::Fetch(bodies[i + 8], sizeof(Body));
    if (i + 4 < bodies.size()) Slabs::Fetch(&bodies[i + 4]->Owner(), sizeof(Object));
    bodies[i]->WritePose(bodies[i]->now);
  }
}

void Simulation::Step() {
  Space::Settle();
  // Each pass covers all bodies before the next begins, so Resolve never meets some bodies already
  // moved and others not.
  for (Body* body : Space::Bodies()) body->Accelerate();
  Contacts::Resolve();
  for (Body* body : Space::Bodies()) body->Move();
  for (Body* body : Space::Bodies()) body->WritePose(body->now);
  Contacts::Tell();
}

void Simulation::EndSteps() {
  Space::Settle();
  // With a share of 0.25, a body that went from x = 2 to x = 6 is shown at x = 3.
  float share = FrameClock::BetweenSteps();
  for (Body* body : Space::Bodies())
    body->WritePose({Lerp(body->before.position, body->now.position, share),
                     Blend(body->before.rotation, body->now.rotation, share)});
}

void Simulation::Reset() {
  Contacts::Reset();
  Space::Reset();
}
