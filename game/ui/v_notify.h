#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Image;
class InFront;
class Label;
struct Sound;
struct Sprite;

struct Toast {
  Asset<Sprite> view;
  float HideTime = 5;        // real seconds
  bool ReplaceSame = false;  // refreshes a shown one with the same icon
  std::string text;          // a key, or what is shown as it stands
  int change = 0;            // of what the icon shows: stands before the text
  bool RotIcon = false;      // of goods whose picture lies on its side
  bool ColorRed = false, ColorGreen = false;
  int overrideSlot = -1;  // this one, whatever it shows; else the first that is free
  bool isAch = false;     // the banner of an achievement
  int danger = 0;         // skulls, for whom it announces

  // A gain in green with its plus sign, a loss in red.
  static Toast OfChange(Asset<Sprite> icon, int change, std::string behind = " ");
};

// Short notices that slide down, each to where nothing else is seen, stay for a while and slide back. Before
// a window only its own news hang: all others wait until it closes.
// They go by real time, so also during a pause. When all slots are taken, a further one is dropped.
class V_Notify : public Component {
 public:
  static inline Ref<V_Notify> singletone;
  // By slot, the seconds for which it stays down. 0 sends it back.
  static inline Array<float, 9> HideNotify{};

  Ref<Object> Rows;  // what they hang from
  List<Ref<Image>> Notify, NotifyIcon;
  Array<bool, 9> isAchievement{};  // the notice comes to the middle of the screen, as large as it was made
  Asset<Sound> NotifySound;

  Asset<Sprite> Piastr_Icon, xp_icon_mobile, Overload;
  Asset<Sprite> No_targ, No_rain, Escape;
  Asset<Sprite> Fire, Debuf_reload, Slower, Freez, Poisoned, Blinded;

  static void AddNotify(const Toast& toast);
  // For what comes one by one: while the toast of that icon is shown, it counts on. `name` is a key. In a
  // window each change does so, for one deal follows the other.
  static void AddUp(Asset<Sprite> icon, std::string_view name, int change, float seconds);
  // What it warned of is no longer so.
  static void TakeBack(Asset<Sprite> icon);
  Asset<Sprite> XP_Icon() const { return xp_icon_mobile; }
  // Empty while the slot is free.
  Label& TextOf(int slot) const;

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnLate() override;

 private:
  void Add(Toast toast);
  void Chime();
  // -1 when there is none.
  int SlotShowing(Asset<Sprite> icon) const;
  int FreeSlot() const;
  bool IsOfAnotherWindow(int slot) const;
  void Write(int slot, const Toast& toast);
  void Spell(int slot);
  void Hang(int slot);
  Vec2 HomeOf(int slot, Vec2 size) const;
  Rect AreaOf(int slot) const;
  void FindRoom(int slot, std::vector<Rect> taken, const std::vector<Rect>& ships);
  void SetIcon(int slot, Asset<Sprite> icon, bool isTurned);
  bool IsSeen() const;
  void Move(int slot);
  void Free(int slot);

  float Y(int slot) const;
  void SetY(int slot, float y);
  float ParkedY(int slot) const;
  float ShownY(int slot) const;

  Array<int, 9> sums{};             // by slot, of what was added up
  Array<std::string, 9> wordings;   // the keys of what stands behind these
  Array<Ref<InFront>, 9> raisedIn;  // the window in which he was told; none over sea and chart
  Array<bool, 9> hasRoom{};         // one that has none is out of sight, and its seconds wait
  Array<float, 9> readFor{};        // seconds, as a whole
  float leastLetters = 0;           // their size
  bool isInWindow = false;
};
