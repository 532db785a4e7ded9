#pragma once

#include <optional>
#include <string>

#include "game/events/cmd.h"

// Gold or goods that a page of a script shows, as they were drawn when it opened.
struct PageReward {
  int tovarIndex = 0;  // the number of the goods in the catalogue; below 0 it is gold
  int count = 0;       // below 0 it is a loss
};

// What a page has promised. The steps right behind it that pay, pay this.
struct PageRewards {
  int step = -1;           // the page's
  bool isPreview = false;  // the page only tells what will be paid later
  bool mustChoose = false;
  int picked = -1;  // the one that the player takes
  List<PageReward> drawn;

  // Whether this one comes when the page has been answered.
  bool Pays(int reward) const { return !isPreview && (!mustChoose || picked == reward); }
};

// A quest, a legend, a town or a fight on offer: a script of steps, and how far it has come.
struct NewEvent {
  std::string ID;
  std::string NAME;  // the key of its title
  bool IS_LEGEND = false, HAVE_QWEST = false;
  List<CMD> SCR;

  int SaveIndex = -1;  // of a town's warehouse: saves know it by this

  int_z ENABLE;                        // the script runs while this is 1
  int_z EXE;                           // the current step
  int debug_EXE = 0;                   // the same, but while an action runs: then it is that step
  int SET_EXE = -1;                    // a developer's jump: the next step, or -1
  int_z DaysTo_Block, DaysTo_Unblock;  // until it switches itself off, or on; 0 is never
  bool NewQwestInJournal = false, ShowOnMap = true;
  int NotedAs = 0;  // the journal lists tasks by this number; 0 while he has not got it
  bool Answer_FORVARD = false, Answer_BACK = false;  // the waiting step may go on; its offer is declined

  std::optional<PageRewards> pageRewards;  // until the steps behind the page have run
  Ref<Object> loadedLocation;              // the script's place at sea, while that is near the ship

  void MoveTo(int step) { EXE = debug_EXE = step; }
  // Of the steps before this one, or of all.
  void HideMarkers(int before) const;
  void HideMarkers() const { HideMarkers(SCR.Count()); }

  // With counters of its own: a plain copy would share them.
  NewEvent Copy() const;
};
