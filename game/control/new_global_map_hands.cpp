// The captain's hands on the chart: a finger that rests is told what waits there, and sends the ship when it
// is lifted; after a long press it is told all about the place instead. Keys or pad move the target. The
// camera follows the ship until he moves it himself.

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>
#include <vector>

#include "engine/app/fresh_start.h"
#include "engine/app/screen.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/scene/world.h"
#include "game/control/commands.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/v_core.h"
#include "game/ui/auto_hide_qwest_list.h"
#include "game/ui/hud_panels.h"
#include "game/ui/in_front.h"
#include "game/ui/kept_clear.h"
#include "game/ui/v_black_screen.h"
#include "game/world/chart_view.h"
#include "game/world/new_global_map.h"
#include "game/world/place_info.h"
#include "game/world/point_on_map.h"
#include "game/world/sea_grid.h"

namespace {

Vec2 OnChart(const Vec3& place) {
  const Vec3 inside = SeaGrid::InFrame(place);
  return {inside.x, inside.z};
}
Vec2 UnderFinger() { return OnChart(V_input::PlaneIntersect[0]); }

// By a window, when the camera last came to the ship.
bool wasCovered = false;
// Keys and pad work it, and not the chart.
bool wasChestOpen = false;
// Real time, when keys and stick were last at rest.
double restedAt = 0;
// And when a window last lay over the chart.
double coveredAt = 0;
// Where the ship lay when he last saw the chart.
std::optional<Vec3> shipSeen;
const FreshStart freshView([] {
  wasCovered = wasChestOpen = false;
  shipSeen.reset();
  restedAt = coveredAt = 0;
});

// A place is hit by whoever points beside it.
Ref<PointOnMap> MeantAt(Vec2 point) {
  Ref<PointOnMap> place = PlaceInfo::PlaceAt(point);
  return place ? place : PlaceInfo::WhereHeIsWantedAt(point);
}

// Also under the ship, or under a name.
bool IsInSight(const Vec3& place) {
  return Rect{{}, Screen::InterfaceSize()}.Contains(ChartView::OnScreen(place)) &&
         !ChartView::IsBehindPanel(place);
}

// By any hand. Where the window was, a finger means it longer: Interface::KeepPlaceOf.
bool IsMeantForWindow(double pressedAt) {
  constexpr double moment = 0.5;
  if (InFront::Holds(InFront::Orders)) coveredAt = Time::Real();
  return coveredAt > 0 && pressedAt < coveredAt + moment;
}

// How far off the eye has to be to see both ends of this way, and the panels beside them.
float ZoomToSee(const Vec3& way) {
  constexpr float room = 1.6f;
  const Camera& eye = *Camera::Main();
  const float high = 2 * std::tan(eye.fieldOfView * DegToRad / 2), wide = high * eye.Aspect();
  return room * std::max(std::abs(way.x) / wide, std::abs(way.z) / high);
}

// By keys and pad, unless these work the open chest.
Vec2 HeldWay() {
  if (InFront::Top()) return {};
  constexpr int padUp = 16, padDown = 17, padLeft = 18, padRight = 19;
  if (Vec2 way = V_input::PadWay(padRight, padLeft, padUp, padDown); way != Vec2{}) return way;
  const Vec2 way{Commands::Strength(Command::RudderRight) - Commands::Strength(Command::RudderLeft),
                 Commands::Strength(Command::MoreSail) - Commands::Strength(Command::LessSail)};
  return way / std::max(way.Length(), 1.0f);
}

// Whoever only brushes the stick while she sails does not end her voyage, nor does a key that he has held
// since before he ordered it.
Vec2 FirmWay(double orderedAt) {
  constexpr double brush = 0.2;
  Vec2 way = HeldWay();
  if (way == Vec2{}) restedAt = Time::Real();
  bool isBrush = NewGlobalMap::IsSailing() && Time::Real() - restedAt < brush;
  bool isSpent = restedAt < orderedAt;
  return isBrush || isSpent ? Vec2{} : way;
}

// With the signs that panels would cover there.
Vec3 AtRest(const Vec3& middle) {
  List<Vec3> signs{NewGlobalMap::singletone->ShipPointVirtual};
  for (const PointOnMap& place : World::All<PointOnMap>()) signs.push_back(place.Owner().Position());
  return ChartView::ClearOfPanels(middle, signs);
}

}  // namespace

bool NewGlobalMap::IsOutOfReach() {
  return !HudPanels::Instance->UI_map->IsActive() || InFront::Holds(InFront::Orders) || V_Core::Pause ||
         !Now::Clear() || Now::Offer();
}

void NewGlobalMap::OnFrame() {
  if (!MapShowed) return;
  bool isOutOfReach = IsOutOfReach();
  // What has been said of a place may not be so any more after a page, or when he comes back from the sea.
  if (isOutOfReach) QwestList->SetActive(false);
  WatchPress(isOutOfReach);
  bool isForWindow = IsMeantForWindow(V_input::Click[0] ? touchDownTime : Time::Real());
  if (!isDisabledMapMovement && !isOutOfReach && !isForWindow) {
    if (mayAsk && V_input::Downed[0] && !V_input::Moving[0]) AwaitLongPress();
    MoveTarget(FirmWay(orderedAt));
    if (isPressMine && V_input::Click[0]) PointAt(UnderFinger(), MeantAt(UnderFinger()));
    if (isPressMine || !V_input::Click[0]) MapFindWay();
  }
  // A lesson may have planned the route.
  if (!isOutOfReach) {
    MapCreatePath();
    bool wasSailing = IsSailing();
    GlobalMapSwimming();
    if (wasSailing && !IsSailing()) SaveGame();
  }
  bool isChoosing = MySelection->IsActive() && !DraggingFlag && MyWay.empty();
  // While the chest is open, no button of the pad sends the ship there.
  const bool isChestOpen = !isOutOfReach && InFront::Top();
  if (std::exchange(wasChestOpen, isChestOpen) != isChestOpen && isChoosing && !isOutOfReach)
    TellWhatWaits(Drag_targ, PlaceInfo::PlaceAt(Drag_targ));
  bool hasOnlyAsked = AskUnderFinger() && !V_input::Click[0];
  if (hasOnlyAsked) QwestList->SetActive(false);
  constexpr double reading = 2;
  bool isNew = Time::Real() - touchDownTime < reading;
  QwestList->Get<AutoHideQwestList>()->SetEnabled(!isChoosing && !isAsking && !isNew);
  QwestListShadow->SetActive(QwestList->IsActive());
  if (QwestList->IsActive()) PlaceList();
  LeadCamera();
}

// Over the place, or on another side of it: far from there it would seem to speak of its neighbour. Its
// shadow lies under the lower edge.
void NewGlobalMap::PlaceList() const {
  constexpr float gap = 46;
  UiRect& plate = *UiRect::Of(*QwestListText->Owner().Parent());
  const float aside = plate.Width() / 2 + gap, beside = -plate.Height() / 2 - gap, below = 2 * beside;
  const List<Vec2> homes{{},         {aside, beside}, {-aside, beside}, {0, below},
                         {aside, 0}, {-aside, 0},     {aside, below},   {-aside, below}};
  // The chart lies aslant, so each place measures a little differently: from its last one it would leap to
  // and fro.
  plate.SetAnchoredPosition({});
  std::vector<Rect> others = ChartView::Signs();
  KeptClear::AddTo(others, KeptClear::Signs);  // and what buttons are called
  KeptClear::PlaceOnSide(plate, homes, others);
  const auto [left, topLeft, topRight, right] = plate.Corners();
  const Vec3 edge = (left + right) / 2;
  QwestListShadow->SetPosition({edge.x, 0, edge.z + 0.1f});
}

// One that began on a window, on a button or in the dark is no order, and two fingers zoom. The marker where
// the ship lies is a button too, but has a name.
void NewGlobalMap::WatchPress(bool isOutOfReach) {
  V_camera& rig = *V_camera::CurCamera;
  if (V_input::Down[0]) {
    isPressMine = !isOutOfReach && !V_input::OnGui;
    mayAsk = !isOutOfReach && !V_input::OverGui;
    touchDownTime = Time::Real();
  }
  if (isOutOfReach || V_input::Downed[1]) isPressMine = mayAsk = false;
  if ((V_input::Down[0] || V_input::Down[1]) && !V_input::OnGui) FallowShip = false;
  if (isPressMine) rig.Pan_By_LMB_or_Finger = true;
  // A chart that slides by itself stops under the finger.
  if (isPressMine && V_input::Down[0]) rig.PanAtOnce({rig.PaningX_targ, rig.PaningY_targ, rig.PaningZ_targ});
}

// Tells it once the finger has come to rest. True when that is over.
bool NewGlobalMap::AskUnderFinger() {
  constexpr double moment = 0.15;
  bool isResting = isPressMine && V_input::Downed[0] && !V_input::Moving[0];
  bool wasAsking = std::exchange(isAsking, isResting && Time::Real() - touchDownTime > moment);
  if (isAsking && !wasAsking) TellWhatWaits(UnderFinger(), PlaceInfo::PlaceAt(UnderFinger()));
  return wasAsking && !isAsking;
}

// Then it asks, and orders nothing.
void NewGlobalMap::AwaitLongPress() {
  constexpr double longPress = 0.7;
  if (Time::Real() - touchDownTime <= longPress) return;
  isPressMine = mayAsk = false;
  if (Ref<PointOnMap> place = PlaceInfo::PlaceAt(UnderFinger())) PlaceInfo::Tell(*place);
}

// The longer he pushes the faster the target goes, but over a sign it lingers: he may want to rest there. Not
// over the one that he leaves.
static float PaceOfTarget(Vec2 target, Vec2 from) {
  constexpr float first = 0.13f, growth = 0.35f, last = 0.28f, overSign = 0.5f;  // of the map, in a second
  const float pace = std::min(first + growth * static_cast<float>(Time::Real() - restedAt), last);
  const Ref<PointOnMap> place = PlaceInfo::PlaceAt(target);
  const bool isLeft = place == PlaceInfo::PlaceAt(from) || place == PlaceInfo::HersLeftFrom(from);
  return place && !isLeft ? pace * overSign : pace;
}

// From where it is seen, else from the ship, or from the middle of what he sees.
void NewGlobalMap::MoveTarget(Vec2 way) {
  bool wasMoving = std::exchange(DraggingFlag, way != Vec2{});
  if (!DraggingFlag) {
    if (!wasMoving || !MyWay.empty()) return;
    // It comes to rest on the sign that he means.
    Ref<Object> sign = PlaceInfo::SignReached(Drag_targ, movedFrom);
    if (sign) Drag_targ = {sign->Position().x, sign->Position().z};
    PointAt(Drag_targ, sign ? sign->Get<PointOnMap>() : nullptr);
    return V_camera::CurCamera->SetPanPoint(MySelection->Position());
  }
  if (!wasMoving) {
    bool isChosen = MySelection->IsActive() && MyWay.empty() && IsInSight(MySelection->Position());
    ClearMapTrack();
    FallowShip = false;
    // She lies beside the sign of a harbour, and the cross would be under it.
    const Vec3 ship = ShipPoint->Child("Model")->Position();
    const V_camera& eye = *V_camera::CurCamera;
    if (!isChosen) Drag_targ = IsInSight(ship) ? Vec2{ship.x, ship.z} : Vec2{eye.PaningX, eye.PaningZ};
    movedFrom = Drag_targ;
    MySelection->SetActive(true);
  }
  const Vec2 target = Drag_targ + way * PaceOfTarget(Drag_targ, movedFrom) * Time::Frame();
  Drag_targ = OnChart({target.x, 0, target.y});
  MySelection->SetPosition({Drag_targ.x, 0, Drag_targ.y});
}

void NewGlobalMap::PointAt(Vec2 point, const Ref<PointOnMap>& place) {
  Drag_targ = place ? place->mypos : point;
  MySelection->SetPosition({Drag_targ.x, 0, Drag_targ.y});
  TellWhatWaits(point, place);
}

void NewGlobalMap::TellWhatWaits(Vec2 point, const Ref<PointOnMap>& place) const {
  if (place) point = place->mypos;
  std::string text = place ? PlaceInfo::InShort(*place) : "";
  std::string wishes =
      Now::Tournament() ? "" : PlaceInfo::WhoWantsHimAt(point, place ? place->MyEvent.get() : nullptr);
  if (!text.empty() && !wishes.empty()) text += "\n";
  text += wishes;
  bool isPadAsked = Input::LastDevice() == InputDevice::Pad && MyWay.empty() && !InFront::Top();
  QwestListText->SetText(text);
  QwestListText->Owner().SetActive(!text.empty());
  QwestListKey->SetActive(isPadAsked);
  // As close from nearby as from afar: the signs of places grow like that.
  const V_camera& eye = *V_camera::CurCamera;
  const float share = eye.Zoom_targ / eye.Zoom_max;
  QwestList->SetPosition({point.x, 0.15f * share, point.y + 0.117f * std::sqrt(share)});
  QwestList->SetActive(!text.empty() || isPadAsked);
}

// The camera keeps ship and target in sight while she sails. Otherwise the chart lies still as he left it,
// for he knows where he will point next: it comes to her when she is somewhere else, or near its edge. As it
// opens it also brings out what lies behind panels, and where a story has just called him.
void NewGlobalMap::LeadCamera() {
  V_camera& rig = *V_camera::CurCamera;
  const Vec3& ship = ShipPointVirtual;
  rig.Pan_Limit_shows = ship;
  constexpr float nearly = 0.1f;
  const bool isWhereSeen = shipSeen && (*shipSeen - ship).Length() < nearly;
  const bool isCovered = !HudPanels::Instance->UI_map->IsActive();
  if (!isCovered) shipSeen = ship;
  if (DraggingFlag)
    return rig.SetPanPoint(ChartView::ClearOfPanels(MySelection->Position(), {MySelection->Position()}));
  if (!FallowShip) return;
  if (SwimTo < MyWay.Count()) {
    // Whoever taps twice means the same place.
    constexpr double secondTap = 0.4;
    const bool isInMiddle = ChartView::IsAmidst(ship) && ChartView::IsAmidst(MyWay.back());
    if (isInMiddle || Time::Real() - touchDownTime < secondTap) return;
    const Vec3 way = MySelection->Position() - ship;
    // Of one that is too long for the picture he sees her end, and how it goes on.
    const float seen = std::min(1.0f, rig.Zoom / std::max(ZoomToSee(way), 0.01f));
    const Vec3 ahead = ship + way * seen;
    return rig.SetPanPoint(ChartView::ClearOfPanels((ship + ahead) / 2, {ship, ahead}));
  }
  const bool isOpening = V_blackScreen::singletone->Owner().IsActive();
  const std::optional<Vec3> goal = isOpening ? PlaceInfo::NewGoal() : std::nullopt;
  const bool isKnown = isWhereSeen && ChartView::IsAmidst(ship) && (!goal || IsInSight(*goal));
  if (isCovered) {
    wasCovered = true;
    if (!isKnown) rig.PanAtOnce(ship);
    return;
  }
  FallowShip = false;
  // Whoever has closed a window points at once, and shall find each sign where he sees it.
  const bool isAtOnce = std::exchange(wasCovered, false) || isOpening;
  if (isKnown) {
    if (isOpening) rig.PanAtOnce(AtRest({rig.PaningX, 0, rig.PaningZ}));
    return;
  }
  if (goal) rig.Zoom = rig.Zoom_targ = Clamp(ZoomToSee(*goal - ship), rig.Zoom, rig.Zoom_max);
  const Vec3 point = goal ? ChartView::ClearOfPanels((ship + *goal) / 2, {ship, *goal}) : AtRest(ship);
  isAtOnce ? rig.PanAtOnce(point) : rig.SetPanPoint(point);
}
