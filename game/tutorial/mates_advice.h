#pragma once

#include "engine/scene/component.h"

class Label;

// The first mate. He cries out who is in sight, and tells a newcomer what to do, until there are lessons.
class MatesAdvice : public Component {
 public:
  Ref<Object> AdviceBoard, AdviceAtPeace, AdviceInFight;  // and its two places
  Ref<Label> Advice;                                      // one line that says what to do, or what comes next
  Ref<Object> JournalKey;                                 // beside it, when it speaks of the journal

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnLate() override;

 private:
  // What he says once, for some seconds.
  struct Remark {
    int quarters = 40;  // of a second

    bool IsDue() { return quarters > 0 && quarters-- > 0; }
  };

  Routine KeepWatch();
  void LookOut();
  void OfferHelp();
  std::string WhatToDo();
  std::string OrderInFight(std::string_view order);
  std::string WhatToDoInPeace(bool isNewcomer);
  std::string WhyGunsLoadLong();
  std::string HowToReadJournal();
  std::string WhatNext();
  void ShowAdvice() const;

  bool hasSighted = false;  // an enemy, since it was calm
  bool hasOfferedHelp = false;
  Remark ofJournal, ofGunners;

  std::string given;        // the mate's order in this fight
  int quartersOfOrder = 0;  // of a second, since he gave it

  std::string prospect;    // what he could go for, as he was told last
  int untilProspect = 60;  // quarters of a second at peace, until he hears of one again
};
