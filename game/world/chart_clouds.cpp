#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/save/saves_manager.h"
#include "game/world/fog_of_war_system.h"
#include "game/world/land.h"
#include "game/world/map_hider.h"
#include "game/world/map_text.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_places.h"

// Whoever has drawn the chart has hidden what nobody knows behind clouds. They go where the captain has been,
// and where a name has slid to.
class ChartClouds : public Component {
 public:
  Asset<Template> cloud;

  static void Fields(FieldList& f) { f.Content("cloud", &ChartClouds::cloud); }

  void OnFrame() override {
    // A story may carry him to another sea while he looks at his chart.
    const int shown = NewGlobalMap::MapShowed ? SavesManager::Profile()->map.currentMapNumber : None;
    if (std::exchange(sea, shown) != shown && sea != None) Draw();
    constexpr float pause = 0.2f;
    wait -= Time::RealFrame();
    if (sea == None || wait > 0) return;
    wait = pause;
    for (const Ref<MapHider>& hider : Owner().GetAllBelow<MapHider>()) {
      const Vec3 place = hider->Owner().Position();
      if (!IsUnknown(place) || !IsClearOfNames(place)) hider->ManualUpdate(place);
    }
  }

 private:
  static constexpr int Drawings = 3, None = -1;

  // All around such a place the fog still lies.
  static bool IsUnknown(const Vec3& place) {
    constexpr float wide = 0.1f, high = 0.06f;
    for (Vec3 aside : {Vec3{wide, 0, 0}, Vec3{-wide, 0, 0}, Vec3{0, 0, high}, Vec3{0, 0, -high}})
      if (FogOfWarSystem::Instance->GetVisibility(place + aside) != FogVisibility::Invisible) return false;
    return true;
  }

  // Signs and names of harbours stand on clear paper.
  static bool IsClearOf(const List<SeaPlace>& places, int sea, const Vec3& place) {
    constexpr float wide = 0.24f, high = 0.15f;
    return std::ranges::none_of(places, [&](const SeaPlace& one) {
      return one.sea == sea && std::abs(one.place.x - place.x) < wide &&
             std::abs(one.place.y - place.z) < high;
    });
  }

  // So do the names of seas and isles.
  static bool IsClearOfNames(const Vec3& place) {
    constexpr float wide = 0.19f, high = 0.11f;
    for (const MapText& name : World::All<MapText>())
      for (const Rect& letter : name.Written()) {
        Vec2 way = letter.Center() - Vec2{place.x, place.z};
        if (std::abs(way.x) < wide && std::abs(way.y) < high) return false;
      }
    return true;
  }

  // And the rose and the beasts that somebody has drawn there.
  static bool IsClearOfDrawings(const Object& drawings, const Vec3& place) {
    constexpr float cloud = 0.16f, drawn = 0.45f;  // of the drawing's size
    return std::ranges::none_of(drawings.GetAllBelow<SpriteRenderer>(), [&](const Ref<SpriteRenderer>& one) {
      Vec3 way = one->Owner().Position() - place;
      return Vec2{way.x, way.z}.Length() < cloud + drawn * one->Owner().LocalScale().x;
    });
  }

  void Draw() const {
    for (int i = Owner().ChildCount() - 1; i >= 0; --i) World::Destroy(Owner().Child(i));
    if (!FogOfWarSystem::Instance) return;
    constexpr int columns = 9, rows = 5;
    constexpr float across = 0.47f, along = 0.41f;
    const List<SeaPlace> places = SeaPlace::All();
    const Object& sheet = *NewGlobalMap::singletone->MapSignatures[sea];
    // Drawn on dark paper they are dark, too.
    constexpr float ofPaper = 0.6f;
    const Color tint = Lerp({1, 1, 1}, sheet.GetBelow<MapText>(Among::All)->paper.WithAlpha(1), ofPaper);
    int drawings = 0;
    for (int row = 0; row < rows; ++row)
      for (int column = 0; column < columns; ++column) {
        auto luck = [&](int number) { return Land::ChanceAt(column + 100 * sea, row + 100 * number) - 0.5f; };
        if (luck(0) > -0.1f) continue;
        Vec3 place{(static_cast<float>(column - columns / 2) + 0.7f * luck(1)) * across, 0.01f,
                   (static_cast<float>(row - rows / 2) + 0.6f * luck(2)) * along};
        if (!IsClearOf(places, sea, place)) continue;
        place = Owner().ToWorld(place);
        if (!IsUnknown(place) || !IsClearOfNames(place) || !IsClearOfDrawings(sheet, place)) continue;
        Ref<Object> drawn = World::Copy(*cloud, {place, Quat::FromEuler({90, 0, 0})}, Ref<Object>(&Owner()));
        drawn->SetLocalScale(Vec3{1, 1, 1} * (0.38f + 0.16f * luck(3)));
        SpriteRenderer& picture = *drawn->Get<SpriteRenderer>();
        picture.sprite = Assets::Load<Sprite>("chart/clouds/" + ToText(drawings++ % Drawings));
        picture.color = tint;
      }
  }

  int sea = None;  // whose chart he looks at
  float wait = 0;
};

static const ComponentClass<ChartClouds> registered("ChartClouds");
