/*
 * Searches the HUD for things that overlap, are covered, do not fit or are too small, over many
 * situations, screens and languages. The fixture first fills the HUD with buffs, shot, an offer
 * and lasting notes, so that it is as crowded as it may get. `Look` walks through the visible
 * tree, gathers what is read or touched, and enters what is wrong in `faults`, which the first
 * test prints at its end. The other tests cover the column of shot and the moment after a victory,
 * when ways must not yet react to a press meant for the guns.
 */
#include <map>

#include "engine/app/screen.h"
#include "engine/base/text.h"
#include "engine/input/pad.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "game/boosters/booster_menu.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/locks.h"
#include "game/core/v_core.h"
#include "game/events/town_offer.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/v_notify.h"
#include "game/world/new_global_map.h"
#include "tests/control/helm_test.h"

namespace {

using KOR_global::SlotType;

// Something that is read or touched, and the panel that it belongs to.
struct Seen {
  // Only things of different panels are compared; within a panel they may overlap.
  const Object* panel;
  Rect area;  // in pixels
  std::string name;
};

class HudLayout : public HelmTest {
 protected:
  HudLayout() {
    // Nobody fires or takes aim by himself, so a situation stays as it was set while it is looked
    // at.
    locks.isDisabledEnemyFiring = NewControlling::isDisabledAutoFocus = true;
    Hud().hideSwitchToMap = false;
    Profile().tutorialFinished = true;
    for (int_z& hours : Profile().totemBuffs) hours = 140;
    Object::Create("offer", Hud().UI_offers_layout)->Add<Image>()->Rectangle().SetSize({180, 54});
    Profile().AddTovarUNIVERSAL(Goods("Zoom03"), 1, SaveDataProfile::Hold, true, true);
    for (const Tovar& goods : TowarListLoad::singletone->Tovars)
      if (goods._Type == SlotType::Canonballs)
        Profile().AddTovarUNIVERSAL(goods._SysIndex, 999, SaveDataProfile::Hold, true, true);
    Helm().SetAmunitionIfEmpty();
    // Five notes with a hiding time of a million seconds, so that they stay up during the whole
    // test.
    for (int news = 0; news < 5; ++news)
      V_Notify::AddNotify({.view = V_Notify::singletone->Escape, .HideTime = 1e6f, .text = "notf_reload"});
    Frames(90);
  }

  static NEW_UI_aditional& Hud() { return *NEW_UI_aditional::singletne; }
  static int Goods(const char* id) { return TowarListLoad::singletone->GetTypeByID(id); }

  // Sets three enemies in a line along `way`, 7, 9 and 11 from the player; the opposite direction
  // puts them behind him.
  static void MeetEnemies(Vec3 way = Forward) {
    for (float distance : {7.0f, 9.0f, 11.0f}) {
      Vec3 place = Mine().Owner().Position() + way * distance;
      StateOf(
          B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::FindLast("Brig"),
                                           {.Flag = 105, .SpounX = place.x, .SpounY = place.z, .isAI = true}))
          ->hasCaptain = false;
    }
    Frames(1);
    NewControlling::ResetTimers();
    Frames(3);
  }

  // With few men at the guns.
  static void GetChased(bool on) {
    on ? MeetEnemies(-Forward) : ShipState::ClearShips();
    // A static value, which would outlast the situation if it were not set back to 1.
    FittedShip::Efective_Case = on ? 0.25f : 1;
  }

  static void Land() {
    std::shared_ptr<NewEvent> town = Events::NewEventsList()[Events::GetEventIndex("Mothers_CAP")];
    town->SCR[0].param_int_save = 125;
    Events::townState = {.isIn = true, .event = town, .step = 0, .faction = 8, .saveIndex = town->SaveIndex};
    Profile().partInShopManager.AddShop("t_saltwharf", 4, 1, 99, 160);
    TownOffer::task = TownOffer::visit = V_delegate([] {});
  }

  static void OpenMap(bool on) { NewGlobalMap::MapShowed = NewGlobalMap::MapTargetShowed = on; }
  // Toggles, so a second call closes the menu again. The frames after it let the menu settle
  // before it is looked at.
  static void OpenBoosters() {
    Frames(1);
    BoosterMenu::instance->Toggle();
    Frames(15);
  }

  // Those with the longest names.
  static void CarryArtefacts() {
    // Lengths are those of the current language, so this must be called again after each change of
    // language.
    std::vector<std::pair<size_t, const Tovar*>> artefacts;
    for (const Tovar& goods : TowarListLoad::singletone->Tovars)
      if (goods._Type == SlotType::Artefact)
        artefacts.emplace_back(V_Localization::GetTextLang(goods._ID).size(), &goods);
    std::ranges::sort(artefacts, std::greater());
    for (int place = 0; place < ShipState::ArtefactSlots; ++place) {
      // Slots take the artefacts from the longest name down; there must be at least as many
      // artefacts as slots.
      ConfigPanel::__ArtefTovarLink[place] = artefacts[static_cast<size_t>(place)].second;
      Helm().Atefact_BG[place]->SetActive(true);
    }
  }

  // Takes the children of each active sheet as panels and gathers their contents. Notes are added
  // separately, each as a panel of its own, if they are not faded out.
  void Look(const std::string& where) {
    std::vector<Seen> all;
    for (const Object* sheet : Hud().Owner().Children())
      if (sheet->IsActive())
        for (const Object* panel : sheet->Children())
          if (panel->IsActive()) LookAt(*panel, *panel, where, all);
    for (const Ref<Image>& toast : V_Notify::singletone->Notify)
      if (toast->Get<CanvasGroup>()->alpha > 0)
        all.push_back({&toast->Owner(), toast->Rectangle().PixelArea(), toast->Owner().Name()});
    // Comparing the panels' addresses does two things: it leaves out pairs within one panel, and
    // it lets each remaining pair through in one order only, so an overlap is not reported twice.
    for (const Seen& one : all)
      for (const Seen& other : all)
        if (one.panel < other.panel && one.area.Overlaps(other.area))
          faults.emplace(one.name + " overlaps " + other.name, where);
  }

  // What is wrong, and where it was seen first.
  std::map<std::string, std::string> faults;

 private:
  void LookAt(const Object& object, const Object& panel, const std::string& where, std::vector<Seen>& all) {
    // A faded group hides everything below it, so the whole branch is skipped.
    if (Ref<CanvasGroup> group = object.Get<CanvasGroup>(); group && group->alpha <= 0) return;
    if (Ref<Button> button = object.Get<Button>()) LookAt(*button, where);
    // A label with letters counts by the room they take. Otherwise an image counts if it takes
    // hits; mere decoration may lie under other things.
    if (Ref<Label> label = object.Get<Label>(); label && !label->Block().glyphs.empty())
      all.push_back({&panel, LookAt(*label, where), object.FullName()});
    else if (Ref<Image> image = object.Get<Image>(); image && image->IsEnabled() && image->takesHits)
      all.push_back({&panel, image->Rectangle().PixelArea(), object.FullName()});
    for (const Object* child : object.Children())
      if (child->IsActive()) LookAt(*child, panel, where, all);
  }

  void LookAt(const Button& button, const std::string& where) {
    constexpr float leastTouch = 44;
    const Object& object = button.Owner();
    Rect area = button.Rectangle().PixelArea();
    // What is hit at the centre must be the button or something below it, such as its caption;
    // anything else covers it.
    Ref<Object> met = Interface::ObjectAt(area.Center());
    if (!met || (met != &object && !met->IsBelow(object)))
      faults.emplace(object.FullName() + " is covered by " + (met ? met->FullName() : "nothing"), where);
    // The shorter side decides. The limit is given in units and scaled to the screen: at 1.5
    // pixels per unit, 44 become 66 pixels.
    if (std::min(area.size.x, area.size.y) < leastTouch * Screen::PixelsPerUnit())
      faults.emplace(object.FullName() + " is too small for a finger", where);
  }

  // Gives the room that its letters take.
  Rect LookAt(const Label& label, const std::string& where) {
    // The least height is in pixels, as the eye sees it; the grace is in the label's own units and
    // forgives rounding.
    constexpr float leastHeight = 10, grace = 1;
    const TextBlock& block = label.Block();
    Rect box = label.Rectangle().PixelArea();
    Vec2 room = label.Rectangle().Size();
    // Pixels per unit of this label: 300 pixels over a width of 200 units give 1.5.
    float unit = box.size.x / room.x;
    // A single line may be taller than its box. With a font size of 20 in a box 16 high, the limit
    // is 30 plus the grace, which lets one line pass but not two.
    if (block.size.x > room.x + grace || block.size.y > std::max(room.y, block.fontSize * 1.5f) + grace)
      faults.emplace(label.Owner().FullName() + " does not fit", where + ": " + label.Text());
    if (block.fontSize * unit < leastHeight)
      faults.emplace(label.Owner().FullName() + " is too small to read", where + ": " + label.Text());
    // The corners start swapped, so that the glyphs pull them to where they belong. The caller
    // makes sure that there is at least one glyph; with none the size would be negative.
    Vec2 least = box.Max(), most = box.min;
    for (const TextGlyph& glyph : block.glyphs) {
      // Counts a letter as 0.7 of its size in height: size 20 at 1.5 pixels per unit gives 21
      // pixels.
      Vec2 from = box.min + glyph.position * unit, to = from + Vec2{glyph.advance, glyph.size * 0.7f} * unit;
      least = {std::min(least.x, from.x), std::min(least.y, from.y)};
      most = {std::max(most.x, to.x), std::max(most.y, to.y)};
    }
    return {least, most - least};
  }
};

}  // namespace

TEST_F(HudLayout, EverythingHasItsPlaceOnEveryScreenAndInEveryLanguage) {
  // Each `set` is called with true before the looks and with false after them, and must leave the
  // HUD as it was. The booster menu and the list of shot are toggled, so they are called both
  // times, whatever the flag.
  const struct {
    const char* name;
    void (*set)(bool);
  } situations[] = {
      {"peace",
       [](bool on) { Helm().SetCurrentMorale(on ? 40 : 100), NewControlling::AllowPlayViolin = on; }},
      {"pause", [](bool on) { V_Core::Pause = on; }},
      {"loot", [](bool on) { NewControlling::AnyLootAround = on; }},
      {"spyglass", [](bool on) { NewControlling::SetZoom(on); }},
      {"town", [](bool on) { on ? Land() : Events::LeaveTown(); }},
      {"map", OpenMap},
      {"boosters", [](bool) { OpenBoosters(); }},
      {"boosters on the map", [](bool on) { OpenMap(on), OpenBoosters(); }},
      {"fight", [](bool on) { on ? MeetEnemies() : ShipState::ClearShips(); }},
      {"chased", GetChased},
      {"ammunition", [](bool on) { on ? MeetEnemies() : ShipState::ClearShips(), Helm().OpenList(); }},
  };
  for (Vec2 size : {Vec2{1280, 720}, Vec2{2340, 1080}, Vec2{1024, 768}}) {
    Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    for (const auto& [name, set] : situations) {
      set(true);
      for (int language = 0; language < 7; ++language) {
        V_Localization::SetLang(static_cast<GameLanguage>(language));
        // Comes after the language is set, because the longest names differ from one language to
        // another.
        CarryArtefacts();
        Frames(2);
        Look(ToText(static_cast<int>(size.x)) + ", " + name + ", language " + ToText(language));
      }
      set(false);
      Frames(1);
    }
  }
  // Reported after all 231 looks, 3 screens by 11 situations by 7 languages, so that one run shows
  // the full list.
  for (const auto& [what, where] : faults) ADD_FAILURE() << what << " (" << where << ")";
}

// A second column would lie on his own ship.
TEST_F(HudLayout, ShotIsChosenFromOneColumnOnEveryScreen) {
  constexpr int usual = 8;
  MeetEnemies();
  for (Vec2 size : {Vec2{1280, 720}, Vec2{2340, 1080}, Vec2{1024, 768}}) {
    Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    Frames(1);
    Helm().OpenList();
    Frames(1);
    auto leftEdge = [](int kind) { return UiRect::Of(*Helm().AmunList[kind])->PixelArea().min.x; };
    for (int kind = 1; kind < usual; ++kind) EXPECT_EQ(leftEdge(kind), leftEdge(0)) << size.x << ", " << kind;
    // The second call closes the list, so that the next screen opens it afresh.
    Helm().OpenList();
  }
}

TEST_F(HudLayout, APressMeantForTheGunsReachesNoWay) {
  const Ref<Object> ways[] = {Hud().UI_SwitchToMap, Hud().UI_journBtn, Hud().WayToHold};
  auto countOffered = [&ways] {
    // Counts ways that react to a press, not ways that are merely visible.
    return std::ranges::count_if(
        ways, [](const Ref<Object>& way) { return way->Get<CanvasGroup>()->interactable; });
  };
  for (bool hasArtefacts : {false, true}) {
    MeetEnemies();
    // Without guns on the screen there would be no victory to wait after, and the counts below
    // would prove nothing.
    ASSERT_TRUE(Hud().UI_fight->IsActive());
    ShipState::ClearShips();
    for (int frame = 0; frame < 60 && !Hud().WayToHold->IsActive(); ++frame) Frames(1);
    EXPECT_EQ(countOffered(), 0);
    Frames(60);
    if (hasArtefacts) CarryArtefacts();
    Frames(1);
    // 61 frames after the hold's way appears, two of the three react, or none if artefacts lay
    // there too; after 150 more, all three do.
    EXPECT_EQ(countOffered(), hasArtefacts ? 0 : 2)
        << "hold, chart and journal lie where guns and artefacts were";
    Frames(150);
    EXPECT_EQ(countOffered(), 3);
  }
}

// One trigger fires, takes the loot and opens the chart.
TEST_F(HudLayout, ThePadFiresOnForAMomentAfterAVictory) {
  MeetEnemies();
  PressOnPad(Pad::RightTrigger);
  ShipState::ClearShips();
  // Waits for the chart's button to be visible, which comes well before it is offered: 120 frames
  // later it must still refuse the trigger, after 240 it must accept it.
  for (int frame = 0; frame < 60 && !Hud().UI_SwitchToMap->IsActive(); ++frame) Frames(1);
  Frames(120);
  EXPECT_FALSE(HudPanels::IsOffered(Hud().UI_SwitchToMap));
  Frames(120);
  EXPECT_TRUE(HudPanels::IsOffered(Hud().UI_SwitchToMap));
}
