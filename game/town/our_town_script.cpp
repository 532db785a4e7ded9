/*
 * Runs the growth of the captain's own town. The level in the save is the index into the lists of
 * looks, goods, tasks and prices, and ValidateTown carries it over into the town's script. The
 * button leads to UpgradeBtnAct, which asks; AcceptBtnAct checks again, takes the gold, raises the
 * level and has ShowTownAnew rebuild the harbour behind a black screen.
 */
#include "game/town/our_town_script.h"

#include "engine/base/text.h"
#include "engine/interface/ui_cursor.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/later.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/analytics.h"
#include "game/core/extensions.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/events/new_event_loader.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/large_sum.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"
#include "game/town/shop_requirements.h"
#include "game/town/town_detector.h"
#include "game/ui/in_front.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"

static const ComponentClass<OurTownScript> registered("OurTownScript");

namespace {

SaveDataOurTown& Saved() { return SavesManager::Profile()->town; }

// None where the scripts have none.
std::shared_ptr<NewEvent> Town() {
  int index = Events::GetEventIndex(OurTownScript::Id);
  return index < 0 ? nullptr : Events::NewEventsList()[index];
}

std::string Words(const std::string& key) {
  return TextFormatting::FormatGameText(V_Localization::GetTextLang(key));
}

// From the roads her captain sees all of it, up to its highest roofs.
void LieBefore(const Object& town) {
  constexpr float roads = 5.2f;
  Object& ship = MyShip()->Owner();
  Vec3 place = town.ToWorld(Forward * roads);
  ship.SetPosition({place.x, ship.Position().y, place.z});
  NewGlobalMap::TurnShip(town.Euler().y + 90);
  V_camera::LookAtTarget(town.Position());
  V_camera::CurCamera->Rot_X = 4;
}

// What he has paid for, once he has had a look at it.
void TellOfGrowth() {
  constexpr float aMoment = 4;
  Later::After(aMoment, {OurTownScript::Singleton, [] {
                           // If he has sailed out, the message is dropped. If another window is in
                           // front or the moment isn't clear, it waits another four seconds and
                           // looks again.
                           if (!OurTownScript::InOurTown()) return;
                           if (InFront::Top() || !Now::Clear()) return TellOfGrowth();
                           V_Message::ShowMessage(Words("our_town_gain_" + ToText(Saved().TownLevel)), "ok")
                               .Entitle("our_town_grown");
                         }});
}

// Behind a black screen. Whoever has opened the chart meanwhile comes out of it into the new harbour.
void ShowTownAnew() {
  if (Now::Map()) return;
  std::shared_ptr<NewEvent> town = Town();
  // The order matters: the world is opened anew so that the town has its new location, the ship is
  // laid before that one, and the town is entered. The game is saved after all this, with the ship
  // in her new place.
  NewGlobalMap::singletone->ClearOpenWorld();
  NewGlobalMap::singletone->OpenWorld(false, false, false);
  V_camera::ChangeCamera(V_camera::SeaCamera);
  LieBefore(*town->loadedLocation);
  TownDetector::SysEnterTown(town, 0);
  SaveGame();
  TellOfGrowth();
}

template <class Thing>
void AddNew(List<Thing>& list, const Thing& thing) {
  if (!list.Contains(thing)) list.push_back(thing);
}

}  // namespace

void OurTownScript::ListOfGoods::Fields(FieldList& f) {
  f.Content("goodsList", &ListOfGoods::goodsList).Optional();
}

void OurTownScript::Fields(FieldList& f) {
  f.Content("townLocations", &OurTownScript::townLocations);
  f.Content("townGoodsNamesLists", &OurTownScript::townGoodsNamesLists);
  f.Content("questsRequirdForNextLevel", &OurTownScript::questsRequirdForNextLevel);
  f.Content("piastrsForUpgrade", &OurTownScript::piastrsForUpgrade);
  f.Operation("UpgradeBtnAct", &OurTownScript::UpgradeBtnAct);
  f.Operation("DisableRequirementsForUpgrade", &OurTownScript::DisableRequirementsForUpgrade);
}

// ---- what it is

void OurTownScript::ValidateTown() const {
  std::shared_ptr<NewEvent> town = Town();
  if (!town) return;
  int level = Saved().TownLevel;
  CMD& step = town->SCR[0];
  step.param_strLOC = townLocations[level];
  if (level > 0)
    for (const char* service : {"5", "6"}) AddNew<std::string>(step.param_str, service);
  for (int i = 0; i <= level; ++i)
    for (const std::string& id : townGoodsNamesLists[i].goodsList)
      if (const Tovar* goods = FindTovar(TowarListLoad::singletone->Tovars, id))
        AddNew(step.param_tovar, goods);
  // Counts on the town icons following one another in EventIcons, one for each level.
  int icon = static_cast<int>(EventIcons::Town) + level;
  step.param_int[2] = icon;
  // The script may have no object on the chart at this moment; then only its parameters are
  // changed.
  if (step.visualComponent)
    step.visualComponent->Get<SpriteRenderer>()->sprite =
        New_Event_Loader::GetEventIcon(static_cast<EventIcons>(icon));
}

// ---- what it lacks

bool OurTown::MayGrow() { return OurTownScript::Singleton && OurTownScript::Singleton->CanUpgradeTown(); }

// Each price is for one step, so with three prices the town is grown at level 3, and there is no
// entry to read for it.
bool OurTownScript::IsGrown() const { return Saved().TownLevel >= piastrsForUpgrade.Count(); }

// Not for a grown town: there is no price at that index.
bool OurTownScript::IsEnoughGold() const {
  return SavesManager::Profile()->IsEnoughPiastres(piastrsForUpgrade[Saved().TownLevel], false);
}

bool OurTownScript::CanUpgradeTown() const {
  const SaveDataOurTown& town = Saved();
  // IsGrown must stand first, as it keeps the other two from reading past the lists.
  return !IsGrown() && IsEnoughGold() && town.GetQuestsDone() >= questsRequirdForNextLevel[town.TownLevel];
}

std::string OurTownScript::TellTasks() const {
  if (IsGrown()) return {};
  // Done is cut to what is needed, so that with 7 tasks done and 5 needed it says 5 of 5.
  int needed = questsRequirdForNextLevel[Saved().TownLevel], done = std::min(Saved().GetQuestsDone(), needed);
  std::string count = FillPlaceholder(V_Localization::GetTextLang("our_town_tasks"), 0, ToText(done));
  return FillPlaceholder(count, 1, ToText(needed));
}

std::string OurTownScript::TellGrowth() const {
  if (IsGrown()) return {};
  if (CanUpgradeTown()) return Words("our_town_may_grow");
  std::string price = Int32Extensions::ToStringWithThousands(piastrsForUpgrade[Saved().TownLevel]);
  return TellTasks() + "\n" + FillPlaceholder(Words("our_town_costs"), 0, price);
}

std::string OurTownScript::GetComplitedQuests() const {
  const SaveDataOurTown& town = Saved();
  int last = questsRequirdForNextLevel[town.TownLevel];
  std::string lines;
  // The numbers required are totals from the beginning, so this step's own tasks start where the
  // last step's ended. With 2 and 5 required, level 1 lists the tasks at 2, 3 and 4.
  for (int i = town.TownLevel == 0 ? 0 : questsRequirdForNextLevel[town.TownLevel - 1]; i < last; ++i) {
    bool isDone = town.QuestsDone[i];
    // The keys of the titles count from 1, the saved list from 0.
    std::string title = V_Localization::GetTextLang(std::string(OurTownScript::Quest) + ToText(i + 1));
    if (!lines.empty()) lines += "\n";
    lines += (isDone ? "<color=#407A1F>" : "<color=#A8331F>") +
             FillPlaceholder(Words(isDone ? "our_town_done" : "our_town_wanted"), 0, title) + "</color>";
  }
  return lines;
}

// ---- how it grows

void OurTownScript::UpgradeBtnAct() {
  if (IsGrown()) return;
  int level = Saved().TownLevel;
  Ref<ShopRequirements> card = ShopRequirements::Make();
  card->PersonalizeWindowForUpgradeTown(piastrsForUpgrade[level], IsEnoughGold(), GetComplitedQuests());
  std::string text =
      FillPlaceholder(Words("DLC_town_can_upgrade"), 0, Words("our_town_gain_" + ToText(level + 1)));
  V_Message& message = CanUpgradeTown()
                           ? V_Message::ShowMessage(text, "agree_upgrade", "disagree_upgrade",
                                                    {this, [this] { AcceptBtnAct(); }}, {}, card->Owner())
                           : V_Message::ShowMessage(text, "ok", {}, card->Owner());
  message.Entitle(Id);
  // When the price is a large part of his gold, as IsLargeSum judges, the choice begins on the
  // second button, the refusal, so that a hasty press doesn't spend it.
  if (CanUpgradeTown() && IsLargeSum(piastrsForUpgrade[level], SavesManager::Profile()->piastresAmount))
    message.BeginOnSecond();
}

// The ship may have sailed out meanwhile, or the gold been spent.
void OurTownScript::AcceptBtnAct() {
  if (!InOurTown()) return;
  // Opens the question anew, which now shows what is lacking.
  if (!CanUpgradeTown()) return UpgradeBtnAct();
  // Must be read before the level goes up; afterwards the same index gives the next price, or none
  // at all.
  int price = piastrsForUpgrade[Saved().TownLevel];
  SavesManager::Profile()->ChangePiastres(-price, false, false);
  Analytics::EventPiastrOut("TownUpgrade", price);
  ConfigPanel::Chime();
  ++Saved().TownLevel;
  // Comes after the new level and before the black screen, since the world that ShowTownAnew opens
  // is to find the script already changed.
  ValidateTown();
  // The button that he has pressed goes: by keys and pad he begins anew, as whoever has just arrived.
  constexpr int trade = 6;
  if (IsGrown()) V_input::singletone->Gamepad_Cursor->LeadTo(ConfigPanel::Singleton->buttonsCONFIG[trade]);
  V_blackScreen::CallBlackScreen({this, ShowTownAnew});
}

void OurTownScript::DisableRequirementsForUpgrade() {
  // The lists are filled and not emptied: their length decides in IsGrown how often the town can
  // grow. With all totals at 0, GetComplitedQuests has no tasks to list.
  std::ranges::fill(piastrsForUpgrade, 1);
  std::ranges::fill(questsRequirdForNextLevel, 0);
}
