#pragma once

#include "engine/base/math.h"

// What the player wants of his captain on foot, by fingers, mouse, keys and pad alike. While a window or the
// question for the prize is open, that is nothing.
struct HeroOrders {
  // ---- on the screen
  static inline Vec2 PimpaOffset;  // of the stick's knob from its middle; its length is StickReach at most
  static inline bool UIBTN_SignalAttakc = false, UIBTN_SignalBlock = false, UIBTN_SignalShoot = false,
                     UIBTN_SignalCanons = false;
  static inline bool holdsStrike = false;  // its signal also tells of a press that was over within a frame
  static constexpr float StickReach = 65;
  // The view has come round behind him while the player held him back: so he goes on, until that is let go.
  static inline bool backLeadsOn = false;

  // Of that frame. -1, 0 or 1 to the right, and ahead.
  int aside = 0, ahead = 0;
  bool isSlow = false;
  bool isHeldBack = false;  // by whatever steers him, wherever that leads
  bool strikes = false, blocks = false, aims = false;
  bool callsGuns = false;  // those of his ship, ashore

  bool Moves() const { return aside != 0 || ahead != 0; }
  // From where he looks to where he walks, in degrees.
  float Turn() const;
  // The same with "back" read as "ahead".
  float TurnFromBehind() const;
  static HeroOrders Now();
};
