#include "game/tutorial/advice_at_peace.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/scene/world.h"
#include "game/captain/skills.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/v_math.h"
#include "game/crew/crew.h"
#include "game/events/events.h"
#include "game/events/goals.h"
#include "game/events/harbour_terms.h"
#include "game/events/journal_rules.h"
#include "game/events/known_harbours.h"
#include "game/events/micro_event.h"
#include "game/events/nearest_town.h"
#include "game/events/new_event.h"
#include "game/events/our_town.h"
#include "game/events/prices.h"
#include "game/loc/v_localization.h"
#include "game/outfit/auto_equip.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/goods_numbers.h"
#include "game/save/saves_manager.h"
#include "game/ships/crew_count.h"
#include "game/ships/readiness.h"
#include "game/ships/sea_room.h"
#include "game/ships/ship_state.h"
#include "game/town/home.h"
#include "game/town/prospects.h"
#include "game/ui/hud_panels.h"
#include "game/ui/introductions.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_grid.h"

using namespace MatesWords;
using Introductions::Tell;

// He has heard of it after a moment: if something comes between before, it is as new as it was.
static Topic spokenOf;
static double spokenSince, spokenAt;
static const FreshStart freshWords([] { spokenSince = spokenAt = -1; });

static bool SpeakOf(Topic topic) {
  constexpr double moment = 0.4, pause = 0.6;
  if (Introductions::Knows(topic)) return true;
  if (!Introductions::MayTell(topic)) return false;
  const double now = Time::Game();
  if (topic != spokenOf || now - spokenAt > pause) spokenSince = now;
  spokenOf = topic;
  spokenAt = now;
  if (now - spokenSince <= moment) return true;
  Introductions::Meet(topic);
  // From now on the way to the crew tells of them.
  if (topic == Topic::Crew) CrewCount::Refresh();
  return true;
}

namespace {

// ---- what the ship lacks

std::string WhereToFind(const char* words, const std::string& town) {
  return town.empty() ? "" : TellOf(words, town);
}

// The pirates and the academy give some to whoever cannot pay.
bool GivesShot(const CMD& town) {
  constexpr int academy = -2, pirates = 0;
  return town.param_int[1] == academy || town.param_int[1] == pirates;
}

std::string WhereToFindShot() {
  constexpr int priceOfSome = 20;
  std::string giver =
      SavesManager::Profile()->piastresAmount < priceOfSome ? NearestTown::That(GivesShot) : "";
  return giver.empty() ? NearestTown::With(NearestTown::Market) : giver;
}

bool LacksMen() {
  constexpr float few = 0.5f;  // of the work that a whole deck does
  return Readiness::IsShortOfGunners() || ConfigPanel::Efective_Parus < few;
}

bool IsHoled() {
  constexpr float badly = 0.67f;
  const ShipState& mine = *MyShip();
  return V_math::Share(mine.case_HP, mine.Max_HP_case) < badly;
}

// Until his first harbour. Every saved game has been in one.
bool HasJustLostGreatShip() {
  const SaveDataProfile& profile = *SavesManager::Profile();
  return profile.tutorialAsked && !profile.tutorialFinished;
}

bool CanLearnFirstSkill() {
  const SaveDataProfile& profile = *SavesManager::Profile();
  return profile.skills.Summ() == 0 && Skills::CanUpgradeAnySkill(profile);
}

constexpr auto Spyglass = KOR_global::SlotType::Zoom;

// The first fights have shown what one would have been good for.
bool LacksSpyglass() {
  constexpr int killsOfNewcomer = 5;
  const SaveDataProfile& profile = *SavesManager::Profile();
  return profile.statistics.kills > 0 && profile.statistics.kills < killsOfNewcomer &&
         profile.GetTowarCountTypeUNIVERSAL(Spyglass, SaveDataProfile::Hold) == 0;
}

// One that he can pay.
bool SellsSpyglass(const CMD& town) {
  float offer = HarbourTerms::OfferOf(town);
  return std::ranges::any_of(town.param_tovar, [offer](const Tovar* goods) {
    return goods->_Type == Spyglass &&
           Prices::ToBuy(*goods, 1, offer) <= SavesManager::Profile()->piastresAmount;
  });
}

bool LiesIslandAhead() {
  constexpr int nearest = 8, farthest = 48, aside = 12;
  const ShipState& ship = *MyShip();
  for (int away = nearest; away <= farthest; away += nearest)
    for (int offBow : {-aside, 0, aside}) {
      Vec3 way = Quat::Yaw(ship.Ship_RotationCurr360 + static_cast<float>(offBow)) * -Forward;
      Vec3 place = ship.Owner().Position() + way * static_cast<float>(away);
      if (!SeaGrid::IsWater(SeaGrid::Of(NewGlobalMap::ToMap(place)))) return true;
    }
  return false;
}

std::string HowToSetSail() {
  // Later he knows himself what lies there.
  bool isFirstVoyage = SavesManager::Profile()->lastVisitedTown.empty();
  return Words("mate_set_sail") +
         (isFirstVoyage && LiesIslandAhead() ? "\n" + Words("mate_island_ahead") : "");
}

// ---- tasks

// The journal has something that he has not read, and he may never have opened it.
bool HasFirstNote() {
  return Events::Singletone->NewTask_main_btn->IsActive() && SavesManager::Statictics().questsDone == 0;
}

// He was told that the town is his, has done other things since, and has never seen it.
bool HasForgottenHisTown() {
  const int call = Events::GetEventIndex("DLC_Town_VisitTown");
  if (call < 0 || SavesManager::Statictics().questsDone == 0) return false;
  const NewEvent& letter = *Events::NewEventsList()[call];
  return letter.ENABLE == 1 && HasSpoken(letter) && !KnownHarbours::Has(*Home::Town());
}

// ---- what he could go for

std::string NameOf(const Goal& goal) { return V_Localization::GetTextLang(goal.host->NAME); }

std::string TellOfWare(const char* words, const std::optional<Prospects::Ware>& ware) {
  if (!ware || ware->price > SavesManager::Profile()->piastresAmount || !HasBarterFor(*ware->goods))
    return {};
  return TellOf(words, V_Localization::GetTextLang(ware->goods->_ID), NameOf(ware->harbour));
}

std::string NextShip() { return TellOfWare("mate_next_ship", Prospects::NextShip()); }
std::string BetterEquipment() { return TellOfWare("mate_equipment", Prospects::BetterEquipment()); }

// Whoever sails may be on his way there.
std::string OpenTask() {
  if (MyShip()->Ship_TargetSpeed > 0) return {};
  std::optional<Prospects::Errand> errand = Prospects::NearestTask();
  return errand ? TellOf("mate_promise", V_Localization::GetTextLang(errand->quest->NAME),
                         Prospects::WhyThere(errand->goal))
                : "";
}

std::string Work() {
  if (!JournalRules::IsFree(Events::NewEventsList())) return {};
  List<Goal> harbours = Prospects::Work();
  return harbours.empty() ? "" : TellOf("mate_task", NameOf(harbours[0]));
}

constexpr std::pair<std::string (*)(), Topic> prospects[] = {{NextShip, Topic::Ships},
                                                             {OpenTask, Topic::Tasks},
                                                             {Work, Topic::Harbours},
                                                             {BetterEquipment, Topic::Equipment}};

bool IsStillSo(const std::string& prospect) {
  return std::ranges::any_of(prospects, [&](const auto& one) { return one.first() == prospect; });
}

// Something else than before, if there is anything else.
std::string ProspectAfter(const std::string& before) {
  for (auto [tell, topic] : prospects)
    if (std::string prospect = tell(); !prospect.empty() && prospect != before && Tell(topic))
      return prospect;
  return {};
}

}  // namespace

// After a fight in which many have fallen: once, until the guns are manned again.
std::string PeaceAdvice::WhyGunsLoadLong() {
  bool areManned = !Readiness::IsShortOfGunners();
  if (areManned) ofGunners = {};
  if (areManned || !SpeakOf(Topic::Crew) || !ofGunners.IsDue()) return {};
  return Crew::Aboard(Crew::SlotType::Team_Abordage) > 0 ? Words("mate_boarders_to_guns")
                                                         : TellOfFewGunners();
}

// Once, until they are on their feet again.
std::string PeaceAdvice::WhoCouldBeHealed() {
  constexpr int several = 3;
  bool areHeard = Crew::Aboard(Crew::SlotType::Team_wunded) >= several &&
                  SavesManager::Profile()->GetTowarCountUNIVERSAL(Crew::Medicine()._SysIndex,
                                                                  SaveDataProfile::Hold) >= several;
  if (!areHeard) ofWounded = {};
  return areHeard && SpeakOf(Topic::Crew) && ofWounded.IsDue() ? Words("mate_sickbay") : "";
}

std::string PeaceAdvice::WhoHasNoPost() {
  const Tovar* officer = AutoEquip::IdleOfficer();
  if (!officer || !SpeakOf(Topic::Crew) || !ofOfficer.IsDue()) return {};
  return V_Localization::GetTextLang(officer->_ID) + "\n" + Words("help_crew_officers");
}

std::string PeaceAdvice::WhereToBuySpyglass() {
  if (!LacksSpyglass()) return {};
  std::string town = NearestTown::That(SellsSpyglass);
  return !town.empty() && SpeakOf(Topic::Spyglass) && ofSpyglass.IsDue() ? TellOf("mate_lacks_spyglass", town)
                                                                         : "";
}

// Once, until it is so again. From another sea it is a long way.
std::string PeaceAdvice::WhatHisTownAwaits() {
  const std::shared_ptr<NewEvent> town = Home::Town();
  const bool isNear = town && town->SCR[0].param_int[0] == SavesManager::Profile()->map.currentMapNumber,
             mayGrow = OurTown::MayGrow(), hasReason = isNear && (mayGrow || HasForgottenHisTown());
  if (!hasReason) ofTown = {};
  if (!hasReason || !SpeakOf(Topic::Harbours) || !ofTown.IsDue()) return {};
  if (mayGrow) return Home::Title() + "\n" + Words("our_town_may_grow");
  // As his journal has it, where the braces are ink of another colour.
  std::string call = Words("DLC_Town_VisitTown_where");
  std::erase_if(call, [](char letter) { return letter == '{' || letter == '}'; });
  return call;
}

std::string PeaceAdvice::HowToReadJournal() {
  if (!HasFirstNote() || !SpeakOf(Topic::Tasks) || !ofJournal.IsDue()) return {};
  isOfJournal = true;
  return Words("mate_journal");
}

// Under full sail she turns too wide for it. He hears so once she is past it, and then again where it lies;
// and whenever she has sailed twice the straight way in, and more.
bool PeaceAdvice::IsCircling(MicroEvent& place) {
  constexpr float near = 8, tooLong = 13, clearly = 1, half = 0.5f, quarter = 0.25f;
  const ShipState& ship = *MyShip();
  float way = (place.Goal() - ship.Owner().Position()).Length();
  bool isSame = std::exchange(atRing, Ref<MicroEvent>(&place)) == &place;
  if (!isSame || way > near || ship.Ship_TargetSpeed == 0) {
    sailedAtRing = 0;
    cameFrom = nearestToRing = way;
    ofMiss = {24};
    return false;
  }
  sailedAtRing += ship.Speed * quarter;
  nearestToRing = std::min(nearestToRing, way);
  bool isPast = cameFrom - nearestToRing > clearly && way - nearestToRing > clearly;
  return ship.Ship_TargetSpeed > half && (sailedAtRing > tooLong || ofMiss.IsDueSince(isPast));
}

// One of them lies near. Where he has to fight, he needs shot first.
std::string PeaceAdvice::WayToTask() {
  for (MicroEvent& place : World::All<MicroEvent>()) {
    if (!place.IsAwaiting() || (place.CHECK_KILL && Readiness::Shot() == 0)) continue;
    const std::string name = V_Localization::GetTextLang(place.MyEvent->NAME);
    bool isCircle = place.CHECK_VISIT && !place.CHECK_KILL;
    // Of a ring that land hides he says nothing: she has to go around that first.
    if (isCircle && IsBehindLand(*MyShip(), place.Goal(), MicroEvent::CircleRadius)) continue;
    isOfSail = isCircle && IsCircling(place);
    if (isOfSail) return TellOf("mate_place_circled", name);
    const Cries cries{isCircle ? "mate_place_circle" : "mate_place_seen", "mate_place_behind",
                      "mate_place_left", "mate_place_right"};
    return TellOf(CryFor(place.Goal(), cries), name);
  }
  return {};
}

// For ten seconds, and then not for minutes. A fight or a harbour may have come between.
std::string PeaceAdvice::WhatNext() {
  constexpr int pause = 4 * 150, told = 4 * 10;
  if (--untilProspect < 0) {
    prospect = ProspectAfter(prospect);
    untilProspect = prospect.empty() ? told : pause;
  }
  return untilProspect > pause - told && IsStillSo(prospect) ? prospect : "";
}

std::string PeaceAdvice::Next(bool isNewcomer) {
  isOfJournal = isOfSail = false;
  if (ofFarewell.IsDueSince(std::exchange(wasNewcomer, isNewcomer) && !isNewcomer))
    return Words("mate_knows_guns");
  if (HasJustLostGreatShip() && ofRescue.IsDue()) return Words("mate_fished_out");
  if (HasJustLostGreatShip() && ofHelm.IsDue())
    return WhereToFind("mate_first_course", NearestTown::With(NearestTown::Market));
  if (ConfigPanel::GRUZOPODJOMmul == 0) return Words("mate_too_heavy");
  if (std::string wounded = WhoCouldBeHealed(); !wounded.empty()) return wounded;
  if (std::string gunners = WhyGunsLoadLong(); !gunners.empty()) return gunners;
  if (std::string way = WayToTask(); !way.empty() && SpeakOf(Topic::Tasks)) return way;
  isOfSail = false;
  if (Readiness::Shot() == 0) return WhereToFind("mate_lacks_shot", WhereToFindShot());
  if (LacksMen() && SpeakOf(Topic::Crew))
    return WhereToFind("mate_lacks_men", NearestTown::With(NearestTown::Tavern));
  if (std::string officer = WhoHasNoPost(); !officer.empty()) return officer;
  if (std::string journal = HowToReadJournal(); !journal.empty()) return journal;
  if (isNewcomer && IsHoled() && SpeakOf(Topic::Harbours))
    return WhereToFind("mate_holed", NearestTown::With(NearestTown::Repairs));
  bool isWayThere = HudPanels::Instance->WayToHold->IsActive();
  if (isWayThere && CanLearnFirstSkill() && SpeakOf(Topic::Skills)) return Words("mate_can_learn");
  if (std::string spyglass = WhereToBuySpyglass(); !spyglass.empty()) return spyglass;
  if (std::string town = WhatHisTownAwaits(); !town.empty()) return town;
  if (std::string next = WhatNext(); !next.empty()) return next;
  constexpr float crawl = 0.1f;
  bool isAtAnchor = MyShip()->Ship_TargetSpeed == 0 && MyShip()->Ship_CurrentSpeed < crawl;
  return isNewcomer && isAtAnchor ? HowToSetSail() : "";
}
