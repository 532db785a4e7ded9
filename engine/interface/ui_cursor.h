#pragma once

#include <optional>
#include <vector>

#include "engine/input/key_repeat.h"
#include "engine/interface/cursor_ways.h"
#include "engine/interface/ui_rect.h"

// With it a pad, or the keys alone, work a window: everything that a finger could touch there. Arrows, stick
// and cross lead to the nearest control on that side, and pull a slider; Return and the lowest button under
// the right thumb press. W, A, S and D do the same as arrows, and Tab goes through all there is. Lists move
// along with it. While a control hears the keys (Interface::Select), it rests.
class UiCursor final : public UiPart {
 public:
  // Arrows and the pad's cross always count, these while nobody else wants them.
  struct Heard {
    bool letters = false;  // and Tab
    bool stick = true;
  };

  // None: it has nothing to do. In a window that was only covered by others it finds back to its place.
  // What he works at may be one page of it. What stands beside is reached from there, too.
  void Walk(Ref<Object> next, Ref<Object> page, Ref<Object> beside, Heard besidesArrows);
  // For a window in which something else is shown now: who is still firing when it opens shall not answer it
  // unread.
  void BeginAnew();
  bool IsDeaf() const { return deafFor > 0; }
  // As if the player had led it there.
  void StepOn(const Ref<Object>& control);
  // What he has pressed is used up, and the same button would do something else: he goes on there, also from
  // behind a question. No press counts until his thumb rests.
  void LeadTo(const Ref<Object>& control);
  // From "Buy" to the goods that have led there. False when he has not come there from them.
  bool StepBack();
  // What it lies on.
  Ref<Object> Under() const;
  bool IsShown() const { return frame->IsActive(); }
  // Whoever leafs through a story presses once too often: where an answer cannot be taken back, the first
  // step or press only shows the cursor.
  bool AwaitsStep() const;

  // Whether this key or button works the cursor, and so gives no command: only while the cursor has a window,
  // and just after a press has closed that.
  bool TakesKey(int key) const;
  bool TakesPadButton(int button) const;

  static void Fields(FieldList& f);
  void OnFrame() override;
  void OnLate() override { Settle(); }

 private:
  struct Stay {
    Ref<Object> panel;  // a window, or the open list of a dropdown
    double since = 0;   // real time
    double openAt = 0;  // and when it last was not locked
    bool isUsed = false;
    bool hasStepped = false;  // since something else is shown
    bool isLed = false;       // by a press or his steps, to what can be done with what he has chosen
    Ref<Object> ledBy = {};   // that press was on this
    Ref<Object> under = {};
    Ref<Object> pointedAt = {};    // by finger or mouse since: once what it opens is closed, he goes on there
    Ref<Object> steppedFrom = {};  // just before, out of its row or column, in this direction
    Vec2 steppedBy = {};
    Ref<Object> leftDeed = {};  // for what leads there
    bool isBeginning = false;   // when the cursor came there
    // Of that, also when it has gone.
    std::optional<Vec2> place = {};
    CursorWays::Sign sign = {};
    Ref<Object> parent = {};
    std::vector<Ref<Object>> pressed = {};  // the last one last
    bool isDone = false;  // what he had under it: he does not go back at once to what he had pressed before
  };

  void Enter(Ref<Object> panel);
  CursorWays::Grounds Grounds() const;
  Ref<Object> InPlaceOfLost() const;
  bool HasJustPressed() const;
  Ref<Object> LeaderHere() const;
  void Rest();
  void Settle();
  void FollowFinger();
  bool Presses();
  void Press();
  void Lead();
  Ref<Object> WhereHeLeft(const Ref<Object>& deeds) const;
  bool IsHeldByPage(const Object& next, Vec2 way) const;
  Ref<Object> OrPage(const Ref<Object>& next, Vec2 way) const;
  Ref<Object> TurningBack(Vec2 way) const;
  void Go(Vec2 way);
  void LieOn(const Ref<Object>& control);
  bool HasPointedAtChosen() const;
  bool IsAtHand() const;
  void KeepToChosen();

  Ref<Object> window, page, beside;
  Ref<Object> frame;        // around what it lies on; hidden while the player points with finger or mouse
  std::vector<Stay> stays;  // the last one is where it is, over those that it will come back to
  float deafFor = 0;        // real seconds
  Heard hears;
  bool usesKeys = false;  // or a pad, at least now and then
  KeyRepeat repeat, press;
  Ref<Object> pressed;  // what the key that is held has pressed
  Ref<Object> leadsTo;  // what he has just pressed does, but nothing is there yet
  // Real time: a press, when it last had a window, and when it was led from what had gone to another kind.
  double pressedAt = -1, walkedAt = 0, ledAt = -1;
};
