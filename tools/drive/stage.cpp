/*
 * Brings effects, places, damage, notices and poses before the camera through the game's own
 * calls. Each command takes its words in the order of the script line, so the order of the reads
 * is the format of the line. Places are counted from the player's ship, and ships and ammunition
 * are looked up by name, with a GameError for what does not fit.
 */
#include "tools/drive/stage.h"

#include "engine/interface/graphic.h"
#include "engine/scene/animation.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/tovar.h"
#include "game/events/events.h"
#include "game/events/m_event_result_win.h"
#include "game/onfoot/figure.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"
#include "game/ui/v_notify.h"
#include "game/world/location_load.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_places.h"
#include "tools/drive/equip.h"
#include "tools/drive/play.h"
#include "tools/drive/target.h"
#include "tools/drive/words.h"

namespace {

// The entries are lambdas that capture nothing, so they fit a plain function pointer and the table
// can be constexpr.
struct Effect {
  const char* name;
  void (*put)(B_Core&, Vec3);
};

// A circle that warns for two seconds, and then hurts three times.
void PutStrike(B_Core& sea, Vec3 at) {
  Telegraph& zone = *sea.NewAimZone();
  zone.Owner().SetName("Strike");
  zone.Owner().SetPosition(at);
  zone.SetParams_Circle(1);
  zone.StartVisiblity = zone.WithDamage = true;
  zone.DmgCase = 20;
  zone.DmgStartAfterSec = 2;
  zone.DmgFrecSec = 0.75f;
  // Hurts at 2, 2.75 and 3.5 seconds. The end at 3.6 comes before a fourth at 4.25; change one of
  // these numbers and the count may change.
  zone.DmgEndAfterSec = 3.6f;
  // `at` is captured by value, as the parameter is gone by the time the zone calls this.
  zone.DmgStartAditionalFunc = {sea, [&sea, at] { sea.PutEpicWaterSplash(at, 1); }};
}

// Searched before the templates, so a name given here hides a template of the same name.
constexpr Effect Effects[] = {
    {"epic-boom", [](B_Core& sea, Vec3 at) { sea.PutEpicBoom(at); }},
    {"epic-boom-small", [](B_Core& sea, Vec3 at) { sea.PutEpicBoomSmall(at); }},
    {"middle-boom", [](B_Core& sea, Vec3 at) { sea.PutMiddleBoom(at); }},
    {"hit", [](B_Core& sea, Vec3 at) { sea.PutSmallHit(at); }},
    {"collision", [](B_Core& sea, Vec3 at) { sea.PutCollision(at); }},
    {"catch", [](B_Core& sea, Vec3 at) { sea.PutCatchCanonball(at); }},
    {"splash", [](B_Core& sea, Vec3 at) { sea.PutSmallWaterSplash(at, true); }},
    {"epic-splash", [](B_Core& sea, Vec3 at) { sea.PutEpicWaterSplash(at, 1); }},
    {"sinking", [](B_Core& sea, Vec3 at) { sea.PutSinkin(at); }},
    {"sinking-fast", [](B_Core& sea, Vec3 at) { sea.PutSinkinFast(at); }},
    {"lightning", [](B_Core& sea, Vec3 at) { sea.PutFlash(at); }},
    {"strike", PutStrike},
    {"mine", [](B_Core& sea, Vec3 at) { sea.PutMine(at, B_Core::MyShip, 1); }},
    {"gold", [](B_Core& sea, Vec3 at) { sea.Put_PickUp(at, -1, 20, false, {}); }},
    {"goods", [](B_Core& sea, Vec3 at) { sea.Put_PickUp(at, 0, 20, false, {}); }},
    {"hidden-gold", [](B_Core& sea, Vec3 at) { sea.Put_PickUp(at, -1, 20, true, {}); }},
};

}  // namespace

void PutEffect(Words& words) {
  std::string name = words.Next("an effect"), known;
  // Braces make sure that x is read before y and y before z; the arguments of an ordinary call
  // have no fixed order.
  Vec3 place{words.NextNumber("x"), words.NextNumber("y"), words.NextNumber("z")};
  for (const Effect& effect : Effects) {
    if (name == effect.name) return effect.put(*B_Core::MySelf, B_Core::MyShip->Owner().Position() + place);
    // Collects the names passed over, so that the error below can list the whole table.
    known += std::string(" ") + effect.name;
  }
  Asset<Template> thing = Assets::Find<Template>(name);
  if (!thing) throw GameError("there is neither a template nor an effect " + name + "; effects are" + known);
  World::Copy(*thing, Pose{B_Core::MyShip->Owner().Position() + place});
}

void BuildPlace(Words& words) {
  std::string name = words.Next("a place");
  Vec3 off{words.NextNumber("x"), 0, words.NextNumber("z")};
  float heading = words.NextNumber("a heading");
  // Stays so for a place that is no harbour.
  int faction = Location_Load::Nobodys;
  for (const SeaPlace& harbour : SeaPlace::All()) {
    if (harbour.name != name) continue;
    faction = harbour.faction;
    // Shown alone, it has the colours of its sea.
    if (!B_Core::MyShip) SavesManager::Profile()->map.currentMapNumber = harbour.sea;
  }
  // Without a ship the offset is counted from the origin of the sea.
  Vec3 from = B_Core::MyShip ? B_Core::MyShip->Owner().Position() : Vec3{};
  Vec3 onMap = NewGlobalMap::ToMap(from + off);
  Location_Load::Instance->LOAD(name, onMap, heading, false, false, faction);
}

// Find has already thrown if there is no such object; this catches an object that is not a ship.
static Ref<Ship> NextShip(Words& words) {
  Ref<Ship> ship = Find(words.Next("a ship"))->Get<Ship>();
  if (!ship) throw GameError("this is no ship");
  return ship;
}

void Hit(Words& words) {
  Ref<Ship> ship = NextShip(words);
  const Tovar& ball = NextGoods(words);
  // A count of zero or less does nothing. The last argument is false for the player's own ship, as
  // the balls that hit it are not his.
  for (int left = words.NextInt("a count"); left > 0; --left)
    ship->DamageShip(ball._damage_case, ball._damage_parus, ball._damage_team,
                     static_cast<ShipDamageType>(ball._damage_TYPE), true, !ship->is_Me);
}

void UseArtefact(Words& words) {
  Ref<Ship> ship = NextShip(words), player = B_Core::MyShip;
  const Tovar& goods = NextGoods(words);
  // Tested before the ship is touched, so that wrong goods leave its slots as they were.
  if (goods._Type != Tovar::SlotType::Artefact) throw GameError(goods._ID + " is no artefact");
  // The slot must be filled and the artefacts reset before slot 0 is run, since the run names only
  // the slot and not the goods.
  ship->FitArtefact(0, &goods);
  ship->ResetMyArtefacts();
  ship->RunArtefact(0, 100, {player, player, player}, false, false);
}

void RaiseToast(Words& words) {
  Toast toast{.view = Assets::Load<Sprite>(words.Next("an icon"))};
  std::string kind = words.Next("plain, red, green or banner");
  // Takes all that is left of the line, so the text needs no quoting and must come last.
  toast.text = words.Rest("a text");
  toast.isAch = kind == "banner";
  toast.RotIcon = NewGlobalMap::singletone->FractionFlags.Contains(toast.view);
  toast.ColorRed = kind == "red";
  // A banner is green as well, so isAch has to be set before this. A kind that is none of the four
  // looks plain.
  toast.ColorGreen = kind == "green" || toast.isAch;
  V_Notify::AddNotify(toast);
}

void ShowPage(Words& words) {
  InformationPage page{.title = words.Next("a title")};
  // Pictures and texts are read in pairs, which keeps the two lists in step.
  while (!words.AtEnd()) {
    page.extraImages.push_back(Assets::Load<Sprite>(words.Next("a picture")));
    page.extraTexts.push_back(words.Next("a text"));
  }
  M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile(page);
}

void StrikePoses(Words& words) {
  std::string move = words.Next("a move");
  float first = words.NextNumber("seconds"), last = words.NextNumber("seconds");
  for (Figure& figure : World::All<Figure>()) {
    const std::vector<Object*>& row = figure.Owner().Parent()->Children();
    // The place among its siblings sets how far along a figure stands: in a row of five, 0, 0.25,
    // 0.5, 0.75 and 1. From 0.2 to 0.7 seconds the middle one gets 0.2 + 0.5 * 0.5 = 0.45.
    float step = static_cast<float>(figure.Owner().SiblingIndex()) / static_cast<float>(row.size() - 1);
    // The move is started first so that Length below is that of this move and not of the one
    // before.
    figure.Play(move);
    // Play wants a share of the move, not seconds. A time past the end is held at 0.999 of the
    // length, just short of the last moment.
    figure.Play(move, std::min(first + (last - first) * step, figure.Length() * 0.999f) / figure.Length());
    // Stops the move where it stands, so the pose holds while the half second below is played.
    figure.Get<Animation>()->speed = 0;
  }
  Play::Seconds(0.5f);
}
