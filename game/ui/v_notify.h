#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/scene/component.h"

struct Sprite;

struct Toast {
  Asset<Sprite> view;
  float HideTime = 5;        // real seconds
  bool ReplaceSame = false;  // refreshes a shown one with the same icon
  std::string text;          // a key, or what is shown as it stands
  bool RotIcon = false;
  bool ColorRed = false, ColorGreen = false;
  int overrideSlot = -1;
  bool isAch = false;  // the banner of an achievement

  // A gain in green with its plus sign, a loss in red.
  static Toast OfChange(Asset<Sprite> icon, int change, const char* behind = " ");
};

// Short notices that slide down from the top of the screen. Their slots and their motion will live here;
// until then only the last one is remembered.
class V_Notify : public Component {
 public:
  static inline Ref<V_Notify> singletone;
  static inline Toast last;

  Asset<Sprite> Piastr_Icon, xp_icon_mobile, Overload;
  Asset<Sprite> No_targ, No_rain, Escape;
  Asset<Sprite> Fire, Debuf_reload, Slower, Freez, Poisoned, Blinded;

  static void AddNotify(Toast toast) { last = std::move(toast); }

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
