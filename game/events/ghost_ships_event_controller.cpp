/*
 * Runs a hunt for other captains' ships on the chart. On its first run the component takes them
 * from the script's file, or asks the server and writes that file; each accepted ship then gets a
 * sign on the global map. The chart shows and moves the signs, Meet ties one of them to the ship
 * fought at sea, and ProcessGhostShips pays for her once she is beaten. A ship's number is her
 * place in the list of texts, the UniquieID of her sign and her index among the step's flags, so
 * that order must not change while a hunt lasts.
 */
#include "game/events/ghost_ships_event_controller.h"

#include <algorithm>
#include <iterator>

#include "engine/app/application.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/later.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/catalogue/towar_loot_load.h"
#include "game/core/analytics.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/utc_time.h"
#include "game/events/events.h"
#include "game/events/last_sight.h"
#include "game/events/m_event_result_win.h"
#include "game/events/map_ship_ghost.h"
#include "game/events/new_event.h"
#include "game/events/step_kind.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/services/vds_client.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_state.h"
#include "game/ships/spoils.h"
#include "game/ui/in_front.h"
#include "game/ui/v_notify.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"

static const ComponentClass<GhostShipsEventController> registered("GhostShipsEventController");

namespace {

using Hunt = GhostShipsEventController;

SaveDataProfile& Profile() { return *SavesManager::Profile(); }

// As its file holds them: each a text of PlayerShipConfig.
struct GhostShipsActiveList {
  List<std::string> shipsJsonList;

  static void Fields(FieldList& f) { f.Game("shipsJsonList", &GhostShipsActiveList::shipsJsonList); }
};

// On which sea the signs stand: whoever looks at those of one sea reads the first number of each.
constexpr int Nowhere = -1;
int& SeaOf(CMD& step) { return step.param_int[0]; }

// ---- what they bring

// All that such a ship carries, and gold in the place of her chests. No captain loses like the one before.
InformationPage PayForShip(const std::string& captain) {
  // The counter picks the text by its remainder: 4 battles give index 1, which is
  // GhostsShips_info4. ReportFight has to count the fight before this runs.
  constexpr const char* words[] = {"GhostsShips_info2", "GhostsShips_info4", "GhostsShips_info5"};
  InformationPage page{.title = captain,
                       .text = words[Profile().analitics.battlesWithGhost % std::size(words)]};
  // Without such loot the page still comes, only with nothing listed on it.
  const Loot* loot = FindLoot(ShipListLoader::SingletoneEnemy->TowarLootLoad->LootList, "GhostShip");
  for (int row = 0; loot && row < loot->TowarIndex.Count(); ++row) {
    int goods = loot->TowarIndex[row];
    bool isGold = Loot::WorthOf(goods) > 0;
    // For gold the amounts in the loot table are ignored; the remote settings give the range.
    int count = isGold ? Chance::loot.Range(NimbusRemoteSettings::ghostShipsCoinRewardMin,
                                            NimbusRemoteSettings::ghostShipsCoinRewardMax)
                       : Chance::loot.Range(loot->TowarMin[row], loot->TowarMax[row]);
    // The page lists only what he really got. Goods without room, or which the profile refuses,
    // are skipped before they reach it.
    if (isGold)
      Profile().ChangePiastres(count, false, false);
    else if (!Spoils::HasRoomFor(TowarListLoad::singletone->Tovars[goods], count) ||
             !Profile().AddTovarUNIVERSAL(goods, count, SaveDataProfile::Hold, false, true))
      continue;
    page.tovarTypes.push_back(isGold ? Tovar::PiastresIndex : goods);
    page.tovarCount.push_back(count);
  }
  return page;
}

// Nor over a window that he has opened meanwhile.
void TellAfterFight(const InformationPage& page) {
  // Asks again through Later until no combat, last sight or other window is in the way. The page
  // travels along as a copy, since the ghost it tells of is destroyed meanwhile.
  if (!Now::Combat() && !LastSight::IsOn() && !InFront::Holds(InFront::Orders))
    return M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile(page);
  Later::After(1, {Events::Singletone, [page] { TellAfterFight(page); }});
}

const StepKinds kinds{
    {.type = CommandTypes::GhostPlayerFightInitTemplate,
     .act = [](const ScriptTurn& turn) { return Hunt::Call(turn.script), true; }},
    {.type = CommandTypes::GhostPlayerFightDeleteTemplate,
     .act =
         [](const ScriptTurn& turn) {
           // The hunt may be missing, and the times are set all the same. ReadFile judges the file
           // by nextGhostShipsUpdateTime, so resetting it here bears on what the next hunt may
           // reuse.
           if (Ref<Hunt> hunt = Hunt::Of(*turn.script)) World::Destroy(Ref<Object>(hunt->Owner()));
           Profile().lastTimeGhostShipsGenerate = UTCTime::GetTime();
           Profile().nextGhostShipsUpdateTime = {};
           return true;
         }},
};

}  // namespace

// ---- their coming

void GhostShipsEventController::Call(const std::shared_ptr<NewEvent>& script) {
  // The script has to be in place before OnFirstRun, which builds the file's name from its ID.
  Object::Create("GhostShips", Events::Singletone->Owner())->Add<Hunt>()->eve = script;
}

Ref<Hunt> GhostShipsEventController::Of(const NewEvent& script) {
  // Compared by address, not by ID: it has to be the very same script object.
  for (Hunt& hunt : World::All<Hunt>())
    if (hunt.eve.get() == &script) return &hunt;
  return {};
}

CMD& GhostShipsEventController::Step() const {
  // The script must contain a GhostPlayerFight step, as the result of the search is not checked;
  // the first one counts. It is a reference into the script, so whatever is written through it
  // stays there.
  return *std::ranges::find(eve->SCR, CommandTypes::GhostPlayerFight, &CMD::type);
}

std::string GhostShipsEventController::File() const { return Application::DataFolder() + eve->ID + ".ghost"; }

void GhostShipsEventController::OnFirstRun() {
  if (!ReadFile()) ConnectToServer();
}

bool GhostShipsEventController::ReadFile() {
  // One that lies farther ahead comes from a clock that was wrong.
  TimeSpan left = Profile().nextGhostShipsUpdateTime - UTCTime::GetTime();
  // OnServerTaskComplete sets the time one day ahead. Ten hours later 14 are left and the file is
  // used; after 30 hours the difference is negative and the server is asked again.
  bool isOfToday = left > TimeSpan() && left < TimeSpan::FromDays(2);
  if (!isOfToday || !Files::Exists(File())) return false;
  GhostShipsActiveList list;
  // A file that cannot be parsed counts as none: false sends OnFirstRun on to the server.
  try {
    FromJson(list, Json::Parse(Files::Read(File())));
  } catch (const GameError& error) {
    Log::OutError(error.what());
    return false;
  }
  CreateShips(list.shipsJsonList);
  return true;
}

void GhostShipsEventController::ConnectToServer() {
  Ref<VDSClient> archive = VDSClient::Instance;
  // Checked from left to right, so the request goes out only to a server that is ready. The step's
  // second integer is the number of captains wanted.
  bool isAsked =
      archive && archive->IsServerEmuInitialized() && archive->GetRandomUserIds(Step().param_int[1]);
  if (!isAsked) {
    Log::Out(Log::Lvl::GamePlayEvent, " GhostShips Server not Present");
    return DisableQuest();
  }
  // Registered under this, so that OnServerTaskComplete can take back both handlers.
  VDSClient::OnActionTaskComplete.Add(this, [this] { OnServerTaskComplete(); });
  VDSClient::OnActionUserDataFail.Add(this, [this](const std::string&) { DisableQuest(); });
}

void GhostShipsEventController::OnServerTaskComplete() {
  // What others ask for later is not for this script.
  VDSClient::OnActionTaskComplete.Remove(this);
  VDSClient::OnActionUserDataFail.Remove(this);
  GhostShipsActiveList list;
  // The order in which the answers are walked here becomes the ships' numbers, and the file
  // preserves it for the next start.
  for (const auto& [id, text] : VDSClient::Instance->GetUsrDataDict()) list.shipsJsonList.push_back(text);
  try {
    Files::Replace(File(), ToJson(list));
  } catch (const IoError& error) {
    // After a restart he meets others.
    Log::OutError(error.what());
  }
  Profile().nextGhostShipsUpdateTime = UTCTime::GetTime() + TimeSpan::FromDays(1);
  // The new ships take over the old numbers. A flag left from the last hunt would keep a new ship
  // away as already beaten.
  std::ranges::fill(Step().param_bool, Flag(false));
  CreateShips(list.shipsJsonList);
  // Beaten or refused ships are not in the list, so he hears of the hunt only if somebody is
  // really there.
  if (!ships.empty())
    V_Notify::AddNotify(
        {.view = Assets::Load<Sprite>("chart/places/ghost"), .HideTime = 8, .text = "GhostShips_come"});
  SaveGame();
}

// The next chart calls them again.
void GhostShipsEventController::DisableQuest() {
  eve->ENABLE = 0;
  eve->MoveTo(0);
  World::Destroy(Ref<Object>(Owner()));
}

void GhostShipsEventController::CreateShips(const List<std::string>& texts) {
  const List<bool>& areBeaten = Step().param_bool;
  // The shorter list sets the limit: five texts with three flags bring the numbers 0 to 2. A
  // beaten ship is passed over, but those after her keep their numbers.
  for (int i = 0; i < std::min(texts.Count(), areBeaten.Count()); ++i)
    if (!areBeaten[i]) AddShip(i, texts[i]);
  // Set even when not one ship was accepted; IsOver is then true at once and the script does not
  // wait for nobody.
  haveCome = true;
  SeaOf(Step()) = Nowhere;
  Events::Singletone->NEW_DisablingEnablingEventsPoint(eve.get());
}

// One that no player can have stays away.
void GhostShipsEventController::AddShip(int number, const std::string& text) {
  constexpr int foe = 100;  // is added to the faction
  PlayerShipConfig ship;
  // A refused ship is logged and left out alone; the others still come.
  try {
    ship = PlayerShipConfig::CreateFromJson(text);
    if (const char* fault = FaultOf(ship)) throw FormatError(std::string("it has ") + fault);
  } catch (const GameError& error) {
    return Log::OutError(std::string("Another captain's ship is refused: ") + error.what());
  }
  // 3 becomes 103, 103 stays, and -1 becomes 100. The remainder by 100 below finds the flag's
  // picture again.
  if (ship.fracIndex < foe) ship.fracIndex = std::max(ship.fracIndex, 0) + foe;
  ship.playerName = V_Localization::AntiBlackword(ship.playerName);
  Ref<Object> sign = World::Copy(*Assets::Load<Template>("Map/ghost"), NewGlobalMap::singletone->Owner());
  // Hidden until RandomizePosition has given her a place.
  sign->SetActive(false);
  sign->SetName("EPGhost_" + ToText(number));
  sign->Child(0)->Get<SpriteRenderer>()->sprite =
      NewGlobalMap::singletone->FractionFlags[ship.fracIndex % foe];
  sign->Child(0)->SetActive(true);
  PointOnMap& point = *sign->Get<PointOnMap>();
  point.MyEvent = eve;
  // The index comes from the distance between addresses, which works because Step() refers to an
  // element of this same list.
  point.MyCMDindex = static_cast<int>(&Step() - eve->SCR.data());
  Ref<MapShipGhost> ghost = sign->Get<MapShipGhost>();
  ghost->UniquieID = number;
  // Moved away, so everything that reads the local ship has to stand above this line.
  ghost->ship = std::move(ship);
  ships.push_back(ghost);
}

// ---- on the chart

// Months are taken for equals: it only has to tell hours from days.
static int HourOf(const SaveDataMap& calendar) {
  // Day 2 of month 1 in year 0 at 5 o'clock is 5 + 24 * 33 = 797. After a month of 30 days, one
  // hour across midnight counts as 25, which merely moves the ships early.
  return static_cast<int>(calendar.time) + 24 * (calendar.day + 31 * (calendar.month + 12 * calendar.year));
}

void GhostShipsEventController::OnFrame() {
  // Renewed on each frame with the chart open, so the hours count from when he closed it.
  if (Now::Map()) seenAt = HourOf(Profile().map);
}

void GhostShipsEventController::RandomizePosition() {
  constexpr int someHours = 6;
  // Nowhere matches no sea, so newly made ships are placed here too. Last seen at hour 100, they
  // stay until 105 and move from 106 on.
  bool areElsewhere =
      SeaOf(Step()) != Profile().map.currentMapNumber || HourOf(Profile().map) - seenAt >= someHours;
  for (const Ref<MapShipGhost>& ghost : ships) {
    if (areElsewhere || ghost->IsAlongside()) ghost->PutSomewhere();
    // The next one gives her a berth.
    ghost->Owner().SetActive(true);
  }
  // Only now, because the comparison above needs the old sea; ShowShips relies on the new one.
  SeaOf(Step()) = SavesManager::Profile()->map.currentMapNumber;
}

// Nobody meets at sea whom the chart has not shown.
void GhostShipsEventController::ShowShips(bool isShow) {
  bool areHere = SeaOf(Step()) == SavesManager::Profile()->map.currentMapNumber;
  // Calls itself only once: RandomizePosition writes the present sea into the step, so the second
  // pass finds them here. Away from the chart they just stay hidden.
  if (!areHere && Now::Map()) return RandomizePosition(), ShowShips(isShow);
  for (const Ref<MapShipGhost>& ghost : ships) ghost->Owner().SetActive(isShow && areHere);
}

Ref<MapShipGhost> GhostShipsEventController::TestOpenWorldPosition() const {
  if (enemy) return {};
  Vec3 place = NewGlobalMap::ToMap(MyShip()->Owner().Position());
  Ref<MapShipGhost> nearest;
  float reach = PointOnMap::Reach;
  for (const Ref<MapShipGhost>& ghost : ships) {
    float distance = (ghost->Owner().Position() - Vec3{place.x, 0, place.z}).Length();
    // Reach shrinks to each ship found, so the nearest wins and the earlier of equals stays.
    // Hidden signs, such as those of another sea, do not count.
    if (!ghost->Owner().IsActive() || distance >= reach) continue;
    nearest = ghost;
    reach = distance;
  }
  return nearest;
}

void GhostShipsEventController::OnDestroyed() {
  // The signs were copied onto the global map, not under this object, and have to be removed one
  // by one.
  for (const Ref<MapShipGhost>& ghost : ships)
    if (ghost) World::Destroy(Ref<Object>(ghost->Owner()));
}

// ---- the fight

void GhostShipsEventController::Meet(const Ref<MapShipGhost>& ghost, const Ref<ShipState>& ship) {
  // Both belong together: metShip is read only while enemy is set, and enemy is what marks a
  // running fight.
  metShip = ghost;
  enemy = ship;
}

std::string GhostShipsEventController::GetCurrentGhostShipID() {
  for (const Hunt& hunt : World::All<Hunt>())
    if (hunt.enemy) return hunt.metShip->ship.playerID;
  return {};
}

void GhostShipsEventController::ReportFight(const char* result) {
  ++Profile().analitics.battlesWithGhost;
  Analytics::EventBattleWithGhost(GetCurrentGhostShipID(), result);
}

void GhostShipsEventController::ProcessGhostShips(const ShipState& beaten) {
  for (Hunt& hunt : World::All<Hunt>())
    if (hunt.enemy.Get() == &beaten) hunt.DeleteShip();
}

// Whoever has fled from her into a harbour is not paid.
void GhostShipsEventController::DeleteShip() {
  // ReportFight looks up the captain through enemy and metShip, so both must hold until it is
  // done. It also moves on the counter by which PayForShip picks its words.
  if (!Now::Town()) {
    ReportFight("win");
    TellAfterFight(PayForShip(metShip->ship.playerName));
  }
  // The flag, the loot and the cleared fight must all be in place before SaveGame, else a reload
  // could bring her back after she was paid for.
  Step().param_bool[metShip->UniquieID] = true;
  std::erase(ships, metShip);
  World::Destroy(Ref<Object>(metShip->Owner()));
  enemy = nullptr;
  SaveGame();
}
