#pragma once

#include "engine/interface/ui_rect.h"

class Button;
class Label;

// One subject of the journal. What its lines don't hold goes on behind the page, and a swipe, the wheel, a
// key or a button turns it. It is written anew whenever it is opened.
class JournalPage : public UiPart {
 public:
  int lines = 10;  // on each page

  // The same page after a change.
  void Refresh();
  // For another list.
  void OpenFirst() { OpenWith(0); }
  // The page on which this item stands, counted from 0.
  void OpenWith(int item);
  bool CanTurn(int by) const;
  void Turn(int by);
  void TurnOn() { Turn(1); }
  void TurnBack() { Turn(-1); }

  static void Fields(FieldList& f);
  void OnEnabled() override { Refresh(); }

 protected:
  // Writes what belongs on the page from this item on, counted from 0. How many there are in all.
  virtual int Write(int first) = 0;

 private:
  int LastPage() const { return std::max(all - 1, 0) / lines; }

  int page = 0, all = 0;
  Ref<Label> Number;  // "page 2/3"; seen while there are several
  Ref<Button> Next, Previous;
};
