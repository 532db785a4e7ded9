#include "game/ui/introductions.h"

#include <algorithm>

#include "engine/app/fresh_start.h"
#include "engine/base/list.h"
#include "game/save/saves_manager.h"

namespace {

constexpr int Count = static_cast<int>(Topic::Helmsman) + 1;

// Seconds of play.
constexpr float Pause = 64;  // from one to the next

// In which somebody who has asked comes again. Scripts do so by the hour, and it never strikes in a harbour.
constexpr float PatienceOf(Topic topic) { return topic == Topic::Boarding ? 300 : 70; }

// Before which minute of play he has no use for it, or enough to do.
constexpr float EarliestOf(Topic topic) {
  using enum Topic;
  switch (topic) {
    case Gifts:
      return 6;
    case Reputation:
      return 8;
    case Flags:
    case Boosters:
      return 16;
    case GoldRush:
    case SeaEvents:
      return 15;
    case Handbills:
    case Waterspouts:
      return 20;
    case Shares:
    case Shop:
      return 25;
    case Friends:
      return 30;
    case FreeWork:
      return 40;
    default:
      return 0;
  }
}

Array<float, Count> asked;  // when each of them has asked last
float busySince = -Pause;   // with something else
const FreshStart fresh([] {
  asked.fill(-PatienceOf(Topic::Boarding));
  busySince = -Pause;
});

SaveDataProfile& Profile() { return *SavesManager::Profile(); }
float PlayTime() { return Profile().analitics.mainGameplayTime; }
int BitOf(Topic topic) { return 1 << static_cast<int>(topic); }

bool IsOfFights(Topic topic) { return topic == Topic::Boarding || topic == Topic::Helmsman; }

// What he has just promised, or seen in a harbour, goes on with what he does.
bool IsTooBusyFor(Topic topic) {
  bool goesOn = topic == Topic::Tasks || topic == Topic::Ways;
  return !goesOn && PlayTime() < busySince + Pause;
}

// Whoever has to wait until he is free holds up nobody who need not. The helmsman is spoken of in
// fights: there only boarding comes first.
bool IsAnotherFirst(Topic topic) {
  for (int i = 0; i < static_cast<int>(topic); ++i) {
    auto other = static_cast<Topic>(i);
    if (topic == Topic::Helmsman && !IsOfFights(other)) continue;
    bool waits = !Introductions::Knows(other) && PlayTime() < asked[i] + PatienceOf(other);
    if (waits && !IsTooBusyFor(other)) return true;
  }
  return false;
}

}  // namespace

bool Introductions::Knows(Topic topic) { return (Profile().topicsTold & BitOf(topic)) != 0; }

bool Introductions::MayTell(Topic topic) {
  if (Knows(topic)) return true;
  if (PlayTime() < 60 * EarliestOf(topic)) return false;
  asked[static_cast<int>(topic)] = PlayTime();
  // Most fights begin with a page, and are over before he is free.
  bool isFree = IsOfFights(topic) || !IsTooBusyFor(topic);
  return PlayTime() >= Profile().lastTopicTold + Pause && isFree && !IsAnotherFirst(topic);
}

bool Introductions::Tell(Topic topic) {
  if (!MayTell(topic)) return false;
  Meet(topic);
  return true;
}

void Introductions::Meet(Topic topic) {
  if (Knows(topic)) return;
  Profile().topicsTold |= BitOf(topic);
  Profile().lastTopicTold = PlayTime();
}

void Introductions::PutOff() { busySince = PlayTime(); }

bool Introductions::AwaitsFirstVictory() {
  constexpr int all = -1;
  return Profile().topicsTold != all && Profile().statistics.kills == 0;
}

void Introductions::BeginAnew() {
  Profile().topicsTold = 0;
  Profile().lastTopicTold = PlayTime();
}
