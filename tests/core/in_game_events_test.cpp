/*
 * Checks in what order subscribers hear an event and what happens when the list changes during a
 * round. Listeners write into one shared string, which is cleared before each part, so its text
 * shows who was called and when.
 */
#include "game/core/in_game_events.h"

#include <gtest/gtest.h>

#include <string>

#include "engine/app/engine.h"
#include "engine/scene/world.h"

namespace {

std::string heard;

class Ear : public Component {
 public:
  // An event sent without a value shows as -1.
  void Hear(InGameEventValue value) { heard += Owner().Name() + std::to_string(value.value_or(-1)) + " "; }
  // Swaps itself for Hear in the middle of a round. The round follows the list as it stood, so b's
  // Hear waits for the next event.
  void HearOnce(InGameEventValue) {
    heard += "once ";
    InGameEventManager::Unsubsribe(InGameEvents::OnPlayerShoot, Hears<&Ear::HearOnce>(this));
    InGameEventManager::Subsribe(InGameEvents::OnPlayerShoot, Hears<&Ear::Hear>(this));
  }
};
const ComponentClass<Ear> registered("Ear");

void Throw(InGameEventValue) { throw GameError("deaf"); }

}  // namespace

TEST(InGameEvents, GoRoundInOrderAndAsTheListStoodAtTheStart) {
  constexpr InGameEvents event = InGameEvents::OnPlayerShoot;
  heard.clear();
  Ref<Ear> a = Object::Create("a")->Add<Ear>(), b = Object::Create("b")->Add<Ear>();
  auto hearsA = Hears<&Ear::Hear>(a.Get()), hearsB = Hears<&Ear::Hear>(b.Get());
  InGameEventManager::Subsribe(event, hearsA);
  InGameEventManager::Subsribe(event, Hears<&Ear::HearOnce>(b.Get()));
  InGameEventManager::Subsribe(event, hearsA);
  InGameEventManager::SendEvent(event, 5);
  EXPECT_EQ(heard, "a5 once a5 ");
  heard.clear();
  // The same listener may be in the list twice, and this takes out one of the two.
  InGameEventManager::Unsubsribe(event, hearsA);
  InGameEventManager::SendEvent(event);
  EXPECT_EQ(heard, "a-1 b-1 ");

  heard.clear();
  World::DestroyNow(Ref<Object>(a->Owner()));
  InGameEventManager::Subsribe(event, Hears<&Throw>());
  InGameEventManager::Subsribe(event, hearsB);
  EXPECT_THROW(InGameEventManager::SendEvent(event), GameError);
  EXPECT_EQ(heard, "b-1 ") << "the dead hear nothing, and nobody hears after one who throws";
  InGameEventManager::Unsubsribe(event, Hears<&Throw>());
  // Subscribed twice, by HearOnce and above, so it has to be taken out twice.
  for (int i = 0; i < 2; ++i) InGameEventManager::Unsubsribe(event, hearsB);
  Engine::Reset();
}
