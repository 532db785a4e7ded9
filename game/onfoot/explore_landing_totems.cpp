/*
 * Lays out a treasure landing, peoples it and follows it up to the treasure. Furnish settles the
 * kind in Explore::Level_Type, from which the guards, the task, the texts and the ending are then
 * read, so it has to run before Populate and the rest. UpdateBackgroundMechanics looks at the gate
 * in each frame and at the task about twice a second. A finished task sets Winner and puts a mark
 * before the gate; reaching it opens the gate and puts a second mark behind it, and that one leads
 * to the treasure and off the land.
 */
#include "game/onfoot/explore_landing_totems.h"

#include <algorithm>
#include <vector>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/events/new_event.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/landing_chests.h"
#include "game/onfoot/landing_ground.h"
#include "game/onfoot/landing_kinds.h"
#include "game/onfoot/landing_ways.h"
#include "game/onfoot/skeleton.h"
#include "game/onfoot/totems_mission_additional_data.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"
#include "game/world/life/gates.h"

// Nothing refers to this object: that it is built is what makes the class known under its name.
static const ComponentClass<ExploreLandingTotems, AbstractExploreLogic> registered("ExploreLandingTotems");

namespace {

using enum ExploreLevelName;

int Number() { return static_cast<int>(Explore::Level_Type); }
std::string TextOf(const char* what) { return what + ToText(Number()); }

// Where guards are posted, as many in each of them.
constexpr Rect Posts[] = {
    {{-0.508f, 1.633f}, {1.026f, 0.277f}}, {{-1.092f, 2.33f}, {1.985f, 0.572f}},
    {{-0.547f, 3.53f}, {0.859f, 0.658f}},  {{-1.475f, 3.52f}, {0.365f, 0.34f}},
    {{0.889f, 3.518f}, {0.359f, 0.365f}},
};

// The area is drawn first and the point within it second, so a small area gets as many guards as a
// large one. The second pair of a Rect is its size: the first area reaches in x from -0.508 to
// 0.518.
Vec3 DrawPost() {
  const Rect& area = Posts[Chance::encounters.Range(0, static_cast<int>(std::size(Posts)))];
  float x = Chance::encounters.Range(area.min.x, area.Max().x);
  return LandingGround::On({x, Chance::encounters.Range(area.min.y, area.Max().y)});
}

constexpr Vec2 BeforeGate{-0.12f, 4.05f};

// The corners of the way on which he is led from there to the gate.
std::vector<Vec3> WayToGate(const Vec3& from) {
  // The loop ends only when a step lands exactly on the gate. This limit stops it if none does;
  // the way then ends short of the gate.
  constexpr size_t most = 60;
  const Vec3 gate = LandingGround::On(BeforeGate);
  std::vector<Vec3> way{from};
  while (way.back() != gate && way.size() < most)
    way.push_back(LandingWays::NextStep(way.back(), gate, true));
  return way;
}

// Measures to the nearest point on any leg, not just to the corners. A way of a single point has
// no legs and gives INFINITY, which PostGuards takes as too far aside.
float AsideOf(const std::vector<Vec3>& way, const Vec3& place) {
  float nearest = INFINITY;
  for (size_t i = 1; i < way.size(); ++i) {
    const Vec3 leg = way[i] - way[i - 1];
    // Clamping keeps the nearest point on the leg itself. For a leg from (0, 0, 0) to (2, 0, 0)
    // and a place at (3, 0, 1) it is 6 / 4 = 1.5, cut to 1, so the distance is taken from the
    // leg's end: about 1.41.
    const float along = Clamp01(Dot(place - way[i - 1], leg) / leg.LengthSquared());
    nearest = std::min(nearest, (way[i - 1] + leg * along - place).Length());
  }
  return nearest;
}

// One of these stays; the others make room.
void KeepOnly(int kept, const List<Ref<Object>>& choice) {
  for (int i = 0; i < choice.Count(); ++i) {
    if (i == kept)
      choice[i]->SetActive(true);
    else
      World::DestroyNow(choice[i]);
  }
}

// The one of which the story tells; else chance decides.
ExploreLevelName ChooseKind() {
  // The number is cast unchecked, so the script has to give one that ExploreLevelName knows.
  if (Landings::IsCalled() && !Landings::AskingStep().param_int.empty())
    return static_cast<ExploreLevelName>(Landings::AskingStep().param_int[0]);
  int drawn = Chance::encounters.Range(0, static_cast<int>(LandingKind::All().size()));
  return LandingKind::All()[static_cast<size_t>(drawn)].name;
}

// An index into CentralBG. 0 to 2 are drawn by chance; 3 and 4 are kept for the besieged town and
// the secret fort, so the order of that list matters.
int DrawBackground() {
  constexpr int villages = 3, forts = 4;
  if (Explore::Level_Type == TheBesiegedTown) return villages;
  if (Explore::Level_Type == TheSecretFort) return forts;
  return Chance::land.Range(0, villages);
}

}  // namespace

void ExploreLandingTotems::Fields(FieldList& f) {
  AbstractExploreLogic::Fields(f);
  f.Shared("Winner", &Winner);
  f.Shared("LandQwestKeys", &LandQwestKeys);
  f.Shared("LandQwestWaves", &LandQwestWaves);
  f.Shared("LandFortHP", &LandFortHP);
  f.Shared("wantedKind", &wantedKind);
  f.Shared("wantedBackground", &wantedBackground);
  f.Content("CradTemplate", &ExploreLandingTotems::CradTemplate);
  f.Content("SupportTemplate", &ExploreLandingTotems::SupportTemplate);
  f.Content("zombieSupportTemplate", &ExploreLandingTotems::zombieSupportTemplate);
  f.Content("SupportTemplateWillage", &ExploreLandingTotems::SupportTemplateWillage);
  f.Content("ExitAreaPrefLand", &ExploreLandingTotems::ExitAreaPrefLand);
  f.Game("share", &ExploreLandingTotems::share);
}

// Goes by Level_Type, so the answer holds for this landing only once Furnish has set it.
bool ExploreLandingTotems::HasKeys() {
  return Explore::Level_Type == ThePirateCamp || Explore::Level_Type == TheForsakenTown;
}

// ---- how it is laid out

void ExploreLandingTotems::Furnish(Object& land) {
  // These are static and outlive a landing. Were Winner still true from the last one,
  // UpdateBackgroundMechanics would return early and the mark before the gate would never come.
  Winner = false;
  LandQwestKeys = LandQwestWaves = 0;
  LandFortHP = 100;
  mainland = land;
  additionalData = land.Get<TotemsMissionAdditionalData>();
  Explore::Level_Type = wantedKind != None ? wantedKind : ChooseKind();
  // The story's step keeps the kind that came out, even where wantedKind has overruled what the
  // step asked for.
  if (Landings::IsCalled()) Landings::ExploreAnsver->SCR[Landings::ExploreStep].param_int_save = Number();
  int background = DrawBackground();
  KeepOnly(Number(), additionalData->LevelTYPE);
  KeepOnly(wantedBackground >= 0 ? wantedBackground : background, additionalData->CentralBG);
  additionalData->DrawBridges(Number());
  LandingChests::LayOut(land);
  LandingClutter::LayOut(land, LandingKind::Current().clutter);
}

void ExploreLandingTotems::Populate(Object&) {
  Explore::strikersAtOnce = 2;
  escaper = World::Find("EscapeLand");
  // Who besieges a town comes for it from wherever he stands. So many at once strike at the captain in turn.
  if (Explore::Level_Type == TheBesiegedTown) {
    Explore::AgrRadius = WholeLand;
    Explore::strikersAtOnce = 1;
  }
  const LandingKind& kind = LandingKind::Current();
  // Friends and crabs come before the guards, because PostGuards keeps its distance only from
  // those who already stand there.
  if (kind.friends != LandingKind::None) BringFriends();
  if (Explore::Level_Type == SwordsAndPincers) BringCrabs();
  // The upper end of a whole-number Range is left out, hence the 1: from 3 to 5 guards means
  // Range(3, 6).
  PostGuards(Chance::encounters.Range(kind.leastGuards, kind.mostGuards + 1));
  Explore::Muster();
}

// Well apart from each other and from crabs, so that few of them wake at a time. In the Valley of Death he
// has nothing to do but to run through it: the few who are there see him come.
void ExploreLandingTotems::PostGuards(int count) const {
  // For each guard up to six places are compared, and the one whose nearest neighbour is farthest
  // away wins. With neighbours at 0.3, 0.9 and 0.5 it is the second.
  constexpr int choices = 6;
  constexpr float besideWay = 0.25f;
  const bool isRun = Explore::Level_Type == TheValleyOfDeath;
  const std::vector<Vec3> way = isRun ? WayToGate(FirstStep().position) : std::vector<Vec3>{};
  List<Vec3> taken;
  for (const Skeleton& unit : World::All<Skeleton>()) taken.push_back(unit.Owner().Position());
  auto room = [&](const Vec3& place) {
    // While nobody stands there yet, this stays INFINITY: the first place that suits is taken and
    // no later one can beat it.
    float nearest = INFINITY;
    for (const Vec3& other : taken) nearest = std::min(nearest, (other - place).Length());
    return nearest;
  };
  // Only a posted guard lowers the count. The limit on tries ends the search on crowded land, so
  // fewer guards than asked for may stand there.
  for (int tries = 0; count > 0 && tries < 1000; ++tries) {
    Vec3 best;
    float most = 0;
    for (int i = 0; i < choices; ++i) {
      Vec3 place = DrawPost();
      if (!LandingWays::HasRoom(place) || (isRun && AsideOf(way, place) > besideWay)) continue;
      if (room(place) <= most) continue;
      most = room(place);
      best = place;
    }
    // None of the six suited; this try is spent and the guard is still owed.
    if (most == 0) continue;
    taken.push_back(best);
    World::Copy(*Explore::Singletone->CrewTemplateSkel,
                Pose{best, Quat::Yaw(Chance::encounters.Range(0.0f, 360.0f))}, mainland);
    --count;
  }
}

void ExploreLandingTotems::BringCrabs() const {
  constexpr std::pair<Vec2, float> crabs[] = {
      {{-0.53f, 2.452f}, 86.2f}, {{0.38f, 2.393f}, 86.8f}, {{0.063f, 4.057f}, 110.7f}};
  for (const auto& [place, yaw] : crabs)
    World::Copy(*CradTemplate, Pose{LandingGround::On(place), Quat::Yaw(yaw)}, mainland);
}

void ExploreLandingTotems::BringFriends() const {
  // A village sends its own people whatever the crew is. Only for other friends does the crew
  // decide, and without a ship it counts as no zombie crew.
  bool isVillage = LandingKind::Current().friends == LandingKind::Village;
  bool isZombieCrew = MyShip() && MyShip()->isZombieCrew;
  World::Copy(*(isVillage      ? SupportTemplateWillage
                : isZombieCrew ? zombieSupportTemplate
                               : SupportTemplate),
              mainland);
}

// ---- how it goes

void ExploreLandingTotems::UpdateBackgroundMechanics() {
  constexpr float pause = 0.5f;
  WatchGate();
  if (Explore::Level_Type == TheSecretFort) FireFromFort();
  // Once Winner is set the task isn't looked at again, so the mark is placed just once. WatchGate
  // stands above this line because it is still needed afterwards.
  if (Winner || (timer_check_win += Time::Frame()) <= pause) return;
  timer_check_win = 0;
  bool isDone = IsTaskDone();
  // Renewed before the return below, so that Goal() can point to the next thing while the task is
  // still going on.
  nextTask = NextTask();
  if (!isDone) return;
  Winner = true;
  DoorOpenAreaInited = World::Copy(*ExitAreaPrefLand, Pose{LandingGround::On(BeforeGate)}, mainland);
}

void ExploreLandingTotems::WatchGate() {
  constexpr float beforeGate = 0.5f, within = 0.08f, untilWide = 2.5f;
  auto isAt = [](const Ref<Object>& mark, float near) {
    // A mark that isn't there is never reached, so the stages can be asked for before their marks
    // exist.
    return mark && (Hero::figure->Position() - mark->Position()).Length() < near;
  };
  if (isThroughGate) return SeeTreasure();
  if (isAt(DoorOpenAreaInited, beforeGate)) return OpenGates();
  // Nobody squeezes through the first gap.
  if (ExitAreaInited) secondsOpen += Time::Frame();
  if (secondsOpen > untilWide && isAt(ExitAreaInited, within)) EnterTreasury();
}

void ExploreLandingTotems::OpenGates() {
  World::DestroyNow(DoorOpenAreaInited);
  World::Find("MainGateFnd")->Get<Gates>()->Opened = true;
  // It is the last child that gets switched on, so a child added behind it would take its place.
  for (const Ref<Object>& background : additionalData->CentralBG)
    if (background) background->Child(background->ChildCount() - 1)->SetActive(true);
  // This mark lies 0.233 beyond the first one, and he has to come within 0.08 of it: he must
  // really walk through.
  ExitAreaInited = World::Copy(*ExitAreaPrefLand, Pose{LandingGround::On({-0.12f, 4.283f})}, mainland);
}

void ExploreLandingTotems::EnterTreasury() {
  isThroughGate = true;
  ExitAreaInited->SetActive(false);
  CaptainOnFoot& captain = *CaptainOnFoot::Singletone;
  captain.BendOver(additionalData->TreasureCam);
  captain.Owner().SetPosition(additionalData->AtTreasure->Position());
  captain.Rot = captain.SmoothRot = additionalData->AtTreasure->Euler().y;
}

// It is what he has fought for: he has a good look at it before he leaves.
void ExploreLandingTotems::SeeTreasure() {
  constexpr float goodLook = 2.8f;
  if ((secondsAtTreasure += Time::Frame()) > goodLook) Explore::Singletone->LeaveLand();
}

// In the Valley of Death it is the way to the gate that counts.
bool ExploreLandingTotems::IsDone(bool hasFallen) const {
  // Elsewhere Winner is enough, even if he goes home by boat without passing the gate. Whoever has
  // fallen gets nothing in either case.
  return !hasFallen && (isThroughGate || (Winner && Explore::Level_Type != TheValleyOfDeath));
}

void ExploreLandingTotems::Reward() {
  SavesManager::Profile()->achievements.UpdateLandGameplayAchivement(Number());
}

// ---- what the player is told

std::string ExploreLandingTotems::PageText() const {
  return hasTownFallen ? "Land_Win_Fallen" : TextOf("Land_Win_");
}
std::string ExploreLandingTotems::PageTitle() const { return TextOf("Land_Title_"); }

AbstractExploreLogic::Task ExploreLandingTotems::CurrentTask() const {
  // Asked before Winner, so that the text stays the same when the mark appears: the run to the
  // gate is still ahead.
  if (Explore::Level_Type == TheValleyOfDeath) return {TextOf("Land_Title_"), TextOf("Land_Desc_"), {}};
  if (Winner) return {TextOf("Land_Title_"), "Land_Desc_End", {}};
  // Nobody is left to be counted but the foe.
  if (hasTownFallen)
    return {TextOf("Land_Title_"), "Land_Desc_Fallen", "Land_Cnt_0", share, LandQwestWaves, Waves};
  return {TextOf("Land_Title_"),
          TextOf("Land_Desc_"),
          TextOf("Land_Cnt_"),
          share,
          LandQwestWaves,
          Waves,
          done,
          all};
}

Ref<Object> ExploreLandingTotems::Goal() const {
  // The latest stage comes first: the mark behind the gate, then the one before it, then whatever
  // the task itself points to, which may be nothing.
  if (ExitAreaInited) return ExitAreaInited;
  return DoorOpenAreaInited ? DoorOpenAreaInited : nextTask;
}
