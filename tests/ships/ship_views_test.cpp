/*
 * Checks what the player sees of ships: the parts of the model shown in a view, the marker and the
 * ring over a ship, and how markers make room for one another and for panels. ShipViews sets up a
 * camera with LookAhead and puts panels with KeptClear in the way, and the tests then run frames
 * until the markers have settled. Areas on the screen are in pixels while anchored positions are
 * in interface units, so a shift is divided by Screen::PixelsPerUnit before it is applied.
 */
#include "engine/app/screen.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/picture/camera.h"
#include "game/control/new_controlling.h"
#include "game/loc/v_localization.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/pfx_officers.h"
#include "game/ships/sea_marker.h"
#include "game/ships/ship.h"
#include "game/ui/introductions.h"
#include "game/ui/kept_clear.h"
#include "game/ui/v_notify.h"
#include "tests/ships/fleet_test.h"

namespace {

using enum Ship::ViewType;

class ShipViews : public FleetTest {
 protected:
  // From the player's ship, along +z.
  static void LookAhead() {
    Ref<Object> eye = Object::Create("Eye");
    eye->SetPosition(Beside(0, 0) + Up * 0.8f);
    Ref<Camera> camera = eye->Add<Camera>();
    camera->fieldOfView = 35;
    camera->depth = 100;
  }
  static SeaMarker& MarkerOf(const Ref<Ship>& ship) { return *ship->MyMarker->Get<SeaMarker>(); }
  // The places of the children that are shown.
  static std::string Shown(const Ref<Ship>& ship) {
    // Children 4 and 10, which hold the precision and relations images, are not looked at, so
    // "123" means that of the listed places just these three are active.
    std::string places;
    for (int i : {0, 1, 2, 3, 6, 7, 8})
      if (ship->MyMarker->Child(i)->IsActive()) places += static_cast<char>('0' + i);
    return places;
  }
  // The panel goes on the sheet that holds the notices, and KeptClear is what makes markers avoid
  // it. A call adds a new panel, which stays until it is destroyed.
  static Ref<UiRect> Panel() {
    Object& sheet = *V_Notify::singletone->Notify[1]->Owner().Parent()->Parent();
    Ref<UiRect> panel = Object::Create("Panel", sheet)->Add<UiRect>();
    panel->Owner().Add<KeptClear>();
    panel->SetSize({200, 400});
    return panel;
  }
  // Over her masts and below her hull.
  static std::pair<Ref<UiRect>, Ref<UiRect>> PanelsAround(const Ref<Ship>& ship) {
    // Taken before the panels exist, since the marker will move out of their way.
    const Rect usual = MarkerOf(ship).Get<UiRect>()->PixelArea();
    const float hull = Camera::Main()->WorldToScreen(ship->Owner().Position()).y;
    Ref<UiRect> above = Panel(), below = Panel();
    // The upper panel's lower edge lies on the marker's lower edge, so it covers the usual place;
    // the lower panel's top lies 10 pixels under the hull. What stays free is the strip between
    // them.
    for (auto [panel, middle] : {std::pair{above, usual.min.y + above->PixelArea().size.y / 2},
                                 {below, hull - 10 - below->PixelArea().size.y / 2}}) {
      const Vec2 way = Vec2{usual.Center().x, middle} - panel->PixelArea().Center();
      panel->SetAnchoredPosition(panel->AnchoredPosition() + way / Screen::PixelsPerUnit());
    }
    return {above, below};
  }
  static bool IsRed(const Ref<Ship>& ship) {
    return ship->RelationsRenderer()->color.r > ship->RelationsRenderer()->color.g;
  }
};

TEST_F(ShipViews, EachViewShowsItsParts) {
  Ship& ship = Me();
  if (!ship.CaseDET_Macht) ship.CaseDET_Macht = Object::Create("Masts", ship.Owner());
  Ref<Object> crate = Object::Create("Crate", ship.CaseDET);
  Ref<Collider> solid = crate->Add<BoxCollider>();
  // The crate's collider must run in the Boarding view and in no other one tried here.
  ship.WithCollisionsOrRigid.push_back(crate);
  std::pair<char, Ref<Object>> parts[] = {{'f', ship.CaseLOD},       {'n', ship.CaseDET},
                                          {'m', ship.CaseDET_Macht}, {'e', ship.FirstPersonCampos},
                                          {'c', ship.PirateOnShip_}, {'o', ship.Officers1->Owner()}};
  for (auto [view, wanted] : {std::pair{FirstPerson, "ne"},
                              {Boarding, "nm"},
                              {Default, "fo"},
                              {Zoom, "o"},
                              {CaptainSkills, "nmec"},
                              {Default, "fo"}}) {
    SCOPED_TRACE(wanted);
    ship.Ship_TargetSpeed = 1;
    // She is moved before the view changes, because the detailed model is detached while hidden
    // and must come back to where the plain one now lies. Default is tried twice to show that it
    // undoes the views before it.
    ship.Owner().SetPosition(Beside(3, 0));
    ship.SetShipView(view);
    std::string shown;
    for (auto [letter, part] : parts)
      if (part->IsActive()) shown += letter;
    EXPECT_EQ(shown, wanted);
    EXPECT_EQ(solid->IsRunning(), view == Boarding);
    EXPECT_EQ(ship.Ship_TargetSpeed, view == Boarding ? 0 : 1);
    EXPECT_EQ(ship.CaseDET->IsBelow(ship.Owner()), ship.CaseDET->IsActive());
    if (!ship.CaseDET->IsActive()) continue;
    EXPECT_LT((ship.CaseDET->Position() - ship.CaseLOD->Position()).Length(), 1e-4);
  }
}

TEST_F(ShipViews, AMarkerTellsWhoSheIs) {
  Ref<Ship> enemy = Spawn(100), ally = Spawn(5, 7), tower = Bare(2, true, 9);
  Ref<Ship> wanted = Spawn(Class("Brig"), {.Flag = 100, .SpounX = 11, .isqwest = true});
  tower->FracIndex = 900;
  B_Core::MySelf->InitShipAsPlayer(2, {.Frac = 5, .SpounX = 500});
  Ref<Ship> peer = B_Core::LastSpounedShip;
  peer->MultiplayerName = "Ann";
  Frames(1);
  // Place 7 comes with the ship of a quest and 8 with the other player's. The tower shows a single
  // bar.
  EXPECT_EQ((std::array{Shown(enemy), Shown(ally), Shown(tower), Shown(wanted), Shown(peer)}),
            (std::array<std::string, 5>{"123", "12", "2", "1237", "128"}));
  EXPECT_EQ(std::tuple(IsRed(enemy), IsRed(ally), IsRed(tower)), std::tuple(true, false, true));
  EXPECT_EQ(peer->MyMarkerLabel->Text(), "Ann");
  EXPECT_EQ(enemy->PrecisionImage(), enemy->MyMarker->Child(4)->Get<Image>());
  EXPECT_EQ(enemy->RelationsRenderer(), enemy->MyMarker->Child(10)->Get<Image>());
  EXPECT_EQ(MarkerOf(enemy).Title->Text(), V_Localization::GetTextLang("class_Brig"));

  ally->EnableShipMarker();
  tower->EnableShipMarker();
  EXPECT_EQ(Shown(ally) + " " + Shown(tower), "0123 02");

  enemy->parus_HP = -5;
  enemy->team_HP = enemy->Max_HP_team.Get() / 2;
  enemy->case_HP = enemy->Max_HP_case * 3 / 4;
  tower->case_HP = tower->Max_HP_case / 4;
  Frames(1);
  auto bar = [](const Ref<Ship>& ship, int i) { return ship->MyMarker->Child(i)->Get<Slider>()->Value(); };
  // Bars 1 to 3 of the enemy are sails, crew and hull, while the tower has its hull in place 2.
  EXPECT_EQ((std::array{bar(enemy, 1), bar(enemy, 2), bar(enemy, 3), bar(tower, 2)}),
            (std::array{0.0f, 0.5f, 0.75f, 0.25f}));
  EXPECT_EQ(enemy->parus_HP, 0);
}

TEST_F(ShipViews, ATruceEndsOutsideTheTown) {
  Events::InTown = true;
  Ref<Ship> ship = Spawn(105);
  ship->DetectEnemyExitFromTown = true;
  Frames(2);
  EXPECT_FALSE(IsRed(ship));
  Events::InTown = false;
  Frames(2);
  // Her flag number is still 105: it is the end of the stay in town that makes her hostile, and
  // not a new flag.
  EXPECT_EQ(ship->FracIndex, 105);
  EXPECT_TRUE(IsRed(ship));
  EXPECT_EQ(Shown(ship), "123");
}

TEST_F(ShipViews, TheRingStandsOverTheModel) {
  LookAhead();
  for (auto [hull, above] : {std::pair{3, 0.15f}, {10, 1.0f}, {11, 1.35f}}) {
    Vec3 place = Beside(0, 20);
    B_Core::MySelf->InitShipAsPlayer(hull, {.SpounX = place.x, .SpounY = place.z});
    Ref<Ship> ship = B_Core::LastSpounedShip;
    Frames(1);
    // The clearance over the top of the model depends on the hull, whose number counts from zero
    // here: 0.15, 1.0 or 1.35.
    EXPECT_NEAR(ship->RelationsRenderer()->Owner().Position().y, ship->ModelBounds()->Max().y + above, 0.03);
    // The next hull takes the same place, so this one has to go first.
    Ship::ClearShips();
  }
}

TEST_F(ShipViews, MarkersInALineStayReadableAndApart) {
  LookAhead();
  List<Ref<Ship>> line;
  for (float distance : {2.0f, 9.0f, 14.0f, 25.0f, 40.0f}) line.push_back(Spawn(100, 0, distance));
  Ref<Ship> astern = Spawn(100, 0, -5), beyond = Spawn(100, 0, 70);
  beyond->is_AI = false;  // or it would be taken off the sea
  for (int width : {1280, 1560}) {
    Screen::SetSize(width, 720);
    Frames(90);
    Rect screen{{}, {static_cast<float>(width), 720}};
    List<Rect> seen;
    for (const Ref<Ship>& ship : line) {
      const SeaMarker& marker = MarkerOf(ship);
      Rect area = marker.Get<UiRect>()->PixelArea();
      EXPECT_TRUE(screen.Contains(area.min) && screen.Contains(area.Max()));
      // The bar keeps a width of about 58 units, whether the ship is 2 or 40 away.
      EXPECT_NEAR(marker.HullBar->Rectangle().PixelArea().size.x / Screen::PixelsPerUnit(), 58, 8);
      if (marker.Title->Get<CanvasGroup>()->alpha < 0.5f) continue;
      // Faded markers have been skipped and may lie over others. For the rest two pixels are taken
      // off each side, so that touching edges pass.
      for (const Rect& other : seen)
        EXPECT_FALSE(other.Overlaps({area.min + Vec2{2, 2}, area.size - Vec2{4, 4}}));
      seen.push_back(area);
    }
    // No name lies on one of the ships behind hers.
    EXPECT_GE(seen.Count(), 2);
  }
  EXPECT_FALSE(astern->MyMarker->Get<Canvas>()->IsEnabled() || beyond->MyMarker->Get<Canvas>()->IsEnabled());
}

TEST_F(ShipViews, AMarkerStepsOutFromUnderAPanel) {
  LookAhead();
  Ref<Ship> enemy = Spawn(100, 0, 14);
  const UiRect& toast = V_Notify::singletone->Notify[1]->Rectangle();
  V_Notify::AddNotify({.HideTime = 9, .text = "Right in the way", .overrideSlot = 1});
  Frames(90);
  const UiRect& plaque = *MarkerOf(enemy).Get<UiRect>();
  UiRect& row = *UiRect::Of(*toast.Owner().Parent());
  Vec2 way = (plaque.PixelArea().Center() - toast.PixelArea().Center()) / Screen::PixelsPerUnit();
  row.SetAnchoredPosition(row.AnchoredPosition() + way);
  // The notice must really cover the marker first, or the check after the move would prove
  // nothing.
  ASSERT_TRUE(toast.PixelArea().Contains(plaque.PixelArea().Center()));
  Frames(2);
  EXPECT_FALSE(toast.PixelArea().Contains(plaque.PixelArea().Center())) << "at once: nobody reads it there";

  // Over empty water a name would be nobody's.
  Vec3 hull = Camera::Main()->WorldToScreen(enemy->Owner().Position());
  way = (Vec2{hull.x, hull.y} - toast.PixelArea().Center()) / Screen::PixelsPerUnit();
  row.SetAnchoredPosition(row.AnchoredPosition() + way);
  Frames(2);
  EXPECT_FALSE(enemy->MyMarker->Get<Canvas>()->IsEnabled());
}

TEST_F(ShipViews, ANameIsSeenAtTheEdgeOfThePictureAndBelowAHighPanel) {
  LookAhead();
  Ref<Ship> enemy = Spawn(100, 0, 8);
  auto hull = [&] { return Camera::Main()->WorldToScreen(enemy->Owner().Position()); };
  Frames(30);
  Ref<UiRect> panel = Panel();
  constexpr float gap = 20;
  // This brings the middle of the panel's lower edge 20 pixels over the hull, so that the name has
  // no room above her and must go below.
  Vec2 way = Vec2{hull().x, hull().y + gap} - panel->PixelArea().min - Vec2{panel->PixelArea().size.x / 2, 0};
  panel->SetAnchoredPosition(panel->AnchoredPosition() + way / Screen::PixelsPerUnit());
  Frames(90);
  EXPECT_GT(MarkerOf(enemy).Title->Get<CanvasGroup>()->alpha, 0.9f);
  EXPECT_LT(MarkerOf(enemy).Get<UiRect>()->PixelArea().Max().y, hull().y);
  World::DestroyNow(panel->Owner());

  // The camera turns a degree at a time until the hull is at 1285 pixels or beyond; the marker
  // must still be shown, and end before 1281.
  for (float yaw = 0; hull().x < 1285; --yaw) Camera::Main()->Owner().SetRotation(Quat::Yaw(yaw));
  Frames(30);
  Rect area = MarkerOf(enemy).Get<UiRect>()->PixelArea();
  EXPECT_TRUE(enemy->MyMarker->Get<Canvas>()->IsEnabled());
  EXPECT_LT(area.Max().x, 1281);
}

TEST_F(ShipViews, WhomHeFightsHasANameBetweenTwoPanels) {
  LookAhead();
  Ref<Ship> enemy = Spawn(100, 0, 8);
  Frames(30);
  const SeaMarker& marker = MarkerOf(enemy);
  const auto [above, below] = PanelsAround(enemy);
  Frames(90);
  EXPECT_GT(marker.Title->Get<CanvasGroup>()->alpha, 0.9f);
  const Rect area = marker.Get<UiRect>()->PixelArea();
  EXPECT_FALSE(above->PixelArea().Overlaps(area) || below->PixelArea().Overlaps(area));
}

TEST_F(ShipViews, HowManyWouldBoardIsSaidBesideAPanelOrNotAtAll) {
  LookAhead();
  Ship::isDisabledAbordage = false;
  Introductions::Meet(Topic::Boarding);
  Ref<Ship> prize = Spawn(100, 0, 8);
  Frames(2);
  prize->debuf_P_freez = true;
  Frames(30);
  Ref<Object> ring = BoardingRing::Of(*prize);
  ASSERT_TRUE(ring);
  const Label& words = *ring->GetBelow<Label>();
  // The words are silenced by scaling their parent to nothing, so finding the label does not mean
  // that it can be read.
  auto isSaid = [&] { return words.Owner().Parent()->Scale().x > 0; };
  auto area = [&] { return words.Rectangle().PixelArea(); };
  ASSERT_TRUE(isSaid());
  Ref<UiRect> panel = Panel();
  // The small panel leaves room beside it, while 2000 by 1200 leaves none, so the words must go.
  // Both are centred on the place the words have at that moment.
  for (Vec2 size : {Vec2{200, 60}, Vec2{2000, 1200}}) {
    panel->SetSize(size);
    panel->SetAnchoredPosition(panel->AnchoredPosition() +
                               (area().Center() - panel->PixelArea().Center()) / Screen::PixelsPerUnit());
    Frames(2);
    const Rect letters = KeptClear::InkOf(words), covered = *panel->Get<KeptClear>()->Area();
    EXPECT_FALSE(isSaid() && letters.Overlaps(covered)) << size.x;
  }
  EXPECT_FALSE(isSaid());
}

TEST_F(ShipViews, NewsHearOfANameThatFindsNoRoom) {
  LookAhead();
  Spawn(100, -2, 8);
  Ref<Ship> farther = Spawn(100, 3, 14);
  Frames(30);
  // Noted before the panels come, and in units, since KeptClear::ships is compared with it below.
  const Vec2 usual = Screen::ToUnits(MarkerOf(farther).Title->Rectangle().PixelArea().Center());
  PanelsAround(farther);
  Frames(90);
  ASSERT_LT(MarkerOf(farther).Title->Get<CanvasGroup>()->alpha, 0.1f);
  // The name has faded, yet its usual place must still be among the areas kept for ships.
  EXPECT_TRUE(std::ranges::any_of(KeptClear::ships, [&](const Rect& kept) { return kept.Contains(usual); }));
}

}  // namespace
