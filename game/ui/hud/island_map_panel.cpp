/*
 * Draws the island's map anew in every OnLate while the captain walks there, and switches it
 * between a small and a large form. The picture and the signs of places come first, then ship and
 * captain, and the names last, because these read which signs are active and keep clear of where
 * they lie. Positions in the world become shares of the picture, used as anchors, so the same
 * signs serve both sizes. Zoom is the one place that changes the size, and it also hides what lies
 * behind and registers the way back.
 */
#include <algorithm>
#include <limits>
#include <vector>

#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/control/commands.h"
#include "game/core/v_delegate.h"
#include "game/core/whereabouts.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/islands/isl_location.h"
#include "game/onfoot/islands/terrian_initer.h"
#include "game/onfoot/islands/terrian_initer_det.h"
#include "game/outfit/config_panel.h"
#include "game/ships/ship_state.h"
#include "game/ui/in_front.h"
#include "game/ui/kept_clear.h"
#include "game/world/island_map.h"

// The map of the island on which the captain walks: himself, his ship, and all places, of which
// those where he has been are ticked, and those to which a task leads are ringed. It lies small in a corner,
// or large before him.
class IslandMapPanel : public Component {
 public:
  Ref<Object> MiniMapDLC, dlcMapShadow;
  Ref<Image> MiniMapView;
  Ref<Object> MMap_player, MMap_ship;
  Ref<Object> MapKey;
  Ref<Object> ExitToShipFromFreeLanding;
  List<Ref<Object>> MMap_loca, MMap_vis, MMap_name;
  List<Ref<CanvasGroup>> behind;  // what the large map or the way back from it would lie on

  static void Fields(FieldList& f) {
    f.Content("MiniMapDLC", &IslandMapPanel::MiniMapDLC);
    f.Content("dlcMapShadow", &IslandMapPanel::dlcMapShadow);
    f.Content("MiniMapView", &IslandMapPanel::MiniMapView);
    f.Content("MMap_player", &IslandMapPanel::MMap_player);
    f.Content("MMap_ship", &IslandMapPanel::MMap_ship);
    f.Content("MapKey", &IslandMapPanel::MapKey);
    f.Content("ExitToShipFromFreeLanding", &IslandMapPanel::ExitToShipFromFreeLanding);
    f.Content("MMap_loca", &IslandMapPanel::MMap_loca);
    f.Content("MMap_vis", &IslandMapPanel::MMap_vis);
    f.Content("MMap_name", &IslandMapPanel::MMap_name);
    f.Content("behind", &IslandMapPanel::behind);
    f.Operation("ZoomDlcMap", &IslandMapPanel::ZoomDlcMap);
  }

  void OnLate() override {
    bool isWalking = Whereabouts::OnIsland() && Hero::figure && TerrianIniterDet::current;
    MiniMapDLC->SetActive(isWalking);
    dlcMapShadow->SetActive(isWalking && !dlcMapZoomed);
    // Leaving the island also ends the large form, so that its back action is withdrawn and the
    // hidden parts return. If the map is small already, this does nothing.
    if (!isWalking) return Zoom(false);
    if (IsAsked() && !InFront::Holds(InFront::Orders)) ZoomDlcMap();
    // Whoever talks to him meanwhile can be read.
    if (dlcMapZoomed) KeptClear::PlaceBeside(*UiRect::Of(*MiniMapDLC), {});
    // Put reads this pointer, so it has to be set before any sign is placed.
    map = &IslandMap::Of(TerrianIniter::currentIsland->IslDetailsTemplate);
    MiniMapView->SetSprite(map->Picture());
    ShowPlaces();
    Put(*MMap_ship, MyShip()->Owner().Position());
    Put(*MMap_player, Hero::figure->Position());
    ShowNames();
    // The sign is reversed because the heading and a turn on the sheet run opposite ways.
    MMap_player->SetLocalEuler({0, 0, -Hero::figure->Euler().y});
  }

 private:
  // The key of the chart shows him the way to his boat, unless it brings him there from a fire. On the pad
  // that button strikes.
  bool IsAsked() const {
    return Commands::IsGiven(Command::LandMap) ||
           (Commands::KeyWentDown(Command::Map) && !ExitToShipFromFreeLanding->IsActive());
  }

  void ZoomDlcMap() { Zoom(!dlcMapZoomed); }

  void Zoom(bool on) {
    // Keeps pushes and pops of the back action in pairs, and a second call with true from storing
    // the large place as the small one.
    if (on == dlcMapZoomed) return;
    constexpr float large = 2.5f;
    dlcMapZoomed = on;
    if (on)
      ConfigPanel::PushBackActionMobile(*MiniMapDLC, {this, [this] { Zoom(false); }});
    else
      ConfigPanel::PopBackActionMobile(*MiniMapDLC);
    UiRect& rect = *UiRect::Of(*MiniMapDLC);
    // Remembered before the place is changed below; going back restores exactly this.
    if (on) small = rect.Place();
    rect.SetPlace(on ? UiPlace{.size = small.size} : small);
    float scale = on ? large : 1;
    MiniMapDLC->SetLocalScale(Vec3{1, 1, 1} * scale);
    // The inverse scale, 1 / 2.5 = 0.4 on the large map, cancels the enlargement for the key.
    MapKey->SetLocalScale(Vec3{1, 1, 1} / scale);
    for (const Ref<CanvasGroup>& part : behind) {
      part->alpha = on ? 0 : 1;
      part->blocksHits = !on;
    }
  }

  void Put(Object& mark, const Vec3& place) const {
    Vec2 share = map->ShareOf(TerrianIniter::currentIsland->OnIsland(place));
    // Whoever is outside the picture is shown at its edge: a share of 1.2 becomes 1. Equal anchors
    // pin the mark to a single point.
    share = {Clamp01(share.x), Clamp01(share.y)};
    UiRect::Of(mark)->SetAnchors(share, share);
  }

  void ShowPlaces() const {
    const List<Ref<IslLocation>>& places = TerrianIniterDet::current->AllIslLocationComplex;
    // The lists of signs run parallel to the list of places. Signs beyond the last place are
    // switched off, and the index is checked before each access.
    for (int i = 0; i < MMap_loca.Count(); ++i) {
      bool hasTask = i < places.Count() && places[i]->ProcIt;
      // A task stands in for RevealedOnMap, but not for ShowOnMap: a place without the latter
      // stays off the map even with a task.
      bool isShown = i < places.Count() && places[i]->ShowOnMap && (places[i]->RevealedOnMap || hasTask);
      MMap_loca[i]->SetActive(isShown && !places[i]->VisitedMark);
      MMap_vis[i]->SetActive(isShown && places[i]->VisitedMark);
      if (!isShown) continue;
      Object& mark = places[i]->VisitedMark ? *MMap_vis[i] : *MMap_loca[i];
      mark.Child("Task")->SetActive(hasTask);
      mark.Child("Town")->SetActive(places[i]->Town);
      Put(mark, places[i]->Owner().Position());
    }
  }

  // On the large map: of towns, and of where he has been.
  void ShowNames() const {
    const List<Ref<IslLocation>>& places = TerrianIniterDet::current->AllIslLocationComplex;
    for (int i = 0; i < MMap_name.Count(); ++i) {
      // An active sign implies that a place with this index exists, since ShowPlaces has just
      // switched off the others. So places[i] needs no check of its own here.
      bool isKnown =
          dlcMapZoomed && (MMap_vis[i]->IsActive() || (MMap_loca[i]->IsActive() && places[i]->Town));
      Label& name = *MMap_name[i]->Child("Name")->Get<Label>();
      // The text is set only as the name appears, so this test must precede SetActive; the width
      // is measured after both.
      if (isKnown && !MMap_name[i]->IsActive()) V_Localization::ChangeLocaHolder(name, places[i]->title);
      MMap_name[i]->SetActive(isKnown);
      constexpr float margins = 5;
      if (isKnown) UiRect::Of(*MMap_name[i])->SetSize(0, name.PreferredWidth() + margins);
    }
    if (dlcMapZoomed) PlaceNames();
  }

  // Each goes to that side of its sign where it hides least of the other ones.
  void PlaceNames() const {
    // Names are placed one after another, and each is added to this list, so that later ones avoid
    // earlier ones. Earlier ones are not moved again.
    std::vector<Rect> taken{AreaOf(*MMap_ship), AreaOf(*MMap_player)};
    for (const List<Ref<Object>>& marks : {MMap_loca, MMap_vis})
      for (const Ref<Object>& mark : marks)
        if (mark->IsActive()) taken.push_back(AreaOf(*mark));
    for (int i = 0; i < MMap_name.Count(); ++i) {
      if (!MMap_name[i]->IsActive()) continue;
      UiRect& name = *UiRect::Of(*MMap_name[i]);
      const Object& mark = MMap_vis[i]->IsActive() ? *MMap_vis[i] : *MMap_loca[i];
      UiPlace place = name.Place(), best;
      place.anchorMin = place.anchorMax = UiRect::Of(mark)->Place().anchorMin;
      float least = std::numeric_limits<float>::max();
      for (Vec2 side : {Vec2{0, -1}, Vec2{0, 1}, Vec2{1, 0}, Vec2{-1, 0}, Vec2{0.6f, -1}, Vec2{-0.6f, -1},
                        Vec2{0.6f, 1}, Vec2{-0.6f, 1}}) {
        constexpr float away = 9;
        // The pivot faces the sign: for side {0, -1} it is {0.5, 1} with position {0, -9}, so the
        // whole name lies beyond the sign on that side, 9 units off.
        place.pivot = (Vec2{1, 1} - side) / 2;
        place.position = side * away;
        name.SetPlace(place);
        // The area can be measured only after SetPlace. Since only a smaller value wins, equal
        // sides go to the one listed first.
        if (float hidden = HiddenBy(AreaOf(name.Owner()), taken); hidden < least) {
          least = hidden;
          best = place;
        }
      }
      // The last side tried need not be the best one, so the best is set again before its area is
      // noted.
      name.SetPlace(best);
      taken.push_back(AreaOf(name.Owner()));
    }
  }

  Rect AreaOf(const Object& mark) const { return UiRect::Of(mark)->AreaIn(*MiniMapDLC); }

  // What lies beyond the map's edge counts as hidden too.
  float HiddenBy(const Rect& name, const std::vector<Rect>& taken) const {
    auto common = [&name](const Rect& other) {
      float across = std::min(name.Max().x, other.Max().x) - std::max(name.min.x, other.min.x),
            high = std::min(name.Max().y, other.Max().y) - std::max(name.min.y, other.min.y);
      // Each length is limited by itself, or two negative ones, such as -3 and -4, would count as
      // an overlap of 12.
      return std::max(across, 0.0f) * std::max(high, 0.0f);
    };
    // A name of 40 by 10 with 300 of its 400 units on the map starts with 100 hidden.
    float hidden = name.size.x * name.size.y - common(AreaOf(MiniMapView->Owner()));
    for (const Rect& other : taken) hidden += common(other);
    return hidden;
  }

  const IslandMap* map = nullptr;
  bool dlcMapZoomed = false;
  UiPlace small;
};

static const ComponentClass<IslandMapPanel> registered("IslandMapPanel");
