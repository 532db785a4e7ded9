#include "game/ui/v_notify.h"

#include <algorithm>
#include <utility>

#include "engine/app/screen.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "engine/sound/source.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/loc/v_localization.h"
#include "game/ui/in_front.h"
#include "game/ui/kept_clear.h"
#include "game/ui/skulls.h"

// After the panels, and the markers of ships.
static const ComponentClass<V_Notify> registered("V_Notify", 950);

namespace {

// Heights of a slot's middle over the upper edge of its row.
constexpr float Parked = 46, BannerParked = 150, Shown = -41;
constexpr float OutOfSight = 40;
constexpr float SizeOfBanner = 2;
constexpr int OverSea = 650, OverWindows = 850;  // the order of their sheet
// So far above its place it is seen at last, and as a whole: else it would lie over what is above it.
constexpr float Clear = 8, Solid = 3;
// So far from the middle a banner may hang.
constexpr float Aside = 160;

// From the upper corner to the first one: at sea below the purse, and for the gold that has just come.
constexpr Vec2 FromRight{84, 92}, FromLeft{16, 9};

constexpr int TextChild = 4, DangerChild = 5;
constexpr Color Red{0.999f, 0.3069f, 0.0052f, 0.999f}, Green{0.333f, 0.9729f, 0.0052f, 0.999f};
constexpr Color Gold{1, 0.7529f, 0.3098f, 0.9412f};

}  // namespace

void V_Notify::Fields(FieldList& f) {
  f.Shared("HideNotify", &HideNotify);
  f.Content("Rows", &V_Notify::Rows);
  f.Content("Notify", &V_Notify::Notify);
  f.Content("NotifyIcon", &V_Notify::NotifyIcon);
  f.Game("isAchievement", &V_Notify::isAchievement);
  f.Content("NotifySound", &V_Notify::NotifySound).Optional();
  f.Content("Piastr_Icon", &V_Notify::Piastr_Icon);
  f.Content("xp_icon_mobile", &V_Notify::xp_icon_mobile);
  f.Content("Overload", &V_Notify::Overload);
  f.Content("No_targ", &V_Notify::No_targ);
  f.Content("No_rain", &V_Notify::No_rain);
  f.Content("Escape", &V_Notify::Escape);
  f.Content("Fire", &V_Notify::Fire);
  f.Content("Debuf_reload", &V_Notify::Debuf_reload);
  f.Content("Slower", &V_Notify::Slower);
  f.Content("Freez", &V_Notify::Freez);
  f.Content("Poisoned", &V_Notify::Poisoned);
  f.Content("Blinded", &V_Notify::Blinded);
}

Toast Toast::OfChange(Asset<Sprite> icon, int change, std::string behind) {
  bool isGain = change > 0;
  return {
      .view = icon, .text = std::move(behind), .change = change, .ColorRed = !isGain, .ColorGreen = isGain};
}

void V_Notify::OnCreated() {
  singletone = this;
  HideNotify = {};
  leastLetters = TextOf(0).Format().smallestSize;
  V_Localization::LanguageChanged.Add(this, [this] {
    for (int slot = 0; slot < Notify.Count(); ++slot)
      if (!TextOf(slot).Text().empty()) Spell(slot);
  });
  for (int slot = 0; slot < Notify.Count(); ++slot) {
    SetY(slot, Parked);
    Free(slot);
  }
}

// ---- a new toast

void V_Notify::AddNotify(const Toast& toast) {
  if (singletone) singletone->Add(toast);
}

void V_Notify::AddUp(Asset<Sprite> icon, std::string_view name, int change, float seconds) {
  std::string line = V_Localization::GetTextLang("named_number");
  Toast toast = Toast::OfChange(icon, change, FillPlaceholder(line, 0, V_Localization::GetTextLang(name)));
  toast.HideTime = seconds;
  toast.ReplaceSame = true;
  AddNotify(toast);
}

void V_Notify::Add(Toast toast) {
  // What a window says lies over it, and news of the sea lies behind all windows.
  Get<Canvas>()->SetOrder(InFront::Holds(InFront::Time) && !Whereabouts::OnFoot() ? OverWindows : OverSea);
  if (toast.isAch && toast.overrideSlot == -1) {
    toast.overrideSlot = FreeSlot();
    // Before all other news.
    for (int slot = 0; slot < Notify.Count() && toast.overrideSlot == -1; ++slot)
      if (!isAchievement[slot]) toast.overrideSlot = slot;
    if (toast.overrideSlot == -1) return;
  }
  bool isPlaced = toast.overrideSlot != -1;
  // Without a sound: a warning may be raised in every frame.
  bool joinsSame = toast.ReplaceSame || (isInWindow && toast.change != 0);
  if (int same = joinsSame && !isPlaced ? SlotShowing(toast.view) : -1; same != -1) {
    bool goesOn = toast.change > 0 ? sums[same] > 0 : toast.change < 0 && sums[same] < 0;
    if (goesOn) toast.change = CappedSum(toast.change, sums[same]);
    return Write(same, toast);
  }

  int slot = isPlaced ? toast.overrideSlot : FreeSlot();
  // What the window says goes before the news that wait for its end.
  const bool isTaken = slot == -1;
  for (int other = 0; other < Notify.Count() && slot == -1; ++other)
    if (IsOfAnotherWindow(other)) slot = other;
  if (slot == -1) return;
  Write(slot, toast);
  SetIcon(slot, toast.view, toast.RotIcon);
  if (isPlaced || isTaken) SetY(slot, ParkedY(slot));
  Chime();
}

// Equally loud wherever the player is.
void V_Notify::Chime() {
  if (!NotifySound) return;
  SoundSource& source = *Owner().Ensure<SoundSource>();
  source.sound = NotifySound;
  source.Play();
}

void V_Notify::TakeBack(Asset<Sprite> icon) {
  if (int slot = singletone->SlotShowing(icon); slot != -1) HideNotify[slot] = 0;
}

// One that was raised in this very frame is still out of sight, and counts too.
int V_Notify::SlotShowing(Asset<Sprite> icon) const {
  for (int slot = Notify.Count() - 1; slot >= 0; --slot)
    if (NotifyIcon[slot]->GetSprite() == icon && (Y(slot) < OutOfSight || HideNotify[slot] > 0)) return slot;
  return -1;
}

int V_Notify::FreeSlot() const {
  for (int slot = 0; slot < Notify.Count(); ++slot)
    if (!NotifyIcon[slot]->GetSprite() && Y(slot) > OutOfSight && HideNotify[slot] <= 0) return slot;
  return -1;
}

bool V_Notify::IsOfAnotherWindow(int slot) const {
  return InFront::Holds(InFront::Orders) && raisedIn[slot] != InFront::Top();
}

void V_Notify::Write(int slot, const Toast& toast) {
  HideNotify[slot] = toast.HideTime;
  readFor[slot] = 0;
  raisedIn[slot] = InFront::Top();
  isAchievement[slot] = toast.isAch;
  sums[slot] = toast.change;
  Hang(slot);
  wordings[slot] = toast.text;
  Spell(slot);
  TextOf(slot).color = toast.ColorRed ? Red : toast.ColorGreen ? Green : Gold;
  const Ref<Object> danger = Notify[slot]->Owner().Child(DangerChild);
  danger->SetActive(toast.danger > 0);
  danger->Get<Skulls>()->Light(toast.danger);
}

void V_Notify::Spell(int slot) {
  int sum = sums[slot];
  std::string number = sum == 0 ? "" : (sum > 0 ? "+" : "") + Int32Extensions::ToStringWithThousands(sum);
  std::string words = V_Localization::GetTextLang(wordings[slot], wordings[slot]);
  bool hasItsPlace = words.find("{1}") != words.npos;
  TextOf(slot).SetText(hasItsPlace ? FillPlaceholder(words, 1, number) : number + words);
}

// A toast grows from the edge at which it hangs, a banner from its middle.
void V_Notify::Hang(int slot) {
  float side = isAchievement[slot] ? 0.5f : isInWindow ? 0 : 1;
  UiRect& place = Notify[slot]->Rectangle();
  place.SetPivot({side, 0.5f});
  place.SetAnchors({side, 1}, {side, 1});
  place.SetAnchoredPosition({0, Y(slot)});
  float size = isAchievement[slot] ? SizeOfBanner : 1;
  place.Owner().SetLocalScale({size, size, 1});
  TextFormat letters = TextOf(slot).Format();
  letters.smallestSize = leastLetters / size;
  TextOf(slot).SetFormat(letters);
}

void V_Notify::SetIcon(int slot, Asset<Sprite> icon, bool isTurned) {
  Image& image = *NotifyIcon[slot];
  image.SetSprite(icon);
  image.SetEnabled(static_cast<bool>(icon));
  image.Owner().SetLocalEuler({0, 0, isTurned ? 270.0f : 0});
}

// ---- down and up again

// At sea they hang at the right edge. In a window that is the place of what closes it: there they hang in the
// other corner.
Vec2 V_Notify::HomeOf(int slot, Vec2 size) const {
  Vec2 screen = Screen::InterfaceSize();
  if (isAchievement[slot]) return (screen - size) / 2;
  Vec2 corner = (isInWindow ? FromLeft : FromRight) * Rows->LocalScale().y;
  return {isInWindow ? corner.x : screen.x - corner.x - size.x, screen.y - corner.y - size.y};
}

// Where it is while it stays down.
Rect V_Notify::AreaOf(int slot) const {
  Rect area = Notify[slot]->Rectangle().WorldArea();
  Vec2 further{0, (ShownY(slot) - Y(slot)) * Rows->LocalScale().y};
  return {area.min + Screen::InterfaceSize() / 2 + further, area.size};
}

// Each stays where it is until something else wants to be seen there: it slides from before a ship. Without
// room it waits; a banner, without room near the middle.
void V_Notify::FindRoom(int slot, std::vector<Rect> taken, const std::vector<Rect>& ships) {
  for (int other = 0; other < Notify.Count(); ++other)
    if (other != slot && hasRoom[other]) taken.push_back(AreaOf(other));
  Rect area = AreaOf(slot), home{HomeOf(slot, area.size), area.size};
  const bool hangs = hasRoom[slot] && KeptClear::NearestRoom(area, taken) == area;
  std::vector<Rect> seen = taken;
  seen.insert(seen.end(), ships.begin(), ships.end());
  std::optional<Rect> room = KeptClear::NearestRoom(hangs ? area : home, seen);
  if (hangs && room == area) return;

  // Ships are worth a step, but no long way.
  constexpr float step = 160, pace = 5;
  if (!room || (room->min - home.min).Length() > step)
    room = hangs ? area : KeptClear::NearestRoom(home, taken);
  hasRoom[slot] = room && (!isAchievement[slot] || (room->min - home.min).Length() < Aside);
  if (!hasRoom[slot]) return;
  const float share = hangs ? Clamp01(pace * Time::RealFrame()) : 1;
  UiRect& row = *UiRect::Of(*Notify[slot]->Owner().Parent());
  row.SetAnchoredPosition(row.AnchoredPosition() + (room->min - area.min) * share / Rows->LocalScale().y);
}

void V_Notify::OnLate() {
  // On foot a page leaves his portrait and his task in sight: there they wait for its end. So they do behind
  // a window that lies over them, which would hide half of them.
  const bool hasWindow = InFront::Holds(InFront::Orders),
             isHidden = hasWindow && (Whereabouts::OnFoot() || InFront::IsBefore(*Get<Canvas>()));
  const bool wasInWindow = std::exchange(isInWindow, hasWindow && !isHidden);
  const bool isNewPlace = isInWindow != wasInWindow;
  std::vector<Rect> panels, ships;
  if (std::ranges::any_of(HideNotify, [](float seconds) { return seconds > 0; })) {
    panels = KeptClear::Of(KeptClear::News, &Owner());
    ships = KeptClear::ShipsOrSigns();
    // What touches a small ship seems to hide her.
    constexpr Vec2 around{10, 10};
    for (Rect& ship : ships) ship = {ship.min - around, ship.size + around * 2};
  }
  for (int slot = 0; slot < Notify.Count(); ++slot) {
    if (isNewPlace) Hang(slot);
    // A banner hangs before his own ship: in a fight he has no eye for it.
    const bool waits = isHidden || IsOfAnotherWindow(slot) || (isAchievement[slot] && Now::Fight());
    // Not even one that is going back anyway is seen any longer.
    if (waits) SetY(slot, std::max(Y(slot), ParkedY(slot)));
    hasRoom[slot] = hasRoom[slot] && HideNotify[slot] > 0 && !isNewPlace && !waits;
    if (HideNotify[slot] > 0 && !waits) FindRoom(slot, panels, ships);
    Move(slot);
  }
}

// What a page or the dark hides is read afterwards.
bool V_Notify::IsSeen() const {
  return Now::Clear() && (Get<Canvas>()->Order() == OverWindows || !InFront::Holds(InFront::Time));
}

void V_Notify::Move(int slot) {
  constexpr float longEnough = 1;
  float y = Y(slot), parked = ParkedY(slot);
  bool stays = HideNotify[slot] > 0;
  if (!stays && y >= parked && !NotifyIcon[slot]->GetSprite()) return;
  if (stays && !hasRoom[slot]) {
    // What he has read before a window hid it does not come again.
    if (readFor[slot] > longEnough) HideNotify[slot] = 0;
    return SetY(slot, parked);
  }
  if (stays && IsSeen()) {
    HideNotify[slot] -= Time::RealFrame();
    if (Notify[slot]->Get<CanvasGroup>()->alpha == 1) readFor[slot] += Time::RealFrame();
  }
  // The notice aims a little beyond its place, or it would never arrive.
  V_math::Flow(y, hasRoom[slot] ? ShownY(slot) : parked + 1, 1, 2, true);
  SetY(slot, y);
  if (!stays && y > parked) Free(slot);
}

void V_Notify::Free(int slot) {
  SetIcon(slot, {}, false);
  TextOf(slot).SetText("");
  isAchievement[slot] = false;
  Hang(slot);
}

// ---- the slots

Label& V_Notify::TextOf(int slot) const { return *Notify[slot]->Owner().Child(TextChild)->Get<Label>(); }

float V_Notify::Y(int slot) const { return Notify[slot]->Rectangle().AnchoredPosition().y; }

void V_Notify::SetY(int slot, float y) {
  UiRect& place = Notify[slot]->Rectangle();
  place.SetAnchoredPosition({place.AnchoredPosition().x, y});
  float above = (y - ShownY(slot)) / (isAchievement[slot] ? SizeOfBanner : 1);
  place.Get<CanvasGroup>()->alpha = Clamp01((above - Clear) / (Solid - Clear));
}

float V_Notify::ParkedY(int slot) const { return isAchievement[slot] ? BannerParked : Parked; }

float V_Notify::ShownY(int slot) const {
  return isAchievement[slot] ? -UiRect::Of(*Rows)->Height() / 2 : Shown;
}
