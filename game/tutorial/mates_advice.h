#pragma once

#include "engine/scene/component.h"
#include "game/tutorial/advice_at_peace.h"
#include "game/tutorial/advice_in_fight.h"
#include "game/tutorial/advice_on_deck.h"

class Label;

// The first mate. He cries out who is in sight, and tells a newcomer what to do. Only lessons do without him.
class MatesAdvice : public Component {
 public:
  Ref<Object> AdviceBoard, AdviceAtPeace, AdviceInFight, AdviceOnDeck;  // and its places
  Ref<Label> Advice;       // one line that says what to do, or what comes next
  Ref<Object> JournalKey;  // beside it, when it speaks of the journal
  // Behind the button that takes in sail, when it speaks of that: the pad has another one.
  Ref<Object> LightOfLessSail, LightOfNextSail;

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnLate() override;

 private:
  Routine KeepWatch();
  void LookOut();
  void OfferHelp(const char* title);
  void OfferHelpOnce(const std::string& key, const char* title);
  void OfferHelpInVain();
  void OfferHelpPastRings();
  void Speak(bool isHeard);
  void LightButtons() const;
  std::string WhatToDo();
  std::string WhatToDoAtPeace();
  void ShowAdvice();

  bool hasSighted = false;  // an enemy, since it was calm
  int quartersAtSea = 0;    // of a second, since the last harbour or chart
  bool hasOfferedHelp = false;
  bool isAtRing = false;  // where a task awaits him
  int ringsPassed = 0;    // without stopping there
  PeaceAdvice atPeace;
  FightAdvice inFight;
  DeckAdvice onDeck;
  MatesRemark ofRunaway{24};
  Ref<Ship> spokenOf;
  bool wasTimeToFire = false;
};
