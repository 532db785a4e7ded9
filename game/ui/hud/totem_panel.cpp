#include <string>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/dlc_totem.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/landing_totem.h"
#include "game/ui/kept_clear.h"

// A totem on the panel below: how far it is awake. The rest of it is red while it is the other one's turn.
class TotemGauge : public Component {
 public:
  Ref<Slider> Awake;
  Ref<Image> Forbidden;
  Ref<Object> Lamp;  // all of it is awake

  static void Fields(FieldList& f) {
    f.Content("Awake", &TotemGauge::Awake);
    f.Content("Forbidden", &TotemGauge::Forbidden);
    f.Content("Lamp", &TotemGauge::Lamp);
  }

  void Show(const TotemPlace& totem, bool isOthersTurn) {
    Awake->SetValue(totem.Share());
    Forbidden->Owner().SetActive(isOthersTurn);
    Lamp->SetActive(totem.IsFull());
  }
};

// What the totems ashore promise the captain, how far he has woken them, and what the one near him wants.
class TotemPanel : public Component {
 public:
  Ref<Object> Totems;
  Ref<UiRect> Gauges;
  Ref<TotemGauge> TotemL, TotemR;
  Ref<Image> TotPower;
  Ref<Object> TotLightBOTH;  // the power is his
  Ref<Object> TotemWish;
  Ref<Label> Wish, Reason;
  Ref<Label> Guards;  // a warning, before they come

  static void Fields(FieldList& f) {
    f.Content("Totems", &TotemPanel::Totems);
    f.Content("Gauges", &TotemPanel::Gauges);
    f.Content("TotemL", &TotemPanel::TotemL);
    f.Content("TotemR", &TotemPanel::TotemR);
    f.Content("TotPower", &TotemPanel::TotPower);
    f.Content("TotLightBOTH", &TotemPanel::TotLightBOTH);
    f.Content("TotemWish", &TotemPanel::TotemWish);
    f.Content("Wish", &TotemPanel::Wish);
    f.Content("Reason", &TotemPanel::Reason);
    f.Content("Guards", &TotemPanel::Guards);
  }

  void OnCreated() override { home = Gauges->AnchoredPosition(); }

  void OnLate() override {
    Ref<LandingTotem> left = Hero::IsFighting() ? World::First<LandingTotem>() : nullptr;
    Ref<DLC_totem> alone = Hero::IsFighting() ? World::First<DLC_totem>() : nullptr;
    if (alone && !alone->IsNear(InSight)) alone = nullptr;
    Totems->SetActive(left || alone);
    if (left) ShowBoth(*left, *left->other);
    if (alone) ShowAlone(*alone);
    // On an island its map has that corner.
    if (Totems->IsActive()) KeptClear::PlaceBeside(*Gauges, home);
  }

 private:
  static constexpr float InSight = TotemPlace::InSight;

  void ShowBoth(const LandingTotem& left, const LandingTotem& right) {
    bool isSpoilt = left.IsBroken() || right.IsBroken();
    TotemL->Show(left, left.IsAhead());
    TotemR->Owner().SetActive(true);
    TotemR->Show(right, right.IsAhead());
    ShowPower(Explore::AwaitTotEnergy, left.IsSettled() && !isSpoilt, isSpoilt);
    const LandingTotem& near = Concerning(left, right);
    ShowWish(near, isSpoilt || left.IsSettled(), near.IsAhead());
    if (isSpoilt)
      Say("totem_broken", "totem_broken_why");
    else if (left.IsSettled())
      Say("totem_given", Power());
    else if (near.IsAhead())
      Say("totem_other", near.IsFull() ? Power() : "totem_in_turn");
    else
      AskToWake(near);
    Warn(!isSpoilt && !near.IsFull() && !near.IsAhead(), "totem_guards_both");
  }

  // The one near him; else the one that he has woken further.
  static const LandingTotem& Concerning(const LandingTotem& left, const LandingTotem& right) {
    for (const LandingTotem* totem : {&left, &right})
      if (totem->IsNear(InSight)) return *totem;
    return left.IsAhead() ? left : right;
  }

  // Beside it, and after he has left one whose face has just lit up: its guards come in the same moment, and
  // nobody reads while he fights them. How it has ended he is told once, and again only in a ring.
  void ShowWish(const TotemPlace& near, bool hasEnded, bool isOthersTurn) {
    constexpr float enough = 6;
    if (!hasEnded && (!isOthersTurn || near.IsNear(InSight))) readFor = 0;
    const bool isNews = hasEnded || isOthersTurn;
    if (isNews && !CaptainOnFoot::IsHunted()) readFor += Time::Frame();
    const bool isBeside = hasEnded ? near.IsCharging() : near.IsNear(InSight);
    // Over a chest the view comes so near that it would lie on him.
    TotemWish->SetActive(!CaptainOnFoot::Singletone->LockForChest &&
                         (isBeside || (isNews && readFor < enough)));
  }

  void ShowAlone(const DLC_totem& totem) {
    TotemR->Owner().SetActive(false);
    TotemL->Show(totem, false);
    ShowPower(DLC_totem::Power, totem.IsFull(), false);
    ShowWish(totem, totem.IsFull(), false);
    totem.IsFull() ? Say("totem_given", Power()) : AskToWake(totem);
    Warn(!totem.IsFull(), "totem_guards");
  }

  void Warn(bool isDue, const char* words) const {
    Guards->Owner().SetActive(isDue);
    if (isDue) V_Localization::ChangeLocaHolder(*Guards, words);
  }

  void AskToWake(const TotemPlace& totem) { Say(totem.IsCharging() ? "totem_wakes" : "totem_wake", Power()); }

  void ShowPower(int power, bool isHis, bool isSpoilt) {
    shownPower = power;
    TotPower->SetSprite(Explore::Singletone->TotPowIcons[power]);
    TotPower->color = isSpoilt ? Color{0.35f, 0.35f, 0.35f, 0.9f} : Color{1, 1, 1, 1};
    TotLightBOTH->SetActive(isHis);
  }

  std::string Power() const { return "Buf_" + ToText(shownPower); }

  void Say(const std::string& wish, const std::string& reason) {
    if (said == wish + reason) return;
    said = wish + reason;
    V_Localization::ChangeLocaHolder(*Wish, wish);
    V_Localization::ChangeLocaHolder(*Reason, reason);
  }

  Vec2 home;  // of the gauges
  int shownPower = 0;
  float readFor = 0;  // seconds in peace, since there are news
  std::string said;
};

static const ComponentClass<TotemGauge> registeredGauge("TotemGauge");
static const ComponentClass<TotemPanel> registered("TotemPanel");
