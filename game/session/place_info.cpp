/*
 * Decides what the chart says of a place, where that bubble stands, and which sign a finger or a
 * push means. Tell gathers the words, opens the tooltip at the seal and keeps place and bubble in
 * the one PlaceInfo of the HUD; from then on OnLate follows the seal and looks for room, while
 * OnFrame closes the bubble when its time is over. The searches for goals and callers go through
 * the list of events, those for signs compare distances on the screen.
 */
#include "game/world/place_info.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <limits>
#include <optional>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/bubble.h"
#include "engine/interface/canvas.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/fight_offer.h"
#include "game/events/goals.h"
#include "game/events/harbour_terms.h"
#include "game/events/journal.h"
#include "game/events/landings.h"
#include "game/events/map_ship_ghost.h"
#include "game/events/new_event.h"
#include "game/events/new_event_loader.h"
#include "game/events/our_town.h"
#include "game/events/ruins.h"
#include "game/loc/v_localization.h"
#include "game/ships/forts.h"
#include "game/town/our_town_script.h"
#include "game/town/town_info_items.h"
#include "game/town/town_panel.h"
#include "game/ui/hud_panels.h"
#include "game/ui/kept_clear.h"
#include "game/ui/ui_tooltip.h"
#include "game/ui/v_notify.h"
#include "game/world/chart_view.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"

static const ComponentClass<PlaceInfo, UiPart> registered("PlaceInfo");

void PlaceInfo::Fields(FieldList& f) { f.Content("Wares", &PlaceInfo::Wares); }

namespace {

bool IsOwn(const PointOnMap& place) { return place.MyEvent->ID == OurTown::Id; }

// Ruins count before any faction: as long as days are left, a fort or a town that would be hostile
// lets him in. The step is read without a check, so a place that is not his own must have one.
bool LetsHimIn(const PointOnMap& place) {
  constexpr int academy = -2;
  int faction = place.Faction();
  if (IsOwn(place) || faction == academy || Ruins::DaysLeft(*place.Step()) > 0) return true;
  return place.IsFort() ? FactionOfFort(faction) == faction : HarbourTerms::IsOpenTo(faction);
}

// The place must have a step, even his own town. WelcomeAt comes here only after it has dealt with
// captains, islands and passages and has turned away whatever is neither town nor fort.
std::string WordFor(const PointOnMap& place) {
  if (int days = Ruins::DaysLeft(*place.Step()))
    return FillPlaceholder(V_Localization::GetTextLang("fort_ruins"), 0, ToText(days));
  bool isOpen = LetsHimIn(place);
  return V_Localization::GetTextLang(IsOwn(place)     ? "our_town"
                                     : place.IsFort() ? (isOpen ? "fort_silent" : "fort_fires")
                                                      : (isOpen ? "town_open" : "town_closed"));
}

std::string Coloured(const PointOnMap& place) {
  return std::string("<color=") + (LetsHimIn(place) ? "#6FCF5F" : "#FF6A55") + ">" + WordFor(place) +
         "</color>";
}

// Of another captain: how hard he will be to beat, and what he is worth.
std::string ChallengeOf(const PlayerShipConfig& ship) {
  using Settings = NimbusRemoteSettings;
  constexpr const char* words[][2] = {
      {"#6FCF5F", "ghost_weaker"}, {"#F3C86A", "ghost_equal"}, {"#FF6A55", "ghost_stronger"}};
  // DangerOf has to give 1, 2 or 3, as it picks the row: 1 is the green ghost_weaker, 3 the red
  // ghost_stronger.
  auto [colour, chances] = words[FightOffer::DangerOf(ship) - 1];
  std::string pay = V_Localization::GetTextLang("ghost_pays");
  pay = FillPlaceholder(pay, 0, ToText(Settings::ghostShipsCoinRewardMin));
  pay = FillPlaceholder(pay, 1, ToText(Settings::ghostShipsCoinRewardMax));
  std::string past =
      ship.playerID == PlayerShipConfig::OwnID ? V_Localization::GetTextLang("ghost_former") + "\n" : "";
  return past + "<color=" + colour + ">" + V_Localization::GetTextLang(chances) + "</color>\n" + pay;
}

// A town within an island has no sign of its own.
std::string WhatIsOn(const NewEvent& island) {
  std::string told = V_Localization::GetTextLang("chart_island");
  for (const auto& town : Events::NewEventsList()) {
    if (town->SCR.empty()) continue;
    const List<std::weak_ptr<NewEvent>>& around = town->SCR[0].param_event;
    // A town belongs to the island when its first step is of type Town and the first event around
    // it is this very object. An event that is gone locks to null and so matches no island.
    if (town->SCR[0].type != CommandTypes::Town || around.empty() || around[0].lock().get() != &island)
      continue;
    std::string news = TownPanel::News(*town);
    told += "\n" + FillPlaceholder(V_Localization::GetTextLang("chart_island_town"), 0,
                                   V_Localization::GetTextLang(town->NAME));
    if (!news.empty()) told += "\n" + news;
  }
  return told;
}

bool IsPassage(const PointOnMap& place) {
  // A passage is known by its picture alone. With another sprite it would lose its words on the
  // chart.
  return place.Get<SpriteRenderer>()->sprite == New_Event_Loader::GetEventIcon(EventIcons::Passage);
}

// Of a harbour, a fort, another captain, a passage, or an island that he has left in a hurry.
std::string WelcomeAt(const PointOnMap& place) {
  // The first answer that fits is the only one given, so the order matters: a barred place tells
  // nothing but that, and an island that needs rest tells of the wait instead of its towns. An
  // empty result means that there is nothing to say, and the callers then turn to CostAt.
  if (place.IsBarred())
    return "<color=#FF6A55>" +
           FillPlaceholder(V_Localization::GetTextLang("chart_barred"), 0,
                           V_Localization::GetTextLang(FightOffer::BeforeLanding()->event->NAME)) +
           "</color>";
  if (Ref<MapShipGhost> captain = place.Get<MapShipGhost>()) return ChallengeOf(captain->ship);
  if (const CMD* step = place.Step(); step && Landings::DaysOfRest(*step) > 0)
    return Landings::WhyToWait(*step);
  if (place.IsIsland()) return WhatIsOn(*place.MyEvent);
  if (IsPassage(place)) return V_Localization::GetTextLang("chart_passage");
  if (!place.IsTown() && !place.IsFort()) return {};
  std::string prices = place.IsTown() ? TownPanel::PriceWords(place.MyEvent->SCR[place.MyCMDindex]) : "";
  std::string news = place.IsTown() ? TownPanel::News(*place.MyEvent) : "";
  std::string growth = IsOwn(place) ? OurTownScript::Singleton->TellGrowth() : "";
  std::string fee = place.IsTown() && !LetsHimIn(place) ? "\n" + HarbourTerms::Fee() : "";
  return Coloured(place) + fee + (prices.empty() ? "" : "\n" + prices) + (news.empty() ? "" : "\n" + news) +
         (growth.empty() ? "" : "\n" + growth);
}

// Whom he will anger there.
std::string CostAt(const PointOnMap& place) {
  std::string cost = place.Step() ? FightOffer::CostOf(*place.Step()) : "";
  return cost.empty() ? cost : "<color=#FF6A55>" + cost + "</color>";
}

// Of a legend that he has not begun he is only told what can be seen from afar.
std::string WordsOf(const NewEvent& part) {
  const NewEvent& story = *Events::StoryOf(part);
  if (story.IS_LEGEND && !HasSpoken(part)) return V_Localization::GetTextLang(story.NAME + "_sign");
  return FillPlaceholder(V_Localization::GetTextLang(story.IS_LEGEND ? "chart_legend" : "chart_task"), 0,
                         V_Localization::GetTextLang(part.NAME));
}

}  // namespace

std::string PlaceInfo::InShort(const PointOnMap& place) {
  std::string waits = WelcomeAt(place);
  if (waits.empty()) {
    std::string cost = CostAt(place);
    // The line break is added only if a cost follows; otherwise the text would end in an empty
    // line.
    if (place.IsBattle()) waits = V_Localization::GetTextLang("chart_battle") + (cost.empty() ? "" : "\n");
    waits += cost;
  }
  return "<color=#F3C86A>" + place.Name() + "</color>" + (waits.empty() ? "" : "\n" + waits);
}

static bool Calls(const Goal& goal, Vec2 place) {
  return goal.isOpen && goal.sign->IsActive() && goal.Has(place);
}

Ref<PointOnMap> PlaceInfo::WhereHeIsWantedAt(Vec2 place) {
  for (const auto& event : Events::NewEventsList()) {
    if (!event->ShowOnMap) continue;
    for (const Goal& goal : GoalsOf(*event)) {
      // The first event in the list that calls him to a town or a fort here wins. Goals whose sign
      // is no such place are passed over.
      Ref<PointOnMap> marker = Calls(goal, place) ? goal.sign->Get<PointOnMap>() : nullptr;
      if (marker && (marker->IsTown() || marker->IsFort())) return marker;
    }
  }
  return {};
}

std::optional<Vec3> PlaceInfo::NewGoal() {
  const Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  std::optional<Vec3> nearest;
  if (Now::Tournament()) return nearest;
  for (const auto& story : Events::NewEventsList()) {
    if (story->ENABLE != 1 || !story->NewQwestInJournal || !story->ShowOnMap) continue;
    Ref<Object> light = Journal::FindHighLightComponent(*story);
    if (!light) continue;
    const Vec3 place = light->Parent()->Position();
    // Measured is the way to the parent of the highlight, not to the highlight itself. Of two
    // equally near goals the earlier in the list stays.
    if (!nearest || (place - ship).Length() < (*nearest - ship).Length()) nearest = place;
  }
  return nearest;
}

// There is room for three.
std::string PlaceInfo::WhoWantsHimAt(Vec2 place, const NewEvent* host) {
  constexpr int room = 3;
  List<std::string> calls;
  auto isSeen = [place](const Goal& goal) { return Calls(goal, place); };
  for (const auto& event : Events::NewEventsList()) {
    if (event.get() == host || !event->ShowOnMap || std::ranges::none_of(GoalsOf(*event), isSeen)) continue;
    std::string call = WordsOf(*event);
    // Several events may lead to the same words; they are told once and take one line.
    if (!calls.Contains(call)) calls.push_back(call);
  }
  std::string text;
  // The count of the rest needs a line too. Three calls are all shown; of five only two are, and
  // "+3..." takes the third line.
  int shown = calls.Count() > room ? room - 1 : calls.Count();
  for (int i = 0; i < shown; ++i) text += (i > 0 ? "\n" : "") + calls[i];
  return shown < calls.Count() ? text + "\n+" + ToText(calls.Count() - shown) + "..." : text;
}

// Of all places, and of all waters to which a story leads.
static List<Ref<Object>> SignsOnChart() {
  // For a story's waters the list holds the child "Seal", for a place the object that carries the
  // PointOnMap. The places come last, which decides between equals in PlaceAt.
  List<Ref<Object>> signs;
  for (const auto& story : Events::NewEventsList())
    for (const CMD& step : story->SCR)
      if (step.type == CommandTypes::IfVisitArea && step.visualComponent && step.visualComponent->IsActive())
        signs.push_back(step.visualComponent->Child("Seal"));
  for (PointOnMap& place : World::All<PointOnMap>()) signs.push_back(place.Owner());
  return signs;
}

// Whoever points at the seal of a story's waters does not mean the place beside it.
Ref<PointOnMap> PlaceInfo::PlaceAt(Vec2 onMap, float reach) {
  // The distance is taken on the screen, so `reach` is in its units and not in those of the map.
  const Vec2 point = ChartView::OnScreen({onMap.x, 0, onMap.y});
  Ref<Object> nearest;
  for (const Ref<Object>& sign : SignsOnChart()) {
    const float way = (ChartView::OnScreen(sign->Position()) - point).Length();
    if (way > reach) continue;
    nearest = sign;
    // The reach shrinks to the best sign so far, so only one that is as near or nearer can replace
    // it. At the same distance the later one wins, a place before a story's waters.
    reach = way;
  }
  return nearest ? nearest->Get<PointOnMap>() : nullptr;
}

Ref<PointOnMap> PlaceInfo::HersLeftFrom(Vec2 from) {
  const Ref<PointOnMap> hers = PointOnMap::OfShip();
  if (!hers) return {};
  const Vec3 ship = NewGlobalMap::singletone->ShipPoint->Child("Model")->Position();
  // The nearer of two points counts, the place itself and the model of the ship, because the ship
  // may be drawn away from the place to which she belongs.
  const float away = std::min((hers->mypos - from).Length(), (Vec2{ship.x, ship.z} - from).Length());
  return away < PointOnMap::Reach ? hers : nullptr;
}

// The farther he aims the more he misses: what counts is the share of the whole way by which he does. Far off
// it grows no more, or he could choose no open water. A nudge tells a direction: what lies there is meant,
// rather than what is nearer, but aside.
Ref<Object> PlaceInfo::SignReached(Vec2 onMap, Vec2 from) {
  constexpr float farthest = 300, most = 0.5f, apart = 10, aside = 0.7f, shortPush = 0.16f;
  const Vec2 start = ChartView::OnScreen({from.x, 0, from.y});
  const Vec2 pushed = ChartView::OnScreen({onMap.x, 0, onMap.y}) - start;
  const Ref<PointOnMap> left = HersLeftFrom(from);
  // The push is measured on the map, while the lengths below are those on the screen.
  const bool isNudge = (onMap - from).Length() < shortPush;
  Ref<Object> meant;
  // A nudge has no upper limit: whatever lies in its direction can be meant, however far the push
  // falls short of it.
  float least = isNudge ? std::numeric_limits<float>::max() : most;
  for (const Ref<Object>& sign : SignsOnChart()) {
    const Vec2 way = ChartView::OnScreen(sign->Position()) - start;
    const float whole = way.Length(), ahead = way.x * pushed.x + way.y * pushed.y;
    // Leaves out signs too close to the start to have a direction, and those more than about 45
    // degrees off the push. If there is no push on the screen, both sides are 0 and every sign is
    // left out, so the division below never meets a zero.
    if (whole < apart || ahead <= aside * whole * pushed.Length()) continue;
    // Without this, a short push away from a harbour could lead back into it.
    if (left && sign == left->Owner()) continue;
    const float straight = ahead / (whole * pushed.Length());
    // For a sign 100 to the right and a push of 80 to the right and 20 up, the miss is about 28 of
    // 100, or 0.28, which is under 0.5 and counts. For a sign 600 away the divisor stays 300, so
    // no push that ends 150 or more beside it counts.
    float missed = (way - pushed).Length() / std::min(whole, farthest);
    // Straight ahead the factor is 1, at the edge of the allowed angle about 2. Of two signs
    // otherwise alike, the one in the direction of the nudge wins.
    if (isNudge) missed *= 3 - 2 * straight * straight;
    if (missed >= least) continue;
    meant = sign;
    least = missed;
  }
  return meant;
}

void PlaceInfo::Tell(PointOnMap& place) {
  // What has been said of it on the way is said here.
  NewGlobalMap::singletone->QwestList->SetActive(false);
  PlaceInfo& info = *HudPanels::Instance->townInfo->Get<PlaceInfo>();
  info.place = place;
  info.leavesAt = 0;
  info.StandBeside();
  info.Owner().SetActive(true);
  Asset<Sprite> sign;
  std::string owner = WelcomeAt(place);
  if (owner.empty()) owner = CostAt(place);
  int faction = place.Faction();
  // The picture is chosen before the name of the faction is added, so a place of which only the
  // faction is known gets none.
  if (!owner.empty()) {
    const Object& flag = *place.Owner().Child(0);
    sign = (flag.IsActive() ? flag : place.Owner()).Get<SpriteRenderer>()->sprite;
  }
  if (faction >= 0) owner = V_Localization::GetTextLang("fracName" + ToText(faction)) + "\n" + owner;
  V_delegate sailThere = {info, [&info] { info.SailThere(); }};
  Ref<UITooltip> bubble = UITooltip::Show(info.Rectangle(), place.Name(), sign, owner, sailThere);
  if (!bubble) return;
  info.bubble = bubble->Owner().GetBelow<Bubble>();
  if (place.IsTown()) info.AddWares();
}

void PlaceInfo::TellOnArrival(PointOnMap& place) {
  constexpr double longEnough = 4;
  Tell(place);
  // Has to follow Tell, which sets leavesAt to 0. There 0 means that he asked for the bubble and
  // it has no end; any other value is the time at which it goes.
  HudPanels::Instance->townInfo->Get<PlaceInfo>()->leavesAt = Time::Real() + longEnough;
}

bool PlaceInfo::LiesBehind(const std::vector<Rect>& panels) const {
  const Vec2 seal = ChartView::SealOf(place->Owner()).Center();
  return std::ranges::any_of(panels, [seal](const Rect& panel) { return panel.Contains(seal); });
}

// Above it, the finger hides nothing. But there may be the panels, or other signs.
bool PlaceInfo::KeepBubbleOff(const std::vector<Rect>& panels) const {
  // The order is a preference: a later spot must cover strictly less to be taken. All four sides
  // are tried centred, above first, before any is tried with a slide.
  constexpr Vec2 sides[] = {{0, 1}, {0, -1}, {1, 0}, {-1, 0}};
  constexpr float slides[] = {0, -0.5f, 0.5f, -1, 1};
  // The present spot starts 1500 ahead, which keeps the bubble from jumping to and fro. If it
  // covers 1000 of signs, it stays even when another spot is free; at 1600 it moves. A panel adds
  // the same 1500 and so cancels the lead: then the slightest overlap is enough to leave for a
  // free spot.
  constexpr float faithful = 1500;  // it only moves for a whole sign
  const std::vector<Rect> signs = ChartView::Signs();
  const Rect hisShip = ChartView::SealOf(*NewGlobalMap::singletone->ShipPoint->Child("Model"));
  constexpr float worthOfPanels = 4, worthOfHisShip = 12;  // as many signs
  auto shared = [](const Rect& area, const Rect& other) {
    if (!other.Overlaps(area)) return 0.f;
    // Both lengths less the length they span together is what they share: widths of 100 and 40
    // that span 120 overlap by 20. This holds only for areas that overlap, hence the test before.
    const Vec2 both = area.size + other.size - area.With(other).size;
    return std::min(both.x, area.size.x) * std::min(both.y, area.size.y);
  };
  // Where none is free, on the one where it covers least.
  auto covered = [&](Vec2 side, float slide) {
    const Rect area = bubble->AreaOn(side, slide);
    // Comparing floats exactly works here because side and slide are set below from these same
    // constants.
    const bool isThere = side == bubble->side && slide == bubble->slide;
    float all = worthOfHisShip * shared(area, hisShip) - (isThere ? faithful : 0);
    for (const Rect& panel : panels)
      if (panel.Overlaps(area)) all += worthOfPanels * shared(area, panel) + faithful;
    for (const Rect& sign : signs) all += shared(area, sign);
    return all;
  };
  float least = std::numeric_limits<float>::max();
  Vec2 bestSide;
  float bestSlide = 0;
  for (float slide : slides)
    for (Vec2 side : sides) {
      const float all = covered(side, slide);
      if (all >= least) continue;
      least = all;
      bestSide = side;
      bestSlide = slide;
    }
  bubble->side = bestSide;
  bubble->slide = bestSlide;
  const Rect area = bubble->AreaOn(bestSide, bestSlide);
  // Only panels count for the answer. A spot that still covers signs or the ship is good enough to
  // be shown.
  return std::ranges::none_of(panels, [&area](const Rect& panel) { return panel.Overlaps(area); });
}

// The bubble hides a good part of the chart: whoever touches it wants to get on.
void PlaceInfo::SailThere() const {
  // Does nothing if the place is gone, if the ship is already there, or while movement on the
  // chart is disabled.
  if (!place || PointOnMap::OfShip() == place || NewGlobalMap::isDisabledMapMovement) return;
  NewGlobalMap::singletone->ShipGotoCoords(place->mypos.x, place->mypos.y);
}

void PlaceInfo::Welcome(const PointOnMap& place) {
  bool isOpen = LetsHimIn(place);
  V_Notify::AddNotify({.view = place.Get<SpriteRenderer>()->sprite,
                       .HideTime = 8,
                       .text = place.Name() + " · " + WordFor(place),
                       .ColorRed = !isOpen,
                       .ColorGreen = isOpen});
}

void PlaceInfo::OnFrame() {
  // With leavesAt at 0 the clock plays no part. A tooltip closed by something else switches this
  // object off as well.
  bool hasLeft = leavesAt > 0 && Time::Real() > leavesAt;
  if (!UITooltip::IsShown() || hasLeft) Owner().SetActive(false);
}

void PlaceInfo::OnLate() {
  if (!place) return Owner().SetActive(false);
  StandBeside();
  if (!bubble) return;
  const std::vector<Rect> panels = KeptClear::Of(KeptClear::Signs, &bubble->Owner());
  // It would speak in front of them, and hide what they say.
  if (LiesBehind(panels)) return Owner().SetActive(false);
  // What he has not asked for waits until there is room.
  const bool isFree = KeepBubbleOff(panels);
  CanvasGroup& seen = *bubble->Get<CanvasGroup>();
  // A bubble he asked for is shown even without room. One that came on arrival stays invisible and
  // lets touches through until a spot is free, but its four seconds run on meanwhile.
  seen.blocksHits = isFree || leavesAt == 0;
  seen.alpha = seen.blocksHits ? 1 : 0;
}

// Switching the object off is how OnFrame and OnLate close the bubble; the tooltip goes with it
// here.
void PlaceInfo::OnDisabled() { UITooltip::Hide(); }

void PlaceInfo::AddWares() const {
  World::Copy(*Wares, bubble->Owner())->Get<TownInfoItems>()->UpdateItems(*place->MyEvent);
}

// Takes over the seal's centre and size, since Tell hands this rectangle to the tooltip to stand
// at. It must therefore run before the tooltip is shown, and again in OnLate to follow the seal.
void PlaceInfo::StandBeside() const {
  const Rect seal = ChartView::SealOf(place->Owner());
  Rectangle().SetAnchoredPosition(seal.Center());
  Rectangle().SetSize(seal.size);
}
