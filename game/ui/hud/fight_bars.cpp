// The fights that the chart offers, side by side at its lower edge: a bar slides up for each, and down when
// it is no longer on offer.

#include <algorithm>
#include <cmath>

#include "engine/app/screen.h"
#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/input/pad.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/events/events.h"
#include "game/events/fight_offer.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/journal_rules.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/readiness.h"
#include "game/ships/ship_state.h"
#include "game/ui/hud/key_hint.h"
#include "game/ui/skulls.h"
#include "game/world/chart_view.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"

namespace {

constexpr float Hidden = -254, OutOfSight = -246, Shown = 8, Apart = 306;
constexpr Color Foe{0.82f, 0.25f, 0.21f, 1}, Friend{0.37f, 0.6f, 0.23f, 1};
constexpr Color PaleFoe{1, 0.65f, 0.55f, 1}, PaleFriend{0.7f, 0.9f, 0.55f, 1};  // to be read on wood

int IndexOf(const std::shared_ptr<FightOffer>& offer) { return Events::Singletone->FightBAR.IndexOf(offer); }

const char* IconOf(const FightOffer& offer) {
  constexpr int morning = 6;
  if (offer.SecondFaction()) return "icons/duel";
  if (offer.IsOfTraders()) return "icons/chest";
  return SavesManager::Profile()->map.time < morning ? "icons/moon" : "icons/swords";
}

// He has come to land, and could if nobody were in sight.
bool IsLandingBarred() {
  Ref<PointOnMap> place = PointOnMap::OfShip();
  return place && place->IsBarred() && place->IsSought();
}

const char* RelationTo(const FightOffer& offer) {
  return offer.IsWithFriends() ? "offer_friend" : offer.BarsLanding() ? "offer_foe" : "offer_prey";
}

}  // namespace

class FightBar : public Component {
 public:
  std::shared_ptr<FightOffer> offer;  // that it shows; none while it is free

  Ref<Label> Title, Relation, Bounty, Gold, Costs, Passes, Lacks, Angered, Deed;
  Ref<Image> Ring, Plate, Icon, Flag, SecondFlag;
  Ref<Button> Take, Crew;    // who fights: the captain, or his men alone
  Ref<Object> Between;       // two who fight each other
  Ref<Skulls> Danger;        // how hard it will be
  Ref<Object> Peace;         // or that nobody has to fight
  Ref<Object> Stay, Reward;  // for how long, and for what
  Ref<Object> Warning;       // the own ship is not ready for it
  Ref<Object> Anger;         // whom he would offend
  Ref<Object> Key, CrewKey;  // of the pad, which gives the answer beside which it stands
  Ref<Object> Turn;          // and its other one, by which that passes on to the next answer

  void Begin(const std::shared_ptr<FightOffer>& next);
  // While another one leaves, those that stay keep their places; and a new one waits until its own is free.
  void Slide(bool mayStepAside, bool hasRoom);
  void ShowKeys(const Ref<Button>& answer, bool hasNext) const;
  bool IsSeen() const { return offer && height > OutOfSight; }
  bool IsLeaving() const;
  bool IsInWayOf(const FightBar& other) const;
  // From the middle of the chart's lower edge.
  Vec2 Place() const { return {across, height}; }
  void Fight() { Events::Singletone->FightBarAct(IndexOf(offer)); }
  void LeaveToCrew() { Events::Singletone->FightBarActAuto(IndexOf(offer)); }

  // Of a lone one from the middle, where it would hide much of the chart.
  static inline float aside = 0;

  static void Fields(FieldList& f);
  void OnEnabled() override {
    V_Localization::LanguageChanged.Add(this, [this] { Write(); });
  }
  void OnDisabled() override {
    V_Localization::LanguageChanged.Remove(this);
    offer = nullptr;
  }

 private:
  static float GoalOf(int index) {
    const int count = Events::FightBAR_cnt();
    if (count == 1) return aside;
    return Apart * (static_cast<float>(index) - static_cast<float>(count - 1) / 2);
  }
  void Write();
  void TellCosts() const;
  void TellHours();
  bool BarsLanding() const { return offer->BarsLanding() && IsLandingBarred(); }
  static void ShowFlag(Image& flag, std::optional<int> faction);

  bool isWithFriends = false;
  int toldHours = -1, toldFlag = -1;  // the captain's own
  bool isToldUnderSail = false, isToldToBar = false;
  float across = 0, height = Hidden;
};

void FightBar::Fields(FieldList& f) {
  f.Content("Title", &FightBar::Title);
  f.Content("Relation", &FightBar::Relation);
  f.Content("Bounty", &FightBar::Bounty);
  f.Content("Gold", &FightBar::Gold);
  f.Content("Costs", &FightBar::Costs);
  f.Content("Passes", &FightBar::Passes);
  f.Content("Lacks", &FightBar::Lacks);
  f.Content("Angered", &FightBar::Angered);
  f.Content("Anger", &FightBar::Anger);
  f.Content("Deed", &FightBar::Deed);
  f.Content("Warning", &FightBar::Warning);
  f.Content("Key", &FightBar::Key);
  f.Content("CrewKey", &FightBar::CrewKey);
  f.Content("Turn", &FightBar::Turn);
  f.Content("Ring", &FightBar::Ring);
  f.Content("Plate", &FightBar::Plate);
  f.Content("Icon", &FightBar::Icon);
  f.Content("Flag", &FightBar::Flag);
  f.Content("SecondFlag", &FightBar::SecondFlag);
  f.Content("Take", &FightBar::Take);
  f.Content("Between", &FightBar::Between);
  f.Content("Danger", &FightBar::Danger);
  f.Content("Peace", &FightBar::Peace);
  f.Content("Stay", &FightBar::Stay);
  f.Content("Reward", &FightBar::Reward);
  f.Content("Crew", &FightBar::Crew);
  f.Operation("Fight", &FightBar::Fight);
  f.Operation("LeaveToCrew", &FightBar::LeaveToCrew);
}

void FightBar::ShowFlag(Image& flag, std::optional<int> faction) {
  flag.Owner().SetActive(faction.has_value());
  if (faction) flag.SetSprite(NewGlobalMap::singletone->FractionFlags[*faction]);
}

void FightBar::TellCosts() const {
  constexpr float roundTo = 5;
  auto roundedUp = [](float number) {
    return ToText(static_cast<int>(roundTo * std::ceil(number / roundTo)));
  };
  auto [balls, hull] = EventShipSpawner::ForecastOfAutoFight(*offer->event, offer->step, offer->enemies);
  std::string words = V_Localization::GetTextLang("offer_crew_costs");
  words = FillPlaceholder(words, 0, roundedUp(static_cast<float>(balls)));
  words = FillPlaceholder(words, 1, roundedUp(std::round(100 * hull)));
  Costs->SetText(ReplaceAll(words, "#", "\n"));
}

// Hours pass only under sail, and whoever sails on leaves him behind.
void FightBar::TellHours() {
  toldHours = offer->hoursLeft;
  isToldUnderSail = NewGlobalMap::IsSailing();
  isToldToBar = BarsLanding();
  const char* words = isToldToBar ? "offer_bars" : isToldUnderSail ? "offer_passes" : "offer_stays";
  Passes->SetText(FillPlaceholder(V_Localization::GetTextLang(words), 0, ToText(toldHours)));
  std::string lack = isWithFriends ? "" : Readiness::Warning();
  if (lack.empty() && offer->IsAgainstBoth()) lack = "offer_against_both";
  Warning->SetActive(!lack.empty());
  Lacks->SetText(V_Localization::GetTextLang(lack));
  std::string cost = FightOffer::CostOf(offer->event->SCR[offer->step]);
  Anger->SetActive(!cost.empty());
  Angered->SetText(ReplaceAll(cost, ", ", ",\n"));  // two names have no room beside each other
}

void FightBar::Write() {
  isWithFriends = offer->IsWithFriends();
  toldFlag = MyShip()->FracIndex;
  TellHours();
  Title->SetText(V_Localization::GetTextLang(offer->event->NAME));
  Relation->SetText(V_Localization::GetTextLang(RelationTo(*offer)));
  Relation->color = isWithFriends ? PaleFriend : PaleFoe;
  Relation->Owner().SetActive(!offer->SecondFaction());
  V_Localization::ChangeLocaHolder(*Deed, isWithFriends ? "offer_attack" : "offer_fight");
  TellCosts();
  Danger->Owner().SetActive(!isWithFriends);
  Peace->SetActive(isWithFriends);
  ShowFlag(*Flag, offer->Faction());
  ShowFlag(*SecondFlag, offer->SecondFaction());
  Between->SetActive(offer->SecondFaction().has_value());
  Ring->color = isWithFriends ? Friend : Foe;
  Plate->SetSprite(Assets::Load<Sprite>(isWithFriends ? "interface/round" : "interface/round-red"));
}

void FightBar::Begin(const std::shared_ptr<FightOffer>& next) {
  offer = next;
  across = GoalOf(IndexOf(next));
  height = Hidden;
  Write();
  Icon->SetSprite(Assets::Load<Sprite>(IconOf(*offer)));
  Danger->Light(offer->Danger());
  bool isForBoarding = JournalRules::HasToBoard(*offer->event);
  V_Localization::ChangeLocaHolder(*Bounty, isForBoarding ? "offer_for_boarding" : "offer_bounty");
  int pay = offer->Pay();
  Gold->SetText(Int32Extensions::ToStringWithThousands(pay));
  Reward->SetActive(pay > 0 && !offer->MayBeLeftToCrew());
  Stay->SetActive(offer->hours > 0);
  Ring->fill = 1;
  Owner().SetActive(true);
}

bool FightBar::IsLeaving() const { return offer && IndexOf(offer) < 0; }

bool FightBar::IsInWayOf(const FightBar& other) const {
  constexpr float nearly = 12;
  return this != &other && IsSeen() && std::abs(across - other.across) < Apart - nearly;
}

void FightBar::Slide(bool mayStepAside, bool hasRoom) {
  // The captain may hoist another flag while it stands.
  if (toldFlag != MyShip()->FracIndex || isWithFriends != offer->IsWithFriends()) Write();
  if (toldHours != offer->hoursLeft || isToldUnderSail != NewGlobalMap::IsSailing() ||
      isToldToBar != BarsLanding())
    TellHours();
  int index = IndexOf(offer);
  // While he reads of something else it waits, and comes again.
  bool isOffered = index >= 0 && !Now::Result();
  if (!isOffered && offer->IsUnseen()) offer->since = Time::Real();
  if (isOffered && !IsSeen()) across = GoalOf(index);
  V_math::Flow(height, isOffered && (IsSeen() || hasRoom) ? Shown : Hidden, 1, 2, false);
  if (isOffered && mayStepAside) V_math::Flow(across, GoalOf(index), 1, 2, false);
  UiRect::Of(Owner())->SetAnchoredPosition({across, height});
  // Who meant the chart that lay here a moment ago shall not find himself in a fight. On the pad the keys
  // rest as long by themselves.
  const bool isMeantForChart = Input::WasLastPointing() && offer->IsUnseen();
  Take->interactable = Crew->interactable = isOffered && height > 0 && !isMeantForChart;
  Crew->Owner().SetActive(isOffered && offer->MayBeLeftToCrew());
  if (!isOffered && height < OutOfSight) return Owner().SetActive(false);

  if (offer->hours > 0) V_math::Flow(Ring->fill, V_math::Share(offer->hoursLeft, offer->hours), 3, 4, false);
}

void FightBar::ShowKeys(const Ref<Button>& answer, bool hasNext) const {
  Key->SetActive(answer == Take);
  CrewKey->SetActive(answer == Crew);
  // Alone it would be pressed for the answer, whose own comes a moment later.
  const Ref<Object>& key = answer == Take ? Key : CrewKey;
  const bool isTold = Turn->IsActive() || key->Get<KeyHint>()->Cap->IsActive();
  Turn->SetActive(hasNext && (answer == Take || answer == Crew) && isTold);
}

class FightBars : public Component {
 public:
  List<Ref<FightBar>> Bar;
  List<Ref<Image>> Shade;    // lets them stand out from the chart
  Ref<Object> OtherAnswers;  // there are more than one

  static void Fields(FieldList& f) {
    f.Content("Bar", &FightBars::Bar);
    f.Content("Shade", &FightBars::Shade);
    f.Content("OtherAnswers", &FightBars::OtherAnswers);
  }

  void OnLate() override {
    for (const std::shared_ptr<FightOffer>& offer : Events::Singletone->FightBAR) {
      auto shown = std::ranges::find(Bar, offer, [](const Ref<FightBar>& bar) { return bar->offer; });
      auto free = std::ranges::find(Bar, nullptr, [](const Ref<FightBar>& bar) { return bar->offer; });
      if (shown != Bar.end() || free == Bar.end()) continue;
      if (std::ranges::none_of(Bar, &FightBar::IsSeen)) FightBar::aside = WhereItHidesLess();
      (*free)->Begin(offer);
    }
    // One whose offer has gone while the chart was hidden does not come back.
    bool isAnyLeaving = std::ranges::any_of(Bar, [](const Ref<FightBar>& bar) { return bar->IsLeaving(); });
    for (const Ref<FightBar>& bar : Bar) {
      if (!bar->offer) {
        bar->Owner().SetActive(false);
        continue;
      }
      bool hasRoom =
          std::ranges::none_of(Bar, [&bar](const Ref<FightBar>& other) { return other->IsInWayOf(*bar); });
      bar->Slide(!isAnyLeaving, hasRoom);
    }
    OfferToPad();
    ShadeThem();
  }

 private:
  // In the middle, or on its left if fewer signs lie there.
  static float WhereItHidesLess() {
    constexpr float left = -280;
    const std::vector<Rect> signs = ChartView::Signs();
    auto hiddenAt = [&signs](float across) {
      const Vec2 size{Apart, Shown - Hidden};
      const Rect bar{{Screen::InterfaceSize().x / 2 + across - size.x / 2, 0}, size};
      return std::ranges::count_if(signs, [&bar](const Rect& sign) { return sign.Overlaps(bar); });
    };
    return hiddenAt(left) < hiddenAt(0) ? left : 0;
  }

  // Its stick and its lowest button choose where to sail next, so no frame leads to the answers.
  void OfferToPad() {
    List<Ref<Button>> answers;
    for (const Ref<FightBar>& bar : Bar)
      for (const Ref<Button>& one : {bar->Take, bar->Crew})
        if (one->Owner().IsActiveInHierarchy() && one->interactable) answers.push_back(one);
    bool hasNext = answers.Count() > 1;
    bool mayTurn = std::ranges::any_of(Bar, [](const Ref<FightBar>& bar) { return bar->Turn->IsActive(); });
    bool turns = hasNext && answer && mayTurn && Input::PadWentDown(Pad::RightShoulder) &&
                 Interface::FindTap(answer->Owner());
    if (turns || !answers.Contains(answer))
      answer = answers.empty() ? nullptr : answers[(answers.IndexOf(answer) + 1) % answers.Count()];
    OtherAnswers->SetActive(hasNext);
    for (const Ref<FightBar>& bar : Bar) {
      bar->ShowKeys(answer, hasNext);
      if (turns)
        for (const Ref<Object>& key : {bar->Key, bar->CrewKey}) key->Get<KeyHint>()->CountAtOnce();
    }
  }

  // Each has its own, which goes with it.
  void ShadeThem() {
    float& alpha = Events::FightBAR_shadowAlpha;
    bool isOffered = Events::FightBAR_cnt() > 0;
    V_math::FadeTF(alpha, isOffered ? 0.7f : 0, isOffered ? 0.5f : 0.6f);
    if (std::ranges::none_of(Bar, [](const Ref<FightBar>& bar) { return bar->Owner().IsActive(); }))
      alpha = 0;
    constexpr float below = 38;
    for (int i = 0; i < Bar.Count(); ++i) {
      Shade[i]->Owner().SetActive(Bar[i]->IsSeen());
      Shade[i]->color.a = 0.6f * alpha;
      UiRect::Of(Shade[i]->Owner())->SetAnchoredPosition(Bar[i]->Place() - Vec2{0, below});
    }
  }

  Ref<Button> answer;  // that the pad gives
};

static const ComponentClass<FightBar> aBar("FightBar");
static const ComponentClass<FightBars> allBars("FightBars");
