#include "engine/physics/simulation.h"

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/contacts.h"
#include "engine/physics/space.h"

void Simulation::BeginSteps() {
  Space::Settle();
  for (Body* body : Space::Bodies()) body->WritePose(body->now);
}

void Simulation::Step() {
  Space::Settle();
  for (Body* body : Space::Bodies()) body->Accelerate();
  Contacts::Resolve();
  for (Body* body : Space::Bodies()) body->Move();
  for (Body* body : Space::Bodies()) body->WritePose(body->now);
  Contacts::Tell();
}

void Simulation::EndSteps() {
  Space::Settle();
  float share = FrameClock::BetweenSteps();
  for (Body* body : Space::Bodies())
    body->WritePose({Lerp(body->before.position, body->now.position, share),
                     Blend(body->before.rotation, body->now.rotation, share)});
}

void Simulation::Reset() {
  Contacts::Reset();
  Space::Reset();
}
