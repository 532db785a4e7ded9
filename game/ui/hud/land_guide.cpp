#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "engine/app/screen.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/heal_hero.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/islands/landing_ring.h"
#include "game/onfoot/landing_totem.h"
#include "game/onfoot/landing_ways.h"
#include "game/onfoot/skeleton.h"
#include "game/ui/hud/land_arrow.h"
#include "game/ui/kept_clear.h"

// Leads the captain on foot to one place: a sign hovers over it, and waits at the picture's edge while it is
// out of sight.
class GuideSign : public Component {
 public:
  Ref<Object> Arrow, Words;
  Ref<Label> Caption;
  Asset<Template> mark;       // stands there ashore, if the place has none of its own
  float heightAtEdge = 0.6f;  // as a share of the picture's
  bool isAtEdge = false;

  static void Fields(FieldList& f) {
    f.Content("Arrow", &GuideSign::Arrow);
    f.Content("Words", &GuideSign::Words);
    f.Content("Caption", &GuideSign::Caption);
    f.Content("mark", &GuideSign::mark).Optional();
    f.Content("heightAtEdge", &GuideSign::heightAtEdge);
  }

  enum Shown { Always, InPicture, AtEdge, AlongWay, Never };

  // It lies on nothing that is taken, and its own place then is. Along his way it points from the edge,
  // though he may see the place.
  void LeadTo(const Ref<Object>& goal, std::vector<Rect>& taken, Shown shown = Always) {
    if (!goal) {
      Owner().SetActive(false);
      return World::Destroy(placed);
    }
    if (mark && !placed && !Explore::AbordageMode) placed = World::Copy(*mark, Explore::Singletone->mainland);
    if (placed) Mark(goal->Position());
    constexpr float overHead = 0.1f;
    Vec3 place = goal->Position() + Up * overHead;
    // Where the last one lay, or this one before he looked elsewhere, does not count any more.
    if (std::exchange(ledTo, goal) != goal || !Owner().IsActive()) isAtEdge = false;
    const std::optional<Vec2> seen = shown == AlongWay ? std::nullopt : ShareIfSeen(place);
    Owner().SetActive(shown == Always || shown == AlongWay ||
                      (shown != Never && (shown == InPicture) == seen.has_value()));
    if (Owner().IsActive()) Hover(place, seen, taken);
  }

 private:
  // Its light would dazzle him there.
  void Mark(const Vec3& place) {
    constexpr float there = 0.16f;
    placed->SetPosition(place);
    placed->SetActive((place - Hero::figure->Position()).Length() > there);
  }

  static constexpr float Edge = 0.045f;  // as a share of the picture's width

  static std::optional<Vec2> ShareIfSeen(const Vec3& place) {
    Vec3 pixel = Camera::Main()->WorldToScreen(place);
    Vec2 units = Screen::ToUnits({pixel.x, pixel.y}), all = Screen::InterfaceSize();
    Vec2 share{units.x / all.x, units.y / all.y};
    return pixel.z > 0 && share.x > Edge && share.x < 1 - Edge ? std::optional(share) : std::nullopt;
  }

  void Hover(const Vec3& place, const std::optional<Vec2>& seen, std::vector<Rect>& taken) {
    constexpr float lowest = 0.38f, highest = 0.86f;
    bool isSeen = seen.has_value();
    const Vec2 next = isSeen ? Vec2{} : NextInView(place);
    isOnLeft = isSeen ? seen->x < 0.5f : LeadsLeft(next, InView(place));
    Vec2 all = Screen::InterfaceSize(), share = isSeen ? Vec2{seen->x, Clamp(seen->y, lowest, highest)}
                                                       : Vec2{isOnLeft ? Edge : 1 - Edge, heightAtEdge};
    isAtEdge = !isSeen;
    const float down = 180, points = isSeen ? down : Bearing(next);
    Arrow->SetLocalEuler({0, 0, down - points});
    PlaceWords(isSeen ? 0 : isOnLeft ? 1 : -1);
    Vec2 middle{share.x * all.x, share.y * all.y};
    Rect area = AreaAround(middle, points * DegToRad);
    // At the edge it steps up and down: further in, its arrow would point at whoever it makes room for.
    Rect room = KeptClear::NearestRoom(area, taken, isSeen ? 2 : 8).value_or(area);
    taken.push_back(room);
    middle += room.min - area.min;
    share = {middle.x / all.x, middle.y / all.y};
    UiRect::Of(Owner())->SetAnchors(share, share);
  }

  // How far there lies to the right and ahead, as seen from him.
  static Vec2 InView(const Vec3& there) {
    const Object& eye = Camera::Main()->Owner();
    const Vec3 here = Hero::figure ? Hero::figure->Position() : eye.Position(), right = eye.RightAxis();
    const Vec3 way = Vec3{there.x - here.x, 0, there.z - here.z}.Normalized();
    return {Dot(way, right), way.z * right.x - way.x * right.z};
  }
  static Vec2 NextInView(const Vec3& place) {
    return InView(Hero::figure ? Explore::StepShownTowards(place) : place);
  }

  // As the arrow at his feet does. Where that leads straight on, the side on which the place lies counts.
  // Whoever has to turn round goes on to the side to which he was told to turn.
  bool LeadsLeft(Vec2 next, Vec2 place) const {
    constexpr float plainly = 0.25f, shareOfPlace = 0.3f, behind = -0.9f;
    const float right = next.x + shareOfPlace * place.x;
    const bool isTurning = isAtEdge && next.y < behind;
    return std::abs(right) > plainly && !isTurning ? right < 0 : isOnLeft;
  }

  // In degrees clockwise, as on a map on which he looks up: whoever has to turn round sees the arrow point
  // back. Straight down it would point at a place below it, as in the picture.
  float Bearing(Vec2 next) const {
    constexpr float mostAhead = 45, mostBack = 135;
    const float off = Clamp(std::abs(std::atan2(next.x, next.y)) * RadToDeg, mostAhead, mostBack);
    return isOnLeft ? -off : off;
  }

  // Of the sign with its arrow, which points there, and of its words.
  Rect AreaAround(Vec2 middle, float bearing) const {
    constexpr float half = 23, arrow = 44;
    Rect area{{-half, -half}, {2 * half, 2 * half}};
    const Vec2 point = Vec2{std::sin(bearing), std::cos(bearing)} * (arrow - half);
    area = area.With({area.min + point, area.size});
    if (Words->IsActive()) {
      const UiRect& words = *UiRect::Of(*Words);
      Vec2 size = words.Size(), corner = words.AnchoredPosition();
      area = area.With(
          {{corner.x - size.x * words.Place().pivot.x, corner.y - size.y * words.Place().pivot.y}, size});
    }
    float scale = Owner().Scale().x;
    return {middle + area.min * scale, area.size * scale};
  }

  // At the edge they lie beside it, on the side of the middle.
  void PlaceWords(float side) {
    constexpr float aside = 28, above = 26;
    UiRect::Of(*Words)->SetPivot({(1 - side) / 2, side == 0 ? 0 : 0.5f});
    UiRect::Of(*Words)->SetAnchoredPosition({aside * side, side == 0 ? above : 0});
  }

  Ref<Object> placed, ledTo;
  bool isOnLeft = false;
};

// Ashore the captain always finds his boat, where he is wanted, and which totem waits for him; and while he
// is hurt, the fire at which his wounds close. Of foes out of his sight he finds the last ones on deck, and
// ashore whoever is after him; on a prize her chests, and his helm. While an arrow on the ground leads him,
// that is the way: no sign at the picture's edge points to anything else but such a fire, the totem that
// waits for him, and his boat once he is sent there. Where he has to turn round, a sign there says so, too.
class LandGuide : public Component {
 public:
  Ref<GuideSign> Goal, Boat, Totem, Rest, LastFoe;

  static void Fields(FieldList& f) {
    f.Content("Goal", &LandGuide::Goal);
    f.Content("Boat", &LandGuide::Boat);
    f.Content("Totem", &LandGuide::Totem);
    f.Content("Rest", &LandGuide::Rest);
    f.Content("LastFoe", &LandGuide::LastFoe);
  }

  // Out of sight a sign says nothing: its words would only lie over whoever stands there.
  void OnLate() override {
    Ref<AbstractExploreLogic> landing = Explore::Singletone->exploreLogic;
    std::vector<Rect> taken = KeptClear::Of(KeptClear::Signs);
    bool isBusy = CaptainOnFoot::Singletone && CaptainOnFoot::Singletone->LockForChest;
    bool isLed = IsLedByArrow();
    GuideSign::Shown others = isBusy ? GuideSign::Never : isLed ? GuideSign::InPicture : GuideSign::Always;
    Ref<Object> goal = Explore::Singletone->NextGoal(), boat = landing ? landing->escaper : nullptr;
    // The boat has a sign of its own.
    GuideSign::Shown ofGoal = others;
    if (isLed && !isBusy && goal)
      ofGoal = HasToTurnRound(*goal) ? GuideSign::AlongWay : LiesFarRound(*goal) ? GuideSign::Never : others;
    if (goal && FightsCaptain(*goal)) ofGoal = isLed || isBusy ? GuideSign::Never : GuideSign::AtEdge;
    Goal->LeadTo(isBusy || goal == boat ? nullptr : goal, taken, ofGoal);
    Boat->LeadTo(boat, taken, goal == boat && !isBusy ? GuideSign::Always : others);
    Ref<LandingTotem> totem = LandingTotem::Waiting();
    // He is told of it in words: so he has to find it, even behind his back.
    bool isFound = !totem || totem->IsCharging();
    Totem->LeadTo(isFound ? nullptr : Ref<Object>(totem->Owner()), taken,
                  isBusy ? GuideSign::Never : GuideSign::Always);
    constexpr float hurt = 60;
    isHurt = Hero::IsFighting() && Hero::health < (isHurt ? Hero::Hale : hurt);
    Rest->LeadTo(isHurt && !isBusy ? HealHero::Nearest() : nullptr, taken);
    if (Rest->Owner().IsActive()) Tell(*Rest, "land_heals", "land_heals_nobody");
    Rest->Words->SetActive(!Rest->isAtEdge);
    const Ref<Object> foe = UnseenFoe();
    LastFoe->LeadTo(foe == goal ? nullptr : foe, taken);
    if (landing && landing->escaper) NameBoat(landing->escaper->Position());
  }

 private:
  // Then the arrow points at the player, who easily takes it for one that leads on.
  static bool HasToTurnRound(const Object& goal) {
    constexpr float back = -0.3f;
    const Vec3 here = Hero::figure->Position(), ahead = Camera::Main()->Owner().ForwardAxis();
    const Vec3 way = Explore::StepShownTowards(goal.Position()) - here;
    return Dot(Vec3{way.x, 0, way.z}.Normalized(), Vec3{ahead.x, 0, ahead.z}.Normalized()) < back;
  }

  // Straight beyond a gorge, a sign over it would draw him to the rim, and to a bridge that is broken.
  static bool LiesFarRound(const Object& goal) {
    constexpr float detour = 1.4f, more = 0.2f;
    if (Whereabouts::OnDeck() || Whereabouts::OnIsland()) return false;
    const Vec3 here = Hero::figure->Position(), there = goal.Position();
    return LandingWays::LengthOfWay(here, there) > (there - here).Length() * detour + more;
  }

  // Such a foe has a bar over his head, and there the captain sees each blow coming: no sign lies on that.
  static bool FightsCaptain(const Object& goal) {
    constexpr float near = 0.3f;
    const Ref<Skeleton> foe = goal.Get<Skeleton>();
    return foe && !foe->Allay && foe->IsAlive() && foe->NearestTargArg == Hero::figure &&
           (goal.Position() - Hero::figure->Position()).Length() < near;
  }

  // From near enough he reads that it takes him home, or why it doesn't.
  void NameBoat(const Vec3& boat) const {
    constexpr float near = 0.6f;
    bool isNear = (boat - Hero::figure->Position()).Length() < near;
    Boat->Words->SetActive(isNear && !Boat->isAtEdge);
    Tell(*Boat, "land_boat", "land_boat_armed");
  }

  // What he finds there, or why he doesn't while his sword is drawn.
  static void Tell(const GuideSign& sign, const char* inPeace, const char* armed) {
    V_Localization::ChangeLocaHolder(*sign.Caption, CaptainOnFoot::IsHunted() ? armed : inPeace);
  }

  // Once he has seen nobody for a while with whom he could fight on deck, or who is after him ashore: the
  // nearest one.
  Ref<Object> UnseenFoe() {
    constexpr float aWhile = 0.5f, chest = 0.03f;
    Ref<Object> nearest;
    float way = INFINITY;
    if (!Hero::IsFighting()) return nearest;
    sinceSeen += Time::Frame();
    for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay) {
      if (!unit || unit->Allay || !unit->IsAlive()) continue;
      if (!Explore::AbordageMode && !CaptainOnFoot::IsHunter(*unit)) continue;
      const Vec3 place = unit->Owner().Position();
      if (Camera::Main()->HasInView(place + Up * chest, 0)) sinceSeen = 0;
      if (const float there = (place - Hero::figure->Position()).Length(); there < way) {
        way = there;
        nearest = unit->Owner();
      }
    }
    if (!nearest) sinceSeen = 0;
    return sinceSeen < aWhile ? nullptr : nearest;
  }

  bool isHurt = false;
  float sinceSeen = 0;  // seconds
};

// At sea he is told where he can land on an island that he may explore.
class LandingHint : public Component {
 public:
  Ref<Object> Landings;  // on which the sign lies
  Ref<GuideSign> Landing;

  static void Fields(FieldList& f) {
    f.Content("Landings", &LandingHint::Landings);
    f.Content("Landing", &LandingHint::Landing);
  }

  void OnLate() override {
    Ref<LandingRing> ring = LandingRing::inSight;
    bool isBusy = Now::Map() || Now::Town() || Now::Combat() || Explore::ExploreMode;
    Landings->SetActive(ring && Now::Clear() && !isBusy);
    if (!Landings->IsActive()) return;
    std::vector<Rect> taken = KeptClear::Of(KeptClear::Signs);
    Landing->LeadTo(ring->Owner(), taken);
    Landing->Words->SetActive(true);
    V_Localization::ChangeLocaHolder(*Landing->Caption, ring->IsOpen() ? "island_land" : "island_land_again");
  }
};

// After the cameras.
static const ComponentClass<GuideSign> registeredSign("GuideSign");
static const ComponentClass<LandGuide> registered("LandGuide", 900);
static const ComponentClass<LandingHint> registeredHint("LandingHint", 900);
