#pragma once

#include "engine/scene/component.h"

class Label;
class Ship;
struct Broadside;

// The first mate. He cries out who is in sight, and tells a newcomer what to do. Only lessons do without him.
class MatesAdvice : public Component {
 public:
  Ref<Object> AdviceBoard, AdviceAtPeace, AdviceInFight, AdviceOnDeck;  // and its places
  Ref<Label> Advice;       // one line that says what to do, or what comes next
  Ref<Object> JournalKey;  // beside it, when it speaks of the journal

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnLate() override;

 private:
  // What he says once, for some seconds.
  struct Remark {
    int quarters = 40;  // of a second
    bool hasBegun = false;

    bool IsDue() { return quarters > 0 && quarters-- > 0; }
    // Once there is a reason for it, he says it to the end.
    bool IsDueSince(bool hasReason) { return (hasBegun |= hasReason) && IsDue(); }
  };

  Routine KeepWatch();
  void LookOut();
  void OfferHelp();
  std::string WhatToDo();
  std::string WhatToDoAgainst(const Ship& enemy);
  std::string WhatToDoOnDeck();
  void LookAtVolley(const Broadside& volley);
  std::string HowVolleyWent();
  std::string WhatIsNew(const Ship& mine, const Ship& enemy);
  std::string WhatToDoInPeace(bool isNewcomer);
  std::string WhyGunsLoadLong();
  std::string HowToReadJournal();
  std::string WhatNext();
  void ShowAdvice() const;

  bool hasSighted = false;  // an enemy, since it was calm
  bool hasOfferedHelp = false;
  Remark ofRescue{32}, ofJournal, ofGunners, ofBowGuns{24}, ofBoarding{24}, ofRunaway{24}, ofStriking{28},
      ofBlocking{28}, ofPistol{20};

  std::string given;          // the mate's latest order in this fight
  std::string ofVolley;       // what he says of the latest one, as soon as its balls have landed
  int quartersOfVolley = 0;   // of a second, since it was fired
  int quartersAlongside = 0;  // of a second, since the ship lies beside an enemy

  std::string prospect;    // what he could go for, as he was told last
  int untilProspect = 60;  // quarters of a second at peace, until he hears of one again
};
