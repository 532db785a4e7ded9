/*
 * Runs one routine for each question, which knocks at the set address, waits frame by frame and
 * hands over the result.
 */
#include "game/core/internet_checker.h"

#include "engine/base/time.h"
#include "engine/data/network.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"

static const ComponentClass<InternetChecker> registered("InternetChecker");

void InternetChecker::Fields(FieldList& f) {
  f.Content("ip", &InternetChecker::ip);
  f.Content("port", &InternetChecker::port);
}

void InternetChecker::Check(Ref<Living> asker, std::function<void(bool)> onCheckComplete) {
  Start(Probe(asker, std::move(onCheckComplete)));
}

Routine InternetChecker::Probe(Ref<Living> asker, std::function<void(bool)> onCheckComplete) {
  bool isReached = false;
  if (Network::IsPluggedIn()) {
    Network::Answer answer = Network::Knock(ip, port, timeoutSec);
    double deadline = Time::Real() + timeoutSec;
    while (!answer->IsDone() && Time::Real() < deadline) co_await NextFrame();
    // Running out of time leaves the answer undone, which counts as not reached.
    isReached = answer->IsDone() && answer->Reply().error.empty();
  }
  // Checked only now, since the asker may have gone during the wait; calling an empty function
  // would throw.
  if (asker && onCheckComplete) onCheckComplete(isReached);
}
