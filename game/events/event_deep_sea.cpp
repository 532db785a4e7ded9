/*
 * Runs the hunt for sea beasts: what they pay, which ship is fit for it, and the sign on the
 * chart. Follow keeps the sign in step with the sea, the beast's rest and the captain's ship,
 * which ChooseShip has to find first. The sign carries a small event made here, and BeastAt
 * recognizes the beast by that event's ID. LocateMonster works the other way, from a beast to the
 * place on the chart, and sends the ship there.
 */
#include "game/events/event_deep_sea.h"

#include <algorithm>
#include <utility>

#include "engine/data/preferences.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/chance.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/events/deep_sea_event_dialog_new.h"
#include "game/events/journal.h"
#include "game/events/m_event_result_win.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/services/vandrelok_properties.h"
#include "game/ui/introductions.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"

static const ComponentClass<EventDeepSea, SeaEvent> registered("EventDeepSea");

void EventDeepSea::Fields(FieldList& f) { SeaEvent::Fields(f); }

// ---- what a beast pays

static List<int> Raised(List<int> amounts, int by) {
  // The list came in by value, so the one it was made from keeps its amounts.
  for (int& amount : amounts) amount += by;
  return amounts;
}

const List<int> EventDeepSea::goldRewardKraken{
    1000, 1000, 1000, 1100, 1200, 1200, 1300, 1300, 1400, 1400, 1500, 1500, 1600, 1600, 1700, 1700,
    1800, 1800, 1900, 1900, 2000, 2000, 2100, 2100, 2200, 2200, 2300, 2300, 2400, 2400, 2500};
// Derived from the kraken's list, which must stand above in this file to be filled by then. The
// dragon's gold thus runs from 2000 to 3500, the serpent's from 1500 to 3000.
const List<int> EventDeepSea::goldRewardDragon = Raised(goldRewardKraken, 1000);
const List<int> EventDeepSea::goldRewardSerpent = Raised(goldRewardKraken, 500);

// These lists are not of one length: there are 31 amounts of gold for a kraken but 13 of points.
// An index has to be checked against the very list that it is used on.
const List<int> EventDeepSea::pointsKraken{5, 5, 5, 6, 7, 7, 8, 8, 9, 9, 10, 10, 11};
const List<int> EventDeepSea::pointsDragon{10, 10, 10, 11, 12, 12, 13, 13, 14,
                                           14, 15, 15, 16, 16, 17, 17, 18};
const List<int> EventDeepSea::pointsSerpent{10, 10, 10, 11, 12, 12, 13, 13, 14, 14, 15, 15, 16, 16, 17};

const List<int> EventDeepSea::uniqueLootKraken{1, 1, 1, 2, 3, 3, 4, 4, 5, 5, 6, 6, 7, 7, 8, 8, 9};
const List<int> EventDeepSea::uniqueLootDragon = uniqueLootKraken;
const List<int> EventDeepSea::uniqueLootSerpent = uniqueLootKraken;

// ---- who can hunt

namespace {

struct HuntingShip {
  std::string_view id;
  MonsterDifficulty level;
};
// The best one last.
constexpr HuntingShip HuntingShips[] = {
    {"ShipS3", MonsterDifficulty::Low},     {"ShipM1", MonsterDifficulty::Low},
    {"ShipJunk", MonsterDifficulty::Low},   {"ShipCorvette", MonsterDifficulty::Low},
    {"ShipRaider", MonsterDifficulty::Low}, {"ShipGalleon", MonsterDifficulty::Medium},
    {"ShipM2", MonsterDifficulty::Medium},  {"ShipL1", MonsterDifficulty::Medium},
    {"ShipL2", MonsterDifficulty::High},    {"ShipGaleoDLC", MonsterDifficulty::High},
    {"ShipLs1", MonsterDifficulty::High},
};

}  // namespace

// Looks through the profile's stacks for the hunting ship that stands last in the table, and takes
// the difficulty from it. With ShipM1 and ShipL2 it is ShipL2, and so High. Without any, the ship
// is null and the difficulty Unknow, which clears what an earlier call has found.
void EventDeepSea::ChooseShip() {
  const SaveDataProfile& profile = *SavesManager::Profile();
  const HuntingShip* best = nullptr;
  for (int stack = 0; stack < profile.StackCount(); ++stack) {
    if (profile.itemCount[stack] <= 0) continue;
    const Tovar& goods = TowarListLoad::singletone->Tovars[profile.itemProduct[stack]];
    const HuntingShip* owned = std::ranges::find(HuntingShips, goods._ID, &HuntingShip::id);
    // Both pointers lead into the same table, so comparing them compares the ranks; a new ship has
    // to be entered at its proper place there.
    if (owned == std::end(HuntingShips) || (best && owned < best)) continue;
    best = owned;
    ship = &goods;
  }
  monsterDiff = best ? best->level : MonsterDifficulty::Unknow;
  if (!best) ship = nullptr;
}

// ---- the days of the hunt

bool EventDeepSea::IsOfUse() {
  // Who knows of the sea events already is let through without a look at his ships, so `ship` may
  // be left from an earlier call.
  if (Introductions::Knows(Topic::SeaEvents)) return true;
  singletone->ChooseShip();
  return singletone->ship != nullptr;
}

bool EventDeepSea::CheckEvent() {
  return Now::Map() && IsOn() && !NewGlobalMap::IsTutorialInProgress() && IsOfUse();
}

// Who had no ship for it hears of it again when he has one.
std::string EventDeepSea::News() const { return SeaEvent::News() + (ship ? " with a ship" : ""); }

// Sets the kills of every beast to 0 once for each hunt. The start of the last hunt counted is
// kept in the preferences, and as long as it equals the present one nothing happens, however often
// Follow calls.
static void BeginToCount() {
  constexpr const char* last = "DeepSeaEventStart";
  if (Preferences::GetText(last) == VandrelokProperties::liveopsEventStart) return;
  Preferences::SetText(last, VandrelokProperties::liveopsEventStart);
  Preferences::Save();
  for (const Quarry& beast : Quarry::All()) SavesManager::Profile()->statistics.*beast.kills = 0;
  SaveGame();
}

// Brings the sign on the chart up to date, and can be called again and again: it changes something
// when another beast, or none, is wanted, or when the sign itself is gone.
void EventDeepSea::Follow(bool isOn) {
  if (isOn) {
    BeginToCount();
    ChooseShip();
  }
  const Quarry* beast = &Quarry::Here();
  // No sign stands for a beast that rests, for a captain without a fit ship, or outside the days
  // of the hunt.
  if (!isOn || !ship || beast->RestLeft() > TimeSpan()) beast = nullptr;
  // The same beast is not enough: if its sign no longer exists, it goes on and sets up a new one.
  // Where none is wanted and none was, there is nothing to do.
  if (beast == signOf && (sign || !beast)) return;
  if (sign) World::Destroy(sign);
  signOf = beast;
  if (beast) AddMonsterMapPoint(*beast);
}

Asset<Sprite> EventDeepSea::Icon() const {
  // Indexed by the number of the beast's kind, so the order has to follow that enum; 0 has no
  // picture.
  constexpr const char* icons[] = {"", "icons/kraken", "icons/dragon", "icons/serpent"};
  return Assets::Load<Sprite>(icons[static_cast<int>(Quarry::Here().kind)]);
}

void EventDeepSea::OnEventIconClicked() {
  constexpr const char* wasTold = "EventDeepSeaFirst";
  ChooseShip();
  // Without a ship he gets the explanation every time. It counts as told even then, so once he has
  // a ship the next press opens the hunt directly.
  if (ship && Preferences::GetInt(wasTold) != 0) return DeepSeaEventDialogNew::Activate();
  std::string text = V_Localization::GetTextLang("EventDeepSea_note1") + "##" +
                     V_Localization::GetTextLang(ship ? "EventDeepSea_button" : "EventDeepSea_no_ship");
  InformationPage page{.title = "EventDeepSea",
                       .extraTexts = {text},
                       .extraImages = {DescriptionImage},
                       .tutorType = "deepseaevent"};
  M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile(page);
  Preferences::SetInt(wasTold, 1);
  Preferences::Save();
}

// ---- on the chart

namespace {

// AddMonsterMapPoint puts this before the beast's name, and BeastAt cuts it off again; both have
// to use the same one.
constexpr std::string_view SignIds = "DeepSea_";

// x and z, by the number of the sea. There is water there: see anchorages.h.
constexpr Vec2 MonsterPlaces[][8] = {
    {{1.4f, -0.19f},
     {1.37f, 0.94f},
     {1.62f, -0.93f},
     {0.06f, -0.25f},
     {-0.7f, 0.09f},
     {-0.06f, 0.71f},
     {0.73f, 0.53f},
     {-1.91f, -0.87f}},
    {{-1.27f, 0.86f},
     {-0.47f, -0.24f},
     {-1.14f, -0.96f},
     {0.35f, -0.37f},
     {1.63f, -0.53f},
     {0.89f, 0.4f},
     {2, 0.25f},
     {0.89f, -0.4f}},
    {{0.85f, 0.5f},
     {1.84f, 0.37f},
     {1.11f, -0.84f},
     {-0.8f, 0},
     {-1.46f, -0.55f},
     {-2.12f, 0.12f},
     {-0.73f, 0.24f},
     {0, -0.52f}},
    {{0.83f, -0.56f},
     {-1.41f, -0.71f},
     {-2, -0.06f},
     {0.83f, -0.56f},
     {-0.15f, 0.58f},
     {1.21f, -0.92f},
     {2, 0.34f},
     {0.068f, 0.091f}},
};

}  // namespace

// The marker expects an event with a step, so one is made up whose single step names this sea. The
// place is drawn by lot from the eight of that sea, anew for each sign.
void EventDeepSea::AddMonsterMapPoint(const Quarry& beast) {
  constexpr int overOthers = 71;
  int sea = beast.Sea();
  Vec2 place = MonsterPlaces[sea][Chance::monsters.Range(0, 8)];
  auto event = std::make_shared<NewEvent>();
  event->ID = std::string(SignIds) + beast.name;
  event->NAME = std::string("class_") + beast.name;
  event->SCR.push_back({.type = CommandTypes::IfVisitLocationInOpenWorld, .param_int = {sea}});

  sign = World::Copy(*Assets::Load<Template>("Map/marker"), NewGlobalMap::singletone->Owner());
  sign->SetName("EPOpenWorld_" + event->ID);
  // The table is flat: its second number is the chart's z, and the height is 0.
  sign->SetPosition({place.x, 0, place.y});
  PointOnMap& point = *sign->Get<PointOnMap>();
  point.MyEvent = event;
  point.MyCMDindex = 0;
  point.mypos = place;
  SpriteRenderer& seal = *sign->Get<SpriteRenderer>();
  seal.sprite = Assets::Load<Sprite>("chart/places/" + ToLower(beast.name));
  seal.sortingOrder = overOthers;
}

// Null for any event that is not a sign of the hunt, or whose name fits no beast. The pointer
// leads into Quarry's own list, so the caller does not own it.
const Quarry* EventDeepSea::BeastAt(const NewEvent& place) {
  if (!place.ID.starts_with(SignIds)) return nullptr;
  auto beast = std::ranges::find(Quarry::All(), place.ID.substr(SignIds.size()), &Quarry::name);
  return beast == Quarry::All().end() ? nullptr : &*beast;
}

void EventDeepSea::LocateMonster(Quarry::Monster category) {
  const Quarry& beast = Quarry::Of(category);
  // A beast of another sea is shown by the exit that leads there, one of this sea by its sign. If
  // it is here but has no sign, as while it rests, there is no light and the ship stays.
  Ref<Object> light = !beast.IsHere() ? Journal::FindMapExitLocation(beast.Sea())
                      : sign          ? sign->Child("MapHighlight")
                                      : nullptr;
  if (light) Start(Lead(light));
}

// The journal shows places; here the ship also sets sail.
Routine EventDeepSea::Lead(Ref<Object> light) {
  constexpr int untilShown = 4;  // frames
  Journal::singletone->ActivateHighlightComponentOnMap(light);
  for (int i = 0; i < untilShown; ++i) co_await NextFrame();
  // In those frames the light may have vanished or the chart been left, so both are checked again
  // before the position is read.
  if (!light || !Now::Map()) co_return;
  Vec3 place = light->Position();
  NewGlobalMap::singletone->ShipGotoCoords(place.x, place.z);
}
