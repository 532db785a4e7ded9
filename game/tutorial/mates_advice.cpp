#include "game/tutorial/mates_advice.h"

#include <limits>
#include <utility>

#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "engine/scene/world.h"
#include "game/captain/skills.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/extensions.h"
#include "game/core/menu_state.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/v_math.h"
#include "game/core/v_sound_music.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/goals.h"
#include "game/events/journal_rules.h"
#include "game/events/last_sight.h"
#include "game/events/micro_event.h"
#include "game/events/nearest_town.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/boarding_crews.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/aditional_canons.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/ship.h"
#include "game/ships/ship_news.h"
#include "game/ships/ship_report.h"
#include "game/town/prospects.h"
#include "game/tutorial/orders_in_fight.h"
#include "game/ui/hud_panels.h"
#include "game/ui/v_message.h"
#include "game/ui/v_notify.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_grid.h"

// After V_Core, which loads the game.
static const ComponentClass<MatesAdvice> registered("MatesAdvice", 1001);

namespace {

// ---- enemies in sight

bool IsInFight(const Ship& ship) { return !ship.DEFEATED && !ship.ESC_SURREND; }

// Even one who has given up may still be chased. Who is left far behind is taken off the sea by the helm's
// watch.
bool IsCalm() {
  if (Now::Defeated() || Now::Boarding() || !Events::Singletone->arrivals.empty()) return false;
  return std::ranges::none_of(Ship::ShipsArray, [](const Ref<Ship>& ship) {
    return ship && !ship->IsTower && ship->IsEnemy() && !ship->DEFEATED;
  });
}

// A little to the side, or the own sails would stand before her.
void LookAt(const Ship& enemy) {
  constexpr float aside = -9;
  Vec3 way = enemy.Owner().Position() - B_Core::MyShip->Owner().Position();
  V_camera::CurCamera->Rot_Z = std::atan2(way.x, way.z) * RadToDeg + aside;
}

void Announce(const Ship& enemy) {
  V_Sound_Music::PlayClipAt(B_Core::MySelf->AlarmBell, B_Core::MyShip->Owner().Position(), 0.4f, 3, 20);
  if (!Now::Zoom() && !Auto_camera::Rakurs) LookAt(enemy);
}

// ---- what to do

struct Cries {
  const char *seen, *behind, *left, *right;
};

// By what the screen shows, wherever the bow points.
const char* CryFor(const Vec3& place, const Cries& cries) {
  const Camera& eye = *Camera::Main();
  if (eye.HasInView(place, 0)) return cries.seen;
  Vec3 seen = eye.Owner().ToLocal(place);
  if (seen.z < -std::abs(seen.x)) return cries.behind;
  return seen.x < 0 ? cries.left : cries.right;
}

std::string Words(const char* key) {
  return TextFormatting::FormatGameText(V_Localization::GetTextLang(key));
}

const char* HowToLook() {
  InputDevice device = Input::LastDevice();
  return device == InputDevice::Touch ? "mate_look_finger"
         : device == InputDevice::Pad ? "mate_look_pad"
                                      : "mate_look_keys";
}

const char* HowToBoard() {
  InputDevice device = Input::LastDevice();
  return device == InputDevice::Touch ? "mate_board_tap"
         : device == InputDevice::Pad ? "mate_board"
                                      : "mate_board_click";
}

std::string WhereToFind(const char* words, const std::string& town) {
  return town.empty() ? "" : FillPlaceholder(Words(words), 0, town);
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

constexpr float FewMen = 0.5f;  // of the work that a whole deck does

bool LacksMen() { return std::min(ConfigPanel::Efective_Case, ConfigPanel::Efective_Parus) < FewMen; }

bool IsHoled() {
  constexpr float badly = 0.67f;
  const Ship& mine = *B_Core::MyShip;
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

// The first fight has shown what one would have been good for.
bool LacksSpyglass() {
  const SaveDataProfile& profile = *SavesManager::Profile();
  return profile.statistics.kills == 1 &&
         profile.GetTowarCountTypeUNIVERSAL(Spyglass, SaveDataProfile::Hold) == 0;
}

bool SellsSpyglass(const CMD& town) {
  return std::ranges::any_of(town.param_tovar, [](const Tovar* goods) { return goods->_Type == Spyglass; });
}

bool LiesIslandAhead() {
  constexpr int nearest = 8, farthest = 48, aside = 12;
  const ShipState& ship = *B_Core::MyShip;
  for (int away = nearest; away <= farthest; away += nearest)
    for (int offBow : {-aside, 0, aside}) {
      Vec3 way = Quat::Yaw(ship.Ship_RotationCurr360 + static_cast<float>(offBow)) * -Forward;
      Vec3 place = ship.Owner().Position() + way * static_cast<float>(away);
      if (!SeaGrid::IsWater(SeaGrid::Of(NewGlobalMap::ToMap(place)))) return true;
    }
  return false;
}

std::string HowToSetSail() {
  return Words("mate_set_sail") + (LiesIslandAhead() ? "\n" + Words("mate_island_ahead") : "");
}

// ---- an enemy

// Whom the camera keeps in view, or else the nearest.
Ref<Ship> Opponent() {
  Ref<Ship> seen = NewControlling::singletone->InView(), nearest = NewControlling::EnemyInAGR;
  if (!nearest || nearest->DEFEATED) return {};
  return seen && !seen->DEFEATED ? seen : nearest;
}

// With several before him, the captain hears whom the mate means.
std::string NameAmongOthers(const Ship& enemy) {
  std::string name = ShipReport::NameOf(enemy);
  auto away = [](const Ship& ship) {
    return (ship.Owner().Position() - B_Core::MyShip->Owner().Position()).LengthSquared();
  };
  constexpr float none = std::numeric_limits<float>::max();
  float nearestTwin = none;
  bool isAlone = true;
  for (const Ref<Ship>& ship : NewControlling::singletone->CamShipLink) {
    if (!ship || ship.Get() == &enemy || ship->DEFEATED) continue;
    isAlone = false;
    if (ShipReport::NameOf(*ship) == name) nearestTwin = std::min(nearestTwin, away(*ship));
  }
  if (isAlone) return {};
  if (nearestTwin < none)
    name = FillPlaceholder(Words(away(enemy) < nearestTwin ? "mate_the_near" : "mate_the_far"), 0, name);
  return "<color=#FFD27A>" + name + "</color>\n";
}

// By somebody whom his sword can reach in time.
bool IsCaptainAimedAt() {
  constexpr float near = 0.25f;
  return std::ranges::any_of(Explore::AllEnemOrAllay, [](const Ref<Skeleton>& man) {
    return man && !man->Allay && man->IsAlive() && man->ShootAIM > 0 && man->NearestTargArg == Hero::figure &&
           (man->Owner().Position() - Hero::figure->Position()).Length() < near;
  });
}

// Whoever has beaten some of them knows how it is done.
bool MayNeedHelpWith(const Ship& enemy) {
  constexpr int shipsOfNewcomer = 3;
  const SaveDataStatistics& beaten = SavesManager::Profile()->statistics;
  if (!enemy.IsTower) return beaten.kills < shipsOfNewcomer;
  return (enemy.HasGuns() ? beaten.towersDestroyed : beaten.monstersKilled) == 0;
}

bool HasNeverBoarded() { return SavesManager::Statictics().abordagesTotal == 0; }

// As if that were enough to board her.
bool IsAlongsideSoundShip(const Ship& mine, const Ship& enemy) {
  constexpr float near = 1.5f;
  bool isSound = !enemy.IsTower && !BoardingRing::IsShown(enemy);
  return isSound && (enemy.Owner().Position() - mine.Owner().Position()).Length() < near;
}

bool AreBowGunsFiring(const Ship& mine) {
  return std::ranges::any_of(mine.Owner().GetAllBelow<AditionalCanons>(),
                             [](const auto& guns) { return guns->isFrontCannons() && guns->shoots > 0; });
}

// ---- tasks

// The journal has something that he has not read, and he may never have opened it.
bool HasFirstNote() {
  return Events::Singletone->NewTask_main_btn->IsActive() && SavesManager::Statictics().questsDone == 0;
}

// One of them lies near. Where he has to fight, he needs shot first.
std::string WayToTask() {
  for (const MicroEvent& place : World::All<MicroEvent>()) {
    if (!place.IsAwaiting() || (place.CHECK_KILL && !OrdersInFight::HasShot())) continue;
    bool isCircle = place.CHECK_VISIT && !place.CHECK_KILL;
    const Cries cries{isCircle ? "mate_place_circle" : "mate_place_seen", "mate_place_behind",
                      "mate_place_left", "mate_place_right"};
    return FillPlaceholder(Words(CryFor(place.Goal(), cries)), 0,
                           V_Localization::GetTextLang(place.MyEvent->NAME));
  }
  return {};
}

// ---- what he could go for

std::string NameOf(const Goal& goal) { return V_Localization::GetTextLang(goal.host->NAME); }

// A harbour, or the one that is nearest to a place on the open sea.
std::string WhereIs(const Goal& goal) {
  if (goal.sea != SavesManager::Profile()->map.currentMapNumber)
    return V_Localization::GetTextLang("mapname_" + ToText(goal.sea));
  auto isTown = [&](const CMD& place) {
    return place.type == CommandTypes::Town && place.param_int[0] == goal.sea;
  };
  List<Goal> towns = PlacesWhere(isTown);
  auto way = [&](const Goal& town) { return (town.place - goal.place).Length(); };
  auto nearest = std::ranges::min_element(towns, {}, way);
  if (nearest == towns.end()) return {};
  return nearest->host == goal.host ? NameOf(goal) : FillPlaceholder(Words("mate_near"), 0, NameOf(*nearest));
}

std::string TellOf(const char* words, const std::string& what, const std::string& where) {
  return FillPlaceholder(FillPlaceholder(Words(words), 0, what), 1, where);
}

std::string TellOf(const char* words, const std::optional<Prospects::Ware>& ware) {
  if (!ware || ware->price > SavesManager::Profile()->piastresAmount) return {};
  return TellOf(words, V_Localization::GetTextLang(ware->goods->_ID), NameOf(ware->harbour));
}

std::string NextShip() { return TellOf("mate_next_ship", Prospects::NextShip()); }
std::string BetterEquipment() { return TellOf("mate_equipment", Prospects::BetterEquipment()); }

// Whoever sails may be on his way there.
std::string OpenTask() {
  if (B_Core::MyShip->Ship_TargetSpeed > 0) return {};
  constexpr float beyondThisSea = 10;
  std::string nearest;
  float least = std::numeric_limits<float>::max();
  Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  for (const JournalRules::Task& task : JournalRules::TasksAmong(Events::NewEventsList())) {
    List<Goal> goals = GoalsOfStory(task.Quest());
    if (goals.empty()) continue;
    float way = (goals[0].place - Vec2{ship.x, ship.z}).Length();
    if (goals[0].sea != SavesManager::Profile()->map.currentMapNumber) way += beyondThisSea;
    if (way >= least) continue;
    least = way;
    nearest = TellOf("mate_promise", V_Localization::GetTextLang(task.Quest().NAME), WhereIs(goals[0]));
  }
  return nearest;
}

std::string Work() {
  if (!JournalRules::TasksAmong(Events::NewEventsList()).empty()) return {};
  List<Goal> harbours = Prospects::Work();
  return harbours.empty() ? "" : FillPlaceholder(Words("mate_task"), 0, NameOf(harbours[0]));
}

// Something else than before, if there is anything else.
std::string ProspectAfter(const std::string& before) {
  for (std::string (*tell)() : {NextShip, OpenTask, Work, BetterEquipment})
    if (std::string prospect = tell(); !prospect.empty() && prospect != before) return prospect;
  return {};
}

}  // namespace

// After a fight in which many have fallen: once, until the guns are manned again.
std::string MatesAdvice::WhyGunsLoadLong() {
  bool areManned = ConfigPanel::Efective_Case >= FewMen;
  if (areManned) ofGunners = {};
  if (areManned || !ofGunners.IsDue()) return {};
  return FillPlaceholder(Words("mate_few_gunners"), 0, ToText(RoundEven(Ship::PlayersReloadTime())));
}

std::string MatesAdvice::HowToReadJournal() {
  if (!HasFirstNote() || !ofJournal.IsDue()) return {};
  JournalKey->SetActive(true);
  return Words("mate_journal");
}

// For ten seconds, and then not for minutes.
std::string MatesAdvice::WhatNext() {
  constexpr int pause = 4 * 150, told = 4 * 10;
  if (--untilProspect < 0) {
    prospect = ProspectAfter(prospect);
    untilProspect = pause;
  }
  return untilProspect > pause - told ? prospect : "";
}

std::string MatesAdvice::WhatToDoInPeace(bool isNewcomer) {
  if (HasJustLostGreatShip() && ofRescue.IsDue()) return Words("mate_fished_out");
  if (std::string gunners = WhyGunsLoadLong(); !gunners.empty()) return gunners;
  if (std::string way = WayToTask(); !way.empty()) return way;
  if (!OrdersInFight::HasShot()) return WhereToFind("mate_lacks_shot", WhereToFindShot());
  if (LacksMen()) return WhereToFind("mate_lacks_men", NearestTown::With(NearestTown::Tavern));
  if (std::string journal = HowToReadJournal(); !journal.empty()) return journal;
  if (isNewcomer && IsHoled()) return WhereToFind("mate_holed", NearestTown::With(NearestTown::Repairs));
  if (CanLearnFirstSkill()) return Words("mate_can_learn");
  if (LacksSpyglass()) return WhereToFind("mate_lacks_spyglass", NearestTown::That(SellsSpyglass));
  if (std::string next = WhatNext(); !next.empty()) return next;
  bool isAtAnchor = B_Core::MyShip->Ship_TargetSpeed == 0;
  return isNewcomer && isAtAnchor ? HowToSetSail() : "";
}

// What a captain does not know yet, and sees now.
std::string MatesAdvice::WhatIsNew(const Ship& mine, const Ship& enemy) {
  constexpr int longEnough = 8, fightsOfNewcomer = 20;  // quarters of a second, and enemies
  bool isNewcomer = SavesManager::Profile()->statistics.kills < fightsOfNewcomer;
  if (isNewcomer && ofBowGuns.IsDueSince(AreBowGunsFiring(mine))) return Words("mate_bow_guns");
  quartersAlongside = IsAlongsideSoundShip(mine, enemy) ? quartersAlongside + 1 : 0;
  if (HasNeverBoarded() && ofBoarding.IsDueSince(quartersAlongside >= longEnough))
    return Words("mate_before_boarding");
  return {};
}

void MatesAdvice::LookAtVolley(const Broadside& volley) {
  ofVolley = TellOf(OrdersInFight::WordsFor(volley).data(), ToText(volley.Hits()), ToText(volley.ZalpMAX));
  quartersOfVolley = 0;
}

std::string MatesAdvice::HowVolleyWent() {
  constexpr int landed = 6, told = landed + 14;
  return ++quartersOfVolley > landed && quartersOfVolley <= told ? ofVolley : "";
}

std::string MatesAdvice::WhatToDoAgainst(const Ship& enemy) {
  const Ship& mine = *B_Core::MyShip;
  if (enemy.ESC_SURREND) return Words("mate_runaway");
  bool spares = SavesManager::Instance->Settings().autoshoot && BoardingRing::IsAboutToBoard(mine, enemy);
  if (spares) return Words("mate_spares");
  if (HasNeverBoarded() && BoardingRing::IsShown(enemy)) {
    if (BoardingCrews::WouldBeat(mine, enemy)) return Words("mate_too_strong");
    return Words(HowToBoard());
  }
  given = OrdersInFight::Next(mine, enemy, given);
  bool isOfMoment = given == "mate_fire" || given == "mate_finish";
  if (std::string news = isOfMoment ? "" : WhatIsNew(mine, enemy); !news.empty()) return news;
  std::string volley = HowVolleyWent();
  if (given == "mate_loading" && !volley.empty() && MayNeedHelpWith(enemy)) return volley;
  bool mustHear = MayNeedHelpWith(enemy) || given == "mate_must_flee" || given == "mate_dives";
  return mustHear && !given.empty() ? NameAmongOthers(enemy) + Words(given.c_str()) : "";
}

// How to fight, in his first boarding, and where to go after his first victories.
std::string MatesAdvice::WhatToDoOnDeck() {
  constexpr int victoriesOfNewcomer = 3;
  if (Now::BoardingResult() || !Hero::IsFighting() || CaptainOnFoot::Singletone->LockForChest) return {};
  if (Ref<Object> goal = Explore::Singletone->NextGoal()) {
    if (SavesManager::Statictics().abordagesTotal > victoriesOfNewcomer) return {};
    return Words(goal == Explore::Singletone->ExitAreaInited ? "mate_way_back" : "mate_chests");
  }
  if (!HasNeverBoarded()) return {};
  // Before the first blow falls.
  if (ofBlocking.IsDue()) return Words("mate_parry");
  if (ofPistol.IsDueSince(IsCaptainAimedAt())) return Words("mate_pistol");
  return ofStriking.IsDue() ? Words("mate_strike") : "";
}

// Only a newcomer is told how to look around.
std::string MatesAdvice::WhatToDo() {
  constexpr int killsOfNewcomer = 3;
  if (B_Core::MyShip->DEFEATED) return {};
  if (Whereabouts::OnDeck()) return WhatToDoOnDeck();
  if (Ref<Ship> enemy = Opponent()) return WhatToDoAgainst(*enemy);
  given.clear();
  if (LastSight::IsOn()) return {};
  bool isNewcomer = SavesManager::Profile()->statistics.kills < killsOfNewcomer;
  Ref<Ship> seen = NewControlling::EnemyInVISION;
  bool flees = seen && seen->ESC_SURREND;
  if (!flees) ofRunaway = {24};
  if (flees && ofRunaway.IsDue()) return Words("mate_runaway");
  if (!seen || !IsInFight(*seen)) return WhatToDoInPeace(isNewcomer);
  constexpr Cries ofSail{"sail_ho", "sail_behind", "sail_left", "sail_right"};
  return Words(CryFor(seen->Owner().Position(), ofSail)) + (isNewcomer ? "\n" + Words(HowToLook()) : "");
}

static bool IsOnWatch() { return EventShipSpawner::sendsSquadrons && !Whereabouts::InLesson(); }

void MatesAdvice::Fields(FieldList& f) {
  f.Content("AdviceBoard", &MatesAdvice::AdviceBoard);
  f.Content("AdviceAtPeace", &MatesAdvice::AdviceAtPeace);
  f.Content("AdviceInFight", &MatesAdvice::AdviceInFight);
  f.Content("AdviceOnDeck", &MatesAdvice::AdviceOnDeck);
  f.Content("Advice", &MatesAdvice::Advice);
  f.Content("JournalKey", &MatesAdvice::JournalKey);
}

void MatesAdvice::OnFirstRun() {
  if (MenuState::opening == MenuState::Opening::Nowhere) return SetEnabled(false);
  ShipNews::BroadsideFired.Add(this, [this](const Ship&, const Broadside& volley) { LookAtVolley(volley); });
  Start(KeepWatch());
}

Routine MatesAdvice::KeepWatch() {
  // When play has begun the screen is still black, and a script has had its say.
  do co_await NextFrame();
  while (!V_Core::Main_Gameplay || Now::Map());
  for (;;) {
    JournalKey->SetActive(false);
    Advice->SetText(IsOnWatch() && !Now::Town() ? WhatToDo() : "");
    co_await GameSeconds(0.25f);
    if (Now::Map()) hasSighted = false;
    while (Now::Map()) co_await NextFrame();
    if (IsOnWatch()) LookOut();
  }
}

void MatesAdvice::LookOut() {
  Ref<Ship> seen = NewControlling::EnemyInVISION;
  if (seen && IsInFight(*seen) && !std::exchange(hasSighted, true)) {
    Announce(*seen);
    if (seen->InitedFromHere) OfferHelp();
  }
  if (IsCalm()) hasSighted = false;
}

// Before his first fight, when it helps most. Later he finds both in the settings.
void MatesAdvice::OfferHelp() {
  const SaveDataSettings& settings = SavesManager::Instance->Settings();
  if (SavesManager::Profile()->statistics.kills > 0 || settings.autoshoot || settings.clickToSwim) return;
  if (std::exchange(hasOfferedHelp, true)) return;
  auto accept = [] {
    SaveDataSettings& settings = SavesManager::Instance->Settings();
    settings.autoshoot = settings.clickToSwim = true;
    V_Core::GLOBAL_SAVE(true, false, false, false);
  };
  V_Message::ShowMessage("mate_offers_help", "mate_help_yes", "mate_help_no", {this, accept})
      .Entitle("sail_ho")
      .GiveTimeToRead();
}

// Between the thumbs, where a town has its ways; in a fight that place is taken, and it goes above the helm,
// where no enemy is seen. On deck it goes into the sky.
void MatesAdvice::ShowAdvice() const {
  const HudPanels& hud = *HudPanels::Instance;
  bool isOnDeck = Whereabouts::OnDeck();
  AdviceBoard->SetActive(!Advice->Text().empty() && (isOnDeck || hud.UI_fight_controll->IsActive()));
  Ref<Object> place = isOnDeck ? AdviceOnDeck : Now::Fight() ? AdviceInFight : AdviceAtPeace;
  if (AdviceBoard->Parent() != place) AdviceBoard->SetParent(place, Keep::Local);
}

void MatesAdvice::OnLate() { ShowAdvice(); }
