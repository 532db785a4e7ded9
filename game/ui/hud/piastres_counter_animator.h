#pragma once

#include "engine/base/list.h"
#include "engine/interface/ui_rect.h"

class Image;
class Label;

// The captain's gold. The number runs to its new value, and what he gains flies to the coins beside it, all
// in real time: gold comes while the game is paused, too. Over the shop the whole purse stays in sight, so
// that he sees what he has bought come.
class PiastresCounterAnimator : public UiPart {
 public:
  static inline Ref<PiastresCounterAnimator> instance;

  Ref<Image> coinsIcon, Shine;
  List<Ref<Image>> FlyCoin;  // from the middle of the icon; there are never more of them in the air
  Ref<Label> CoinsAmount;    // how much has come just now

  // False when there is no such counter.
  static bool SetValue(int gold);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  struct Flight {
    Vec2 from;
    float t = 1;  // below 0 it still waits, and from 1 on it has landed
  };

  void Show(int gold);
  void Begin();
  void Launch(int gold);
  void Roll(float seconds);
  void Fly(float seconds);
  void Bounce(float seconds);
  void FadeAmount(float seconds);

  int target = -1;  // what the captain has; below 0 nobody has told yet
  int goal = -1;    // what the number runs to,
  int from = 0;     // and where it began
  int shown = -1;
  int gained = 0;
  float rollT = 1, bounceT = 1, amountT = 1;  // from 0 to 1
  List<Flight> flights;                       // of each coin
};
