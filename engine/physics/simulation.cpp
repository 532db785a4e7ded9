#include "engine/physics/simulation.h"

void Simulation::BeginSteps() {}
void Simulation::Step() {}
void Simulation::EndSteps() {}
void Simulation::Reset() {}
